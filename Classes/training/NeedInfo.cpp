/*
 * Finds the cards that can serve as material for one card and lists them in a scrolling view, with
 * a button that leads to the place where each is to be had. The list of sources is complete before
 * the view is sized, and the rows are then added one per frame, which spreads the cost of building
 * the cards. The kind of a source picks its texts and, when its button is pressed, the scene to go
 * to.
 */
#include "training/NeedInfo.h"

#include "battle/FrontCard.h"
#include "cards/SkillSprite.h"
#include "data/CardBase.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"
#include "training/Materials.h"

namespace {

constexpr float RowHeight = 200;
constexpr Size ListSize(737, 420);
/// The same on the stage, for what takes touches in it.
constexpr Rect ListArea(198, 64, 737, 420);

std::string getText(const std::string& key) {
    return getPlistText("plist/train.plist", key);
}

/// Where a card is to be had does not depend on its star.
std::string withoutStar(const std::string& cardId) {
    // The star is the last digit of a five-digit id: 10010 becomes 1001.
    return cardId.substr(0, 4);
}

}  // namespace

NeedInfo::NeedInfo(int touchPriority, std::string cardId, bool forSkills)
    : cardId(std::move(cardId)), forSkills(forSkills) {
    // The parameter hides the inherited member of the same name, hence this.
    this->touchPriority = touchPriority;
}

void NeedInfo::onEnter() {
    enterPopup();
    if (Sprite* background = addImageSprite(this, "common/bg.png", {0, 0}, 0, false)) background->setScale(0.9f, 1);
    addCenteredStrokeLabel(this, getText(forSkills ? "SkillMaterial" : "StarMaterial"), BaseInfo::colorYellow, 38,
                           {0, 206}, 5);
    addPopupMenu()->addChild(createPngPressItem(this, "common/close", &NeedInfo::close, {382, 265}));

    sources = findSources();
    BarScrollView* view = BarScrollView::create(ListSize);
    // The full height is set before any row exists, because createRow counts down from it: 5 rows
    // make 1000.
    view->setContentSize({ListSize.width, RowHeight * float(sources.size())});
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setTouchPriority(touchPriority - 2);
    view->setPosition(-370, -256);
    addChild(view, 10);
    // Rows are laid out from the top edge downwards, so the view has to be moved to that end
    // first.
    view->setContentOffset(view->minContainerOffset(), false);
    container = view->getContainer();
    // The menu scrolls along with the container, but takes touches only within the visible list,
    // so buttons that have scrolled out of it do not react.
    CustomMenu* buttons = CustomMenu::create(touchPriority - 1, ListArea);
    buttons->setPosition(0, 0);
    container->addChild(buttons, 5);
    menu = buttons;
    schedule(&NeedInfo::createRow);
}

FieldMapList NeedInfo::findSources() {
    CardBase* cards = CardBase::getInstance();
    // For stars, more of the same card will do, or the star stone: card 12345 asks for
    // "1234,1003".
    if (!forSkills) return cards->getCardInfosById(withoutStar(cardId) + "," + withoutStar(StarStone));
    trainedCard = cards->getCardById(cardId);
    std::string ids = withoutStar(SkillStone);
    for (const char* column : SkillColumns) {
        // A slot without a skill is left out, as there is nothing in it that another card could
        // raise.
        if (trainedCard.number(column) <= 0) continue;
        for (const FieldMap& card : cards->getCardInfosBySkillId(trainedCard.text(column), column))
            ids += "," + withoutStar(card.text("card_id"));
    }
    return cards->getCardInfosById(ids);
}

/// One a frame, from the top.
void NeedInfo::createRow() {
    // The schedule ends itself after the last row, or at once if there are no sources.
    if (rowIndex == sources.size()) return unschedule(&NeedInfo::createRow);
    const FieldMap& source = sources[rowIndex];
    // The middle of the row: in a list of three, 600 high, the rows lie at 500, 300 and 100.
    const float y = container->getSize().height - RowHeight * (float(rowIndex) + 0.5f);
    ++rowIndex;
    addCard(source, y);
    addStrokeLabelAt(container, source.text("name"), BaseInfo::colorLightBlue, 28, {240, y + 70}, 10);
    const std::string kind = source.text("card_from");
    addAlignedStrokeLabelAt(container, getText("GetType" + kind), Color::White, 24, {240, y + 14}, {400, 50},
                            Align::Left, VerticalAlign::Center, 10);
    CustomMenuItem* button = createPngCaptionItem(this, "draw/drawbtn", &NeedInfo::menuCallback,
                                                  getText("GetTypeBtn" + kind), {550, y - 60});
    // The button carries its kind and target, which menuCallback reads back.
    button->itemId = kind;
    button->itemValue = source.text("from_id");
    menu->addChild(button);
    if (forSkills) addSkills(source, y);
}

void NeedInfo::addCard(const FieldMap& source, float y) {
    // The ids of the sources come without a star, so a 0 is put on the end: 1001 becomes 10010.
    FrontCard* card = CardBase::getInstance()->initCard(FieldMap{{"card_id", source.text("card_id") + "0"}});
    card->autorelease();
    card->faceMode = 0;
    card->touchEnabled = true;
    card->touchClip = ListArea;
    card->initShowCard(true, touchPriority - 1, true);
    card->setScale(0.28f);
    card->setPosition(140, y);
    container->addChild(card, 10);
}

void NeedInfo::addSkills(const FieldMap& source, float y) {
    addStrokeLabelAt(container, getText("give"), BaseInfo::colorOrange, 24, {240, y - 60}, 10);
    for (int slot = 0; slot < 3; ++slot) {
        // The skill stone fits every skill, so its row shows the general icon in the first place.
        const bool stone = slot == 0 && source.text("card_id") == withoutStar(SkillStone);
        const int skill = trainedCard.number(SkillColumns[slot]);
        // A skill counts only if the source has it in the same column. The icons keep their slot's
        // place, 340, 390 or 440, so a slot that is skipped leaves a gap.
        if (!stone && (skill < 1 || skill != source.number(SkillColumns[slot]))) continue;
        auto* icon = new SkillSprite(stone ? AnySkill : skill, 1, touchPriority - 1);
        icon->clipRect = ListArea;
        icon->setPosition(340 + 50 * float(slot), y - 60);
        container->addChild(icon, 10);
    }
}

/// Ends the training and goes where the card is to be had.
void NeedInfo::menuCallback(Node* button) {
    const auto* item = static_cast<CustomMenuItem*>(button);
    const int kind = stringToInt(item->itemId);
    const std::string target = item->itemValue;
    // This can destroy the button and this layer too, so kind and target were copied before; from
    // here on no member may be used.
    getParent()->removeFromParent();
    // Set before the scene is switched, so that the story finds it. A kind outside 1 to 8 just
    // closes the training.
    if (kind == 5 || kind == 6) baseInfo.currentStoryId = target;
    if (kind >= 1 && kind <= 4) FactorManage::switchScene(NextScene::Draw);
    if (kind == 5 || kind == 6) FactorManage::switchScene(NextScene::Story);
    if (kind == 7) FactorManage::switchScene(NextScene::World);
    if (kind == 8) FactorManage::switchScene(NextScene::Main);
}
