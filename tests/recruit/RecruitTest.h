#pragma once

#include <gtest/gtest.h>

#include "cards/CardSelect.h"
#include "engine/base/Clock.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"

/// A player with seven cards, some of everything that recruits, and no free knight.
class RecruitTest : public testing::Test {
protected:
    RecruitTest() {
        game.server.visit([](World& world) {
            world.cards.resize(7);
            world.groups = World::makeGroups(world.cards);
            protocol::GameUser& player = world.player;
            player.set_gamemoney(1800);
            player.set_recruitcardnormal(100);
            player.set_recruitcardknight(100);
            player.set_recruitcardking(100);
            player.set_recruitcardspecial(100);
            player.set_queenfragment(100);
            player.set_powerfragment(100);
        });
        game.server.answer(3, 301, [](World&, const Request&, Response& reply) { reply.set_state(0); });  // no event
        game.launch();
        game.signIn();
    }

    static void own(const std::string& voucher, int count) {
        baseInfo.gameUserInfo["recruit_card_" + voucher] = std::to_string(count);
    }

    Game game;
};
