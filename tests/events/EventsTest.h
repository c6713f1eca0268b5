/*
 * Gives the event tests a running game beside a simulated server, and the gestures that they
 * share. A test shapes the server's world, usually through signIn, then presses pictures and
 * texts, and compares the screen and baseInfo with what that world holds. The presses wait after
 * the tap, so that the next check meets a settled screen. The game must be signed in before a
 * picture is sought.
 */
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <set>
#include <string>

#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"

/// A player in the town, with its events, tasks and rewards before her.
class EventsTest : public testing::Test {
protected:
    static constexpr const char* Events = "mainscene/009.png";
    static constexpr const char* Calendar = "mainscene/003.png";
    static constexpr const char* Rewards = "mainscene/001.png";
    static constexpr const char* Tasks = "mainscene/007.png";
    static constexpr const char* DailyTasks = "mainscene/006.png";
    static constexpr const char* Close = "common/close.png";

    /// After what has happened on the server before.
    void signIn(const std::function<void(World&)>& before = [](World&) {}) {
        // The world is changed before the launch, so the first replies that the game gets already
        // tell of it.
        game.server.visit(before);
        game.launch();
        game.signIn();
        game.wait(1.5f);
    }
    void press(const std::string& picture) {
        game.tapPicture(picture);
        game.wait(1.2f);
    }
    void pressText(const std::string& text) {
        game.tapText(text);
        game.wait(1.2f);
    }
    void tapAway() {
        game.tap(Point(60, 320));
        game.wait(0.6f);
    }
    void show(Node* popup) {
        FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag)->addChild(popup, 300);
        game.step();
    }
    /// Drags the list that holds it, once its row is made, until it is in sight.
    void scrollTo(const std::function<bool(Node*)>& fits, float x) {
        // A row has to exist before its place can be asked: front() on an empty result would be
        // undefined.
        game.waitUntil("its row", [&] { return !stage::collect(fits).empty(); });
        const Node* node = stage::collect(fits).front();
        // The drags push the list up by about 100 at a time, so a row at y -130 needs three to
        // pass 120. One that stands above the window is not brought back, and 60 drags end the
        // search.
        for (int drags = 0; drags < 60 && stage::centerOf(node).y < 120; ++drags) {
            stage::drag({x, 200}, {x, 300}, 10);
            game.wait(0.7f);
        }
    }
    void dismissError(int code) {
        game.waitForText(getPlistText("plist/error.plist", intToString(code)));
        game.wait(0.6f);
        game.closeMessage();
    }

    /// By a picture of theirs; also those outside the window of their list.
    static int countRows(const std::string& path, Node* in = Director::get().getRunningScene()) {
        return int(stage::collect(stage::isPicture(path), in).size());
    }
    static bool hasBadge(const std::string& button) {
        // The badge hangs on the parent of the picture. The picture has to be on the screen, as
        // the result is dereferenced.
        return stage::findPicture(button)->getParent()->getChildByTag(MarkTag) != nullptr;
    }

    /// What the game holds and the resource bar shows is what the server knows.
    void expectAgreement() {
        game.server.visit([](World& world) {
            const protocol::GameUser& player = world.player;
            const std::map<std::string, int> values = {
                {"game_gold", player.gamegold()}, {"game_money", player.gamemoney()},
                {"move", player.move()},          {"reel", player.reel()},
                {"exp", player.cardexp()},        {"recruit_card_knight", player.recruitcardknight()},
                {"max_card", player.maxcard()},   {"max_card_group", player.maxcardgroup()}};
            for (const auto& [key, value] : values) EXPECT_EQ(baseInfo.gameUserInfo.number(key), value) << key;
            EXPECT_TRUE(Game::showsText(intToString(player.gamegold())));
            EXPECT_TRUE(Game::showsText(intToString(player.gamemoney())));
            EXPECT_EQ(baseInfo.cardGroups.size(), world.groups.size());

            // Compared as sets, because the two sides need not keep the cards in the same order; a
            // missing or a surplus id fails alike.
            std::set<std::string> given, held;
            for (const protocol::UserCard& card : world.cards) given.insert(card.id());
            for (const auto& [ucardId, sprite] : baseInfo.userCards) held.insert(ucardId);
            EXPECT_EQ(held, given);
        });
    }

    Game game;
};
