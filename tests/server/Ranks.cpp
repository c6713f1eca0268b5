// The rankings of all players, and the ladder of exploit titles.

#include <algorithm>
#include <vector>

#include "server/Arena.h"
#include "server/GameServer.h"

namespace {

using protocol::GameUserNum;

// The numbers are those of the request's ranktype. getValue takes any other number as Power.
enum Kind { Exploit = 1, Power = 2, ArenaPoints = 3 };
constexpr int ListedPlaces = 50;

struct Title {
    const char* name;
    int points;
    // The lowest place that still earns the title, or 0 where the place does not matter.
    int places;
    int gold;
    int money;
};
// The order matters: titleFor keeps the last row that fits, so better titles must stand further
// down.
constexpr Title titles[] = {
    {"Recruit", 0, 0, 100, 0},         {"Squire", 500, 0, 500, 0},
    {"Ranger", 2000, 0, 1000, 5},      {"Guardian", 5000, 0, 2000, 5},
    {"Knight", 15000, 0, 3000, 10},    {"Captain", 40000, 0, 5000, 10},
    {"Baron", 100000, 0, 8000, 20},    {"Viscount", 100000, 1000, 10000, 30},
    {"Count", 100000, 500, 15000, 40}, {"Marquis", 100000, 100, 20000, 60},
    {"Duke", 100000, 20, 30000, 80},   {"Archduke", 100000, 10, 40000, 100},
    {"Prince", 100000, 5, 60000, 150}, {"High King", 100000, 1, 99999, 300},
};

const char* titleFor(int points, int place) {
    // Starting with the first row gives "Recruit" to a player with 0 points, whom the strict
    // comparison below would leave without a title. For the same reason 100000 points are not yet
    // enough for Baron, while 100001 at place 15 make a Duke: 20 places allow it and the 10 of
    // Archduke do not.
    const Title* best = titles;
    for (const Title& title : titles)
        if (title.points < points && (title.places == 0 || place <= title.places)) best = &title;
    return best->name;
}

GameUserNum toEntry(const protocol::GameUser& player) {
    GameUserNum entry;
    entry.set_userid(player.userid());
    entry.set_username(player.username());
    entry.set_cardid(player.cardid());
    entry.set_guildname(player.guildname());
    entry.set_exploitpoint(player.exploitpoint());
    entry.set_arenapoint(player.arenapoint());
    entry.set_arenatitle(player.arenatitle());
    entry.set_maxfightingpower(player.fightingpower());
    return entry;
}

/// The rivals of the arena stand in another order by their exploits.
int getExploits(const World& world, int rival) {
    const int count = int(world.arena.rivals.size());
    const int placesAbove = rival * 5 % count;
    // Points fall by 9973 a place: five places down the first term is 198135. From 25 places down
    // it is below zero, and the second term keeps the result at 90 or more, since placesAbove is
    // less than count.
    return std::max(248000 - 9973 * placesAbove, 90 * (count - placesAbove));
}

/// The player and his rivals.
std::vector<GameUserNum> getEverybody(World& world) {
    // The player goes in first, and the stable sort then keeps her ahead of rivals with the same
    // value. getExploitPlace agrees, as it counts just those with more.
    std::vector<GameUserNum> all{toEntry(describePlayer(world))};
    for (int i = 0; i < int(world.arena.rivals.size()); ++i) {
        all.push_back(toEntry(describe(world.arena.rivals[i])));
        all.back().set_exploitpoint(getExploits(world, i));
    }
    return all;
}

int getValue(const GameUserNum& entry, int kind) {
    return kind == Exploit ? entry.exploitpoint() : kind == ArenaPoints ? entry.arenapoint() : entry.maxfightingpower();
}

void answerRanking(World& world, const Request& request, Response& reply) {
    const int kind = request.ranktype();
    std::vector<GameUserNum> all = getEverybody(world);
    std::ranges::stable_sort(all, std::greater(), [kind](const GameUserNum& entry) { return getValue(entry, kind); });
    for (int i = 0; i < int(all.size()); ++i) {
        all[i].set_num(i + 1);
        all[i].set_exploittitle(titleFor(all[i].exploitpoint(), i + 1));
        if (i < ListedPlaces) *reply.add_usedgameusernum() = all[i];
        // Her own entry is told apart from the list, so she learns her place even beyond the first
        // 50.
        if (all[i].userid() == world.player.userid()) *reply.mutable_gameusernum() = all[i];
    }
}

void answerTitles(World& world, const Request&, Response& reply) {
    for (const Title& title : titles) {
        protocol::UserTitle* row = reply.add_usedusertitle();
        row->set_titlename(title.name);
        row->set_value(title.points);
        row->set_rank(title.places);
        row->set_gold(title.gold);
        row->set_money(title.money);
    }
    // Beside the ladder goes what it is measured against: her points and her place.
    reply.mutable_usertitle()->set_value(world.player.exploitpoint());
    reply.mutable_usertitle()->set_rank(world.getExploitPlace());
}

const Command commands[] = {
    {9, 929, answerRanking},
    {9, 936, answerTitles},
};

}  // namespace

int World::getExploitPlace() const {
    int place = 1;
    // The comparison adds 1 for a rival with more exploits and 0 otherwise, so without rivals she
    // is first.
    for (int i = 0; i < int(arena.rivals.size()); ++i) place += getExploits(*this, i) > player.exploitpoint();
    return place;
}

std::string World::getExploitTitle() const {
    return titleFor(player.exploitpoint(), getExploitPlace());
}
