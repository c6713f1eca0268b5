// The demons of the war after the first fight: the player's own, who has fought one, and what a helper gets.

#include "server/WarDemons.h"

#include <algorithm>

#include "server/Prizes.h"

namespace {

// Lists the player's own demons, tells who has fought a given one, and pays the player for helping
// to beat one. The two lists are reached through the command table, payHelper by name from other
// code. The three of them work on the demons kept in world.war: the lists only read them, while
// payHelper marks the demon it pays for. Of the three, only tellOwnDemons calls goOn itself,
// because it sorts by whether a demon has escaped by now.
constexpr int DemonGone = 1303;

/// The living first, and of those the newest.
void tellOwnDemons(World& world, const Request&, Response& reply) {
    War& war = world.war;
    war.goOn();
    // A reversed copy puts the newest first and leaves war.demons itself oldest first. The
    // partition has to be stable to keep that order within both groups.
    std::vector<War::Demon> demons(war.demons.rbegin(), war.demons.rend());
    std::ranges::stable_partition(
        demons, [&](const War::Demon& demon) { return demon.fight.residuehp() > 0 && demon.escapesAt > war.now; });
    for (const War::Demon& demon : demons)
        if (demon.finder.empty()) *reply.add_usedzonefight() = demon.fight;
}

protocol::ZoneHelpUser& addFighter(Response& reply, const protocol::GameUser& player, int attacks, int damage) {
    protocol::ZoneHelpUser& fighter = *reply.add_usedzonehelpuser();
    fighter.set_username(player.username());
    fighter.set_cardid(player.cardid());
    fighter.set_exploittitle(player.exploittitle());
    fighter.set_exploitpoint(player.exploitpoint());
    fighter.set_jointimes(attacks);
    fighter.set_damage(damage);
    return fighter;
}

/// The player, and the two who have done the rest of the damage: the finder and a friend of his.
void tellFighters(World& world, const Request& request, Response& reply) {
    const War::Demon* demon = world.war.findDemon(request.zonehelp().helpid());
    if (!demon) return refuse(reply, DemonGone);
    const protocol::ZoneFight& fight = demon->fight;

    protocol::GameUser player = world.player;
    player.set_cardid(world.cards.empty() ? "" : world.cards.front().cardid());
    protocol::ZoneHelpUser& own = addFighter(reply, player, fight.fightcount(), fight.damage());
    own.set_iskill(demon->killedByPlayer);
    own.set_isfind(demon->finder.empty());
    if (demon->finder.empty()) return;

    // The health lost beyond the player's own damage is split between the other two. With 1000
    // health, 400 left and 100 by the player, 500 remain: the helper gets 166 and the finder 334,
    // so rounding loses nothing.
    const int rest = std::max(0, fight.hp() - fight.residuehp() - fight.damage());
    // The fight id picks the comrade, so a demon shows the same helper on each request. stoi
    // throws when the id does not begin with a number.
    protocol::GameUser helper = getComrade(std::stoi(fight.fightid()));
    helper.set_exploitpoint(640);
    addFighter(reply, helper, 1, rest / 3);
    protocol::GameUser finder;
    finder.set_username(demon->finder);
    finder.set_cardid(demon->finderCard);
    finder.set_exploittitle("Knight");
    finder.set_exploitpoint(1250);
    addFighter(reply, finder, 2, rest - rest / 3).set_isfind(1);
}

const Command commands[] = {
    {11, 1115, tellOwnDemons},
    {11, 1121, tellFighters},
};

}  // namespace

void payHelper(World& world, const Request& request, Response& reply) {
    const std::string& countId = request.eventuserreward().countid();
    const auto demon = std::ranges::find(world.war.demons, countId, &War::Demon::getRewardId);
    // Demons without a waiting reward have an empty reward id, so an empty countid could match one
    // of them; it has to be refused even when the search finds something.
    if (countId.empty() || demon == world.war.demons.end()) return refuse(reply, TakenAlready);
    demon->rewardCollected = true;

    protocol::EventUserReward& reward = *reply.mutable_eventuserreward();
    reward.set_countid(countId);
    // These are the amounts that promise in WarFights.cpp announces to helpers, so both places
    // must change together. Level 3 pays 180 gold and 3 reels.
    reward.set_rewardgold(60 * demon->fight.level());
    reward.set_reel(demon->fight.level());
    givePrize(world, Prize::of(reward), reply);
}
