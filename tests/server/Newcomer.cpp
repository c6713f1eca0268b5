// A character of the first day, with all that the tutorial counts on, and nothing of Velma's.

#include <algorithm>
#include <string>
#include <utility>

#include "server/Cards.h"
#include "server/GameServer.h"
#include "server/Resources.h"

namespace {

constexpr int BeginnersReels = 30;

protocol::GameUser makeBeginner(const std::string& userId, const std::string& name, const std::string& sex) {
    protocol::GameUser player;
    player.set_userid(userId);
    player.set_username(name);
    player.set_race("1");
    player.set_sex(sex);
    player.set_level(1);
    player.set_requiredexp(30);
    player.set_move(60);
    player.set_maxmove(60);
    player.set_reel(BeginnersReels);
    player.set_maxcard(80);
    player.set_maxcardgroup(2);
    player.set_gamegold(5000);
    player.set_gamemoney(100);
    player.set_cardexp(12000);
    player.set_usergroupid("1");
    player.set_arenagroupid("1");
    return player;
}

/// No battle begins without a leader, and the first one comes before the lesson about groups. So Finn, who has no skill
/// for it, holds the place until the player gives it to Rowan, and then is the first whom the front row is offered.
void giveFirstCards(World& world) {
    world.cards.clear();
    world.groups = World::makeGroups({});
    const std::string standIn = addCard(world, "10910").id();
    const std::string archer = addCard(world, "10110").id();
    addCard(world, "15110");
    addCard(world, "10710");
    for (protocol::UserCardGroup& group : world.groups) {
        group.set_userid(world.player.userid());
        for (const auto& [ucardId, place] : {std::pair(standIn, 0), std::pair(archer, 2)}) {
            protocol::UserCard& card = *group.add_usedusercard();
            card.set_id(ucardId);
            card.set_position(place);
        }
    }
}

}  // namespace

void World::beginWithoutCharacter() {
    account.set_userid("3001");
    account.set_username("Robin");
    account.set_inviteid("ROBIN3");
    player.Clear();
}

void World::createPlayer(const std::string& name, const std::string& sex) {
    player = makeBeginner(account.userid(), name, sex);
    player.set_inviteid(account.inviteid());
    guideSteps.clear();
    giveFirstCards(*this);
    knightWait = 0;
    purchases.Clear();
    usedCodes.clear();

    items.clear();
    elf.Clear();
    boughtMoney = 0;
    rewards.clear();
    inbox.clear();
    std::erase_if(chat, [](const protocol::Msg& line) { return line.msgtype() > 3; });  // of her guild, and to her
    levelsBehind = 0;
    levelStars.clear();
    floorsBehind = 0;
    tasks.beginAnew();
    events.beginAnew();
    stampCalendar(*this);
    for (War::Theatre& theatre : war.theatres) theatre.yesterday = {};
}

/// Enough for each lesson in training by the time it comes up, and for the battles until the next level.
void World::welcomeLevel(Response& reply) {
    if (!isBeginner()) return;
    player.set_gamegold(player.gamegold() + 1000);
    player.set_cardexp(player.cardexp() + 4000);
    player.set_move(std::max(player.move(), player.maxmove()));
    player.set_reel(std::max(player.reel(), BeginnersReels));
    tellResources(player, reply);
}
