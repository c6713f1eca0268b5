/*
 * Tells a level's story line by line on a stage of background, cards and text, then hands over to
 * the battle through the owner. Each line changes just the parts of the stage it names, so the
 * picture builds up from all the lines so far. A tap moves lineIndex on, and past the last line
 * the status decides between battle and closing. The static toldLevelId outlives the layer and
 * lets a later one resume at the last line. The owner is held weakly and tested before use.
 */
#include "story/LevelData.h"

#include "battle/FrontCard.h"
#include "data/StoryBase.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "story/HeroStory.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr const char* FirstLevel = "15140010101";
constexpr const char* EmptyScene = "bg/blank.png";
constexpr int ReaderLevel = 9;  ///< players above it may skip what is told
constexpr Color PlayerName{135, 206, 235};
constexpr Color OtherName{255, 20, 147};
constexpr Color Told{177, 184, 220};

}  // namespace

// The lines are looked up with the member, because the parameter of the same name has been moved
// from by then. Members are set up in the order of their declaration, so levelId must stay
// declared before lines.
LevelData::LevelData(std::string levelId, std::string status, HeroStory* owner)
    : levelId(std::move(levelId)), status(std::move(status)), owner(owner), lines(StoryBase().getDatas(this->levelId)) {
    touchPriority = -171;
}

void LevelData::onEnter() {
    if (!lines.empty()) {
        enterPopup();
        return Show();
    }
    // Without lines there is nothing to show: status "0" goes straight to the battle, any other
    // status just removes the layer. Removal comes last, as nothing of this object is used after
    // it.
    BaseLayer::onEnter();
    if (status == "0" && owner) owner->fight();
    removeFromParent();
}

void LevelData::Show() {
    addImageSprite(this, "bg/black.jpg", {0, 0}, 0, false);
    if (Sprite* panel = addImageSprite(this, "story/topic.png", {0, -310}, 50, false)) panel->setAnchor({0.5f, 0});
    addButtons();
    sceneSprite = Sprite::create(EmptyScene);
    addChild(sceneSprite, 20);
    nameLabel = createLabel("", Color::White, 24);
    nameLabel->setAnchor({0, 0});
    nameLabel->setPosition(-508, -190);
    addChild(nameLabel, 50);
    textLabel = createAlignedLabel("", Color::White, 24, {980, 80}, Align::Left, VerticalAlign::Top);
    textLabel->setAnchor({0, 0});
    textLabel->setPosition(-484, -285);
    addChild(textLabel, 50);
    showEvent();
    // Just status "0" resumes; otherwise the story starts at its first line even if toldLevelId
    // matches. With five lines lineIndex runs from 0 to 4 here, and the next tap starts the
    // battle.
    const bool wasTold = status == "0" && levelId == toldLevelId;
    // The stage is as the lines before leave it.
    while (wasTold && lineIndex + 1 < lines.size()) {
        ++lineIndex;
        showEvent();
    }
    if (levelId == FirstLevel && !wasTold)
        showDemoFight();
    else
        enterAction(this);
}

void LevelData::addButtons() {
    if (isLesson()) return;
    CustomMenu* menu = addPopupMenu(45);
    // Level 9 gets no skip button yet, level 10 does.
    if (baseInfo.gameUserInfo.number("level") > ReaderLevel)
        menu->addChild(createPngPressItem(this, "story/skip", &LevelData::menuSkipCallback, {488, 120}));
    if (status != "0")
        menu->addChild(createPngPressItem(this, "story/skipfight", &LevelData::menuFightCallback, {488, -40}));
}

// The stage

void LevelData::showEvent() {
    const FieldMap& line = lines[lineIndex];
    // Clearing goes first, so that one line can empty the stage and set new things on it.
    clearStage(line.text("clear"));
    if (!line.text("scene").empty()) {
        // Kept in a member because changeScene runs later, once the fade-out is over. When lines
        // are replayed in one go, each new scene stops the fade before it, and just the last
        // picture appears.
        scenePicture = line.text("scene");
        sceneSprite->stopAllActions();
        sceneSprite->runAction(Action::sequence(
            {Action::fadeOut(0.3f), Action::call(this, &LevelData::changeScene), Action::fadeIn(0.3f)}));
    }
    if (const std::string& cardId = line.text("card_id"); !cardId.empty()) {
        const std::string& place = line.text("place");
        if (place == "0") createNPC(leftCard, cardId, {-318, 0});
        if (place == "1") createNPC(rightCard, cardId, {318, 0});
        if (place == "2") createNPC(centreCard, cardId, {0, 0});
    }
    const std::string& speaker = line.text("name");
    // The word "player" stands for the user's own name. An empty speaker leaves the name blank and
    // gives the text the colour Told.
    const bool isPlayer = speaker == "player";
    nameLabel->setText(isPlayer ? baseInfo.gameUserInfo.text("user_name") : speaker);
    nameLabel->setColor(isPlayer ? PlayerName : OtherName);
    textLabel->setColor(speaker.empty() ? Told : Color::White);
    textLabel->setText(line.text("description"));
}

/// 1 the card on the left, 2 the background, 3 both.
void LevelData::clearStage(const std::string& what) {
    if (what == "1" || what == "3") createNPC(leftCard, "", {});
    if (what != "2" && what != "3") return;
    // Stopping the fade also cancels a changeScene still to come, which would bring the old
    // picture back. The fade may have stopped halfway, hence the opacity is reset.
    sceneSprite->stopAllActions();
    sceneSprite->setOpacity(255);
    sceneSprite->setPicture(EmptyScene);
}

// The slot is a reference to one of the three card members. It is set to null before the early
// return, so an empty id clears the place and leaves no pointer to the removed card.
void LevelData::createNPC(FrontCard*& slot, const std::string& cardId, Point point) {
    if (slot) slot->removeFromParent();
    slot = nullptr;
    if (cardId.empty()) return;
    slot = new FrontCard(false, true);
    slot->cardId = cardId;
    slot->initBody();
    slot->setPosition(point);
    addChild(slot, 40);
}

void LevelData::changeScene() {
    sceneSprite->setPicture(scenePicture);
}

void LevelData::onTouchEnded(Touch*) {
    // While the layer waits to close, a further tap would otherwise ask for the battle again.
    if (leaving) return;
    if (++lineIndex < lines.size()) return showEvent();
    if (status != "0" && !isLesson()) return exitAction(this);
    // Noted before the battle is asked for, so it holds even if that fails. The result of fight()
    // is not looked at here; the layer closes after two seconds either way.
    toldLevelId = levelId;
    if (owner) owner->fight();
    closeAfter(2);
}

// Battles

/// Not one that is only due.
bool LevelData::isLesson() const {
    // Looks among the siblings, so the layer must already have a parent.
    return getParent()->getChildByTag(GuideLayer::Tag);
}

/// Before the first level a new player sees what fighting will be like one day. The story goes on when that is over.
void LevelData::showDemoFight() {
    GuideLayer::report(GuideLayer::GreatBattle, GuideLayer::Shown);
    if (owner) owner->demoFight();
}

void LevelData::menuFightCallback() {
    // Closes only when fight() reports success; otherwise the story stays and can be tapped on.
    if (!leaving && owner && owner->fight()) closeAfter(1);
}

/// It still covers the map, so it goes on taking the touches.
void LevelData::closeAfter(float seconds) {
    leaving = true;
    scheduleOnce(&LevelData::waitClose, seconds);
}
