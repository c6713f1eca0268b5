#pragma once

#include <map>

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

    bool bControl = true;
};
