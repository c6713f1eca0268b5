/*
 * Lets a test play the arena by finger and look at both ends of the line. A test changes the
 * server's world first, then enters, taps by position, picture or text, and reads the outcome from
 * the texts on screen, from baseInfo and from the requests that the server has counted. The
 * lookups take the uppermost object of a kind, so what they find changes when a window opens or
 * closes. Taps and scrolls end with a pause of game time, in which answers can arrive.
 */
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "arena/ArenaLayer.h"
#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/RowList.h"
#include "support/Game.h"

/// Velma at the gate of the arena, with the VIP level that may buy everything there.
class ArenaTest : public testing::Test {
protected:
    // The second number of a request whose first is 16. The values count on from 1301 and skip
    // 1303, so Opponents is 1305 and CardPrice 1311.
    enum Command {
        GuildMates = 1301,
        Challenge,
        Search = 1304,
        Opponents,
        FightOpponent,
        Replays,
        Ranking,
        OneCard,
        SeenCards,
        CardPrice,
    };

    ArenaTest() {
        game.launch();
        arrange([](World& world) { world.player.set_viplevel(8); });
    }

    void arrange(const std::function<void(World&)>& change) { game.server.visit(change); }
    /// After the test has arranged the world.
    void enter() {
        game.signIn();
        game.goTo(NextScene::Arena);
        game.wait(2);
    }

    /// The uppermost.
    template <class Kind>
    static Kind* find() {
        const std::vector<Kind*> all = stage::findAll<Kind>();
        return all.empty() ? nullptr : all.back();
    }

    void tap(Point point) {
        game.tap(point);
        game.wait(1);
    }
    /// By its picture.
    void press(const std::string& base, Node* in = Director::get().getRunningScene(), Caller = {}) {
        // The default scene is looked up anew at each call, so it is the one that runs now.
        Node* button = stage::findPicture(base + ".png", in);
        if (!button) stage::fail("no " + base);
        tap(stage::centerOf(button));
    }
    void pressText(const std::string& text, Caller = {}) {
        game.tapText(text);
        game.wait(1);
    }
    void confirm(Caller = {}) { press("common/sure"); }
    void goBack() { tap({1088, 592}); }
    // Of the opponent 1 to 3.
    void pressLook(int number) { tap({37 + 260.f * float(number), 280}); }
    // Number 1 lies at x 373 and number 3 at 893, in steps of 260.
    void pressFight(int number) { tap({113 + 260.f * float(number), 110}); }

    /// The row of a list that has this text, once it is made.
    static Node* findRow(const std::string& text, Caller = {}) {
        const std::vector<Node*> labels = stage::collect(stage::isText(text), find<RowList>());
        if (labels.empty()) stage::fail("no row of " + text);
        return labels.front()->getParent();
    }
    void scrollDown() {
        // The finger goes up by 420 points, which brings later rows into sight.
        stage::drag({500, 60}, {500, 480}, 20);
        game.wait(1);
    }

    /// Until the result, and out of it.
    void watchBattle() {
        // An ASSERT leaves only this method; the test that called it goes on.
        ASSERT_TRUE(find<Fight>()) << Game::getTexts();
        game.waitUntil("the battle's result", find<FightEnd>, 400);
        game.wait(4);
        tap({568, 100});
        ASSERT_FALSE(find<Fight>());
    }
    /// Reads it and closes it.
    void expectError(int code) {
        const auto boxes = stage::findAll<CustomMessageBox>();
        // Exactly one box, so a second message for the same fault fails the test, too.
        ASSERT_EQ(boxes.size(), 1u) << Game::getTexts();
        EXPECT_TRUE(stage::findText(getPlistText("plist/error.plist", intToString(code)), boxes[0]))
            << Game::getTexts();
        game.closeMessage();
    }

    int count(Command command) const { return game.countRequests(16, command); }
    Request last(Command command) const { return game.lastRequest(16, command); }
    static int has(const std::string& key) { return baseInfo.gameUserInfo.number(key); }
    static bool shows(const std::string& text) { return Game::showsText(text); }

    Game game;
};
