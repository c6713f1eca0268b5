// Accounts and characters, from the list of servers to the game login, and what the game tells of its player.

#include <algorithm>
#include <utility>

#include "server/GameServer.h"
#include "server/Guilds.h"

protocol::User World::makeAccount() {
    protocol::User account;
    account.set_userid("1001");
    account.set_username("velma");
    account.set_inviteid("VELMA7");
    account.set_status(1);
    account.set_wizardcomplete(1);
    return account;
}

// The user id and invite id repeat those of makeAccount, so account and character agree. The
// ranking finds her own row by this user id.
protocol::GameUser World::makePlayer() {
    protocol::GameUser player;
    player.set_userid("1001");
    player.set_username("Velma");
    player.set_race("1");
    player.set_sex("1");
    player.set_level(12);
    player.set_currentexp(340);
    player.set_requiredexp(1200);
    player.set_viplevel(2);
    player.set_move(40);
    player.set_maxmove(60);
    player.set_reel(8);
    player.set_maxcard(120);
    player.set_maxcardgroup(2);
    player.set_gamegold(25400);
    player.set_gamemoney(560);
    player.set_cardexp(5200);
    player.set_recruitcardnormal(120);
    player.set_recruitcardknight(12);
    player.set_recruitcardking(3);
    player.set_recruitcardspecial(2);
    player.set_queenfragment(15);
    player.set_powerfragment(30);
    // enterGame writes a computed title over this one. Her 640 points are above the 500 of Squire
    // and short of the 2000 of Ranger, so both come out the same.
    player.set_exploittitle("Squire");
    player.set_exploitpoint(640);
    player.set_arenatitle("Duellist");
    player.set_arenapoint(310);
    player.set_arenausablepoint(310);
    player.set_arenabattletotal(41);
    player.set_arenabattlewin(26);
    player.set_rank(57);
    player.set_yesterdayrank(61);
    player.set_usergroupid("1");
    player.set_arenagroupid("2");
    player.set_guildid("3");
    player.set_guildname("Silver Harbour");
    player.set_inviteid("VELMA7");
    player.set_signstate(1);
    player.set_firstpay(1);
    return player;
}

std::vector<protocol::Server> World::makeServers() {
    // No address is set here, so the server list fills in world.address when it answers.
    protocol::Server server;
    server.set_serverid("1");
    server.set_name("Aldermoor");
    return {server};
}

std::vector<protocol::UserGuide> World::makeGuideSteps() {
    std::vector<protocol::UserGuide> steps(33);
    // Steps count from 1 while the index counts from 0, so the list runs from 1 to 33.
    for (size_t i = 0; i < steps.size(); ++i) {
        steps[i].set_wizardstep(static_cast<int>(i) + 1);
        steps[i].set_wizardcomplete(2);
    }
    return steps;
}

void World::goOn() {
    constexpr int Growth = 300, Day = 86400;
    const long long now = war.clock();
    // Zero means that no time was noted yet. The first call takes the present as its start, so
    // nothing grows and no day ends for the time before it.
    if (grownAt == 0) {
        grownAt = now;
        today = now / Day;
    }
    // grownAt moves by whole steps and leaves the rest for the next call: from 1000 to 1700 it
    // gives two points and stops at 1600. Steps pass at a full move too, so none are saved up, and
    // a move above the maximum is not cut down.
    for (; grownAt + Growth <= now; grownAt += Growth)
        if (player.move() < player.maxmove()) player.set_move(player.move() + 1);
    payForDeeds(*this);
    // The day ends and begins once here, however many days went by since the last call.
    if (now / Day <= today) return;
    today = now / Day;
    endDay();
    beginDay();
}

/// Those of the day begin anew with its first sign-in.
static void renewPurchases(World& world) {
    // The exchange lowers the flag as it reads it, so a second sign-in on the same day leaves the
    // purchases alone. The two card limits are carried over, and all other counts fall back to
    // their defaults.
    if (!std::exchange(world.purchasesAreOld, false)) return;
    protocol::ConsumptionNum lasting;
    lasting.set_max_card_group_num(world.purchases.max_card_group_num());
    lasting.set_max_card_num(world.purchases.max_card_num());
    world.purchases = lasting;
}

static void enterGame(World& world, Response& reply) {
    // The title has to be set before the player is copied into the reply below, or the game would
    // be told the old one.
    world.player.set_exploittitle(world.getExploitTitle());
    world.session = "session-of-" + world.account.userid();
    // With the counter every login gets a session of its own, such as "session-of-1001-1". Without
    // it the same account is given the same session again.
    if (world.endsOldSessions) world.session += "-" + std::to_string(++world.logins);
    reply.set_sid(world.session);
    *reply.mutable_user() = world.account;
    *reply.mutable_gameuser() = world.player;
    reply.set_buymoney(world.boughtMoney);
    reply.set_logineventid(world.events.getLoginEventId());
}

static const Command commands[] = {
    {1, 104,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::Server& server : world.servers) {
             *reply.add_usedserver() = server;
             // The address goes into the copy in the reply, so the world's own entry stays without
             // one and follows a later change of world.address.
             if (!server.has_address()) reply.mutable_usedserver()->rbegin()->set_address(world.address);
         }
         reply.add_usedversionupdate()->set_updateoption(world.updateOption);
     }},
    {1, 99,
     [](World& world, const Request&, Response& reply) {
         world.signInIsOld = false;
         reply.set_token("token-of-" + world.account.userid());
         reply.mutable_user()->set_username(world.account.username());
     }},
    {1, 100,
     [](World& world, const Request& request, Response& reply) {
         world.account.set_userid("1002");
         world.account.set_username(request.user().username());
         world.account.set_inviteid("GUEST2");
         // An empty player name is what marks an account without a character: the sign-in then
         // refuses with 105, until 900 creates one under the new user id.
         world.player.Clear();
         reply.set_token("token-of-1002");
     }},
    {1, 106, [](World& world, const Request&, Response& reply) { enterGame(world, reply); }},

    {9, 928,
     [](World& world, const Request&, Response& reply) {
         if (world.signInIsOld) return refuse(reply, 7);
         if (world.player.username().empty()) {
             *reply.mutable_user() = world.account;
             return refuse(reply, 105);
         }
         // knightWait counts from the last sign-in, so the time spent since then comes off before
         // signedInAt moves on. A wait of 86400 after 3600 seconds becomes 82800, and one that has
         // run out stays at 0.
         world.knightWait = std::max(0, world.knightWait - world.getSecondsSignedIn());
         world.signedInAt = world.war.clock();
         joinGuild(world);
         // Open orders are paid before enterGame copies the player and boughtMoney, so this reply
         // already tells the new balance and VIP level.
         world.creditOrders();
         enterGame(world, reply);
         renewPurchases(world);
         *reply.mutable_consumptionnum() = world.purchases;
         for (const protocol::UserGuide& step : world.guideSteps) *reply.add_useduserguide() = step;
         reply.set_severtime(static_cast<int>(world.war.clock() % 86400));  // of this day
         // The wait is kept in seconds and told in milliseconds, as drawKnight does too.
         reply.set_knighttime(world.knightWait * 1000);
     }},
    {9, 900,
     [](World& world, const Request& request, Response& reply) {
         if (request.gameuser().username().empty()) return refuse(reply, 1207);
         // The new character takes its user id from the account and replaces the whole player, so
         // enterGame has to come after it.
         world.createPlayer(request.gameuser().username(), request.gameuser().sex());
         enterGame(world, reply);
     }},
    {9, 901, [](World& world, const Request&, Response& reply) { *reply.mutable_gameuser() = world.player; }},
    {9, 105,
     [](World& world, const Request& request, Response&) {
         for (const protocol::UserGuide& step : request.useduserguide()) {
             // The known entry goes before the new one is added, so the list holds one entry for a
             // step. If a request names a step twice, the later one stays.
             std::erase_if(world.guideSteps,
                           [&](const auto& known) { return known.wizardstep() == step.wizardstep(); });
             world.guideSteps.push_back(step);
         }
     }},
    {9, 922, [](World& world, const Request&, Response& reply) { reply.set_move(world.player.move()); }},
    {9, 923, [](World&, const Request&, Response& reply) { reply.set_population(48210); }},
    {9, 930,
     [](World&, const Request&, Response& reply) {
         reply.mutable_notice()->set_content("Welcome to Aldermoor! The demons of the north wall are awake.");
     }},
};
