#pragma once

#include <ctime>
#include <string>

/// A recharge order. Some of it comes from the channel, once the player has paid.
struct OrderItem {
    std::string order_id;  ///< "" before that
    int order_type = 2;
    std::string user_id;
    std::string user_name;
    std::string channel_id;  ///< the way of paying
    std::string channel_user_id;
    std::string unit_name;
    int cnt = 0;
    int amount = 0;
    int state = 0;
    std::string callback_info;
    std::string notify_url;
    std::string create_time;
    std::string update_time;
    std::string memo;

    bool isEmpty() const { return order_id.empty(); }
};

/// Keeps the player's paid orders on this device, for the day when one of them has to be looked into.
class OrderRecord {
public:
    /// Local time, "2014-03-05 09:07:03".
    static std::string formatTime(std::time_t seconds);
    static std::string getCurrentTime();
    /// False, with a line in the log, for an order without an id or when the database refuses.
    static bool saveOrderToDB(const OrderItem& item);
};
