#pragma once

#include "frame/UnbuiltPopup.h"

/// The wheel of fortune.
class LuckdrawLayer : public UnbuiltPopup {
public:
    explicit LuckdrawLayer(int touchPriority) : UnbuiltPopup("Lucky draw", touchPriority) {}
};
