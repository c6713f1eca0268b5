// Guilds. Everybody may do everything, and whoever applies is taken in by the time he looks again.

#include <algorithm>

#include "server/GameServer.h"
#include "server/Guilds.h"

namespace {

using protocol::Guild;
using protocol::GuildMember;

enum Role { Chairman = 1, ViceChairman = 2, Member = 3 };
constexpr int RowsOfPage = 10;
constexpr int NoGuild = 202;
constexpr int NoGold = 600;

// Commands and tests share this one object. Asking `get()` builds it if no other file has done so
// yet, so the order in which files are initialised does not matter.
Guilds& known = Guilds::get();

void refuse(Response& reply, int code) {
    reply.set_status(protocol::STATUS_2);
    reply.set_errorcode(code);
}

// The pointer leads into the vector and holds until a guild is added or removed. An unknown id
// gives null.
Guild* findGuild(const std::string& guildId) {
    auto guild = std::ranges::find(known.guilds, guildId, &Guild::guildid);
    return guild == known.guilds.end() ? nullptr : &*guild;
}

void setRole(const std::string& userId, Role role) {
    for (GuildMember& member : known.members)
        if (member.userid() == userId) member.set_role(role);
}

// The row is a snapshot of the player; later `answerMembers` renews its fighting power, but not
// level or exploit. Callers set the player's guild first, since the row takes over its id.
void addPlayer(World& world, Role role) {
    const protocol::GameUser player = describePlayer(world);
    GuildMember& member = known.members.emplace_back();
    member.set_guildid(player.guildid());
    member.set_userid(player.userid());
    member.set_username(player.username());
    member.set_cardid(player.cardid());
    member.set_exploittitle(player.exploittitle());
    member.set_role(role);
    member.set_level(player.level());
    member.set_viplevel(player.viplevel());
    member.set_fightingpower(player.fightingpower());
    member.set_exploit(player.exploitpoint());
}

void answerOwnGuild(World& world, const Request&, Response& reply) {
    // Comes before the search, because it may give the player the very guild that is then looked
    // up.
    joinGuild(world);
    const Guild* guild = findGuild(world.player.guildid());
    if (!guild) return refuse(reply, NoGuild);
    *reply.mutable_guild() = *guild;
}

// Finds names that contain the text, upper and lower case being different; an empty text finds
// every guild.
void answerGuilds(World&, const Request& request, Response& reply) {
    std::vector<const Guild*> found;
    for (const Guild& guild : known.guilds)
        if (guild.name().find(request.guild().name()) != std::string::npos) found.push_back(&guild);
    // Rounds up: 24 guilds make (24 + 9) / 10 = 3 pages, none make 0.
    reply.mutable_guild()->set_pagesize(int(found.size() + RowsOfPage - 1) / RowsOfPage);
    // Pages count from 1; 0 or less means the first. Page 3 of 24 guilds gives rows 20 to 23, page
    // 4 starts at 30 and stays empty without a refusal.
    const size_t first = size_t(std::max(0, request.guild().page() - 1)) * RowsOfPage;
    for (size_t i = first; i < std::min(found.size(), first + RowsOfPage); ++i) *reply.add_usedguild() = *found[i];
}

void answerMembers(World& world, const Request&, Response& reply) {
    if (world.player.guildid().empty()) return refuse(reply, NoGuild);
    for (GuildMember& member : known.members) {
        if (member.userid() == world.player.userid()) member.set_fightingpower(describePlayer(world).fightingpower());
        *reply.add_usedguildmember() = member;
    }
}

void found(World& world, const Request& request, Response& reply) {
    const int goldLeft = world.player.gamegold() - 200'000;
    // Exactly 200,000 gold is enough and leaves 0. A refusal comes before anything has changed.
    if (goldLeft < 0) return refuse(reply, NoGold);
    world.player.set_gamegold(goldLeft);
    Guild guild = request.guild();
    // The 25th guild gets "25". Ids stay distinct as long as guilds are added but not taken out of
    // the list.
    guild.set_guildid(std::to_string(known.guilds.size() + 1));
    guild.set_maxuser(30);
    guild.set_count(1);
    known.guilds.push_back(guild);
    world.player.set_guildid(guild.guildid());
    world.player.set_guildname(guild.name());
    // The list holds the people of one guild, so the old ones make way for the founder.
    known.members.clear();
    addPlayer(world, Chairman);
    known.applicants.clear();
    *reply.mutable_guild() = guild;
}

// Status 1 takes the applicant in, another one just drops him; an unknown application is passed
// over without a refusal. The row is copied before `erase` destroys it.
void answerApplicant(World&, const Request& request, Response&) {
    const protocol::GuildApply& answer = request.guildapply();
    auto applicant = std::ranges::find(known.applicants, answer.applyid(), &GuildMember::applyid);
    if (applicant == known.applicants.end()) return;
    if (answer.status() == 1) known.members.push_back(*applicant);
    known.applicants.erase(applicant);
}

// Nothing reads the array; its entries do their work in the constructor of `Command` while the
// program starts.
const Command commands[] = {
    {2, 201, found},
    {2, 204,
     [](World&, const Request& request, Response&) {
         std::erase_if(known.members,
                       [&](const GuildMember& member) { return member.userid() == request.guildmember().userid(); });
     }},
    {2, 206, answerOwnGuild},
    {2, 207, answerGuilds},
    {2, 208, answerMembers},
    {2, 210,
     [](World&, const Request& request, Response& reply) {
         Guild* guild = findGuild(request.guild().guildid());
         if (!guild) return refuse(reply, NoGuild);
         guild->set_notice(request.guild().notice());
         guild->set_description(request.guild().description());
     }},
    {2, 211,
     [](World&, const Request& request, Response& reply) {
         Guild* guild = findGuild(request.guildapply().guildid());
         if (!guild) return refuse(reply, NoGuild);
         // Marks an application for `joinGuild`. Several guilds can carry the mark at once.
         guild->set_state(1);
     }},
    {2, 213,
     [](World&, const Request& request, Response&) {
         // The old chairman steps down first, so that equal ids would still leave a chairman.
         setRole(request.guildmember().predecessorid(), Member);
         setRole(request.guildmember().userid(), Chairman);
     }},
    {2, 214,
     [](World&, const Request&, Response& reply) {
         for (const GuildMember& applicant : known.applicants) *reply.add_usedguildmember() = applicant;
     }},
    {2, 215, answerApplicant},
    {2, 216, [](World&, const Request& request, Response&) { setRole(request.guildmember().userid(), ViceChairman); }},
    {2, 217, [](World&, const Request& request, Response&) { setRole(request.guildmember().userid(), Member); }},
    {2, 218,
     [](World& world, const Request&, Response&) {
         world.player.clear_guildid();
         world.player.clear_guildname();
     }},
};

struct Person {
    // Rows are filled by position: Velma's 12, 2, 8420, 640, 18 are level, vip, power, exploit and
    // helped.
    const char *name, *cardId, *title;
    int role, level, vip, power, exploit, helped;
};

std::vector<GuildMember> makePeople(const std::vector<Person>& people, int firstId) {
    std::vector<GuildMember> members;
    for (const Person& person : people) {
        GuildMember& member = members.emplace_back();
        member.set_guildid("3");
        // The new row is counted already, hence the - 1: from 1001 on, the first person gets 1001
        // and the second 1002.
        member.set_userid(std::to_string(firstId + int(members.size()) - 1));
        member.set_username(person.name);
        member.set_cardid(person.cardId);
        member.set_exploittitle(person.title);
        member.set_role(person.role);
        member.set_level(person.level);
        member.set_viplevel(person.vip);
        member.set_fightingpower(person.power);
        member.set_exploit(person.exploit);
        member.set_helpcount(person.helped);
    }
    return members;
}

}  // namespace

void joinGuild(World& world) {
    // Of several marked guilds the first in the list wins, whichever the player asked first.
    const auto guild = std::ranges::find(known.guilds, 1, &Guild::state);
    if (!world.player.guildid().empty() || guild == known.guilds.end()) return;
    world.player.set_guildid(guild->guildid());
    world.player.set_guildname(guild->name());
    for (Guild& other : known.guilds) other.clear_state();
    known.applicants.clear();
    // A player who has left through 218 still has his old row, which would otherwise stand beside
    // the new one.
    std::erase_if(known.members, [&](const GuildMember& member) { return member.userid() == world.player.userid(); });
    addPlayer(world, Member);
}

Guilds& Guilds::get() {
    // Built once, at the first call. Servers in one process share it, and so they share each
    // change.
    static Guilds guilds;
    return guilds;
}

std::vector<Guild> Guilds::makeGuilds() {
    const struct {
        const char *name, *motto;
    } guilds[] = {
        {"Ravenwatch", "We see you first."},
        {"Sunward", "Up before the sun, and stronger than the day before."},
        {"Silver Harbour", "A safe place for every ship. Please bring your own boat."},
        {"晨曦", "欢迎每一位热爱冒险的朋友,我们每晚九点一起讨伐首领。"},
        {"Iron Kettle", "First tea, then war."},
        {"The Lanterns", "Nobody is left in the dark."},
        {"Old Oaks", "Slow but steady."},
        {"Night Ferry", ""},
        {"Thornwall", "Level 30 and above. We fight in the ranking every week, without excuse."},
        {"Three Rivers", "Come as you are."},
    };
    std::vector<Guild> all;
    for (int i = 0; i < 24; ++i) {
        // Ten samples serve 24 guilds: Ravenwatch comes back as "Ravenwatch II" at 10 and
        // "Ravenwatch III" at 20.
        const auto& sample = guilds[i % 10];
        Guild& guild = all.emplace_back();
        guild.set_guildid(std::to_string(i + 1));
        guild.set_name(i < 10 ? sample.name : std::string(sample.name) + (i < 20 ? " II" : " III"));
        guild.set_description(sample.motto);
        guild.set_notice("Tonight at nine we call each other to every demon. Please look in.");
        // Gives 1 to 19: 3 becomes 21 % 19 + 1 = 3, and from 19 on the pictures repeat.
        guild.set_picfile(std::to_string(i * 7 % 19 + 1) + ".png");
        guild.set_count(30 - i);
        guild.set_maxuser(30);
        // Three neighbours share a level, from 9 for the first down to 2 for the last.
        guild.set_level(9 - i / 3);
    }
    return all;
}

/// The player comes first.
std::vector<GuildMember> Guilds::makeMembers() {
    return makePeople(
        {
            {"Velma", "15232", "Squire", Chairman, 12, 2, 8420, 640, 18},
            {"Edda", "15142", "Knight", ViceChairman, 31, 7, 40210, 15800, 214},
            {"Bran", "10531", "Guardian", ViceChairman, 24, 0, 22650, 6120, 97},
            {"林间风", "10621", "Ranger", Member, 19, 1, 15300, 2480, 40},
            {"Old_Tormund", "15440", "Ranger", Member, 18, 0, 14980, 2210, 3},
            {"Sunniva", "10112", "Squire", Member, 14, 3, 9700, 910, 12},
            {"Rowan", "15111", "Recruit", Member, 6, 0, 2310, 80, 0},
        },
        1001);
}

std::vector<GuildMember> Guilds::makeApplicants() {
    std::vector<GuildMember> applicants = makePeople(
        {
            {"Bernard_1234", "15222", "Ranger", Member, 22, 4, 18200, 3010, 0},
            {"Kestrel", "10621", "Captain", Member, 35, 9, 51800, 41200, 0},
            {"石头", "10410", "Squire", Member, 11, 0, 7150, 520, 0},
            {"Maelis", "15142", "Recruit", Member, 5, 0, 1980, 40, 0},
            {"Theobald", "10531", "Squire", Member, 13, 1, 8890, 730, 0},
        },
        2001);
    // `answerApplicant` searches by this id: user 2001 applies as "a2001".
    for (GuildMember& applicant : applicants) applicant.set_applyid("a" + applicant.userid());
    return applicants;
}
