#pragma once

/// The hero skill of material that raises every skill.
inline constexpr int AnySkill = 10001;
/// A card's three skills in the catalogue: the leader's, the front row's and the back row's.
inline constexpr const char* SkillColumns[] = {"hero_skill", "active_skill", "assist_skill"};
