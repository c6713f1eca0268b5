#pragma once

#include <string>

#include "engine/base/Geometry.h"

class Node;

/// A slanted stamp falls onto a row that is done with, and stays there at this scale.
void dropStamp(Node* parent, const std::string& picture, Point point, float scale);
