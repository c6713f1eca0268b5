/*
 * Gives a new world its player's starting values and answers 9, 922 with the player's current
 * move.
 */
#include "server/GameServer.h"

World::World() {
    player.set_userid("1001");
    player.set_username("Velma");
    player.set_move(40);
    player.set_gamegold(25400);
    player.set_gamemoney(560);
}

static const Command commands[] = {
    {9, 922, [](World& world, const Request&, Response& reply) { reply.set_move(world.player.move()); }},
};
