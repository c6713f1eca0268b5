/*
 * Clamps the numbers of a reply in place, field by field. boundReply sends a FieldWalk through the
 * reply with Bound as its visitor; for a number, Bound asks getRange, which finds the field's
 * range by looking through the lists below in a fixed order. Texts take a second path, which
 * rewrites one just when its field is listed as holding a number and that number is too large or
 * too small. The lists are constant and Bound has no state, so a walk leaves nothing behind for
 * the next. To give a field another limit, put it in the list whose limit fits.
 */
#include "frame/network/ReplyLimits.h"

#include <algorithm>
#include <climits>
#include <cstdint>
#include <cstdlib>
#include <string>

#include "protocol/message.fields.h"

namespace {

using enum Field;

// A number that is in none of these lists is held to `limits::Amount`. One that screens loop over belongs to the
// counts.

constexpr Field cardStars[] = {UserCard_star, Hero_Card_star, StoryCard_star, Card_star, ZoneGroupCard_star};
// These are held from 0 to 3, so 7 becomes 3 and -1 becomes 0. Unlike the levels and counts, they
// have no negative side.
constexpr Field levelStars[] = {StoryLevel_levelStar, UserStoryLevel_levelStar};

/// Of cards, skills, elves, items, players, guilds and demons.
constexpr Field levels[] = {GameUser_level,
                            GameUser_vipLevel,
                            UserData_vipLevel,
                            UserLevel_level,
                            GameUserNum_vipLevel,
                            UserCard_level,
                            UserCard_activeSkillLevel,
                            UserCard_passiveSkillLevel,
                            UserCard_assistSkillLevel,
                            UserCard_heroSkillLevel,
                            Warehouse_equipmentLevel,
                            JJCEquipment_equipmentLevel,
                            UserElves_level,
                            UserElves_maxLevel,
                            Hero_Card_level,
                            Hero_Card_activeSkillLevel,
                            Hero_Card_assistSkillLevel,
                            Hero_Card_heroSkillLevel,
                            Hero_UserElves_level,
                            Zone_difficultyLevel,
                            Enchantment_enchantmentLevel,
                            Demon_level,
                            ZoneFight_level,
                            ZoneHelpUser_level,
                            StoryCard_cardGrade,
                            StoryCard_activeSkillGrade,
                            StoryCard_passiveSkillGrade,
                            StoryCard_assistSkillGrade,
                            StoryCard_heroSkillGrade,
                            ArenaPkUser_difficultyLevel,
                            ArenaPkUserList_difficultyLevel,
                            Guild_level,
                            GuildMember_level,
                            GuildMember_vipLevel,
                            Mall_vipLevel,
                            Gift_vipLevel,
                            Gifts_vipLevel,
                            Chest_vip_level};

// Held to 10,000 either way, so a loop that runs up to a value of 2,000,000,000 ends after 10,000
// rounds. Task_star and Chest_star are here and not with the card stars: a 12 passes unchanged,
// where a card's star would be cut to 5.
constexpr Field counts[] = {Response_resurrectionTimes,
                            Response_resetTimes,
                            Response_rouletteNum,
                            User_wizardStep,
                            User_wizardComplete,
                            GameUser_maxCardGroup,
                            GameUser_drawCount,
                            UserData_maxCardGroup,
                            UserData_arenaFightTimes,
                            UserData_towerTimes,
                            ConsumptionNum_max_card_group_num,
                            ConsumptionNum_max_card_num,
                            ConsumptionNum_skill_num,
                            ConsumptionNum_jjc_num,
                            ConsumptionNum_jjc_time_num,
                            ConsumptionNum_move_num,
                            ConsumptionNum_tower_num,
                            UserGuide_wizardStep,
                            UserGuide_wizardComplete,
                            Battle_strongStartRound,
                            Battle_strongStartCardRound,
                            Round_Card_strongAttackCount,
                            Round_End_poisonCount1,
                            Round_End_cureCount1,
                            Round_End_poisonCount2,
                            Round_End_cureCount2,
                            Zone_zoneNum,
                            ZoneUser_zoneNum,
                            ZoneRewardRule_zoneNum,
                            ZoneFight_zoneNum,
                            ZoneFight_fightCount,
                            ZoneHelpUser_joinTimes,
                            ZoneHelpUser_zoneNum,
                            DemonTowerLevel_fruit_num,
                            ArenaPkUser_viewNum,
                            ArenaPkUserList_viewNum,
                            EventUserReward_zoneNum,
                            Mall_discount,
                            Task_star,
                            Chest_star};

/// One beyond the group stays there, for whoever reads it to leave out.
constexpr Field places[] = {UserCard_position,
                            UserCardGroup_position,
                            UserGroupCard_position,
                            Battle_strongStartCardPosition,
                            Battle_hero1SkillTargetPosition,
                            Battle_hero2SkillTargetPosition,
                            Hero_Card_position,
                            Round_Damage_cardPosition,
                            Round_WaitingCard_cardPosition,
                            Round_Card_cardPosition,
                            Round_SkillEffect_cardPosition,
                            Round_SkillEffect_targetCardPosition,
                            Round_SkillEffect_targetPosition,
                            StoryCard_position,
                            ArenaPkUser_card1,
                            ArenaPkUser_card2,
                            ArenaPkUser_card3,
                            ArenaPkUser_card4,
                            ArenaPkUser_card5,
                            ArenaPkUser_card6,
                            ArenaPkUser_position};

// Held to 10,000,000, so an int has room for the sum of 214 such values. UserCard_hp belongs here,
// while Hero_Card_hp is in the next list and may be a hundred times as large.
constexpr Field strengths[] = {UserCard_atk,      UserCard_sp,        UserCard_hp,        Hero_Card_atk,
                               Hero_Card_sp,      StoryCard_atk,      StoryCard_sp,       UserElves_atk,
                               UserElves_sp,      UserElves_hp,       Hero_UserElves_atk, Hero_UserElves_sp,
                               Hero_UserElves_hp, Hero_Equipment_atk, Hero_Equipment_sp,  Hero_Equipment_hp};

// Held to 1,000,000,000 either way. Two of them make 2,000,000,000 at most, which an int still
// holds; a third could overflow it, so longer sums need 64 bits.
constexpr Field health[] = {
    Hero_Card_hp,        Hero_maxHp,          Hero_curHp,       Hero_leftHp,     Round_hp1,
    Round_hp2,           Round_Card_hp1,      Round_Card_hp2,   Enchantment_hp,  Enchantment_maxHp,
    ZoneFight_hp,        ZoneFight_residueHp, ZoneFight_damage, ZoneHelpUser_hp, ZoneHelpUser_residueHp,
    ZoneHelpUser_damage, GameUser_damage};

// These share the limit of health. A negative balance is let through down to -1,000,000,000, since
// the range has both signs. ServiceBase::add keeps to the same upper limit when it books an
// amount, so a balance that was told and one that was added up stay equally large.
constexpr Field balances[] = {GameUser_gameGold,
                              GameUser_gameMoney,
                              GameUser_cardExp,
                              GameUser_exploitPoint,
                              GameUser_exploit,
                              GameUser_currentExp,
                              GameUser_requiredExp,
                              UserData_gold,
                              UserData_money,
                              UserData_cardExp,
                              UserData_exploitPoint,
                              UserLevel_currentExp,
                              UserLevel_requiredExp,
                              Response_gold,
                              Response_exploitPoint,
                              Response_buyMoney,
                              Order_orderMoney,
                              GameUserNum_exploitPoint,
                              ZoneHelpUser_exploitPoint,
                              ZoneGuild_exploit,
                              Guild_exploit,
                              GuildMember_exploit,
                              EventUser_userIntegral,
                              Response_population,
                              Enchantment_population,
                              Enchantment_maxPopulation};

// Ids that are sent as numbers. One that is missing here would be cut at 100,000,000 and so turn
// into a different id; in this list that happens beyond 1,000,000,000. Card ids that are sent as
// text are in cardIds.
constexpr Field ids[] = {UserTitle_id,
                         Normalex_id,
                         Warehouse_equipmentId,
                         UserWarehouse_equipmentId,
                         JJCEquipment_equipmentId,
                         Hero_Equipment_id,
                         Task_taskId,
                         Task_newTaskId,
                         Gift_goods,
                         Gifts_goods,
                         Chest_id,
                         Chest_goods};

// Texts are left as they are, but for those that hold a number to count with.

constexpr Field secondsAsText[] = {Response_skillTime,  Response_arenaTime,     Response_arenaPkTime,
                                   Zone_startTime,      Zone_endTime,           ZoneFight_expireTime,
                                   ZoneHelp_expireTime, ZoneHelpUser_expireTime};
/// The next star of a card is the next id.
constexpr Field cardIds[] = {GameUser_cardId,
                             GameUserNum_cardId,
                             UserCard_cardId,
                             GetUcard_cardId,
                             CardSpecial_cardId,
                             Normalex_card_id,
                             BattlePlayBack_cardId,
                             ZoneGuild_cardId,
                             ZoneRewardRule_rewardCardId,
                             ZoneFight_cardId,
                             ZoneHelpUser_cardId,
                             Story_cardId,
                             StoryLevel_cardId,
                             StoryLevel_rewardCardId,
                             StoryCard_cardId,
                             DemonTowerLevel_cardId,
                             DemonTowerLevel_rewardCardId,
                             GuildMember_cardId,
                             EventCard_cardId,
                             EventUser_cardId,
                             EventRewardRule_rewardCardId,
                             EventUserReward_rewardCardId,
                             Mall_cardId,
                             Notice_cardId,
                             Hero_Card_id};

/// The server writes this value where it means "nothing yet".
constexpr int Unset = static_cast<int>(0xCDCDCDCD);

// Both ends belong to the range. They have 64 bits because the limits for times in milliseconds
// are beyond an int.
struct Range {
    int64_t least;
    int64_t most;
};

// The negative side is kept as wide as the positive one, so a number that is too small keeps its
// sign when it is cut: with 10,000 as the limit, -50,000 becomes -10,000 and not 0.
constexpr Range upTo(int64_t most) {
    return {-most, most};
}

// The length comes from the array's type, so a list can grow without a count to keep in step. The
// search goes through the list one by one and needs no order in it.
template <size_t Size>
bool isIn(Field field, const Field (&list)[Size]) {
    return std::find(list, list + Size, field) != list + Size;
}

// The first match decides, so a field that stood in two lists would get the range of the one asked
// first. Every range must contain 0 to limits::LevelStars, because Bound lets those values pass
// without asking here.
Range getRange(Field field) {
    if (isIn(field, cardStars)) return {0, limits::CardStars};
    if (isIn(field, levelStars)) return {0, limits::LevelStars};
    if (isIn(field, levels) || isIn(field, counts) || isIn(field, places)) return upTo(limits::Count);
    if (isIn(field, strengths)) return upTo(limits::Strength);
    if (isIn(field, health) || isIn(field, balances) || isIn(field, ids)) return upTo(limits::Total);
    // 1000 times 100,000,000 is 100,000,000,000, the same span as for seconds, but counted in
    // milliseconds. The LL is needed, as the product overflows an int.
    if (field == Response_knightTime || field == GameUser_knightTime) return upTo(1000LL * limits::Amount);  // ms
    // As many milliseconds as there are in INT_MAX seconds, so the time still fits an int once it
    // is divided by 1000. A time before 0 becomes 0.
    if (field == Response_mallEndTime) return {0, 1000LL * INT_MAX};
    return upTo(limits::Amount);
}

// The visitor of the walk. The type of the field picks the overload: for a std::string both would
// fit, and the language then prefers the second, which is no template.
struct Bound {
    template <class Number>
    Number operator()(Field field, Number value) const {
        if (value >= 0 && value <= limits::LevelStars) return value;  // most are, and every range has them
        // In a place, 0 could be taken for a real position. There the unset value, -842150451 as
        // an int, goes on to the clamp and becomes -10,000, which stays recognisable as no place
        // of a group. Elsewhere it becomes 0. The test must come before the clamp, which would
        // change the value beyond recognition.
        if (value == Unset && !isIn(field, places)) return 0;
        const Range range = getRange(field);
        // The casts bring the limits to the field's own type. A limit beyond INT_MAX may therefore
        // be given just to a field of 64 bits; in a narrower one it would be cut to some other
        // number.
        return std::clamp(value, Number(range.least), Number(range.most));
    }

    std::string operator()(Field field, const std::string& text) const {
        // strtoll reads the number at the start, gives 0 for a text without one, and stops at the
        // ends of 64 bits when there are too many digits. An endless row of nines is thus still
        // found to be too large.
        const int64_t number = std::strtoll(text.c_str(), nullptr, 10);
        const int64_t bounded = std::clamp<int64_t>(number, -limits::Amount, limits::Amount);
        // A number within bounds returns the text itself and not the number written anew, so
        // leading zeros and whatever follows the digits survive. In a listed field "99999999999"
        // becomes "100000000", while "38517" stays as it is.
        if (bounded == number || !(isIn(field, secondsAsText) || isIn(field, cardIds))) return text;
        return std::to_string(bounded);
    }
};

}  // namespace

// Works on the reply itself and makes no copy, so the values as they were sent are gone
// afterwards.
void boundReply(Response& reply) {
    FieldWalk<Bound>{}.walk(reply);
}
