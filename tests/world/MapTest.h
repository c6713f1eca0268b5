#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <utility>

#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/session/BaseInfo.h"
#include "support/MapPlayer.h"

/// Velma in the town, about to go to the war.
class MapTest : public testing::Test {
protected:
    using Map = WorldLayer;

    MapTest() {
        game.launch();
        game.signIn();
        baseInfo.battleSpeed = 3;
        baseInfo.showBreak = false;
    }

    /// As if the sign-in had told of it.
    static void runEventWithPoster() { baseInfo.eventId = "41"; }
    void enterZone() {
        velma.comeFromTown();
        velma.press(Map::ZoneOpen);
    }
    void changeWar(const std::function<void(War&)>& change) {
        game.server.visit([&](World& world) { change(world.war); });
    }
    /// No other player takes the demons away.
    void beAlone() {
        changeWar([](War& war) {
            for (War::Theatre& theatre : war.theatres) theatre.fighters = 0;
        });
    }
    static int getOwn(const char* key) { return baseInfo.gameUserInfo.number(key); }
    static bool shows(Map::Button button) { return MapPlayer::findButton(button) != nullptr; }
    static bool says(const std::string& words) { return Game::getTexts().find(words) != std::string::npos; }

    Game game;
    MapPlayer velma{game};
};
