#pragma once

#include "frame/network/ServiceBase.h"

/// The best players of the server, and the ladder of exploit titles.
class RankService : public NetworkService<RankService> {
public:
    /// The last ranking, first place first, and the player's own entry in it: "userName", "rank", "arenaPoint",
    /// "arenaTitle", "exploitPoint", "exploitTitle", "cardID", "power", "guild".
    static FieldMapList vresult;
    static FieldMap playerInfo;
    /// The titles from the lowest up and the player's own one: "titleName", "Values", "Ranks", "Gold", "Money".
    static FieldMapList m_ranktitle;
    static FieldMap m_ranklist;

    /// By exploit (1), fighting power (2) or arena (3).
    bool getTotalRankByType(int type);
    bool getRankList();

    static FieldMap assembleRank(const protocol::GameUserNum& player);
    static FieldMap assemRankList(const protocol::UserTitle& title);
    /// Takes over an entry that holds others: it is the player's own, and they come after the rows that are here.
    static void assemblePlayerAndList(const protocol::GameUserNum& player);
};
