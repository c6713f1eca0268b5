#pragma once

#include <string>

#include "frame/session/BaseInfo.h"

/// What the extras cost that players buy with money: each purchase of one kind has its own price and its own question.
/// Kinds: 1 card group, 2 card capacity, 3 god skill now, 4 arena fights, 5 arena waiting time, 6 move, 7 demon tower.
class ConsumeBase {
public:
    /// The last step that can be bought, "" when the kind has none.
    std::string getMaxNumByType(int type);
    /// "cost" and "description" of a step (the first purchase is step 1), both "" when there is no such step.
    FieldMap getData(int type, std::string step);
};
