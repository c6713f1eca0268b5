#pragma once

#include <string>
#include <utility>

#include "frame/screens/BasicPopLayer.h"

/// A backdrop with an arrow that swings over it, for the zone that its owner names. No screen opens it so far.
class FightingZone : public BasicPopLayer {
public:
    /// To be put on a parent, like a layer made with `new`.
    static FightingZone* create() { return new FightingZone; }

    const std::string& getzoneID() const { return zoneID; }
    void setzoneID(std::string id) { zoneID = std::move(id); }

    void onEnter() override;

private:
    void addDemon();
    void menuCallback();

    std::string zoneID;
};
