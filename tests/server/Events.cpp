// What goes on at present: an event of every kind, their rules, the ranking of the harvest hunt, the seven days and the
// calendar of the month.

#include "server/Events.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <vector>

#include "server/Battles.h"
#include "server/Catalogue.h"
#include "server/GameServer.h"
#include "server/Prizes.h"

namespace {

// These ids are keys into `rules` as well as what the game is told. The hunt and its event of the
// day draw on the same points; the latter has no row in `running`, because `listEvents` derives it
// from the hunt's.
constexpr const char* Hunt = "40";
constexpr const char* HuntOfTheDay = "41";
constexpr const char* Places = "46";
constexpr int DaysOfMonth = 25;
constexpr int Boost = 1;  ///< an event's cycle
/// Of a card's own attack and health.
constexpr int BoostPercent = 120;
// The error code for one of the seven days that has not come yet or does not exist.
constexpr int NotYet = 1512;

// A row of the event list. The id is empty for the heroes' event alone, whose real one stands in
// the world. The picture goes without its ending, which `listEvents` adds.
struct Event {
    const char* id;
    int cycle;
    const char* picture;
    /// Three blanks end a line.
    const char* text;
    // False leaves the end time out of the reply.
    bool ends = true;
};

// The hunt has to stay first, because `listEvents` copies the first entry of its reply to make the
// event of the day.
const Event running[] = {
    {Hunt, 4, "hunt",
     "The harvest is in, and the   demons want their share.   Every one that you slay on   the world map earns points. "
     "     Whoever has enough of them   finds a prize in the town,   and each day has prizes of   its own."},
    {EventState::SevenDays, 7, "sevendays", "Come on seven days and take   a gift on each of them.", false},
    {"43", 9, "calendar",
     "Each day that you come is   stamped in the calendar.   Its gift waits for you among   the town's rewards.",
     false},
    {"44", 17, "firstpay", "Your first recharge, of any   size, brings a thank-you   from the royal treasury.", false},
    {"45", 6, "goals", "Grow with the town: there is   a reward for every level   on the list."},
    {Places, 18, "places",
     "Who has done most for the   realm? The first hundred of   the ranking are honoured   at the month's end."},
    {"47", 19, "stories", "Follow a hero's story to   its end, and the bards will   pay for the tale."},
    {"48", 20, "recharges", "All recharges of this week   add up to further rewards."},
    {"49", 14, "demons", "Demons roam in greater   numbers. Out to the map!"},
    {"50", 11, "wall", "The north wall needs every   sword. Hold your zone!"},
    {"51", 12, "help", "Answer calls for help and   share in the spoils."},
    {"52", 13, "boss", "A lord of demons has come.   Every blow is paid in gold."},
    {"53", 16, "fair", "The autumn fair is coming.   More will be told soon."},
    {"", Boost, "boost", "Two heroes fight with a fifth   more attack and health while   this event lasts."},
    {"54", 5, "friends", "Tell your friends your code.   You find it on the system   screen, with its rewards.", false},
    {"55", 8, "supper", "The inn has a new cook.   Nobody asks twice what is   in the stew."},
    {"56", 10, "market", "The shop has cut the price   of vouchers this week."},
    {"57", 15, "guilds", "Guilds are looking for   members. Join one today!"},
    {"58", 0, "chronicle",
     "The chronicle of Aldermoor      In the first year the wall   was built, and it held.   In the second the demons  "
     " learned to climb.   In the third the guilds   were founded, and the elves   came down from the hills.   In the "
     "fourth the tower rose   out of the marsh, and nobody   has seen its top.      The fifth year is yours.",
     false},
};

/// The rewards' titles have the same numbers.
enum RuleType { StoryEnd = 0, Points = 1, SignIn = 4, Friends = 5, Place = 7, Level = 8, Recharge = 10, Day = 11 };

// The type decides what the value counts: points, a level, gems bought, friends, a story's number,
// a day, or for `Place` the last rank that still gets the prize.
struct Rule {
    RuleType type;
    int value;
    Prize prize;
};

// By event id, though "invitation" is a key without a row in `running`. Within an event the values
// must differ: `payForDeeds` remembers a paid rule by event and value, so a second one with the
// same value would go unpaid. The places must rise, because `honourPlace` takes the first that
// fits.
const std::map<std::string, std::vector<Rule>> rules = {
    {Hunt,
     {{Points, 500, {.gold = 2000, .move = 10}},
      {Points, 2000, {.gold = 5000, .money = 50, .cardExp = 2000, .special = 5}},
      {Points, 5000, {.money = 100, .knight = 300, .extra = Prize::Card, .extraId = "10720"}},
      {Points, 12000, {.gold = 20000, .money = 300, .king = 10, .extra = Prize::Card, .extraId = "15230"}}}},
    {HuntOfTheDay, {{Points, 100, {.gold = 500}}, {Points, 400, {.gold = 1500, .normal = 100}}}},
    {"45",
     {{Level, 10, {.gold = 3000}},
      {Level, 20, {.money = 100, .knight = 200}},
      {Level, 30, {.special = 5, .power = 10, .queen = 10}}}},
    {Places,
     {{Place, 3, {.money = 500, .extra = Prize::Card, .extraId = "15230"}},
      {Place, 4, {.money = 300, .king = 10}},
      {Place, 10, {.money = 200, .knight = 300}},
      {Place, 100, {.gold = 10000}}}},
    {"47", {{StoryEnd, 1514001, {.gold = 5000, .reel = 5}}, {StoryEnd, 1554001, {.money = 80, .knight = 100}}}},
    {"48", {{Recharge, 300, {.gold = 10000}}, {Recharge, 1400, {.king = 20, .queen = 20}}}},
    {"invitation",
     {{Friends, 1, {.money = 20}},
      {Friends, 5, {.money = 100, .knight = 200}},
      {Friends, 20, {.money = 500, .extra = Prize::Card, .extraId = "10720"}}}},
};

// Day 1 stands at index 0. The length of this table is also the limit up to which `beginDay`
// counts `daysCome`, so a gift added here opens a further day.
const Prize sevenDays[] = {
    {.gold = 2000},
    {.money = 20, .move = 20},
    {.reel = 5, .normal = 100},
    {.gold = 5000, .extra = Prize::Card, .extraId = "10720"},
    {.knight = 100, .extra = Prize::Equipment, .extraId = "802"},
    {.gold = 10000, .money = 50, .queen = 10},
    {.king = 10, .extra = Prize::Card, .extraId = "15230"},
};

/// Gold on most days, money on every fifth, and vouchers between, enough to recruit with.
Prize getSignInPrize(int day) {
    // Day 5 gives 10 money, day 25 gives 50.
    if (day % 5 == 0) return {.money = 2 * day};
    // Days 3, 8, 13, 18 and 23 go on to the vouchers. The others grow with the day, from 200 gold
    // on day 1 to 4800 on day 24.
    if (day % 5 != 3) return {.gold = 200 * day};
    constexpr struct {
        int kind, count;
    } vouchers[] = {
        {Prize::Normal, 100}, {Prize::Knight, 100}, {Prize::Power, 2}, {Prize::Queen, 2}, {Prize::King, 10}};
    // Whole division turns those days into 0 to 4: day 13 gives index 2, which is two of `Power`.
    // Day 28 would read past the table, so the day must stay within `DaysOfMonth`, as it does in
    // both callers.
    return {.extra = vouchers[day / 5].kind, .extraCount = vouchers[day / 5].count};
}

// Adds a rule to the reply and returns it, so that a caller can still set the state that its own
// list needs. The id is the rule's position in this reply, counted from 1, and means nothing
// outside it.
protocol::EventRewardRule& tellRule(const Rule& rule, Response& reply) {
    protocol::EventRewardRule& told = *reply.add_usedeventrewardrule();
    told.set_ruleid(std::to_string(reply.usedeventrewardrule_size()));
    told.set_ruletype(rule.type);
    told.set_value(rule.value);
    rule.prize.describe(told);
    // Without an extra the count is told as 0, whatever `extraCount` holds.
    told.set_cardcount(rule.prize.extra == Prize::None ? 0 : rule.prize.extraCount);
    return told;
}

void listEvents(World& world, const Request&, Response& reply) {
    for (const Event& event : running) {
        // The cycle marks the row whose id comes from the world. While no heroes' event is on,
        // that id is empty and the row is left out.
        const std::string id = event.cycle == Boost ? world.events.heroes.id : event.id;
        if (id.empty()) continue;
        protocol::Event& told = *reply.add_usedevent();
        told.set_eventid(id);
        told.set_feventid(id);
        told.set_rewardcycle(event.cycle);
        told.set_eventpic(std::string(event.picture) + ".png");
        told.set_description(event.text);
        told.set_starttime("2026-10-01 08:00:00");
        if (event.ends) told.set_endtime("2036-10-31 22:00:00");
    }
    // Only the id is exchanged in the copy. `feventid` still names the hunt, which ties the event
    // of the day to it just as command 301 does for the poster.
    protocol::Event part = reply.usedevent(0);
    part.set_eventid(HuntOfTheDay);
    *reply.add_usedevent() = part;
}

// The request decides between three lists: the seven days by rule type, an event's rules by its
// id, and the arena's rewards when the id is empty. An id without rules gets an empty list, not a
// refusal.
void listRules(World& world, const Request& request, Response& reply) {
    enum DayState { Ready = 1, Later = 2, Taken = 3 };
    if (request.eventrewardrule().ruletype() == Day) {
        // With four days come and the first three taken, days 1 to 3 are `Taken`, day 4 is `Ready`
        // and days 5 to 7 are `Later`.
        for (int day = 1; day <= int(std::size(sevenDays)); ++day)
            tellRule({Day, day, sevenDays[day - 1]}, reply)
                .set_logineventstate(world.events.daysTaken.contains(day) ? Taken
                                     : day <= world.events.daysCome       ? Ready
                                                                          : Later);
    } else if (const auto found = rules.find(request.eventrewardrule().eventid()); found != rules.end()) {
        for (const Rule& rule : found->second) tellRule(rule, reply);
    } else if (request.eventrewardrule().eventid().empty()) {
        tellArenaRewards(reply);
    }
}

void giveDay(World& world, const Request& request, Response& reply) {
    const int day = request.eventrewardrule().value();
    // This also keeps the index below within the table, since `daysCome` stops at its length. A
    // request without a value asks for day 0 and ends here.
    if (day < 1 || day > world.events.daysCome) return refuse(reply, NotYet);
    // The insertion tests and records in one step. It must come after the check of the range, or a
    // day refused as too early would count as taken.
    if (!world.events.daysTaken.insert(day).second) return refuse(reply, TakenAlready);
    givePrize(world, sevenDays[day - 1], reply);
}

void listMonth(World& world, const Request&, Response& reply) {
    for (int day = 1; day <= DaysOfMonth; ++day)
        tellRule({SignIn, day, getSignInPrize(day)}, reply).set_state(day <= world.events.daysSigned);
    // Looking at the calendar settles the sign that `beginDay` has set to 1.
    world.player.set_signstate(0);
}

// The made-up score of every rank but the player's: 24000 for the first, 2000 for the 56th, 1153
// for the 100th. It never rises with the rank, which `getHuntRank` relies on.
int getHuntPoints(int rank) {
    return 120000 / (rank + 4);
}

/// Behind whoever has more points; 0 without any.
int getHuntRank(const World& world) {
    // With 1967 points the search passes rank 56, which has 2000, and stops at 57, which has 1967
    // as well: a tie goes to the player. It ends for any positive score, because the made-up ones
    // sink to 1 and below.
    int rank = world.events.points > 0 ? 1 : 0;
    while (rank > 0 && getHuntPoints(rank) > world.events.points) ++rank;
    return rank;
}

// The others are picked from the lists by rank, so a rank shows the same hunter in every request.
// The lists hold an empty card, an empty guild and long names in another script, so that the game
// has to show these too.
protocol::EventUser makeHunter(World& world, int rank, bool isPlayer) {
    const char* names[] = {"Brunhild", "Ortwin", "Griselda", "北墙守夜人的第十二把长剑", "Tamsin", "Aldric", "Maud"};
    const char* cards[] = {"15642", "15221", "10832", "15310", "", "10742"};
    const char* guilds[] = {"Silver Harbour", "", "Lantern Bearers", "银色港湾的守夜人兄弟会馆"};
    protocol::EventUser hunter;
    hunter.set_rank(rank);
    hunter.set_userintegral(isPlayer ? world.events.points : getHuntPoints(rank));
    hunter.set_username(isPlayer ? world.player.username() : names[rank % std::size(names)]);
    hunter.set_cardid(cards[rank % std::size(cards)]);
    if (isPlayer) {
        // The player appears with the leader of the chosen group, or without a card when that
        // group is empty.
        const protocol::Hero side = leadOut(world, world.player.usergroupid());
        hunter.set_cardid(side.card().empty() ? "" : side.card(0).id());
    }
    hunter.set_name(isPlayer ? world.player.guildname() : guilds[rank % std::size(guilds)]);
    hunter.set_exploittitle(isPlayer ? world.player.exploittitle() : rank <= 10 ? "Banneret" : "Squire");
    return hunter;
}

/// A hundred places, from the top or from fifty before the player's.
void listHunters(World& world, const Request& request, Response& reply) {
    // The player's own entry is sent beside the list, and only with points; a rank of 0 stands for
    // none.
    const int own = getHuntRank(world);
    if (own > 0) *reply.mutable_eventuser() = makeHunter(world, own, true);
    // A negative page asks for the part around the player. Without a rank there is no such part,
    // and the list stays empty.
    const bool aroundPlayer = request.event().page() < 0;
    if (aroundPlayer && own == 0) return;
    // Rank 57 gives the places 7 to 106, and rank 20 gives 1 to 100, as there is nothing before
    // the first.
    const int first = aroundPlayer ? std::max(1, own - 50) : 1;
    for (int rank = first; rank < first + 100; ++rank)
        *reply.add_usedeventuser() = makeHunter(world, rank, rank == own);
}

// A story counts as won once its last level, the one with the highest id, has an entry among the
// player's stars.
bool isWon(const World& world, int story) {
    const auto last = lookUp("SELECT level_id FROM gs_story_level WHERE story_id = ? ORDER BY level_id DESC LIMIT 1",
                             std::to_string(story));
    return world.levelStars.contains(last.at(0));
}

// Only looks; `payForDeeds` is what remembers that a rule has been paid.
bool isMet(const World& world, const std::string& event, const Rule& rule) {
    const EventState& events = world.events;
    switch (rule.type) {
        case Points:
            // The event of the day counts from the score at the day's beginning: 1967 before and
            // 2070 now make 103, enough for its first prize.
            return events.points - (event == HuntOfTheDay ? events.pointsBefore : 0) >= rule.value;
        case Level:
            return world.player.level() >= rule.value;
        case Recharge:
            return events.gemsBought >= rule.value;
        case StoryEnd:
            return isWon(world, rule.value);
        case Friends:
            return events.friends >= rule.value;
        default:
            return false;  // comes otherwise
    }
}

void honourPlace(World& world) {
    constexpr int Title = 1;
    const int place = world.getExploitPlace();
    const std::vector<Rule>& prizes = rules.at(Places);
    // The first bound that the place does not exceed wins: place 2 falls under 3, place 7 under
    // 10, and place 101 gets nothing.
    const auto prize = std::ranges::find_if(prizes, [=](const Rule& rule) { return place <= rule.value; });
    if (prize != prizes.end()) putAside(world, Title, "Place " + std::to_string(place) + " of the month", prize->prize);
}

// Building this table enters the handlers into the server's map before `main` runs. They are
// called with the server's lock held.
const Command commands[] = {
    {3, 301,
     [](World& world, const Request&, Response& reply) {
         const HeroEvent& heroes = world.events.heroes;
         reply.set_state(int(heroes.boosted.size()));
         // While the poster hangs, the hunt's event of the day is named instead of the heroes'
         // event, but the state still counts the boosted heroes.
         reply.mutable_event()->set_eventid(world.events.showsPoster ? HuntOfTheDay : heroes.id);
         reply.mutable_event()->set_feventid(world.events.showsPoster ? Hunt : heroes.id);
     }},
    {3, 302,
     [](World& world, const Request&, Response& reply) {
         for (const std::string& cardId : world.events.heroes.boosted) {
             protocol::EventCard& card = *reply.add_usedeventcard();
             card.set_eventid(world.events.heroes.id);
             card.set_cardid(cardId);
             card.set_atkup(BoostPercent);
             card.set_hpup(BoostPercent);
             card.set_spup(100);
         }
     }},
    {3, 308, listHunters},
    {3, 311, listEvents},
    {3, 318, listRules},
    {3, 319, listMonth},
    {3, 321, giveDay},
};

}  // namespace

// Changes the side in place, so it must be called once for each fight: 1000 health become 1200,
// and a second call would make 1440.
void boost(const HeroEvent& event, protocol::Hero& side) {
    for (protocol::Hero_Card& card : *side.mutable_card()) {
        if (!std::ranges::count(event.boosted, card.id())) continue;
        // The gain is taken from the old health, before that is overwritten, because the side's
        // totals need it too. Fractions are dropped: 1004 gives 1204, a gain of 200.
        const int more = card.hp() * BoostPercent / 100 - card.hp();
        card.set_hp(card.hp() + more);
        card.set_atk(card.atk() * BoostPercent / 100);
        // Both totals rise by the same amount, so they still fit the cards, and health that was
        // missing before is still missing.
        side.set_maxhp(side.maxhp() + more);
        side.set_curhp(side.curhp() + more);
    }
}

// The paid conditions go together with the counters; left in place, they would keep the new
// character from being paid for the same deeds. The heroes' event and the poster stay as they are.
void EventState::beginAnew() {
    daysCome = 0;
    daysTaken.clear();
    daysSigned = 0;
    friends = 0;
    points = pointsBefore = 0;
    gemsBought = 0;
    met.clear();
}

void stampCalendar(World& world) {
    int& day = world.events.daysSigned;
    // The places are honoured by the stamp after the 25th, not by the 25th itself, so this has to
    // look at the day before it moves on.
    if (day == DaysOfMonth) honourPlace(world);
    // 12 becomes 13, 25 becomes 1, and the 0 of a new character becomes 1 too. As `day` is a
    // reference, the gift below is already that of the new day.
    day = day % DaysOfMonth + 1;
    putAside(world, SignIn, "Day " + std::to_string(day) + " of the month", getSignInPrize(day));
}

// May be called as often as one likes, since a paid condition is skipped. From 1967 points, 33
// more reach "40/2000", which is paid at the next call and not again. Places are in `rules` too,
// but `isMet` turns them down.
void payForDeeds(World& world) {
    std::set<std::string>& met = world.events.met;
    for (const auto& [event, conditions] : rules)
        for (const Rule& rule : conditions) {
            const std::string condition = event + "/" + std::to_string(rule.value);
            if (met.contains(condition) || !isMet(world, event, rule)) continue;
            met.insert(condition);
            putAside(world, rule.type, "", rule.prize);
        }
}

void World::beginDay() {
    // A world as it is first built lends its values for what is refilled daily, so changing such a
    // default there changes the daily amount as well.
    const World fresh;
    purchasesAreOld = true;
    goods = fresh.goods;
    freeLines = fresh.freeLines;
    freeLuckyDraw = fresh.freeLuckyDraw;
    luckyDraws = fresh.luckyDraws;
    arena.fightsLeft = fresh.arena.fightsLeft;
    towerTries = fresh.towerTries;
    towerResets = fresh.towerResets;
    war.bossFights = fresh.war.bossFights;
    war.assaultsLeft = fresh.war.assaultsLeft;
    // These levels can be won afresh each day; the stars of the others stay.
    std::erase_if(levelStars, [](const auto& level) { return level.first.starts_with(HeroTrials); });

    events.daysCome = std::min(events.daysCome + 1, int(std::size(sevenDays)));
    // This and the next line belong together. With the old score kept, yesterday's points would be
    // paid again; with the conditions kept, "41/100" would not be paid today.
    events.pointsBefore = events.points;
    std::erase_if(events.met, [](const std::string& rule) { return rule.starts_with(HuntOfTheDay); });
    events.showsPoster = true;
    player.set_signstate(1);
    stampCalendar(*this);
    // The game shows eight card groups, and more can be bought and earned: only one friend brings another.
    const bool bringsGroup = ++events.friends == 4;
    // A friend comes with every new day, and the count also feeds the "invitation" rules, whose
    // prizes wait for `payForDeeds`.
    putAside(*this, Friends, "A friend has signed up",
             {.money = 20, .extra = bringsGroup ? Prize::CardGroup : Prize::None});
    putAside(*this, Level, "For a growing army", {.cardExp = 2000, .extra = Prize::CardRoom, .extraCount = 10});
    renewDailyTasks(*this);
}

// Nothing of the events is settled here: the month's places are honoured by `stampCalendar` when
// the next day begins.
void World::endDay() {
    endArenaDay(*this);
    payWarRanks(*this);
}
