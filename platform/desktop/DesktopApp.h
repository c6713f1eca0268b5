#pragma once

#include "platform/GameHost.h"

union SDL_Event;

/// The game in a window of a desktop computer: the mouse is a finger, the keyboard types, Escape is the phone's back
/// key, and minimising sends the game to the background.
class DesktopApp : public GameHost {
public:
    explicit DesktopApp(Application& application);

    /// Hands what the player did since the last frame to the game. For who steps the director himself.
    void handleEvents();
    /// Until the game ends, or for a number of frames.
    void run(int frames = -1);

    /// The whole program, with `assets` beside it: `--frames N` ends it after as many frames, `--picture FILE` saves
    /// what it then shows, `--size 800x600` sets the window, and `--folder DIR` keeps the player's files there instead
    /// of in the user's own folder. Gives what `main` returns.
    int runProgram(int argc, char** argv);

    /// Ends the process without waiting for workers, after a look for leaks in builds that can see them.
    [[noreturn]] static void leave(int code);

private:
    void handle(const SDL_Event& event);
    void moveMouse(const SDL_Event& event);
    void pressKey(int key);
};
