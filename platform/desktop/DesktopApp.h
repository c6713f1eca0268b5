#pragma once

#include "engine/stage/Application.h"
#include "engine/stage/Touch.h"

union SDL_Event;

/// The game in a window of a desktop computer: the mouse is a finger, the keyboard types, Escape is the phone's back
/// key, and minimising sends the game to the background.
class DesktopApp {
public:
    explicit DesktopApp(Application& application) : application(application) {}

    /// Opens window and sound and launches the game; false, and a log line, when there is no way to draw.
    bool open(int width = 1136, int height = 640);
    void close();
    /// Hands what the player did since the last frame to the game. For who steps the director himself.
    void handleEvents();
    /// Until the game ends, or for a number of frames.
    void run(int frames = -1);

    /// The whole program, with `assets` beside it: `--frames N` ends it after as many frames, `--picture FILE` saves
    /// what it then shows, and
    /// `--size 800x600` sets the window. Gives what `main` returns.
    int runProgram(int argc, char** argv);

    /// Ends the process without waiting for workers, after a look for leaks in builds that can see them.
    [[noreturn]] static void leave(int code);

private:
    void handle(const SDL_Event& event);
    void moveMouse(const SDL_Event& event);
    void pressKey(int key);

    Application& application;
    Ref<Touch> touch;
    bool inBackground = false;
};
