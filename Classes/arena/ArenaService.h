#pragma once

#include "frame/network/ServiceBase.h"

/// Opponents, fights and ranks of the arena.
class ArenaService : public NetworkService<ArenaService> {
public:
    inline static FieldMap result;  ///< "win_ratio" in percent
};
