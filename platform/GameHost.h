#pragma once

#include <map>

#include "engine/stage/Application.h"
#include "engine/stage/Touch.h"

/// What every program that runs the game does for it, on a phone as on a desktop: it opens screen and sound, follows
/// the fingers, and tells the game once when it is hidden and once when it is shown again.
///
/// Places are pixels of the surface, from its upper left corner. All calls come from the thread that runs the frames.
class GameHost {
public:
    explicit GameHost(Application& application) : application(application) {}

    /// Opens screen and sound and launches the game; false, and a log line, when there is no way to draw.
    bool open(int width = 1136, int height = 640);
    /// For a surface that takes the place of the first.
    bool openScreen(int width, int height);
    void close();

    /// One that lands in a black bar does nothing: what a screen keeps beyond its edge lies there. One that has landed
    /// in the game may move out. A finger that lands while it is still down was interrupted unheard.
    void fingerDown(int id, Point pixel);
    // Nothing happens for a finger that is not down.
    void fingerMoved(int id, Point pixel);
    void fingerUp(int id, Point pixel);
    void fingerCancelled(int id);

    /// Nobody tells when the fingers that rest on a hidden game are lifted, so they are cancelled.
    void goToBackground();
    void comeBack();

private:
    /// Null when that finger is not down; it is not any more afterwards.
    Ref<Touch> takeFinger(int id);

    Application& application;
    std::map<int, Ref<Touch>> fingers;
    bool inBackground = false;
};
