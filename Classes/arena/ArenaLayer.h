#pragma once

#include "frame/screens/UnbuiltScreen.h"
#include "frame/session/FieldMap.h"

class ArenaLayer : public UnbuiltScreen {
public:
    ArenaLayer() : UnbuiltScreen("Arena") {}

    FieldMap fightInfo;  ///< "arena_time", "status" and "exploit_rank" of the last battle
    FieldMapList opponentList;

    void reviewVmapView(const FieldMapList&) {}
    void reviewColdTime(int) {}
    /// After a battle.
    void reviewInfo(bool) {}
};
