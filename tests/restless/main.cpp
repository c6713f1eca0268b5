// A player who cannot keep still: restless SEED STEPS honest|flaky|lying|slow|foreign [--tell]
//
// Plays with nothing drawn, against a server of that kind, and without a line for a moment now and then. The same seed
// plays the same game. It fails on a sanitizer's report, an exception, a frame without end, when the game shows
// something else than the server knows, asks the same over and over or says that an honest server does not answer, when
// the screen is covered for longer than the server is silent, and when the player cannot go on although the server has
// long been honest again. It then tells what happened last; with --tell it tells all, as it happens.

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <map>
#include <string>

#include "engine/base/Log.h"
#include "platform/desktop/DesktopApp.h"
#include "restless/Diary.h"
#include "restless/Player.h"
#include "restless/Watchdog.h"

/// What went wrong; empty when nothing did.
static std::string play(unsigned seed, int steps, Mode mode) {
    try {
        Player player(seed, mode);
        // Whoever is worried at the end plays on until he is free, or is found to be stuck.
        while (diary.step < steps || player.isWorried()) {
            ++diary.step;
            player.takeStep();
        }
        player.rest();
    } catch (const std::exception& problem) {
        return problem.what();
    }
    return "";
}

int main(int argc, char** argv) {
    const std::map<std::string, Mode> modes = {{"honest", Mode::Honest},
                                               {"flaky", Mode::Flaky},
                                               {"lying", Mode::Lying},
                                               {"slow", Mode::Slow},
                                               {"foreign", Mode::Foreign}};
    diary.tellsAll = argc == 5 && argv[4] == std::string("--tell");
    if (argc != 4 + diary.tellsAll || std::atoi(argv[2]) <= 0 || !modes.contains(argv[3])) {
        std::fprintf(stderr, "usage: %s SEED STEPS honest|flaky|lying|slow|foreign [--tell]\n", argv[0]);
        return 2;
    }
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    setLogOutput([](const std::string& line) { diary.note("log: " + line.substr(0, 200)); });
    google::protobuf::SetLogHandler(nullptr);  // it would complain of every broken text
    watchdog::start();

    const std::string failure = play(std::strtoul(argv[1], nullptr, 10), std::atoi(argv[2]), modes.at(argv[3]));
    watchdog::stop();
    diary.tell(failure);
    DesktopApp::leave(failure.empty() ? 0 : 1);
}
