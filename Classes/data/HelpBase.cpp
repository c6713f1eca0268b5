/*
 * Pages through the entries of gs_help, six at a time in the order of their ids, and draws random
 * lines from gs_topic.
 */
#include "data/HelpBase.h"

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

// Page 3 skips 12 entries and adds the 13th to the 18th.
void HelpBase::getData(int page) {
    // Counted as a long number: a page far out of range is an empty page, not an overflow.
    const long long offset = (page - 1LL) * 6;
    for (FieldMap& row : SqliteHelper::select("SELECT img_path, help_title FROM gs_help ORDER BY id LIMIT 6 OFFSET " +
                                              std::to_string(offset))) {
        row.try_emplace("img_path");
        row.try_emplace("help_title");
        list.push_back(std::move(row));
    }
}

void HelpBase::getCount() {
    FieldMapList& rows = SqliteHelper::select("SELECT COUNT(*) AS count FROM gs_help");
    // COUNT gives a row even for an empty table, so no row means that the query failed, and the
    // former count stays.
    if (!rows.empty()) count = stringToInt(rows.front()["count"]);
}

std::string HelpBase::getDialogContent(int type) {
    return SqliteHelper::selectRow("SELECT content FROM gs_topic WHERE type = " + intToString(type) +
                                   " AND card_id IS NULL ORDER BY RANDOM() LIMIT 1")["content"];
}
