#pragma once

#include "frame/UnbuiltScreen.h"

class CompositeLayer : public UnbuiltScreen {
public:
    CompositeLayer() : UnbuiltScreen("System") {}
};
