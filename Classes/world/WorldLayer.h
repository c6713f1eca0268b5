#pragma once

#include <map>
#include <string>

#include "frame/screens/CallBack.h"
#include "frame/screens/UnbuiltScreen.h"
#include "frame/session/FieldMap.h"

class WorldLayer : public UnbuiltScreen, public CallBack {
public:
    WorldLayer() : UnbuiltScreen("World map") {}

    FieldMap enchantmentInfo;       ///< the theatre's boss
    std::map<int, FieldMap> zones;  ///< by "zone_num"
    int zonesReplyTime = 0;

    /// Whether the map itself moves and takes touches.
    void setBControl(bool control) { bControl = control; }
    void setBFiring(bool) {}
    void callBack(bool) override {}
    void resetTaskAlert() {}
    /// Leads the player on over the map, if a guide step is waiting.
    void guide(int /*touchPriority*/, int /*z*/) {}
    /// Asks for a theatre and shows it; status 0 is that one, 1 the next, 2 the one before.
    void ShowTheater(int /*theatre*/, int /*status*/) {}
    /// Asks for the boss and shows him.
    void bossData() {}
    /// A battle against a demon of the strength 1 to 3.
    void exactFight(std::string /*zoneId*/, int /*mode*/) {}
    /// The advisor's timer: he speaks, or falls silent.
    void DelayTimerDialog() {}

    bool bControl = true;
};
