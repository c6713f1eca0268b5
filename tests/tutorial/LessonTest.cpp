// The groups after the opening, each from what really starts it.

#include <algorithm>
#include <set>
#include <utility>

#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "server/Cards.h"
#include "shop/Shop.h"
#include "tutorial/TutorialTest.h"

namespace {

class Lessons : public TutorialTest {
protected:
    /// In the story, before a level of the first chapter.
    void standBefore(int level, const std::set<int>& openGroups) {
        player.comeBack(openGroups, [=](World& world) { world.levelsBehind = level - 1; });
        goTo(NextScene::Story);
    }
    void arriveAtLevel(int level, const std::set<int>& openGroups) {
        player.comeBack(openGroups, [=](World& world) { world.player.set_level(level); });
    }
};

TEST_F(Lessons, TheHealerWhoWasWonGoesIntoTheBackRow) {
    standBefore(5, {6});
    player.fightLevel("The Wounded");
    follow(6);
    EXPECT_EQ(getPlaced(5), "19110/0");
    EXPECT_EQ(getReport(6), 1);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, ALostBattleBringsTheDuellistIntoTheFrontRow) {
    player.comeBack({7}, [](World& world) {
        for (protocol::UserCard& card : world.cards) card.set_hp(1);
    });
    goTo(NextScene::Story);
    player.fightLevel("A Wager");
    follow(7);
    EXPECT_EQ(getPlaced(2), "10710/0");
    EXPECT_EQ(getReport(7), 1);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheLeaderIsTrainedAndHisStarWaitsForTheNextVisitToTheTown) {
    standBefore(7, {5, 24});
    player.fightLevel("The Old Road");
    follow(5);
    EXPECT_EQ(getPlaced(0), "15110/10");
    EXPECT_EQ(getReport(5), 2);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());

    goTo(NextScene::Main);
    follow(24);
    EXPECT_EQ(getPlaced(0), "15111/20");
    EXPECT_EQ(getReport(24), 2);
    EXPECT_TRUE(isAt(NextScene::Main));
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, ALeaderWhoIsTrainedAlreadyNeedsNoLesson) {
    player.comeBack({5}, [](World& world) {
        world.levelsBehind = 6;
        for (protocol::UserCard& card : world.cards) setCard(card, card.cardid(), 1);
    });
    goTo(NextScene::Story);
    player.fightLevel("The Old Road");
    game.wait(1);
    EXPECT_EQ(getReport(5), 2);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, ASquireAtHisBestIsMadeAKnight) {
    player.comeBack({25}, [](World& world) {
        setCard(*std::ranges::find(world.cards, "15110", &protocol::UserCard::cardid), "15112", 29);
        world.player.set_gamegold(8000);
    });
    goTo(NextScene::Train);
    game.tap(Point(900, 70));
    game.wait(1);
    game.tap(Point(300, 96));
    player.playUntil("the task", [] { return baseInfo.guideStep == 25; });
    player.clearTheWay();
    goTo(NextScene::Story);
    follow(25);
    EXPECT_EQ(getPlaced(0), "15120/20");
    EXPECT_EQ(getReport(25), 2);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, AClaimedTaskBringsItsLessonOnceTheTownIsInSight) {
    player.comeBack({24}, [](World& world) {
        world.player.set_level(8);
        setCard(*std::ranges::find(world.cards, "15110", &protocol::UserCard::cardid), "15110", 10);
    });
    const auto press = [this](const std::string& picture) {
        game.tapPicture(picture);
        game.wait(1.2f);
    };
    press("mainscene/007.png");
    game.tapText("First Lesson");
    press("task/get.png");
    player.clearTheWay();
    stage::drag({200, 150}, {200, 450}, 10);
    game.wait(1);
    game.tapText("Well Fed");
    press("task/seek.png");
    EXPECT_TRUE(stage::find<Shop>());
    EXPECT_FALSE(stage::find<GuideLayer>());
    ErrorManage::showErrorMsg(errors::NoReply);
    closeMessages();
    press("common/close.png");
    player.playUntilTarget(24, 0);
}

TEST_F(Lessons, ATaskThatIsDoneInTheDeckBringsItsLessonWhenThatCloses) {
    player.comeBack({24}, becomeTrainer);
    trainLeader();
    follow(24);
    EXPECT_EQ(getReport(24), 2);
    EXPECT_EQ(getPlaced(0), "15111/20");
}

TEST_F(Lessons, OneThatIsOnlyDueChangesNothingInTheStory) {
    player.comeBack({6, 24}, [](World& world) {
        becomeTrainer(world);
        world.levelsBehind = 4;
    });
    goTo(NextScene::Story);
    trainLeader();
    game.tapText("First group");
    game.wait(1);
    EXPECT_FALSE(stage::find<GuideLayer>());
    game.tapPicture("common/return.png");
    game.wait(1);

    const int reels = baseInfo.gameUserInfo.number("reel");
    game.tap(stage::centerOf(stage::findText("A Wager")) + Point(0, 45));
    game.wait(0.6f);
    game.tapPicture("story/story.png");
    game.wait(0.6f);
    player.clearTheWay();
    EXPECT_EQ(baseInfo.gameUserInfo.number("reel"), reels) << "she has only read";

    player.fightLevel("The Wounded");
    follow(6);
    EXPECT_EQ(getReport(6), 1);
    goTo(NextScene::Main);
    follow(24);
    EXPECT_EQ(getReport(24), 2);
}

TEST_F(Lessons, TheLastLevelsOfTheChapterTellOfStarsTasksAndOtherStories) {
    player.comeBack({8, 22, 27}, [](World& world) {
        world.levelsBehind = 7;
        world.tasks.counts[TaskState::StoryWins] = 7;
        for (protocol::UserCard& card : world.cards) setCard(card, card.cardid(), 10);
    });
    goTo(NextScene::Story);
    player.fightLevel("Watch Tower");
    follow(22);
    EXPECT_EQ(getReport(22), 1);

    player.fightLevel("Night Camp");
    follow(27);
    EXPECT_EQ(getReport(27), 1);
    EXPECT_EQ(game.countRequests(19, 1500), 1) << "the tasks are open";
    goTo(NextScene::Story);

    player.fightLevel("The Bridge");
    follow(8);
    EXPECT_EQ(getReport(8), 2) << "else it would come again";
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheTownShowsWhatHasOpenedOneVisitAtATime) {
    arriveAtLevel(10, {9, 10, 11, 12, 21});
    follow(12);
    EXPECT_TRUE(isAt(NextScene::CardGroup));
    game.tap(Point(1096, 540));
    game.wait(0.5f);
    game.tapPicture("cardgroup/save.png");
    game.wait(1);
    EXPECT_EQ(getPlaced(3), "10710/0");

    goTo(NextScene::Main);
    const size_t cards = ask([](World& world) { return world.cards.size(); });
    follow(21);
    EXPECT_EQ(ask([](World& world) { return world.cards.size(); }), cards + 1);

    for (const auto& [group, scene] :
         {std::pair(11, NextScene::Guild), std::pair(10, NextScene::Arena), std::pair(9, NextScene::World)}) {
        goTo(NextScene::Main);
        follow(group);
        EXPECT_TRUE(isAt(scene)) << group;
    }
    for (int group : {9, 10, 11, 12, 21}) EXPECT_EQ(getReport(group), 1) << group;
    goTo(NextScene::Main);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheFourthPlaceStaysEmptyForWhoHasNoDuellist) {
    player.comeBack({12}, [](World& world) {
        world.player.set_level(3);
        std::erase_if(world.cards, [](const auto& card) { return card.cardid() == "10710"; });
    });
    follow(12);
    EXPECT_EQ(getReport(12), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheWalkThroughTheTownOpensNothingAndItsPeopleKeepQuiet) {
    arriveAtLevel(1, {4});
    GuideLayer::offer(4);
    goTo(NextScene::Main);
    const auto saysSomething = [](Node* node) {
        auto* bubble = dynamic_cast<Sprite*>(node);
        return bubble && bubble->getPath() == "mainscene/dialog.png" && !bubble->getChildren().empty();
    };
    EXPECT_FALSE(stage::stepUntil([&] { return stage::find(saysSomething) != nullptr; }, 40));
    follow(4);
    EXPECT_EQ(getReport(4), 1);
    EXPECT_TRUE(isAt(NextScene::Main));
    EXPECT_TRUE(isFree());
    EXPECT_TRUE(stage::stepUntil([&] { return stage::find(saysSomething) != nullptr; }, 40));
}

}  // namespace
