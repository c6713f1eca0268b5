// He plays on over midnight, and the game signs in anew beside him.

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <vector>

#include "events/SevenDay.h"
#include "events/WorldNotice.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/session/BaseInfo.h"
#include "recruit/DrawCard.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawType.h"
#include "support/Game.h"

class MidnightTest : public testing::Test {
protected:
    MidnightTest() {
        // The player is made rich before he signs in, so that the game learns of his level and
        // gems with the login.
        game.server.visit([](World& world) {
            world.player.set_viplevel(10);
            world.player.set_gamemoney(5000);
        });
        game.launch();
        game.signIn();
    }

    /// What he has bought since the last one.
    void playOverMidnight(int movesBought = 0) {
        if (movesBought > 0) game.goTo(NextScene::Main);
        // These purchases still fall on the old day. They raise its price, which the new day must
        // not take over.
        for (int i = 0; i < movesBought; ++i) buyMove();
        game.playOverMidnight();
        // Noted after the purchases, so that only what is spent on the new day is counted later.
        gemsAtMidnight = getGems();
    }
    /// The new day's login takes so long, each its own time.
    void delayLogins(std::vector<float> seconds) {
        // The lambda counts the logins itself. With {1.5, 6} the first takes 1.5 seconds, the
        // second and later ones 6, and other requests 0.1. The list must not be empty, since the
        // last entry is looked up by its size less one.
        game.server.slowDown([=, logins = size_t(0)](const Request& request) mutable {
            return request.cmd() == 928 ? seconds[std::min(logins++, seconds.size() - 1)] : 0.1f;
        });
    }

    /// The town has a gift for him, and the map a poster.
    void closeGreeting() {
        game.wait(1.5f);
        Node* greeting = stage::find<SevenDay>();
        if (!greeting) greeting = stage::find<WorldNotice>();
        // Not every visit brings a greeting, and then there is nothing to close.
        if (!greeting) return;
        game.tap(stage::findPicture("common/close.png", greeting));
        game.wait(1);
    }
    static Node* button(int tag) {
        return stage::findTag(tag, FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag));
    }
    void openMove() {
        closeGreeting();
        game.tap(button(-15));
        game.wait(0.6f);
    }
    void buyMove() {
        openMove();
        game.tapPicture("common/sure.png");
        game.wait(0.6f);
        game.waitUntilFree();
    }
    void openKnights() {
        game.goTo(NextScene::Draw);
        game.wait(0.5f);
        game.tap(button(DrawLayer::Knight));
        game.wait(0.7f);
    }
    void takeFreeKnight() {
        openKnights();
        game.waitForText("Free now");
        game.tap(button(DrawType::KnightSecond));
        game.waitUntil("the knight", stage::shows<DrawCard>);
    }
    int getGems() {
        int gems = 0;
        // Read from the server and not from the display, so it is what he was really charged.
        game.server.visit([&](const World& world) { gems = world.player.gamemoney(); });
        return gems;
    }
    int countPaid() { return gemsAtMidnight - getGems(); }

    Game game;
    int gemsAtMidnight = 0;
};

TEST_F(MidnightTest, TheFreeKnightComesOnce) {
    playOverMidnight();
    // The login is still on its way when he takes the knight. Its late arrival must not make the
    // knight free a second time.
    delayLogins({3});
    game.goTo(NextScene::Main);
    takeFreeKnight();
    game.wait(8);
    openKnights();
    EXPECT_FALSE(game.showsText("Free now"));
}

/// Whatever he has bought yesterday, and however often he looks in at the town.
TEST_F(MidnightTest, WhatHeBuysCostsWhatTheGameSays) {
    // Each case gives the places he goes to and how long the logins take meanwhile, so that he
    // buys before, between or after their answers.
    const struct {
        const char* name;
        std::vector<NextScene> way;
        std::vector<float> seconds;
    } cases[] = {
        {"in the town", {NextScene::Main}, {0.1f}},
        {"in the town, at once", {NextScene::Main}, {3}},
        {"in the town again", {NextScene::Main, NextScene::Main}, {1.5f, 6}},
        {"on the map", {NextScene::Main, NextScene::World}, {6}},
        {"on the map, where the town has just heard of it", {NextScene::Main, NextScene::World}, {1.5f, 6}},
    };
    for (const auto& [name, way, seconds] : cases) {
        SCOPED_TRACE(name);
        // Takes back the delays of the case before, so that the last day's purchases run quickly.
        game.server.slowDown(0);
        // A move costs 20 more with each one bought that day. After two yesterday, a game that
        // missed the new day would ask 60 in place of 20.
        playOverMidnight(2);
        delayLogins(seconds);
        for (const NextScene place : way) game.goTo(place);
        buyMove();
        EXPECT_EQ(countPaid(), 20);
        // Longer than the slowest login, 6 seconds. The next price must then be 40: the late login
        // may neither forget the purchase made before it nor bring yesterday's back.
        game.wait(10);
        openMove();
        EXPECT_TRUE(game.showsText("40")) << Game::getTexts();
        game.tapPicture("common/close.png");
        game.wait(1);
    }
}

TEST_F(MidnightTest, HeCanBuyWhateverBecomesOfTheLogin) {
    // Each case spoils the login in its own way and says how many seconds the first and the second
    // purchase may take to reach the server.
    const struct {
        const char* name;
        std::function<void()> spoil;
        std::vector<float> longestWaits;  ///< of one purchase after the other
    } cases[] = {
        {"refused", [this] { game.server.refuse(9, 928, 602); }, {1, 1}},
        {"refused without a reason", [this] { game.server.refuse(9, 928, 0); }, {1, 1}},
        {"lost", [this] { game.server.lose(9, 928, 100); }, {8, 1}},
        {"late", [this] { delayLogins({9}); }, {8, 9}},
    };
    for (const auto& [name, spoil, longestWaits] : cases) {
        SCOPED_TRACE(name);
        playOverMidnight(1);
        // Purchases are counted from here, so that those of earlier cases and of yesterday don't
        // matter.
        const int before = game.countRequests(22, 1800);
        game.server.slowDown(0.3f);
        spoil();
        game.goTo(NextScene::Main);
        for (int tries = 1; const float seconds : longestWaits) {
            openMove();
            game.tapPicture("common/sure.png");
            game.waitUntil(
                "the purchase", [&] { return game.countRequests(22, 1800) == before + tries; }, seconds);
            ++tries;
            game.wait(1);
        }
        game.wait(30);
        // Half a minute is left for a failed login to show itself. He did not ask for it, so it
        // must not bring a message.
        EXPECT_FALSE(stage::shows<CustomMessageBox>());
        game.server.restore(9, 928);
        game.server.slowDown(0);
        game.wait(20);
        game.goTo(NextScene::Main);
        openMove();
        // A login that is refused begins no day on the server either.
        int bought = 0;
        // The price is worked out from the server's own count, as it depends on whether the new
        // day has begun there. With two moves bought the next one costs 20 * 3 = 60.
        game.server.visit([&](const World& world) { bought = world.purchases.move_num(); });
        EXPECT_TRUE(game.showsText(std::to_string(20 * (bought + 1)))) << Game::getTexts();
        game.tapPicture("common/close.png");
        game.wait(1);
    }
}

TEST_F(MidnightTest, WhoIsInABuildingByThenLearnsOfTheNewDayToo) {
    playOverMidnight();
    // The counts are taken after midnight and before the town is entered, so what is added comes
    // from the new day's login.
    auto before = game.server.getRequestCounts();
    delayLogins({2});
    game.goTo(NextScene::Main);
    // He leaves the town while the login still has its 2 seconds to go, so its answer reaches him
    // in the guild.
    game.goTo(NextScene::Guild);
    game.wait(10);
    auto after = game.server.getRequestCounts();
    // The event and its cards, his cards, items and groups, and the tower.
    for (const auto& command : {std::pair(3, 301), {3, 302}, {4, 410}, {18, 1403}, {10, 1011}, {24, 2000}})
        EXPECT_EQ(after[command], before[command] + 1) << command.first << "/" << command.second;
}

/// On a good line and on a slow one he notices nothing of it but the gift, which opens once, and today's prices.
TEST_F(MidnightTest, TheFirstMinuteIsLikeAnyOther) {
    for (const float seconds : {0.1f, 2.f})
        for (const NextScene place : {NextScene::Main, NextScene::World, NextScene::Draw}) {
            SCOPED_TRACE(std::to_string(int(place)) + ", " + std::to_string(seconds));
            // Midnight itself is passed at full speed; the slow line begins only afterwards.
            game.server.slowDown(0);
            playOverMidnight();
            game.server.slowDown(seconds);
            game.goTo(NextScene::Main);
            if (place != NextScene::Main) game.goTo(place);
            game.wait(3);
            closeGreeting();
            game.waitUntilFree();
            if (place == NextScene::Draw) {
                takeFreeKnight();
                // The free knight must cost nothing on a slow line either.
                EXPECT_EQ(countPaid(), 0);
            } else {
                openMove();
                EXPECT_TRUE(game.showsText("20"));
                game.tapPicture("common/sure.png");
                game.wait(5);
                EXPECT_EQ(countPaid(), 20);
            }
            game.waitUntilFree();
            // A whole minute, looked at frame by frame, so that even a cover, a second gift or a
            // change of place lasting a single frame is caught. The first failure ends the test,
            // or one fault could be reported in each frame that follows.
            for (int frame = 0; frame < 60 / stage::FrameSeconds; ++frame) {
                game.step();
                ASSERT_FALSE(BaseLayer::isLoading() || stage::shows<SevenDay>() || !FactorManage::isAt(place)) << frame;
            }
        }
}
