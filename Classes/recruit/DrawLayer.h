#pragma once

#include "frame/UnbuiltScreen.h"

class DrawLayer : public UnbuiltScreen {
public:
    DrawLayer() : UnbuiltScreen("Recruitment") {}
};
