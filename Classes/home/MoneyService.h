#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// Exchanges money for move. The reply tells no numbers: the rate is the same for everybody.
class MoneyService : public NetworkService<MoneyService> {
public:
    bool moneyToMove(const std::string& userId);
};
