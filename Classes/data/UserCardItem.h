#pragma once

#include <string>
#include <vector>

/// One card that a player owns: what belongs to this very copy, joined with what its card is in the catalogue.
///
/// A card id has five digits, the last its star, so ids that differ in the last digit only are the same card. Ids from
/// 10100 on can fight, those below are material. An item with an empty `ucard_id` stands for no card.
class UserCardItem {
public:
    std::string ucard_id;
    std::string user_id;
    int card_id = 0;
    int atk = 0;
    int exp = 0;
    int hp = 0;
    int sp = 0;
    int star = 0;
    int level = 0;
    int max_grade = 0;  ///< the highest level that the card can reach
    int color_level = 0;
    int active_skill = 0;  ///< 0 or less: it has none; the same goes for the other two
    int active_skill_level = 0;
    int assist_skill = 0;
    int assist_skill_level = 0;
    int hero_skill = 0;
    int hero_skill_level = 0;
    int cost = 0;
    std::string description;
    std::string name;
    std::string race_id;
    bool is_last = false;  ///< its family has no card with another star

    bool operator==(const std::string& ucardId) const { return ucard_id == ucardId; }
    bool operator==(const UserCardItem&) const = default;

    bool isEmpty() const { return ucard_id.empty(); }
    bool isFightCard() const { return isFightCard(card_id); }
    bool isMaxLevel() const { return level >= max_grade; }
    bool isMaxStar() const { return star > 4 || is_last; }
    bool isMaxSkill() const;
    /// By which trainings have raised its skills, all in all.
    int getTrainedLevels() const;
    bool isSameName(int cardId) const { return card_id != 0 && card_id / 10 == cardId / 10; }
    /// The ids have to be sorted.
    bool ucardIdNotIn(const std::vector<std::string>& sortedIds) const;
    /// Whether the other card has, in the same place, a skill that this one can still raise.
    bool sharesRaisableSkill(const UserCardItem& other) const;

    /// What another star makes of a card: after the last one of a grade, the first of the next.
    static int getNextCard(int cardId, int star, int grade) {
        return star > grade ? (cardId / 10 + 1) * 10 : cardId + 1;
    }
    static bool isFightCard(int cardId) { return cardId > 10099; }
    static bool isRaisable(int skill, int skillLevel) { return skill > 0 && skillLevel <= 9; }
};

struct UserIdIs {
    bool operator()(const UserCardItem& item, const std::string& userId) const { return item.user_id == userId; }
};

/// By colour, star, card and level, the smaller first.
struct UserCardSort_Asc {
    bool operator()(const UserCardItem& a, const UserCardItem& b) const;
};

struct UserCardSort_Desc {
    bool operator()(const UserCardItem& a, const UserCardItem& b) const { return UserCardSort_Asc()(b, a); }
};
