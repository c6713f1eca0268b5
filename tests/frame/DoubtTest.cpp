// While the game does not know what a lost request has done, and while it signs in again.

#include <gtest/gtest.h>

#include "frame/app/FactorManage.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/BaseLayer.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "support/LostAnswer.h"

class DoubtTest : public testing::Test {
protected:
    DoubtTest() {
        game.launch();
        game.signIn();
        game.wait(1);
    }

    // Opens the box that names the price and waits until it can be tapped; nothing is paid before
    // agree().
    void choose() {
        game.tap(stage::findTag(-15));
        game.wait(0.6f);
    }
    void agree() { game.tapPicture("common/sure.png"); }
    void buyMove() {
        choose();
        agree();
    }
    /// The game does not know yet what has become of it.
    void buyMoveAgain() {
        buyMove();
        game.wait(0.5f);
        // Still covered after half a second, so this purchase has not been settled either.
        EXPECT_TRUE(BaseLayer::isLoading());
    }
    // The first move costs 20 and the next 40, so a purchase that went through twice would leave
    // 60 less instead of 20.
    void expectPaidOnce(int before) {
        game.waitForText(Settled, 3);
        game.closeMessage();
        EXPECT_EQ(countGems(), before - 20);
    }
    /// The server's, which the player has to see as well.
    int countGems() {
        int gems = 0;
        game.server.visit([&](const World& world) { gems = world.player.gamemoney(); });
        EXPECT_TRUE(game.showsText(std::to_string(gems))) << gems << "\n" << Game::getTexts();
        return gems;
    }
    static Node* findScreen() { return FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag); }

    Game game;
};

/// Seconds for which the line has been back as he agrees.
class DoubtfulPrice : public DoubtTest, public testing::WithParamInterface<int> {};

// The purchase nobody heard about did go through, so the price has risen from 20 to 40 by the time
// he agrees. Agreeing to the old price must not take the new one; only after the box has been
// opened afresh and shows 40 is that paid.
TEST_P(DoubtfulPrice, IsReadAgainBeforeItIsPaid) {
    const int before = countGems();
    // Choosing and agreeing are handed over apart, so that time can pass while the box is open.
    const Taps first = [this] { choose(); };
    const Taps then = [this] { agree(); };
    payAgainAfterSilence(game, 22, 1800, first, then, float(GetParam()));
    EXPECT_EQ(countGems(), before - 20);
    choose();
    game.waitForText("40", 1);
    agree();
    game.wait(1);
    EXPECT_EQ(countGems(), before - 20 - 40);
}

INSTANTIATE_TEST_SUITE_P(Seconds, DoubtfulPrice, testing::Values(0, 8, 20));

// The first purchase reaches the server, only its answer never comes. The second try ends in the
// same message without sending anything, hence one request. From 560 gems, 20 go for that purchase
// and 40 for the one after the server has recovered, which leaves 500.
TEST_F(DoubtTest, ASilentServerSellsNothingMoreAndKeepsNobodyWaiting) {
    game.server.slowDown(GameServer::Forever);
    for (int tries = 0; tries < 2; ++tries) {
        buyMove();
        game.waitForText(NoAnswer, 9);
        game.closeMessage();
    }
    EXPECT_EQ(game.countRequests(22, 1800), 1);
    game.server.slowDown(0);
    game.wait(20);
    choose();
    game.waitForText("40", 1);
    agree();
    game.wait(1);
    EXPECT_EQ(countGems(), 500);
}

/// What the game asks first is refused, since its sign-in has grown old.
TEST_F(DoubtTest, WhatHePaysAgainDuringARenewalIsPaidOnce) {
    const int before = countGems();
    game.server.refuse(9, 928, 7);
    game.server.hold(1, 99);
    askUnheard(game, 22, 1800, [this] { buyMove(); });
    buyMoveAgain();
    // Comes before the release, so that what follows the renewal is no longer refused.
    game.server.restore(9, 928);
    game.server.release(1, 99);
    expectPaidOnce(before);
}

// Here the refusal itself is held back, so he pays again before the game has learned that it must
// sign in anew.
TEST_F(DoubtTest, WhatHePaysAgainBeforeARenewalIsPaidOnce) {
    const int before = countGems();
    game.server.refuse(9, 928, 7);
    game.server.hold(9, 928);
    game.server.hold(1, 99);
    askUnheard(game, 22, 1800, [this] { buyMove(); });
    buyMoveAgain();
    game.server.release(9, 928);
    // The refusal has to arrive before 9/928 is restored, otherwise there would be no renewal to
    // test.
    game.wait(0.5f);
    game.server.restore(9, 928);
    game.server.release(1, 99);
    expectPaidOnce(before);
}

TEST_F(DoubtTest, WhatHePaysAgainAfterARestIsPaidOnce) {
    const int before = countGems();
    game.server.hold(22, 1800);
    buyMove();
    // He is away for 700 seconds while the first purchase is still held, and tries again before
    // its answer is let go.
    game.returnAfter(700);
    game.closeMessage();
    buyMoveAgain();
    game.server.release(22, 1800);
    expectPaidOnce(before);
}

TEST_F(DoubtTest, AListThatDoesNotComeKeepsNobodyFromBuying) {
    const int before = countGems();
    game.server.lose(18, 1403, 99);
    askUnheard(game, 22, 1800, [this] { buyMove(); });
    payOnceTold(game, [this] { buyMove(); });
    game.waitUntilFree();
    // Both are paid here, 20 and then 40, because the second is made only after he was told about
    // the first.
    EXPECT_EQ(countGems(), before - 20 - 40);
}

TEST_F(DoubtTest, AListThatIsRefusedForGoodHoldsNothingElseBack) {
    game.server.visit([](World& world) { world.player.set_viplevel(10); });
    // The level is set on both sides, since the game reads its own copy and not the server's
    // world.
    baseInfo.vipLevel = 10;
    game.server.refuse(18, 1403, 902);
    game.goTo(NextScene::Demontower);
    game.wait(4);
    askUnheard(game, 24, 2300, [this] {
        game.tapText("Reset");
        game.wait(0.6f);
        game.tapText("OK");
    });
    game.wait(10);
    EXPECT_EQ(stage::countPictures("demontower/lock.png"), 9) << "the tower begins below";

    // He rests, and the network wakes later than he does.
    game.server.refuse(9, 922, errors::NoReply);
    game.returnAfter(700);
    game.closeMessage();
    game.server.restore(9, 922);
    // Held on to, so that a new screen cannot get the old one's address and pass for it in the
    // comparison below.
    const Ref<Node> screen = findScreen();
    game.wait(30);
    EXPECT_NE(findScreen(), screen) << "a fresh one is owed to him";
}

/// The tower looks at itself again, unseen, and the answer takes its time.
TEST_F(DoubtTest, WhileAPurchaseWaitsNothingIsSentAgainAndAgain) {
    game.server.visit([](World& world) { world.player.set_viplevel(10); });
    baseInfo.vipLevel = 10;
    game.goTo(NextScene::Demontower);
    game.wait(4);
    const auto beginAnew = [this] {
        game.tapText("Reset");
        game.wait(0.6f);
        game.tapText("OK");
    };
    game.server.hold(24, 2000);
    askUnheard(game, 24, 2300, beginAnew);
    game.server.refuse(9, 928, errors::NoReply);
    askUnheard(game, 22, 1800, [this] {
        game.tapPicture("common/+.png");
        game.wait(0.6f);
        agree();
    });
    beginAnew();
    for (int second = 0; second < 5; ++second) {
        // A snapshot for each second; a command that was not in it yet starts from 0. No command
        // may be sent more than three times within a second.
        auto before = game.server.getRequestCounts();
        game.wait(1);
        for (const auto& [command, count] : game.server.getRequestCounts())
            EXPECT_LE(count, before[command] + 3) << command.first << "/" << command.second;
    }
}

// The loading cover may show in fewer than 10 of the 60 looks, one each second, although 1/99
// stays unanswered throughout.
TEST_F(DoubtTest, ASilentLoginServerCoversNobodyWhoDoesNothing) {
    game.server.dropSession();
    game.server.lose(1, 99, 1000);
    int coveredSeconds = 0;
    for (int second = 0; second < 60; ++second) {
        game.wait(1);
        coveredSeconds += BaseLayer::isLoading();
    }
    EXPECT_LT(coveredSeconds, 10);
}

TEST_F(DoubtTest, AGameLoginThatIsRefusedIsNotBeggedFor) {
    game.server.refuse(9, 928, 7);
    // The purchase gets an empty reply, which tells the game nothing about its outcome.
    game.server.spoil(22, 1800, [](std::string& reply) { reply.clear(); });
    const int before = game.countRequests(1, 99);
    buyMove();
    game.wait(60);
    // A few tries in a minute are allowed, an endless row of them is not.
    EXPECT_LE(game.countRequests(1, 99), before + 5);
    EXPECT_FALSE(BaseLayer::isLoading());
}

/// He has opened the events, was called away for long, and comes back.
TEST_F(DoubtTest, TheCoverOfARenewalStaysThoughAnotherAnswerComes) {
    game.server.hold(3, 311);
    game.tapPicture("mainscene/009.png");
    game.wait(1);
    ASSERT_EQ(game.countRequests(3, 311), 1);
    // Keeps the renewal open for the rest of the test, so the late answer to 3/311 is the only
    // thing that could lift the cover.
    game.server.hold(1, 99);
    game.returnAfter(3700);
    game.wait(1);
    game.server.release(3, 311);
    // Looks at every frame, since a cover that vanishes for just one would be missed by a single
    // check.
    for (int frame = 0; frame < 30; ++frame) {
        game.step();
        EXPECT_TRUE(BaseLayer::isLoading()) << frame;
    }
}

TEST_F(DoubtTest, TheCoverOfAPurchaseStaysWhileTheSessionIsRenewedForIt) {
    game.server.dropSession();
    // Delays each answer a little, so that there are frames between the steps in which the cover
    // could drop.
    game.server.slowDown(0.3f);
    buyMove();
    // Ends when 540 appears, which is 560 less the price of 20, and fails at the first frame
    // before that without a cover.
    for (; !game.showsText("540"); game.step()) ASSERT_TRUE(BaseLayer::isLoading());
}
