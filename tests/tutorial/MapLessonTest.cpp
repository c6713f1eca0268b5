// The groups of the world map, each from what really starts it.

#include <set>
#include <vector>

#include "battle/Fight.h"
#include "events/WorldNotice.h"
#include "server/Cards.h"
#include "support/MapPlayer.h"
#include "training/LevelUp.h"
#include "tutorial/TutorialTest.h"
#include "world/Helper.h"
#include "world/Information.h"
#include "world/Situsation.h"

namespace {

using enum GuideLayer::Lesson;

// One point short of the 5000 that arrive() sets as required, so the experience of a single battle
// brings the new level.
constexpr int AlmostALevel = 4999;

class MapLessons : public TutorialTest {
protected:
    // Plays the map by itself, while player follows the lessons. Both work on the same game.
    MapPlayer soldier{game};

    /// On the map of the first theatre, where he will run into demons of these levels.
    void arrive(int level, const std::set<int>& openGroups, const std::vector<int>& demons = {1}, int exp = 0) {
        player.comeBack(openGroups, [&](World& world) {
            world.player.set_level(level);
            world.player.set_currentexp(exp);
            world.player.set_requiredexp(5000);
            world.war.roaming = demons;
            // Keeps the first three digits and replaces the rest, so 15110 becomes 15123 at level
            // 60. That makes the demon's level decide how a battle goes.
            for (protocol::UserCard& card : world.cards) setCard(card, card.cardid().substr(0, 3) + "23", 60);
        });
        baseInfo.battleSpeed = 3;
        soldier.comeFromTown();
    }
    void fightAndLeaveResult() {
        soldier.attackDemon();
        player.clearTheWay();
    }
    /// The battle has brought a new level, which is celebrated before there is anything to learn from it.
    void fightForALevel(int group) {
        soldier.attackDemon();
        EXPECT_TRUE(stage::find<LevelUp>());
        // No lesson may have begun while the new level is on the screen. It can start only after
        // clearTheWay() has closed that.
        EXPECT_EQ(baseInfo.guideStep, 0);
        EXPECT_EQ(getReport(group), 0);
        player.clearTheWay();
    }
};

TEST_F(MapLessons, TheFirstVisitLeadsIntoTheZone) {
    arrive(3, {FirstZone});
    follow(FirstZone);
    EXPECT_EQ(getReport(FirstZone), 1);
    EXPECT_TRUE(MapPlayer::getFigure());
    EXPECT_TRUE(isFree());
}

TEST_F(MapLessons, WhoLeavesTheMapLeavesItsLesson) {
    arrive(3, {FirstZone, FirstStar});
    // Goes as far as the lesson's first target and then leaves by the back button, in the middle
    // of the lesson.
    const auto leave = [&](int group) {
        player.playUntilTarget(group);
        Director::get().pressBack();
        game.waitForScene(int(NextScene::Main));
        game.wait(1);
    };
    player.playUntilTarget(FirstZone);
    // After so long an absence the game builds the map again, and the lesson has to start over on
    // the new one instead of pointing at what has gone.
    game.returnAfter(700);
    game.wait(1);
    player.playUntilTarget(FirstZone);
    EXPECT_EQ(Newcomer::findGuide()->getTarget(), Point(368, 310)) << "the map was built anew, and the lesson with it";

    leave(FirstZone);
    // A lesson of the map ends when the map is left, but without a report, so it can come again.
    EXPECT_TRUE(isFree());
    EXPECT_EQ(getReport(FirstZone), 0);

    GuideLayer::offer(FirstStar);
    goTo(NextScene::World);
    leave(FirstStar);
    EXPECT_EQ(baseInfo.guideStep, FirstStar) << "it leads to the town anyway";
}

TEST_F(MapLessons, ALessonThatLeadsAwayDoesNotKeepHerFromFighting) {
    player.comeBack({FirstStar}, becomeTrainer);
    baseInfo.battleSpeed = 3;
    soldier.comeFromTown();
    soldier.press(WorldLayer::ZoneOpen);
    // Makes FirstStar due on the map, though its way leads to the training. The demon must still
    // be open to attack, and the lesson follows when the battle is over.
    trainLeader();
    soldier.attackDemon();
    player.clearTheWay();
    follow(FirstStar);
    EXPECT_EQ(getReport(FirstStar), 2);
}

TEST_F(MapLessons, OneThatIsOnlyDueWaitsForThoseOfTheMap) {
    player.comeBack({FirstStar, NextTheatre}, becomeTrainer);
    soldier.comeFromTown();
    // Goes back to the first theatre, from where NextTheatre can lead him on.
    soldier.press(WorldLayer::PreviousButton);
    trainLeader();
    soldier.press(WorldLayer::ZoneOpen);
    // FirstStar was due first, but the map's own lesson goes before it, and the other waits for
    // the town.
    follow(NextTheatre);
    goTo(NextScene::Main);
    follow(FirstStar);
    EXPECT_EQ(getReport(FirstStar), 2);
}

TEST_F(MapLessons, WhoHasOutgrownTheFirstTheatreIsLedToTheNextAndShownRoundThere) {
    // The demons are met in this order, one for each battle below: two weak ones, and one of level
    // 5 that brings ZoneDefeat.
    arrive(7, {MapTasks, ZoneDefeat, Situation, NextTheatre}, {1, 1, 5});
    soldier.press(WorldLayer::PreviousButton);  // at his level the map opens on the second
    soldier.press(WorldLayer::ZoneOpen);
    follow(NextTheatre);
    EXPECT_EQ(getReport(NextTheatre), 1);
    // The theatres are counted from 0, so this is the second.
    EXPECT_EQ(baseInfo.currentZoneId, 1);

    soldier.press(WorldLayer::ZoneOpen);
    // The battle brings the day's notice too.
    baseInfo.eventId = "41";
    game.server.visit([](World& world) { world.player.set_exploitpoint(28); });
    fightAndLeaveResult();
    game.wait(1);
    EXPECT_TRUE(stage::find<WorldNotice>());
    // The notice comes before the lesson. MapTasks may start and be reported only after the popup
    // is closed.
    EXPECT_FALSE(stage::find<GuideLayer>());
    EXPECT_EQ(getReport(MapTasks), 0);
    soldier.closePopup();
    follow(MapTasks);
    EXPECT_EQ(game.countRequests(19, 1500), 1) << "the tasks are open";
    // The lesson leaves its window open, and that has to go before the next demon can be attacked.
    soldier.closePopup();

    fightAndLeaveResult();
    follow(Situation);
    EXPECT_TRUE(stage::find<Situsation>());
    soldier.closePopup();

    fightAndLeaveResult();
    follow(ZoneDefeat);
    EXPECT_TRUE(ask([](World& world) { return world.war.skillRuns; }));
    EXPECT_TRUE(stage::find<Information>());
    for (int group : {MapTasks, ZoneDefeat, Situation}) EXPECT_EQ(getReport(group), 1) << group;
    EXPECT_TRUE(isFree());
}

TEST_F(MapLessons, ADemonTooStrongTeachesToAnswerACallForHelp) {
    arrive(4, {CallForHelp}, {5}, AlmostALevel);
    soldier.press(WorldLayer::ZoneOpen);
    fightForALevel(CallForHelp);
    follow(CallForHelp);
    EXPECT_EQ(getReport(CallForHelp), 1);
    // Command 11/1118 would send his own call, and 11/1122 is the fight in answer to somebody
    // else's. Only the second may reach the server during the lesson.
    EXPECT_EQ(game.countRequests(11, 1118), 0) << "his own call is only played";
    EXPECT_EQ(game.countRequests(11, 1122), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(MapLessons, AnAidListThatComesLateIsTappedAsSoonAsItIsThere) {
    arrive(4, {CallForHelp}, {5});
    soldier.press(WorldLayer::ZoneOpen);
    soldier.attackDemon();
    player.playUntilTarget(CallForHelp, 40);
    // The list is held back only when the lesson has come to the tap that opens it, so everything
    // before runs as usual. During the wait the guide has no entry to point at and must not give
    // up.
    game.server.hold(11, 1117);
    game.tap(*Newcomer::findGuide()->getTarget());
    game.wait(2);
    game.server.release(11, 1117);
    follow(CallForHelp);
    EXPECT_EQ(game.countRequests(11, 1122), 1) << "he has fought";
}

TEST_F(MapLessons, AnAidListWhoseAnswerIsLostIsTappedWhenTheGameHasAskedAgain) {
    arrive(4, {CallForHelp}, {5});
    soldier.press(WorldLayer::ZoneOpen);
    soldier.attackDemon();
    // Only the answer is lost, so the game runs into its time-out. Closing the message makes it
    // ask again, and the lesson has to wait through both.
    game.server.lose(11, 1117);
    player.playUntil("the time-out", findMessage);
    closeMessages();
    follow(CallForHelp);
    EXPECT_EQ(game.countRequests(11, 1122), 1) << "he has fought";
    EXPECT_EQ(getReport(CallForHelp), 1);
}

TEST_F(MapLessons, AnAidListThatNeverComesEndsTheLesson) {
    arrive(4, {CallForHelp}, {5});
    soldier.press(WorldLayer::ZoneOpen);
    soldier.attackDemon();
    // Unlike a lost answer, a held one does not come at the second attempt either, so the lesson
    // has to end by itself.
    game.server.hold(11, 1117);
    player.playUntil("the time-out", findMessage);
    closeMessages();
    game.waitUntil("the end of the lesson", isFree, 30);
    game.server.restore(11, 1117);
    // A lesson that was broken off is not reported and may be offered again.
    EXPECT_EQ(getReport(CallForHelp), 0);
    soldier.closePopup();
    EXPECT_FALSE(stage::find<Helper>());
}

TEST_F(MapLessons, AnEasyWinTeachesTheAssault) {
    arrive(10, {Assault}, {1}, AlmostALevel);
    soldier.press(WorldLayer::ZoneOpen);
    fightForALevel(Assault);
    follow(Assault);
    EXPECT_EQ(getReport(Assault), 1);
    // An assault may take several requests, so only the first one is certain.
    EXPECT_GE(game.countRequests(11, 1130), 1);
    EXPECT_TRUE(isFree());
}

}  // namespace
