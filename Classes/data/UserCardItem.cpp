/*
 * Answers for a single card what training has done and can still do, and how it sorts; a missing
 * skill is never raisable, so it counts as finished.
 */
#include "data/UserCardItem.h"

#include <algorithm>
#include <tuple>

bool UserCardItem::isMaxSkill() const {
    return !isRaisable(active_skill, active_skill_level) && !isRaisable(assist_skill, assist_skill_level) &&
           !isRaisable(hero_skill, hero_skill_level);
}

int UserCardItem::getTrainedLevels() const {
    // A level of 0 counts as 1, so levels 5 and 0 with the third skill missing give 4 + 0 + 0 = 4.
    const auto count = [](int skill, int level) { return skill > 0 ? std::max(level, 1) - 1 : 0; };
    return count(active_skill, active_skill_level) + count(assist_skill, assist_skill_level) +
           count(hero_skill, hero_skill_level);
}

bool UserCardItem::ucardIdNotIn(const std::vector<std::string>& sortedIds) const {
    return !std::binary_search(sortedIds.begin(), sortedIds.end(), ucard_id);
}

// Not symmetric: only this card's levels matter, the other's may be at their limit.
bool UserCardItem::sharesRaisableSkill(const UserCardItem& other) const {
    return (isRaisable(active_skill, active_skill_level) && other.active_skill == active_skill) ||
           (isRaisable(assist_skill, assist_skill_level) && other.assist_skill == assist_skill) ||
           (isRaisable(hero_skill, hero_skill_level) && other.hero_skill == hero_skill);
}

bool UserCardSort_Asc::operator()(const UserCardItem& a, const UserCardItem& b) const {
    return std::tie(a.color_level, a.star, a.card_id, a.level) < std::tie(b.color_level, b.star, b.card_id, b.level);
}
