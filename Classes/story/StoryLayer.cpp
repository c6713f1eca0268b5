/*
 * Runs the story screen: a map at the bottom and over it a HeroStory for the chapter in play.
 * onEnter builds what needs no progress; onEntered then either draws the chapter from StoryBase at
 * once and checks the level count with the server, or fetches the levels first. Both ways lead to
 * getData, which settles the story, drops the old chapter map and hands over to
 * selectSotryCallback for a new one. A fetch that ends while a chapter map stands only updates
 * that map. baseInfo.currentStoryId carries the chosen story from one visit to the next.
 */
#include "story/StoryLayer.h"

#include <algorithm>
#include <utility>

#include "data/SetupBase.h"
#include "data/StoryBase.h"
#include "engine/draw/Texture.h"
#include "engine/stage/Action.h"
#include "events/TaskLayer.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "login/PlayerInfo.h"
#include "recruit/DrawService.h"
#include "story/HeroInfo.h"
#include "story/HeroStory.h"
#include "story/SelectLevel.h"
#include "story/StoryService.h"
#include "tutorial/GuideLayer.h"

namespace {

enum Button { Return = -10, Heroes = -18, Tasks = -30 };
constexpr const char* FirstStory = "1514001";
constexpr int DaySeconds = 86400;

std::string getMapPicture(int number) {
    return "bg/map" + std::to_string(number) + ".jpg";
}

/// The login's clock starts again, and whatever counts from it goes on as it was.
void moveLoginClock(long long now) {
    // With the clock at 1000, now at 1400 and a skill_time of 600, passed is 400 and skill_time
    // becomes 200. serverTimeAtLogin grows by the same 400 and so keeps its distance to the clock.
    // The knight's wait is read while the old clock still stands.
    const long long passed = now - baseInfo.loginClockTime;
    baseInfo.knightDrawTime = std::max(DrawService::getKnightWait(), 0);
    baseInfo.loginClockTime = now;
    baseInfo.serverTimeAtLogin += passed;
    FieldMap& player = baseInfo.gameUserInfo;
    if (!player.text("skill_time").empty()) player["skill_time"] = std::to_string(player.number("skill_time") - passed);
}

}  // namespace

const std::string& StoryLayer::getUserId() {
    return baseInfo.gameUserInfo.text("user_id");
}

void StoryLayer::onEnter() {
    BaseLayer::onEnter();
    registerTouch(-1, true);
    storyId = baseInfo.currentStoryId;

    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->addToParent(this, 80, 0);
    panel->setPosition(-563, 315);
    if (Sprite* night = addImageSprite(this, "bg/black.jpg", {0, 0}, 4, true)) night->runAction(Action::fadeOut(1));
    createMap();
    // The buttons must exist before the badge and the tutorial, since both reach for taskButton.
    createButtons();
    showTaskBadge();
    guide();
}

void StoryLayer::onEntered() {
    BaseLayer::onEntered();
    showProgress();
}

void StoryLayer::onExit() {
    BaseLayer::onExit();
    unregisterTouch();
    // The names have to be those that createMap loaded, hence the shared getMapPicture.
    for (int number = 1; number <= 6; ++number) textures::remove(getMapPicture(number));
    for (const char* picture : {"story/bg.jpg", "story/bg.png", "story/bg2.jpg", "story/bg3.jpg", "story/topic.png"})
        textures::remove(picture);
    releaseRememberedTextures();
}

void StoryLayer::createMap() {
    Layer* map = Layer::create();
    map->setScale(0.5f);
    for (int number = 1; number <= 6; ++number) {
        // Columns are -1, 0 and 1, and the first three parts form the upper row. Part 6 gets x =
        // 757 and y = -320, which the layer's scale of 0.5 brings to 378.5 and -160. The part's
        // own scale of 2 cancels that 0.5, so the picture keeps its size.
        const Point point(757 * float((number - 1) % 3 - 1), number <= 3 ? 320 : -320);
        if (Sprite* part = addImageSprite(map, getMapPicture(number), point, 0, true)) part->setScale(2);
    }
    addChild(map, 0);
}

void StoryLayer::createButtons() {
    const Method<Node*> tapped = &StoryLayer::menuCallback;
    Menu* corner = Menu::create();
    // Shifts the menu's origin so that items count from the lower left corner: {1088, 592} lands
    // at 520, 272 from the layer's own origin.
    corner->setPosition(-568, -320);
    corner->addChild(createPngPressItem(this, "common/return", tapped, {1088, 592}), 5, Return);
    addChild(corner, 85);

    CustomMenu* menu = CustomMenu::create(-129);
    menu->setPosition(-568, -320);
    heroInfoButton = createPngPressItem(this, "story/level", tapped, {966, 44});
    taskButton = createPngPressItem(this, "mainscene/007", tapped, {1066, 44});
    for (CustomMenuItem* button : {heroInfoButton, taskButton}) button->setScale(0.8f);
    menu->addChild(heroInfoButton, 0, Heroes);
    menu->addChild(taskButton, 0, Tasks);
    addChild(menu, 55);
}

void StoryLayer::menuCallback(Node* button) {
    if (button->getTag() == Return) return FactorManage::switchScene(NextScene::Main);
    if (button->getTag() == Tasks) return addChild(new TaskLayer(0), 1000);
    // What is left is the heroes button. It does nothing until getData has found a story.
    if (storyRow.empty()) return;
    removeTaggedChildren(button);
    addChild(new HeroInfo(baseInfo.currentStoryId, this), 90);
}

// The player's progress

/// Once a day, and after each login, the own copy is fetched anew. Else it is on show at once.
void StoryLayer::showProgress() {
    const long long now = nowSeconds();
    // Compares whole blocks of 86400 seconds, not the time gone by: 86399 and 86400 are different
    // days. Moving the clock also makes it differ from renewedFor, which forces the fetch below.
    if (baseInfo.loginClockTime / DaySeconds != now / DaySeconds) moveLoginClock(now);
    const bool isNewLogin = StoryService::renewedFor != baseInfo.loginClockTime;
    if (isNewLogin || StoryBase().getStoryCount(getUserId()) == 0) return getStory();
    getData();
    ask(Asker::Watcher, &StoryLayer::getStoryCountOk, &StoryService::GetStoryLevelsCount);
}

void StoryLayer::getStoryCountOk() {
    // The count is compared with the own copy only after that has been drawn, so a difference
    // updates a chapter already on show.
    if (StoryBase().getStoryCount(getUserId()) != StoryService::iCount) getStory();
}

void StoryLayer::getStory() {
    ask(Asker::Screen, &StoryLayer::getStoryOk, &StoryService::GetStoryLevels, getUserId());
}

void StoryLayer::getStoryOk() {
    if (ErrorManage::reportError(StoryService::errorCode)) return;
    // Without a chapter map, as on the first fetch, the whole choice of a story is still to be
    // made.
    chapterMap ? chapterMap->followProgress() : getData();
}

void StoryLayer::getData() {
    if (chapterMap) {
        // The old map stays in the tree for half a second but takes no more touches. The pointer
        // is cleared at once, so that getChapterMap and getStoryOk don't turn to a map that is
        // leaving.
        chapterMap->setClosedToTouches(true);
        chapterMap->runAction(Action::sequence({Action::wait(0.5f), Action::removeSelf()}));
        chapterMap = nullptr;
    }

    StoryBase stories;
    // A story without records of its own gives way to the last one reached. With none reached at
    // all, no chapter is shown and storyRow stays as it was.
    if (stories.getUseStoryCount(storyId) == 0) {
        const FieldMapList reached = stories.getStorys(getUserId());
        if (reached.empty()) return;
        storyRow = reached.back();
        storyId = storyRow.text("story_id");
        baseInfo.currentStoryId = storyId;
    } else {
        storyRow = stories.getStory(storyId);
    }
    FieldMapList nodes = stories.getNodes(getUserId(), storyRow.text("story_id"));
    // Second fallback: a story without nodes for this player is replaced by the first story.
    if (nodes.empty()) {
        storyId = FirstStory;
        storyRow = stories.getStory(storyId);
        nodes = stories.getNodes(getUserId(), storyId);
    }
    if (nodes.empty()) return;
    if (!stories.getStoryLevels(getUserId(), nodes.back().text("node_id")).empty()) selectSotryCallback();
}

void StoryLayer::selectSotryCallback() {
    FieldMapList chapters = StoryBase().getTempNodes(getUserId());
    if (chapters.empty()) return;
    chapterMap = new HeroStory(std::move(chapters), storyId);
    // The tree holds the map, chapterMap only points to it. It is added before initData fills it.
    addChild(chapterMap, 50);
    chapterMap->initData();
}

void StoryLayer::callHeroBack(const std::string& chosen) {
    storyId = chosen;
    // Kept for the session and in the setup before getData runs, because getData may replace
    // storyId and the session's value by another story.
    baseInfo.currentStoryId = chosen;
    SetupBase().setSetup("story_id", chosen);
    getData();
}

void StoryLayer::selectLevel(CustomMenuItem* node, HeroStory* owner) {
    addChild(new SelectLevel(node->itemId, node->itemValue, node->itemExtra, owner), 90);
}

// Badges and the tutorial

void StoryLayer::showNewHeroStory() {
    // Clearing first keeps badges from piling up when this is called again.
    removeTaggedChildren(heroInfoButton);
    addAlertBadge(heroInfoButton, 30);
}

void StoryLayer::showTaskBadge() {
    removeTaggedChildren(taskButton);
    if (baseInfo.tipCounts["task_tips"] > 0) addAlertBadge(taskButton, 30);
}

void StoryLayer::resetTaskAlert() {
    showTaskBadge();
    guide();
}

void StoryLayer::guide() {
    // Safe to call repeatedly: a layer already there is left alone.
    if (baseInfo.guideStep <= 0 || getChildByTag(GuideLayer::Tag)) return;
    if (baseInfo.guideStep == GuideLayer::Prologue && baseInfo.guideSubStep == 0) showOpening();
    auto* layer = new GuideLayer(GuideLayer::Priority);
    layer->buttonPoint = taskButton->toWorld({48, 56});
    addChild(layer, 100, GuideLayer::Tag);
}

bool StoryLayer::endGuideStep() {
    auto* layer = dynamic_cast<GuideLayer*>(getChildByTag(GuideLayer::Tag));
    if (layer) layer->runCurStep(0);
    // Only tests the pointer for null, so it doesn't matter whether the step has removed the
    // layer.
    return layer;
}

/// How it all began: the woods, and behind them the burning town.
void StoryLayer::showOpening() {
    SoundManager::getInstance()->playMusic("audio/battle/04.mp3", true);
    if (Sprite* woods = addImageSprite(this, "bg/forestd.jpg", {0, 0}, 99, true)) {
        woods->setScale(1.5f);
        // The woods are gone after 4 seconds, 3.5 of shrinking and 0.5 of fading. The town below
        // waits 5 and then drifts 560 to the right over 15 seconds.
        woods->runAction(Action::sequence({Action::scaleTo(3.5f, 1), Action::fadeOut(0.5f), Action::removeSelf()}));
    }
    if (Sprite* town = addImageSprite(this, "bg/firecity.jpg", {-280, 0}, 98, true)) {
        // Unlike the woods, the town doesn't remove itself; the tag lets it be found later.
        town->setTag(GuideLayer::OpeningPictureTag);
        town->setScale(1.5f);
        town->runAction(Action::sequence({Action::wait(5), Action::moveTo(15, {280, 0})}));
    }
}
