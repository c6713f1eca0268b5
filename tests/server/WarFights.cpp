// The fights of the war on the world map, the calls for help after a lost one and the chests after a won one.

#include <algorithm>
#include <utility>

#include "server/Battles.h"
#include "server/Catalogue.h"
#include "server/Prizes.h"

namespace {

// Runs the fights against demons and theatre bosses and turns their outcome into costs, rewards
// and replies. Roaming encounters and searches go through meetDemon, which checks the zone and the
// player's means, charges her and adds a demon; known demons go to fightDemon directly. The shared
// fight function gets a callback that sets up both sides and leaves its result in reply.battle(),
// so whatever depends on the outcome has to follow it. Progress is kept in world.war, and goOn has
// to run before zones or escape times are judged.
constexpr int NoMoney = 601;
constexpr int NoMove = 1202;
constexpr int ZoneClosed = 1302;
constexpr int DemonGone = 1303;
constexpr int NoChest = 1304;
constexpr int NoAssault = 1305;
constexpr int Reels = 5;  ///< as a reward's type
/// The game offers the first one at this price, whatever the server says.
constexpr int AssaultCost = 1;

/// The god skill is used up by it.
protocol::Hero leadToWar(World& world) {
    protocol::Hero side = leadOut(world, world.player.usergroupid());
    boost(world.events.heroes, side);
    // The exchange reads and clears the flag in one step, so the skill covers a single call: a
    // card with attack 200 goes out with 600, and the next side is led out unchanged.
    if (std::exchange(world.war.skillRuns, false))
        for (protocol::Hero_Card& card : *side.mutable_card()) card.set_atk(3 * card.atk());
    return side;
}

/// What all fights on the map tell besides: the war goes on.
void tellWar(const War& war, const Request& request, Response& reply) {
    *reply.mutable_enchantment() = war.theatres[war.lastTheatre].boss;
    for (const War::Theatre& theatre : war.theatres) *reply.add_usedzone() = theatre.zone;
    reply.set_fighttype(request.has_fighttype() ? request.fighttype() : protocol::FIGHT_TYPE_1);
    tellSkillAndCalls(war, reply);
}

/// The first attack on an enemy costs 1, each further one 2 more.
int getMoveCost(int attacks) {
    // The argument counts the attacks already made: 0 gives 1, 1 gives 2, 2 gives 4 and 3 gives 6.
    return std::max(1, 2 * attacks);
}

void takeMove(World& world, int cost, Response& reply) {
    // The stock stops at zero, so a fight may cost more than is left: 3 moves and a cost of 6 end
    // at 0.
    world.player.set_move(std::max(0, world.player.move() - cost));
    reply.mutable_userdata()->set_move(world.player.move());
}

/// The finder, the helpers, the best of them and whoever strikes last each get a share.
void promise(protocol::Demon& reward, int level) {
    reward.set_level(level);
    reward.set_exp(15 * level);
    reward.set_assaultcount(AssaultCost);
    reward.set_rewardgoldfind(150 * level);
    reward.set_rewardgoldhelp(60 * level);
    reward.set_rewardrecruithelp(level);
    reward.set_rewardrecruithelptype(Reels);
    reward.set_rewardgoldmaxcontribute(100 * level);
    reward.set_rewardgoldkill(200 * level);
    reward.set_rewardrecruitfind(1);
    reward.set_rewardrecruitfindtype(Reels);
    reward.set_rewardrecruitkill(level);
    reward.set_rewardrecruitkilltype(Reels);
}

/// Whoever was called stays so until the demon escapes.
void tellCall(const War& war, const War::Demon& demon, protocol::Demon& told) {
    const int left = std::max(0, demon.escapesAt - war.now);
    // When nobody was called, neither field is set.
    if (demon.fight.helptype() == War::WorldCalled) told.set_worldendtime(left);
    if (demon.fight.helptype() == War::GuildCalled) told.set_guildendtime(left);
}

/// Of what was promised the player gets the share for the last strike, the finder's if she has met the demon herself,
/// and the hero's if most of the damage was hers.
void rewardKill(World& world, War::Demon& demon, Response& reply) {
    // Needs a reply that promise has filled, and the demon's state from before this fight;
    // fightDemon therefore calls it after the one and before changing the other.
    const int level = demon.fight.level();
    War::Theatre& theatre = world.war.theatres[demon.fight.zonenum()];
    demon.killedByPlayer = true;
    reply.mutable_demon()->set_exploit(8 * level);
    ++theatre.kills;
    theatre.exploit += 8 * level;
    theatre.zone.set_leftcount(std::max(0, theatre.zone.leftcount() - 1));
    world.player.set_exploitpoint(world.player.exploitpoint() + 8 * level);
    world.events.points += 20 * level;

    const protocol::Demon& promised = reply.demon();
    Prize prize{.gold = promised.rewardgoldkill(), .reel = promised.rewardrecruitkill()};
    if (demon.finder.empty()) {
        prize.gold += promised.rewardgoldfind();
        prize.reel += promised.rewardrecruitfind();
    }
    // The stored damage lacks the last strike, so the health that was left is added to it. With
    // 1000 health, 300 dealt earlier and 250 left, 2 * 550 is above 1000 and the share is paid;
    // exactly half is not enough.
    if (2 * (demon.fight.damage() + demon.fight.residuehp()) > demon.fight.hp())
        prize.gold += promised.rewardgoldmaxcontribute();
    givePrize(world, prize, reply);
}

/// An assault is on one that was beaten before, and finds it whole again.
void fightDemon(World& world, const Request& request, Response& reply, War::Demon& demon) {
    protocol::ZoneFight& state = demon.fight;
    const bool isAssault = request.cmd() == protocol::CMD_1130;
    const bool over = fight(world, request, reply, [&] {
        Duel duel{leadToWar(world), makeHorde(state.level())};
        // makeHorde builds a fresh side, so an ordinary attack has to put back the health left by
        // earlier ones. An assault skips this.
        if (!isAssault) duel.enemy.set_curhp(state.residuehp());
        return duel;
    });
    promise(*reply.mutable_demon(), state.level());
    tellCall(world.war, demon, *reply.mutable_demon());
    reply.mutable_zonefight()->set_fightid(state.fightid());
    // As long as fight returns false, nothing is charged or paid and the demon keeps its state,
    // but the reply still tells the promises, the call and the war.
    if (over) {
        takeMove(world, isAssault ? AssaultCost : getMoveCost(state.fightcount()), reply);
        giveExperience(world, 15 * state.level(), reply);
        if (reply.battle().ishero1win()) rewardKill(world, demon, reply);
        if (isAssault) --world.war.assaultsLeft;
    }
    reply.mutable_userdata()->set_assaultcount(world.war.assaultsLeft);
    if (over && !isAssault) {
        // A lost fight leaves at least 1, because 0 means beaten to fightKnownDemon. From 500 down
        // to 320 adds 180 to the player's damage; the inner max keeps that damage from shrinking
        // if more is left than before.
        const int left = reply.battle().ishero1win() ? 0 : std::max(1, reply.battle().hero2().lefthp());
        state.set_damage(state.damage() + std::max(0, state.residuehp() - left));
        state.set_residuehp(left);
        // Raised only after takeMove has read it, so that the first attack is priced with a count
        // of 0.
        state.set_fightcount(state.fightcount() + 1);
        if (!demon.finder.empty()) ++world.war.theatres[state.zonenum()].helps;
    }
    tellWar(world.war, request, reply);
}

void meetDemon(World& world, const Request& request, Response& reply, int level, int price) {
    War& war = world.war;
    war.goOn();
    // Zone ids count from 1 and theatres from 0: "3" becomes 2. Text that is no number gives 0 and
    // ends at theatre 0, and "9" ends at theatre 3.
    const int number = std::clamp(std::atoi(request.zone().zoneid().c_str()) - 1, 0, War::TheatreCount - 1);
    // All checks come before the first change, so a refused request costs nothing and adds no
    // demon.
    if (!war.theatres[number].isOpen(war.now)) return refuse(reply, ZoneClosed);
    if (world.player.move() < 1) return refuse(reply, NoMove);
    if (world.player.gamemoney() < price) return refuse(reply, NoMoney);
    world.player.set_gamemoney(world.player.gamemoney() - price);
    reply.mutable_userdata()->set_money(world.player.gamemoney());
    war.lastTheatre = number;
    ++war.met;
    // The reference points into the vector war.demons, so nothing may add or remove demons until
    // fightDemon is done with it.
    War::Demon& demon = war.addDemon(level, number);
    demon.fight.set_fightuserid(world.player.userid());
    fightDemon(world, request, reply, demon);
}

void meetRoamingDemon(World& world, const Request& request, Response& reply) {
    War& war = world.war;
    // The level is picked before meetDemon raises met. With the eight default entries, met 0 gives
    // level 1, 3 gives 4, 7 gives 5, and 8 starts over.
    meetDemon(world, request, reply, war.roaming[war.met % war.roaming.size()], 0);
    // The order of the tests counts: a refused or lost fight has no win in its reply and leaves
    // wins alone, while a win is counted even if the last test then returns without a chest. By
    // default wins 3, 6 and 9 can leave one.
    if (!reply.battle().ishero1win() || ++war.wins % war.chestEvery != 0 || request.end() != 1) return;
    war.chestLies = true;
    reply.set_userchestflag(1);
}

GameServer::Answer search(int weakest, int strongest, int price) {
    return [=](World& world, const Request& request, Response& reply) {
        // The level follows from met, not from chance: for the range 4 to 5, an even count gives 4
        // and an odd one 5. A range of one level gives that level each time.
        meetDemon(world, request, reply, weakest + world.war.met % (strongest - weakest + 1), price);
    };
}

void fightKnownDemon(World& world, const Request& request, Response& reply) {
    world.war.goOn();
    War::Demon* demon = world.war.findDemon(request.zonefight().fightid());
    const bool isAssault = request.cmd() == protocol::CMD_1130;
    // A beaten or escaped demon is closed to ordinary attacks only; an assault needs just a known
    // demon and an assault left.
    if (!demon || (!isAssault && (demon->fight.residuehp() == 0 || demon->escapesAt <= world.war.now)))
        return refuse(reply, DemonGone);
    if (isAssault && world.war.assaultsLeft == 0) return refuse(reply, NoAssault);
    fightDemon(world, request, reply, *demon);
}

void fightBoss(World& world, const Request& request, Response& reply) {
    War& war = world.war;
    war.goOn();
    war.lastTheatre = war.bossTheatre;
    War::Theatre& theatre = war.theatres[war.bossTheatre];
    protocol::Enchantment& boss = theatre.boss;
    // A beaten boss stands up whole when the next fight begins, and stays at zero until then.
    if (boss.hp() == 0) boss.set_hp(boss.maxhp());
    const int before = boss.hp();
    fight(world, request, reply, [&] {
        Duel duel{leadToWar(world), makeSide(boss.bossname(), getHordeCards(5), 40)};
        duel.enemy.set_maxhp(boss.maxhp());
        duel.enemy.set_curhp(boss.hp());
        return duel;
    });
    // The minimum keeps the boss from gaining health, so the damage is never negative. From 50000
    // down to 47500 counts 2500 damage and brings 250 gold.
    boss.set_hp(std::min(before, reply.battle().hero2().lefthp()));
    theatre.bossDamage += before - boss.hp();
    // The cost uses the count before this fight, the reply below the count after it. One counter
    // serves all theatres, so changing the boss does not make fights cheaper.
    takeMove(world, getMoveCost(war.bossFights++), reply);
    tellWar(war, request, reply);
    reply.set_fighttimes(war.bossFights);
    reply.set_gold((before - boss.hp()) / 10);
    giveGold(world, reply.gold(), reply);
}

void callForHelp(World& world, const Request& request, Response& reply) {
    War::Demon* demon = world.war.findDemon(request.zonefight().fightid());
    if (!demon) return refuse(reply, DemonGone);
    // The command alone decides who is called, and a later call replaces the earlier type.
    demon->fight.set_helptype(request.cmd() == protocol::CMD_1118 ? War::WorldCalled : War::GuildCalled);
    protocol::ZoneHelpUser& call = *reply.add_usedzonehelpuser();
    call.set_helpid(demon->getHelpId());
    call.set_fightid(demon->fight.fightid());
    call.set_helptype(demon->fight.helptype());
}

void openChest(World& world, const Request&, Response& reply) {
    // Clearing the flag while testing it makes the chest pay once; a second request is refused.
    if (!std::exchange(world.war.chestLies, false)) return refuse(reply, NoChest);
    protocol::Chest& chest = *reply.mutable_chest();
    chest.set_gold(800);
    chest.set_move(3);
    chest.set_reel(2);
    givePrize(world, {.gold = chest.gold(), .move = chest.move(), .reel = chest.reel()}, reply);
}

// The search entries are built once with their level range and price. Where two commands share a
// function, it tells them apart by request.cmd().
const Command commands[] = {
    {11, 1109, meetRoamingDemon}, {11, 1112, search(1, 2, 1)}, {11, 1111, search(3, 3, 5)},
    {11, 1110, search(4, 5, 20)}, {11, 1122, fightKnownDemon}, {11, 1130, fightKnownDemon},
    {11, 1125, fightBoss},        {11, 1118, callForHelp},     {11, 1119, callForHelp},
    {11, 2500, openChest},
};

}  // namespace

// The level must lie within 1 to 5, since it indexes cardLevels without a check: level 4 reads
// entry 3 and gives cards of level 50. The side is named after its first card, and at(0) throws if
// the catalogue has no name for it.
protocol::Hero makeHorde(int level) {
    constexpr int cardLevels[] = {1, 2, 3, 50, 80};
    const auto& cards = getHordeCards(level);
    return makeSide(lookUp("SELECT name FROM gs_card WHERE card_id = ?", cards[0]).at(0), cards, cardLevels[level - 1]);
}
