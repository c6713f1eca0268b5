#pragma once

#include <vector>

#include "protocol/message.pb.h"

/// Who defends a floor of the demon tower, by their places, and what it brings to win there.
struct TowerRoundInfo {
    std::vector<protocol::StoryCard> storyCards;
    protocol::DemonTowerLevel level;
};
