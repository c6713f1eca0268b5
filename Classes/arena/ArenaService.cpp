/*
 * Sends the arena's requests and turns the protobuf replies into records of text fields, which
 * screens read from the shared static members. Most requests only fill `vresult`, or `result` as
 * well, and the next reply overwrites them. Those that change what the player owns or how he
 * stands also pass a booking, which updates the session record apart from the function that fills
 * the shared fields. The assembling functions fix the keys, so renaming one means changing the
 * screens that read it.
 */
#include "arena/ArenaService.h"

#include "battle/FightService.h"
#include "cards/CardBooking.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

namespace {

constexpr int DailyRanking = 2;

// Takes a repeated field of whatever message type and keeps the server's order; an empty field
// gives an empty list.
template <class Messages, class Assemble>
FieldMapList assembleAll(const Messages& messages, Assemble assemble) {
    FieldMapList records;
    for (const auto& message : messages) records.push_back(assemble(message));
    return records;
}

Request makeLookRequest(int command, int level) {
    Request request = makeRequest(16, command);
    request.mutable_arenapkuser()->set_difficultylevel(level);
    return request;
}

}  // namespace

bool ArenaService::getGuildPlayer() {
    return askForPlayers(makeRequest(16, 1301));
}

bool ArenaService::getQueryPlayer(const std::string& name) {
    Request request = makeRequest(16, 1304);
    // The player's name that is searched for travels in the name field of the guild message.
    request.mutable_guild()->set_name(name);
    return askForPlayers(request);
}

bool ArenaService::askForPlayers(const Request& request) {
    return ask(request,
               [](const Response& reply) { vresult = assembleAll(reply.usedguildmember(), assemblGuildPlayer); });
}

bool ArenaService::getOpponent() {
    // The booking is made before the request leaves, because it has to remember the session record
    // as it was at that moment.
    return askAndLearn(makeRequest(16, 1305), makeStandingBooking(), takeOpponents);
}

ServiceBase::Read ArenaService::makeStandingBooking() {
    // `before` is a copy; a reference would always equal the current record and the test would
    // mean nothing. Each key is compared by itself: if "win_ratio" was 50 when asked and a fight
    // has since made it 55, the reply's value is dropped, while an unchanged "arena_usable_point"
    // is still updated.
    return [before = baseInfo.gameUserInfo](const Response& reply) {
        const auto take = [&](bool present, const std::string& key, int value) {
            if (baseInfo.gameUserInfo.text(key) == before.text(key)) setUserInfo(present, key, intToString(value));
        };
        take(reply.has_gameuser(), "arena_usable_point", reply.gameuser().arenausablepoint());
        take(reply.has_gameuser(), "win_ratio", reply.gameuser().winratio());
        take(true, "fight_times", reply.fighttimes());  // left out when there are none
    };
}

void ArenaService::takeOpponents(const Response& reply) {
    // If the reply has no player, protobuf gives a default message here, so the fields below are
    // still filled, with default values.
    const protocol::GameUser& player = reply.gameuser();
    result = {
        {"exploit_rank", intToString(player.rank())},
        {"arena_title", player.arenatitle()},
        {"arena_point", intToString(player.arenapoint())},
        {"fight_power", intToString(player.fightingpower())},
        {"win_ratio", intToString(player.winratio())},
        {"arena_usable_point", intToString(player.arenausablepoint())},
    };
    leftTime = reply.arenatime();
    coldTime = reply.arenapktime();
    fightTimes = intToString(reply.fighttimes());
    vNumresult = assembleAll(reply.usedarenapkuserlist(), FightService::assembleViewNum);
    vresult = assembleAll(reply.usedarenapkuser(), assemblOpponent);
}

bool ArenaService::getReplayData(int type) {
    Request request = makeRequest(16, 1307);
    request.set_opponenttype(type);
    return ask(request,
               [](const Response& reply) { vresult = assembleAll(reply.usedbattleplayback(), assemblReplay); });
}

bool ArenaService::getCurrentArenaRank(int page) {
    Request request = makeRequest(16, 1308);
    request.mutable_zoneuser()->set_page(page);
    request.set_ranktype(DailyRanking);
    return ask(request, [](const Response& reply) {
        nRank = reply.gameuser().rank();
        vresult = assembleAll(reply.usedgameuser(), assemblArenaRank);
    });
}

// The rules of an event are asked for in the same way, with its id.
bool ArenaService::getArenaRewardRule() {
    // The callback also receives the code, so that a failure empties `vresult` instead of leaving
    // the records of an earlier request to be taken for rules.
    return exchange(makeRequest(3, 318), false, [](const Response& reply, int code) {
        vresult = code == 0 ? assembleAll(reply.usedeventrewardrule(), assembleRewardRule) : FieldMapList();
    });
}

bool ArenaService::getOneCardWithPos(int level, int position) {
    Request request = makeLookRequest(1309, level);
    request.mutable_arenapkuser()->set_position(position);
    // Here the presence of the field decides, not its value: a player who spends his last 1000
    // gold is told 0, and that 0 must be booked. getTwoRandomCard can't do the same, since its
    // free looks would wipe out the gold on record.
    const Read booking = [](const Response& reply) { bookLook(reply, reply.has_gold()); };
    return askAndBook(request, booking, [](const Response& reply) {
        takeCards(reply);
        // The reply names no seen places, so older ones are removed before getSeenPlaces could
        // read them as current.
        result.clear();
    });
}

bool ArenaService::getTwoRandomCard(int level, int position) {
    Request request = makeLookRequest(1310, level);
    request.mutable_arenapkuser()->set_position(position);
    // A look that costs nothing may tell of 0 gold.
    const Read booking = [](const Response& reply) { bookLook(reply, reply.gold() != 0); };
    return askAndBookFree(request, booking, [](const Response& reply) {
        takeCards(reply);
        result = assemblAPK(reply.arenapkuser());
    });
}

// `reply.gold()` is stored as the new balance, not subtracted from the old one. New cards are
// booked whether or not gold is told.
void ArenaService::bookLook(const Response& reply, bool tellsGold) {
    setUserInfo(tellsGold, "game_gold", intToString(reply.gold()));
    bookNewCards(reply);
}

void ArenaService::takeCards(const Response& reply) {
    getTask(reply);
    // A reply without cards leaves the list empty, which ArenaSee takes as a place where nobody
    // stands.
    vresult = assembleAll(reply.usedusercard(), assemblCard);
}

// Gives the same fields in `result` as getTwoRandomCard but books nothing and brings no cards, so
// ArenaSee can use it to check before a step that may cost gold.
bool ArenaService::getViewNum(int level) {
    return ask(makeLookRequest(1311, level), [](const Response& reply) {
        result = assemblAPK(reply.arenapkuser());
        vresult.clear();
    });
}

FieldMap ArenaService::assemblGuildPlayer(const protocol::GuildMember& player) {
    return {
        {"userd_id", player.userid()},
        {"arenaexploit", intToString(player.arenapoint())},
        {"user_name", player.username()},
        {"fight_power", intToString(player.fightingpower())},
        {"arena_rank", intToString(player.arenarank())},
        {"card_id", player.cardid()},
        {"arena_title", player.arenatitle()},
        {"guild_name", player.guildname()},
        {"count", intToString(player.count())},
        {"wincount", intToString(player.wincount())},
    };
}

FieldMap ArenaService::assemblOpponent(const protocol::ArenaPkUser& opponent) {
    return {
        {"DifficultyLevel", intToString(opponent.difficultylevel())},
        {"FightingPower", intToString(opponent.fightingpower())},
        {"WinRatio", intToString(opponent.winratio())},
    };
}

// The names "card1" to "card6" are put together from a number in ArenaSee::getSeenPlaces, so a
// search for the full key doesn't find that use.
FieldMap ArenaService::assemblAPK(const protocol::ArenaPkUser& opponent) {
    return {
        {"viewNum", intToString(opponent.viewnum())}, {"card1", intToString(opponent.card1())},
        {"card2", intToString(opponent.card2())},     {"card3", intToString(opponent.card3())},
        {"card4", intToString(opponent.card4())},     {"card5", intToString(opponent.card5())},
        {"card6", intToString(opponent.card6())},
    };
}

// "start" holds the star, and "sklvH", "sklvF" and "sklvB" the levels of the hero, active and
// assist skills. ArenaSee translates them back into the catalogue's column names.
FieldMap ArenaService::assemblCard(const protocol::UserCard& card) {
    return {
        {"pos", intToString(card.position())},
        {"card_id", card.cardid()},
        {"hp", intToString(card.hp())},
        {"atk", intToString(card.atk())},
        {"sp", intToString(card.sp())},
        {"start", intToString(card.star())},
        {"level", intToString(card.level())},
        {"sklvH", intToString(card.heroskilllevel())},
        {"sklvF", intToString(card.activeskilllevel())},
        {"sklvB", intToString(card.assistskilllevel())},
    };
}

// The same message type feeds takeOpponents, but with other keys: "arenaPoint" here is
// "arena_point" there, so the records can't stand in for each other.
FieldMap ArenaService::assemblArenaRank(const protocol::GameUser& player) {
    return {
        {"userName", player.username()},
        {"arenaPoint", intToString(player.arenapoint())},
        {"winRatio", intToString(player.winratio())},
        {"fightPower", intToString(player.fightingpower())},
        {"guildName", player.guildname()},
        {"arenaTitle", player.arenatitle()},
        {"cardId", player.cardid()},
    };
}

// "opponentFightPower" is filled from the message's userfightingpower.
FieldMap ArenaService::assemblReplay(const protocol::BattlePlayBack& battle) {
    return {
        {"countId", battle.countid()},
        {"playerName", battle.name()},
        {"cardId", battle.cardid()},
        {"opponentId", battle.opponentid()},
        {"userId", battle.userid()},
        {"state", intToString(battle.battlestate())},
        {"guildName", battle.guildname()},
        {"winRatio", intToString(battle.winratio())},
        {"opponentFightPower", intToString(battle.userfightingpower())},
        {"arenaTitle", battle.arenatitle()},
    };
}

// "nRank" is the rule's own value and has nothing to do with the static member nRank, the player's
// rank.
FieldMap ArenaService::assembleRewardRule(const protocol::EventRewardRule& rule) {
    return {
        {"reward_card_type", intToString(rule.rewardcardtype())},
        {"reward_card_id", rule.rewardcardid()},
        {"reward_gold", intToString(rule.rewardgold())},
        {"reward_money", intToString(rule.rewardmoney())},
        {"card_count", intToString(rule.cardcount())},
        {"nRank", intToString(rule.value())},
    };
}
