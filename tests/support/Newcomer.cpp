/*
 * Plays like someone who taps whatever is in front. `findFront` picks the pop-up that gets the
 * next touch, `findWayOn` says where to tap it, and `play` makes one such move or lets a frame
 * pass. The longer methods repeat `play` through `playUntil` until their condition holds. `signUp`
 * and `comeBack` first prepare the server's world, which has to happen before the game signs in.
 */
#include "support/Newcomer.h"

#include <algorithm>
#include <optional>

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "battle/FightHelpMode.h"
#include "events/TaskFinish.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "recruit/DrawCard.h"
#include "story/LevelData.h"
#include "training/LevelUp.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr Point Anywhere{568, 20};
/// He is no machine.
constexpr float Breath = 0.3f;

using stage::isA;

// Also busy while the director and `FactorManage` disagree on the scene, as in the middle of a
// switch.
bool isBusy() {
    return Director::get().isFading() || Director::get().getRunningScene() != FactorManage::getScene() ||
           stage::find(isA<LoadingLayer, NoTouchLayer>);
}

/// What gets the next touch, of all that he meets on his way.
BasicPopLayer* findFront() {
    BasicPopLayer* front = nullptr;
    // The search serves as a walk: by returning false for each node it visits them all and finds
    // none.
    stage::find([&](Node* node) {
        if (!isA<GuideLayer, LevelData, Fight, FightHelpMode, FightEnd, LevelUp, DrawCard, TaskFinish, CustomConfirmBox,
                 CustomMessageBox>(node))
            return false;
        auto* popup = static_cast<BasicPopLayer*>(node);
        // The lower number is touched first, and among equals the one visited later: of -1, -3 and
        // -3 the third wins.
        if (!front || popup->touchPriority <= front->touchPriority) front = popup;
        return false;
    });
    return front;
}

/// Where a player taps to get on; nowhere while there is only something to watch.
std::optional<Point> findWayOn(BasicPopLayer* front) {
    const auto middleOf = [](Node* node) { return node ? std::optional(stage::centerOf(node)) : std::nullopt; };
    const auto findCaption = [=](const char* key) {
        return stage::findText(getDictText(baseInfo.textDict, key), front);
    };
    // A tap now would be lost or hit something else, so the caller has to let time pass first.
    if (front->closed || front->entering || !Director::get().getTouches().canReach(front)) return {};
    if (auto* guide = dynamic_cast<GuideLayer*>(front)) return guide->getTarget();
    if (isA<LevelData, FightHelpMode, LevelUp>(front)) return Anywhere;
    // Without a return button a tap anywhere will do. The three below have no such fallback: until
    // their caption is there, there is nowhere to tap.
    if (isA<FightEnd>(front)) return middleOf(stage::findPicture("common/return.png", front)).value_or(Anywhere);
    if (isA<TaskFinish>(front)) return middleOf(findCaption("ClickClose"));
    if (isA<CustomConfirmBox>(front)) return middleOf(findCaption("OK"));
    if (isA<DrawCard>(front)) return middleOf(findCaption("Close"));
    // Left over are a `Fight`, which is only watched, and a `CustomMessageBox`, at which
    // `playUntil` gives up.
    return {};
}

}  // namespace

void Newcomer::signUp(Caller) {
    game.server.visit([](World& world) { world.beginWithoutCharacter(); });
    game.tap(Point(568, 320));
    game.answerChannel(true);
    game.tapText("Create");
    game.waitForScene(int(NextScene::Story));
}

void Newcomer::comeBack(const std::set<int>& openGroups, const std::function<void(World&)>& grow, Caller) {
    game.server.visit([&](World& world) {
        world.beginWithoutCharacter();
        world.createPlayer("Robin", "0");
        world.guideSteps = World::makeGuideSteps();
        // Takes the steps of the open groups out of the full list: with {3}, those whose
        // wizardstep is 3 are missing and the others stay.
        std::erase_if(world.guideSteps, [&](const auto& step) { return openGroups.contains(step.wizardstep()); });
        world.levelsBehind = 2;
        // As the lesson about groups leaves it.
        protocol::UserCardGroup& group = world.groups.front();
        // The card that is already there moves to position 1 and makes room for the leader at 0.
        group.mutable_usedusercard(0)->set_position(1);
        protocol::UserCard& leader = *group.add_usedusercard();
        // Card "15110" must be among the player's cards by now, since the result of the search is
        // used unchecked.
        leader.set_id(std::ranges::find(world.cards, "15110", &protocol::UserCard::cardid)->id());
        leader.set_position(0);
        // Last, so that a test can change anything set up above.
        if (grow) grow(world);
    });
    game.signIn();
}

void Newcomer::signInAgain(Caller) {
    const auto hasLeft = [] { return !FactorManage::isAt(NextScene::Login); };
    game.waitForText("Tap to begin");
    game.tap(Point(568, 320));
    game.answerChannel(true);
    // The game may go on by itself after the channel's answer. If it is still at the login after
    // three seconds, it waits for "Start".
    if (!stage::stepUntil(hasLeft, 3)) game.tapText("Start");
    game.waitUntil("the first scene", [=] { return hasLeft() && !isBusy(); });
}

// Makes one move: a tap with a short pause, or a single frame if there is nowhere to tap. False
// means that the screen was neither busy nor had anything in front, so there was nothing to play.
bool Newcomer::play(Caller) {
    BasicPopLayer* front = findFront();
    const bool busy = isBusy();
    if (!busy && front && findWayOn(front)) {
        if (beforeTarget && isA<GuideLayer>(front)) beforeTarget();
        // `beforeTarget` may have changed the screen, so the front and its point are looked up
        // again.
        front = findFront();
        if (const std::optional<Point> point = front ? findWayOn(front) : std::nullopt) game.tap(*point);
        game.wait(Breath);
        return true;
    }
    game.step();
    return busy || front;
}

void Newcomer::followGuide(Caller) {
    // One clear moment is no proof of the end. After each one the loop watches for another 0.1
    // seconds and plays on if a lesson or a cover turns up.
    const auto isFollowing = [] { return isBusy() || findFront(); };
    // A lesson may begin a frame after the cover has gone.
    do playUntil("the end of the tutorial", [=] { return !isFollowing(); });
    while (stage::stepUntil(isFollowing, 0.1f));
}

void Newcomer::playUntil(const std::string& what, const std::function<bool()>& holds, float seconds, Caller) {
    for (int moves = 0; !holds(); ++moves) {
        // Counts moves, not time: with frames of 1/50 second, 10 seconds allow about 500 moves,
        // though a move with a tap lasts longer than a frame. A message box ends it at once, as
        // `play` has no way past one.
        if (float(moves) * stage::FrameSeconds > seconds || stage::find(isA<CustomMessageBox>))
            stage::fail("played in vain for " + what + " (group " + std::to_string(baseInfo.guideStep) + ", sub-step " +
                        std::to_string(baseInfo.guideSubStep) + ")");
        play();
    }
}

void Newcomer::playUntilTarget(int group, int subStep, Caller) {
    playUntil("a target of group " + std::to_string(group) + " at " + std::to_string(subStep), [=] {
        // A negative sub-step accepts any within the group.
        return seesTarget() && baseInfo.guideStep == group && (subStep < 0 || baseInfo.guideSubStep == subStep);
    });
}

void Newcomer::fightLevel(const std::string& name, Caller) {
    constexpr Point AboveName(0, 45);
    game.waitForText(name);
    // The level is hit above its caption: with the name at (300, 200) the tap goes to (300, 245).
    game.tap(stage::centerOf(stage::findText(name)) + AboveName);
    game.wait(0.6f);
    // Which of the two buttons it is gets decided once, after the pause. If neither is there yet,
    // the tap waits for the second.
    game.tapPicture(stage::findPicture("story/fight.png") ? "story/fight.png" : "story/story.png");
    game.wait(0.6f);
    clearTheWay();
}

void Newcomer::clearTheWay(Caller) {
    // A guide may stay in front, so a test can go on with the lesson from here.
    playUntil("a free screen", [] {
        BasicPopLayer* front = findFront();
        return !isBusy() && (!front || isA<GuideLayer>(front));
    });
}

GuideLayer* Newcomer::findGuide() {
    return static_cast<GuideLayer*>(
        stage::find([](Node* node) { return isA<GuideLayer>(node) && !static_cast<GuideLayer*>(node)->closed; }));
}

bool Newcomer::seesTarget() {
    // Only a guide in front counts; one that lies beneath another pop-up gives null here.
    auto* guide = dynamic_cast<GuideLayer*>(findFront());
    return guide && guide->getTarget() && !isBusy();
}
