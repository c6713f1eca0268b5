#pragma once

#include <gtest/gtest.h>

#include "cards/CardSelect.h"
#include "engine/base/Clock.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Account.h"
#include "support/Game.h"

/// A player with seven cards, some of everything that recruits, and no free knight.
class RecruitTest : public testing::Test {
protected:
    RecruitTest() {
        game.launch();
        signIn(game);
        baseInfo.knightDrawTime = 3600;
        for (const char* voucher : {"normal", "knight", "king", "special", "queen", "power"}) own(voucher, 100);
        baseInfo.gameUserInfo["max_card"] = "120";
        baseInfo.gameUserInfo["game_money"] = "1800";
        game.server.visit([](World& world) {
            world.player.set_gamemoney(1800);
            world.player.set_recruitcardnormal(100);
            world.player.set_recruitcardking(100);
            world.player.set_recruitcardknight(100);
        });
    }

    static void own(const std::string& voucher, int count) {
        baseInfo.gameUserInfo["recruit_card_" + voucher] = std::to_string(count);
    }
    int countRequests(int command, int service = 4) { return int(game.server.getRequests(service, command).size()); }
    Request lastRequest(int command, int service = 4) { return game.server.getRequests(service, command).back(); }

    Game game;
};
