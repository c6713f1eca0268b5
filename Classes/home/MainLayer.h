#pragma once

#include "frame/UnbuiltScreen.h"

/// The home town, from where the player goes everywhere.
class MainLayer : public UnbuiltScreen {
public:
    MainLayer() : UnbuiltScreen("Home town") {}

    void onEnter() override;

private:
    void openSystem();
};
