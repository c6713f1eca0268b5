// The tour through the whole game: tour DIR leaves a picture of every stop in DIR. Each leg of it is a game of its own,
// and as many are played at once as the machine has cores. tour DIR LEG ... plays only some, and tour --wide DIR plays
// on a screen of 20:9, with bars beside the game.

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <filesystem>
#include <string>
#include <thread>
#include <vector>

#include "engine/draw/Screen.h"
#include "platform/desktop/DesktopApp.h"
#include "tour/Tour.h"

namespace {

struct Leg {
    const char* name;
    void (*play)(Tour& tour);
    /// Begins in the first scene after the title instead of on the title.
    bool signedIn = true;
};

constexpr Leg Legs[] = {
    {"login", tourLogin, false},
    {"opening", tourOpening, false},
    {"lessons", tourLessons, false},
    {"map-lessons", tourMapLessons, false},
    {"help", tourHelp},
    {"frame", tourFrame},
    {"cards", tourCards},
    {"card-picker", tourCardPicker},
    {"card-groups", tourCardGroups},
    {"account", tourAccount},
    {"home", tourHome},
    {"events", tourEvents, false},
    {"tasks", tourTasks},
    {"world-map", tourWorldMap},
    {"guild", tourGuild},
    {"chat-mail", tourChatMail},
    {"ranks", tourRanks},
    {"story", tourStory},
    {"tower", tourTower},
    {"world-popups", tourWorldPopups},
    {"arena", tourArena},
    {"fight", tourFight},
    {"fight-end", tourFightEnd},
    {"shop", tourShop},
    {"training", tourTraining},
    {"recruit", tourRecruit},
};

int screenWidth = 1136;

int play(const Leg& leg, const std::string& folder) {
    Game game;
    DesktopApp app(game.application);
    Tour tour(game, folder + "/" + leg.name);
    if (!app.open(screenWidth, 640)) return 1;
    screen::drawOneFrameIn(30);

    std::string end;
    try {
        if (leg.signedIn) game.signIn();
        leg.play(tour);
    } catch (const std::exception& problem) {
        end = problem.what();
        tour.expectError();
        tour.stop("broken-off");
    }
    for (const std::string& fault : tour.getFaults()) std::printf("%s: fault: %s\n", leg.name, fault.c_str());
    if (!end.empty()) std::printf("%s: broken off: %s\n", leg.name, end.c_str());
    app.close();
    return tour.getFaults().empty() && end.empty() ? 0 : 1;
}

/// Plays the leg in a process of its own.
void start(const Leg& leg, const std::string& folder) {
    std::fflush(nullptr);
    if (fork() == 0) DesktopApp::leave(play(leg, folder));
}

/// Until one of the legs on the way has ended; tells whether it ended well.
bool finishOne() {
    int status = 0;
    return wait(&status) > 0 && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

bool playAll(const std::vector<const Leg*>& legs, const std::string& folder) {
    const size_t most = std::max(1u, std::thread::hardware_concurrency());
    bool good = true;
    size_t running = 0;
    for (const Leg* leg : legs) {
        if (running == most) {
            good &= finishOne();
            --running;
        }
        start(*leg, folder);
        ++running;
    }
    for (; running > 0; --running) good &= finishOne();
    return good;
}

}  // namespace

int main(int argc, char** argv) {
    if (argc > 1 && !std::strcmp(argv[1], "--wide")) {
        screenWidth = 1422;
        --argc;
        ++argv;
    }
    std::vector<const Leg*> legs;
    for (const Leg& leg : Legs) {
        bool chosen = argc == 2;
        for (int i = 2; i < argc; ++i) chosen |= !std::strcmp(argv[i], leg.name);
        if (chosen) legs.push_back(&leg);
    }
    if (legs.empty()) {
        std::fprintf(stderr, "usage: %s [--wide] DIR [LEG...]\nlegs:", argv[0]);
        for (const Leg& leg : Legs) std::fprintf(stderr, " %s", leg.name);
        std::fprintf(stderr, "\n");
        return 2;
    }
    std::filesystem::create_directories(argv[1]);
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    return playAll(legs, argv[1]) ? 0 : 1;
}
