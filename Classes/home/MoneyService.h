#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// Exchanges money for move. The reply tells no numbers: the screen applies the exchange to the session record.
class MoneyService : public NetworkService<MoneyService> {
public:
    bool moneyToMove(const std::string& userId);
};
