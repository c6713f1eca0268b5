#pragma once

#include "frame/UnbuiltScreen.h"

class RegisterLayer : public UnbuiltScreen {
public:
    RegisterLayer() : UnbuiltScreen("Registration") {}
};
