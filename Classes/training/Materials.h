#pragma once

#include <string>

// Material, by card id: a stone raises any card, and a charm helps the stone.
inline constexpr const char* SkillStone = "10010";
inline constexpr const char* SkillCharm = "10020";
inline constexpr const char* StarStone = "10030";
inline constexpr const char* StarCharm = "10040";

inline bool isMaterial(const std::string& cardId) {
    return cardId == SkillStone || cardId == SkillCharm || cardId == StarStone || cardId == StarCharm;
}

/// The hero skill of material that raises every skill.
inline constexpr int AnySkill = 10001;
/// A card's three skills in the catalogue: the leader's, the front row's and the back row's.
inline constexpr const char* SkillColumns[] = {"hero_skill", "active_skill", "assist_skill"};
