// The scripts of the first chapter, groups 1 to 8. Each case is a sub-step: what it shows, then the target with its
// half size, the seconds until the pointer comes, and the sub-step that the tap leads to. A sub-step that has no case
// waits for the end of a battle or a training, and `runNextStep` goes on from there.

#include "cards/CardSelect.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "story/HeroStory.h"
#include "story/StoryLayer.h"
#include "training/ElvesSprite.h"
#include "tutorial/GuideLayer.h"
#include "tutorial/GuideSpots.h"

using namespace spots;

namespace {

constexpr const char* FirstLevel = "15140010101";
/// Of a bubble that stands over a building.
constexpr Point OverRoof{-190, 240};

void startGroup(int group, int subStep, NextScene scene) {
    baseInfo.guideStep = group;
    baseInfo.guideSubStep = subStep;
    FactorManage::switchScene(scene);
}

/// By a card that is fit for it. The picker then lists that card first, and a tap would take it out again.
bool isFilled(size_t place) {
    const std::vector<std::string>& cards = getGroupCards(getCurrentCardGroupIndex(false));
    const FrontCard* card = place < cards.size() ? findUserCard(cards[place]) : nullptr;
    return card && (place == 0 ? card->heroSkill : card->activeSkill).skillId > 0;
}

}  // namespace

/// How it all began, a glimpse of great battles, and the first one of the player's own.
void GuideLayer::finish1() {
    switch (baseInfo.guideSubStep) {
        case 0:
            showOpeningWords();
            scheduleOnce(&GuideLayer::waitStartNext, 47);
            return setNoButtonTouch(2, 10);
        case 10:
            unschedule(&GuideLayer::waitStartNext);
            if (HeroStory* chapter = waitForChapter()) {
                removeOpening();
                reportGroup = Prologue;
                chapter->selectedLevelId = FirstLevel;
                chapter->levelData(FirstLevel, "0");
            }
            return;
        case 20:
            if (waitForChapter()) startGroup(FirstGroup, 10, NextScene::CardGroup);
            return;
    }
}

/// The first card group.
void GuideLayer::finish2() {
    switch (baseInfo.guideSubStep) {
        case 0:
            return leadTo(CardHall, -510, {320, 78}, "GroupGuide100", OverRoof, onNextScreen(10));
        case 10:
            showDialog2("GroupGuide110", {368, 226});
            return setWaitButton(getGroupPoint(0), 40, 0.2f, now(30));
        case 30:
            clear();
            return setWaitButton(FirstListed, 40, 0.2f, isFilled(0) ? notHandedOn(50) : now(50));
        case 50:
            showDialog2("GroupGuide120", {568, 320});
            return setWaitButton(getGroupPoint(1), 30, 0.2f, now(60));
        case 60:
            clear();
            return setWaitButton(FirstListed, 40, 0.2f, isFilled(1) ? notHandedOn(70) : now(70));
        case 70:
            return setWaitButton(ClosePicker, 28, 0.2f, now(80));
        case 80:
            return setWaitButton(Save, 40, 0.2f, onceSaved(90));
        case 90:
            report(FirstGroup, Shown);
            return startGroup(GroupBattle, 10, NextScene::Story);
    }
}

/// The first battle with it.
void GuideLayer::finish3() {
    switch (baseInfo.guideSubStep) {
        case 0:
            moveToBuild(-568);
            elvesFly({320, -10}, {368, 320}, "GroupGuide200");
            return setWaitButton({1050, 375}, 40, 2, onNextScreen(10));
        case 10:
            if (!waitForChapter()) return;
            showDialog2("GroupGuide200", {308, 244});
            return setWaitButton({167, 241}, 32, 1, now(20));
        case 20:
            clear();
            reportGroup = GroupBattle;
            return setWaitButton({764, 136}, 32, 1, now(30));
        case 40:
            return finishEnd();
    }
}

/// A walk through the town.
void GuideLayer::finish4() {
    const auto walkTo = [this](Building building, int townX, const char* key, Point dialogOffset) {
        clear();
        moveToBuild(townX);
        showDialog(key, getBuildPoint(building) + dialogOffset, false);
        highlight(building, getBuildPoint(building));
    };
    const auto slideElf = [this](float x) {
        if (elf) moveElf({x, elf->getPosition().y}, 1, 0);
    };
    switch (baseInfo.guideSubStep) {
        case 0:
            moveToBuild(210);
            elvesFly({270, 20}, getBuildPoint(TrialHall) + Point(-240, 230), "GroupGuide250");
            return setNoButtonTouch(1, 10);
        case 10:
            walkTo(TrialHall, 210, "GroupGuide255", {-190, 230});
            slideElf(-310);
            return setNoButtonTouch(1, 20);
        case 20:
            walkTo(TrainingGround, -230, "GroupGuide260", OverRoof);
            return setNoButtonTouch(1, 30);
        case 30:
            walkTo(CardHall, -510, "GroupGuide265", OverRoof);
            return setNoButtonTouch(1, 40);
        case 40:
            clear();
            moveToBuild(-568);
            slideElf(-180);
            showDialog("GroupGuide270", {488, 340}, false);
            report(TownWalk, Shown);
            return setNoButtonTouch(1, 50);
        case 50:
            return finishEnd();
    }
}

/// Training the leader.
void GuideLayer::finish5() {
    switch (baseInfo.guideSubStep) {
        case 0:
            elvesFly({320, -10}, {368, 320}, "GroupGuide300");
            return setWaitButton(Return, 40, 1, onNextScreen(10));
        case 10:
            return leadTo(TrainingGround, -230, {340, 90}, "GroupGuide310", OverRoof, onNextScreen(20));
        case 20:
            showDialog2("GroupGuide320", {278, 240});
            return setWaitButton({306, 438}, 40, 1, now(30));
        case 30:
            clear();
            return setWaitButton(Train, 80, 26, 0.2f, now(50));
        case 50:
            return setWaitButton(MostLevels, 104, 28, 0.2f, now(60));
        case 60:
            reportGroup = LeaderTraining;
            if (baseInfo.gameUserInfo.number("game_gold") < 200) report(LeaderTraining, Done);
            return setWaitButton({300, 96}, 40, 25, 0.2f, now(100));
        case 110:
            return setWaitButton(Return, 40, 0.5f, onNextScreen(130));
        case 130:
            moveToBuild(-568);
            return setWaitButton(StoryHouse, 40, 1.2f, now(140));
        case 140:
            return finishEnd();
    }
}

/// A card that the story has given, and the place in the group that it is good for.
struct GuideLayer::NewCard {
    const char* inStory;
    const char* inTown;
    Point elfBy;
    Point dialogOffset;
    const char* atPlace;
    int place;
    const char* inPicker;  ///< may be none
    const char* prefix;
    Point fallback;
};

/// A healer for the back row.
void GuideLayer::finish6() {
    placeNewCard({.inStory = "GroupGuide400",
                  .inTown = "GroupGuide410",
                  .elfBy = {320, 78},
                  .dialogOffset = OverRoof,
                  .atPlace = "GroupGuide420",
                  .place = 5,
                  .inPicker = "GroupGuide430",
                  .prefix = "191",
                  .fallback = FirstListed});
}

/// A duellist for the front row, after a lost battle.
void GuideLayer::finish7() {
    placeNewCard({.inStory = "GroupGuide500",
                  .inTown = "GroupGuide510",
                  .elfBy = {430, 100},
                  .dialogOffset = {-90, 240},
                  .atPlace = "GroupGuide520",
                  .place = 2,
                  .inPicker = nullptr,
                  .prefix = "107",
                  .fallback = SecondListed});
}

void GuideLayer::placeNewCard(const NewCard& lesson) {
    switch (baseInfo.guideSubStep) {
        case 0:
            elvesFly({320, -10}, {368, 320}, lesson.inStory);
            return setWaitButton(Return, 40, 1, onNextScreen(10));
        case 10:
            return leadTo(CardHall, -510, lesson.elfBy, lesson.inTown, lesson.dialogOffset, onNextScreen(20));
        case 20:
            showDialog2(lesson.atPlace, {568, 320});
            return setWaitButton(getGroupPoint(lesson.place), 30, 0.2f, now(30));
        case 30:
            clear();
            if (lesson.inPicker) showDialog2(lesson.inPicker, {568, 170});
            return pointAtCard(lesson.prefix, lesson.fallback);
        case 40:
            return setWaitButton(ClosePicker, 28, 0.2f, now(50));
        case 50:
            clear();
            return setWaitButton(Save, 40, 0.2f, onceSaved(60));
        case 60:
            report(baseInfo.guideStep, Shown);
            return setWaitButton({1084, 588}, 40, 0.2f, onNextScreen(70));
        case 70:
            moveToBuild(-568);
            return setWaitButton(StoryHouse, 40, 1.2f, onNextScreen(80));
        case 80:
            return finishEnd();
    }
}

/// The end of the first chapter.
void GuideLayer::finish8() {
    switch (baseInfo.guideSubStep) {
        case 0:
            elvesFly({925, -145}, {368, 185}, "GroupGuide800");
            report(ChapterEnd, Done);  // the story would offer it again
            return setNoButtonTouch(0, 10);
        case 10:
            return finishEnd();
    }
}

void GuideLayer::runNextStep() {
    const int group = baseInfo.guideStep;
    const int subStep = baseInfo.guideSubStep;
    if (FactorManage::isAt(NextScene::CardGroup)) return stepFinish();  // the group is saved
    if (group == Prologue) {
        elvesFly({320, -10}, {368, 320}, "GroupGuide100");
        setWaitButton({1084, 588}, 40, 1, notHandedOn(20));
    } else if (group == GroupBattle && subStep == 30) {
        elvesFly({320, -10}, {368, 320}, "GroupGuide210");
        setNoButtonTouch(0, 40);
    } else if (group == LeaderTraining && subStep == 100) {
        showDialog2("GroupGuide350", {568, 320});
        setWaitButton(CloseTraining, 40, 0.1f, now(110));
    } else if (raisesStar(group) && subStep == 100) {
        if (group == Knighthood) report(Knighthood, Done);
        showDialog2(group == FirstStar ? "GroupGuide2430" : "GroupGuide2530", {568, 320});
        setWaitButton(LevelTab, 50, 20, 0.2f, now(110));
    } else if (raisesStar(group) && subStep == 160) {
        if (group == FirstStar) report(FirstStar, Done);
        showDialog2(group == FirstStar ? "GroupGuide2440" : "GroupGuide2540", {568, 320});
        setWaitButton(CloseTraining, 40, 0.2f, now(180));
    } else {
        return;
    }
    // Nobody has to win or train again what has been reported.
    baseInfo.guideSubStep = next.subStep;
}

// What the scripts share

/// For who only watches the opening.
void GuideLayer::waitStartNext() {
    setNoButton();
    baseInfo.guideSubStep = 10;
    stepFinish();
}

/// Null while the story is still being fetched.
HeroStory* GuideLayer::waitForChapter() {
    const auto* story = dynamic_cast<StoryLayer*>(getParent());
    HeroStory* chapter = story ? story->getChapterMap() : nullptr;
    return hasCome(chapter) ? chapter : nullptr;
}

void GuideLayer::leadTo(int building, int townX, Point elfBy, const std::string& key, Point dialogOffset, Next next) {
    moveToBuild(townX);
    const Point point = getBuildPoint(building);
    elvesFly(elfBy, point + dialogOffset, key);
    highlight(building, point);
    setWaitButton(point, 40, 1, next);
}

/// The picker is asked when the tap on the place has had it list its cards and slide in.
void GuideLayer::pointAtCard(const std::string& prefix, std::optional<Point> fallback) {
    cardPrefix = prefix;
    cardFallback = fallback;
    scheduleOnce(&GuideLayer::waitOpenCard, 0.5f);
}

void GuideLayer::waitOpenCard() {
    const Point card = CardSelect::getInstance(CardSelect::Place)->getCardCP(cardPrefix);
    const std::optional<Point> target = card == CardSelect::Nowhere ? cardFallback : card;
    if (!target) return finishEnd();
    setWaitButton(*target, 40, 0.2f, now(40));
}
