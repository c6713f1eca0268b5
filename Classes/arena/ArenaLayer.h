#pragma once

#include "frame/UnbuiltScreen.h"

class ArenaLayer : public UnbuiltScreen {
public:
    ArenaLayer() : UnbuiltScreen("Arena") {}
};
