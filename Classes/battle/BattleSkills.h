#pragma once

#include <algorithm>
#include <cstddef>

/// Holds the foe opposite and the one behind.
inline constexpr int FreezingSkill = 40;

template <size_t Count>
bool isOneOf(int skillId, const int (&skills)[Count]) {
    return std::ranges::count(skills, skillId) > 0;
}
