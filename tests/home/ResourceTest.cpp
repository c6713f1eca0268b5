/*
 * Puts a ResourceLayer on a screen and checks which figures and buttons it shows there, how it
 * follows the session record, and what buying, explaining and exchanging move do. The fixture
 * gives the fields figures that all differ, so a text found on the stage tells which field it came
 * from. A test then changes the record or the server's answer and reads the labels again by tag.
 * showBar() has to come before press() and getFigure(), since the tags they look up belong to the
 * bar.
 */
#include "engine/draw/Sprite.h"
#include "home/ResourceLayer.h"
#include "shop/RechargeValue.h"
#include "support/ScreenTest.h"

/// A player who looks at the bar along the top of a screen.
class ResourceTest : public ScreenTest {
protected:
    // Tags of nodes in the bar. Move is a label; at -11 it lies outside the range from -19 to -14
    // in which the buttons are counted below.
    enum { BuyMove = -15, MoveHelp = -18, Move = -11 };

    ResourceTest() {
        FieldMap& player = baseInfo.gameUserInfo;
        player["move"] = "30";
        player["max_move"] = "120";
        player["reel"] = "7";
        player["game_money"] = "100";
        player["game_gold"] = "5000";
        player["exploit_point"] = "440";
        player["arena_usable_point"] = "55";
        game.server.hold(16, 1305);  // the arena's gate tells other points
        // These figures are fixed and not a sum: a purchase at 20 would leave 80 of the 100 money,
        // so a 60 on the bar can only come from this answer.
        game.server.answer(22, 1800, [](World&, const Request&, Response& reply) {
            reply.mutable_userdata()->set_move(80);
            reply.mutable_userdata()->set_money(60);
        });
    }

    // The screen holds the bar; the pointer returned is only borrowed, and no test uses it once
    // the bar has left its parent.
    ResourceLayer* showBar(NextScene on = NextScene::Main) {
        changeScreen(on);
        auto* bar = new ResourceLayer(on);
        screen->addChild(bar, 30, 2001);
        game.wait(1);
        return bar;
    }
    void press(int tag) {
        game.tap(stage::findTag(tag));
        game.wait(0.6f);
    }
    static std::string getFigure(int tag) { return stage::textOf(stage::findTag(tag)); }
};

TEST_F(ResourceTest, ShowsWhatCountsOnTheScreen) {
    const struct {
        NextScene screen;
        std::vector<const char*> shown, absent;
        size_t buttons;
    } cases[] = {
        {NextScene::Main, {"30", " / 120", "100", "5000"}, {"7", "440", "55"}, 4},
        {NextScene::World, {"30", " / 120", "100", "5000", "440"}, {"7", "55"}, 4},
        {NextScene::Story, {"7", "100", "5000"}, {"30", " / 120", "440", "55"}, 2},
        {NextScene::Arena, {"100", "5000", "55"}, {"30", " / 120", "7", "440"}, 1},
    };
    for (const auto& [on, shown, absent, buttons] : cases) {
        showBar(on);
        for (const char* text : shown) EXPECT_TRUE(game.showsText(text)) << int(on) << " " << text;
        for (const char* text : absent) EXPECT_FALSE(game.showsText(text)) << int(on) << " " << text;
        size_t found = 0;
        // Each of the six tags adds 0 or 1, so a button too many is noticed as well as one that is
        // missing.
        for (int tag = -19; tag <= -14; ++tag) found += stage::findTag(tag) != nullptr;
        EXPECT_EQ(found, buttons) << int(on);
    }
}

TEST_F(ResourceTest, FollowsThePlayerWhileItIsOnTheStage) {
    for (NextScene on : {NextScene::World, NextScene::Arena}) {
        ResourceLayer* bar = showBar(on);
        baseInfo.gameUserInfo["game_gold"] = "4000";
        baseInfo.gameUserInfo["game_money"] = "90";
        baseInfo.gameUserInfo["exploit_point"] = "450";
        baseInfo.gameUserInfo["arena_usable_point"] = "50";
        FactorManage::getScene()->changeAll();
        for (const char* text : {"4000", "90", on == NextScene::World ? "450" : "50"})
            EXPECT_TRUE(game.showsText(text)) << text;
        bar->removeFromParent();
        // With the bar gone, the scene must not reach for it any more. Nothing is compared here:
        // the call only has to return.
        FactorManage::getScene()->changeAll();
    }
    // The old screen leaves after the new one has entered.
    showBar(NextScene::World);
    ResourceLayer* bar = showBar(NextScene::Main);
    // If a leaving bar cleared this pointer without looking whose it is, the World bar would wipe
    // out the entry of the Main bar.
    EXPECT_EQ(FactorManage::getScene()->resourceLayer, bar);
}

TEST_F(ResourceTest, ColoursMoveByHowMuchThereIs) {
    // The rows stand on both sides of each limit: 19 is still pink, 20 and 60 are white, 61 is sky
    // blue.
    const struct {
        const char* move;
        Color color;
    } cases[] = {
        {"", baseInfo.colorPink}, {"19", baseInfo.colorPink},    {"20", Color::White},
        {"60", Color::White},     {"61", baseInfo.colorSkyBlue},
    };
    ResourceLayer* bar = showBar();
    for (const auto& [move, color] : cases) {
        baseInfo.gameUserInfo["move"] = move;
        bar->changeMove();
        auto* figure = static_cast<StrokeLabel*>(stage::findTag(Move));
        EXPECT_EQ(figure->getText(), move);
        EXPECT_EQ(figure->textColor, color) << move;
    }
    // The record is kept fresh in the background; the bar looks at it every ten minutes.
    game.server.visit([](World& world) { world.player.set_move(60); });
    game.wait(601);
    // The last row left 61 in the record, so 60 proves that the bar has looked again after its 600
    // seconds.
    EXPECT_EQ(getFigure(Move), "60");
}

TEST_F(ResourceTest, BuysMoveWithEnoughMoney) {
    showBar();
    press(BuyMove);
    EXPECT_TRUE(game.showsText("20"));
    game.tapPicture("common/sure.png");
    game.waitForText("80");
    EXPECT_EQ(game.lastRequest(22, 1800).consumptiontype(), 6);
    EXPECT_TRUE(game.showsText("60"));
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "60");
    game.wait(1);

    // The next one is dearer.
    press(BuyMove);
    EXPECT_TRUE(game.showsText("40"));
    game.tapPicture("common/close.png");
    game.wait(1);
    // Only the confirmed purchase was sent; opening and closing the second box asks nothing of the
    // server.
    EXPECT_EQ(game.countRequests(22, 1800), 1);
}

TEST_F(ResourceTest, BuysNoMoveWithTooLittleMoney) {
    // One short of the first price of 20, so the box offers a recharge in place of the button that
    // confirms.
    baseInfo.gameUserInfo["game_money"] = "19";
    showBar();
    press(BuyMove);
    EXPECT_FALSE(stage::findPicture("common/sure.png"));
    game.tapPicture("common/recharge.png");
    EXPECT_TRUE(stage::find<RechargeValue>());
    EXPECT_EQ(game.countRequests(22, 1800), 0);
}

TEST_F(ResourceTest, KeepsTheFiguresWhenTheServerRefuses) {
    game.server.refuse(22, 1800, 602);
    showBar();
    press(BuyMove);
    game.tapPicture("common/sure.png");
    game.waitForText("You cannot buy any more of these today.");
    EXPECT_EQ(getFigure(Move), "30");
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "100");
    // A refused purchase must not count, or the next one would already cost 40.
    EXPECT_EQ(baseInfo.consumeLimits.number("move_num"), 0);
}

TEST_F(ResourceTest, SellsMoreMoveToHigherVipLevels) {
    const std::string tooLow = "Your VIP level is too low for this.";
    const std::string noMore = "You cannot buy any more of these today.";
    // The price is 20 times the number of the purchase: after 1 it is 40, after 2 it is 60, after
    // 10 it is 220. The same count can be refused at one VIP level and sold at the next, as with
    // 10 at levels 14 and 15.
    const struct {
        const char* bought;
        int vipLevel;
        std::string shown;
    } cases[] = {
        {"1", 0, "40"}, {"2", 1, tooLow}, {"2", 2, "60"}, {"10", 14, tooLow}, {"10", 15, "220"}, {"11", 15, noMore},
    };
    showBar();
    for (const auto& [bought, vipLevel, shown] : cases) {
        baseInfo.consumeLimits["move_num"] = bought;
        baseInfo.vipLevel = vipLevel;
        press(BuyMove);
        EXPECT_TRUE(game.showsText(shown)) << bought << " at VIP " << vipLevel;
        game.tapPicture("common/close.png");
        game.wait(1);
    }
    EXPECT_EQ(game.countRequests(22, 1800), 0);
}

TEST_F(ResourceTest, ExplainsMoveOnceAtATime) {
    showBar();
    press(MoveHelp);
    press(MoveHelp);
    ASSERT_TRUE(stage::findPicture("levelup/bg.png"));
    // Takes away one panel; had the second press opened another, it would still be found.
    stage::findPicture("levelup/bg.png")->removeFromParent();
    EXPECT_FALSE(stage::findPicture("levelup/bg.png"));
    game.wait(2);
    press(MoveHelp);
    EXPECT_TRUE(stage::findPicture("levelup/bg.png"));
    game.wait(2);
    EXPECT_FALSE(stage::findPicture("levelup/bg.png"));
}

TEST_F(ResourceTest, ExchangesMoneyForMove) {
    // The answer is empty, so the game itself has to turn 30 move and 100 money into 35 and 0.
    game.server.answer(9, 925, [](World&, const Request&, Response&) {});
    ResourceLayer* bar = showBar();
    bar->callMeBack(0);
    game.waitForText("35");
    EXPECT_EQ(game.lastRequest(9, 925).gameuser().userid(), "1001");
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "0");
}
