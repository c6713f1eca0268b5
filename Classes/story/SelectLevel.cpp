/*
 * Shows what one level costs and gives, with its name, stars and description, and offers its story
 * and its battle. The level's record is read on entering, before the parts that draw from it are
 * built. The status sets the ribbon's colour, the caption of the reward and which buttons appear.
 * A choice is passed to the owner, if it still exists, and then the pop-up closes.
 */
#include "story/SelectLevel.h"

#include "battle/FrontCard.h"
#include "data/StoryBase.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "story/HeroStory.h"

namespace {

constexpr float CaptionX = -370;
constexpr Color Experience{173, 255, 47};
constexpr Color Gold{255, 215, 0};
constexpr Color Unread{90, 90, 90};
constexpr Color NotWon{135, 135, 135};

std::string getText(const std::string& key) {
    return getPlistText("plist/storyscene.plist", key);
}

}  // namespace

SelectLevel::SelectLevel(std::string levelId, std::string status, std::string stars, HeroStory* owner)
    : levelId(std::move(levelId)), status(std::move(status)), stars(std::move(stars)), owner(owner) {
    // Must be set before entering, because addReward derives the card's own priority from it.
    touchPriority = BeforePanel;
}

void SelectLevel::onEnter() {
    enterPopup();
    level = StoryBase().getLevelByID(levelId);
    addImageSprite(this, "story/bg.png", {0, 0}, 0, false);
    addTitle();
    addFacts();
    if (!level.text("reward_card_id").empty()) addReward();
    addButtons();
    enterAction(this);
}

void SelectLevel::addTitle() {
    if (Sprite* line = addImageSprite(this, "story/line.png", {-10, 95}, 5, false)) line->setScale(12, 1);
    // An empty status gives Unread and "1" the plain picture; anything else, such as "0", gives
    // NotWon.
    if (Sprite* ribbon = addImageSprite(this, "story/title.png", {-330, 145}, 5, false))
        ribbon->setColor(status.empty() ? Unread : status != "1" ? NotWon : Color::White);
    addStrokeLabelAt(this, level.text("name"), BaseInfo::colorOrange, 48, {-256, 145}, 10);
    for (int star = 0; star < 3; ++star) {
        // With stars "2" the marks 0 and 1 get the first picture and mark 2 the other one.
        const char* picture = star < stringToInt(stars) ? "cards/area/4/star.png" : "cards/area/star.png";
        Sprite* mark = addImageSprite(this, picture, {215 + 40 * float(star), 140}, 10, false);
        if (!mark) continue;
        mark->setAnchor({0, 0.5f});
        mark->setScale(1.2f);
    }
}

void SelectLevel::addFacts() {
    addStrokeLabelAt(this, getText("Description"), BaseInfo::colorOrange, 24, {CaptionX, 50}, 10);
    addStrokeLabelAt(this, getText("NeedReel"), BaseInfo::colorOrange, 24, {CaptionX, -10}, 10);
    addStrokeLabelAt(this, getText("Reward"), BaseInfo::colorOrange, 24, {CaptionX, -86}, 10);

    // A level without a description shows a stock text instead; addButtons tests the same field
    // and then leaves out the story button.
    const std::string& story = level.text("description");
    Label* description = createAlignedLabel(story.empty() ? getText("NoStory") : story, Color::Black, 24, {600, 80},
                                            Align::Left, VerticalAlign::Center);
    description->setAnchor({0, 0.5f});
    description->setPosition(-254, 50);
    addChild(description, 10);

    addImageSprite(this, "common/reel.png", {-230, -10}, 5, false);
    addStrokeLabelAt(this, level.text("move"), Color::White, 28, {-186, -10}, 5);
    addImageSprite(this, "task/gold.png", {-206, -86}, 10, false);
    addStrokeLabelAt(this, level.text("gold"), Gold, 28, {-156, -110}, 10);
    addImageSprite(this, "task/exp.png", {-6, -86}, 10, false);
    addStrokeLabelAt(this, level.text("exp"), Experience, 28, {54, -110}, 10);
}

/// A tap on the card tells more about it.
void SelectLevel::addReward() {
    // initShowCard is passed no id, so cardId has to be filled in before it. The card's touch
    // priority is one less than that of the pop-up.
    auto* card = new FrontCard(false, true);
    card->cardId = level.text("reward_card_id");
    card->touchEnabled = true;
    card->selectType = 0;
    card->initShowCard(true, touchPriority - 1, true);
    card->setPosition(-206, -186);
    addChild(card, 10);
    const bool won = status == "1";
    StrokeLabel* caption = addStrokeLabelAt(this, getText(won ? "Rate" : "First"),
                                            won ? BaseInfo::colorSilver : Color(0, 255, 0), 24, {CaptionX, -186}, 10);
    // Keeps a long caption clear of the card, whose x is 164 to the right of the caption's.
    shrinkToWidth(caption, 108);
}

void SelectLevel::addButtons() {
    CustomMenu* menu = addPopupMenu(30);
    const bool hasStory = !level.text("description").empty();
    if (hasStory) menu->addChild(createPngPressItem(this, "story/story", &SelectLevel::menuStoryCallback, {200, -186}));
    // Status "0" with a story offers the story alone, since the battle follows from there. Status
    // "0" without one offers just the battle, and any other status with a story offers both.
    if (status != "0" || !hasStory)
        menu->addChild(createPngPressItem(this, "story/fight", &SelectLevel::menuFightCallback, {322, -186}));
    menu->addChild(createPngPressItem(this, "common/close", &SelectLevel::menuCancelCallback, {404, 210}));
}

// Without an owner the tap simply closes the pop-up.
void SelectLevel::menuStoryCallback() {
    if (owner) owner->levelData();
    exitAction(this);
}

void SelectLevel::menuFightCallback() {
    // With status "0" this button appears just when there is no description, yet the tap still
    // goes through levelData() and not straight to fight(). LevelData itself begins the battle
    // when such a level has no lines to tell.
    if (status == "0") return menuStoryCallback();
    if (owner) owner->fight();
    exitAction(this);
}
