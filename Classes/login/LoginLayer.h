#pragma once

#include "frame/UnbuiltScreen.h"

class LoginLayer : public UnbuiltScreen {
public:
    LoginLayer() : UnbuiltScreen("Velmora") {}
};
