#pragma once

#include "frame/network/ServiceBase.h"
#include "frame/network/UtilThread.h"

/// Keeps the player's move fresh, which grows with time on the server: when the player comes back to the game, and
/// every ten minutes from the login on. While nobody is signed in it asks for nothing.
class RoutineService : public NetworkService<RoutineService>, public BaseService {
public:
    bool getMove();

    /// The first login starts the ten minutes, in a thread that lasts as long as the game. 0, or the system's reason.
    int intervalMoveStart();
    /// One such round, which tells nobody how it ends.
    void run() override;
};
