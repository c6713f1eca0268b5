#pragma once

#include "frame/UnbuiltScreen.h"

class DemontowerLayer : public UnbuiltScreen {
public:
    DemontowerLayer() : UnbuiltScreen("Demon tower") {}
};
