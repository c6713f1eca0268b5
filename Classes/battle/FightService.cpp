/*
 * Sends the fight requests and spreads their replies over the static fields from which the battle
 * is shown. Each request is built by makeFightRequest() and so carries the battle state held in
 * fightParams. A fight that changes the player's record hands over two callbacks: booking updates
 * that record, read replaces battle, reward and the other results. Those without a booking go
 * through ask(). fight() serves the kinds that ask again at the end, and a battleId in fightParams
 * marks that second request.
 */
#include "battle/FightService.h"

#include "arena/ArenaService.h"
#include "cards/CardBooking.h"
#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentService.h"
#include "story/DemontowerService.h"
#include "story/StoryService.h"

_Fight_Params FightService::fightParams;
protocol::Battle FightService::battle;
FieldMap FightService::reward;
FieldMapList FightService::vmapUserLevelList;
FieldMapList FightService::vNumresult;
std::string FightService::nColdTime;
int FightService::ichest = 0;
int FightService::chestDoubts = 0;

/// In the player's record, so that it goes when the player does.
static constexpr char LevelBefore[] = "level_before";

// The battle part is copied from fightParams as it stands now, so battleId, done and the skill
// positions must be set before this call.
static Request makeFightRequest(int service, int command) {
    Request request = makeRequest(service, command);
    FightService::setBattle(request.mutable_battle());
    return request;
}

/// The reply will say how the battle has ended, and not only how it goes.
static bool asksForEnd() {
    return FightService::fightParams.done || FightService::fightParams.strongAutoStart;
}

/// A battle without anything to win. It must not leave the level of an earlier one to be shown at its end, nor the
/// demon to choose its music.
static void takeBattleAlone(const Response& reply) {
    FightService::battle = reply.battle();
    FightService::reward.clear();
    FightService::vmapUserLevelList.clear();
}

/// Battle, level and resources, and how the war stands after it.
static void takeZoneFight(const Response& reply) {
    FightService::battle = reply.battle();
    FightService::assembleUserInfo(reply);
    // Replaces the whole map; "type" and the keys of takeZoneSkill() have to be added after it.
    FightService::result = FightService::assembleEnchantment(reply.enchantment());
    FightService::result["type"] = intToString(reply.fighttype());
    FightService::vresult.clear();
    for (const auto& zone : reply.usedzone()) FightService::vresult.push_back(FightService::assembleZone(zone));
}

static void takeZoneSkill(const Response& reply) {
    FightService::result["skill_time"] = reply.skilltime();
    FightService::result["skill_state"] = intToString(reply.skillstate());
}

static void takeStoryFight(const Response& reply, const std::string& userId) {
    FightService::battle = reply.battle();
    FightService::getTask(reply);
    FightService::reward = FightService::assembleStoryFight(reply.storylevel());
    FightService::reward["user_id"] = userId;
    FightService::assembleUserInfo(reply);
}

/// A fight that may have finished a task that is still to be claimed.
static void bookDeed(const Response& reply) {
    FightService::bookUserInfo(reply);
    // A reply without the field leaves the old count standing instead of setting it to 0.
    if (reply.has_tasktips()) baseInfo.tipCounts["task_tips"] = reply.tasktips();
}

/// The level may be named before anything has come of it.
static auto makeStoryBooking() {
    // Evaluated while the request is being built, because fightParams may have been rewritten by
    // the time the reply is booked.
    return [ends = asksForEnd()](const Response& reply) {
        bookDeed(reply);
        bookNewCard(reply.storylevel().rewardcardid(), reply.storylevel().ucardid());
        if (ends) StoryService::bookLevel(reply);
    };
}

static void bookArenaFight(const Response& reply) {
    FightService::bookUserInfo(reply);
    ServiceBase::setUserInfo(reply.gameuser().has_arenatitle(), "arena_title", reply.gameuser().arenatitle());
    // One fight is used up when the reply is booked, not when the request is sent.
    ServiceBase::addUserInfo("fight_times", -1);
    Director::get().postToUiThread([] { notices::post(FightService::ArenaNotice); });
}

/// For a battle that asks a second time at its end. What it costs is paid at its start.
bool FightService::fight(Request request, Read booking, Read read) {
    // With a battleId this is the second request of the same battle, so it goes the free way and
    // leaves lostPurchase untouched.
    if (!fightParams.battleId.empty()) return askAndBookFree(std::move(request), booking, read);
    // Only an assault gets dearer. Of all others there is no new price to look at.
    if (request.cmd() != protocol::CMD_1130 && request.cmd() == baseInfo.lostPurchase) baseInfo.lostPurchase = 0;
    return askAndBook(std::move(request), booking, read);
}

bool FightService::DemoFight() {
    return ask(makeFightRequest(9, 924), takeBattleAlone);
}

bool FightService::PKFight(const std::string& opponentUserId) {
    // While bRun is set nothing is written, so a refused call leaves the opponent in fightParams
    // as it was.
    if (bRun) return false;
    fightParams.userId = opponentUserId;
    Request request = makeFightRequest(16, 1302);
    request.mutable_guildmember()->set_userid(opponentUserId);
    return ask(request, takeBattleAlone);
}

bool FightService::StoryFight() {
    Request request = makeFightRequest(6, 602);
    request.mutable_storylevel()->set_userid(fightParams.userId);
    request.mutable_storylevel()->set_levelid(fightParams.targetId);
    // The id for the reward is captured as a copy, since fightParams.userId may name somebody else
    // when the reply is read.
    return fight(request, makeStoryBooking(),
                 [userId = fightParams.userId](const Response& reply) { takeStoryFight(reply, userId); });
}

bool FightService::CarbonFight() {
    Request request = makeFightRequest(6, 609);
    request.mutable_storylevel()->set_levelid(fightParams.targetId);
    return fight(request, makeStoryBooking(),
                 [](const Response& reply) { takeStoryFight(reply, baseInfo.gameUserInfo.text("user_id")); });
}

bool FightService::BossFight() {
    Request request = makeFightRequest(11, 1125);
    request.mutable_gameuser()->set_userid(fightParams.userId);
    // The result comes with the first reply, so this goes to askAndBook() directly and does not
    // look at battleId as fight() does.
    return askAndBook(request, bookUserInfo, [](const Response& reply) {
        takeZoneFight(reply);
        takeZoneSkill(reply);
        reward = {{"gold_up", intToString(reply.gold())}};
        result["fight_times"] = intToString(reply.fighttimes());
        iHelpCount = reply.isnewhelp();
    });
}

bool FightService::WorldFight() {
    // Indexed by mode. Entry 0 is never sent, as the next lines turn a mode outside 1 to 5 into 4:
    // mode 0 or 7 goes out as 1109, mode 5 as 1122.
    static constexpr int commands[] = {0, 1112, 1111, 1110, 1109, 1122};
    static constexpr int anyDemon = 4, knownDemon = 5;
    const int mode = fightParams.mode < 1 || fightParams.mode > knownDemon ? anyDemon : fightParams.mode;
    Request request = makeFightRequest(11, commands[mode]);
    // Type 1 is sent as 4. A number that the protocol's enum does not know is left out of the
    // request rather than cast.
    const int fightType = fightParams.fightType == 1 ? 4 : fightParams.fightType;
    if (protocol::FightType_IsValid(fightType)) request.set_fighttype(protocol::FightType(fightType));
    if (mode == anyDemon) request.set_end(fightParams.end);
    if (mode == knownDemon) {
        request.mutable_zonefight()->set_fightuserid(fightParams.userId);
        request.mutable_zonefight()->set_fightid(fightParams.targetId);
    } else {
        request.mutable_zone()->set_userid(fightParams.userId);
        request.mutable_zone()->set_zoneid(fightParams.targetId);
    }
    // A flag other than 1 keeps a chest that is already waiting. A newly won one starts again
    // without doubts.
    const Read booking = [](const Response& reply) {
        bookDeed(reply);
        if (reply.userchestflag() != 1) return;
        ichest = 1;
        chestDoubts = 0;
    };
    const Read read = [](const Response& reply) {
        takeZoneFight(reply);
        takeZoneSkill(reply);
        getTask(reply);
        const auto& demon = reply.zonefight();
        reward = assembleWorldFight(reply.demon());
        // The id may come in either of two fields; fight() stands in when fightid() is empty.
        reward["fight_id"] = demon.fightid().empty() ? demon.fight() : demon.fightid();
        iHelpCount = reply.isnewhelp();
    };
    // Any one that flies by costs the same as the last, and is another battle.
    return mode == anyDemon ? askAndBookFree(request, booking, read) : askAndBook(request, booking, read);
}

bool FightService::AssaultFight() {
    Request request = makeFightRequest(11, 1130);
    request.mutable_zonefight()->set_fightid(fightParams.targetId);
    request.set_fighttype(protocol::FIGHT_TYPE_4);
    return fight(request, bookDeed, [](const Response& reply) {
        takeZoneFight(reply);
        getTask(reply);
        reward = assembleAssaultFight(reply.demon());
        reward["fight_id"] = reply.zonefight().fightid();
    });
}

bool FightService::DemoTowerFight() {
    Request request = makeFightRequest(24, 2100);
    request.mutable_demontowerlevel()->set_levelid(fightParams.targetId);
    const bool ends = asksForEnd();
    // The result on show is read now, since the read callback replaces battle. If 1 is on show and
    // the reply's battle has no hero1, won becomes 1.
    const Read booking = [ends, levelId = fightParams.targetId, shown = battle.ishero1win()](const Response& reply) {
        bookUserInfo(reply);
        EquipmentService::bookNewItem(reply);
        // The record need not come again. Its result is on show then, and counts.
        const int won = reply.battle().has_hero1() ? reply.battle().ishero1win() : shown;
        if (ends) DemontowerService::updateTowerInfo(levelId, won);
    };
    return fight(request, booking, [](const Response& reply) {
        battle = reply.battle();
        getTask(reply);
        reward = assembleDemonTowerFight(reply.demontowerlevel());
        assembleUserInfo(reply);
    });
}

bool FightService::challengePlayer(int opponentType) {
    if (bRun) return false;
    fightParams.opponentType = opponentType;
    Request request = makeFightRequest(16, 1306);
    request.set_opponenttype(opponentType);
    return askAndBook(request, bookArenaFight, [](const Response& reply) {
        battle = reply.battle();
        getTask(reply);
        assembleUserInfo(reply);
        const auto& player = reply.gameuser();
        result = {{"exploit_rank", intToString(player.rank())},
                  {"arena_title", player.arenatitle()},
                  {"arena_time", reply.arenatime()}};
        reward = {{"gold_up", intToString(player.gamegold())}, {"arena_point_up", intToString(player.arenapoint())}};
        nColdTime = reply.arenapktime();
        // Both lists are rebuilt from empty, or opponents from an earlier reply would stay among
        // the new ones.
        vNumresult.clear();
        for (const auto& opponent : reply.usedarenapkuserlist()) vNumresult.push_back(assembleViewNum(opponent));
        vresult.clear();
        for (const auto& opponent : reply.usedarenapkuser()) vresult.push_back(ArenaService::assemblOpponent(opponent));
    });
}

bool FightService::battleSkill() {
    return ask(makeFightRequest(11, 1131), [](const Response& reply) {
        result.clear();
        battle = reply.battle();
    });
}

bool FightService::startReplay(const std::string& countId) {
    if (bRun) return false;
    fightParams.countId = countId;
    Request request = makeFightRequest(14, 708);
    request.mutable_battleplayback()->set_countid(countId);
    return ask(request, [](const Response& reply) {
        takeBattleAlone(reply);
        // takeBattleAlone() does not reach vresult, where zones or opponents of an earlier request
        // may be left.
        vresult.clear();
    });
}

// The parameter hides the class's own battle, so this writes into the request and not into the
// battle on show. Positions are appended, not replaced: a message that already had some would
// carry both.
void FightService::setBattle(protocol::Battle* battle) {
    battle->set_battleid(fightParams.battleId);
    battle->set_strongstartround(fightParams.strongStartRound);
    battle->set_strongstartcardround(fightParams.strongStartCardRound);
    battle->set_strongautostart(fightParams.strongAutoStart);
    battle->set_done(fightParams.done);
    for (int position : fightParams.skillPositions) battle->add_strongstartcardposition(position);
}

void FightService::bookUserInfo(const Response& reply) {
    getUserData(reply.userdata());
    bookNewCards(reply);
    // Without a level row the record stays as it is, and the last row may only be taken from a
    // list that has one.
    if (reply.useduserlevel().empty()) return;
    const protocol::UserLevel& now = *reply.useduserlevel().rbegin();
    // Must come before the new level is written. An entry that is already there is kept: booked
    // from 11 to 12 and then to 13, the level before stays 11 until takeLevelBefore() erases it.
    baseInfo.gameUserInfo.try_emplace(LevelBefore, baseInfo.gameUserInfo.text("level"));
    setUserInfo(true, "level", intToString(now.level()));
    setUserInfo(true, "cur_exp", intToString(now.currentexp()));
    setUserInfo(true, "cur_requiredexp", intToString(now.requiredexp()));
}

int FightService::getLevelBefore() {
    const FieldMap& player = baseInfo.gameUserInfo;
    return player.number(player.has(LevelBefore) ? LevelBefore : "level");
}

// Reads before it erases; a second call then gives the present level.
int FightService::takeLevelBefore() {
    const int level = getLevelBefore();
    baseInfo.gameUserInfo.erase(LevelBefore);
    return level;
}

void FightService::assembleUserInfo(const Response& reply) {
    // A reply without levels leaves the list empty, so that an earlier rise is not shown again.
    vmapUserLevelList.clear();
    for (const auto& level : reply.useduserlevel())
        vmapUserLevelList.push_back({{"level", intToString(level.level())},
                                     {"hp", intToString(level.hpup())},
                                     {"cur_exp", intToString(level.currentexp())},
                                     {"req_exp", intToString(level.requiredexp())}});
}
