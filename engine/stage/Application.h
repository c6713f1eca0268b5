#pragma once

/// The game as the phone sees it. The program that starts the game makes the one application object and launches it;
/// the phone then tells it when it goes to the background and comes back.
class Application {
public:
    virtual ~Application() = default;

    virtual void onLaunch() = 0;
    virtual void onBackground() = 0;
    virtual void onForeground() = 0;
};
