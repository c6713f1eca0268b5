#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// What money buys outside the shop. The screen shows the price and asks before it spends.
enum class Consumption {
    CardGroup = 1,
    CardRoom = 2,
    ZoneSkill = 3,
    ArenaFights = 4,
    ArenaCoolDown = 5,
    Move = 6,
    TowerChallenges = 7,
};

/// Books a purchase whole: the player's resources and room, "fight_times", the tower's tries, and the kind's counter in
/// `baseInfo.consumeLimits`.
class ConsumeService : public NetworkService<ConsumeService> {
public:
    /// Posted on the UI thread when the zone skill has begun, bought or free.
    static constexpr char SkillNotice[] = "onZoneSkill";
    static std::string strLeftTime;  ///< of the zone skill, when it last began
    /// The player's resources after the last purchase, with the keys of the session record but for "money" and
    /// "arena_fight_tiems", and with "tower_num".
    static FieldMap userinfo;

    /// How often he has bought it, which the next price goes by.
    static int getBought(Consumption kind);
    /// The numbers of `Consumption`, the same as in the table of prices.
    bool consumeMoney(int type);

    static void assembleUserInfo(const Response& reply);
    static void bookSkill(const Response& reply);

private:
    static void bookPurchase(Consumption kind, const Response& reply);
};
