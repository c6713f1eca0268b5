#pragma once

#include "engine/base/Geometry.h"

class Node;
class NumberSprite;

/// A place in a ranking: a medal for the first three, else the number, centred and the narrower the longer it is. Gives
/// back the number; null for a medal.
NumberSprite* addRankBadge(Node* row, int rank, Point medalPoint, Point numberPoint);
/// The places that one rule of a ranking's rewards is for, at the left of a row of this height: "21 -100", or a medal.
void addRankBand(Node* row, int first, int last, float height);
