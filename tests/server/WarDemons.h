#pragma once

#include "server/GameServer.h"

/// Pays the player his share of a demon that he has helped to beat; once.
void payHelper(World& world, const Request& request, Response& reply);
