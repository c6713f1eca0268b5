#pragma once

#include "engine/base/Geometry.h"

class Node;
class NumberSprite;

/// A place in a ranking: a medal for the first three, else the number, centred and the narrower the longer it is. Gives
/// back the number; null for a medal.
NumberSprite* addRankBadge(Node* row, int rank, Point medalPoint, Point numberPoint);
