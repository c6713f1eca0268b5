// What the player does with their account: another name, and gift codes.

#include "server/GameServer.h"
#include "server/Prizes.h"
#include "server/Resources.h"

/// False when it has given its gift before.
static bool useCode(World& world, const std::string& code, Response& reply) {
    const bool isNew = world.usedCodes.insert(code).second;
    if (!isNew) refuse(reply, TakenAlready);
    return isNew;
}

static const Command commands[] = {
    {9, 937,
     [](World& world, const Request& request, Response& reply) {
         world.player.set_username(request.gameuser().username());
         world.player.set_gamemoney(world.player.gamemoney() - 200);
         tellResources(world.player, reply);
     }},
    {9, 932,
     [](World& world, const Request& request, Response& reply) {
         if (request.gifttype() == 2) return giveTaskGift(world, reply);
         if (!useCode(world, request.giftcode(), reply)) return;
         const Prize gift{.gold = 1000, .money = 20};
         gift.wrap(*reply.mutable_gift());
         givePrize(world, gift, reply);
     }},
    // A new code in three steps: the login server knows it, the game server gives, the login server ends it.
    {9, 938, [](World&, const Request& request, Response& reply) { reply.set_token("gift-" + request.giftcode()); }},
    {9, 940,
     [](World& world, const Request& request, Response& reply) {
         if (!useCode(world, request.token(), reply)) return;
         const Prize gift{.money = 50, .knight = 100};
         gift.wrap(*reply.mutable_gifts());
         givePrize(world, gift, reply);
     }},
    {9, 939, [](World&, const Request&, Response&) {}},
};
