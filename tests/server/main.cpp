#include <csignal>
#include <cstdio>
#include <exception>
#include <string>

#include "server/GameServer.h"

/// Serves the game on this machine until it is stopped: game-server [--new] [ADDRESS]
/// With --new the player has no character yet.
int main(int count, char** arguments) try {
    sigset_t stop;
    sigemptyset(&stop);
    sigaddset(&stop, SIGINT);
    sigaddset(&stop, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &stop, nullptr);

    const bool isNew = count > 1 && std::string(arguments[1]) == "--new";
    GameServer server(count > 1 + isNew ? arguments[1 + isNew] : "127.0.0.1");
    server.visit([=](World& world) { isNew ? world.beginWithoutCharacter() : world.beginDay(); });
    std::printf("game server on %s\n", server.getAddress().c_str());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&stop, &signal);
} catch (const std::exception& problem) {
    std::fprintf(stderr, "The game server cannot listen on port 8090: %s\n", problem.what());
    return 1;
}
