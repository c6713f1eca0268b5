#pragma once

#include <map>
#include <string>

#include "frame/session/BaseInfo.h"

/// The skills: their texts, their icon, and how the battle animates them. The login keeps all of them in
/// baseInfo.skillInfo, where the screens look them up.
///
/// Times of an animation count frames of "ispeed" hundredths of a second. It plays in stages (start, effect, move, end,
/// continue), each with its flag, length, wait and place.
class EffectBase {
public:
    std::map<int, FieldMap> getSkills();
    /// Empty when there is no such skill.
    FieldMap getSkillByID(std::string skillId);
};
