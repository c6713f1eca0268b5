// How the war on the world map stands: theatres, bosses, the god skill, and who calls for help.

#include "server/War.h"

#include <algorithm>

#include "server/GameServer.h"

namespace {

constexpr int Minute = 60;
constexpr int Hour = 60 * Minute;
constexpr int SkillSeconds = 10 * Minute;
// Seconds between two calls for help from others.
constexpr int CallEvery = 7 * Minute;
constexpr int CallsAtStart = 4;
constexpr size_t MostDemons = 30;
constexpr int SkillRuns = 609;

// Brings a zone from one moment to the next. All times are seconds since the war's clock began.
void moveZoneOn(War::Theatre& theatre, int before, int now) {
    protocol::Zone& zone = theatre.zone;
    // A loop, because several openings may have passed since the last request. Malgrim's zone
    // opens at -1200 for 6600 seconds, so at 5400 it moves on to 6000, and its demons are all
    // back.
    while (now >= theatre.opensAt + theatre.openSeconds) {
        theatre.opensAt += theatre.openSeconds + theatre.closedSeconds;
        zone.set_leftcount(zone.demoncount());
    }
    // The others beat half of the demons while the zone is open.
    auto beatenAt = [&](int time) {
        // A running total: of 24000 demons in 2700 seconds, 6000 are beaten after 1350. Before the
        // opening it is 0.
        return int(1LL * zone.demoncount() * std::max(0, time - theatre.opensAt) / theatre.openSeconds / 2);
    };
    // Only the difference between the two totals is taken off, so whatever else has lowered the
    // count stays in force, and rounding doesn't add up over many small steps.
    zone.set_leftcount(std::max(0, zone.leftcount() - beatenAt(now) + beatenAt(before)));
    // Both are told relative to now, so the start is negative while the zone is open. Malgrim's
    // begins with -1200 and 5400.
    zone.set_starttime(std::to_string(theatre.opensAt - now));
    zone.set_endtime(std::to_string(theatre.opensAt + theatre.openSeconds - now));
}

/// Somebody has left a demon wounded; every third one calls only the guild.
void hearCall(War& war) {
    // Everything follows from the number, so the calls come out the same each time. Number 4 is a
    // demon of level 2 in theatre 1, found by comrade 4, with three fifths of its strength left,
    // and calls only the guild.
    const int number = war.callCount++;
    War::Demon& demon = war.addDemon(1 + number % 3, 1 + number % 2);
    // A finder marks the demon as a call: tellCalls and getRewardId pass over demons without one.
    demon.finder = getComrade(number).username();
    demon.finderCard = getComrade(number).cardid();
    demon.fight.set_fightuserid(getComrade(number).userid());
    demon.fight.set_residuehp(demon.fight.hp() * (2 + number % 3) / 5);
    demon.fight.set_helptype(number % 3 == 1 ? War::GuildCalled : War::WorldCalled);
    ++war.newCalls;
}

void tellTheatre(World& world, const Request& request, Response& reply) {
    enum { Same, Next, Previous };
    War& war = world.war;
    war.goOn();
    const int status = request.zone().status();
    // Going back is done by adding one less than the count, which keeps the remainder from turning
    // negative: with four theatres, (0 + 3) % 4 leads from the first to the last.
    const int step = status == Next ? 1 : status == Previous ? War::TheatreCount - 1 : 0;
    // A number out of range is clamped before the step. The result is remembered, because tellBoss
    // has no number of its own to go by.
    war.lastTheatre = (std::clamp(request.zone().zonenum(), 0, War::TheatreCount - 1) + step) % War::TheatreCount;
    const War::Theatre& theatre = war.theatres[war.lastTheatre];
    *reply.mutable_enchantment() = theatre.boss;
    *reply.mutable_zone() = theatre.zone;
    reply.set_fighttype(protocol::FIGHT_TYPE_1);
    reply.set_fightusernum(theatre.fighters);
    // At most eight fighters are shown, though the number above counts them all. Starting at 5
    // times the theatre gives each its own first face.
    for (int i = 0; i < std::min(theatre.fighters, 8); ++i)
        *reply.add_usedgameuser() = getComrade(5 * war.lastTheatre + i);
    tellSkillAndCalls(war, reply);
}

/// To the world and to the guild alike, the living demons first and of those the newest.
void tellCalls(World& world, const Request&, Response& reply) {
    War& war = world.war;
    war.goOn();
    // A reversed copy, since new demons are added at the end. The war keeps its own order, which
    // addDemon needs to drop the oldest.
    std::vector<War::Demon> demons(war.demons.rbegin(), war.demons.rend());
    // It has to be stable, or the newest would no longer come first within the living and the
    // rest.
    std::ranges::stable_partition(
        demons, [&](const War::Demon& demon) { return demon.fight.residuehp() > 0 && demon.escapesAt > war.now; });
    for (const War::Demon& demon : demons) {
        const protocol::ZoneFight& fight = demon.fight;
        // A call to the guild is hidden from a player who has none.
        if (demon.finder.empty() || (fight.helptype() == War::GuildCalled && world.player.guildid().empty())) continue;
        protocol::ZoneHelpUser& call = *reply.add_usedzonehelpuser();
        call.set_helpid(demon.getHelpId());
        call.set_fightid(fight.fightid());
        call.set_helptype(fight.helptype());
        call.set_username(demon.finder);
        call.set_cardid(demon.finderCard);
        call.set_demonid(fight.cardid());
        call.set_level(fight.level());
        call.set_zoneid(fight.zoneid());
        call.set_zonenum(fight.zonenum());
        call.set_hp(fight.hp());
        call.set_residuehp(fight.residuehp());
        call.set_expiretime(fight.expiretime());
        call.set_joined(fight.fightcount() > 0);
        call.set_jointimes(fight.fightcount());
        call.set_damage(fight.damage());
        call.set_countid(demon.getRewardId());
    }
    // The list has been seen, so the badge starts again from zero. tellWhatWaits only reads it.
    war.newCalls = 0;
}

void tellWhatWaits(World& world, const Request&, Response& reply) {
    world.war.goOn();
    reply.set_isnewhelp(world.war.newCalls);
    reply.set_rewardcount(int(
        std::ranges::count_if(world.war.demons, [](const War::Demon& demon) { return !demon.getRewardId().empty(); })));
}

void tellBoss(World& world, const Request&, Response& reply) {
    War& war = world.war;
    // Kept apart from lastTheatre, so that looking at other theatres afterwards doesn't change the
    // boss that was chosen here.
    war.bossTheatre = war.lastTheatre;
    *reply.mutable_enchantment() = war.theatres[war.bossTheatre].boss;
}

void startSkill(World& world, const Request&, Response& reply) {
    // The clock must move first, both to let an old skill run out and because startSkill reckons
    // its end from now.
    world.war.goOn();
    if (world.war.getSkillSeconds() > 0) return refuse(reply, SkillRuns);
    world.war.startSkill();
    tellSkillAndCalls(world.war, reply);
}

const Command commands[] = {
    {11, 1132, tellTheatre},
    {11, 1116, tellBoss},
    {11, 1126, [](World& world, const Request&, Response& reply) { reply.set_fighttimes(world.war.bossFights); }},
    {11, 1117, tellCalls},
    {11, 1129, tellWhatWaits},
    {9, 926, startSkill},
};

}  // namespace

// The war has no timer: each request that needs its state calls this first, and it catches up on
// all that happened since the last one.
void War::goOn() {
    // The first call sets the zero of the war's time, to which the plans in makeTheatres refer.
    if (began < 0) began = clock();
    const int before = now;
    // Time never runs backwards, even if the clock does.
    now = std::max(now, int(clock() - began));
    for (Theatre& theatre : theatres) moveZoneOn(theatre, before, now);
    if (getSkillSeconds() == 0) skillRuns = false;
    if (now >= nextCallAt) {
        // At least one call comes, and at the start as many as it takes to have four. The loop
        // ends because hearCall raises callCount.
        do hearCall(*this);
        while (callCount < CallsAtStart);
        // Reckoned from now and not from the time that was due, so a long absence brings one call
        // and not a flood of them.
        nextCallAt = now + CallEvery;
    }
    // Stops at 0. An escaped demon stays in the list, where tellCalls puts it behind the living.
    for (Demon& demon : demons) demon.fight.set_expiretime(std::to_string(std::max(0, demon.escapesAt - now)));
}

std::string War::Demon::getRewardId() const {
    // A reward waits only for a called demon that is dead, that the player has fought at least
    // once, and whose reward is not collected. Otherwise the id is empty, which the callers take
    // as no reward.
    const bool waits = !finder.empty() && fight.residuehp() == 0 && fight.fightcount() > 0 && !rewardCollected;
    return waits ? "r" + fight.fightid() : "";
}

War::Demon& War::addDemon(int level, int theatre) {
    // The oldest stands at the front. Erasing and adding move the others, so references and
    // pointers to demons must not be kept across this call.
    if (demons.size() >= MostDemons) demons.erase(demons.begin());
    const protocol::Hero horde = makeHorde(level);
    Demon& demon = demons.emplace_back();
    demon.escapesAt = now + Hour;
    protocol::ZoneFight& fight = demon.fight;
    fight.set_fightid(std::to_string(nextFightId++));
    fight.set_zoneid(theatres[theatre].zone.zoneid());
    fight.set_zonenum(theatre);
    fight.set_cardid(horde.card(0).id());
    fight.set_demonid(fight.cardid());
    fight.set_name(horde.name());
    fight.set_level(level);
    fight.set_hp(horde.maxhp());
    fight.set_residuehp(horde.maxhp());
    // A new demon has called nobody; hearCall sets the finder and the kind of call afterwards.
    fight.set_helptype(NobodyCalled);
    fight.set_expiretime(std::to_string(Hour));
    return demon;
}

// Takes the id of the fight or of the call for help. Null if neither is known.
War::Demon* War::findDemon(const std::string& id) {
    const auto found = std::ranges::find_if(
        demons, [&](const Demon& demon) { return demon.fight.fightid() == id || demon.getHelpId() == id; });
    return found == demons.end() ? nullptr : &*found;
}

void War::startSkill() {
    skillRuns = true;
    skillFreeAt = now + SkillSeconds;
}

std::array<War::Theatre, War::TheatreCount> War::makeTheatres() {
    enum { Fire = 1, Bridge = 3, Desert = 4 };
    struct Plan {
        const char* boss;
        int ground, demons, fighters, opensAt, openSeconds, closedSeconds;
    };
    // The newcomers' zone never closes; the third one opens a little after the player has come.
    constexpr Plan plans[] = {
        {"Gnawbone", Bridge, 4000, 3, -Hour, 24 * Hour, 0},
        {"Malgrim", Fire, 6000, 12, -20 * Minute, 110 * Minute, 10 * Minute},
        {"Sarrakh", Desert, 24000, 20, 5 * Minute, 45 * Minute, 15 * Minute},
        {"The Ash Queen", Fire, 60000, 140, -Hour, 5 * Hour, Hour},
    };
    std::array<Theatre, TheatreCount> theatres;
    // Needs a plan for every theatre, as the number is the index into both.
    for (int number = 0; number < TheatreCount; ++number) {
        const Plan& plan = plans[number];
        Theatre& theatre = theatres[number];
        theatre.opensAt = plan.opensAt;
        theatre.openSeconds = plan.openSeconds;
        theatre.closedSeconds = plan.closedSeconds;
        theatre.fighters = plan.fighters;

        protocol::Enchantment& boss = theatre.boss;
        boss.set_enchantmentid(std::to_string(number + 1));
        boss.set_enchantmentlevel(number + 1);
        boss.set_bossid("16140");
        boss.set_bossname(plan.boss);
        boss.set_maxhp(60000 * (number + 1));
        boss.set_hp(42000 * (number + 1));
        boss.set_population(6200);
        boss.set_maxpopulation(9000);

        protocol::Zone& zone = theatre.zone;
        zone.set_zoneid(std::to_string(number + 1));
        zone.set_enchantmentid(boss.enchantmentid());
        zone.set_zonenum(number);
        zone.set_areaflag(plan.ground);
        zone.set_demoncount(plan.demons);
        // A zone that is already open at the start has lost a tenth: 4000 demons begin as 3600,
        // while Sarrakh's 24000 are complete.
        zone.set_leftcount(plan.opensAt < 0 ? plan.demons * 9 / 10 : plan.demons);
    }
    return theatres;
}

// Only reads the state, so goOn has to come first for the seconds to be right.
void tellSkillAndCalls(const War& war, Response& reply) {
    reply.set_skilltime(std::to_string(war.getSkillSeconds()));
    reply.set_skillstate(war.skillRuns);
    reply.set_isnewhelp(war.newCalls);
}

protocol::GameUser getComrade(int number) {
    static const char* names[] = {"Aldric",   "Brunhild", "Dorian", "Cedany",  "Faramund", "Elowen",
                                  "Gwendal",  "Hesper",   "Jorund", "Isolde",  "Leofric",  "Kestrel",
                                  "Norwin",   "Maelis",   "Perrin", "Oriel",   "Quintus",  "Rosamund",
                                  "Theobald", "Sigrun",   "Ulric",  "Vespera", "Wystan",   "Ysolt"};
    static const char* cards[] = {"15142", "10531", "15232", "10621", "15440", "10112", "15111", "15222"};
    static const char* guilds[] = {"Silver Harbour", "Ravenwatch", "Sunward", ""};
    static const char* titles[] = {"Captain", "Knight", "Guardian", "Ranger"};
    // The same number always gives the same person, and after 24 they repeat: 26 is Dorian with id
    // 2002 again. The number must not be negative, since the remainder would be too.
    const int index = number % int(std::size(names));
    protocol::GameUser comrade;
    comrade.set_userid(std::to_string(2000 + index));
    comrade.set_username(names[index]);
    comrade.set_sex(index % 2 ? "1" : "0");
    comrade.set_cardid(cards[index % std::size(cards)]);
    // Every fourth comrade gets the empty name and so belongs to no guild.
    comrade.set_guildname(guilds[index % std::size(guilds)]);
    // Six names share a title, so 24 names need exactly these four; more names would need more
    // titles.
    comrade.set_exploittitle(titles[index / 6]);
    comrade.set_title(comrade.exploittitle());
    return comrade;
}
