// The tour through the whole game: tour DIR leaves a picture of every stop in DIR.

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>

#include "platform/desktop/DesktopApp.h"
#include "tour/Tour.h"

namespace {

int play(const std::string& folder) {
    std::filesystem::create_directories(folder);
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    Game game;
    DesktopApp app(game.application);
    Tour tour(game, folder);
    if (!app.open()) return 1;

    std::string end;
    try {
        tourLogin(tour);
        tourCardPicker(tour);
        tourFrame(tour);
        tourCards(tour);
        tourAccount(tour);
        tourRanks(tour);
        tourHome(tour);
        tourChatMail(tour);
        tourFight(tour);
    } catch (const std::exception& problem) {
        end = problem.what();
        tour.expectError();
        tour.stop("broken-off");
    }
    for (const std::string& fault : tour.getFaults()) std::printf("fault: %s\n", fault.c_str());
    if (!end.empty()) std::printf("broken off: %s\n", end.c_str());
    app.close();
    return tour.getFaults().empty() && end.empty() ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fprintf(stderr, "usage: %s DIR\n", argv[0]);
        return 2;
    }
    DesktopApp::leave(play(argv[1]));
}
