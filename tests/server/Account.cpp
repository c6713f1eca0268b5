// What the player does with their account: another name, and gift codes.

#include "server/GameServer.h"

static void give(World& world, Response& reply, int gold, int money) {
    protocol::GameUser& player = world.player;
    player.set_gamegold(player.gamegold() + gold);
    player.set_gamemoney(player.gamemoney() + money);
    reply.mutable_userdata()->set_gold(player.gamegold());
    reply.mutable_userdata()->set_money(player.gamemoney());
}

static const Command commands[] = {
    {9, 937,
     [](World& world, const Request& request, Response& reply) {
         world.player.set_username(request.gameuser().username());
         give(world, reply, 0, -200);
     }},
    {9, 932,
     [](World& world, const Request& request, Response& reply) {
         if (request.gifttype() == 2) return giveTaskGift(world, reply);
         reply.mutable_gift()->set_gold(1000);
         reply.mutable_gift()->set_money(20);
         give(world, reply, 1000, 20);
     }},
    // A new code in three steps: the login server knows it, the game server gives, the login server ends it.
    {9, 938, [](World&, const Request& request, Response& reply) { reply.set_token("gift-" + request.giftcode()); }},
    {9, 940,
     [](World& world, const Request&, Response& reply) {
         reply.mutable_gifts()->set_money(50);
         reply.mutable_gifts()->set_knight(2);
         give(world, reply, 0, 50);
     }},
    {9, 939, [](World&, const Request&, Response&) {}},
};
