#pragma once

#include "protocol/Protocol.h"

/// What a screen may rely on of any number in a reply, with or without a sign. No honest server comes near.
namespace limits {

/// Every number that is none of the others, a new field too, and the seconds that are sent as text: twenty of them can
/// be added, or one multiplied by twenty. Larger products need 64 bits, and so does a percentage.
inline constexpr int Amount = 100'000'000;
/// The health of a side, a demon or a boss, damage, the player's balances and points, and ids: two can be added.
inline constexpr int Total = 1'000'000'000;
/// Attack and speed, and the health of what a player owns: weighted and added up they give a fighting power.
inline constexpr int Strength = 10'000'000;
/// Levels, places, and how often or how many of a thing: two can be multiplied, and a loop over one ends.
inline constexpr int Count = 10'000;

inline constexpr int CardStars = 5;   ///< from 0
inline constexpr int LevelStars = 3;  ///< of a story level, from 0

}  // namespace limits

/// Brings every number of the reply within its limit; the transport does so before any service sees it. An absent field
/// stays absent.
void boundReply(Response& reply);
