/*
 * Writes a player's record straight into the global `baseInfo` and the card singleton, without
 * asking the server. `signIn` sets the addresses and figures first and leaves cards and groups to
 * `addCards`. Ids tie the pieces together and must agree: user "1001" owns the cards, and "g1" and
 * "g2" among the user's figures name the two card groups.
 */
#include "support/Account.h"

#include "battle/FrontCard.h"
#include "data/CardBase.h"
#include "data/EquipmentBase.h"
#include "engine/base/Clock.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"

static void addCards() {
    CardBase* cards = CardBase::getInstance();
    const char* owned[] = {"15232", "10112", "10621", "10211", "19110", "10410", "19210"};
    std::vector<std::string> first;
    for (const char* cardId : owned) {
        // The size is taken before the push, so "15232" becomes "u1" and the last one, "19210",
        // becomes "u7".
        first.push_back("u" + std::to_string(first.size() + 1));
        cards->InsertUserCard("1001", cardId, first.back(), 12);
    }
    cards->changeCards();
    // Groups list the ids of owned cards, not card ids: "u3" is the "10621", "u1" the "15232".
    // Empty entries bring it to seven, as many as `first` has.
    std::vector<std::string> second = {"u3", "u1", "", "", "", "", ""};
    baseInfo.cardGroups = {{{"group_id", "g1"}, {"name", "Dawn"}, {"num", "0"}},
                           {{"group_id", "g2"}, {"name", "Duel"}, {"num", "1"}}};
    baseInfo.groupCards = {first, second};
    baseInfo.headCardId = owned[0];
    baseInfo.unlockedGroupCount = 5;
}

void signIn(Game& game) {
    baseInfo.gameServerHost = game.server.getAddress();
    baseInfo.serverId = "Dawnshore";
    baseInfo.accountInfo = {{"user_id", "1001"}, {"user_name", "velma"}};
    baseInfo.gameUserInfo = {
        {"sid", "s-1"},
        {"user_id", "1001"},
        {"user_name", "Velma"},
        {"invite_id", "VL1001"},
        {"level", "12"},
        {"cur_exp", "1500"},
        {"cur_requiredexp", "12000"},
        {"exploit_title", "Captain"},
        {"exploit_point", "3460"},
        {"arena_title", "Duellist"},
        {"arena_point", "820"},
        {"user_group_id", "g1"},
        {"arena_group_id", "g2"},
        {"game_gold", "25400"},
        {"game_money", "560"},
        {"move", "40"},
        {"max_move", "60"},
    };
    baseInfo.loginClockTime = int(clockSeconds());
    baseInfo.vipLevel = 3;
    baseInfo.showHelpButton = true;
    addCards();
}
