#pragma once

#include "frame/ServiceBase.h"

/// Keeps the player's move points fresh.
class RoutineService : public NetworkService<RoutineService> {
public:
    bool getMove();
};
