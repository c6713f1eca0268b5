/*
 * Checks the tasks from both sides: what the player sees in the lists, and what the server counts,
 * pays and refuses. A test usually sets how many steps of a line are paid and how far its count
 * has come, signs in, and presses her way through the layer. Steps of a line are claimed by
 * request 19, 1501 and looked up by 19, 1500, while a task of the day is paid as soon as it is
 * finished. Several tests hold, lose or refuse these answers and then look whether the list, the
 * badges and baseInfo follow the server.
 */
#include "EventsTest.h"
#include "battle/FightEnd.h"
#include "cards/CardGroupLayer.h"
#include "events/RewardShow.h"
#include "events/TaskFinish.h"
#include "events/TaskLayer.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/RowList.h"
#include "home/MainLayer.h"
#include "login/PlayerInfo.h"
#include "server/Cards.h"
#include "shop/Shop.h"
#include "shop/ShopService.h"
#include "story/HeroTrial.h"
#include "training/ElvesFeedLayer.h"

class TaskTest : public EventsTest {
protected:
    static void beginQuietDay(World& world) {
        world.beginDay();
        // The gift of the day counts as taken, so its greeting does not lie over the town when a
        // test starts to tap.
        world.events.daysTaken.insert(world.events.daysCome);
    }
    void choose(const std::string& name) {
        scrollTo(stage::isText(name), 200);
        pressText(name);
    }
    void pressGift() {
        // Found by its place, (904, 535), so the tap works with either picture of the gift, before
        // and after it is taken.
        game.tap(Point(568 + 336, 320 + 215));
        game.wait(1.2f);
    }
    // The alerts are sought inside the RowList, so the badges on the buttons of the town are not
    // counted.
    static int countFinished() { return countRows("common/alert.png", stage::find<RowList>()); }
    /// What the server adds to the good reply to a request.
    std::vector<int> finishBy(int service, int command) {
        Response reply;
        // Puts the request straight to the task logic on the server's world, without the game, so
        // baseInfo learns nothing of it. The world keeps the progress, and a second equal call can
        // therefore come back empty.
        game.server.visit([&](World& world) { advanceTasks(world, makeRequest(service, command), reply); });
        std::vector<int> ids;
        for (const protocol::Task& task : reply.usedtask()) ids.push_back(task.taskid());
        return ids;
    }
};

TEST_F(TaskTest, SheIsLedToABattleFinishesATaskInItAndClaimsIt) {
    signIn([](World& world) {
        world.tasks.paid[TaskState::Level] = 2;
        world.tasks.paid[TaskState::StoryWins] = 2;
        // One win is enough for both tasks: 23 becomes 24 of 24 on the Storyteller line, and 2
        // becomes 3 of 3 for the day. The count of the day is set after beginQuietDay, so that
        // starting the day cannot undo it.
        world.tasks.counts[TaskState::StoryWins] = 23;
        beginQuietDay(world);
        world.tasks.counts[TaskState::Story] = 2;
    });
    EXPECT_FALSE(hasBadge(Tasks));
    press(Tasks);
    choose("Storyteller");
    EXPECT_TRUE(game.showsText("23 / 24"));
    EXPECT_FALSE(stage::findPicture("task/get.png"));
    press("task/seek.png");
    game.waitForScene(int(NextScene::Story));
    game.wait(3);

    press("story/level.png");
    pressText("The Bridge");
    press("button/group.png");
    game.wait(1);
    game.tap(stage::centerOf(stage::findText("Hound Pack")) + Point(0, 45));
    game.wait(1);
    press("story/fight.png");
    game.waitForPicture("battle/start.png", 60);
    game.wait(2);
    game.tap(Point(1060, 50));
    game.waitUntil("the notice", stage::shows<TaskFinish>, 60);
    game.wait(1);
    EXPECT_TRUE(game.showsText("Win three battles in the stories."));
    pressText("Tap to close");
    EXPECT_FALSE(stage::find<TaskFinish>()) << "the other task is not paid yet";
    // The number of taps that the end of a battle takes is not fixed here; the limit of 20 keeps a
    // screen that does not close from looping for ever.
    for (int taps = 0; taps < 20 && stage::find<FightEnd>(); ++taps)
        game.showsText("Close") ? pressText("Close") : tapAway();
    game.wait(1);
    EXPECT_EQ(baseInfo.tipCounts["task_tips"], 1);

    press("common/return.png");
    game.waitForScene(int(NextScene::Main));
    game.wait(1);
    EXPECT_TRUE(hasBadge(Tasks));
    // Counted after the battle, so that the one card more at the end is the one that the claim
    // brings.
    const size_t cards = baseInfo.userCards.size();
    press(Tasks);
    choose("Storyteller");
    press("task/get.png");
    EXPECT_TRUE(stage::findText("Win 24 levels in the stories.", stage::find<TaskFinish>()));
    pressText("Tap to close");
    EXPECT_TRUE(game.showsText("24 / 32"));
    EXPECT_FALSE(stage::findPicture("task/get.png"));
    press(Close);
    EXPECT_FALSE(hasBadge(Tasks));
    EXPECT_EQ(baseInfo.userCards.size(), cards + 1);
    expectAgreement();
}

TEST_F(TaskTest, AClaimLeadsToTheNextStepWhichMayBeFinishedToo) {
    // With no step paid, two claims are open one after the other. The first leads to level 10,
    // which she has reached, so the number of alerts stays; the second leads to level 15, which
    // she has not, and it falls by one.
    signIn([](World& world) { world.tasks.paid[TaskState::Level] = 0; });
    press(Tasks);
    const int finished = countFinished();
    press("task/get.png");
    pressText("Tap to close");
    EXPECT_TRUE(game.showsText("Reach level 10."));
    EXPECT_EQ(countFinished(), finished);

    press("task/get.png");
    pressText("Tap to close");
    EXPECT_TRUE(game.showsText("Reach level 15."));
    EXPECT_EQ(countFinished(), finished - 1);
    press("task/seek.png");
    game.waitForScene(int(NextScene::Story));
}

TEST_F(TaskTest, ALevelThatARewardBringsStandsOnHerPanel) {
    signIn();
    game.server.answer(19, 1501, [](World&, const Request&, Response& reply) {
        protocol::UserLevel& now = *reply.add_useduserlevel();
        now.set_level(28);
        now.set_currentexp(7);
        now.set_requiredexp(940);
    });
    press(Tasks);
    press("task/get.png");
    EXPECT_TRUE(stage::findText("28", PlayerInfo::getInstance()));
    EXPECT_TRUE(stage::findText("7 / 940", PlayerInfo::getInstance()));
}

TEST_F(TaskTest, AGroupThatATaskBringsIsFoundByTheArrowsHoweverLateTheAnswerComes) {
    const auto reachLevel30 = [](World& world) {
        world.player.set_level(30);
        // With five steps paid and level 30 reached, the next claim is the one that brings a
        // group. It serves twice, since setting paid back to 5 lets her claim the same step again.
        world.tasks.paid[TaskState::Level] = 5;
    };
    signIn(reachLevel30);
    press(Tasks);
    press("task/get.png");
    pressText("Tap to close");
    press(Close);
    expectAgreement();
    game.goTo(NextScene::CardGroup);
    // She has two groups at the start and one from the task, so two steps to the right end at the
    // third, the new one.
    press("shop/rightarrow.png");
    press("shop/rightarrow.png");
    EXPECT_TRUE(game.showsText("New group"));

    game.goTo(NextScene::Main);
    game.server.visit(reachLevel30);
    game.wait(1);
    press(Tasks);
    game.server.hold(19, 1501);
    press("task/get.png");
    dismissError(10000);
    game.goTo(NextScene::CardGroup);
    game.waitUntilFree();
    // The same arrow is watched before and after the late answer, so its colour shows the change:
    // not white at the last group, white again once another lies behind it.
    const Node* arrow = stage::findTag(CardGroupLayer::Next);
    press("shop/rightarrow.png");
    press("shop/rightarrow.png");
    EXPECT_NE(arrow->getColor(), Color::White) << "the last one";
    game.server.release(19, 1501);
    game.wait(1);
    EXPECT_EQ(arrow->getColor(), Color::White);
}

TEST_F(TaskTest, TheGiftForAHundredPointsComesOnce) {
    signIn();
    EXPECT_TRUE(hasBadge(DailyTasks));
    press(DailyTasks);
    EXPECT_TRUE(game.showsText("100 / 100"));
    pressGift();
    EXPECT_TRUE(stage::find<RewardShow>());
    tapAway();
    // This press, and the one in the reopened layer, must not ask again: there is one request in
    // the whole test.
    pressGift();
    press(Close);
    EXPECT_FALSE(hasBadge(DailyTasks));
    expectAgreement();

    press(DailyTasks);
    EXPECT_TRUE(stage::findPicture("mainscene/001down.png"));
    pressGift();
    EXPECT_EQ(game.countRequests(9, 932), 1);
}

TEST_F(TaskTest, AGiftThatIsHeardOfLateIsTaken) {
    signIn();
    press(DailyTasks);
    game.server.hold(9, 932);
    pressGift();
    game.closeMessage();
    EXPECT_FALSE(stage::findPicture("mainscene/001down.png"));
    game.server.release(9, 932);
    game.wait(0.5f);
    EXPECT_TRUE(stage::findPicture("mainscene/001down.png"));
    press(Close);
    EXPECT_FALSE(hasBadge(DailyTasks));
    expectAgreement();
}

TEST_F(TaskTest, TheDaysTasksLeadToTheirPlacesAndArePaidAtOnce) {
    signIn(beginQuietDay);
    press(DailyTasks);
    pressGift();
    EXPECT_EQ(game.countRequests(9, 932), 0);
    choose("Shopping");
    press("task/seek.png");
    EXPECT_FALSE(stage::find<TaskLayer>());
    ASSERT_TRUE(stage::find<Shop>());
    ShopService::getInstance()->buyGoods("101");
    game.wait(0.5f);
    // The notice still waits in the list, yet the reward is in her purse already: 25400 - 5000 +
    // 300 = 20700.
    ASSERT_EQ(ServiceBase::vmapTasklist.size(), 1u);
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), 25400 - 5000 + 300);
    press(Close);

    press(DailyTasks);
    EXPECT_TRUE(game.showsText("10 / 100"));
    choose("Old Masters");
    press("task/seek.png");
    EXPECT_TRUE(stage::find<HeroTrial>());
    show(new TaskLayer(1));
    game.wait(1);
    choose("Elf Breakfast");
    press("task/seek.png");
    EXPECT_TRUE(stage::find<ElvesFeedLayer>());

    // The first such request finishes task 7; the same request again reports nothing, as a
    // finished task is not told twice.
    EXPECT_EQ(finishBy(4, 407), std::vector{7});
    EXPECT_TRUE(finishBy(4, 407).empty());
}

TEST_F(TaskTest, TheHundredthPointEarnsTheGiftWhileSheIsInTheTown) {
    signIn([](World& world) {
        beginQuietDay(world);
        // Runs over the values from Patrol to Recruit, so their order in TaskState matters.
        // Together these tasks make 90 points, and the purchase below adds the missing 10.
        for (int type = TaskState::Patrol; type <= TaskState::Recruit; ++type) world.tasks.paid[type] = 1;
    });
    press(DailyTasks);
    EXPECT_TRUE(game.showsText("90 / 100"));
    press(Close);
    ShopService::getInstance()->buyGoods("101");
    game.wait(0.5f);

    press(DailyTasks);
    EXPECT_TRUE(game.showsText("100 / 100"));
    EXPECT_FALSE(stage::findPicture("mainscene/001down.png"));
    press(Close);
    EXPECT_TRUE(hasBadge(DailyTasks));
    press(DailyTasks);
    pressGift();
    EXPECT_TRUE(stage::find<RewardShow>());
    tapAway();
    EXPECT_TRUE(stage::findPicture("mainscene/001down.png"));
}

TEST_F(TaskTest, TheDayCountsFromTheFirstEvening) {
    signIn([](World& world) {
        world.createPlayer("Wren", "1");
        world.guideSteps = World::makeGuideSteps();
    });
    ShopService::getInstance()->buyGoods("101");
    game.wait(0.5f);
    // A new player has 5000 gold: the goods take all of it, and these 300 are the reward of the
    // finished task.
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), 300);
    press(DailyTasks);
    EXPECT_TRUE(game.showsText("10 / 100"));
}

TEST_F(TaskTest, ALessonIsPaidWhenRowanHasGrown) {
    game.server.visit([](World& world) {
        world.createPlayer("Wren", "1");
        world.cards.resize(1);
        // Nobody signs in here, the server alone is asked. Card 15110 finishes nothing at level 1
        // and task 136 at level 99; 15112 at level 99 then finishes 137.
        setCard(world.cards[0], "15110", 1);
    });
    EXPECT_TRUE(finishBy(4, 418).empty());
    game.server.visit([](World& world) { world.cards[0].set_level(99); });
    EXPECT_EQ(finishBy(4, 418), std::vector{136});
    EXPECT_TRUE(finishBy(4, 418).empty());
    game.server.visit([](World& world) {
        EXPECT_EQ(world.cards.back().cardid(), "15110");
        setCard(world.cards[0], "15112", 99);
    });
    EXPECT_EQ(finishBy(4, 401), std::vector{137});
}

TEST_F(TaskTest, AClaimThatIsRefusedStaysAndOneThatIsLateStillArrives) {
    signIn();
    press(Tasks);
    game.server.refuse(19, 1501, 1510);
    press("task/get.png");
    dismissError(1510);
    game.server.restore(19, 1501);

    const int finished = countFinished();
    game.server.hold(19, 1501);
    press("task/get.png");
    dismissError(10000);
    game.server.release(19, 1501);
    game.wait(1);
    EXPECT_EQ(countFinished(), finished - 1);
    // 26400 in all: the refused claim has paid nothing, and the late one has paid once.
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), 25400 + 1000);
    expectAgreement();
}

TEST_F(TaskTest, ALostAnswerLeavesHerTheTaskThatSheHasChosen) {
    signIn([](World& world) {
        world.tasks.paid[TaskState::StoryWins] = 2;
        world.tasks.counts[TaskState::StoryWins] = 24;
    });
    const auto loseClaim = [this](const std::string& line) {
        choose(line);
        game.server.lose(19, 1501);
        press("task/get.png");
        dismissError(10000);
    };
    const auto waitForNews = [this] {
        // The number is taken before the waiting starts, so an earlier look is not mistaken for
        // the new one; the wait after it gives the answer time to arrive.
        const int looks = game.countRequests(19, 1500);
        game.waitUntil("another look", [&] { return game.countRequests(19, 1500) > looks; });
        game.wait(1);
    };
    press(Tasks);
    loseClaim("Storyteller");
    waitForNews();
    EXPECT_TRUE(game.showsText("Win 32 levels in the stories.")) << "the next of the line";

    loseClaim("Rising Star");
    choose("Full Banner");
    waitForNews();
    EXPECT_TRUE(game.showsText("Own 40 different cards."));
}

TEST_F(TaskTest, AClaimIsPaidWhileTheListComesAnew) {
    signIn([](World& world) { world.tasks.counts[TaskState::ArenaWins] = 1000; });
    constexpr int Moments = 10;
    for (int moment = 0; moment <= Moments; ++moment) {
        SCOPED_TRACE(moment);
        game.server.visit([](World& world) {
            world.tasks.paid[TaskState::Level] = 0;
            world.tasks.paid[TaskState::ArenaWins] = 0;
        });
        press(Tasks);
        choose("Rising Star");
        game.server.lose(19, 1501);
        press("task/get.png");
        dismissError(10000);
        const int looks = game.countRequests(19, 1500);
        choose("Arena Name");
        ASSERT_EQ(game.countRequests(19, 1500), looks);
        const bool isEmpty = moment == Moments;
        // Rounds 0 to 9 claim that many frames after the new look is sent. Round 10 claims at once
        // and gets an empty list; it has to be the last, since this answer is not restored.
        if (isEmpty) game.server.answer(19, 1500, [](World&, const Request&, Response&) {});
        game.waitUntil("another look", [&] { return game.countRequests(19, 1500) > looks; });
        game.step(moment % Moments);
        press("task/get.png");
        pressText("Tap to close");
        EXPECT_EQ(game.showsText("Win 12 fights in the arena."), !isEmpty);
        press(Close);
    }
    expectAgreement();
}

TEST_F(TaskTest, AGroupWhoseListIsLostComesAllTheSame) {
    signIn([](World& world) {
        world.player.set_level(30);
        world.tasks.paid[TaskState::Level] = 5;
    });
    press(Tasks);
    const size_t groups = baseInfo.cardGroups.size();
    // The claim itself succeeds, but the answer about the groups is lost; the new group must be
    // there all the same after a wait of 15.
    game.server.lose(10, 1011);
    press("task/get.png");
    game.wait(15);
    EXPECT_EQ(baseInfo.cardGroups.size(), groups + 1);
}

TEST_F(TaskTest, TheChosenRowStaysLitWhenAFingerScrollsFromIt) {
    signIn();
    press(Tasks);
    const auto isLit = [](const std::string& name) {
        // The label has to sit directly in its menu item: the cast to a reference throws
        // std::bad_cast if the parent is something else.
        return dynamic_cast<MenuItem&>(*stage::findText(name, stage::find<RowList>())->getParent()).isSelected();
    };
    const auto scrollFrom = [this](const std::string& name) {
        const Point start = stage::centerOf(stage::findText(name, stage::find<RowList>()));
        // The finger goes down on the row and moves by 40, which must count as scrolling; taken as
        // a press, it would light Rising Star.
        stage::drag(start, start - Point(0, 40));
        game.wait(1);
    };
    pressText("Full Banner");
    scrollFrom("Full Banner");
    scrollFrom("Rising Star");
    EXPECT_TRUE(isLit("Full Banner"));
    EXPECT_FALSE(isLit("Rising Star"));
}

TEST_F(TaskTest, ALineThatHasEndedHasNothingToClaim) {
    signIn();
    game.server.answer(19, 1500, [](World&, const Request&, Response& reply) {
        protocol::Task& last = *reply.add_usedtask();
        // A count of 48 with no goal set stands for the end of a line, so neither button, alert
        // nor badge may appear.
        last.set_taskid(116);
        last.set_count(48);
    });
    press(Tasks);
    EXPECT_FALSE(stage::findPicture("task/get.png"));
    EXPECT_EQ(countFinished(), 0);
    press(Close);
    EXPECT_FALSE(hasBadge(Tasks));
}

TEST_F(TaskTest, RowsWithoutATaskOrASuccessorClaimNothing) {
    signIn();
    game.server.answer(19, 1500, [](World&, const Request&, Response& reply) {
        reply.mutable_taskvalue()->set_value(102);  // also the id of a task
        // Task 77777 is unknown and may not be claimed, though 5 of 5 are done. 111 is finished,
        // but its claim gets an empty reply. 121 has a negative count, shown as it is, while its
        // goal of 1001 is shortened to 1K.
        const int rows[][3] = {{77777, 5, 5}, {111, 25000, 25000}, {121, -5, 1001}};
        for (const auto& [id, count, goal] : rows) {
            protocol::Task& task = *reply.add_usedtask();
            task.set_taskid(id);
            task.set_count(count);
            task.set_param(goal);
        }
    });
    game.server.answer(19, 1501, [](World&, const Request&, Response&) {});
    press(Tasks);
    EXPECT_TRUE(game.showsText("0 / 0"));
    EXPECT_TRUE(game.showsText("-5 / 1K"));
    EXPECT_FALSE(stage::findPicture("task/get.png"));

    choose("Storyteller");
    press("task/get.png");
    pressText("25000 / 25K");
    EXPECT_FALSE(stage::findPicture("task/get.png"));
    EXPECT_TRUE(game.showsText("Win 4 levels in the stories."));
    EXPECT_EQ(game.countRequests(19, 1501), 1);
}
