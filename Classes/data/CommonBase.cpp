/*
 * Keeps small values for the current user in the SQLite database: a look time for each type, the
 * last world zone, and a number for each type in gs_day. Each setter deletes the old row before it
 * inserts the new one, so a key does not pile up rows and the getters find the latest value.
 */
#include "data/CommonBase.h"

#include "data/SqlValues.h"
#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

std::string CommonBase::getLook(std::string lookType) {
    return SqliteHelper::selectRow("SELECT * FROM gs_look WHERE user_id = " + sqlUserId() +
                                   " AND look_type = " + sqlQuote(lookType))
        .text("look_time");
}

void CommonBase::setLook(std::string lookType, std::string lookTime) {
    const std::string user = sqlUserId();
    const std::string type = sqlQuote(lookType);
    // Both statements go in one call. Setting "5" and then "8" for the same type leaves a single
    // row with "8".
    SqliteHelper::execCmd("DELETE FROM gs_look WHERE look_type = " + type + " AND user_id = " + user +
                          "; INSERT INTO gs_look (user_id, look_type, look_time) VALUES (" + user + ", " + type + ", " +
                          sqlQuote(lookTime) + ")");
}

std::string CommonBase::getLastWorldZone() {
    return SqliteHelper::selectRow("SELECT val FROM gs_user_info WHERE user_id = " + sqlUserId()).text("val");
}

void CommonBase::setLastWorldZone(std::string zone) {
    const std::string user = sqlUserId();
    // Here the two statements are separate calls, so the lock is held across both; otherwise
    // another thread could read between them and find no zone.
    std::lock_guard lock(SqliteHelper::s_mutex);
    SqliteHelper::execCmd("DELETE FROM gs_user_info WHERE user_id = " + user);
    SqliteHelper::execCmd("INSERT INTO gs_user_info (user_id, val) VALUES (" + user + ", " + sqlQuote(zone) + ")");
}

int CommonBase::getDay(std::string type) {
    return SqliteHelper::selectRow("SELECT val FROM gs_day WHERE user_id = " + sqlUserId() +
                                   " AND type = " + sqlQuote(type))
        .number("val");
}

void CommonBase::setDay(std::string type, int value) {
    const std::string user = sqlUserId();
    const std::string key = sqlQuote(type);
    SqliteHelper::execCmd("DELETE FROM gs_day WHERE type = " + key + " AND user_id = " + user +
                          "; INSERT INTO gs_day (user_id, type, val) VALUES (" + user + ", " + key + ", " +
                          intToString(value) + ")");
}
