#pragma once

#include "frame/screens/UnbuiltPopup.h"

class MainLayer;

/// The rewards that wait for the player.
class Reward : public UnbuiltPopup {
public:
    /// Hides what has this tag on the town once nothing waits any more.
    explicit Reward(int) : UnbuiltPopup("Rewards", -135) {}

    MainLayer* mainLayer = nullptr;
};
