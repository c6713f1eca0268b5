#pragma once

#include <vector>

#include "protocol/message.pb.h"

/// All that the game server remembers: one player and what is around him. Each subsystem adds what its commands need,
/// mostly the very messages that they answer with.
struct World {
    protocol::GameUser player;

    // Home.cpp
    std::vector<protocol::EventUserReward> rewards = makeRewards();
    std::vector<protocol::Notice> news = makeNews();  ///< not told yet

    World();

    static std::vector<protocol::EventUserReward> makeRewards();
    static std::vector<protocol::Notice> makeNews();
};
