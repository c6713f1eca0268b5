#pragma once

#include <array>
#include <ctime>
#include <functional>
#include <string>
#include <vector>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

struct World;

/// The war on the world map. It goes on by the clock: zones open and close, other players thin out the demons and call
/// for help, demons escape. Whoever answers from it calls `goOn` first.
///
/// War.cpp tells how it stands and who calls for help, WarFights.cpp fights it, WarRanks.cpp ranks and rewards it.
struct War {
    static constexpr int TheatreCount = 4;
    enum HelpType { NobodyCalled = -1, GuildCalled = 0, WorldCalled = 1 };

    /// In seconds. A game that is stepped by hand puts its own here.
    std::function<long long()> clock = [] { return std::time(nullptr); };
    /// Seconds since the war was first asked about, as of the last `goOn`. All its times count so.
    int now = 0;
    void goOn();

    /// What the player has done in a theatre on one day.
    struct Deeds {
        int exploit = 0;
        int kills = 0;
        int helps = 0;
        int bossDamage = 0;
    };
    struct Theatre : Deeds {
        protocol::Enchantment boss;
        protocol::Zone zone;  ///< its times and the demons left are those of the last `goOn`
        int opensAt = 0;      ///< may lie behind
        int openSeconds = 0;
        int closedSeconds = 0;
        int fighters = 0;  ///< other players
        Deeds yesterday{310, 17, 6};

        bool isOpen(int now) const { return now >= opensAt && now < opensAt + openSeconds; }
    };
    std::array<Theatre, TheatreCount> theatres = makeTheatres();
    int lastTheatre = 1;  ///< that the player was told of
    int bossTheatre = 1;  ///< whose boss he was shown: that one he fights

    /// One that the player has met, or another player who calls for help against it.
    struct Demon {
        /// Level 1 to 5, card, health; "fightcount" and "damage" are the player's own, "helptype" is a `HelpType`.
        protocol::ZoneFight fight;
        int escapesAt = 0;
        std::string finder;  ///< empty: the player
        std::string finderCard;
        bool killedByPlayer = false;
        bool rewardCollected = false;

        std::string getHelpId() const { return "h" + fight.fightid(); }
        /// Of the reward that waits for the player, who has helped to beat it; else empty.
        std::string getRewardId() const;
    };
    /// Oldest first; their "expiretime" is that of the last `goOn`.
    std::vector<Demon> demons;
    Demon& addDemon(int level, int theatre);
    /// By fight id or help id; null when there is none.
    Demon* findDemon(const std::string& id);
    /// The levels of the demons that the player runs into, in turn. One of level 5 beats Velma.
    std::vector<int> roaming{1, 2, 1, 4, 2, 3, 1, 5};
    int met = 0;
    int newCalls = 0;  ///< since the player last looked at the list
    int nextCallAt = 0;
    int callCount = 0;

    int assaultsLeft = 50;
    int bossFights = 0;
    /// Every so many won fights leave a chest.
    int chestEvery = 3;
    int wins = 0;
    bool chestLies = false;

    /// The god skill strengthens the next fight, and is free again some minutes after its start.
    bool skillRuns = false;
    int skillFreeAt = 0;
    void startSkill();
    int getSkillSeconds() const { return skillFreeAt > now ? skillFreeAt - now : 0; }

    static std::array<Theatre, TheatreCount> makeTheatres();

private:
    long long began = -1;
    int nextFightId = 7000;
};

/// What the player's places in the rankings of the theatres have earned today; they begin anew.
void payWarRanks(World& world);
/// The god skill's state and time, and the new calls for help, as many replies tell them.
void tellSkillAndCalls(const War& war, Response& reply);
/// The demons of one level, 1 to 5, as a side in battle.
protocol::Hero makeHorde(int level);
/// The other players of the war are always the same ones; any number names one.
protocol::GameUser getComrade(int number);
