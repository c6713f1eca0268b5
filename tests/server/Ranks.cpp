// The rankings of all players, and the ladder of exploit titles.

#include <algorithm>
#include <vector>

#include "server/GameServer.h"

namespace {

using protocol::GameUserNum;

enum Kind { Exploit = 1, Power = 2, Arena = 3 };

struct Title {
    const char* name;
    int points;
    int places;
    int gold;
    int money;
};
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
    const Title* best = titles;
    for (const Title& title : titles)
        if (title.points < points && (title.places == 0 || place <= title.places)) best = &title;
    return best->name;
}

/// The others are always the same ones.
std::vector<GameUserNum> getRivals() {
    static const char* names[] = {"Aldric",  "Brunhild", "Cedany", "Dorian",  "Elowen",  "Faramund",
                                  "Gwendal", "Hesper",   "Isolde", "Jorund",  "Kestrel", "Leofric",
                                  "Maelis",  "Norwin",   "Oriel",  "Perrin",  "Quintus", "Rosamund",
                                  "Sigrun",  "Theobald", "Ulric",  "Vespera", "Wystan",  "Ysolt"};
    static const char* cards[] = {"15142", "10531", "15232", "10621", "15440", "10112", "15111", "15222"};
    static const char* guilds[] = {"Silver Harbour", "Ravenwatch", "Sunward", ""};
    std::vector<GameUserNum> rivals;
    for (int i = 0; i < int(std::size(names)); ++i) {
        GameUserNum& rival = rivals.emplace_back();
        rival.set_username(names[i]);
        rival.set_cardid(cards[i % std::size(cards)]);
        rival.set_guildname(guilds[i % std::size(guilds)]);
        rival.set_exploitpoint(248000 - 9973 * i);
        rival.set_arenapoint(9000 - 350 * ((i * 7) % 24));
        rival.set_maxfightingpower(64000 - 2300 * ((i * 5) % 24));
    }
    return rivals;
}

GameUserNum getPlayer(const protocol::GameUser& player) {
    GameUserNum entry;
    entry.set_userid(player.userid());
    entry.set_username(player.username());
    entry.set_cardid(player.cardid());
    entry.set_guildname(player.guildname());
    entry.set_exploitpoint(player.exploitpoint());
    entry.set_arenapoint(player.arenapoint());
    entry.set_maxfightingpower(player.maxfightingpower());
    return entry;
}

int getValue(const GameUserNum& entry, int kind) {
    return kind == Exploit ? entry.exploitpoint() : kind == Arena ? entry.arenapoint() : entry.maxfightingpower();
}

void answerRanking(World& world, const Request& request, Response& reply) {
    const int kind = request.ranktype();
    std::vector<GameUserNum> all = getRivals();
    all.push_back(getPlayer(world.player));
    std::ranges::stable_sort(all, std::greater(), [kind](const GameUserNum& entry) { return getValue(entry, kind); });
    for (int i = 0; i < int(all.size()); ++i) {
        all[i].set_num(i + 1);
        all[i].set_exploittitle(titleFor(all[i].exploitpoint(), i + 1));
        all[i].set_arenatitle(titleFor(all[i].arenapoint() * 15, i + 1));
        *reply.add_usedgameusernum() = all[i];
        if (all[i].userid() == world.player.userid()) *reply.mutable_gameusernum() = all[i];
    }
}

void answerTitles(World& world, const Request& request, Response& reply) {
    for (const Title& title : titles) {
        protocol::UserTitle* row = reply.add_usedusertitle();
        row->set_titlename(title.name);
        row->set_value(title.points);
        row->set_rank(title.places);
        row->set_gold(title.gold);
        row->set_money(title.money);
    }
    Response ranking;
    Request byExploit = request;
    byExploit.set_ranktype(Exploit);
    answerRanking(world, byExploit, ranking);
    reply.mutable_usertitle()->set_value(world.player.exploitpoint());
    reply.mutable_usertitle()->set_rank(ranking.gameusernum().num());
}

const Command commands[] = {
    {9, 929, answerRanking},
    {9, 936, answerTitles},
};

}  // namespace
