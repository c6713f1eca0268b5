#pragma once

#include <string>

/// A recharge order.
struct OrderItem {
    std::string order_id;
    std::string channel_id;
    int amount = 0;
    std::string memo;
};
