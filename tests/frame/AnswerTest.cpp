// What becomes of a request that the server has not heard, and of one whose answer never came.

#include <gtest/gtest.h>

#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "home/ConsumeService.h"
#include "protocol/message.pb.h"
#include "story/DemontowerService.h"
#include "support/LostAnswer.h"

// Each test gets its own game, launched, signed in and run on for a second, so totals counted from
// the start include the requests of that first sign-in.
class AnswerTest : public testing::Test {
protected:
    static constexpr int BuyMove = -15;

    AnswerTest() {
        game.launch();
        game.signIn();
        game.wait(1);
    }

    /// The server does what it is asked, and the line dies before the game hears of it.
    void loseAnswer(int service, int command) {
        game.server.spoil(service, command, [](std::string& reply) { reply.clear(); });
    }
    // The price is a check in itself. Moves cost 20 gems, then 40, then 60, so the price in the
    // dialog tells how many purchases the game knows of. A test that ends with buyMove("40")
    // thereby asks that the first purchase has been learnt of.
    void agreeToMove(const char* price) {
        game.tap(stage::findTag(BuyMove));
        game.wait(0.6f);
        game.waitForText(price, 1);
        game.tapPicture("common/sure.png");
    }
    void buyMove(const char* price) {
        agreeToMove(price);
        game.wait(0.6f);
    }
    /// Seconds until he reads that there is no answer. He can do nothing else meanwhile.
    float buyMoveInVain(const char* price) {
        agreeToMove(price);
        int frames = 0;
        // Goes on one frame at a time, so that the loading state is checked in each frame before
        // the message, and the count of frames gives the wait in game time.
        for (; !stage::shows<CustomMessageBox>(); ++frames) {
            EXPECT_TRUE(BaseLayer::isLoading()) << frames;
            game.step();
        }
        EXPECT_TRUE(game.showsText(NoAnswer)) << Game::getTexts();
        game.closeMessage();
        return float(frames) * stage::FrameSeconds;
    }
    static size_t countMessages() { return stage::collect(stage::isA<CustomMessageBox>).size(); }
    protocol::GameUser getPlayer() {
        protocol::GameUser player;
        // The copy is made inside the visit and is a snapshot: what the server books later does
        // not show in it.
        game.server.visit([&](const World& world) { player = world.player; });
        return player;
    }

    Game game;
};

TEST_F(AnswerTest, WhoeverEntersAsTheSessionRunsOutFindsEverything) {
    const struct {
        NextScene scene;
        const char* text;
    } cases[] = {{NextScene::Arena, "2000"},
                 {NextScene::Story, "The Corsair"},
                 {NextScene::Guild, "Members 7"},
                 {NextScene::Demontower, "3"}};
    for (const auto& [scene, text] : cases) {
        SCOPED_TRACE(text);
        const int logins = game.countRequests(9, 928);
        game.server.dropSession();
        game.goTo(scene);
        game.waitForText(text, 3);
        // 9/928 is the request that renews the sign-in. One more than before means that the lost
        // session was renewed once for this scene, not once for each request the scene makes.
        EXPECT_EQ(game.countRequests(9, 928), logins + 1);
        EXPECT_EQ(countMessages(), 0u);
        game.wait(0.2f);
        EXPECT_FALSE(stage::find<LoadingLayer>());
    }
}

TEST_F(AnswerTest, WhatIsBoughtAsTheSessionRunsOutComesOnce) {
    const protocol::GameUser before = getPlayer();
    game.server.dropSession();
    buyMove("20");
    game.wait(1);
    // The server's balance and the game's copy must both have dropped by 20. A purchase repeated
    // after the renewal and booked twice would show as a larger drop.
    EXPECT_EQ(getPlayer().gamemoney(), before.gamemoney() - 20);
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_money"), before.gamemoney() - 20);
    EXPECT_EQ(countMessages(), 0u);
}

TEST_F(AnswerTest, ARenewalThatFailsIsToldOnceAndHoldsNobodyUp) {
    game.server.dropSession();
    // The renewal fails for want of a reply, which leaves the player in the scene he went to. With
    // SessionLost, as in the next test, he ends at the login scene instead.
    game.server.refuse(1, 99, errors::NoReply);
    game.goTo(NextScene::Arena);
    game.waitForText(NoAnswer, 2);
    game.wait(1);
    EXPECT_EQ(countMessages(), 1u);
    EXPECT_FALSE(stage::find<LoadingLayer>());
    game.closeMessage();
    EXPECT_EQ(countMessages(), 0u);
    game.tapPicture("common/return.png");
    game.waitForScene(int(NextScene::Main));
}

TEST_F(AnswerTest, WhoCannotBeSignedInAnewIsToldOnceWhereHeCanSignIn) {
    game.server.dropSession();
    game.server.refuse(9, 928, errors::SessionLost);
    FactorManage::switchScene(NextScene::Arena);
    game.waitForScene(int(NextScene::Login));
    game.wait(2);
    EXPECT_EQ(countMessages(), 1u);
    EXPECT_TRUE(game.showsText("Your sign-in has expired. Please sign in again."));
    // Two in all: the sign-in of the fixture and the one renewal that was refused. A third would
    // mean that the refusal was not taken as final.
    EXPECT_EQ(game.countRequests(9, 928), 2);
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(AnswerTest, APurchaseThatWasNotHeardOfIsLearntBeforeTheNext) {
    loseAnswer(22, 1800);
    buyMove("20");
    game.waitForText(NoAnswer);
    game.server.restore(22, 1800);
    game.closeMessage();
    // The test lets no time of its own pass after the message is closed, so the missed purchase
    // has to be known by the time closeMessage returns.
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_money"), getPlayer().gamemoney());
    EXPECT_EQ(baseInfo.gameUserInfo.number("move"), getPlayer().move());
    buyMove("40");
}

TEST_F(AnswerTest, WhatIsStillOwedIsLearntAsSoonAsTheServerAnswers) {
    loseAnswer(22, 1800);
    // While 9/928 is refused as well, the game cannot fetch the player's record, so its balance
    // stays behind the server's after the lost purchase.
    game.server.refuse(9, 928, errors::NoReply);
    buyMove("20");
    game.closeMessage();
    EXPECT_NE(baseInfo.gameUserInfo.number("game_money"), getPlayer().gamemoney());
    EXPECT_EQ(countMessages(), 0u) << "the player has not asked for it";
    for (int second = 0; second < 20; ++second) {
        game.wait(1);
        EXPECT_FALSE(stage::find<LoadingLayer>()) << "he was held up once";
    }
    game.server.restore(9, 928);
    // Nothing is tapped here. The game has to ask again by itself within seven seconds of the
    // server answering.
    game.wait(7);
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_money"), getPlayer().gamemoney());
}

TEST_F(AnswerTest, WhatIsLostOnASlowLineHoldsHimUpOnce) {
    game.server.slowDown(2);
    game.server.lose(22, 1800);
    buyMove("20");
    game.closeMessage();
    game.waitUntil("what is left of the gems",
                   [this] { return baseInfo.gameUserInfo.number("game_money") == getPlayer().gamemoney(); });
    // The balance may be right a little before the loading layer has gone, so the twenty seconds
    // without it are counted from here.
    game.waitUntilFree();
    for (int second = 0; second < 20; ++second) {
        game.wait(1);
        EXPECT_FALSE(stage::find<LoadingLayer>());
    }
}

TEST_F(AnswerTest, WhatHasNeverLeftThePhoneIsNotLost) {
    const int logins = game.countRequests(1, 99);
    disconnect();
    buyMove("20");
    game.waitForText(NoAnswer);
    game.wait(1);
    // A request that could not be sent leaves nothing to find out, so no new login is made for it.
    EXPECT_EQ(game.countRequests(1, 99), logins);
    reconnect(game);
    game.closeMessage();
    // The price is still 20, since the first try bought nothing.
    buyMove("20");
}

TEST_F(AnswerTest, WhoHasNoLineWaitsForItOnceUntilTheServerHasAnsweredAgain) {
    disconnect();
    // The first try waits between four and six seconds for the line. The next two must give up
    // within 0.3 seconds, because that wait was already in vain.
    EXPECT_NEAR(buyMoveInVain("20"), 5, 1);
    for (int tries = 0; tries < 2; ++tries) EXPECT_LT(buyMoveInVain("20"), 0.3f);

    reconnect(game);
    // This purchase is answered, which earns the player a new wait: the two that follow begin
    // without a line and still end without a message.
    buyMove("20");
    for (const char* price : {"40", "60"}) {
        askWithoutLine(game, 1, [&] { agreeToMove(price); });
        game.wait(1);
        EXPECT_EQ(countMessages(), 0u) << Game::getTexts();
    }
    // The three are the purchases at 20, 40 and 60. The three tries made in vain never reached the
    // server.
    EXPECT_EQ(game.countRequests(22, 1800), 3);
}

/// The game server says each time that the session has run out.
TEST_F(AnswerTest, WhoCannotReachTheLoginServerWaitsForItOnce) {
    baseInfo.loginServerHost = GameServer::getOwnAddress(1);
    game.server.dropSession();
    EXPECT_LT(buyMoveInVain("20"), 7);
    // The session is still lost, so this try needs a renewal too, but the long wait for the login
    // server is not repeated.
    EXPECT_LT(buyMoveInVain("20"), 1);
}

/// The line is gone before the answer has come.
TEST_F(AnswerTest, WhatTheServerHasHeardIsNotSentAgain) {
    loseAnswer(22, 1800);
    game.server.hold(22, 1800);
    // Not buyMove, whose further 0.6 seconds are not wanted: the line has to go while the server
    // still holds the answer.
    agreeToMove("20");
    game.wait(0.2f);
    disconnect();
    game.server.release(22, 1800);
    game.waitForText(NoAnswer, 1);
    game.server.restore(22, 1800);
    reconnect(game);
    game.closeMessage();
    game.wait(10);
    // The line is back for ten seconds, and the purchase is still not sent a second time, which
    // could charge him twice.
    EXPECT_EQ(game.countRequests(22, 1800), 1);
}

/// For a purchase that finds the session lost.
TEST_F(AnswerTest, ARenewalThatIsNotAnsweredIsMadeOnceMore) {
    // With one answer missing the second login succeeds and 20 gems are paid. With two missing the
    // renewal fails, so nothing is paid and the message appears. Both cases make two logins.
    for (const auto& [missingAnswers, price] : {std::pair(1, 20), {2, 0}}) {
        SCOPED_TRACE(missingAnswers);
        const int gems = getPlayer().gamemoney();
        const int logins = game.countRequests(1, 99);
        game.server.dropSession();
        game.server.lose(1, 99, missingAnswers);
        // The second round is shown 40, because the first round did buy a move.
        agreeToMove(price ? "20" : "40");
        game.wait(0.2f);
        game.waitUntilFree();
        EXPECT_EQ(game.countRequests(1, 99), logins + 2);
        EXPECT_EQ(game.showsText(NoAnswer), price == 0) << Game::getTexts();
        EXPECT_EQ(getPlayer().gamemoney(), gems - price);
    }
}

/// A request given up after eight seconds may still be done.
TEST_F(AnswerTest, ARequestThatHangsKeepsNobodyWaitingAndIsBookedHoweverLate) {
    game.server.hold(22, 1800);
    buyMove("20");
    game.waitForText(NoAnswer, 9);
    game.wait(2);
    EXPECT_FALSE(stage::find<LoadingLayer>());
    game.closeMessage();
    // The answer comes after the message has been closed, and its balance must still reach the
    // player's record.
    game.server.release(22, 1800);
    game.wait(1);
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_money"), getPlayer().gamemoney());
    buyMove("40");
}

TEST_F(AnswerTest, ATowerThatWasResetUnheardBeginsBelow) {
    game.server.visit([](World& world) { world.player.set_viplevel(10); });
    // The game's own VIP level is set along with the server's, so that both sides agree before the
    // tower is opened.
    baseInfo.vipLevel = 10;
    game.goTo(NextScene::Demontower);
    game.wait(3);
    ASSERT_EQ(DemontowerService::towerList.at(0).status, MyTower::Passed);
    const int resets = DemontowerService::resetTimes;
    loseAnswer(24, 2300);
    game.tapText("Reset");
    game.wait(0.6f);
    game.tapText("OK");
    game.closeMessage();
    game.wait(2);
    // The reply to the reset was emptied, so the lower count and the reopened first tower must
    // have been learnt from a later answer.
    EXPECT_EQ(DemontowerService::resetTimes, resets - 1);
    EXPECT_EQ(DemontowerService::towerList.at(0).status, MyTower::Open);
}

TEST_F(AnswerTest, WhoWalksOnAfterALostPurchasePaysTheShownPrice) {
    game.server.slowDown(GameServer::Forever);
    buyMove("20");
    game.closeMessage();
    game.server.slowDown(0);
    // Changing scenes must not drop the open question of what became of the purchase: the dialog
    // at the end has to show 40.
    for (NextScene scene : {NextScene::Guild, NextScene::Main}) {
        game.goTo(scene);
        game.wait(3);
    }
    buyMove("40");
}

TEST_F(AnswerTest, WhoIsCalledAwayAsHePaysFindsThePriceOfTheNext) {
    game.server.slowDown(GameServer::Forever);
    buyMove("20");
    game.server.slowDown(0);
    // The game is away while the purchase is unanswered, and must still know of it when he is
    // back.
    game.returnAfter(700);
    game.closeMessage();
    buyMove("40");
}
