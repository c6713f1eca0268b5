#pragma once

#include "frame/UnbuiltScreen.h"

class TrainLayer : public UnbuiltScreen {
public:
    TrainLayer() : UnbuiltScreen("Card training") {}
};
