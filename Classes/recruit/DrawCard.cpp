/*
 * Builds the pop-up that reveals newly won cards and lets the player sell them or draw again.
 * `initCard` sets up a whole reveal from `cardRows`, and `changeCards` runs it again in the same
 * pop-up for the next draw. Cards that could be made stand in `shownCards`, from which selecting
 * and selling work. The captioned buttons are created hidden and collected in `buttons`. Selling
 * goes from `getExp`, perhaps through a question, to `callMeBack` and `sellOk`; drawing again is
 * left to the `owner`, which can hand the new cards to `changeCards`.
 */
#include "recruit/DrawCard.h"

#include <algorithm>

#include "battle/FightEnd.h"
#include "battle/FrontCard.h"
#include "cards/CardService.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Director.h"
#include "engine/stage/TimeScale.h"
#include "events/ShowReward.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"
#include "recruit/CardSale.h"

namespace {

constexpr float ButtonY = -280;
constexpr float ButtonWidth = 0.8f;
constexpr Rect GridWindow{63, 80, 1000, 474};
/// Cards are touched a little lower than they are seen.
constexpr Rect GridTouches{63, 80, 1000, 464};
constexpr int CellHeight = 235;

}  // namespace

DrawCard::DrawCard(FieldMapList cards, int count, int kind, int touchPriority)
    : drawCount(count), drawKind(kind), cardRows(std::move(cards)) {
    this->touchPriority = touchPriority;
}

void DrawCard::onEnter() {
    BasicPopLayer::onEnter();
    registerTouch(touchPriority, true);
    initCard();
}

void DrawCard::onExit() {
    BasicPopLayer::onExit();
    // The pop-up can go in the middle of a reveal, so the release is tied to leaving and not to
    // the reveal's end.
    TimeScale::release(this);
}

void DrawCard::changeCards(const FieldMapList& cards) {
    // A call still pending from the reveal before must not fall into the new one.
    unschedule(&DrawCard::stopTimeScale);
    cardRows = cards;
    initCard();
    Director::get().getTouches().changeMeaning();
}

void DrawCard::initCard() {
    speedLocked = false;
    removeAllChildren();
    // The lists point to children that have just been removed, so they are emptied before anything
    // can use them.
    shownCards.clear();
    revealQueue.clear();
    buttons.clear();
    revealIndex = 0;

    background = Sprite::create("common/cardbg.jpg");
    background->setOpacity(hasSeveral() ? 200 : 125);
    addChild(background);
    // The plate covers the title of the pop-up below.
    if (Sprite* plate = addImageSprite(background, "draw/hide.png", {568, 590}, 1, false)) plate->setScale(1.15f, 1);
    StrokeLabel* title = addCenteredStrokeLabel(background, getDictText(baseInfo.textDict, "DrawCard"), Color::White,
                                                48, {568, 592}, 20);
    const float revealSeconds = hasSeveral() ? 2.8f : 2.0f;
    springOpen(title, revealSeconds);
    addButtons();
    scheduleOnce(&DrawCard::finishReveal, revealSeconds);

    boltWaves = 9;
    schedule(&DrawCard::repeatEffects, 1.1f);
    // Called once directly, so that the effects do not wait for the timer; `boltWaves` is set
    // before that.
    repeatEffects();
    if (hasSeveral())
        showGrid();
    else
        showOneCard();
    SoundManager::getInstance()->playSkillAudio("thunder/draw2");
    scheduleOnce(&DrawCard::playSound, 2.2f);

    // `changeCards` comes back here with the pop-up already open; the opening movement is for the
    // first time only.
    if (!opened) enterAction(this);
    opened = true;
}

FrontCard* DrawCard::createCard(const FieldMap& row) const {
    const FrontCard* known = findUserCard(row.text("ucard_id"));
    if (!known) return nullptr;
    auto* card = new FrontCard(known, true);
    card->touchEnabled = true;
    return card;
}

// Without rows, or with a card the player does not have, no card is added, though the title and
// buttons are there.
void DrawCard::showOneCard() {
    FrontCard* card = cardRows.empty() ? nullptr : createCard(cardRows.front());
    if (!card) return;
    card->faceMode = 0;
    card->showValues = true;
    card->touchEnabled = false;  // until the buttons open: a tap hurries it
    card->initCard(true, touchPriority, true);
    card->setScale(0.75f);
    card->setPosition(568, 320);
    background->addChild(card, 10);
    shownCards.push_back(card);
    revealOne(card);
}

// Up to five cards share one row; more are laid out in rows of five. Ten cards give 2 rows in
// cells 200 wide and a grid 470 high: y starts at 587, so the rows stand at 352 and 117, with x
// from 100 to 900. It is called for two cards or more, so `columns` is never zero.
void DrawCard::showGrid() {
    const int count = int(cardRows.size());
    const int columns = count < 6 ? count : 5;
    const int rows = (count + columns - 1) / columns;
    const float cellWidth = GridWindow.width / float(columns);
    grid = Layer::create();
    grid->setSize({GridWindow.width, float(rows * CellHeight)});

    int x = 0;
    int y = int((float(rows) + 0.5f) * CellHeight);
    for (int i = 0; i < count; ++i) {
        const bool newRow = i % columns == 0;
        x = newRow ? int(cellWidth / 2) : int(float(x) + cellWidth);
        if (newRow) y -= CellHeight;
        FrontCard* card = createCard(cardRows[i]);
        // The place has already moved on, so a missing card leaves a gap and the others stay put.
        if (!card) continue;
        card->forceFullFace = true;
        card->sellMode = true;
        card->touchClip = GridTouches;
        card->initCard(true, touchPriority, true);
        card->setScale(0.35f);
        card->setPosition(float(x), float(y));
        grid->addChild(card, 2);
        shownCards.push_back(card);
    }
    coverFirstCards();

    BarScrollView* view = BarScrollView::create({GridWindow.width, GridWindow.height}, grid);
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setTouchPriority(touchPriority - 1);
    view->setPosition(GridWindow.x, GridWindow.y);
    background->addChild(view, 2);
    view->setContentOffset(view->minContainerOffset(), false);
}

// Buttons

void DrawCard::addButton(Node* menu, const char* key, Method<Node*> selector, float x) {
    CustomMenuItem* item = createPngMenuItem(this, "draw/drawbtn", selector, {x, ButtonY});
    StrokeLabel* caption = createStrokeLabel(getDictText(baseInfo.textDict, key), Color::White, 24, 2);
    // Undoes the narrowing that the caption inherits from the button: 1.25 * 0.8 = 1.
    caption->setScale(1 / ButtonWidth, 1);
    caption->setPosition(item->getSize().width / 2, item->getSize().height / 2);
    item->addChild(caption, 10);
    item->setScale(ButtonWidth, 1);
    item->setVisible(false);
    menu->addChild(item);
    buttons.push_back(item);
}

void DrawCard::addButtons() {
    CustomMenu* menu = CustomMenu::create(touchPriority);
    menu->setPosition(0, 0);
    addChild(menu, 5);
    // Cards from a battle or an exchange are not drawn again or sold from here, so one button in
    // the middle is enough.
    if (drawKind == Battle || drawKind == Exchange) return addButton(menu, "Close", &DrawCard::close, 0);
    addButton(menu, "Again", &DrawCard::menuAgain, hasSeveral() ? 205 : -100);
    addButton(menu, "Close", &DrawCard::close, hasSeveral() ? 405 : 100);
    if (!hasSeveral()) return;

    addButton(menu, "GetExp", &DrawCard::getExp, -405);
    menu->addChild(createPngPressItem(this, "common/selectborder", &DrawCard::toggleAll, {-280, ButtonY}));
    selectMark = addImageSprite(this, "common/select.png", {-280, ButtonY}, 10, false);
    selectMark->setVisible(false);
    addStrokeLabelAt(this, getDictText(baseInfo.textDict, "SelectCard"), Color::White, 24, {-248, ButtonY}, 5);
}

void DrawCard::toggleAll() {
    selectAll(!selectMark->isVisible());
}

void DrawCard::selectAll(bool on) {
    for (FrontCard* card : shownCards)
        if (card->selected != on) card->selectMe(false, false, false);
    selectMark->setVisible(on);
}

std::vector<FrontCard*> DrawCard::getChosen() const {
    std::vector<FrontCard*> chosen;
    std::ranges::copy_if(shownCards, std::back_inserter(chosen), &FrontCard::selected);
    return chosen;
}

// Asks first only if a valuable card is among the chosen. With none chosen the test is true as
// well, and `callMeBack` then returns without a request.
void DrawCard::getExp() {
    if (std::ranges::none_of(getChosen(), [](const FrontCard* card) { return card->isValuable(); }))
        return callMeBack();
    auto* question = new CustomConfirmBox(getDictText(baseInfo.textDict, "HaveUpCardMsg"));
    question->m_delegate = this;
    addChild(question, 1000);
}

void DrawCard::callMeBack() {
    std::vector<std::string> ids;
    for (const FrontCard* card : getChosen()) ids.push_back(card->ucardId);
    if (ids.empty()) return;
    ask(Asker::Player, &DrawCard::sellOk, &CardService::sellCards, baseInfo.gameUserInfo.text("user_id"), ids);
}

/// Cards that are refused can be kept or sold again. Of others nobody knows whether they are still there.
void DrawCard::sellOk() {
    if (CardService::errorCode == 0 || baseInfo.isInDoubt()) close();
    reportSale();
}

/// True when there were finished tasks to tell of.
bool DrawCard::showTasks() {
    if (ServiceBase::vmapTasklist.empty()) return false;
    ShowReward::create()->showReward();
    return true;
}

void DrawCard::close() {
    // After a battle the surrounding `FightEnd` does the closing; with any other parent the cast
    // gives null and the pop-up closes itself.
    if (auto* end = drawKind == Battle ? dynamic_cast<FightEnd*>(getParent()) : nullptr) return end->noWaitFinish();
    showTasks();
    exitAction(this);
}

void DrawCard::menuAgain() {
    // Shown tasks take the place of the draw, so this tap then draws nothing; `close` goes on in
    // either case.
    if (closed || showTasks()) return;
    stopTimeScale();
    if (owner) owner->drawAgain(this);
}
