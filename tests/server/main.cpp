#include <csignal>
#include <cstdio>

#include "server/GameServer.h"

/// Serves the game on this machine until it is stopped: game-server [ADDRESS]
int main(int count, char** arguments) {
    sigset_t stop;
    sigemptyset(&stop);
    sigaddset(&stop, SIGINT);
    sigaddset(&stop, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &stop, nullptr);

    GameServer server(count > 1 ? arguments[1] : "127.0.0.1");
    std::printf("game server on %s\n", server.getAddress().c_str());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&stop, &signal);
}
