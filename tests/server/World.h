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

    // Letters.cpp
    std::vector<protocol::Msg> chat = makeChat();  ///< not heard yet
    int freeLines = 12;                            ///< that the player may still say to all for nothing
    std::vector<protocol::Msg> inbox = makeInbox();

    World();

    static std::vector<protocol::EventUserReward> makeRewards();
    static std::vector<protocol::Notice> makeNews();
    static std::vector<protocol::Msg> makeChat();
    static std::vector<protocol::Msg> makeInbox();
};
