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

constexpr int AlmostALevel = 4999;

class MapLessons : public TutorialTest {
protected:
    MapPlayer soldier{game};

    /// On the map of the first theatre, where he will run into demons of these levels.
    void arrive(int level, const std::set<int>& openGroups, const std::vector<int>& demons = {1}, int exp = 0) {
        player.comeBack(openGroups, [&](World& world) {
            world.player.set_level(level);
            world.player.set_currentexp(exp);
            world.player.set_requiredexp(5000);
            world.war.roaming = demons;
            for (protocol::UserCard& card : world.cards) setCard(card, card.cardid().substr(0, 4) + "2", 30);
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
        EXPECT_EQ(baseInfo.guideStep, 0);
        EXPECT_EQ(getReport(group), 0);
        player.clearTheWay();
    }
};

TEST_F(MapLessons, TheFirstVisitLeadsIntoTheZone) {
    arrive(3, {14});
    follow(14);
    EXPECT_EQ(getReport(14), 1);
    EXPECT_TRUE(MapPlayer::getFigure());
    EXPECT_TRUE(isFree());
}

TEST_F(MapLessons, WhoLeavesTheMapLeavesItsLesson) {
    arrive(3, {14, 24});
    const auto leave = [&](int group) {
        player.playUntilTarget(group);
        Director::get().pressBack();
        game.waitForScene(int(NextScene::Main));
        game.wait(1);
    };
    player.playUntilTarget(14);
    game.returnAfter(700);
    game.wait(1);
    player.playUntilTarget(14);
    EXPECT_EQ(Newcomer::findGuide()->getTarget(), Point(368, 310)) << "the map was built anew, and the lesson with it";

    leave(14);
    EXPECT_TRUE(isFree());
    EXPECT_EQ(getReport(14), 0);

    GuideLayer::offer(24);
    goTo(NextScene::World);
    leave(24);
    EXPECT_EQ(baseInfo.guideStep, 24) << "it leads to the town anyway";
}

TEST_F(MapLessons, ALessonThatLeadsAwayDoesNotKeepHerFromFighting) {
    player.comeBack({24}, becomeTrainer);
    baseInfo.battleSpeed = 3;
    soldier.comeFromTown();
    soldier.press(WorldLayer::ZoneOpen);
    trainLeader();
    soldier.attackDemon();
    player.clearTheWay();
    follow(24);
    EXPECT_EQ(getReport(24), 2);
}

TEST_F(MapLessons, OneThatIsOnlyDueWaitsForThoseOfTheMap) {
    player.comeBack({24, 28}, becomeTrainer);
    soldier.comeFromTown();
    soldier.press(WorldLayer::PreviousButton);
    trainLeader();
    soldier.press(WorldLayer::ZoneOpen);
    follow(28);
    goTo(NextScene::Main);
    follow(24);
    EXPECT_EQ(getReport(24), 2);
}

TEST_F(MapLessons, WhoHasOutgrownTheFirstTheatreIsLedToTheNextAndShownRoundThere) {
    arrive(7, {13, 15, 16, 28}, {1, 1, 5});
    soldier.press(WorldLayer::PreviousButton);  // at his level the map opens on the second
    soldier.press(WorldLayer::ZoneOpen);
    follow(28);
    EXPECT_EQ(getReport(28), 1);
    EXPECT_EQ(baseInfo.currentZoneId, 1);

    soldier.press(WorldLayer::ZoneOpen);
    // The battle brings the day's notice too.
    baseInfo.eventId = "41";
    game.server.visit([](World& world) { world.player.set_exploitpoint(28); });
    fightAndLeaveResult();
    game.wait(1);
    EXPECT_TRUE(stage::find<WorldNotice>());
    EXPECT_FALSE(stage::find<GuideLayer>());
    EXPECT_EQ(getReport(13), 0);
    soldier.closePopup();
    follow(13);
    EXPECT_EQ(game.countRequests(19, 1500), 1) << "the tasks are open";
    soldier.closePopup();

    fightAndLeaveResult();
    follow(16);
    EXPECT_TRUE(stage::find<Situsation>());
    soldier.closePopup();

    fightAndLeaveResult();
    follow(15);
    EXPECT_TRUE(ask([](World& world) { return world.war.skillRuns; }));
    EXPECT_TRUE(stage::find<Information>());
    for (int group : {13, 15, 16}) EXPECT_EQ(getReport(group), 1) << group;
    EXPECT_TRUE(isFree());
}

TEST_F(MapLessons, ADemonTooStrongTeachesToAnswerACallForHelp) {
    arrive(4, {30}, {5}, AlmostALevel);
    soldier.press(WorldLayer::ZoneOpen);
    fightForALevel(30);
    follow(30);
    EXPECT_EQ(getReport(30), 1);
    EXPECT_EQ(game.countRequests(11, 1118), 0) << "his own call is only played";
    EXPECT_EQ(game.countRequests(11, 1122), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(MapLessons, AnAidListThatDoesNotComeEndsTheLesson) {
    arrive(4, {30}, {5});
    soldier.press(WorldLayer::ZoneOpen);
    soldier.attackDemon();
    game.server.hold(11, 1117);
    player.playUntil("the time-out", findMessage);
    closeMessages();
    game.server.restore(11, 1117);
    EXPECT_TRUE(isFree());
    EXPECT_EQ(getReport(30), 0);
    soldier.closePopup();
    EXPECT_FALSE(stage::find<Helper>());
}

TEST_F(MapLessons, AnEasyWinTeachesTheAssault) {
    arrive(10, {32}, {1}, AlmostALevel);
    soldier.press(WorldLayer::ZoneOpen);
    fightForALevel(32);
    follow(32);
    EXPECT_EQ(getReport(32), 1);
    EXPECT_GE(game.countRequests(11, 1130), 1);
    EXPECT_TRUE(isFree());
}

}  // namespace
