// The groups after the opening, each from what really starts it.

#include <algorithm>
#include <ostream>
#include <set>
#include <utility>

#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "login/LoginService.h"
#include "server/Cards.h"
#include "shop/Shop.h"
#include "support/LostAnswer.h"
#include "tutorial/TutorialTest.h"

namespace {

using enum GuideLayer::Lesson;

// Puts the player into the state just before a lesson is due. The callback given to
// player.comeBack edits the server's World, and a fight or a change of scene then sets the lesson
// off.
class Lessons : public TutorialTest {
protected:
    /// In the story, before a level of the first chapter.
    void standBefore(int level, const std::set<int>& openGroups) {
        // Before level 5 there are 4 levels behind him, which makes "The Wounded" the next one to
        // fight.
        player.comeBack(openGroups, [=](World& world) { world.levelsBehind = level - 1; });
        goTo(NextScene::Story);
    }
    // This level is the player's own, not a level of the story as in standBefore.
    void arriveAtLevel(int level, const std::set<int>& openGroups) {
        player.comeBack(openGroups, [=](World& world) { world.player.set_level(level); });
    }
};

TEST_F(Lessons, TheHealerWhoWasWonGoesIntoTheBackRow) {
    standBefore(5, {NewHealer});
    player.fightLevel("The Wounded");
    follow(NewHealer);
    // The text gives the card and its training level, so the healer 19110 stands in place 5, still
    // untrained.
    EXPECT_EQ(getPlaced(5), "19110/0");
    EXPECT_EQ(getReport(NewHealer), 1);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, ALostBattleBringsTheDuellistIntoTheFrontRow) {
    player.comeBack({NewDuellist}, [](World& world) {
        // With one hit point each the cards lose the battle, and the defeat is what brings this
        // lesson.
        for (protocol::UserCard& card : world.cards) card.set_hp(1);
    });
    goTo(NextScene::Story);
    player.fightLevel("A Wager");
    follow(NewDuellist);
    EXPECT_EQ(getPlaced(2), "10710/0");
    EXPECT_EQ(getReport(NewDuellist), 1);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());
}

/// Who stands in the group before the battle that would bring the lesson.
struct Fighter {
    const char* name;
    // Also decides how the battle has to end: NewHealer comes after a victory, NewDuellist after a
    // defeat.
    int lesson;
    int place;
    const char* cardId;
    int level;
};
// Lets GoogleTest print a readable name instead of the bytes of the struct. It is found through
// the argument's namespace, so it must stay in the same one as Fighter.
void PrintTo(const Fighter& fighter, std::ostream* out) {
    *out << fighter.name;
}

// Adds a step that fills one place of the group, so that the battle finds somebody there whom the
// lesson must not replace.
class Fighters : public Lessons, public testing::WithParamInterface<Fighter> {
protected:
    static void station(World& world, const Fighter& fighter) {
        // The player has to own the card first, because the entry in the group refers to it only
        // by its id.
        protocol::UserCard& card = addCard(world, fighter.cardId);
        setCard(card, fighter.cardId, fighter.level);
        auto& group = *world.groups.front().mutable_usedusercard();
        // Looks for the entry that already has this position. If there is one it is overwritten,
        // so that no two entries claim the same place; otherwise a new one is added. The iterator
        // is not used after Add(), which may move the elements.
        const auto before = std::ranges::find(group, fighter.place, &protocol::UserCard::position);
        protocol::UserCard& placed = before == group.end() ? *group.Add() : *before;
        placed.set_id(card.id());
        placed.set_position(fighter.place);
    }
};

TEST_P(Fighters, KeepTheirPlacesAndWhatIsDueNextComesAtOnce) {
    const Fighter& fighter = GetParam();
    const bool wins = fighter.lesson == NewHealer;
    // TaskReward and ZoneAdvice are what can follow. With the lesson itself having nothing to do,
    // the victory must bring the first and the defeat the second, without another battle.
    player.comeBack({fighter.lesson, TaskReward, ZoneAdvice}, [&](World& world) {
        world.player.set_level(4);
        // Chosen to fit the level that is fought below: 4 levels behind for "The Wounded", 2 for
        // "A Wager".
        world.levelsBehind = wins ? 4 : 2;
        world.tasks.counts[TaskState::StoryWins] = 7;
        station(world, fighter);
        if (wins) return;
        // Weakens the whole deck for the defeat. It has to come after station(), so that the card
        // added there is weakened as well.
        for (protocol::UserCard& card : world.cards) {
            card.set_hp(1);
            card.set_atk(1);
        }
    });
    goTo(NextScene::Story);
    player.fightLevel(wins ? "The Wounded" : "A Wager");
    player.followGuide();
    // Command 10/1005 saves the group, so a count of 0 shows that the lesson has not moved
    // anybody.
    EXPECT_EQ(game.countRequests(10, 1005), 0) << "nobody has to go";
    if (wins)
        EXPECT_EQ(getReport(TaskReward), 1);
    else
        EXPECT_TRUE(isAt(NextScene::World)) << "as he was advised";
    EXPECT_TRUE(isFree());
}

// Each case holds a reason to leave the group alone. 10110 at level 1 has training that would be
// wasted, 10711 is the duellist with a star already, and 10710 in place 3 or 19110 in place 4 is
// the lesson's own card standing elsewhere. The names become part of the test names, so they may
// hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Of, Fighters,
                         testing::Values(Fighter{"TrainedInWrensPlace", NewDuellist, 2, "10110", 1},
                                         Fighter{"WrenWithAStar", NewDuellist, 1, "10711", 10},
                                         Fighter{"WrenInTheThirdPlace", NewDuellist, 3, "10710", 0},
                                         Fighter{"TrainedInMirasPlace", NewHealer, 5, "10110", 1},
                                         Fighter{"MiraElsewhere", NewHealer, 4, "19110", 0}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(Lessons, TheHealerStaysWhenTheReportOfHerLessonIsLost) {
    standBefore(5, {NewHealer});
    player.fightLevel("The Wounded");
    // Command 9/105 carries the report. The healer is still placed and saved while it is refused,
    // so the server knows the group but not that the lesson is over.
    game.server.refuse(9, 105, 9999);
    follow(NewHealer);
    game.server.restore(9, 105);
    // Without this the second battle would prove nothing, because a lesson that has been reported
    // would not come again anyway.
    ASSERT_EQ(getReport(NewHealer), 0);
    player.fightLevel("The Wounded");
    player.followGuide();
    EXPECT_EQ(getPlaced(5), "19110/0");
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheLeaderIsTrainedAndHisStarWaitsForTheNextVisitToTheTown) {
    standBefore(7, {LeaderTraining, FirstStar});
    player.fightLevel("The Old Road");
    follow(LeaderTraining);
    // The lesson has trained the leader from 0 to 10, and that makes FirstStar due. It must not
    // start here in the story, which is why the player has to be free below.
    EXPECT_EQ(getPlaced(0), "15110/10");
    EXPECT_EQ(getReport(LeaderTraining), 2);
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());

    goTo(NextScene::Main);
    follow(FirstStar);
    // The star turns 15110 into 15111, and the training that goes with it ends at 20.
    EXPECT_EQ(getPlaced(0), "15111/20");
    EXPECT_EQ(getReport(FirstStar), 2);
    EXPECT_TRUE(isAt(NextScene::Main));
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, ALeaderWhoIsTrainedAlreadyNeedsNoLesson) {
    player.comeBack({LeaderTraining}, [](World& world) {
        world.levelsBehind = 6;
        // Level 1 is enough to count as trained, though the lesson itself would go on to 10.
        for (protocol::UserCard& card : world.cards) setCard(card, card.cardid(), 1);
    });
    goTo(NextScene::Story);
    player.fightLevel("The Old Road");
    game.wait(1);
    // There is no follow() before this. The lesson gets the same report as if it had been taught,
    // so it will not be offered later.
    EXPECT_EQ(getReport(LeaderTraining), 2);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, ASquireAtHisBestIsMadeAKnight) {
    player.comeBack({Knighthood}, [](World& world) {
        // Level 29 is one short of the 30 that he has when he becomes 15120, so the training below
        // has to come before the lesson can.
        setCard(*std::ranges::find(world.cards, "15110", &protocol::UserCard::cardid), "15112", 29);
        world.player.set_gamegold(8000);
    });
    goTo(NextScene::Train);
    game.tap(Point(900, 70));
    game.wait(1);
    game.tap(Point(300, 96));
    // guideStep names the lesson that is due, even before a guide is on the screen. Waiting for it
    // makes sure that the training has been answered before the scene changes.
    player.playUntil("the task", [] { return baseInfo.guideStep == Knighthood; });
    player.clearTheWay();
    goTo(NextScene::Story);
    follow(Knighthood);
    EXPECT_EQ(getPlaced(0), "15120/30");
    EXPECT_EQ(getReport(Knighthood), 2);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, AClaimedTaskBringsItsLessonOnceTheTownIsInSight) {
    player.comeBack({FirstStar}, [](World& world) {
        world.player.set_level(8);
        setCard(*std::ranges::find(world.cards, "15110", &protocol::UserCard::cardid), "15110", 10);
    });
    // The pause after each tap gives the next window time to appear before its pictures are looked
    // for.
    const auto press = [this](const std::string& picture) {
        game.tapPicture(picture);
        game.wait(1.2f);
    };
    press("mainscene/007.png");
    game.tapText("First Lesson");
    press("task/get.png");
    player.clearTheWay();
    // Moves the list by 300, so that "Well Fed" comes within reach.
    stage::drag({200, 150}, {200, 450}, 10);
    game.wait(1);
    game.tapText("Well Fed");
    press("task/seek.png");
    EXPECT_TRUE(stage::find<Shop>());
    // The claimed task has made the lesson due, but the shop covers the town. The guide may appear
    // only when the shop has gone, and a message that opens and closes above it must not spoil
    // that.
    EXPECT_FALSE(stage::find<GuideLayer>());
    ErrorManage::showErrorMsg(errors::NoReply);
    closeMessages();
    press("common/close.png");
    player.playUntilTarget(FirstStar, 0);
}

TEST_F(Lessons, ATaskThatIsDoneInTheDeckBringsItsLessonWhenThatCloses) {
    player.comeBack({FirstStar}, becomeTrainer);
    // The training completes the task inside the deck. No scene is entered afterwards, so closing
    // the deck has to be enough to start the lesson.
    trainLeader();
    follow(FirstStar);
    EXPECT_EQ(getReport(FirstStar), 2);
    EXPECT_EQ(getPlaced(0), "15111/20");
}

/// The lesson leads him to the next training, which is another one.
TEST_F(Lessons, ATrainingThatWasNotHeardOfBreaksNoneOff) {
    player.comeBack({LeaderTraining}, becomeTrainer);
    openLeadersTraining();
    game.server.slowDown(1.6f);
    // Asks for a training whose answer does not reach the game. The lesson sends the same command
    // 4/418 for its own training, and what is left of this first request must not end it.
    askUnheard(game, 4, 418, [this] { game.tapText("Train"); });
    GuideLayer::offer(LeaderTraining);
    goTo(NextScene::Story);
    follow(LeaderTraining);
    EXPECT_EQ(getPlaced(0), "15110/10");
}

TEST_F(Lessons, OneThatIsOnlyDueChangesNothingInTheStory) {
    player.comeBack({NewHealer, FirstStar}, [](World& world) {
        becomeTrainer(world);
        world.levelsBehind = 4;
    });
    goTo(NextScene::Story);
    // Makes FirstStar due while he is in the story. It leads elsewhere, so opening a group and
    // returning must not bring up a guide.
    trainLeader();
    game.tapText("First group");
    game.wait(1);
    EXPECT_FALSE(stage::find<GuideLayer>());
    game.tapPicture("common/return.png");
    game.wait(1);

    // Kept to compare with later: a battle costs reels, but reading the tale of a level must leave
    // the number unchanged.
    const int reels = baseInfo.gameUserInfo.number("reel");
    // The level is tapped 45 points off the middle of its name, as the text itself is only used to
    // find it.
    game.tap(stage::centerOf(stage::findText("A Wager")) + Point(0, 45));
    game.wait(0.6f);
    game.tapPicture("story/story.png");
    game.wait(0.6f);
    player.clearTheWay();
    EXPECT_EQ(baseInfo.gameUserInfo.number("reel"), reels) << "she has only read";

    // The victory brings the lesson that belongs to the story, although FirstStar has been due for
    // longer. That one has to wait until he enters the town.
    player.fightLevel("The Wounded");
    follow(NewHealer);
    EXPECT_EQ(getReport(NewHealer), 1);
    goTo(NextScene::Main);
    follow(FirstStar);
    EXPECT_EQ(getReport(FirstStar), 2);
}

TEST_F(Lessons, TheLastLevelsOfTheChapterTellOfStarsTasksAndOtherStories) {
    player.comeBack({ChapterEnd, LevelStars, TaskReward}, [](World& world) {
        // Seven levels are behind him, so the three battles below are the eighth to the tenth,
        // each bringing one lesson of its own.
        world.levelsBehind = 7;
        world.tasks.counts[TaskState::StoryWins] = 7;
        for (protocol::UserCard& card : world.cards) setCard(card, card.cardid(), 10);
    });
    goTo(NextScene::Story);
    player.fightLevel("Watch Tower");
    follow(LevelStars);
    EXPECT_EQ(getReport(LevelStars), 1);

    player.fightLevel("Night Camp");
    follow(TaskReward);
    EXPECT_EQ(getReport(TaskReward), 1);
    EXPECT_EQ(game.countRequests(19, 1500), 1) << "the tasks are open";
    // The lesson has left the tasks open, so the story is entered anew before the next level can
    // be tapped.
    goTo(NextScene::Story);

    player.fightLevel("The Bridge");
    follow(ChapterEnd);
    EXPECT_EQ(getReport(ChapterEnd), 2) << "else it would come again";
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheTownShowsWhatHasOpenedOneVisitAtATime) {
    // Level 10 makes all five lessons due together, yet each visit to the town may bring only one
    // of them.
    arriveAtLevel(10, {WorldOpens, ArenaOpens, GuildOpens, FourthCard, FreeRecruitment});
    follow(FourthCard);
    EXPECT_TRUE(isAt(NextScene::CardGroup));
    // The lesson ends on the group screen with the fourth place still empty. Filling and saving it
    // is left to the player, and place 3 is the fourth when counting from 0.
    game.tap(Point(1096, 540));
    game.wait(0.5f);
    game.tapPicture("cardgroup/save.png");
    game.wait(1);
    EXPECT_EQ(getPlaced(3), "10710/0");

    goTo(NextScene::Main);
    // Taken from the server before the lesson, so that the free recruitment has to show up there
    // as exactly one more card.
    const size_t cards = ask([](World& world) { return world.cards.size(); });
    follow(FreeRecruitment);
    EXPECT_EQ(ask([](World& world) { return world.cards.size(); }), cards + 1);

    // The order is that in which the town offers them, not that of the set above. A different one
    // here would make follow() wait for the wrong lesson.
    for (const auto& [group, scene] : {std::pair(GuildOpens, NextScene::Guild), std::pair(ArenaOpens, NextScene::Arena),
                                       std::pair(WorldOpens, NextScene::World)}) {
        goTo(NextScene::Main);
        follow(group);
        EXPECT_TRUE(isAt(scene)) << group;
    }
    for (int group : {WorldOpens, ArenaOpens, GuildOpens, FourthCard, FreeRecruitment})
        EXPECT_EQ(getReport(group), 1) << group;
    goTo(NextScene::Main);
    EXPECT_TRUE(isFree());
}

/// What becomes of a lesson's report while he walks on.
struct Trouble {
    const char* name;
    // A plain function pointer, so the lambdas in the table can capture nothing and are handed the
    // server instead.
    void (*begin)(GameServer& server);
};
// Supplies the test names too, through PrintToStringParamName, so a name may hold only letters,
// digits and underscores.
void PrintTo(const Trouble& trouble, std::ostream* out) {
    *out << trouble.name;
}

class Reports : public Lessons, public testing::WithParamInterface<Trouble> {};

TEST_P(Reports, ThatAreNotHeardAtOnceBringNoLessonTwice) {
    arriveAtLevel(10, {GuildOpens, ArenaOpens});
    follow(GuildOpens);
    // The trouble starts only after the guild's lesson, so it strikes the report of the arena. The
    // next visit to the town must not repeat either of them, whatever the server has heard by
    // then.
    GetParam().begin(game.server);
    goTo(NextScene::Main);
    player.playUntil("the arena", [] { return isAt(NextScene::Arena); });
    goTo(NextScene::Main);
    EXPECT_TRUE(isFree());
    // Both commands are restored whichever trouble was chosen. A slow line stays slow, which is
    // one reason for the long wait below.
    for (int command : {105, 923}) game.server.restore(9, command);
    goTo(NextScene::Arena);
    game.wait(20);
    EXPECT_EQ(getReport(ArenaOpens), 1) << "the server knows by now";
}

const Trouble troubles[] = {
    {"SlowLine", [](GameServer& server) { server.slowDown(3); }},
    {"LostAnswer", [](GameServer& server) { server.lose(9, 105); }},
    {"Refusal", [](GameServer& server) { server.refuse(9, 105, 9999); }},
    {"LostSession",
     [](GameServer& server) {
         // The slow line comes first, so that requests are still on their way when the session is
         // lost.
         server.slowDown(3);
         server.dropSession();
     }},
    {"BusyService",
     [](GameServer& server) {
         // Holds the answer back and then sends a request of the login service, so that the
         // service is still busy when the lesson wants to report.
         server.hold(9, 923);
         LoginService::getInstance()->getPopulation();
     }},
};
// Makes one test for each trouble, with names such as
// After/Reports.ThatAreNotHeardAtOnceBringNoLessonTwice/SlowLine.
INSTANTIATE_TEST_SUITE_P(After, Reports, testing::ValuesIn(troubles), testing::PrintToStringParamName());

TEST_F(Lessons, TheFourthPlaceIsShownOnceThoughHeLeavesItEmptyOnASlowLine) {
    arriveAtLevel(3, {FourthCard});
    // The report is still travelling when he returns to the town with the place empty. The game
    // has to remember by itself that the lesson was shown.
    game.server.slowDown(3);
    follow(FourthCard);
    goTo(NextScene::Main);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, OneThatWasReportedAsTheSessionRanOutDoesNotComeAgain) {
    bool unheard = false;
    game.server.answer(9, 105, [&](World& world, const Request& request, Response& reply) {
        // exchange() returns the old value, so the first report finds false and is refused with
        // SessionLost, while the second finds true and is accepted.
        if (!std::exchange(unheard, true)) return refuse(reply, errors::SessionLost);
        // This handler answers in place of the server's usual one, so it has to store the steps
        // itself for getReport() to find them.
        for (const auto& step : request.useduserguide()) world.guideSteps.push_back(step);
    });
    arriveAtLevel(10, {ArenaOpens});
    follow(ArenaOpens);
    EXPECT_TRUE(isAt(NextScene::Arena));
    EXPECT_EQ(getReport(ArenaOpens), 1);
    goTo(NextScene::Main);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheFourthPlaceStaysEmptyForWhoHasNoDuellist) {
    player.comeBack({FourthCard}, [](World& world) {
        world.player.set_level(3);
        // Without 10710 there is nobody to put into the fourth place. The lesson must still come
        // to its end and be reported, or it would return with each visit.
        std::erase_if(world.cards, [](const auto& card) { return card.cardid() == "10710"; });
    });
    follow(FourthCard);
    EXPECT_EQ(getReport(FourthCard), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(Lessons, TheWalkThroughTheTownOpensNothingAndItsPeopleKeepQuiet) {
    arriveAtLevel(1, {TownWalk});
    GuideLayer::offer(TownWalk);
    goTo(NextScene::Main);
    // A bubble counts as speech only when it has children, so an empty one on the stage does not
    // disturb the test.
    const auto saysSomething = [](Node* node) {
        auto* bubble = dynamic_cast<Sprite*>(node);
        return bubble && bubble->getPath() == "mainscene/dialog.png" && !bubble->getChildren().empty();
    };
    // stepUntil gives up after 40 without a bubble. The same span has to bring one at the end of
    // the test, which shows that the silence here is due to the lesson and not to a wait that was
    // too short.
    EXPECT_FALSE(stage::stepUntil([&] { return stage::find(saysSomething) != nullptr; }, 40));
    follow(TownWalk);
    EXPECT_EQ(getReport(TownWalk), 1);
    EXPECT_TRUE(isAt(NextScene::Main));
    EXPECT_TRUE(isFree());
    EXPECT_TRUE(stage::stepUntil([&] { return stage::find(saysSomething) != nullptr; }, 40));
}

}  // namespace
