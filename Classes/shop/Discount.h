#pragma once

#include "engine/base/Geometry.h"

class Node;

/// A slanted ribbon that tells how many tenths of the full price are asked: 85 percent reads "8.5". It takes `z` and
/// the next one.
void addDiscount(Node* parent, int percent, Point point, float rotation, int z);
