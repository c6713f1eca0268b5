#pragma once

#include "frame/network/ServiceBase.h"
#include "frame/network/UtilThread.h"

/// Keeps the game's knowledge of its player fresh: his move, which grows with time on the server, when he comes back to
/// the game and every ten minutes from the login on; and what he owns. While nobody is signed in it asks for nothing.
class RoutineService : public NetworkService<RoutineService>, public BaseService {
public:
    bool getMove();
    /// The player's cards, items and card groups, where an answer was lost that may have changed them. When anything
    /// else is asked meanwhile, they are still owed: a list tells nothing of what comes while it is on its way. Screens
    /// that show more than that ask anew.
    bool getBelongings();

    /// The first login starts the ten minutes, in a thread that lasts as long as the game. 0, or the system's reason.
    int intervalMoveStart();
    /// One such round, which tells nobody how it ends.
    void run() override;
};
