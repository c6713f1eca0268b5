/*
 * Drives the game from an SDL window. `runProgram` reads the options, sets the folders and opens
 * the game; `run` then alternates between handing over the waiting events and running a frame,
 * until the director ends or the frames are used up. Mouse positions and window sizes arrive in
 * window units and are turned into pixels before GameHost or the screen gets them. Typed text
 * comes as SDL composes it, while keys such as Escape and Backspace are handled by their code.
 */
#include "platform/desktop/DesktopApp.h"

#include <SDL.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "engine/base/Files.h"
#include "engine/draw/Screen.h"
#include "engine/stage/Director.h"
#include "engine/text/Keyboard.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace {

/// How many pixels a step of the mouse is, on screens finer than the window system counts.
float pixelsPerUnit(SDL_Window* window) {
    int units = 0;
    int pixels = 0;
    SDL_GetWindowSize(window, &units, nullptr);
    SDL_GetWindowSizeInPixels(window, &pixels, nullptr);
    // A window of 1136 units on 2272 pixels gives 2; a width of 0 falls back to 1 instead of being
    // divided by.
    return units > 0 ? float(pixels) / units : 1;
}

/// Where the program lies.
std::string findOwnFolder() {
    char* path = SDL_GetBasePath();
    // SDL's path ends with a separator, so "assets" can be appended directly. The buffer is the
    // caller's to free, and freeing null does nothing.
    std::string folder = path ? path : "./";
    SDL_free(path);
    return folder;
}

}  // namespace

DesktopApp::DesktopApp(Application& application) : GameHost(application) {
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
}

void DesktopApp::handleEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) handle(event);
    // Comes after all events, since one of them may have opened or closed the game's keyboard.
    // Comparing first means that SDL is told only of changes.
    if (keyboard::isOpen() != bool(SDL_IsTextInputActive())) {
        if (keyboard::isOpen())
            SDL_StartTextInput();
        else
            SDL_StopTextInput();
    }
}

void DesktopApp::handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            Director::get().end();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                float pixels = pixelsPerUnit(SDL_GetWindowFromID(event.window.windowID));
                screen::resize(int(event.window.data1 * pixels), int(event.window.data2 * pixels));
            } else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
                goToBackground();
            } else if (event.window.event == SDL_WINDOWEVENT_RESTORED) {
                comeBack();
            }
            break;
        case SDL_RENDER_TARGETS_RESET:
        case SDL_RENDER_DEVICE_RESET:
            // After these events textures may have lost their pixels.
            screen::restore();
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONUP:
            moveMouse(event);
            break;
        case SDL_TEXTINPUT:
            keyboard::type(event.text.text);
            break;
        case SDL_KEYDOWN:
            pressKey(event.key.keysym.sym);
            break;
    }
}

void DesktopApp::moveMouse(const SDL_Event& event) {
    bool moves = event.type == SDL_MOUSEMOTION;
    if (!moves && event.button.button != SDL_BUTTON_LEFT) return;
    // Motion and button events keep windowID in the same place, so this reads the right one for
    // both.
    float pixels = pixelsPerUnit(SDL_GetWindowFromID(event.button.windowID));
    int x = moves ? event.motion.x : event.button.x;
    int y = moves ? event.motion.y : event.button.y;
    const Point pixel(x * pixels, y * pixels);
    // fingerMoved ignores a finger that is not down, so moving the mouse without its button does
    // nothing.
    if (moves)
        fingerMoved(0, pixel);
    else if (event.type == SDL_MOUSEBUTTONDOWN)
        fingerDown(0, pixel);
    else
        fingerUp(0, pixel);
}

void DesktopApp::pressKey(int key) {
    if (key == SDLK_ESCAPE || key == SDLK_AC_BACK)
        Director::get().pressBack();
    else if (key == SDLK_RETURN || key == SDLK_KP_ENTER)
        keyboard::type("\n");
    else if (key == SDLK_BACKSPACE)
        keyboard::backspace();
}

void DesktopApp::run(int frames) {
    // Counting up from 0 does not meet -1, so only the game's end stops that run; 3 gives frames
    // 0, 1 and 2.
    for (int frame = 0; frame != frames && !Director::get().isEnding(); ++frame) {
        handleEvents();
        Director::get().runFrame();
    }
}

int DesktopApp::runProgram(int argc, char** argv) {
    int frames = -1;
    int width = 1136;
    int height = 640;
    const char* picture = nullptr;
    const char* ownFolder = nullptr;
    for (int i = 1; i < argc; i += 2) {
        // Options come in pairs. A missing value becomes "", which each option rejects: atoi gives
        // 0, the first character is zero, and sscanf fills fewer than two numbers.
        const char* value = i + 1 < argc ? argv[i + 1] : "";
        bool known = false;
        if (!std::strcmp(argv[i], "--frames")) known = (frames = std::atoi(value)) > 0;
        if (!std::strcmp(argv[i], "--picture")) known = *(picture = value);
        if (!std::strcmp(argv[i], "--folder")) known = *(ownFolder = value);
        if (!std::strcmp(argv[i], "--size")) known = std::sscanf(value, "%dx%d", &width, &height) == 2;
        if (!known) {
            std::fprintf(stderr, "usage: %s [--frames N] [--picture FILE.png] [--size WIDTHxHEIGHT] [--folder DIR]\n",
                         argv[0]);
            return 2;
        }
    }
    // Both folders are set before open, which already launches the game.
    files::setAssetFolder(findOwnFolder() + "assets");
    files::setWritableFolder(ownFolder ? ownFolder : files::findDeviceFolder("Velmora"));
    if (!open(width, height)) return 1;
    run(frames);
    // Taken before close, while the screen still exists.
    bool done = !picture || screen::savePicture(picture);
    close();
    return done ? 0 : 1;
}

void DesktopApp::leave(int code) {
    // _Exit skips the flushing and the leak check of a normal exit, so both are done here by hand.
    // A leak turns code 0 into 1, and a code that already tells of a failure stays.
    std::fflush(nullptr);
#ifdef __SANITIZE_ADDRESS__
    if (__lsan_do_recoverable_leak_check()) code = code ? code : 1;
#endif
    std::_Exit(code);
}
