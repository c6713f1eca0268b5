// The arena itself: a whole visit, its clocks and what money buys there.

#include <tuple>

#include "arena/ArenaRank.h"
#include "arena/ArenaReplay.h"
#include "arena/ArenaReward.h"
#include "arena/ArenaRewardRuler.h"
#include "arena/ArenaSee.h"
#include "arena/ArenaTest.h"
#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "cards/CardGoupInfo.h"
#include "cards/GroupBoard.h"
#include "engine/base/Clock.h"
#include "engine/text/Keyboard.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/dialogs/RuleShow.h"
#include "frame/session/PlayerCards.h"
#include "home/MainLayer.h"
#include "login/PlayerInfo.h"
#include "shop/RechargeValue.h"
#include "support/LostAnswer.h"

namespace {

// What the rest clock shows when she need not rest.
const std::string NoTime = formatTime(0);

// The parts of one long visit, to be called in the order of the test below: they count on the
// points, gold, fights and rest that earlier parts have left.
class ArenaVisit : public ArenaTest {
protected:
    void walkIn() {
        game.signIn();
        game.wait(2);
        // The gate lies off to the left, so the scene is pushed to the right before the tap.
        for (int i = 0; i < 3; ++i) stage::drag({200, 420}, {900, 420});
        game.wait(2);
        game.tap(stage::findTag(MainLayer::ArenaGate));
        game.waitForScene(int(NextScene::Arena));
        game.wait(2);
        EXPECT_TRUE(shows("57"));
        EXPECT_TRUE(stage::findText("Duellist", PlayerInfo::getInstance()));
    }
    void lookAndFight() {
        pressLook(1);
        confirm();
        tap({677, 470});
        confirm();
        // Her own seven, the two that the look shows and the one bought with the tap.
        EXPECT_EQ(stage::findAll<FrontCard>(find<ArenaSee>()).size(), 7u + 3);
        // 25400 less 2000 for the look and 1000 for the card.
        EXPECT_TRUE(shows("22400"));
        const std::vector<std::string> before = baseInfo.groupCards[1];
        stage::drag({442, 425}, {402, 315});
        game.wait(1);
        EXPECT_EQ(baseInfo.groupCards[1][2], before[1]);
        pressText("Fight");
        watchBattle();
        game.wait(4);
        // The win adds 20 points to 310 and 2000 gold to 22400, lifts her from place 57 to 54 and
        // uses one of five fights.
        for (const char* text : {"330", "24400", "54", "4"}) EXPECT_TRUE(shows(text)) << text << Game::getTexts();
        EXPECT_FALSE(shows(NoTime));
    }
    void payAndFightAgain() {
        // She still rests from the last fight, so this one is refused until the rest is bought
        // off.
        pressFight(1);
        expectError(Arena::Resting);
        press("common/-");
        confirm();
        EXPECT_TRUE(shows(NoTime));
        tap({575, 40});
        confirm();
        EXPECT_TRUE(shows("5"));
        int money = 0;
        // The price of the rest depends on the seconds left, so the sum is read from the server.
        // The added fight costs 20 of her 560, and with the rest paid as well less than 540
        // remains.
        arrange([&](World& world) { money = world.player.gamemoney(); });
        EXPECT_TRUE(money < 540 && shows(intToString(money)));
        pressFight(1);
        watchBattle();
        EXPECT_TRUE(shows("350"));
    }
    void challenge() {
        press("arena/fight");
        press("arena/pk", findRow("Edda"));
        watchBattle();
        // This battle is lost, so only the second number has grown.
        EXPECT_TRUE(stage::findText("1 / 4", findRow("Edda")));
        tap({506, 547});
        // Part of the name is enough to find Ysolt Reed.
        keyboard::type("Ysolt Ree");
        pressText("Search");
        press("arena/pk", findRow("Ysolt Reed"));
        watchBattle();
        EXPECT_TRUE(stage::findText("1 / 1", findRow("Ysolt Reed")));
        goBack();
    }
    void watchAndStrikeBack() {
        press("arena/playback");
        EXPECT_EQ(find<RowList>()->getCount(), 2);
        // Looked for within the replays, as the arena beneath has a button with the same picture.
        press("arena/fight", find<ArenaReplay>());
        EXPECT_TRUE(stage::findPicture("arena/lose.png", findRow("Edda")));
        EXPECT_TRUE(stage::findPicture("arena/win.png", findRow("Ysolt Reed")));
        press("arena/bechallenger");
        press("arena/replay", findRow("Cedany Crow"));
        watchBattle();
        press("arena/pk", findRow("Cedany Crow"));
        watchBattle();
        // The return challenge has to name the attacker of that very row.
        EXPECT_EQ(last(Challenge).guildmember().userid(), "3103");
        goBack();
    }
    void read() {
        pressText("Rules");
        press("common/close", find<RuleShow>());
        tap(stage::centerOf(PlayerInfo::getInstance()));
        ASSERT_TRUE(find<CardGoupInfo>());
        EXPECT_TRUE(shows("63%")) << "whatever the arena has asked since";
        EXPECT_TRUE(stage::findText(getPower(), find<CardGoupInfo>()));
        press("common/close", find<CardGoupInfo>());
    }
    void browseRanking() {
        press("arena/rank");
        EXPECT_EQ(findRow("Velma")->getColor(), Color(20, 255, 20));
        EXPECT_TRUE(stage::findText(getPower(), findRow("Velma"))) << Game::getTexts();
        pressText("Top");
        // Goes on until all hundred rows are loaded and the offset is 0, the end of the list; the
        // bound of 60 ends the loop if a page does not come. One more scroll must not add a row.
        for (int i = 0; i < 60 && (find<RowList>()->getCount() < 100 || find<RowList>()->getOffset() < 0); ++i)
            scrollDown();
        scrollDown();
        EXPECT_EQ(find<RowList>()->getCount(), 100);
        EXPECT_TRUE(findRow("Brunhild Crow")) << "the hundredth";
        press("arena/reward");
        EXPECT_TRUE(shows("50000"));
        press("common/close", find<ArenaRewardRuler>());
        goBack();
    }
    void shop() {
        press("arena/change");
        press("button/equipment");
        pressText("OK");
        EXPECT_TRUE(ArenaReward::bIsHaveEquipment("803"));
        goBack();
        EXPECT_TRUE(shows("50"));
    }
    /// Of the group that fights here.
    static std::string getPower() {
        const std::string gear = getCurrentCardGroup(true).text("equipment_id");
        return std::to_string(GroupBoard::calcGroup(baseInfo.groupCards[1], gear).fightingPower);
    }
};

}  // namespace

TEST_F(ArenaVisit, FromTheGateToTheShopByTaps) {
    // With a piece of equipment on the group, a power reckoned without it would not match
    // getPower.
    arrange([](World& world) { world.groups[1].set_equipmentid("9801"); });
    walkIn();
    lookAndFight();
    payAndFightAgain();
    challenge();
    watchAndStrikeBack();
    read();
    browseRanking();
    shop();
    goBack();
    game.waitForScene(int(NextScene::Main));
}

TEST_F(ArenaTest, TheFirstPlaceIsWonAndHeldAgainstTheStrongOnly) {
    game.signIn();
    // Fights through the service alone, with no battle to watch. The rest is lifted before each
    // fight, and the next one waits until bRun has fallen.
    const auto fightTheEasiest = [this] {
        for (int fights = 0; fights < 5; ++fights) {
            arrange([](World& world) { world.arena.restEnd = 0; });
            ASSERT_TRUE(FightService::getInstance()->challengePlayer(1));
            game.waitUntil("the result", [] { return !FightService::bRun; });
        }
    };
    int day = 0, rank = 0;
    const auto spendTwoWeeks = [&](bool fights) {
        for (int lastDay = day + 14; day < lastDay; ++day) {
            if (fights) fightTheEasiest();
            arrange([&](World& world) {
                // The clock is set one more day ahead before goOn lets the world catch up. The day
                // is captured by value, because the clock is still read after the loop has moved
                // on.
                world.war.clock = [day] { return clockSeconds() + 86400 * (day + 1); };
                world.goOn();
                rank = describePlayer(world).rank();
            });
        }
    };
    // Fourteen days with a weak group, fourteen with a strong one and fourteen without a fight:
    // she stays behind place 40, reaches the first and loses it again.
    spendTwoWeeks(true);
    EXPECT_GT(rank, 40);
    arrange([](World& world) {
        for (protocol::UserCard& card : world.cards) card.set_atk(99999);
    });
    spendTwoWeeks(true);
    EXPECT_EQ(rank, 1);
    spendTwoWeeks(false);
    EXPECT_GT(rank, 1);
}

TEST_F(ArenaTest, WhatMoneyBuysGoesByTheVipLevel) {
    enter();
    // More fights are sold from level 6 on, the end of a rest at 8 but not yet at 7.
    for (auto [level, fights, rest] :
         {std::tuple{5, false, false}, {6, true, false}, {7, true, false}, {8, true, true}}) {
        baseInfo.vipLevel = level;
        // Enters the arena anew, so that its buttons go by the level just set.
        FactorManage::switchScene(NextScene::Arena);
        game.wait(1);
        EXPECT_EQ(stage::findTag(ArenaLayer::BuyFight) != nullptr, fights) << level;
        EXPECT_EQ(stage::findTag(ArenaLayer::ClearCoolDown) != nullptr, rest) << level;
    }
}

TEST_F(ArenaTest, WhatALevelBringsIsThereAsSoonAsHeHasPaidForIt) {
    arrange([](World& world) {
        world.player.set_viplevel(5);
        // So little is missing to the next level that the purchase for 6 CNY brings it. The button
        // then has to appear without entering the arena again.
        world.boughtMoney = 1999;
    });
    enter();
    ASSERT_FALSE(stage::findTag(ArenaLayer::BuyFight));
    RechargeValue::open();
    game.tapText("6 CNY");
    game.answerChannel(true);
    game.waitForText("Thank you! Your gems have arrived.");
    game.closeMessage();
    goBack();
    game.tap(stage::findTag(ArenaLayer::BuyFight));
    game.wait(1);
    ASSERT_TRUE(find<CustomConfirmBoxMoney>());
    press("common/close");

    // Credited while the phone rested.
    arrange([](World& world) { world.player.set_viplevel(8); });
    // The new level is learnt when she returns to the game after an hour, again without a change
    // of scene.
    game.returnAfter(3600);
    game.waitUntil("the way to cut a rest short", [] { return stage::findTag(ArenaLayer::ClearCoolDown) != nullptr; });
}

TEST_F(ArenaTest, PricesOfRestAndFights) {
    enter();
    const auto expectPrice = [&](Point button, const char* price) {
        game.tap(button);
        ASSERT_TRUE(find<CustomConfirmBoxMoney>()) << price;
        EXPECT_TRUE(stage::findText(price, find<CustomConfirmBoxMoney>())) << price;
        game.wait(1);
        press("common/close");
    };
    const Point minus(781, 40), plus(575, 40);
    // Ten for each full minute and ten for the one begun: 59 seconds cost 10, 60 cost 20, and
    // 3599, with 59 full minutes, 600.
    for (auto [seconds, price] : {std::pair{59, "10"}, {60, "20"}, {3599, "600"}}) {
        find<ArenaLayer>()->reviewColdTime(seconds);
        expectPrice(minus, price);
    }
    // With two fights bought already the next costs 40; with 20 bought the limit is reached, and
    // error 602 comes instead of a question.
    baseInfo.consumeLimits["jjc_num"] = "2";
    expectPrice(plus, "40");
    baseInfo.consumeLimits["jjc_num"] = "20";
    tap(plus);
    expectError(602);

    find<ArenaLayer>()->reviewColdTime(6);
    // The question opens with seconds left and is answered after the rest has run out. Nothing may
    // be bought then, and another tap opens no question.
    tap(minus);
    game.wait(6);
    confirm();
    EXPECT_TRUE(game.server.getRequests(22, 1800).empty()) << "the rest ended while she was asked";
    tap(minus);
    EXPECT_FALSE(find<CustomConfirmBoxMoney>());
}

TEST_F(ArenaTest, ARestThatWasBoughtOffUnheardIsNotBoughtOffAgain) {
    arrange([](World& world) { world.arena.restEnd = world.war.clock() + 1500; });
    enter();
    // The first purchase gets no answer. Once the line is quick again, the second confirm has to
    // end with the rest gone and a single purchase counted.
    game.server.slowDown(GameServer::Forever);
    tap({781, 40});
    confirm();
    game.closeMessage();
    game.server.slowDown(0);
    tap({781, 40});
    confirm();
    game.waitForText(formatTime(0));
    game.wait(1);
    EXPECT_EQ(game.countRequests(22, 1800), 1);
}

TEST_F(ArenaTest, ARestAfterAnUnheardFightShowsThoughSheGoesOnTryingOnASlowLine) {
    enter();
    const auto fight = [this] { pressFight(1); };
    askIntoSilence(game, 16, FightOpponent, fight);
    game.server.slowDown(3);
    reconnect(game);
    // She goes on tapping while the line is slow, ten times at most, until the rest from the
    // unheard fight shows. Each try may finish first, and its message is closed before the next.
    for (int tries = 0; tries < 10 && shows(NoTime); ++tries) {
        fight();
        game.waitUntilFree();
        if (find<CustomMessageBox>()) game.closeMessage();
    }
    // The button has to offer to buy the rest off; telling her that she is rested would mean that
    // the fight was forgotten.
    tap({781, 40});
    game.wait(3);
    EXPECT_FALSE(shows("You are rested and can fight at once."));
    EXPECT_TRUE(find<CustomConfirmBoxMoney>()) << Game::getTexts();
}

TEST_F(ArenaTest, ARoundThatEndsDuringAPurchaseLosesNothing) {
    arrange([](World& world) { world.arena.roundEnd = world.war.clock() + 20; });
    enter();
    ASSERT_EQ(count(Opponents), 1);
    game.waitForText(formatTime(4));
    // The purchase hangs while the last four seconds of the round run out.
    game.server.hold(22, 1800);
    tap({575, 40});
    confirm();
    game.wait(4);
    // The new round is asked for without waiting for the purchase, and her money is untouched as
    // yet.
    EXPECT_EQ(count(Opponents), 2);
    EXPECT_TRUE(shows("560"));
    game.server.release(22, 1800);
    game.wait(3);
    // The late purchase must not make the round be asked for again. It adds one to five fights and
    // takes 20 from 560.
    EXPECT_EQ(count(Opponents), 2);
    EXPECT_TRUE(shows("6") && shows("540")) << Game::getTexts();
    EXPECT_EQ(baseInfo.consumeLimits.number("jjc_num"), 1);
}

TEST_F(ArenaTest, ARoundThatEndsOnTheWayOutIsNotAskedFor) {
    arrange([](World& world) { world.arena.roundEnd = world.war.clock() + 20; });
    enter();
    game.waitForText(formatTime(1));
    // Less than a second is left, so the round ends within the second that goBack waits.
    game.wait(0.7f);
    goBack();
    EXPECT_EQ(count(Opponents), 1);
}

TEST_F(ArenaTest, ARoundThatEndsWhileThePhoneRestsIsNoFault) {
    arrange([](World& world) { world.arena.roundEnd = world.war.clock() + 300; });
    enter();
    // The held request keeps her return unfinished. The round ended long before, after 300 of the
    // 700 seconds, but asking for the next one has to wait.
    game.server.hold(9, 922);
    game.returnAfter(700);
    game.wait(2);
    EXPECT_EQ(count(Opponents), 1) << "her return comes first";
    game.server.release(9, 922);
    game.wait(2);
    EXPECT_EQ(count(Opponents), 2);
    EXPECT_FALSE(find<CustomMessageBox>()) << Game::getTexts();
    EXPECT_TRUE(shows("57"));
}

TEST_F(ArenaTest, APurchaseThatIsAnsweredTooLateStillShows) {
    arrange([](World& world) { world.arena.restEnd = world.war.clock() + 100; });
    enter();
    game.server.hold(22, 1800);
    press("common/-");
    confirm();
    // After six seconds the game still waits; with two more it gives up and shows error 10000. The
    // late answer then takes 20 for a rest of more than one minute.
    game.wait(6);
    EXPECT_FALSE(shows(NoTime));
    game.wait(2);
    expectError(10000);
    game.server.release(22, 1800);
    game.wait(1);
    EXPECT_TRUE(shows(NoTime) && shows("540")) << Game::getTexts();
}

TEST_F(ArenaTest, AFightWhoseOutcomeIsNotHeardStillShows) {
    enter();
    const auto expectOutcome = [&](const char* points, const char* fights) {
        game.wait(3);
        for (const char* text : {points, fights}) EXPECT_TRUE(shows(text)) << text << Game::getTexts();
        EXPECT_FALSE(shows(NoTime)) << "she has to rest";
        pressLook(1);
        EXPECT_TRUE(find<CustomConfirmBoxMoney>()) << "nobody has looked at the new opponent";
        press("common/close");
    };
    // A look at the first opponent is paid for and closed. After the win another one stands there,
    // so expectOutcome has to meet the question again.
    pressLook(1);
    confirm();
    tap({1068, 585});
    game.server.hold(16, FightOpponent);
    pressFight(1);
    game.wait(9);
    game.server.release(16, FightOpponent);
    expectError(10000);
    expectOutcome("330", "4");

    // An answer that nobody can read.
    arrange([](World& world) { world.arena.restEnd = 0; });
    // Cuts the answer down to nine bytes, so it arrives but cannot be read. The fight still counts
    // and has to show, as after an answer that came too late.
    game.server.spoil(16, FightOpponent, [](std::string& reply) { reply.resize(9); });
    pressFight(1);
    expectError(10000);
    expectOutcome("350", "3");
}

TEST_F(ArenaTest, AFightIsCountedThoughTheArenasOwnAnswerIsLostToo) {
    enter();
    // The arena's own answers would tell how the fight ended, but they are lost at first, too. The
    // fight must then be counted once: four are left, not five.
    game.server.lose(16, FightOpponent);
    game.server.lose(16, Opponents, 2);
    pressFight(1);
    game.wait(60);
    while (find<CustomMessageBox>()) game.closeMessage();
    game.wait(3);
    for (const char* text : {"330", "4"}) EXPECT_TRUE(shows(text)) << text << Game::getTexts();
    EXPECT_FALSE(shows("5")) << "a fight too many";
}

TEST_F(ArenaTest, ARoundThatEndsUnderABattleWaitsForIt) {
    arrange([](World& world) { world.arena.roundEnd = world.war.clock() + 20; });
    enter();
    // The fight begins two seconds before the round ends, so that the end falls into the battle.
    // The next round is asked for only once the result is closed, and the win still shows.
    game.waitForText(formatTime(2));
    pressFight(1);
    game.waitUntil(
        "the result", [] { return find<FightEnd>(); }, 400);
    EXPECT_EQ(count(Opponents), 1);
    watchBattle();
    game.wait(2);
    EXPECT_EQ(count(Opponents), 2);
    for (const char* text : {"330", "54", "4"}) EXPECT_TRUE(shows(text)) << text;
}

TEST_F(ArenaTest, ANewRoundThatIsHeardLateKeepsTheFightsThatWereWonAndBoughtMeanwhile) {
    arrange([](World& world) { world.arena.roundEnd = world.war.clock() + 20; });
    enter();
    // The hold is set before the round ends, so that it catches the request by which the count
    // rises. What act does falls between this request and its answer, and the number of fights has
    // to contain it afterwards.
    const auto hearLate = [this](const char* fights, const std::function<void()>& act) {
        const int asked = count(Opponents);
        game.server.hold(16, Opponents);
        game.waitUntil(
            "a new round", [&] { return count(Opponents) > asked; }, 30);
        act();
        game.server.release(16, Opponents);
        game.wait(1);
        EXPECT_EQ(baseInfo.gameUserInfo.text("fight_times"), fights);
    };
    hearLate("6", [this] {
        tap({575, 40});
        confirm();
    });
    arrange([](World& world) { world.arena.roundEnd = world.war.clock() + 20; });
    game.goTo(NextScene::Arena);
    // The six fights from the first half less this one make five.
    hearLate("5", [this] { pressFight(1); });
    watchBattle();
    EXPECT_TRUE(shows("5")) << Game::getTexts();
}

TEST_F(ArenaTest, BothClocksGoOnWhileABattleIsWatched) {
    enter();
    pressFight(1);
    watchBattle();
    game.wait(4);
    arrange([](World& world) {
        // A clock on screen may be up to a second behind the server's, so one second more is
        // accepted, too.
        const int round = int(world.arena.roundEnd - world.war.clock());
        for (int left : {round, getArenaRest(world)})
            EXPECT_TRUE(shows(formatTime(left)) || shows(formatTime(left + 1))) << left << Game::getTexts();
    });
}

TEST_F(ArenaTest, OnlyAWinBringsNewOpponents) {
    enter();
    ArenaLayer* arena = find<ArenaLayer>();
    // Handed over with the harder one first: the arena has to place them by DifficultyLevel and
    // not by their order.
    arena->opponentList = {{{"DifficultyLevel", "3"}, {"FightingPower", "33333"}},
                           {{"DifficultyLevel", "1"}, {"FightingPower", "11111"}}};
    arena->fightInfo = {{"status", "0"}, {"exploit_rank", "7"}, {"arena_time", "600"}};
    // After a defeat the clock is taken over, but place 57 and the old opponents stay, although
    // fightInfo names place 7.
    arena->reviewInfo(false);
    EXPECT_TRUE(shows(formatTime(600)) && shows("57"));
    EXPECT_FALSE(shows("11111"));
    arena->fightInfo["status"] = "1";
    arena->reviewInfo(true);
    ASSERT_TRUE(shows("7") && shows("11111") && shows("33333"));
    // The first and the third opponent stand two steps of 260 apart, hence more than 500.
    EXPECT_GT(stage::centerOf(stage::findText("33333")).x, stage::centerOf(stage::findText("11111")).x + 500);
}

TEST_F(ArenaTest, ANewRoundThatDoesNotComeIsNotBeggedFor) {
    // A round without any time left would be over as soon as it came, and the clock could ask
    // without end. Three requests in 20 seconds are the measure.
    game.server.answer(16, Opponents, [](World&, const Request&, Response& reply) { reply.set_arenatime("0"); });
    enter();
    game.wait(20);
    EXPECT_EQ(count(Opponents), 3);
    EXPECT_TRUE(shows("None"));

    game.server.refuse(16, Opponents, 9999);
    // In 70 seconds of refusals at most three more requests may go out, and none of them may raise
    // a message.
    game.wait(70);
    EXPECT_LE(count(Opponents), 6);
    EXPECT_FALSE(find<CustomMessageBox>()) << "she has not asked";
}

TEST_F(ArenaTest, WithoutAnAnswerThePlayerCanStillFightAndLeave) {
    game.server.refuse(16, Opponents, 9999);
    enter();
    expectError(9999);
    // The look needs the opponents, so the tap asks for them again and tells her of the refusal.
    // The fight below goes through without them.
    pressLook(2);
    expectError(9999);
    pressFight(1);
    watchBattle();
    EXPECT_TRUE(shows("54"));
    goBack();
    game.waitForScene(int(NextScene::Main));
}

TEST_F(ArenaTest, WhoComesWithoutAConnectionFindsTheArenaAsSoonAsItIsBack) {
    game.signIn();
    disconnect();
    game.goTo(NextScene::Arena);
    game.waitUntilFree();
    expectError(10000);
    pressLook(2);
    expectError(10000);
    reconnect(game);
    // The first tap only fetches what is missing; the next one, with the opponents in place, opens
    // the question.
    pressLook(2);
    for (const char* text : {"57", "5", "310", "9955"}) EXPECT_TRUE(shows(text)) << text << Game::getTexts();
    pressLook(2);
    confirm();
    EXPECT_TRUE(find<ArenaSee>());
}

TEST_F(ArenaTest, AGateThatNamesNoFightsHasNoneLeft) {
    enter();
    EXPECT_TRUE(shows("5"));
    // This answer leaves out the number of fights. It has to be read as 0, both over the 5 from
    // before and where the entry has been erased.
    game.server.answer(16, Opponents, [](World& world, const Request&, Response& reply) {
        reply.mutable_gameuser()->set_arenausablepoint(world.player.arenausablepoint());
        reply.set_arenatime("600");
    });
    for (const char* visit : {"another", "the first"}) {
        game.goTo(NextScene::Arena);
        game.wait(2);
        EXPECT_EQ(baseInfo.gameUserInfo.text("fight_times"), "0") << visit;
        EXPECT_TRUE(shows("0")) << Game::getTexts();
        baseInfo.gameUserInfo.erase("fight_times");
    }
}

TEST_F(ArenaTest, TheGatesLateAnswerCountsUntilAFightIsNewer) {
    game.signIn();
    const auto fight = [&] {
        pressFight(1);
        watchBattle();
        game.wait(3);
    };
    // Enters with no number of fights at hand and the arena's answer held, and closes the message
    // about it. The answer stays due until the caller releases it.
    const auto enterInVain = [&] {
        baseInfo.gameUserInfo.erase("fight_times");
        game.server.hold(16, Opponents, 1);
        game.goTo(NextScene::Arena);
        game.closeMessage();
    };
    enterInVain();
    // No fight has come in between, so the late answer is taken over.
    game.server.release(16, Opponents);
    game.waitForText("5");
    fight();
    EXPECT_TRUE(shows("4")) << Game::getTexts();

    arrange([](World& world) { world.arena.restEnd = 0; });
    enterInVain();
    fight();
    // This answer belongs to the time before the fight, so its four are out of date: five less two
    // fights make three.
    game.server.release(16, Opponents);
    game.wait(1);
    EXPECT_FALSE(shows("0") || shows("4")) << "three are left, which nobody has told";
}
