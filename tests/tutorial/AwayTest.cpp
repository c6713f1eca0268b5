// The phone is put away in the middle of a lesson. The screen is built anew, and the lesson goes on from where it can.

#include <ostream>

#include "battle/Fight.h"
#include "events/SevenDay.h"
#include "frame/network/ErrorCodes.h"
#include "server/Cards.h"
#include "story/LevelData.h"
#include "tutorial/TutorialTest.h"

namespace {

using enum GuideLayer::Lesson;

// Leaves the game in the middle of a lesson and returns to a screen that is built anew. Nodes
// found before putPhoneAway() must not be used after it, so the tests look up everything again.
// What counts at the end is the card in its place, the report of the lesson and the number of
// requests, which show whether a step was lost or done twice.
class Away : public TutorialTest {
protected:
    void putPhoneAway() {
        game.returnAfter(700);
        game.wait(1);
    }
    // The request goes out when a battle begins and again when it ends, so one whole battle counts
    // as 2.
    int countBattles() { return game.countRequests(6, 602); }
};

// The lesson is left when the target of subStep is on show.
struct Pause {
    int group;
    int subStep;
    /// What comes of the lesson all the same.
    int place;
    // Card id and level, so "15110/10" is the card 15110 at level 10.
    const char* card;
};
// The test names are made from this text, so it may hold only letters and digits and must be
// different for each case.
void PrintTo(const Pause& pause, std::ostream* out) {
    *out << "Group" << pause.group << "At" << pause.subStep;
}

class Pauses : public Away, public testing::WithParamInterface<Pause> {};

TEST_P(Pauses, EndAsIfThereHadBeenNone) {
    const auto [group, subStep, place, card] = GetParam();
    // Some lessons need a world that calls for them: the healer has to be owned, the star needs
    // its trainer, and the first group must lack its last card.
    player.comeBack({group}, [group = group](World& world) {
        if (group == NewHealer) addCard(world, "19110");
        if (group == FirstStar) becomeStarTrainer(world);
        if (group != FirstGroup) return;
        protocol::UserCardGroup& deck = world.groups.front();
        deck.mutable_usedusercard()->RemoveLast();
        deck.mutable_usedusercard(0)->set_position(0);
    });
    GuideLayer::offer(group);
    if (group != FirstGroup) goTo(NextScene::Story);
    player.playUntilTarget(group, subStep);
    putPhoneAway();
    follow(group);
    player.followGuide();
    EXPECT_EQ(getPlaced(place), card);
    EXPECT_GT(getReport(group), 0);
    EXPECT_TRUE(isFree());
}

// NewHealer is left at three different steps, and each time the same card must end up in place 5.
INSTANTIATE_TEST_SUITE_P(In, Pauses,
                         testing::Values(Pause{FirstGroup, 50, 0, "15110/0"}, Pause{FirstGroup, 70, 1, "10910/0"},
                                         Pause{LeaderTraining, 60, 0, "15110/10"},
                                         Pause{LeaderTraining, 110, 0, "15110/10"}, Pause{NewHealer, 30, 5, "19110/0"},
                                         Pause{NewHealer, 50, 5, "19110/0"}, Pause{NewHealer, 60, 5, "19110/0"},
                                         Pause{NewDuellist, 40, 2, "10710/0"}, Pause{FirstStar, 110, 0, "15111/20"},
                                         Pause{FirstStar, 150, 0, "15111/20"}, Pause{FirstStar, 180, 0, "15111/20"}),
                         testing::PrintToStringParamName());

TEST_F(Away, AStarThatRisesAsHeGoesIsNotAskedForAgain) {
    player.comeBack({FirstStar}, becomeStarTrainer);
    GuideLayer::offer(FirstStar);
    goTo(NextScene::Main);
    player.playUntilTarget(FirstStar, 70);
    player.playUntil("its picture", [this] { return getPlaced(0) == "15111/1"; });
    game.wait(1);
    // The lesson stands at step 100 already, behind the training, so the return goes on from there
    // and sends no second training request.
    EXPECT_EQ(baseInfo.guideSubStep, 100);
    putPhoneAway();
    follow(FirstStar);
    EXPECT_EQ(getPlaced(0), "15111/20");
    EXPECT_EQ(getReport(FirstStar), 2);
    EXPECT_EQ(game.countRequests(4, 401), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(Away, AReturnThatFailsLeavesHimHisLesson) {
    player.comeBack({NewDuellist});
    GuideLayer::offer(NewDuellist);
    goTo(NextScene::Story);
    player.playUntilTarget(NewDuellist, 40);
    // The return itself gets no reply. The lesson must wait until the request works again.
    game.server.refuse(9, 922, errors::NoReply);
    putPhoneAway();
    closeMessages();
    game.server.restore(9, 922);
    follow(NewDuellist);
    EXPECT_EQ(getPlaced(2), "10710/0");
}

TEST_F(Away, TheGiftOfTheDayThatHasBegunElsewhereOpensAfterTheLesson) {
    player.comeBack({TownWalk});
    goTo(NextScene::Story);
    game.server.visit([](World& world) { world.beginDay(); });
    // These are the seconds of one whole day, so the gift is due on return. The lesson is offered
    // first and holds it back.
    game.returnAfter(86400);
    GuideLayer::offer(TownWalk);
    goTo(NextScene::Main);
    EXPECT_FALSE(stage::find<SevenDay>());
    follow(TownWalk);
    EXPECT_TRUE(stage::find<SevenDay>());
}

TEST_F(Away, TheElfStillKnowsWhereTheTasksAre) {
    player.comeBack({TaskReward}, [](World& world) {
        world.levelsBehind = 8;
        // Seven victories are counted, and the one at the Night Camp is the eighth.
        world.tasks.counts[TaskState::StoryWins] = 7;
        for (protocol::UserCard& card : world.cards) setCard(card, card.cardid(), 10);
    });
    goTo(NextScene::Story);
    player.fightLevel("Night Camp");
    player.playUntilTarget(TaskReward);
    putPhoneAway();
    follow(TaskReward);
    EXPECT_EQ(game.countRequests(19, 1500), 1) << "the tasks are open";
}

TEST_F(Away, ABattleOfTheStoryGoesOnAndSoDoesWhatFollowsIt) {
    player.comeBack({GroupBattle, NewHealer}, [](World& world) { world.levelsBehind = 1; });
    const auto waitForBattle = [this] {
        player.playUntil("a battle", [] { return stage::find<Fight>() != nullptr; });
        putPhoneAway();
    };
    waitForBattle();
    follow(GroupBattle);
    EXPECT_EQ(getReport(GroupBattle), 2);
    EXPECT_EQ(countBattles(), 2) << "begun and ended";

    for (const char* level : {"A Wager", "Chapel Yard"}) player.fightLevel(level);
    player.clearTheWay();
    // The tap lands 45 above the name of the level.
    game.tap(stage::centerOf(stage::findText("The Wounded")) + Point(0, 45));
    game.wait(0.6f);
    game.tapPicture("story/story.png");
    waitForBattle();
    player.clearTheWay();
    follow(NewHealer);
    EXPECT_EQ(getPlaced(5), "19110/0");
}

TEST_F(Away, TheFirstBattleIsWonOnlyOnce) {
    player.signUp();
    baseInfo.battleSpeed = 3;
    // Waits until the victory is reported and the next target is on show, so the battle is settled
    // before he leaves. An unchanged count then proves that it was not begun again.
    player.playUntil("his first victory", [this] { return getReport(Prologue) == 2 && Newcomer::seesTarget(); });
    const int battles = countBattles();
    putPhoneAway();
    player.playUntilTarget(FirstGroup, 10);
    EXPECT_EQ(countBattles(), battles);
}

}  // namespace
