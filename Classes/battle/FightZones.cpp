/*
 * Asks the server about zones, demons, calls for help and rankings, and turns the answers into
 * FieldMaps and counters in static fields. Most requests take the same path: refuse while bRun is
 * set, keep the arguments in fightParams, fill the request, and let the callback given to exchange
 * unpack the reply. That callback clears result, vresult or both before it looks at the code, so a
 * failure leaves them empty rather than stale. The requests share these two fields, so read them
 * before the next one overwrites them.
 */
#include <algorithm>

#include "battle/FightService.h"
#include "frame/helpers/TextHelpers.h"
#include "guild/GuildService.h"
#include "home/ConsumeService.h"
#include "login/LoginService.h"
#include "protocol/message.pb.h"

FieldMap FightService::result;
FieldMapList FightService::vresult;
int FightService::iHelpCount = 0;
FieldMapList FightService::vmapRewardList;
FieldMapList FightService::vmapRankInfoList;
FieldMapList FightService::mnpcs;
int FightService::iRewardCount = 0;
int FightService::iVal = 0;
int FightService::nRank = 0;

static constexpr int world = 11;
static constexpr int guildRanking = 2;

static void takeRewards(const Response& reply) {
    FightService::vmapRewardList.clear();
    for (const auto& reward : reply.usedeventuserreward())
        FightService::vmapRewardList.push_back(FightService::assembleReward(reward));
}

// The user_name decides whether a player is known. mnpcs is not emptied between replies, and the
// first entry for a name stays as it was, even if a later reply has other values for that player.
static void meet(const protocol::GameUser& player) {
    FieldMapList& met = FightService::mnpcs;
    if (std::ranges::none_of(met, [&](const FieldMap& known) { return known.text("user_name") == player.username(); }))
        met.push_back(FightService::assembleGameUser(player));
}

// Unlike getCurrentZonesInfo, this does not look at bRun itself and keeps nothing in fightParams.
// It replaces result and leaves vresult alone.
bool FightService::getCurrentZonesInfo1() {
    return ask(makeRequest(world, 1116),
               [](const Response& reply) { result = assembleEnchantment(reply.enchantment()); });
}

bool FightService::getCurrentZonesInfo(int zoneNum, int status) {
    if (bRun) return false;
    fightParams.zoneNum = zoneNum;
    // The status is kept in page, the same field that the rankings use for their page number.
    fightParams.page = status;
    Request request = makeRequest(world, 1132);
    request.mutable_zone()->set_zonenum(zoneNum);
    request.mutable_zone()->set_status(status);
    return exchange(request, false, [](const Response& reply, int code) {
        vresult.clear();
        result.clear();
        // Rewards, met players and iHelpCount are not cleared before this check, so after a
        // failure they still hold what an earlier reply brought.
        if (code != 0) return;
        // This replaces the whole map, so the other keys have to be added after it.
        result = assembleEnchantment(reply.enchantment());
        result["type"] = intToString(reply.fighttype());
        result["skill_time"] = reply.skilltime();
        result["skill_state"] = intToString(reply.skillstate());
        takeRewards(reply);
        // vresult has exactly one entry if the reply names a zone, and none otherwise; back()
        // relies on the push just before it.
        if (reply.has_zone()) {
            vresult.push_back(assembleZone(reply.zone()));
            vresult.back()["fightuser_num"] = std::to_string(reply.fightusernum());
        }
        for (const auto& player : reply.usedgameuser()) meet(player);
        iHelpCount = reply.isnewhelp();
    });
}

bool FightService::getAllMyDemonsInfo(const std::string& userId) {
    if (bRun) return false;
    fightParams.userId = userId;
    Request request = makeRequest(world, 1115);
    request.mutable_zoneuser()->set_userid(userId);
    return exchange(request, false, [](const Response& reply, int code) {
        vresult.clear();
        result.clear();
        if (code != 0) return;
        result = {{"guild_end_time", intToString(reply.demon().guildendtime())},
                  {"world_end_time", intToString(reply.demon().worldendtime())}};
        for (const auto& demon : reply.usedzonefight()) vresult.push_back(assembleDemon(demon));
    });
}

bool FightService::getIsZoneHelp() {
    return exchange(makeRequest(world, 1129), false, [](const Response& reply, int code) {
        // Only counts come back, yet vresult is emptied too, so take what you need from an earlier
        // list beforehand.
        vresult.clear();
        if (code != 0) return;
        iHelpCount = reply.isnewhelp();
        iRewardCount = reply.rewardcount();
    });
}

bool FightService::getAllMyAidInfo(const std::string& userId, int helpType) {
    if (bRun) return false;
    fightParams.userId = userId;
    fightParams.mode = helpType;
    Request request = makeRequest(world, 1117);
    request.mutable_zoneuser()->set_userid(userId);
    request.mutable_zoneuser()->set_helptype(helpType);
    return exchange(request, false, [](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        for (const auto& call : reply.usedzonehelpuser()) vresult.push_back(assembleZoneHelpUser(call));
        iHelpCount = reply.isnewhelp();
    });
}

bool FightService::getDemonsUserInfo(const std::string& helpId) {
    if (bRun) return false;
    // getHelp keeps the id of a fight in the same field, so what targetId means depends on which
    // request came last.
    fightParams.targetId = helpId;
    Request request = makeRequest(world, 1121);
    request.mutable_zonehelp()->set_helpid(helpId);
    return exchange(request, false, [](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        for (const auto& helper : reply.usedzonehelpuser()) vresult.push_back(assembleDemonsUserInfo(helper));
    });
}

// Sends the same command as getCurrentZoneRank, but names a zone and a period as well, and also
// brings the rewards. result gets the single entry of the reply and vresult the list.
bool FightService::getCurrentZoneInfo(int zoneNum, int period, const std::string& userId, int page, int rankType) {
    if (bRun) return false;
    fightParams.zoneNum = zoneNum;
    fightParams.period = period;
    fightParams.userId = userId;
    fightParams.page = page;
    fightParams.rankType = rankType;
    Request request = makeRequest(world, 1120);
    protocol::ZoneUser& ranking = *request.mutable_zoneuser();
    ranking.set_zonenum(zoneNum);
    ranking.set_period(period);
    ranking.set_userid(userId);
    ranking.set_page(page);
    ranking.set_ranktype(rankType);
    // rankType is captured by value, as the reply has to be read by what was asked for: 2 takes
    // the guild fields, anything else the players.
    return exchange(request, false, [rankType](const Response& reply, int code) {
        vresult.clear();
        result.clear();
        if (code != 0) return;
        takeRewards(reply);
        iVal = reply.zone().zonenum();
        if (rankType == guildRanking) {
            result = GuildService::assembleZoneGuild(reply.zoneguild());
            for (const auto& guild : reply.usedzoneguild()) vresult.push_back(GuildService::assembleZoneGuild(guild));
        } else {
            result = LoginService::assembleGameUser(reply.gameuser());
            for (const auto& player : reply.usedgameuser()) vresult.push_back(assembleGameUser(player));
        }
    });
}

// Leaves zone and period unset in the request; iVal then tells the zone that the reply names.
// vmapRankInfoList is replaced by a single row with rank and damage, while result is not touched.
bool FightService::getCurrentZoneRank(const std::string& userId, int page, int rankType) {
    if (bRun) return false;
    fightParams.userId = userId;
    fightParams.page = page;
    fightParams.rankType = rankType;
    Request request = makeRequest(world, 1120);
    protocol::ZoneUser& ranking = *request.mutable_zoneuser();
    ranking.set_userid(userId);
    ranking.set_page(page);
    ranking.set_ranktype(rankType);
    return exchange(request, false, [](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        const auto& player = reply.gameuser();
        nRank = player.rank();
        vmapRankInfoList = {{{"nRank", intToString(nRank)}, {"bossDamage", intToString(player.damage())}}};
        iVal = reply.zone().zonenum();
        for (const auto& other : reply.usedgameuser()) vresult.push_back(assemblRank(other));
    });
}

// The caller chooses the command number, which is also kept in fightParams. The reply goes through
// getTask before its calls for help replace vresult.
bool FightService::getHelp(int command, const std::string& fightId) {
    if (bRun) return false;
    fightParams.helpCommand = command;
    fightParams.targetId = fightId;
    Request request = makeRequest(world, command);
    request.mutable_zonefight()->set_fightid(fightId);
    return askAndBookFree(request, bookUserInfo, [](const Response& reply) {
        getTask(reply);
        vresult.clear();
        for (const auto& call : reply.usedzonehelpuser()) vresult.push_back(assembleZoneHelpUser(call));
    });
}

bool FightService::ZoneRewardRule(int zoneNum, int rewardType, int ruleType) {
    if (bRun) return false;
    fightParams.zoneNum = zoneNum;
    fightParams.rewardType = rewardType;
    fightParams.ruleType = ruleType;
    Request request = makeRequest(13, 1123);
    // The protocol:: is needed, because inside this method the bare name ZoneRewardRule means the
    // method itself.
    protocol::ZoneRewardRule& wanted = *request.mutable_zonerewardrule();
    wanted.set_zonenum(zoneNum);
    wanted.set_rewardtype(rewardType);
    wanted.set_ruletype(ruleType);
    return exchange(request, false, [](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        for (const auto& rule : reply.usedzonerewardrule()) vresult.push_back(assembleZoneRewardRule(rule));
    });
}

// Takes no arguments, so there is nothing to keep in fightParams, and bRun is not looked at here.
// ConsumeService::bookSkill is handed over to do the booking.
bool FightService::skillStart() {
    return askAndBookFree(makeRequest(9, 926), ConsumeService::bookSkill);
}

bool FightService::bossFightCount(const std::string& userId) {
    if (bRun) return false;
    fightParams.userId = userId;
    Request request = makeRequest(world, 1126);
    request.mutable_gameuser()->set_userid(userId);
    return exchange(request, false, [](const Response& reply, int code) {
        // Drops what other requests have put into result: afterwards it holds fight_times alone,
        // or nothing after a failure. vresult is kept.
        result.clear();
        if (code != 0) return;
        result["fight_times"] = intToString(reply.fighttimes());
    });
}
