// The elf is fed, and grows.

#include <gtest/gtest.h>

#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"
#include "training/ElvesFeedLayer.h"
#include "training/ElvesFeedService.h"
#include "training/LevelUp.h"

namespace {

// Puts the feeding layer straight onto the screen node of a signed-in game and works it by button
// tags, as a player would by taps. A test then compares three things: the labels inside the layer,
// the session data in baseInfo and ElvesFeedService, and the requests that reached the test
// server. The elf must have arrived before the layer is built, so the constructor waits for it.
class ElfTest : public testing::Test {
protected:
    ElfTest() {
        game.launch();
        game.signIn();
        game.waitUntil("the elf", [] { return !baseInfo.userElves.empty(); });
        feeding = new ElvesFeedLayer(-135, ElvesFeedLayer::Town);
        FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(feeding, 1000);
        game.wait(0.5f);
    }

    void press(int button) { game.tap(stage::findTag(button, feeding)); }
    bool shows(const std::string& text) { return stage::findText(text, feeding) != nullptr; }

    Game game;
    ElvesFeedLayer* feeding = nullptr;
};

TEST_F(ElfTest, FruitMakesItGrow) {
    game.server.answer(25, 2400, [](World&, const Request&, Response& reply) {
        reply.mutable_userwarehouse()->set_num(50);
        // Two elves come back for one meal, level 5 with 250 hp and level 6 with 300. The last one
        // is what must remain. Neither names an id, yet the entry 801 has to take the values.
        for (const int level : {5, 6}) {
            protocol::UserElves& grown = *reply.add_useduserelves();
            grown.set_level(level);
            grown.set_hp(50 * level);
        }
    });
    EXPECT_TRUE(shows("45 / 160"));
    // These three presses must end at 3, the number in the request. The stock then falls from 12
    // to 9.
    press(ElvesFeedLayer::Minus);
    press(ElvesFeedLayer::Plus);
    press(ElvesFeedLayer::Plus);
    press(ElvesFeedLayer::Feed);
    press(ElvesFeedLayer::Close);  // not while it eats
    game.waitForText("Extra experience 50");
    const Request request = game.server.getRequests(25, 2400).at(0);
    EXPECT_EQ(request.userwarehouse().equipmentid(), 501);
    EXPECT_EQ(request.userwarehouse().num(), 3);
    EXPECT_EQ(baseInfo.userElves.at("801").text("level"), "6");
    EXPECT_EQ(baseInfo.userElves.at("801").text("hp"), "300");
    EXPECT_FALSE(ElvesFeedService::getCurrentElves().empty()) << "it is still the same elf";
    EXPECT_EQ(ElvesFeedService::getFruit(0).count, 9);
    EXPECT_TRUE(shows("9"));
    EXPECT_TRUE(shows("3"));  // as many are offered again
    game.waitForText("Your elf has grown!");
    game.wait(2);
    game.tap(Point(568, 320));
    game.wait(1);
    EXPECT_FALSE(game.showsText("Your elf has grown!"));
}

TEST_F(ElfTest, AMealCountsHoweverLateItsAnswer) {
    // The answer is held back until the client stops waiting, so bRun turns false while the meal
    // is still unsettled.
    game.server.hold(25, 2400);
    press(ElvesFeedLayer::Max);
    press(ElvesFeedLayer::Feed);
    game.waitUntil("it to be given up", [] { return !ElvesFeedService::bRun; });
    game.closeMessage();
    EXPECT_TRUE(shows("45 / 160"));
    EXPECT_TRUE(shows("12"));
    game.server.release(25, 2400);
    // Max offered all 12, so the late answer has to bring the stock down to 0.
    game.waitUntil("the late answer", [] { return ElvesFeedService::getFruit(0).count == 0; });
    game.wait(0.2f);
    EXPECT_TRUE(shows(baseInfo.userElves.at("801").text("hp")));
    EXPECT_FALSE(shows("45 / 160"));
    EXPECT_FALSE(shows("12"));
    press(ElvesFeedLayer::Feed);
    EXPECT_EQ(game.countRequests(25, 2400), 1) << "there is nothing left to eat";
}

TEST_F(ElfTest, TheFirstMealOfTheDayIsPaidFor) {
    game.server.visit([](World& world) { world.beginDay(); });
    const int before = baseInfo.gameUserInfo.number("game_gold");
    press(ElvesFeedLayer::Feed);
    game.waitForText("Elf Breakfast");
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), before + 300);
}

TEST_F(ElfTest, NothingIsEatenWithoutFruitOrWhenTheServerRefuses) {
    // Tags from Fruit upwards pick a kind by its index. There is none of the third kind, so Plus
    // and Feed must not lead to a request.
    press(ElvesFeedLayer::Fruit + 2);
    press(ElvesFeedLayer::Plus);
    press(ElvesFeedLayer::Feed);
    EXPECT_TRUE(game.server.getRequests(25, 2400).empty());

    game.server.refuse(25, 2400, 600);
    press(ElvesFeedLayer::Fruit);
    press(ElvesFeedLayer::Feed);
    game.waitForText("You do not have enough gold.");
    // Fruit is taken off only when the server agrees, so a refusal leaves all 12.
    EXPECT_EQ(ElvesFeedService::getFruit(0).count, 12);
    EXPECT_TRUE(shows("45 / 160"));
}

TEST_F(ElfTest, AGrownElfEatsNoMore) {
    // At level 100 the layer shows MAX for both numbers, and the next Feed is answered without
    // asking the server.
    game.server.answer(25, 2400,
                       [](World&, const Request&, Response& reply) { reply.add_useduserelves()->set_level(100); });
    press(ElvesFeedLayer::Feed);
    game.waitForText("MAX / MAX");
    game.wait(3);
    game.tap(Point(568, 320));
    game.wait(1);
    press(ElvesFeedLayer::Feed);
    EXPECT_TRUE(game.showsText("Your elf is fully grown."));
    EXPECT_EQ(game.countRequests(25, 2400), 1);
}

}  // namespace
