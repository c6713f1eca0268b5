// The arena: its three opponents, challenges, the ranking, and the records of what was fought.

#include "server/Arena.h"

#include <algorithm>
#include <functional>
#include <optional>

#include "server/Battles.h"
#include "server/GameServer.h"
#include "server/Guilds.h"
#include "server/Prizes.h"

namespace {

using Rival = Arena::Rival;

// These values are compared with the opponent type of a request when records are told, so they
// must keep their numbers.
enum Kind { ArenaFight = 1, Challenge = 2 };
constexpr int NoGold = 600;
constexpr int NoLeader = 1402;
constexpr int FirstLookPrice = 2000;
constexpr int PointsOfWin = 20;
constexpr int GoldOfWin = 2000;
constexpr int PageSize = 10;
/// The rivals come in three bands of so many, the strong ones first; opponents are taken from them.
constexpr int BandSize = 42;

long long now(const World& world) {
    return world.war.clock();
}

// A place of 0 would come out as Champion, so callers must pass 1 or more. Rivals have a fixed
// place from 1 on, and rewardWin adds its points before it asks for the rank.
const char* getTitle(int place) {
    return place <= 15 ? "Champion" : place <= 36 ? "Gladiator" : place <= 70 ? "Duellist" : "Novice";
}

protocol::Hero makeSide(const Rival& rival) {
    // The leading colons are needed: without them the name would be looked up in this namespace
    // first and the general function would stay hidden.
    return ::makeSide(rival.name, rival.cards, rival.level);
}

// The ranking

/// Who has as many points as a rival stands before him; who has none is not ranked.
int getRank(const World& world) {
    const int points = world.player.arenapoint();
    if (points <= 0) return 0;
    // Only rivals with strictly more points count, so the player stands before those who have as
    // many. With 305 points he has 56 rivals above him and is 57th.
    return 1 +
           int(std::ranges::count_if(world.arena.rivals, [&](const Rival& rival) { return rival.points > points; }));
}

int getRank(const World& world, size_t rival) {
    // Relies on the rivals being sorted by falling points. The player pushes a rival down by one
    // place when he has at least as many points: at 305 points the rival with index 56 becomes
    // 58th, right behind him.
    return int(rival) + 1 + (world.player.arenapoint() >= world.arena.rivals[rival].points);
}

/// Page -1 is the one that the game looks for the player in.
void tellRanking(World& world, const Request& request, Response& reply) {
    const int own = getRank(world);
    const int page = request.zoneuser().page();
    // Page 2 gives 10 here, and so the ranks 11 to 20. A player without a rank, who has 0, gets
    // the first page.
    const int before = page < 1 ? own / PageSize * PageSize : (page - 1) * PageSize;
    const int count = int(world.arena.rivals.size()) + (own > 0);
    // The player is not in the list of rivals, so those behind him are found one index earlier:
    // with an own rank of 57, rank 56 is index 55 and rank 58 is index 56. A page beyond the end
    // gets no rows.
    for (int rank = before + 1; rank <= std::min(before + PageSize, count); ++rank)
        *reply.add_usedgameuser() =
            rank == own ? describePlayer(world) : describe(world.arena.rivals[rank - 1 - (own > 0 && own < rank)]);
    reply.mutable_gameuser()->set_rank(own);
}

// The three opponents

int getLevel(int wish) {
    // Whatever the request says, the level minus one stays a valid index into the three looks.
    return std::clamp(wish, 1, 3);
}

/// Who stands among the strongest meets only them.
size_t findOpponent(const World& world, int level) {
    const int rank = getRank(world);
    // For ranks 1 to 42 the strongest band is itself cut into three parts of 14, one for each
    // level.
    const int width = rank > 0 && rank <= BandSize ? BandSize / 3 : BandSize;
    // Level 3 is the strongest. Without a win today an unranked player meets the indexes 11, 53
    // and 95, and one among the first 42 meets 11, 25 and 39. A win moves the choice on by 5,
    // which has no factor in common with 42 or 14, so a part is gone through completely before
    // anyone returns. The highest index possible is 125, the last rival.
    return size_t((3 - level) * width + (11 + 5 * world.arena.winsToday) % width);
}

void tellOpponents(World& world, Response& reply) {
    Arena& arena = world.arena;
    // A new round begins when someone asks after the end of the old one. The cards seen so far are
    // forgotten then, and have to be paid for again.
    if (arena.roundEnd <= now(world)) {
        arena.roundEnd = now(world) + Arena::RoundSeconds;
        arena.looks = {};
    }
    reply.set_arenatime(std::to_string(arena.roundEnd - now(world)));
    reply.set_arenapktime(std::to_string(getArenaRest(world)));
    reply.set_fighttimes(arena.fightsLeft);
    for (int level = 1; level <= 3; ++level) {
        // Nothing stores the three opponents. They are worked out from rank and wins at each call,
        // so looks, fights and this list agree as long as neither changes.
        const protocol::GameUser rival = describe(arena.rivals[findOpponent(world, level)]);
        protocol::ArenaPkUser& opponent = *reply.add_usedarenapkuser();
        opponent.set_difficultylevel(level);
        opponent.set_fightingpower(rival.fightingpower());
        opponent.set_winratio(rival.winratio());
        const Arena::Look& look = arena.looks[level - 1];
        protocol::ArenaPkUserList& views = *reply.add_usedarenapkuserlist();
        views.set_difficultylevel(level);
        // 0 stands for no look so far, 1 for a look without further cards; two more cards paid for
        // make 3.
        views.set_viewnum(look.places.empty() ? 0 : 1 + look.paidCards);
    }
}

void enter(World& world, const Request&, Response& reply) {
    *reply.mutable_gameuser() = describePlayer(world);
    tellOpponents(world, reply);
}

// Looks at their cards

bool takeGold(World& world, int price, Response& reply) {
    // Either the whole price is taken or nothing. On false the refusal is already in the reply,
    // and the caller must return before it changes anything.
    if (world.player.gamegold() < price) {
        refuse(reply, NoGold);
        return false;
    }
    world.player.set_gamegold(world.player.gamegold() - price);
    reply.set_gold(world.player.gamegold());
    return true;
}

void showCards(const World& world, int level, const std::set<int>& places, Response& reply) {
    const protocol::Hero side = makeSide(world.arena.rivals[findOpponent(world, level)]);
    for (const auto& card : side.card()) {
        // Rows come from the cards of the side, so a place that has no card adds none.
        if (!places.contains(card.position())) continue;
        protocol::UserCard& seen = *reply.add_usedusercard();
        seen.set_position(card.position());
        seen.set_cardid(card.id());
        seen.set_hp(card.hp());
        seen.set_atk(card.atk());
        seen.set_sp(card.sp());
        seen.set_star(card.star());
        seen.set_level(card.level());
        seen.set_heroskilllevel(card.heroskilllevel());
        seen.set_activeskilllevel(card.activeskilllevel());
        seen.set_assistskilllevel(card.assistskilllevel());
    }
}

void tellLook(World& world, const Request& request, Response& reply) {
    using Told = protocol::ArenaPkUser;
    // Each place has a field of its own in the message, hence a table of setters. Places run from
    // 1 to 6, which look and reveal ensure; 0 belongs to the leader and would reach before the
    // table.
    constexpr void (Told::*setters[])(int) = {&Told::set_card1, &Told::set_card2, &Told::set_card3,
                                              &Told::set_card4, &Told::set_card5, &Told::set_card6};
    const Arena::Look& look = world.arena.looks[getLevel(request.arenapkuser().difficultylevel()) - 1];
    Told& told = *reply.mutable_arenapkuser();
    told.set_viewnum(look.paidCards);
    for (int place : look.places) std::invoke(setters[place - 1], told, place);
}

void look(World& world, const Request& request, Response& reply) {
    const int level = getLevel(request.arenapkuser().difficultylevel());
    std::set<int>& places = world.arena.looks[level - 1].places;
    // A look is paid for once; afterwards the same places are shown for nothing until a win or a
    // new round clears them.
    if (places.empty()) {
        if (!takeGold(world, FirstLookPrice, reply)) return;
        // One place out of 1 to 3, and place 4 as well. Level 1 without a win today opens 2 and 4.
        places = {1 + (level + world.arena.winsToday) % 3, 4};
    }
    showCards(world, level, places, reply);
    tellLook(world, request, reply);
}

void reveal(World& world, const Request& request, Response& reply) {
    const int level = getLevel(request.arenapkuser().difficultylevel());
    // Clamped because the place becomes an index into the setters of tellLook.
    const int place = std::clamp(request.arenapkuser().position(), 1, 6);
    Arena::Look& look = world.arena.looks[level - 1];
    if (!look.places.contains(place)) {
        // The price doubles with each card paid for: 1000, 2000, 4000 and so on. With six places
        // at most it ends at 32000. A card that is already open costs nothing.
        if (!takeGold(world, 1000 << look.paidCards, reply)) return;
        look.places.insert(place);
        ++look.paidCards;
    }
    // Sends just the card asked for, not the others that are open.
    showCards(world, level, {place}, reply);
}

// Fights, and their records

/// To its end. The record that is kept has the player's side first, whoever began. False when her group has no leader.
bool fightRival(World& world, Kind kind, size_t rival, bool byPlayer, Response& reply) {
    const Duel duel{leadOut(world, world.player.arenagroupid()), makeSide(world.arena.rivals[rival])};
    // The leader has position 0 and must come first. This is checked before the fight, so that a
    // refusal leaves no battle and no record behind.
    if (duel.own.card().empty() || duel.own.card(0).position() != 0) {
        refuse(reply, NoLeader);
        return false;
    }
    // A request made up here takes the place of the client's, so its fields have no say in how the
    // battle runs.
    Request wish;
    wish.mutable_battle()->set_strongautostart(1);
    fight(world, wish, reply, [&] { return duel; });
    // The player's side is the first one in the duel, even when the rival attacked.
    const bool playerWon = reply.battle().ishero1win() != 0;
    // The last value tells whether the challenger won. When a rival attacks and the player loses,
    // both sides of the comparison are false, which makes it true.
    world.arena.records.push_back({reply.battle().battleid(), kind, rival, byPlayer, playerWon == byPlayer});
    return true;
}

void rewardWin(World& world, Response& reply) {
    protocol::GameUser& player = world.player;
    player.set_arenabattlewin(player.arenabattlewin() + 1);
    // Points come before the title, which depends on the rank they give.
    player.set_arenapoint(player.arenapoint() + PointsOfWin);
    player.set_arenausablepoint(player.arenausablepoint() + PointsOfWin);
    player.set_arenatitle(getTitle(getRank(world)));
    // The user data carry the new totals, while the game user below carries what this win has
    // brought.
    reply.mutable_userdata()->set_arenapoint(player.arenapoint());
    reply.mutable_userdata()->set_arenausablepoint(player.arenausablepoint());
    reply.mutable_gameuser()->set_gamegold(GoldOfWin);
    reply.mutable_gameuser()->set_arenapoint(PointsOfWin);
    giveGold(world, GoldOfWin, reply);
    ++world.arena.winsToday;
    // The win has changed who the three opponents are, so the cards seen belong to others now.
    world.arena.looks = {};
}

void fightOpponent(World& world, const Request& request, Response& reply) {
    Arena& arena = world.arena;
    if (arena.fightsLeft <= 0) return refuse(reply, Arena::NoFightsLeft);
    if (getArenaRest(world) > 0) return refuse(reply, Arena::Resting);
    // A refused fight returns here and costs neither a try nor a rest; a lost one costs both.
    if (!fightRival(world, ArenaFight, findOpponent(world, getLevel(request.opponenttype())), true, reply)) return;
    --arena.fightsLeft;
    arena.restEnd = now(world) + Arena::RestSeconds;
    world.player.set_arenabattletotal(world.player.arenabattletotal() + 1);
    if (reply.battle().ishero1win()) rewardWin(world, reply);
    reply.mutable_gameuser()->set_rank(getRank(world));
    reply.mutable_gameuser()->set_arenatitle(world.player.arenatitle());
    // Told last, so that the reply already shows the opponents and the rest that follow from this
    // fight.
    tellOpponents(world, reply);
}

std::optional<size_t> findRival(const World& world, const std::string& id) {
    const auto rival = std::ranges::find(world.arena.rivals, id, &Rival::id);
    // An empty result means that no rival has this id; callers check it before they use the index.
    if (rival == world.arena.rivals.end()) return {};
    return size_t(rival - world.arena.rivals.begin());
}

void challenge(World& world, const Request& request, Response& reply) {
    const auto rival = findRival(world, request.guildmember().userid());
    if (!rival) return refuse(reply, Arena::NoSuchPlayer);
    if (!fightRival(world, Challenge, *rival, true, reply)) return;
    // A challenge takes no try, no rest and no points. It counts the fights against this rival,
    // and those among them that the player won.
    ++world.arena.rivals[*rival].fights;
    world.arena.rivals[*rival].wins += reply.battle().ishero1win() != 0;
}

/// Others have attacked the player while he was away; that is fought out when he first asks.
void catchUp(World& world) {
    // A single record of a foreign attack shows that this has been done. If the player's group had
    // no leader, no record was made, and the next request tries again.
    if (!std::ranges::all_of(world.arena.records, &Arena::Record::byPlayer)) return;
    for (size_t rival : {30, 61, 95}) {
        // The battles are written into a reply that is thrown away; only their records are to
        // remain.
        Response unheard;
        fightRival(world, ArenaFight, rival, false, unheard);
        // The challengers are the rivals with index 37, 68 and 102, so nobody attacks twice.
        fightRival(world, Challenge, rival + 7, false, unheard);
    }
}

void tellRecords(World& world, const Request& request, Response& reply) {
    catchUp(world);
    // Records are appended as they happen, so going backwards tells the newest first.
    for (auto record = world.arena.records.rbegin(); record != world.arena.records.rend(); ++record) {
        if (record->kind != request.opponenttype()) continue;
        const protocol::GameUser rival = describe(world.arena.rivals[record->rival]);
        protocol::BattlePlayBack& row = *reply.add_usedbattleplayback();
        row.set_countid(record->battleId);
        // The first id is the challenger's and the second that of the one attacked. Name, card and
        // the rest describe the rival in either case.
        row.set_userid(record->byPlayer ? world.player.userid() : rival.userid());
        row.set_opponentid(record->byPlayer ? rival.userid() : world.player.userid());
        row.set_battlestate(record->challengerWon);
        row.set_name(rival.username());
        row.set_cardid(rival.cardid());
        row.set_guildname(rival.guildname());
        row.set_arenatitle(rival.arenatitle());
        row.set_winratio(rival.winratio());
        row.set_userfightingpower(rival.fightingpower());
    }
}

void replay(World& world, const Request& request, Response& reply) {
    const auto battle = world.battles.find(request.battleplayback().countid());
    if (battle == world.battles.end()) return refuse(reply, Arena::NoSuchBattle);
    *reply.mutable_battle() = battle->second.fight();
    // Set after the copy, which replaces the whole battle and would overwrite it.
    reply.mutable_battle()->set_battleid(battle->first);
}

// Whom the player may challenge

/// What every kind of row tells of him.
template <class Row>
void introduce(const Rival& rival, Row& row) {
    row.set_userid(rival.id);
    row.set_username(rival.name);
    row.set_guildname(rival.guild);
    // The leader's card, which makeRivals puts at the front.
    row.set_cardid(rival.cards[0]);
    row.set_arenapoint(rival.points);
    // Taken from the fixed place, so a rival keeps his title even when the player overtakes him.
    row.set_arenatitle(getTitle(rival.place));
    row.set_fightingpower(getPower(makeSide(rival)));
}

void addPlayer(const World& world, size_t index, Response& reply) {
    const Rival& rival = world.arena.rivals[index];
    protocol::GuildMember& row = *reply.add_usedguildmember();
    introduce(rival, row);
    row.set_arenarank(getRank(world, index));
    row.set_count(rival.fights);
    row.set_wincount(rival.wins);
}

void tellGuildMates(World& world, const Request&, Response& reply) {
    // Guild members who are not among the rivals are left out.
    for (const protocol::GuildMember& mate : Guilds::get().members)
        if (const auto rival = findRival(world, mate.userid())) addPlayer(world, *rival, reply);
}

void search(World& world, const Request& request, Response& reply) {
    // Any part of the name will do, with upper and lower case kept apart. An empty text is found
    // in every name and so lists all rivals.
    for (size_t rival = 0; rival < world.arena.rivals.size(); ++rival)
        if (world.arena.rivals[rival].name.find(request.guild().name()) != std::string::npos)
            addPlayer(world, rival, reply);
}

const Command commands[] = {
    {16, 1301, tellGuildMates}, {16, 1302, challenge},   {16, 1304, search},      {16, 1305, enter},
    {16, 1306, fightOpponent},  {16, 1307, tellRecords}, {16, 1308, tellRanking}, {16, 1309, reveal},
    {16, 1310, look},           {16, 1311, tellLook},    {14, 708, replay},
};

}  // namespace

/// Three bands of strength; the player's first guild mates are among them.
std::vector<Rival> Arena::makeRivals() {
    const char* names[] = {"Brunhild", "Ortwin", "Griselda", "Aldric",  "Cedany", "Dorian", "Elowen",
                           "Faramund", "Hesper", "Isolde",   "Kestrel", "Maelis", "Perrin", "Ysolt"};
    // 14 names with 9 bynames make 126 different rivals, exactly three bands of 42. A larger band
    // would read beyond this list.
    const char* bynames[] = {"", " Oak", " Ash", " Flint", " Wren", " Frost", " Vale", " Crow", " Reed"};
    const char* guilds[] = {"Ravenwatch", "Sunward", "Iron Kettle", "", "The Lanterns"};
    const struct {
        std::vector<std::string> leaders, others;
        int level;
    } bands[] = {
        {{"15640", "15140", "15440"}, {"10830", "10740", "10630", "19140", "19630", "19330"}, 30},
        {{"15221", "15222", "15621"}, {"10521", "10721", "10620", "19121", "19320", ""}, 14},
        {{"15310", "15110", "15111"}, {"10410", "10710", "10910", "19110", "", ""}, 1},
    };
    std::vector<Rival> rivals;
    for (int i = 0; i < 3 * BandSize; ++i) {
        const auto& band = bands[i / BandSize];
        Rival& rival = rivals.emplace_back(Rival{.id = std::to_string(3001 + i),
                                                 .name = std::string(names[i % 14]) + bynames[i / 14],
                                                 .guild = guilds[i % 5],
                                                 .place = i + 1,
                                                 .points = i < 56 ? 700 - 7 * i : 305 - 4 * (i - 56)});
        rival.cards = band.others;
        // Turns only the first three of the six cards. Together with the three leaders this gives
        // nine line-ups in a band.
        std::rotate(rival.cards.begin(), rival.cards.begin() + i / 3 % 3, rival.cards.begin() + 3);
        rival.cards.insert(rival.cards.begin(), band.leaders[i % 3]);
        // The level falls within a band: the first one begins at 34 and ends at 30.
        rival.level = band.level + (BandSize - 1 - i % BandSize) / 10;
    }
    const std::vector<protocol::GuildMember> mates = Guilds::makeMembers();
    // The first member is passed over. The others replace id, name and guild at the indexes 1, 22,
    // 43 and so on, but keep points and cards, so the order holds. There is room for six; a
    // seventh would lie beyond the end.
    for (size_t i = 1; i < mates.size(); ++i) {
        Rival& rival = rivals[1 + 21 * (i - 1)];
        rival.id = mates[i].userid();
        rival.name = mates[i].username();
        rival.guild = "Silver Harbour";
        rival.fights = int(i) + 2;
        rival.wins = int(i);
    }
    return rivals;
}

protocol::GameUser describe(const Rival& rival) {
    protocol::GameUser entry;
    introduce(rival, entry);
    // From 90 for the first place down to 27 for the last.
    entry.set_winratio(90 - rival.place / 2);
    return entry;
}

protocol::GameUser describePlayer(World& world) {
    const protocol::Hero side = leadOut(world, world.player.arenagroupid());
    protocol::GameUser entry = world.player;
    // An empty group has no first card to read, so the player's own card id stays.
    if (!side.card().empty()) entry.set_cardid(side.card(0).id());
    entry.set_rank(getRank(world));
    // The divisor is at least 1, as nobody has a total before the first fight. 7 wins out of 9
    // give 77.
    entry.set_winratio(100 * entry.arenabattlewin() / std::max(entry.arenabattletotal(), 1));
    entry.set_fightingpower(getPower(side));
    return entry;
}

// Sorted by rising last rank: a row covers the ranks after the row before it, and the search takes
// the first that fits.
static const struct {
    int lastRank;
    Prize prize;
} rankPrizes[] = {
    {1, {.gold = 50000, .money = 300, .extra = Prize::Card, .extraId = "15440"}},
    {2, {.gold = 40000, .money = 200, .extra = Prize::King, .extraCount = 20}},
    {3, {.gold = 30000, .money = 150, .extra = Prize::King, .extraCount = 10}},
    {10, {.gold = 20000, .money = 100, .extra = Prize::Knight, .extraCount = 200}},
    {50, {.gold = 10000, .money = 40, .extra = Prize::Knight, .extraCount = 100}},
    {100, {.gold = 5000, .extra = Prize::Normal, .extraCount = 100}},
    {1000, {.gold = 2000, .extraCount = 0}},
};

void tellArenaRewards(Response& reply) {
    for (const auto& [lastRank, prize] : rankPrizes) {
        protocol::EventRewardRule& row = *reply.add_usedeventrewardrule();
        row.set_value(lastRank);
        prize.describe(row);
        row.set_cardcount(prize.extraCount);
    }
}

void endArenaDay(World& world) {
    constexpr int Title = 9;
    constexpr int FarAhead = 500;
    constexpr int PointsOfDay = 60;  // he can win a hundred
    std::vector<Rival>& rivals = world.arena.rivals;
    // Keeps the top ahead: with 220 points for the player and 700 for the first rival, the lead is
    // below 500 and the whole first band gains 60. As all of it rises alike, the list stays
    // sorted.
    if (rivals[0].points < world.player.arenapoint() + FarAhead)
        for (int i = 0; i < BandSize; ++i) rivals[i].points += PointsOfDay;
    // Taken after the rivals have gained, so their new points count for the prize.
    const int rank = getRank(world);
    // Rank 12 is past the row for 10 and gets the one for 50. The return ends the search, so one
    // prize is given at most, and none without a rank.
    for (const auto& [lastRank, prize] : rankPrizes)
        if (rank > 0 && rank <= lastRank)
            return putAside(world, Title, "Place " + std::to_string(rank) + " of the day", prize);
}

int getArenaRest(const World& world) {
    // Never negative, so 0 means that the next fight may begin.
    return int(std::max(world.arena.restEnd - now(world), 0LL));
}
