/*
 * Fills a popup with a grid of cards that scrolls sideways, one tab at a time. Entering builds the
 * tabs and asks which cards the player has had; the answer sorts the catalogue into two lists, one
 * for each tab. The first list waits for both the end of the entrance and the handling of the
 * answer, and whichever comes last starts it. After that a tap on a tab builds a new scroll view,
 * which a timer fills from the stored cards.
 */
#include "cards/CheckCard.h"

#include <mutex>
#include <utility>

#include "battle/FrontCard.h"
#include "cards/CardService.h"
#include "data/CardBase.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"
#include "training/Materials.h"

namespace {

constexpr int Rows = 4;
constexpr float CellSize = 110;
constexpr Size Window{780, 450};
constexpr float TabsY = 555;
const char* const Kingdom = "1";

}  // namespace

void CheckCard::onEnter() {
    BasicPopLayer::onEnter();
    registerTouch(touchPriority, true);
    background = Sprite::create("shop/checkback.jpg");
    background->setScale(1.05f, 1.01f);
    addChild(background);
    addButtons();
    ask(Asker::Screen, &CheckCard::initCardOk, &CardService::sellCardId);
}

void CheckCard::addButtons() {
    const float right = background->getSize().width;
    CustomMenu* menu = CustomMenu::create(touchPriority - 1);
    menu->setPosition(0, 0);
    background->addChild(menu, 20);
    const auto add = [&](const char* picture, Point point, Button tag) {
        menu->addChild(createPngPressItem(this, picture, &CheckCard::cancelCallback, point), 1, tag);
    };
    add("common/return", {right - 80, 580}, Close);
    add("shop/checkbutton0", {right - 280, TabsY}, OthersTab);
    add("shop/checkbutton0", {right - 440, TabsY}, KingdomTab);
    // Each highlight bears the tag of its button, so that cancelCallback can find it on the
    // background; the buttons themselves hang in the menu and don't get in the way.
    for (Button tag : {OthersTab, KingdomTab}) {
        const bool kingdom = tag == KingdomTab;
        const Point point(right - (kingdom ? 440 : 280), TabsY);
        if (Sprite* highlight = addImageSprite(background, "shop/checkbutton1.png", point, 25, true)) {
            highlight->setTag(tag);
            highlight->setVisible(kingdom);
        }
        addImageSprite(background, kingdom ? "shop/checkkingdom.png" : "shop/checkdemo.png", point, 26, true);
    }
}

void CheckCard::cancelCallback(Node* button) {
    if (button->getTag() == Close) return exitAction(this);
    tab = Button(button->getTag());
    for (Button tag : {OthersTab, KingdomTab})
        if (Node* highlight = background->getChildByTag(tag)) highlight->setVisible(tag == tab);
    getData();
}

// The cards

/// Without an answer the player seems to have had none, until there is one.
void CheckCard::initCardOk() {
    ErrorManage::reportError(CardService::errorCode);
    kingdomCards.clear();
    otherCards.clear();
    CardBase* catalogue = CardBase::getInstance();
    const std::lock_guard lock(catalogue->mutex);
    catalogue->getTotemsCards(CardService::errorCode == 0 ? CardService::result.text("id") : "");
    for (const auto& [cardId, row] : catalogue->totemCards) {
        if (cardId <= StarCharm) continue;  // material comes first in the catalogue
        FrontCard* card = catalogue->initCard(row);
        (card->raceId == Kingdom ? kingdomCards : otherCards).push_back(card);
        // The list keeps a reference of its own, so the one that came with initCard is given back.
        card->release();
    }
    // The other page is the same whatever the player has had.
    if (!std::exchange(loaded, true) || tab == KingdomTab) getData();
}

void CheckCard::onEntered() {
    BasicPopLayer::onEntered();
    entered = true;
    getData();
}

void CheckCard::getData() {
    if (!entered || !loaded) return;
    background->removeChild(scrollView);
    const int count = int((tab == KingdomTab ? kingdomCards : otherCards).size());
    scrollView = BarScrollView::create(Window);
    scrollView->setDirection(BarScrollViewDirection::Horizontal);
    scrollView->setTouchPriority(touchPriority - 2);
    scrollView->setPosition(170, 60);
    // Rounded up to whole columns: 9 cards give (9 + 3) / 4 = 3 columns, 330 wide.
    scrollView->setContentSize({float((count + Rows - 1) / Rows) * CellSize, Rows * CellSize});
    scrollView->setContentOffset({0, scrollView->minContainerOffset().y}, false);
    background->addChild(scrollView, 2);
    // createRow reads the tab afresh on each run, so going back to 0 is enough to make a fill that
    // is still under way start over with the new tab.
    cardIndex = 0;
    schedule(&CheckCard::createRow, 0.05f);
}

/// A column at a time, so that the page turns at once.
void CheckCard::createRow() {
    const std::vector<Ref<FrontCard>>& cards = tab == KingdomTab ? kingdomCards : otherCards;
    for (int row = 0; row < Rows; ++row, ++cardIndex) {
        // A count that 4 divides ends on the run after the last full column, and an empty list on
        // the first run.
        if (cardIndex >= cards.size()) return unschedule(&CheckCard::createRow);
        FrontCard* card = cards[cardIndex];
        // The sixth card has index 5 and row 1: x is 1 * 110 + 55 = 165 and y is 380 - 110 = 270.
        const Point point(float(cardIndex / Rows) * CellSize + CellSize / 2, 380 - float(row) * CellSize);
        if (tab == KingdomTab && card->see != "1") {
            addImageSprite(scrollView->getContainer(), "arena/hide1.png", point, 22, true);
            continue;
        }
        // Cards outlive the page they were shown on, so a face is built only the first time.
        if (!card->faceBuilt) card->initShowCard(true, touchPriority - 1, false);
        card->touchEnabled = true;
        card->fullTouchRect = false;  // scrolled out of sight it must not answer
        card->setPosition(point);
        scrollView->getContainer()->addChild(card, 21, int(cardIndex));
        card->addTouch();
    }
}
