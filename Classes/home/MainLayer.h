#pragma once

#include "frame/UnbuiltScreen.h"

class MainLayer : public UnbuiltScreen {
public:
    MainLayer() : UnbuiltScreen("Home town") {}
};
