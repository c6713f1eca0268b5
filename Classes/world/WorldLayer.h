#pragma once

#include "frame/UnbuiltScreen.h"

class WorldLayer : public UnbuiltScreen {
public:
    WorldLayer() : UnbuiltScreen("World map") {}
};
