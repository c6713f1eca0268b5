/*
 * Drives DesktopApp with made-up SDL events and compares what the game hears, written down as
 * text. A Listening application puts a Listener on the stage, events go into SDL's queue,
 * handleEvents passes them on, and the Listener adds each call to the shared string heard. Further
 * tests cover black bars, a real X server and a machine where nothing can be drawn. The
 * environment variables choose SDL's drivers and have to be set before open or runProgram.
 */
#include "platform/desktop/DesktopApp.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "engine/text/Keyboard.h"

namespace {

// One word or group per call, each with a space after it, so a single comparison covers what
// arrived as well as its order.
std::string heard;

/// Writes down all that reaches it.
class Listener : public Layer, public KeyboardReader {
public:
    Listener() {
        registerTouch(0, true);
        takeBackKey();
    }
    bool onTouchBegan(Touch* touch) override { return note("down", touch); }
    void onTouchMoved(Touch* touch) override { note("move", touch); }
    void onTouchEnded(Touch* touch) override { note("up", touch); }
    void onBackKey() override { heard += "back "; }
    void onTyped(const std::string& text) override { heard += "'" + text + "' "; }
    void onBackspace() override { heard += "backspace "; }

private:
    // The result true matters for onTouchBegan, which claims the touch with it so that moves and
    // the end are delivered too. Coordinates are cut to whole numbers.
    static bool note(const char* what, Touch* touch) {
        Point place = touch->getLocation();
        heard += std::string(what) + " " + std::to_string(int(place.x)) + "," + std::to_string(int(place.y)) + " ";
        return true;
    }
};

class Listening : public Application {
public:
    // The application keeps its own reference, so that tests can open and close the keyboard
    // through the listener. It has to be given up before the app is closed.
    void onLaunch() override {
        Ref<Scene> scene = Scene::create();
        listener = make<Listener>();
        scene->addChild(listener);
        Director::get().replaceScene(scene);
    }
    void onBackground() override { heard += "background "; }
    void onForeground() override { heard += "foreground "; }

    Ref<Listener> listener;
};

class DesktopAppTest : public testing::Test {
protected:
    // The design size is twice the 568 by 320 window the tests open, so one window pixel is two
    // units in the game.
    DesktopAppTest() {
        heard.clear();
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Director::get().setDesignSize({1136, 640});
    }

    // SDL copies a pushed event into its queue, so the local one may go out of scope. The same
    // holds for the helpers below.
    static void pressButton(Uint32 type, int button, int x, int y) {
        SDL_Event event{};
        event.type = type;
        event.button.button = Uint8(button);
        event.button.x = x;
        event.button.y = y;
        SDL_PushEvent(&event);
    }
    static void moveTo(int x, int y) {
        SDL_Event event{};
        event.type = SDL_MOUSEMOTION;
        event.motion.x = x;
        event.motion.y = y;
        SDL_PushEvent(&event);
    }
    static void pressKey(int key) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = key;
        SDL_PushEvent(&event);
    }
    static void changeWindow(int how) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = Uint8(how);
        SDL_PushEvent(&event);
    }

    Listening application;
    DesktopApp app{application};
};

TEST_F(DesktopAppTest, HandsOnWhatThePlayerDoes) {
    ASSERT_TRUE(app.open(568, 320));
    // Takes what opening the window has put into the queue, so that the first comparison sees the
    // test's own events.
    app.handleEvents();
    // Handles what is queued, compares everything heard since the last time and starts over with
    // an empty record.
    auto expect = [&](const std::string& what) {
        app.handleEvents();
        EXPECT_EQ(heard, what);
        heard.clear();
    };

    // A mouse that moves with no button held is not a touch, and neither is the right button.
    moveTo(5, 5);
    pressButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 10, 20);
    expect("");
    pressButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 10, 20);
    moveTo(20, 20);
    pressButton(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 30, 20);
    moveTo(40, 40);
    // Window y runs downwards and game y upwards: 10,20 becomes 2 * 10 = 20 and 640 - 2 * 20 =
    // 600. The move to 40,40 comes after the release and is not heard.
    expect("down 20,600 move 40,600 up 60,600 ");

    pressKey(SDLK_ESCAPE);
    // Backspace has nobody to go to while the keyboard is closed. Once it is open, the same key is
    // heard.
    pressKey(SDLK_BACKSPACE);
    expect("back ");
    application.listener->openKeyboard();
    SDL_Event typed{};
    typed.type = SDL_TEXTINPUT;
    // One SDL event may carry several characters. They arrive one by one, split between characters
    // and not between the bytes of the first.
    SDL_strlcpy(typed.text.text, "维a", sizeof typed.text.text);
    SDL_PushEvent(&typed);
    pressKey(SDLK_BACKSPACE);
    pressKey(SDLK_RETURN);
    expect("'维' 'a' backspace '\n' ");
    EXPECT_TRUE(SDL_IsTextInputActive());
    application.listener->closeKeyboard();
    expect("");
    EXPECT_FALSE(SDL_IsTextInputActive());

    // A window that was not minimized cannot come back, so this says nothing. Of the two minimize
    // events below just the first counts, which keeps background and foreground in pairs.
    changeWindow(SDL_WINDOWEVENT_RESTORED);
    expect("");
    changeWindow(SDL_WINDOWEVENT_MINIMIZED);
    changeWindow(SDL_WINDOWEVENT_MINIMIZED);
    changeWindow(SDL_WINDOWEVENT_RESTORED);
    expect("background foreground ");

    // With a number, run returns by itself and the game is still going; without one it goes on
    // until the quit event ends the Director.
    app.run(3);
    EXPECT_FALSE(Director::get().isEnding());
    SDL_Event quit{};
    quit.type = SDL_QUIT;
    SDL_PushEvent(&quit);
    app.run();
    EXPECT_TRUE(Director::get().isEnding());
    // The fixture's application outlives this call, so its reference would otherwise keep the
    // listener beyond the closing of the app.
    application.listener = nullptr;
    app.close();
}

TEST_F(DesktopAppTest, HearsNothingOfAFingerThatLandsInABlackBar) {
    ASSERT_TRUE(app.open(568, 320));
    app.handleEvents();
    // At 768 by 320 the picture stays 568 wide with 100 pixels of bar on either side; at 568 by
    // 520 the bars of 100 lie above and below. A touch landing at x 110 is therefore (110 - 100) *
    // 2 = 20, and dragged on to 90 it is -20. Where the touch lands decides: from a bar nothing is
    // heard even when the finger moves into the game, while one begun in the game is followed out
    // of it.
    const struct {
        const char* shape;
        int width, height;
        Point landing, goal;
        std::string what;
    } cases[] = {
        {"wide, left", 768, 320, {90, 160}, {200, 160}, ""},
        {"wide, right", 768, 320, {678, 160}, {200, 160}, ""},
        {"wide, out of the game", 768, 320, {110, 160}, {90, 160}, "down 20,320 move -20,320 up -20,320 "},
        {"high, above", 568, 520, {200, 90}, {200, 200}, ""},
        {"high, below", 568, 520, {200, 430}, {200, 200}, ""},
        {"high, in the corner", 568, 520, {0, 100}, {0, 100}, "down 0,640 move 0,640 up 0,640 "},
    };
    for (const auto& [shape, width, height, landing, goal, what] : cases) {
        // Tells the drawing side the new size directly, without a window event.
        screen::resize(width, height);
        pressButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, int(landing.x), int(landing.y));
        moveTo(int(goal.x), int(goal.y));
        pressButton(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, int(goal.x), int(goal.y));
        app.handleEvents();
        // Empties the record even when the comparison fails, so one bad case does not spoil the
        // next.
        EXPECT_EQ(std::exchange(heard, ""), what) << shape;
    }
    application.listener = nullptr;
    app.close();
}

TEST_F(DesktopAppTest, OpensItsWindowAsTheOnlyGuestOfAScreen) {
    // A bare X server starts anew whenever its last guest leaves. This one ends, so the game must come once and stay.
    FILE* server = popen("exec timeout 60 Xvfb -displayfd 1 -terminate 2>/dev/null", "r");
    int display = -1;
    ASSERT_EQ(std::fscanf(server, "%d", &display), 1);
    setenv("DISPLAY", (":" + std::to_string(display)).c_str(), 1);
    // The fixture has asked for the offscreen driver, which would not connect to the server at
    // all.
    unsetenv("SDL_VIDEODRIVER");

    // Notes which driver SDL took and ends the game at once, so runProgram returns without a quit
    // event.
    class Glance : public Listening {
        void onLaunch() override {
            heard = SDL_GetCurrentVideoDriver();
            Director::get().end();
        }
    } glance;
    // argv must point to writable characters, which the strings provide and literals would not.
    std::string arguments[] = {"velmora", "--folder", testing::TempDir()};
    char* argv[] = {arguments[0].data(), arguments[1].data(), arguments[2].data()};
    EXPECT_EQ(DesktopApp(glance).runProgram(3, argv), 0);
    EXPECT_EQ(heard, "x11");
    // Waits until the server is gone. DISPLAY then names a screen that no longer exists, and open
    // must report that.
    pclose(server);

    EXPECT_FALSE(app.open()) << "nobody would see it";
}

TEST_F(DesktopAppTest, SaysThatNothingCanBeDrawn) {
    std::vector<std::string> lines;
    setLogOutput([&](const std::string& line) { lines.push_back(line); });
    setenv("SDL_VIDEODRIVER", "no such driver", 1);
    EXPECT_FALSE(app.open());
    // One line for the whole failure, not one for each step that could not be taken.
    EXPECT_EQ(lines.size(), 1u);
    EXPECT_FALSE(Director::get().getRunningScene()) << "the game never starts";
    // The output holds a reference to the local lines, so it must be taken back before they go.
    setLogOutput(nullptr);
}

}  // namespace
