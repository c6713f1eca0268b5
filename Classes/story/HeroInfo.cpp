/*
 * Builds the pop-up in which the player picks a story by its hero. onEnter sets up the whole
 * picture: a button for each story read from StoryBase, and beside them the card and text of the
 * chosen one. A button carries its story's id, card and description, so a tap needs no new look at
 * the data. The choice lives in storyId, cardId and description and reaches the StoryLayer when
 * the player confirms it.
 */
#include "story/HeroInfo.h"

#include "battle/FrontCard.h"
#include "data/StoryBase.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "story/StoryLayer.h"

namespace {

enum Button { Close = -12, Select = -11 };

}  // namespace

HeroInfo::HeroInfo(std::string storyId, StoryLayer* owner) : owner(owner), storyId(std::move(storyId)) {
    touchPriority = -140;
}

void HeroInfo::onEnter() {
    enterPopup();
    Show();
    enterAction(this);
}

void HeroInfo::Show() {
    // It waits far off the stage until addStory meets the chosen story; if none matches, it stays
    // there.
    highlight = addImageSprite(this, "button/equipmentlight.png", {-1000, -1000}, 31, false);
    addImageSprite(this, "common/messagebg.png", {0, 0}, 0, false);
    cardLayer = Layer::create();
    addChild(cardLayer, 10);
    const std::string heroes = getPlistText("plist/storyscene.plist", "HeroAbout");
    addCenteredStrokeLabel(this, heroes, BaseInfo::colorYellow, 36, {178, 190}, 1);

    CustomMenu* menu = addPopupMenu(30);
    const FieldMapList stories = StoryBase().getStorys(baseInfo.gameUserInfo.text("user_id"));
    // Two columns, filled row by row: story 3 stands at x = 1 * 180 + 88 = 268 and y = 110 - 1 *
    // 70 = 40.
    for (size_t i = 0; i < stories.size(); ++i)
        addStory(menu, stories[i], {float(i % 2) * 180 + 88, 110 - float(i / 2) * 70});
    const Method<Node*> done = &HeroInfo::menuCancelCallback;
    const std::string select = getDictText(baseInfo.textDict, "Select");
    menu->addChild(createPngCaptionItem(this, "button/group", done, select, {178, -195}), 0, Select);
    menu->addChild(createPngPressItem(this, "common/close", done, {370, 235}), 0, Close);
    // Comes last, since addStory has filled in cardId and description of the chosen story by now.
    changeHero();
}

void HeroInfo::addStory(CustomMenu* menu, const FieldMap& story, Point point) {
    CustomMenuItem* button =
        createPngCaptionItem(this, "button/equipment", &HeroInfo::menuStoryCallback, story.text("name"), point);
    button->itemId = story.text("story_id");
    button->itemValue = story.text("card_id");
    button->itemText = story.text("description");
    menu->addChild(button);
    if (story.text("status") == "0") addFireBorder(button);
    if (button->itemId != storyId) return;
    cardId = button->itemValue;
    description = button->itemText;
    if (highlight) highlight->setPosition(point);
}

void HeroInfo::changeHero() {
    cardLayer->removeAllChildren();
    auto* card = new FrontCard(false, true);
    card->cardId = cardId;
    card->initBody();
    card->setAnchor({0.5f, 0});
    card->setPosition(-165, -40);
    card->setScale(0.62f);
    cardLayer->addChild(card);
    StrokeLabel* text =
        createAlignedStrokeLabel(description, Color::White, 20, {310, 170}, Align::Left, VerticalAlign::Top);
    text->setPosition(-165, -135);
    cardLayer->addChild(text);
}

void HeroInfo::menuStoryCallback(CustomMenuItem* button) {
    storyId = button->itemId;
    cardId = button->itemValue;
    description = button->itemText;
    changeHero();
    if (highlight) highlight->setPosition(button->getPosition());
}

void HeroInfo::menuCancelCallback(Node* button) {
    // Both buttons end here and close the pop-up, but Close tells the owner nothing, so a story
    // tapped before is dropped.
    if (button->getTag() == Select) owner->callHeroBack(storyId);
    exitAction(this);
}
