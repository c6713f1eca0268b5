#pragma once

#include "battle/FrontCard.h"

/// The large face of any card, which opens its details when it is tapped. To be placed and scaled.
FrontCard* createLargeCard(const std::string& cardId, int touchPriority);
