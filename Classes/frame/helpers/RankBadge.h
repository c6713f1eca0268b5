#pragma once

#include "engine/base/Geometry.h"
#include "frame/session/FieldMap.h"

class Node;
class NumberSprite;

// What the rankings have in common.

/// Where the list lies on a ranking's sheet.
inline constexpr Rect RankWindow{-371, -251, 737, 350};
/// The sheet with its title, in the middle of a pop-up.
void addRankSheet(Node* popup);
/// The place for the player's own figures at the top of that sheet, with his head.
Node* addOwnRankPanel(Node* popup);

/// A place in a ranking: a medal for the first three, else the number, centred and the narrower the longer it is. Gives
/// back the number; null for a medal.
NumberSprite* addRankBadge(Node* row, int rank, Point medalPoint, Point numberPoint);
/// The places that one of a ranking's rules of rewards is for, at the left of a row of this height: "21 -100", or a
/// medal. A rule names its last place under the key, and begins after the one before; the first three are a place each,
/// whatever they name.
void addRankBand(Node* row, const FieldMapList& rules, int index, const char* key, float height);
