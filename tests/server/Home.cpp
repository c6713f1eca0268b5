// What waits for the player in the town: badges, rewards and news; and what money buys there.

#include <algorithm>

#include "server/Catalogue.h"
#include "server/GameServer.h"
#include "server/Guilds.h"
#include "server/Prizes.h"
#include "server/Resources.h"
#include "server/WarDemons.h"

// The amounts are totals, not differences, so the call belongs after the last change to the
// player. Other files can use it too, hence its place outside the unnamed namespace.
void tellResources(const protocol::GameUser& player, Response& reply) {
    protocol::UserData& data = *reply.mutable_userdata();
    data.set_gold(player.gamegold());
    data.set_money(player.gamemoney());
    data.set_move(player.move());
    data.set_reel(player.reel());
    data.set_cardexp(player.cardexp());
    data.set_normal(player.recruitcardnormal());
    data.set_knight(player.recruitcardknight());
    data.set_king(player.recruitcardking());
    data.set_special(player.recruitcardspecial());
    data.set_power(player.powerfragment());
    data.set_queen(player.queenfragment());
    data.set_maxcard(player.maxcard());
    data.set_maxcardgroup(player.maxcardgroup());
    data.set_arenapoint(player.arenapoint());
    data.set_arenausablepoint(player.arenausablepoint());
    data.set_exploitpoint(player.exploitpoint());
}

namespace {

void tellBadges(World& world, const Request&, Response& reply) {
    reply.set_rewardcount(int(world.rewards.size()));
    reply.set_noticecount(int(world.news.size()));
    // Leaving a guild does not empty the list of applicants, so without a guild the badge is set
    // to 0 here.
    reply.set_guildapplycount(world.player.guildid().empty() ? 0 : int(Guilds::get().applicants.size()));
    tellTaskBadges(world, reply);
}

void receiveReward(World& world, const Request& request, Response& reply) {
    // State 1 sends the whole request to `payHelper`; the search below is for the rewards that
    // wait in the world.
    if (request.eventuserreward().state() == 1) return payHelper(world, request, reply);
    const auto reward = std::ranges::find(world.rewards, request.eventuserreward().countid(),
                                          [](const protocol::EventUserReward& waiting) { return waiting.countid(); });
    // A reward leaves the list when it is received, so a second request for it ends here, as does
    // an unknown id.
    if (reward == world.rewards.end()) return refuse(reply, TakenAlready);
    // `reward` points into `world.rewards`, so that list must stay as it is until the copy below
    // is made; `erase` comes after.
    givePrize(world, Prize::of(*reward), reply);
    *reply.mutable_eventuserreward() = *reward;
    world.rewards.erase(reward);
    tellResources(world.player, reply);
}

void receiveAllRewards(World& world, const Request&, Response& reply) {
    for (const protocol::EventUserReward& reward : world.rewards) givePrize(world, Prize::of(reward), reply);
    world.rewards.clear();
    tellResources(world.player, reply);
}

/// Each row once.
void tellNews(World& world, const Request&, Response& reply) {
    for (const protocol::Notice& notice : world.news) *reply.add_usednotice() = notice;
    // The badge in `tellBadges` counts this list, so it falls to 0 as well.
    world.news.clear();
}

using Purchases = protocol::ConsumptionNum;
/// By the numbers of what is sold, from 1 on.
constexpr struct {
    // Pointers to the reader and the writer of one counter. Place 0 belongs to kind 1, so the rows
    // must keep the order of `Kind` in `sell`.
    int (Purchases::*get)() const;
    void (Purchases::*set)(int count);
} counters[] = {
    {&Purchases::max_card_group_num, &Purchases::set_max_card_group_num},
    {&Purchases::max_card_num, &Purchases::set_max_card_num},
    {&Purchases::skill_num, &Purchases::set_skill_num},
    {&Purchases::jjc_num, &Purchases::set_jjc_num},
    {&Purchases::jjc_time_num, &Purchases::set_jjc_time_num},
    {&Purchases::move_num, &Purchases::set_move_num},
    {&Purchases::tower_num, &Purchases::set_tower_num},
};

// Finds the price, refuses or takes the money, counts the purchase and then hands out what was
// bought. Both refusals come before money and counters change.
void sell(World& world, const Request& request, Response& reply) {
    enum Kind { CardGroup = 1, CardRoom, ZoneSkill, ArenaFights, ArenaCoolDown, Move, TowerChallenges };
    enum Refusal { NoMoney = 601, NoMore = 602 };
    world.war.goOn();
    // Keeps the index below inside the table: 0 becomes 1, and 9 becomes 7.
    const int kind = std::clamp(request.consumptiontype(), int(CardGroup), int(TowerChallenges));
    const auto& counter = counters[kind - 1];
    // The price depends on how many of the kind were bought before: after two purchases of Move,
    // the row for "6/3" is looked up.
    const int step = (world.purchases.*counter.get)() + 1;
    // Waiting time is paid by the minute, all else by the step.
    std::vector<int> price = lookUpNumbers("SELECT cost FROM gs_consume WHERE type || '/' || num = ?",
                                           std::to_string(kind) + "/" + std::to_string(step));
    // One minute more than the full ones is paid: 59 seconds cost 1, 60 already 2. The arena's
    // rest below costs ten times as much: 90 seconds make 20.
    if (kind == ZoneSkill) price = {world.war.getSkillSeconds() / 60 + 1};
    if (kind == ArenaCoolDown) price = {10 * (getArenaRest(world) / 60 + 1)};
    // No price for this step means sold out. The two kinds paid by time have a price in any case.
    if (price.empty()) return refuse(reply, NoMore);
    if (world.player.gamemoney() < price[0]) return refuse(reply, NoMoney);

    world.player.set_gamemoney(world.player.gamemoney() - price[0]);
    (world.purchases.*counter.set)(step);
    if (kind == ZoneSkill) world.war.startSkill();
    if (kind == ArenaFights) ++world.arena.fightsLeft;
    if (kind == ArenaCoolDown) world.arena.restEnd = 0;
    if (kind == TowerChallenges) ++world.towerTries;
    // The other kinds get an empty prize, as their effect has happened above.
    givePrize(world,
              {.move = kind == Move ? 20 : 0,
               .extra = kind == CardGroup  ? Prize::CardGroup
                        : kind == CardRoom ? Prize::CardRoom
                                           : Prize::None},
              reply);
    reply.mutable_userdata()->set_arenafighttimes(world.arena.fightsLeft);
    reply.mutable_userdata()->set_towertimes(world.towerTries);
    reply.set_skilltime(std::to_string(world.war.getSkillSeconds()));
}

const Command commands[] = {
    {9, 933, tellBadges},
    {3, 314,
     [](World& world, const Request&, Response& reply) {
         // Looking takes nothing away; the rewards wait until 312 or 313.
         for (const protocol::EventUserReward& reward : world.rewards) *reply.add_usedeventuserreward() = reward;
     }},
    {3, 312, receiveReward},
    {3, 313, receiveAllRewards},
    {12, 1203, tellNews},
    {22, 1800, sell},
    {9, 925,
     [](World& world, const Request&, Response&) {
         world.player.set_gamemoney(world.player.gamemoney() - 100);
         world.player.set_move(world.player.move() + 5);
     }},
};

}  // namespace

std::vector<protocol::EventUserReward> World::makeRewards() {
    protocol::EventUserReward gold;
    // `receiveReward` finds a reward by this text, so it must differ from row to row.
    gold.set_countid("501");
    gold.set_userid("1001");
    gold.set_rulenum(1);
    gold.set_description("Third place in the harvest hunt");
    gold.set_rewardgold(3000);
    gold.set_move(10);
    protocol::EventUserReward vouchers;
    vouchers.set_countid("502");
    vouchers.set_userid("1001");
    vouchers.set_rulenum(3);
    vouchers.set_description("You helped to drive the demons from the north wall");
    vouchers.set_rewardmoney(50);
    vouchers.set_knight(100);
    return {gold, vouchers};
}

std::vector<protocol::Notice> World::makeNews() {
    protocol::Notice welcome;
    welcome.set_noticeid("1");
    welcome.set_noticetype(1);
    welcome.set_content("The harvest hunt has begun. Bring a basket and a sword.");
    protocol::Notice card;
    card.set_noticeid("2");
    // Type 1 brings its text along; this row of type 2 has a number there, with a user and a card
    // beside it.
    card.set_noticetype(2);
    card.set_content("2");
    card.set_username("Brunhild");
    card.set_userid("1002");
    card.set_cardid("15132");
    return {welcome, card};
}
