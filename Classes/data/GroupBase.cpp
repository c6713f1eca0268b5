/*
 * Keeps card groups in two tables, gs_user_cardgroup for the groups and gs_user_groupcard for the
 * cards in them. Both inserts go through insertRows, which turns a list into one statement. Both
 * list queries go through placeRows, which turns rows back into slots, so the index in the
 * returned list is the stored number.
 */
#include "data/GroupBase.h"

#include <vector>

#include "data/SqlValues.h"
#include "data/SqliteHelper.h"
#include "engine/base/Log.h"
#include "frame/helpers/TextHelpers.h"

static const std::string groupColumns = "group_id, user_id, name, equipment_id, fighting_power, num";
static const std::string cardColumns = "user_id, group_id, ucard_id, position";

void GroupBase::DeleteGroup(std::string userId) {
    // Keeps other users of this lock from getting between the two deletes and finding cards whose
    // group is gone.
    std::lock_guard lock(SqliteHelper::s_mutex);
    SqliteHelper::execCmd("DELETE FROM gs_user_cardgroup WHERE user_id = " + sqlQuote(userId));
    SqliteHelper::execCmd("DELETE FROM gs_user_groupcard WHERE user_id = " + sqlQuote(userId));
}

void GroupBase::DeleteGroupCards(std::string groupId) {
    SqliteHelper::execCmd("DELETE FROM gs_user_groupcard WHERE group_id = " + sqlQuote(groupId));
}

static void insertRows(const std::string& table, const std::vector<std::string>& texts,
                       const std::vector<std::string>& numbers, FieldMapList& rows) {
    if (rows.empty()) return;
    std::string columns;
    for (const auto* names : {&texts, &numbers})
        for (const std::string& name : *names) columns += (columns.empty() ? "" : ", ") + name;

    std::string values;
    for (FieldMap& row : rows) {
        std::string tuple;
        for (const std::string& name : texts) tuple += (tuple.empty() ? "" : ", ") + sqlQuote(row[name]);
        for (const std::string& name : numbers) {
            // Numbers go into the statement without quotes, so whatever is not one must stop here.
            // Nothing has been run yet, so one bad row holds back the whole list.
            if (!isWholeNumber(row[name])) return logLine(SqliteHelper::changeFailed);
            // The comma comes without a check, so a table needs at least one text column before
            // its numbers.
            tuple += ", " + row[name];
        }
        values += (values.empty() ? "(" : ", (") + tuple + ")";
    }
    // A single INSERT for all tuples: if one breaks a constraint, SQLite by default takes back the
    // others too.
    SqliteHelper::execCmd("INSERT INTO " + table + " (" + columns + ") VALUES " + values);
}

void GroupBase::InsertGroup(FieldMapList groups) {
    insertRows("gs_user_cardgroup", {"group_id", "user_id", "name", "equipment_id"}, {"fighting_power", "num"}, groups);
}

void GroupBase::InsertGroupCard(std::string, FieldMapList cards) {
    insertRows("gs_user_groupcard", {"user_id", "group_id", "ucard_id"}, {"position"}, cards);
}

// Each row at the place that its column names; a row without such a place is left out.
static FieldMapList placeRows(FieldMapList& rows, const char* column, size_t places) {
    FieldMapList placed(places);
    for (FieldMap& row : rows) {
        // With 8 places, a row with "3" lands at index 3 and one with "8" is dropped. Of two rows
        // for the same place the later one stays.
        const int place = stringToInt(row[column]);
        if (place >= 0 && static_cast<size_t>(place) < places) placed[place] = std::move(row);
    }
    return placed;
}

FieldMapList GroupBase::getGroups(std::string userId) {
    return placeRows(SqliteHelper::select("SELECT " + groupColumns + " FROM gs_user_cardgroup WHERE user_id = " +
                                          sqlQuote(userId) + " ORDER BY num"),
                     "num", 8);
}

FieldMap GroupBase::getGroup(std::string userId, std::string groupId) {
    return SqliteHelper::selectRow("SELECT " + groupColumns + " FROM gs_user_cardgroup WHERE user_id = " +
                                   sqlQuote(userId) + " AND group_id = " + sqlQuote(groupId));
}

FieldMapList GroupBase::getGroupCards(std::string userId, std::string groupId) {
    return placeRows(
        SqliteHelper::select("SELECT " + cardColumns + " FROM gs_user_groupcard WHERE group_id = " + sqlQuote(groupId) +
                             " AND user_id = " + sqlQuote(userId) + " ORDER BY position"),
        "position", 7);
}
