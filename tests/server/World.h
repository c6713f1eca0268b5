#pragma once

#include "protocol/message.pb.h"

/// All that the game server remembers: one player and what is around him. Each subsystem adds what its commands need,
/// mostly the very messages that they answer with.
struct World {
    protocol::GameUser player;

    World();
};
