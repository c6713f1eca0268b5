// What shows the player what she has got: the notices of finished tasks, the chest, and the reward centre.

#include "EventsTest.h"
#include "battle/FrontCard.h"
#include "cards/CardInfo.h"
#include "cards/SelectGroup.h"
#include "events/ChestShow.h"
#include "events/Reward.h"
#include "events/RewardRow.h"
#include "events/RewardShow.h"
#include "events/SevenDay.h"
#include "events/ShowReward.h"
#include "events/TaskFinish.h"
#include "frame/widgets/RowList.h"
#include "server/Prizes.h"
#include "shop/RechargeValue.h"
#include "support/LostAnswer.h"
#include "tutorial/GuideLayer.h"

class PrizeTest : public EventsTest {
protected:
    /// All that a new day puts aside, without its other greetings.
    static void addRewards(World& world) {
        world.beginDay();
        // daysCome is read after beginDay, so the day marked as taken is the one that beginDay
        // leaves, and its gift does not greet her.
        world.events.daysTaken.insert(world.events.daysCome);
    }
};

TEST_F(PrizeTest, FinishedTasksAreToldOneByOne) {
    signIn();
    baseInfo.guideSteps[GuideLayer::FirstStar] = 0;
    // Four entries make three notices: 5 is Tales of Old, the empty id is passed over, 99999 is
    // told though unknown, and 136 is First Lesson. A notice for the empty id would put First
    // Lesson one tap later.
    ServiceBase::vmapTasklist = {{{"task_id", "5"}}, {{"task_id", ""}}, {{"task_id", "99999"}}, {{"task_id", "136"}}};
    ShowReward* queue = ShowReward::create();
    const Weak<ShowReward> alive = queue;
    queue->showReward();
    game.wait(1);
    EXPECT_TRUE(ServiceBase::vmapTasklist.empty());
    EXPECT_TRUE(game.showsText("Tales of Old"));
    EXPECT_TRUE(game.showsText("x300"));
    tapAway();
    EXPECT_TRUE(game.showsText("Tales of Old")) << "only its button closes it";

    pressText("Tap to close");
    ASSERT_TRUE(stage::find<TaskFinish>()) << "a task that the game does not know is told all the same";
    EXPECT_EQ(baseInfo.guideStep, 0);
    pressText("Tap to close");
    EXPECT_TRUE(game.showsText("First Lesson"));
    // Task 136 is the one that starts the guide, and not before its own notice is up: during the
    // notice of 99999 the step was still 0.
    EXPECT_EQ(baseInfo.guideStep, GuideLayer::FirstStar);
    baseInfo.guideStep = 0;

    game.tap(stage::find<FrontCard>(stage::find<TaskFinish>()));
    game.wait(1);
    ASSERT_TRUE(stage::find<CardInfo>());
    EXPECT_TRUE(stage::find<CardInfo>()->isDrawnOver(stage::find<TaskFinish>()));
    EXPECT_TRUE(game.showsText("A preview of the fully trained card")) << "it is hers already" << Game::getTexts();
    FactorManage::switchScene(NextScene::Composite);
    game.wait(1);
    EXPECT_FALSE(alive) << "the queue goes with the scene";
}

TEST_F(PrizeTest, WhoeverLeavesTheSceneIsToldOfTheOtherTasksWhereSheGoes) {
    signIn();
    baseInfo.guideSteps[GuideLayer::FirstStar] = 0;
    game.goTo(NextScene::World);
    game.wait(2);
    // The first 5 is on the screen when she presses back, 136 has to follow her into the town, and
    // the last 5 is still waiting when she leaves for the login.
    ServiceBase::vmapTasklist = {{{"task_id", "5"}}, {{"task_id", "136"}}, {{"task_id", "5"}}};
    ShowReward::create()->showReward();
    game.wait(1);
    Director::get().pressBack();
    game.waitForScene(int(NextScene::Main));
    game.waitForText("First Lesson");
    EXPECT_EQ(baseInfo.guideStep, GuideLayer::FirstStar);

    game.goTo(NextScene::Login);
    game.wait(1);
    EXPECT_FALSE(stage::find<TaskFinish>()) << "whoever signs in next is not told of her tasks";
}

TEST_F(PrizeTest, AChestCannotBeTappedAwayUnseen) {
    signIn();
    // Seven entries, but three amounts: gold 300, card_exp 50 and one piece of goods 503. Their
    // places, 210 apart around 0, leave no room for a fourth, so neither the cardexp of 7 nor the
    // move of -1 may be drawn.
    const RewardMap chest{{"gold", 300}, {"card_exp", 50}, {"cardexp", 7},  {"move", -1},
                          {"type", 2},   {"goods", 503},   {"goods_num", 1}};
    show(new ChestShow(chest));
    game.wait(0.2f);
    // This tap comes 0.2 after the chest appears and must not close it; the wait inside tapAway
    // gives the chest the time after which the second tap does.
    tapAway();
    ASSERT_TRUE(stage::find<ChestShow>());
    const std::pair<const char*, float> amounts[] = {{"x300", -210}, {"x50", 0}, {"x1", 210}};
    for (const auto& [text, x] : amounts) EXPECT_EQ(stage::findText(text)->getPosition().x, x);
    EXPECT_TRUE(stage::findPicture("equipment/6/3.png"));
    tapAway();
    EXPECT_FALSE(stage::find<ChestShow>());
}

TEST_F(PrizeTest, AGiftOfEveryKindStaysOnTheScreen) {
    signIn();
    RewardMap gift;
    // The amounts run from 1001 for gold to 1010 for queen, so no two texts are alike and x1010
    // belongs to the last kind. Gold is checked against the left edge and queen against the right
    // one, 1136, which is twice the 568 of the middle.
    int amount = 1000;
    for (const char* kind :
         {"gold", "money", "move", "reel", "cardexp", "normal", "knight", "king", "special", "queen"})
        gift[kind] = ++amount;
    show(new RewardShow(gift));
    game.wait(1);
    EXPECT_GE(stage::findPicture("task/gold.png")->getStageBox().x, 0);
    EXPECT_LE(stage::findText("x1010")->getStageBox().right(), 1136);
}

TEST_F(PrizeTest, SheTakesOneRewardAndThenAll) {
    signIn(addRewards);
    press(Rewards);
    press("event/receive.png");
    EXPECT_EQ(stage::countPictures("common/get.png"), 1);
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), 25400 + 3000);
    expectAgreement();

    game.server.refuse(3, 313, 9999);
    press("event/allreceive.png");
    dismissError(9999);
    game.server.restore(3, 313);
    game.tapPicture("event/allreceive.png");
    game.wait(0.3f);
    // A tap at (820, 504), 0.3 after the good request, must not send another: the two requests
    // counted below are the refused one and the paid one.
    game.tap(Point(568 + 252, 320 + 184));
    game.wait(0.5f);
    EXPECT_EQ(game.countRequests(3, 313), 2);
    EXPECT_FALSE(stage::find<Reward>());
    EXPECT_FALSE(stage::findPicture(Rewards));
    EXPECT_EQ(baseInfo.gameUserInfo.number("max_card"), 130);
    expectAgreement();
}

TEST_F(PrizeTest, OnceAllIsTakenNothingWaitsThoughTheServerTellsOfNoCount) {
    signIn();
    press(Rewards);
    // The handler adds nothing to the reply, so the game has to conclude without its help that the
    // reward button should go.
    game.server.answer(9, 933, [](World&, const Request&, Response&) {});
    press("event/allreceive.png");
    game.wait(20);
    EXPECT_FALSE(stage::find<Reward>());
    EXPECT_FALSE(stage::findPicture(Rewards));
}

TEST_F(PrizeTest, EquipmentFromTheRewardCentreLiesInTheStorehouse) {
    signIn([](World& world) {
        for (auto [reward, equipment] : {std::pair(0, "801"), {1, "802"}}) {
            Prize{.extra = Prize::Equipment, .extraId = equipment}.describe(world.rewards[reward]);
            world.rewards[reward].set_cardcounts(1);
        }
    });
    // The prizes 801 and 802 are held under 9801 and 9802. The counts are compared with those from
    // before, so what she owns at the start does not matter.
    const auto count = [](const char* item) { return baseInfo.userEquipments[item].number("nCount"); };
    const int before[] = {count("9801"), count("9802")};
    press(Rewards);
    press("event/receive.png");
    EXPECT_EQ(count("9801"), before[0] + 1);
    press("event/allreceive.png");
    EXPECT_EQ(count("9802"), before[1] + 1);
}

TEST_F(PrizeTest, TheFirstDayHasItsStampAndItsGift) {
    signIn([](World& world) {
        world.createPlayer("Wren", "1");
        world.guideSteps = World::makeGuideSteps();
    });
    press(Calendar);
    game.wait(0.5f);
    EXPECT_EQ(stage::countPictures("common/signin.png"), 1);
    tapAway();
    press(Rewards);
    press("event/receive.png");
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), 5000 + 200);
}

TEST_F(PrizeTest, TheEventsPayForLevelsRechargesStoriesAndFriends) {
    signIn([](World& world) {
        world.rewards.clear();
        world.player.set_level(20);
        world.levelStars["15540010208"] = 1;
        world.events.friends = 5;
    });
    RechargeValue::open();
    game.waitForText("30 CNY");
    ASSERT_TRUE(game.showsText("300"));
    pressText("30 CNY");
    game.answerChannel(true);
    game.waitForText("Thank you! Your gems have arrived.");
    game.closeMessage();
    press("common/return.png");
    press(Rewards);
    for (const char* title : {"Level", "Recharge", "Gift", "Invitation"}) EXPECT_TRUE(game.showsText(title)) << title;
    press("event/allreceive.png");
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), 25400 + 10000);
    // 1140 gems in all: 560 at the start, 300 bought for 30 CNY, and 280 from the reward centre.
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_money"), 560 + 300 + 100 + 80 + 100);
    EXPECT_FALSE(stage::findPicture(Rewards));
}

TEST_F(PrizeTest, TheMonthHonoursItsFirstHundred) {
    signIn([](World& world) {
        world.player.set_exploitpoint(60000);
        world.events.daysSigned = 25;
        // The mark is for daysCome + 1, since beginDay has not run yet; addRewards, which marks
        // afterwards, uses daysCome itself. The rewards are cleared before beginDay too, or what
        // it adds would be lost.
        world.events.daysTaken.insert(world.events.daysCome + 1);
        world.rewards.clear();
        world.beginDay();
    });
    EXPECT_TRUE(game.showsText("Captain")) << "what so many exploits make of her";
    press(Rewards);
    EXPECT_TRUE(game.showsText("Place 20 of the month"));
}

TEST_F(PrizeTest, ACardLeavesRoomForFourAmounts) {
    signIn([](World& world) {
        world.rewards.resize(1);
        // The amounts are expected from left to right as 111, 222, 333, 44444, so the card
        // experience stands before the money, and the card comes after them all.
        Prize{.gold = 111, .money = 333, .cardExp = 222, .king = 44444, .extra = Prize::Card, .extraId = "10720"}
            .describe(world.rewards[0]);
        world.rewards[0].set_cardcounts(1);
    });
    press(Rewards);
    float end = 0;
    for (const char* text : {"111", "222", "333", "44444"}) {
        const Node* amount = stage::findText(text, stage::find<Reward>());
        ASSERT_TRUE(amount) << text;
        EXPECT_GT(amount->getStageBox().x, end) << text;
        end = amount->getStageBox().right();
    }
    EXPECT_LT(end, stage::findText("Wren x1")->getStageBox().x);
}

TEST_F(PrizeTest, LimitsRiseOnceWhetherTheReplyNamesThemOrNot) {
    signIn([](World& world) {
        addRewards(world);
        // Keeps the last two rewards, the ones that raise the limits. There must be at least two,
        // or end() - 2 would not be valid.
        world.rewards.erase(world.rewards.begin(), world.rewards.end() - 2);
    });
    press(Rewards);
    press("event/receive.png");
    EXPECT_EQ(baseInfo.gameUserInfo.number("max_card_group"), 3);
    expectAgreement();
    // From here the reply names no new limit, yet max_card must still become 130, so the game
    // cannot rely on the reply for it.
    game.server.answer(3, 312, [](World&, const Request&, Response&) {});
    press("event/receive.png");
    EXPECT_EQ(baseInfo.gameUserInfo.number("max_card"), 130);
    EXPECT_FALSE(stage::findPicture(Rewards)) << "nothing waits any more";
}

TEST_F(PrizeTest, LimitsRiseHoweverLateTheAnswerComes) {
    signIn(addRewards);
    press(Rewards);
    // The answer is held until the list is closed, so it arrives when she no longer looks at the
    // rewards, and still the groups must grow from 2 to 3.
    game.server.hold(3, 313);
    press("event/allreceive.png");
    dismissError(10000);
    press(Close);
    game.server.release(3, 313);
    game.wait(1);
    EXPECT_EQ(baseInfo.cardGroups.size(), 3u);
    EXPECT_FALSE(stage::findPicture(Rewards));
    expectAgreement();
}

TEST_F(PrizeTest, ACardGroupThatTheListHasNotShownHasItsRow) {
    signIn();
    press(Rewards);
    // These rewards reach the server after the list was loaded, so she takes things here for which
    // the game has shown no row.
    game.server.visit(addRewards);
    press("event/allreceive.png");
    EXPECT_EQ(baseInfo.cardGroups.size(), 3u);
    expectAgreement();
}

TEST_F(PrizeTest, EveryCardGroupThatShePaysForOrIsGivenHasItsRow) {
    signIn([](World& world) {
        world.player.set_level(30);
        world.tasks.paid[TaskState::Level] = 5;
        for (int day = 0; day < 10; ++day) addRewards(world);
    });
    press(Rewards);
    press("event/allreceive.png");
    press(Tasks);
    press("task/get.png");
    pressText("Tap to close");
    press(Close);
    auto* chooser = new SelectGroup(NextScene::World);
    chooser->setPosition(-338, -320);
    show(chooser);
    for (int purchases = 0; purchases < 2; ++purchases) {
        game.tap(stage::findPicture("common/+.png", chooser));
        game.wait(1);
        press("common/sure.png");
    }
    // More than 5, which is 2 from the start, 1 given and 2 bought. The rows are compared with
    // baseInfo instead of a fixed number, as the gifts may bring further groups.
    EXPECT_GT(baseInfo.cardGroups.size(), 2u + 1 + 2) << "friends bring some, too";
    EXPECT_EQ(countRows("button/cardgroup.png", chooser), int(baseInfo.cardGroups.size()));
    expectAgreement();
}

TEST_F(PrizeTest, TheLastOfTwoHundredRewardsCanBeReached) {
    signIn([](World& world) {
        // The 200 copies of one reward differ in nothing but the countid of the last, so the
        // request at the end proves which row was tapped.
        world.rewards.resize(200, world.rewards[0]);
        world.rewards.back().set_countid("last");
    });
    press(Rewards);
    // Rows are made as the list is scrolled: 15 at first, 200 after the drags. Those that have
    // left the window are counted as well.
    EXPECT_EQ(countRows("rank/row.png"), 15);
    for (int drags = 0; drags < 60; ++drags) {
        stage::drag({870, 100}, {870, 450}, 4);
        game.wait(0.5f);
    }
    EXPECT_EQ(countRows("rank/row.png"), 200);
    game.tap(Point(867, 135));
    game.wait(0.5f);
    ASSERT_EQ(game.countRequests(3, 312), 1);
    EXPECT_EQ(game.server.getRequests(3, 312)[0].eventuserreward().countid(), "last");
}

TEST_F(PrizeTest, ALostAnswerLeavesHerListWhereSheHasScrolledIt) {
    signIn([](World& world) {
        world.rewards.resize(60, world.rewards[0]);
        world.rewards[0].set_countid("first");
    });
    press(Rewards);
    // The server still carries out a request whose answer is lost, so it has 59 rewards left while
    // the game shows 60.
    game.server.lose(3, 312);
    game.tapPicture("event/receive.png");
    dismissError(10000);
    game.waitUntilFree();
    for (int drags = 0; drags < 3; ++drags) stage::drag({870, 100}, {870, 450}, 4);
    game.wait(1);
    const RowList* list = stage::find<RowList>();
    // Read after the scrolling and before the shorter list arrives. A list that jumped back to its
    // start would miss this offset by more than the one row that is allowed.
    const float offset = list->getOffset();
    game.waitUntil("the shorter list", [=] { return list->getCount() == 59; });
    EXPECT_NEAR(list->getOffset(), offset, RewardRow::getSize().height);
}

TEST_F(PrizeTest, ACardGroupThatSheTakesLeavesTheOthersWhereTheyAre) {
    signIn([](World& world) {
        world.rewards.resize(1);
        Prize{.extra = Prize::CardGroup}.describe(world.rewards[0]);
        world.rewards[0].set_cardcounts(1);
        world.rewards.push_back(world.rewards[0]);
        Prize{.gold = 1000}.describe(world.rewards[1]);
        world.rewards[1].set_countid("gold");
    });
    press(Rewards);
    game.tapPicture("event/receive.png");
    game.wait(1);
    // A list loaded anew would drop the taken row and its stamp with it, so the one stamp shows
    // that the rows have stayed.
    EXPECT_EQ(stage::countPictures("common/get.png"), 1) << "the stamp";
    EXPECT_EQ(baseInfo.cardGroups.size(), 3u);
}

TEST_F(PrizeTest, ALostAnswerIsToldOnceThoughWhatTheGameLooksForThenIsLostToo) {
    signIn();
    press(Rewards);
    game.server.lose(3, 312);
    game.server.lose(9, 928);
    // Besides the claim, two further requests are lost. Their silence must not bring up a message
    // of its own, even after a wait of 40.
    game.server.lose(3, 314);
    game.tapPicture("event/receive.png");
    dismissError(10000);
    game.wait(40);
    EXPECT_FALSE(stage::shows<CustomMessageBox>());
}

TEST_F(PrizeTest, ARewardWhoseAnswerIsLostIsAskedForAgain) {
    signIn();
    press(Rewards);
    repeatAfterSilence(game, 3, 312, [this] { game.tapPicture("event/receive.png"); });
    game.wait(10);
    expectAgreement();
}

TEST_F(PrizeTest, WhatComesLateIsNotOfferedAgain) {
    signIn([](World& world) {
        ++world.events.daysCome;
        world.rewards.resize(1);
    });
    const auto answerLate = [this](int service, int command, const std::function<void()>& ask) {
        game.waitUntilFree();
        // The hold has to stand before the request leaves, and earlier requests should be done by
        // then, hence the wait before it. The release follows the closed message, so the answer
        // comes when she has stopped waiting for it.
        game.server.hold(service, command);
        ask();
        dismissError(10000);
        game.server.release(service, command);
        game.wait(1);
    };
    answerLate(3, 321, [this] { pressText("Take"); });
    EXPECT_FALSE(game.showsText("Take"));
    press(Close);

    press(Rewards);
    answerLate(3, 312, [this] { press("event/receive.png"); });
    EXPECT_FALSE(stage::findPicture("event/receive.png"));
    EXPECT_FALSE(stage::findPicture(Rewards)) << "nothing waits any more";
    press(Close);

    press(DailyTasks);
    answerLate(9, 932, [this] { game.tap(Point(568 + 336, 320 + 215)); });
    EXPECT_TRUE(stage::findPicture("mainscene/001down.png"));
    press(Close);
    EXPECT_FALSE(hasBadge(DailyTasks));
    expectAgreement();
}

TEST_F(PrizeTest, ThatSheHasHadItIsNotCoveredWhileTheListComesAnew) {
    signIn([](World& world) { world.rewards.resize(1); });
    press(Rewards);
    game.server.refuse(3, 312, 1511);
    game.server.slowDown(3);
    press("event/receive.png");
    game.waitForText(getPlistText("plist/error.plist", "1511"));
    // The message is up while the slowed service is still to send the list again; for 60 frames no
    // loading cover may appear.
    for (int frame = 0; frame < 60; ++frame) {
        game.step();
        ASSERT_FALSE(BaseLayer::isLoading()) << frame;
    }
}

TEST_F(PrizeTest, WhatSheHasTakenOnAnotherPhoneIsNotOfferedAgain) {
    signIn([](World& world) {
        ++world.events.daysCome;
        world.rewards.resize(1);
    });
    // The change is made on the server while the game runs, so the game still offers what is gone
    // and learns of it from error 1511. The same pattern follows for the rewards, the daily gift
    // and a task.
    game.server.visit([](World& world) { world.events.daysTaken.insert(world.events.daysCome); });
    pressText("Take");
    dismissError(1511);
    EXPECT_FALSE(game.showsText("Take"));
    game.goTo(NextScene::Main);
    game.wait(1);
    EXPECT_FALSE(stage::find<SevenDay>());

    press(Rewards);
    game.server.visit([](World& world) { world.rewards.clear(); });
    press("event/receive.png");
    dismissError(1511);
    EXPECT_FALSE(stage::findPicture("event/receive.png"));
    press(Close);
    EXPECT_FALSE(stage::findPicture(Rewards)) << "nothing waits any more";

    press(DailyTasks);
    game.server.visit([](World& world) { world.tasks.giftTaken = true; });
    game.tap(Point(568 + 336, 320 + 215));
    dismissError(1511);
    EXPECT_TRUE(stage::findPicture("mainscene/001down.png"));
    press(Close);
    EXPECT_FALSE(hasBadge(DailyTasks));

    press(Tasks);
    const int claims = countRows("common/alert.png", stage::find<RowList>());
    // One step is paid elsewhere, and the next step on that line is not finished, so the refused
    // claim must take away exactly one alert.
    game.server.visit([](World& world) { ++world.tasks.paid[TaskState::Level]; });
    press("task/get.png");
    dismissError(1511);
    EXPECT_EQ(countRows("common/alert.png", stage::find<RowList>()), claims - 1);
}
