#pragma once

#include "frame/ServiceBase.h"

/// What the server knows of the player's climb.
class DemontowerService : public NetworkService<DemontowerService> {
public:
    bool getMyTower();
    /// The player may enter a level of the tower now.
    static bool hasChallengeCount() { return false; }
};
