#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// Exchanges money for move. The reply tells no numbers: the rate is the same for everybody.
/// No screen offers it so far.
class MoneyService : public NetworkService<MoneyService> {
public:
    bool moneyToMove(const std::string& userId);
};
