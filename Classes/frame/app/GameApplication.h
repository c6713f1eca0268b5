#pragma once

#include "engine/stage/Application.h"

/// Starts the game and follows it through the phone's life: hidden, it stands still and is silent; shown again, it goes
/// on, and the current screen decides whether it needs fresh data.
class GameApplication : public Application {
public:
    ~GameApplication() override;

    void onLaunch() override;
    void onBackground() override;
    void onForeground() override;

private:
    void Login() { InnerLogin(); }
    void InnerLogin();
};
