#pragma once

#include "frame/UnbuiltPopup.h"

/// The masters who test the player's card group.
class HeroTrial : public UnbuiltPopup {
public:
    explicit HeroTrial(int touchPriority) : UnbuiltPopup("Hero trials", touchPriority) {}
};
