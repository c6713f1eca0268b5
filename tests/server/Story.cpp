// The demon tower, which the player has not entered yet.

#include "server/GameServer.h"

static const Command commands[] = {
    {24, 2000, [](World&, const Request&, Response&) {}},
};
