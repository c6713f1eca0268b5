#pragma once

#include <string>
#include <vector>

#include "frame/network/ServiceBase.h"

/// What the next request of the fight service is about. The battle screen fills it before it starts a fight, takes it
/// up again with the big skills or asks for the end; a request gets a copy. A field keeps its value until it is written
/// again. Nothing reads `zoneNum`, `period`, `page`, `rewardType`, `ruleType`, `countId`, `opponentType` and
/// `helpCommand` so far: their requests get the same as arguments.
struct _Fight_Params {
    int zoneNum = 0;
    int period = 0;
    int page = 0;  ///< of a ranking; for the zones of a theatre: 0 that theatre, 1 the next, 2 the one before
    int rankType = 0;
    int mode = 0;       ///< world fight: 1 to 3 by strength, 4 any, 5 a known demon; calls for help: 1 world, 0 guild
    int fightType = 0;  ///< `FightType` of a world fight
    std::string userId;
    std::string targetId;  ///< zone, demon fight, story level, trial or tower level
    int rewardType = 0;
    int ruleType = 0;
    std::string countId;  ///< recorded battle to play back
    int opponentType = 0;

    // The battle that is on. The server takes it up at the card turn given here, both counted from 1.
    std::string battleId;  ///< empty when a fight starts
    int strongStartRound = 0;
    int strongStartCardRound = 0;
    int strongAutoStart = 0;          ///< 1: the server plays the battle to its end
    std::vector<int> skillPositions;  ///< cards whose big skills were fired, in order
    int done = 0;                     ///< 1: the battle was watched to its end

    int helpCommand = 0;
    int end = 0;  ///< world fight in mode 4: 0 while a chest waits on the map, else 1
};

/// Battles and the war on the world map. A battle is fought on the server: the reply holds the whole of it, for the
/// battle screen to play.
///
/// Which request a fight begins with goes by its `Fight::Kind`. Those with a star have their result with the first
/// reply, all others ask a second time when the battle has been played.
///
///     Zone*, Demon*  WorldFight        Boss*  BossFight      Demo     DemoFight
///     Story          StoryFight        Duel*  PKFight        Assault  AssaultFight
///     Arena*         challengePlayer   Trial  CarbonFight    Tower    DemoTowerFight
///
/// The results are read at once when the wait is over; the next request, which may be a look for calls for help from
/// the world map, replaces them.
class FightService : public NetworkService<FightService> {
public:
    /// Posted on the UI thread when a fight has changed the arena, or when it or a look at an opponent may have: its
    /// answer did not come.
    static constexpr char ArenaNotice[] = "onArenaFight";

    static _Fight_Params fightParams;

    // Fights
    static protocol::Battle battle;
    static FieldMap reward;                 ///< what the fight brought, by the names of its kind: "exp", "gold_up" ...
    static FieldMapList vmapUserLevelList;  ///< "level", "hp", "cur_exp", "req_exp"; the last row is the player's now
    static FieldMapList vNumresult;  ///< cards of the arena's opponents that may be looked at: "level", "viewNum"
    static std::string nColdTime;    ///< seconds until the next arena fight
    static int ichest;               ///< 1: a won fight has left a chest, which he has neither opened nor been refused
    static int chestDoubts;          ///< tries since he may have emptied it unheard; the game itself makes the second

    // Fights and the world map
    static FieldMap result;       ///< the zone's boss, the standing in the arena, a counter
    static FieldMapList vresult;  ///< zones, demons, calls for help, rankings, opponents
    static int iHelpCount;        ///< new calls for help

    // The world map
    static FieldMapList vmapRewardList;
    static FieldMapList vmapRankInfoList;  ///< one row of the player: "nRank", "bossDamage"
    static FieldMapList mnpcs;             ///< everybody met in the zones so far; under the session record's lock
    static int iRewardCount;
    static int iVal;  ///< number of the zone that the ranking is of
    static int nRank;

    // Fights, by `fightParams`. The first reply and the one at the end are read alike.
    bool DemoFight();
    bool PKFight(const std::string& opponentUserId);
    bool StoryFight();
    bool CarbonFight();
    bool BossFight();
    bool WorldFight();
    bool AssaultFight();
    bool DemoTowerFight();
    bool challengePlayer(int opponentType);
    /// Has the rest of the battle fought anew, beginning with the big skills in `fightParams`.
    bool battleSkill();
    bool startReplay(const std::string& countId);

    // The world map
    bool getCurrentZonesInfo1();
    bool getCurrentZonesInfo(int zoneNum, int status);
    bool getAllMyDemonsInfo(const std::string& userId);
    bool getIsZoneHelp();
    bool getAllMyAidInfo(const std::string& userId, int helpType);
    bool getDemonsUserInfo(const std::string& helpId);
    /// Rank type 2 lists guilds, all others players.
    bool getCurrentZoneInfo(int zoneNum, int period, const std::string& userId, int page, int rankType);
    bool getCurrentZoneRank(const std::string& userId, int page, int rankType);
    /// Calls the world (1118) or the guild (1119) to a demon.
    bool getHelp(int command, const std::string& fightId);
    bool ZoneRewardRule(int zoneNum, int rewardType, int ruleType);
    bool skillStart();
    bool bossFightCount(const std::string& userId);

    static void setBattle(protocol::Battle* battle);
    /// Books the player's level and resources and the cards that came along; for other services' bookings too.
    static void bookUserInfo(const Response& reply);
    /// The level that the player had before those booked since the last celebration: a battle's reply books its level
    /// long before the battle has been watched.
    static int getLevelBefore();
    /// The same, for the screen that celebrates them.
    static int takeLevelBefore();
    /// Fills `vmapUserLevelList`; other services call it in the step in which they publish.
    static void assembleUserInfo(const Response& reply);

    static FieldMap assembleStoryFight(const protocol::StoryLevel& level);
    static FieldMap assembleWorldFight(const protocol::Demon& demon);
    static FieldMap assembleAssaultFight(const protocol::Demon& demon);
    static FieldMap assembleDemonTowerFight(const protocol::DemonTowerLevel& level);
    static FieldMap assembleViewNum(const protocol::ArenaPkUserList& opponent);
    static FieldMap assembleEnchantment(const protocol::Enchantment& boss);
    static FieldMap assembleZone(const protocol::Zone& zone);
    static FieldMap assembleReward(const protocol::EventUserReward& reward);
    static FieldMap assembleGameUser(const protocol::GameUser& player);
    static FieldMap assembleDemon(const protocol::ZoneFight& demon);
    static FieldMap assembleZoneHelpUser(const protocol::ZoneHelpUser& call);
    static FieldMap assembleDemonsUserInfo(const protocol::ZoneHelpUser& helper);
    static FieldMap assemblRank(const protocol::GameUser& player);
    static FieldMap assembleZoneRewardRule(const protocol::ZoneRewardRule& rule);

private:
    bool fight(Request request, Read booking, Read read);
};
