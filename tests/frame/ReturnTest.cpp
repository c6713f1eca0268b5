// The player comes back to the game after a while.

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "battle/Fight.h"
#include "engine/base/Clock.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "login/SessionLayer.h"
#include "protocol/message.pb.h"
#include "story/DemontowerLayer.h"
#include "support/Game.h"

class ReturnTest : public testing::Test {
protected:
    ReturnTest() {
        game.launch();
        game.signIn();
        FactorManage::switchScene(NextScene::Demontower);
        game.waitForScene(int(NextScene::Demontower));
        game.wait(1);  // a request of the screen would count as the last one
        screen = findScreen();
        TimerManage::getInstance()->setCurrentDay();
    }

    static Node* findScreen() { return FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag); }
    int countRefreshes() const { return game.countRequests(9, 922); }
    static int countGoodbyes() {
        return int(stage::collect(stage::isText("Your session is over. Please sign in again.")).size());
    }

    /// The gold that a win against one of the arena's opponents brings.
    static constexpr const char* Opponent = "2000";

    Game game;
    Ref<Node> screen;
};

TEST_F(ReturnTest, AfterTenMinutesTheScreenIsFresh) {
    const int before = countRefreshes();
    game.returnAfter(580);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before);
    EXPECT_EQ(findScreen(), screen);

    game.returnAfter(620);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before + 1);
    EXPECT_NE(findScreen(), screen);
    EXPECT_NEAR(baseInfo.lastRequestTime, clockSeconds(), 2);
}

TEST_F(ReturnTest, NothingCanBeBegunOnTheOldScreen) {
    game.server.hold(9, 922);
    game.returnAfter(700);
    game.wait(13);  // longer than a cover stands by itself
    game.tapPicture("common/return.png");
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);

    game.server.release(9, 922);
    game.wait(1);
    EXPECT_NE(findScreen(), screen);
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(ReturnTest, ARefreshThatFailsIsTriedAgainNextTime) {
    game.server.refuse(9, 922, 602);
    game.returnAfter(700);
    game.wait(1);
    EXPECT_TRUE(stage::find<CustomMessageBox>());
    EXPECT_FALSE(stage::find<LoadingLayer>());
    EXPECT_EQ(findScreen(), screen);

    game.server.restore(9, 922);
    game.wait(20);  // meanwhile the game asks for news
    game.returnAfter(5);
    game.wait(1);
    EXPECT_NE(findScreen(), screen);
}

TEST_F(ReturnTest, ANewDayRefreshesAtOnce) {
    baseInfo.heroTrials["1"] = "won";
    game.returnAfter(86400);
    game.wait(1);
    EXPECT_NE(findScreen(), screen);
    EXPECT_TRUE(baseInfo.heroTrials.empty());
    EXPECT_EQ(TimerManage::getInstance()->getCurrentDay(), TimerManage::getInstance()->getDay());
}

TEST_F(ReturnTest, ASessionThatIsGoneInTheMorningIsRenewedUnderCover) {
    baseInfo.heroTrials["1"] = "won";
    game.server.visit([](World& world) { world.towerTries = 0; });
    game.goTo(NextScene::Demontower);
    const auto showsTries = [](const char* tries) {
        return [=] { return stage::findText(tries, stage::find<DemontowerLayer>()) != nullptr; };
    };
    game.waitUntil("yesterday's tries", showsTries("0"));
    screen = findScreen();
    game.server.dropSession();
    game.server.hold(9, 928);
    game.returnAfter(20 * 3600);
    game.wait(1);
    game.tapPicture("common/return.png");
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);

    game.server.release(9, 928);
    game.waitUntil("today's tries", showsTries("3"));
    EXPECT_TRUE(baseInfo.heroTrials.empty());
    EXPECT_EQ(TimerManage::getInstance()->getCurrentDay(), TimerManage::getInstance()->getDay());
}

TEST_F(ReturnTest, AfterAnHourTheSessionIsRenewedFirst) {
    game.server.hold(9, 928);
    baseInfo.gameUserInfo["sid"] = "stale";
    game.returnAfter(3600);
    game.wait(13);  // longer than a cover stands by itself
    game.tapPicture("common/return.png");
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);

    game.server.release(9, 928);
    game.wait(1);
    EXPECT_NE(baseInfo.gameUserInfo.text("sid"), "stale");
    EXPECT_NE(findScreen(), screen);
}

TEST_F(ReturnTest, ARenewalThatFailsLeavesTheOldScreenToUse) {
    game.server.refuse(9, 928, 602);
    game.returnAfter(3600);
    game.wait(1);
    EXPECT_TRUE(stage::find<CustomMessageBox>());
    EXPECT_FALSE(stage::find<LoadingLayer>());
    EXPECT_EQ(findScreen(), screen);
}

TEST_F(ReturnTest, ARenewalThatFailsIsMadeUpForBeforeThePlayerMissesIt) {
    game.server.refuse(1, 99, errors::NoReply);
    game.server.dropSession();
    game.returnAfter(3700);
    game.closeMessage();
    game.server.restore(1, 99);
    game.wait(20);
    game.goTo(NextScene::Arena);
    game.waitForText("Look");
}

TEST_F(ReturnTest, ANewScreenWaitsForWhatTheOldOneHasAsked) {
    const auto comeTwice = [this](NextScene scene, int service, int command) {
        game.server.hold(service, command, 1);
        game.goTo(scene);
        game.goTo(scene);
        game.server.release(service, command);
    };
    comeTwice(NextScene::Arena, 16, 1305);
    game.waitForText(Opponent, 2);
    comeTwice(NextScene::Guild, 2, 208);
    game.waitForText("Members 7", 2);
    comeTwice(NextScene::Main, 9, 933);
    game.waitForPicture("mainscene/001.png", 2);  // where his rewards are
}

TEST_F(ReturnTest, ARefusedRenewalEndsTheSession) {
    game.server.refuse(9, 928, 3);
    game.returnAfter(4000);
    game.waitForScene(int(NextScene::Login));
    EXPECT_EQ(baseInfo.gameUserInfo.text("sid"), "") << "or the title would begin anew with each refusal of it";
}

TEST_F(ReturnTest, WhoIsSignedOutBeforeHisMoveComesFindsTheTitleFree) {
    game.server.hold(9, 922);
    game.server.refuse(12, 1203, errors::SessionOver);
    game.returnAfter(20 * 3600);
    game.waitForScene(int(NextScene::Login));
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(ReturnTest, WhoIsSignedOutDuringTheRenewalFindsTheTitleFree) {
    game.server.hold(9, 928);
    game.server.refuse(12, 1203, errors::SessionOver);
    game.returnAfter(4000);
    game.waitForScene(int(NextScene::Login));
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(ReturnTest, ASessionThatIsOverIsToldThoughNobodyHasAsked) {
    game.server.refuse(12, 1203, errors::SessionOver);
    game.waitForScene(int(NextScene::Login));
    game.wait(1);
    EXPECT_EQ(countGoodbyes(), 1);
}

TEST_F(ReturnTest, ASessionThatIsOverIsToldOnceToWhomeverAsks) {
    game.server.refuse(16, 1305, errors::SessionOver);
    FactorManage::switchScene(NextScene::Arena);
    game.waitForScene(int(NextScene::Login));
    game.wait(1);
    EXPECT_EQ(countGoodbyes(), 1);
}

TEST_F(ReturnTest, ABattleThatIsTakenAwayTakesItsMusicAlong) {
    (new Fight)->openOverScene(screen)->Start(Fight::Story, "15140010101", protocol::FIGHT_TYPE_1, 0);
    game.waitUntil("the battle's music", [] { return baseInfo.currentMusic.starts_with("audio/battle/"); });
    game.returnAfter(700);
    game.wait(1);
    EXPECT_EQ(baseInfo.currentMusic, "audio/world/01.mp3");
}

TEST_F(ReturnTest, WaitsForAWorkerThatIsPublishing) {
    std::atomic<bool> holds = false;
    std::atomic<bool> published = false;
    std::jthread worker([&] {
        std::lock_guard lock(baseInfo.mutex);
        holds = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        published = true;
    });
    while (!holds) std::this_thread::yield();
    game.application.onForeground();
    EXPECT_TRUE(published);
}

TEST_F(ReturnTest, OnTheTitleNothingHappens) {
    FactorManage::switchScene(NextScene::Login);
    game.waitForScene(int(NextScene::Login));
    const int before = countRefreshes();
    game.returnAfter(700);
    game.wait(1);
    game.returnAfter(4000);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before);
    EXPECT_FALSE(stage::find<SessionLayer>());
}
