#pragma once

#include "frame/UnbuiltScreen.h"

class StoryLayer : public UnbuiltScreen {
public:
    StoryLayer() : UnbuiltScreen("Stories") {}
};
