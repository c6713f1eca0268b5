// The player comes back to the game after a while.

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "login/SessionLayer.h"
#include "protocol/message.pb.h"
#include "support/Account.h"
#include "support/Game.h"

class ReturnTest : public testing::Test {
protected:
    ReturnTest() {
        game.launch();
        signIn(game);
        FactorManage::switchScene(NextScene::Arena);
        game.waitForScene(int(NextScene::Arena));
        screen = findScreen();
        TimerManage::getInstance()->setCurrentDay();
    }

    static Node* findScreen() { return FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag); }
    /// With the last request that many seconds ago.
    void comeBack(int away) {
        baseInfo.lastRequestTime = int(clockSeconds()) - away;
        game.application.onBackground();
        game.application.onForeground();
    }
    size_t countRefreshes() const { return game.server.getRequests(9, 922).size(); }

    Game game;
    Ref<Node> screen;
};

TEST_F(ReturnTest, AfterTenMinutesTheScreenIsFresh) {
    size_t before = countRefreshes();
    comeBack(599);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before);
    EXPECT_EQ(findScreen(), screen);

    comeBack(600);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before + 1);
    EXPECT_NE(findScreen(), screen);
    EXPECT_NEAR(baseInfo.lastRequestTime, int(clockSeconds()), 2);
}

TEST_F(ReturnTest, ARefreshThatFailsIsTriedAgainNextTime) {
    game.server.refuse(9, 922, 602);
    comeBack(700);
    int asked = baseInfo.lastRequestTime;
    game.wait(1);
    EXPECT_TRUE(stage::find([](Node* node) { return dynamic_cast<CustomMessageBox*>(node) != nullptr; }));
    EXPECT_EQ(findScreen(), screen);
    EXPECT_LE(baseInfo.lastRequestTime, asked);
}

TEST_F(ReturnTest, ANewDayRefreshesAtOnce) {
    baseInfo.heroTrials["1"] = "won";
    double start = clockTime();
    setClock([=] { return start + 86400; });
    comeBack(100);
    game.wait(1);
    EXPECT_NE(findScreen(), screen);
    EXPECT_TRUE(baseInfo.heroTrials.empty());
    EXPECT_EQ(TimerManage::getInstance()->getCurrentDay(), TimerManage::getInstance()->getDay());
}

TEST_F(ReturnTest, AfterAnHourTheSessionIsRenewedFirst) {
    comeBack(3600);
    EXPECT_TRUE(stage::find([](Node* node) { return dynamic_cast<SessionLayer*>(node) != nullptr; }));
    EXPECT_EQ(findScreen(), screen);
}

TEST_F(ReturnTest, OnTheTitleNothingHappens) {
    FactorManage::switchScene(NextScene::Login);
    game.waitForScene(int(NextScene::Login));
    size_t before = countRefreshes();
    comeBack(700);
    game.wait(1);
    comeBack(4000);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before);
    EXPECT_FALSE(stage::find([](Node* node) { return dynamic_cast<SessionLayer*>(node) != nullptr; }));
}
