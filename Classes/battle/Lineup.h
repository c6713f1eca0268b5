#pragma once

#include <vector>

#include "frame/session/PlayerCards.h"

/// One side's cards by their place: 0 the leader, 1 to 3 the front row, 4 to 6 behind it. Null where nobody stands.
using Lineup = std::vector<FrontCard*>;
inline constexpr int LineupSize = 7;

/// A card of the front row and the one behind it share a lane, 1 to 3. Lane 0 is the leader's.
constexpr int getLane(int place) {
    return isBackPlace(place) ? place - 3 : place;
}

/// Null also for a place that no side has.
inline FrontCard* cardAt(const Lineup& cards, int place) {
    return place >= 0 && place < int(cards.size()) ? cards[place] : nullptr;
}
