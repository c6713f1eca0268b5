// Who has done most in a theatre of the war, and what each place is worth.

#include <algorithm>
#include <utility>

#include "server/GameServer.h"
#include "server/Guilds.h"
#include "server/Prizes.h"

namespace {

// Ranks players or guilds within one theatre, finds the reward band for the resulting place, and
// pays those rewards when the deeds are closed off. The rivals' figures come from fixed formulas,
// so they are the same on each request, while the player's come from the theatre's deeds of today
// or yesterday. tellRanking picks rankPlayers or rankGuilds, and both leave sorting, numbering and
// paging to rank. payWarRanks sends its own requests through tellRanking, so payment follows the
// same rules as display.
enum RankType { Exploit = 1, GuildExploit = 2, Kills = 3, Helps = 4, BossDamage = 5 };
constexpr int AroundPlayer = -1;
constexpr int LastWar = -1;
constexpr int PageRows = 10;
constexpr int LongRows = 100;

// Covers the places after the previous band's lastPlace up to its own; the fields left out of an
// entry stay 0 and give nothing.
struct Band {
    int lastPlace, gold;
    int money = 0, voucherKind = 0, vouchers = 0;
};
// Must stay sorted by lastPlace, because the first band that reaches a place wins: place 4 skips
// three bands and lands in the one up to 20.
constexpr Band bands[] = {{1, 20000, 100, Prize::King, 10},
                          {2, 12000, 60, Prize::Knight, 200},
                          {3, 8000, 40, Prize::Knight, 100},
                          {20, 5000, 20, Prize::Normal, 100},
                          {100, 2000},
                          {200, 1200},
                          {500, 800},
                          {1000, 500},
                          {5000, 200}};

// Any type not named here, such as Exploit, is ranked by exploit points.
int getValue(const protocol::GameUser& entry, int type) {
    if (type == Kills) return entry.killcount();
    if (type == Helps) return entry.helpcount();
    return type == BossDamage ? entry.damage() : entry.exploitpoint();
}

/// Sorts and numbers them, and hands out the page that is asked for. Gives back the player's own.
template <class Entry, class Value, class IsOwn, class Rows>
Entry rank(std::vector<Entry> all, Value getValue, IsOwn isOwn, const protocol::ZoneUser& wish, Rows& rows) {
    // Equal values keep the order in which they came, so a player appended last stands behind
    // those she ties with.
    std::ranges::stable_sort(all, std::greater(), getValue);
    const int count = int(all.size());
    for (int i = 0; i < count; ++i) all[i].set_rank(i + 1);
    // Without an entry of the player's own, this equals count; the lines below test for that
    // before using it as an index.
    const int own = int(std::ranges::find_if(all, isOwn) - all.begin());
    // The damage to the boss is one long list, which begins well before the player; the others come in pages.
    const bool isLong = wish.ranktype() == BossDamage;
    // With own at 37 a page begins at 30 and shows places 31 to 40. In the long list own at 70
    // begins at 20, and own at 37 at 0.
    const int near = isLong ? std::max(0, own - LongRows / 2) : own / PageRows * PageRows;
    // Any page other than AroundPlayer starts at the top, as does a list without the player.
    const int first = wish.page() == AroundPlayer && own < count ? near : 0;
    for (int i = first; i < std::min(first + (isLong ? LongRows : PageRows), count); ++i) *rows.Add() = all[i];
    // The empty entry has rank 0, which tellRanking takes as no place.
    return own < count ? all[own] : Entry();
}

const War::Deeds& getDeeds(const World& world, const protocol::ZoneUser& wish, int number) {
    const War::Theatre& theatre = world.war.theatres[number];
    // A Theatre is itself the Deeds of today, so both branches give a reference into the world,
    // not a copy.
    return wish.period() == LastWar ? theatre.yesterday : theatre;
}

int rankPlayers(const World& world, const protocol::ZoneUser& wish, int number, Response& reply) {
    // Shifts which comrades appear, so that theatres and days show different names: theatre 2 in
    // the last war begins at 13.
    const int shift = 3 * number + (wish.period() == LastWar ? 7 : 0);
    std::vector<protocol::GameUser> all;
    for (int i = 0; i < 24; ++i) {
        protocol::GameUser& other = all.emplace_back(getComrade(i + shift));
        // Falls from 2304 to 4. A player with 310 has 16 others above her, the last of them with
        // 324, and takes place 17.
        other.set_exploitpoint((24 - i) * (24 - i) * 4);
        // 7, 5 and 11 share no factor with 24, so each of these three figures runs through 24
        // different values in its own order, without ties among the rivals.
        other.set_killcount(2 * (i * 7 % 24));
        other.set_helpcount(i * 5 % 24);
        other.set_damage(900 * (i * 11 % 24));
        other.set_fighttime(1 + i * 11 % 24 / 4);
    }
    const War::Deeds& deeds = getDeeds(world, wish, number);
    // Works on a copy, since the entry shows the deeds of one theatre while the world's player
    // keeps her total exploit points.
    protocol::GameUser player = world.player;
    player.set_cardid(world.cards.empty() ? "" : world.cards.front().cardid());
    player.set_title(player.exploittitle());
    player.set_exploitpoint(deeds.exploit);
    player.set_killcount(deeds.kills);
    player.set_helpcount(deeds.helps);
    player.set_damage(deeds.bossDamage);
    player.set_fighttime(world.war.bossFights);
    player.set_yesterdayrank(wish.period() == LastWar ? 0 : 17);
    // Someone with nothing to show is left out, and so gets rank 0 and no reward.
    if (getValue(player, wish.ranktype()) > 0) all.push_back(player);
    *reply.mutable_gameuser() = rank(
        all, [&](const protocol::GameUser& entry) { return getValue(entry, wish.ranktype()); },
        [&](const protocol::GameUser& entry) { return entry.userid() == world.player.userid(); }, wish,
        *reply.mutable_usedgameuser());
    return reply.gameuser().rank();
}

/// Its place counts for the player only when she has fought for it.
int rankGuilds(const World& world, const protocol::ZoneUser& wish, int number, Response& reply) {
    const int exploit = getDeeds(world, wish, number).exploit;
    std::vector<protocol::ZoneGuild> all;
    for (const protocol::Guild& known : Guilds::get().guilds) {
        const int index = int(all.size());
        const bool isOwn = known.guildid() == world.player.guildid();
        protocol::ZoneGuild& guild = all.emplace_back();
        guild.set_guildid(known.guildid());
        guild.set_name(known.name());
        guild.set_picfile(known.picfile());
        guild.set_cardid(getComrade(index).cardid());
        // Guild 2 in theatre 1 gets (14 + 1) % 24 = 15 steps in period 0, hence 9000 - 5250 =
        // 3750; for the last war it is 16 steps and 3400. The player's own exploit comes on top
        // for her guild.
        guild.set_exploit(9000 - 350 * ((7 * index + number - wish.period()) % 24) + (isOwn ? exploit : 0));
    }
    *reply.mutable_zoneguild() = rank(
        all, [](const protocol::ZoneGuild& guild) { return guild.exploit(); },
        [&](const protocol::ZoneGuild& guild) { return guild.guildid() == world.player.guildid(); }, wish,
        *reply.mutable_usedzoneguild());
    // The guild appears in the list with its rank either way; the 0 only withholds the reward.
    return exploit > 0 ? reply.zoneguild().rank() : 0;
}

void tellRanking(World& world, const Request& request, Response& reply) {
    const protocol::ZoneUser& wish = request.zoneuser();
    const int number =
        wish.has_zonenum() ? std::clamp(wish.zonenum(), 0, War::TheatreCount - 1) : world.war.bossTheatre;
    reply.mutable_zone()->set_zonenum(number);
    const int place = (wish.ranktype() == GuildExploit ? rankGuilds : rankPlayers)(world, wish, number, reply);
    // Place 0 would fit the first band, so the line below has to sort it out before the band is
    // used. Places beyond 5000 find no band.
    const auto* band = std::ranges::find_if(bands, [=](const Band& band) { return place <= band.lastPlace; });
    if (number == 0 || place == 0 || band == std::end(bands)) return;  // the first theatre is for learning
    protocol::EventUserReward& reward = *reply.add_usedeventuserreward();
    reward.set_zonenum(number);
    // Only the gold grows with the theatre: place 2 in theatre 3 brings 36000 gold, but still 60
    // money and 200 vouchers.
    reward.set_rewardgold(band->gold * number);
    reward.set_rewardmoney(band->money);
    reward.set_rewardcardtype(band->voucherKind);
    reward.set_cardcount(band->vouchers);
}

void tellRewardRules(World&, const Request& request, Response& reply) {
    for (const Band& band : bands) {
        protocol::ZoneRewardRule& rule = *reply.add_usedzonerewardrule();
        // Copying the request's rule carries its other fields into each row, so the row's own
        // values have to be set afterwards.
        rule = request.zonerewardrule();
        // The row is already in the reply, so the ids begin at 1.
        rule.set_ruleid(std::to_string(reply.usedzonerewardrule_size()));
        rule.set_value(band.lastPlace);
        // The lower limit of 1 keeps a rule for theatre 0 from showing no gold at all.
        rule.set_rewardgold(band.gold * std::clamp(rule.zonenum(), 1, War::TheatreCount));
        rule.set_rewardmoney(band.money);
        rule.set_rewardcardtype(band.voucherKind);
        rule.set_cardcount(band.vouchers);
    }
}

const Command commands[] = {
    {11, 1120, tellRanking},
    {13, 1123, tellRewardRules},
};

}  // namespace

void payWarRanks(World& world) {
    constexpr int Title = 2;
    // The ranking by boss damage is not among these, so it pays nothing here.
    const std::pair<RankType, const char*> rankings[] = {
        {Exploit, "exploits"}, {GuildExploit, "your guild"}, {Kills, "kills"}, {Helps, "help"}};
    for (int number = 0; number < War::TheatreCount; ++number) {
        War::Theatre& theatre = world.war.theatres[number];
        for (const auto& [type, what] : rankings) {
            Request request;
            request.mutable_zoneuser()->set_zonenum(number);
            request.mutable_zoneuser()->set_ranktype(type);
            Response ranking;
            tellRanking(world, request, ranking);
            // Holds one reward or none; theatre 0 yields none, yet its deeds are still closed off
            // below.
            for (const auto& reward : ranking.usedeventuserreward())
                putAside(world, Title, "For " + std::string(what) + " against " + theatre.boss.bossname(),
                         Prize::of(reward));
        }
        // Naming Deeds limits the exchange to that part of the theatre, so boss, zone and times
        // stay. It has to follow the rankings, which read the deeds it clears.
        theatre.yesterday = std::exchange<War::Deeds>(theatre, {});
    }
}
