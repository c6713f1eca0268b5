#pragma once

#include "frame/network/ServiceBase.h"
#include "frame/network/UtilThread.h"
#include "frame/session/BaseInfo.h"

/// Keeps the game's knowledge of its player fresh: his move, which grows with time on the server, when he comes back to
/// the game and every ten minutes from the login on; and what he owns. While nobody is signed in it asks for nothing.
class RoutineService : public NetworkService<RoutineService>, public BaseService {
public:
    bool getMove();
    /// One of the player's belongings but his values, where a lost answer or a night may have changed it.
    bool learn(Belonging belonging);
    /// For a player who is signed in anew without the title: all that only the title asks for.
    static void learnAll();

    /// The first login starts the ten minutes, in a thread that lasts as long as the game. 0, or the system's reason.
    int intervalMoveStart();
    /// One such round, which tells nobody how it ends.
    void run() override;
};
