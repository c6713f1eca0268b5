#pragma once

#include <array>
#include <set>
#include <string>
#include <vector>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

struct World;

/// The arena: the player's rivals, the strongest of whom win every day, and what he has done there. Times are seconds
/// of the server's clock.
struct Arena {
    static constexpr int RoundSeconds = 7200;
    static constexpr int RestSeconds = 150;
    // Why it says no.
    static constexpr int NoFightsLeft = 1410;
    static constexpr int Resting = 1411;
    static constexpr int NoSuchPlayer = 1412;
    static constexpr int NoSuchBattle = 1413;
    static constexpr int TooFewPoints = 1414;

    struct Rival {
        std::string id;
        std::string name;
        std::string guild;
        int place = 0;  ///< among the rivals, for good
        int points = 0;
        /// By place, all of one level.
        std::vector<std::string> cards{};
        int level = 0;
        /// The player's challenges, and those that he won.
        int fights = 0;
        int wins = 0;
    };
    /// What the player has seen of an opponent.
    struct Look {
        std::set<int> places;
        int paidCards = 0;
    };
    struct Record {
        std::string battleId;
        /// As the game names it: 1 an arena fight, 2 a challenge.
        int kind;
        size_t rival;
        bool byPlayer;
        bool challengerWon;
    };

    std::vector<Rival> rivals = makeRivals();  ///< best first
    int winsToday = 0;                         ///< each brings three new opponents
    int fightsLeft = 5;
    long long roundEnd = 0;
    long long restEnd = 0;
    std::array<Look, 3> looks;
    std::vector<Record> records;  ///< oldest first

    static std::vector<Rival> makeRivals();
};

// As the rankings show them.
protocol::GameUser describe(const Arena::Rival& rival);
protocol::GameUser describePlayer(World& world);
/// What the ranks earn each day.
void tellArenaRewards(Response& reply);
/// The strongest rivals have won, too, unless the player is far behind them; then the ranks are paid.
void endArenaDay(World& world);
/// Seconds until the next fight.
int getArenaRest(const World& world);
