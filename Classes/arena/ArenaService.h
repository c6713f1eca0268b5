#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

namespace com::velmora::server::framework::token {
class ArenaPkUser;
class BattlePlayBack;
class EventRewardRule;
class GuildMember;
class UserCard;
}  // namespace com::velmora::server::framework::token

/// Opponents, ranks and records of the arena; the fights themselves are the battle's business.
///
/// All requests share `result` and `vresult`: a screen takes what it needs in the callback of its own request. The keys
/// of a record are those of the function that assembles it.
class ArenaService : public NetworkService<ArenaService> {
public:
    enum ReplayKind { ArenaFights = 1, Challenges = 2 };
    /// For `getCurrentArenaRank`: the ten around the player.
    static constexpr int OwnPage = -1;
    /// For `getTwoRandomCard`: the server chooses.
    static constexpr int AnyPosition = -1;

    inline static FieldMap result;
    inline static FieldMapList vresult;
    // Of `getOpponent` alone.
    inline static FieldMapList vNumresult;  ///< how often the player has looked at each opponent
    inline static std::string leftTime;     ///< seconds until the round ends
    inline static std::string coldTime;     ///< seconds until the player has rested
    inline static std::string fightTimes;   ///< fights left
    inline static int nRank = 0;            ///< the player's, told with each page of the ranking; 0 for none

    // Players who can be challenged.
    bool getGuildPlayer();
    bool getQueryPlayer(const std::string& name);

    /// The three opponents, and in `result` how the player stands: "exploit_rank", "arena_title", "arena_point",
    /// "fight_power", "win_ratio", "arena_usable_point". The session record gets the last two and "fight_times".
    bool getOpponent();
    bool getReplayData(int type);
    /// Ten ranks a page, from page 1.
    bool getCurrentArenaRank(int page);
    bool getArenaRewardRule();

    // Looks at the cards of the opponent of a difficulty level. The gold that they cost, and the cards
    // of a task that they finish, are booked here.
    /// Pays for the card at one place.
    bool getOneCardWithPos(int level, int position);
    /// All cards that the player has seen so far, their places in `result`. The first look costs, and shows two.
    bool getTwoRandomCard(int level, int position);
    /// "viewNum" of `result`: how many single cards were paid for.
    bool getViewNum(int level);

    static FieldMap assemblGuildPlayer(const protocol::GuildMember& player);
    static FieldMap assemblOpponent(const protocol::ArenaPkUser& opponent);
    static FieldMap assemblAPK(const protocol::ArenaPkUser& opponent);
    static FieldMap assemblCard(const protocol::UserCard& card);
    static FieldMap assemblArenaRank(const protocol::GameUser& player);
    static FieldMap assemblReplay(const protocol::BattlePlayBack& battle);
    static FieldMap assembleRewardRule(const protocol::EventRewardRule& rule);

    /// For the reply to `getOpponent`, if it is asked now: what it tells the session record. A fight or a purchase that
    /// was heard of meanwhile is newer.
    static Read makeStandingBooking();

private:
    bool askForPlayers(const Request& request);
    static void takeOpponents(const Response& reply);
    static void bookLook(const Response& reply, bool tellsGold);
    static void takeCards(const Response& reply);
};
