/*
 * Fetches two kinds of ranking and turns them into field maps with text values, kept in static
 * members. getTotalRankByType fills vresult and playerInfo, getRankList fills m_ranktitle and
 * m_ranklist, so the two requests do not disturb each other's results. The order of the reply is
 * kept, and RankList relies on it to number its rows.
 */
#include "home/RankService.h"

#include "frame/helpers/TextHelpers.h"
#include "protocol/message.pb.h"

FieldMapList RankService::vresult;
FieldMap RankService::playerInfo;
FieldMapList RankService::m_ranktitle;
FieldMap RankService::m_ranklist;

bool RankService::getTotalRankByType(int type) {
    Request request = makeRequest(9, 929);
    request.set_ranktype(type);
    return ask(request, [](const Response& reply) {
        vresult.clear();
        playerInfo = assembleRank(reply.gameusernum());
        for (const auto& player : reply.usedgameusernum()) vresult.push_back(assembleRank(player));
    });
}

bool RankService::getRankList() {
    return exchange(makeRequest(9, 936), false, [](const Response& reply, int code) {
        // Cleared before the code is checked, so after a failure both are empty instead of holding
        // an earlier ladder.
        m_ranktitle.clear();
        m_ranklist.clear();
        if (code != 0) return;
        for (const auto& title : reply.usedusertitle()) m_ranktitle.push_back(assemRankList(title));
        // The player's own entry has the same shape as a title, but its "Values" and "Ranks" are
        // read as the player's points and place.
        m_ranklist = assemRankList(reply.usertitle());
    });
}

FieldMap RankService::assembleRank(const protocol::GameUserNum& player) {
    return {
        {"userName", player.username()},
        {"rank", intToString(player.num())},
        {"arenaPoint", intToString(player.arenapoint())},
        {"arenaTitle", player.arenatitle()},
        {"exploitPoint", intToString(player.exploitpoint())},
        {"exploitTitle", player.exploittitle()},
        {"cardID", player.cardid()},
        {"power", intToString(player.maxfightingpower())},
        {"guild", player.guildname()},
    };
}

FieldMap RankService::assemRankList(const protocol::UserTitle& title) {
    return {
        {"titleName", title.titlename()},      {"Values", intToString(title.value())},
        {"Ranks", intToString(title.rank())},  {"Gold", intToString(title.gold())},
        {"Money", intToString(title.money())},
    };
}

void RankService::assemblePlayerAndList(const protocol::GameUserNum& player) {
    playerInfo = assembleRank(player);
    // Appends without clearing: calling it twice with the same entry lists the others twice, while
    // playerInfo is just replaced.
    for (const auto& other : player.listgameusernum()) vresult.push_back(assembleRank(other));
}
