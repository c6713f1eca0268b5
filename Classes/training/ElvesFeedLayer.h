#pragma once

#include "frame/UnbuiltPopup.h"

/// Feeds the elf.
class ElvesFeedLayer : public UnbuiltPopup {
public:
    ElvesFeedLayer(bool, int touchPriority, int) : UnbuiltPopup("Feed the elf", touchPriority) {}
};
