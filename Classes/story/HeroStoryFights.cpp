/*
 * Starts the story's battles and decides what follows their end. fight checks the choice and the
 * reels, remembers the level and opens the battle through begin; endBattleCallBack takes the
 * result. Unless endGuideStep has dealt with it, followWin or followLoss starts at most one lesson
 * or piece of advice, the first that fits, so the order of their tests is a ranking. Advice leaves
 * its kind in dialogMode, which the callbacks read when the player answers. In the end the
 * chapters are renewed and the map is drawn again.
 */
#include <algorithm>

#include "battle/Fight.h"
#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "data/StoryBase.h"
#include "events/EventLayer.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenuItem.h"
#include "platform/MobClickCpp.h"
#include "protocol/message.pb.h"
#include "story/HeroStory.h"
#include "story/LevelData.h"
#include "story/StoryLayer.h"
#include "tutorial/GuideLayer.h"

using enum GuideLayer::Lesson;

namespace {

constexpr const char* Corsair = "1554001";
constexpr const char* Lantern = "1564001";
constexpr const char* TrainedAfter = "15140010107";  ///< the level after which the leader should have been trained

int getLevel() {
    return baseInfo.gameUserInfo.number("level");
}

/// A lesson may put a card of this kind into the place: none stands in the group yet, and nobody who is trained has to
/// go for it.
bool hasRoomFor(const std::string& kind, size_t place) {
    // `place` counts from 0, so hasRoomFor("107", 2) asks about the third card. An untrained one
    // there, level 0, may give way, but a card of the kind anywhere in the group rules the lesson
    // out.
    const std::vector<std::string>& cards = getGroupCards(getCurrentCardGroupIndex(false));
    if (place >= cards.size()) return false;
    const FrontCard* present = findUserCard(cards[place]);
    if (present && present->level > 0) return false;
    return std::ranges::none_of(cards, [&](const std::string& ucardId) {
        const FrontCard* card = findUserCard(ucardId);
        return card && card->cardId.starts_with(kind);
    });
}

}  // namespace

void HeroStory::begin(int kind, const std::string& levelId, const std::string& scene, bool explained, bool mayEnd) {
    auto* fight = new Fight;
    // followProgress leaves the map alone as long as this is set.
    battle = fight;
    fight->guideFight = explained;
    fight->openOverScene(this, scene)->Start(kind, levelId, protocol::FIGHT_TYPE_1, 0);
    if (!mayEnd) fight->noSkip();
}

bool HeroStory::fight() {
    if (selectedLevelId.empty()) return false;
    const FieldMap level = StoryBase().getLevelByID(selectedLevelId);
    // The cost is checked before anything is noted, so a refusal leaves lastFoughtLevelId as it
    // was.
    if (baseInfo.gameUserInfo.number("reel") < level.number("move")) {
        advise(NoReel, "NoReel");
        return false;
    }
    umeng::MobClickCpp::startLevel(selectedLevelId);
    lastFoughtLevelId = selectedLevelId;
    const int status = stringToInt(getSelectedStatus());
    // Status 0 and 2 lead to noSkip in begin; a won level, status 1, does not.
    begin(Fight::Story, selectedLevelId, level.text("scene"),
          baseInfo.guideStep == Prologue || baseInfo.guideStep == TownWalk, status != 0 && status != 2);
    return true;
}

bool HeroStory::demoFight() {
    begin(Fight::Demo, "", "", false, false);
    return true;
}

void HeroStory::endBattleCallBack(bool won) {
    StoryLayer* story = getStoryLayer();
    if (!story) return;
    battle = nullptr;
    // Broken off: only the server knows who won.
    if (FightService::errorCode > 0) return story->getStory();
    LevelData::toldLevelId.clear();
    if (!story->endGuideStep()) {
        endOpening();
        won ? followWin() : followLoss();
    }
    story->showTaskBadge();
    // This goes first: through keepChapter it finds the shown chapter in the new list, from which
    // initData then draws.
    renewChapters();
    initData();
}

/// He has fought without the elf: an error may have sent her away.
void HeroStory::endOpening() {
    for (int lesson : {Prologue, GroupBattle})
        if (baseInfo.guideSteps[lesson] == 0) GuideLayer::report(lesson, GuideLayer::Done);
}

void HeroStory::followLoss() {
    umeng::MobClickCpp::failLevel(selectedLevelId);
    const int level = getLevel();
    const std::string& story = baseInfo.currentStoryId;
    std::map<int, int>& steps = baseInfo.guideSteps;
    if (steps[GroupAdvice] == 0 && level <= 10 && (story == Lantern || story == Corsair) && hasBetterGroup())
        return advise(BestGroup, "BestGroup");
    // The count belongs to this map: two hints at most while it lives.
    if (story == Corsair && baseInfo.gameUserInfo.text("first_pay") == "0" && firstPayHintCount < 2) {
        ++firstPayHintCount;
        return advise(FirstPay, "FirstPay");
    }
    if (needGuideOk7()) return startGuide(NewDuellist);
    // Fits levels 4 to 10. At level 3 it is passed over, and the next line can send the player to
    // the city for the fourth card, as 3 > 2.
    if (steps[ZoneAdvice] == 0 && level > 3 && level <= 10) return advise(GoZone, "GoZone");
    if (level <= 10 && ((steps[FourthCard] == 0 && level > 2) || steps[FreeRecruitment] == 0)) advise(GoCity, "GoCity");
}

/// What a victory should have brought comes with a later one if its answer was lost.
void HeroStory::followWin() {
    umeng::MobClickCpp::finishLevel(selectedLevelId);
    std::map<int, int>& steps = baseInfo.guideSteps;
    // Ids are compared as text, which orders them like numbers while they are equally long:
    // "15140010108" comes after "15140010105".
    if (steps[NewHealer] <= 0 && lastFoughtLevelId >= "15140010105" && hasRoomFor("191", 5))
        return startGuide(NewHealer);
    if (steps[LeaderTraining] <= 0 && lastFoughtLevelId >= TrainedAfter) {
        const FrontCard* leader = findGroupLeader(getCurrentCardGroupIndex(false));
        if (leader && leader->level == 0) return startGuide(LeaderTraining);
        // With a trained leader, or none at all, the lesson is ticked off unseen, and nothing else
        // follows this victory.
        return GuideLayer::report(LeaderTraining, GuideLayer::Done);
    }
    if (steps[LevelStars] <= 0 && lastFoughtLevelId >= "15140010108") return startGuide(LevelStars);
    if (steps[TaskReward] <= 0 && baseInfo.tipCounts["task_tips"] > 0) return startGuide(TaskReward);
    if (steps[GroupBattle] <= 0 && getLevel() <= 0) return;
    // ChapterEnd waits until NewHealer is done. From position 8 on NewHealer is merely reported
    // here, while ChapterEnd, from position 10, is reported and then shown as well.
    if (steps[NewHealer] < GuideLayer::Done)
        changeGuideLevel(NewHealer, 8);
    else if (steps[ChapterEnd] < GuideLayer::Done && changeGuideLevel(ChapterEnd, 10))
        startGuide(ChapterEnd);
}

// The tutorial

void HeroStory::startGuide(int step) {
    GuideLayer::start(step);
    // The StoryLayer must be there; endBattleCallBack has made sure of it before the lessons are
    // chosen.
    getStoryLayer()->guide();
}

/// A player who has come that far in a chapter needs the step no more.
bool HeroStory::changeGuideLevel(int step, int minPosition) {
    if (StoryBase().getLevelByID(selectedLevelId).number("position") < minPosition) return false;
    GuideLayer::report(step, GuideLayer::Done);
    return true;
}

bool HeroStory::needGuideOk7() const {
    return baseInfo.guideSteps[NewDuellist] == 0 && hasRoomFor("107", 2);
}

// Advice

void HeroStory::advise(Advice advice, const std::string& key) {
    // callMeBack and callMeBack2 serve each kind of advice and tell them apart by this.
    dialogMode = advice;
    auto* box = new CustomConfirmBox(getPlistText("plist/storyscene.plist", key));
    box->m_delegate = this;
    box->setPosition(568, 320);
    FactorManage::getScene()->addChild(box, 301);
}

void HeroStory::callMeBack() {
    if (dialogMode == BestGroup) return useBestGroup();
    if (dialogMode == FirstPay) return getParent()->addChild(new EventLayer(true), 100);
    // Reported when the player agrees; after a refusal nothing is reported, so the advice can come
    // again.
    if (dialogMode == GoZone) GuideLayer::report(ZoneAdvice, GuideLayer::Shown);
    // NoReel and GoZone both lead to World.
    FactorManage::switchScene(dialogMode == GoCity ? NextScene::Main : NextScene::World);
}

void HeroStory::callMeBack2() {
    if (dialogMode != FirstPay) return;
    auto* box = new CustomMessageBox(getPlistText("plist/storyscene.plist", "NoPay"));
    box->setPosition(568, 320);
    FactorManage::getScene()->addChild(box, 301);
}
