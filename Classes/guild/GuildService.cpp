/*
 * Turns the calls of the guild screens into protocol requests and the replies into maps of
 * strings. The methods fill in a message and hand it to a few shared senders, whose handlers leave
 * the outcome in static fields for the screen's callback to read. Lists of guilds, members and
 * applicants all land in the same vresult, so a screen has to copy it before the next list is
 * asked for. Founding or leaving a guild also updates the player's own data, while other changes
 * leave no trace here.
 */
#include "guild/GuildService.h"

#include "frame/helpers/TextHelpers.h"
#include "protocol/message.pb.h"

// Numbers are stored as text too, and the screens turn them back with number(). The keys are what
// the rows look up, so a renamed key has to be changed there as well.
static FieldMap assembleGuild(const protocol::Guild& guild) {
    return {
        {"name", guild.name()},
        {"guild_id", guild.guildid()},
        {"creator", guild.creator()},
        {"pic_file", guild.picfile()},
        {"level", intToString(guild.level())},
        {"max_user", intToString(guild.maxuser())},
        {"create_time", guild.createtime()},
        {"modify_time", guild.modifytime()},
        {"count", intToString(guild.count())},
        {"description", guild.description()},
        {"notice", guild.notice()},
        {"state", intToString(guild.state())},
    };
}

// Serves members and applicants alike. Some keys differ from the names in the message, such as
// "vip" for viplevel.
static FieldMap assembleGuildMember(const protocol::GuildMember& member) {
    return {
        {"guild_id", member.guildid()},
        {"user_id", member.userid()},
        {"card_id", member.cardid()},
        {"username", member.username()},
        {"exploit", intToString(member.exploit())},
        {"exploit_title", member.exploittitle()},
        {"help_count", intToString(member.helpcount())},
        {"fighting_power", intToString(member.fightingpower())},
        {"arena_rank", intToString(member.arenarank())},
        {"role", intToString(member.role())},
        {"create_time", member.createtime()},
        {"modify_time", member.modifytime()},
        {"apply_id", member.applyid()},
        {"level", intToString(member.level())},
        {"vip", intToString(member.viplevel())},
    };
}

// An empty id is left unset in the message instead of being sent as an empty text. getApplys uses
// this to send the guild alone.
static Request makeMemberRequest(int command, const std::string& userId, const std::string& guildId = "") {
    Request request = makeRequest(2, command);
    if (!userId.empty()) request.mutable_guildmember()->set_userid(userId);
    if (!guildId.empty()) request.mutable_guildmember()->set_guildid(guildId);
    return request;
}

static Request makeGuildRequest(int command, const protocol::Guild& guild) {
    Request request = makeRequest(2, command);
    *request.mutable_guild() = guild;
    return request;
}

/// The game keeps none of this, but it shows it in lists.
bool GuildService::change(Request request) {
    return askAndBookFree(std::move(request), [](const Response&) {});
}

// The own guild

bool GuildService::getNotice(const std::string& userId) {
    // Sends the same command as getMyGuild but keeps just the two texts, so the guild in result is
    // not touched.
    return ask(makeMemberRequest(206, userId), [](const Response& reply) {
        notice = reply.guild().notice();
        desc = reply.guild().description();
    });
}

// The parameter notice hides the static field of that name. The static texts keep their old values
// until getNotice is called again.
bool GuildService::changeNotice(const std::string& userId, const std::string& guildId, const std::string& notice,
                                const std::string& description) {
    protocol::Guild guild;
    guild.set_guildid(guildId);
    guild.set_userid(userId);
    guild.set_notice(notice);
    guild.set_description(description);
    return ask(makeGuildRequest(210, guild));
}

bool GuildService::getMyGuild(const std::string& userId) {
    return exchange(makeMemberRequest(206, userId), false, [](const Response& reply, int code) {
        // Emptied before the code is looked at, so after an error there is no earlier guild left
        // to be taken for the current one.
        result.clear();
        if (code == 0) result = assembleGuild(reply.guild());
    });
}

// Founds a guild with two handlers: the first notes the new id or an empty text, the second books
// the founding in the player's data.
bool GuildService::createGuild(const std::string& userId, const std::string& name, const std::string& emblemFile) {
    protocol::Guild guild;
    guild.set_name(name);
    guild.set_creator(userId);
    guild.set_picfile(emblemFile);
    const Hear hear = [](const Response& reply, int code) {
        // The class name is needed here because the parameter name hides the static field. What is
        // stored is the guild's id, which createGuildCallback tests for being empty.
        GuildService::name = code == 0 ? reply.guild().guildid() : "";
    };
    // The name is captured as a copy, so the handler does not depend on the caller's string.
    // Booking takes the price off the gold by adding its negative, then enters the new guild's id
    // and name.
    return exchange(makeGuildRequest(201, guild), false, hear, [name](const Response& reply) {
        addUserInfo("game_gold", -FoundingPrice);
        setUserInfo(true, "guild_id", reply.guild().guildid());
        setUserInfo(true, "guild_name", name);
    });
}

bool GuildService::quitGuild(const std::string& userId, const std::string& guildId) {
    // Clears the player's guild_id, the value that the screens take as the sign of having no
    // guild.
    return askAndBookFree(makeMemberRequest(218, userId, guildId),
                          [](const Response&) { setUserInfo(true, "guild_id", ""); });
}

// All guilds

bool GuildService::askForGuilds(Request search, bool firstPage) {
    // An error leaves vresult empty, not filled with the previous list.
    return exchange(std::move(search), false, [firstPage](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        // The field pagesize is used as the number of pages: onTouchMoved stops when nPageCount
        // reaches it. Replies to later pages leave the number alone.
        if (firstPage) nMaxPage = reply.guild().pagesize();
        for (const auto& guild : reply.usedguild()) vresult.push_back(assembleGuild(guild));
    });
}

// Asks for page 1, of all guilds if the name is empty. A search goes this way too and so also
// overwrites nMaxPage.
bool GuildService::getAllGuilds(const std::string& userId, const std::string& name) {
    protocol::Guild search;
    search.set_name(name);
    search.set_page(1);
    search.set_userid(userId);
    return askForGuilds(makeGuildRequest(207, search), true);
}

// Carries no name, so it serves the full list and not a search. Asked for page 1 it still leaves
// nMaxPage as it is, unlike getAllGuilds.
bool GuildService::getLimitAllGuilds(int page, const std::string& userId) {
    protocol::Guild search;
    search.set_page(page);
    search.set_userid(userId);
    search.set_guildid("");
    return askForGuilds(makeGuildRequest(207, search), false);
}

// Applications

bool GuildService::joinGuild(const std::string& userId, const std::string& guildId) {
    Request request = makeRequest(2, 211);
    request.mutable_guildapply()->set_userid(userId);
    request.mutable_guildapply()->set_guildid(guildId);
    // Nothing is noted here about the application; marking the row is left to the screen.
    return change(request);
}

// Applicants come as guild members and replace whatever list was in vresult. Their "apply_id" is
// what passApply and delApply need.
bool GuildService::getApplys(const std::string& guildId) {
    return askForMembers(makeMemberRequest(214, "", guildId));
}

bool GuildService::passApply(const std::string& applyId, const std::string& guildId, const std::string& userId) {
    return answerApply(applyId, guildId, userId, true);
}

bool GuildService::delApply(const std::string& applyId, const std::string& guildId, const std::string& userId) {
    return answerApply(applyId, guildId, userId, false);
}

// One command carries both answers, and the status alone tells acceptance from refusal. The userId
// is sent along with the application and the guild.
bool GuildService::answerApply(const std::string& applyId, const std::string& guildId, const std::string& userId,
                               bool accept) {
    Request request = makeRequest(2, 215);
    protocol::GuildApply& apply = *request.mutable_guildapply();
    apply.set_applyid(applyId);
    apply.set_guildid(guildId);
    apply.set_userid(userId);
    apply.set_status(accept);
    return change(request);
}

// Members

bool GuildService::askForMembers(Request request) {
    // Works like askForGuilds, with an empty list after an error, but has no pages and leaves
    // nMaxPage alone.
    return exchange(std::move(request), false, [](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        for (const auto& member : reply.usedguildmember()) vresult.push_back(assembleGuildMember(member));
    });
}

// The request carries a guild message although members come back; the player's id goes along in
// it.
bool GuildService::getMembers(const std::string& guildId, const std::string& userId) {
    protocol::Guild guild;
    guild.set_guildid(guildId);
    guild.set_userid(userId);
    return askForMembers(makeGuildRequest(208, guild));
}

// In this and the next three commands the message's own user id is that of the member concerned,
// not of the player who acts. Here the player goes into handlersid, so swapping the two arguments
// would aim the command at the wrong person.
bool GuildService::upRole(const std::string& userId, const std::string& guildId, const std::string& memberId) {
    Request request = makeMemberRequest(216, memberId, guildId);
    request.mutable_guildmember()->set_handlersid(userId);
    return change(request);
}

// Takes no guild id, unlike its counterpart upRole, so the guild stays unset in the message.
bool GuildService::downRole(const std::string& userId, const std::string& memberId) {
    Request request = makeMemberRequest(217, memberId);
    request.mutable_guildmember()->set_handlersid(userId);
    return change(request);
}

bool GuildService::delMember(const std::string& guildId, const std::string& userId, const std::string& memberId) {
    Request request = makeMemberRequest(204, memberId, guildId);
    // For this command the acting player belongs in uid, not in handlersid as for the changes of
    // role.
    request.mutable_guildmember()->set_uid(userId);
    return change(request);
}

bool GuildService::transferGuild(const std::string& guildId, const std::string& userId, const std::string& memberId) {
    Request request = makeMemberRequest(213, memberId, guildId);
    // The member in the request is the one who takes over, and the player who hands over is named
    // as the predecessor.
    request.mutable_guildmember()->set_predecessorid(userId);
    return change(request);
}

// The war

FieldMap GuildService::assembleZoneGuild(const protocol::ZoneGuild& guild) {
    // The keys guild_id, name and pic_file agree with those of assembleGuild, so code that reads
    // just these works with either map. Exploit, page and rank are stored as text like the numbers
    // above.
    return {
        {"zone_id", guild.zoneid()},         {"guild_id", guild.guildid()}, {"exploit", intToString(guild.exploit())},
        {"page", intToString(guild.page())}, {"card_id", guild.cardid()},   {"rank", intToString(guild.rank())},
        {"pic_file", guild.picfile()},       {"name", guild.name()},
    };
}
