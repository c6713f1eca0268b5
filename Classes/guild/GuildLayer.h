#pragma once

#include "frame/UnbuiltScreen.h"

class GuildLayer : public UnbuiltScreen {
public:
    GuildLayer() : UnbuiltScreen("Guild") {}
};
