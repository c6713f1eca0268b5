/*
 * Formats times and writes an order as one row of `gs_order`. The caller gets false when the order
 * has no id or the insert fails.
 */
#include "shop/OrderRecord.h"

#include <cstdio>

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"
#include "platform/LevelLog.h"

std::string OrderRecord::formatTime(std::time_t seconds) {
    std::tm time{};
    localtime_r(&seconds, &time);
    char text[80];
    // `tm_year` counts from 1900 and `tm_mon` from 0, so March 2014 comes in as 114 and 2.
    std::snprintf(text, sizeof text, "%4d-%02d-%02d %02d:%02d:%02d", time.tm_year + 1900, time.tm_mon + 1, time.tm_mday,
                  time.tm_hour, time.tm_min, time.tm_sec);
    return text;
}

std::string OrderRecord::getCurrentTime() {
    return formatTime(std::time(nullptr));
}

bool OrderRecord::saveOrderToDB(const OrderItem& item) {
    if (item.isEmpty()) {
        LevelLog::error("saveOrderToDB failed, order is empty");
        return false;
    }
    // The values below must keep the order of these columns. Texts go through `sqlQuote`, numbers
    // stand bare, and `memo` comes after the loop because no comma may follow it. `callback_info`
    // and `notify_url` are not stored.
    std::string sql =
        "INSERT INTO gs_order(order_id, order_type, user_id, user_name, channel_id, channel_user_id, unit_name, cnt, "
        "amount, state, create_time, update_time, memo) VALUES(";
    for (const std::string& value :
         {sqlQuote(item.order_id), intToString(item.order_type), sqlQuote(item.user_id), sqlQuote(item.user_name),
          sqlQuote(item.channel_id), sqlQuote(item.channel_user_id), sqlQuote(item.unit_name), intToString(item.cnt),
          intToString(item.amount), intToString(item.state), sqlQuote(item.create_time), sqlQuote(item.update_time)})
        sql += value + ", ";
    sql += sqlQuote(item.memo) + ")";

    LevelLog::debug("saveOrderToDB sql=%s", sql.c_str());
    if (const char* problem = SqliteHelper::execCmd(sql)) {
        LevelLog::error("saveOrderToDB error,order_id=%s,errorMsg=%s", item.order_id.c_str(), problem);
        return false;
    }
    LevelLog::debug("saveOrderToDB successed(order_id=%s)", item.order_id.c_str());
    return true;
}
