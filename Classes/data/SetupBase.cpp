/*
 * Keeps settings as pairs of id and name in ts_setup, the name column holding the value. Each
 * query leaves its rows in the one list SqliteSetup::datas, so a result must be used before the
 * next query.
 */
#include "data/SetupBase.h"

#include "data/SqliteSetup.h"
#include "frame/helpers/TextHelpers.h"

static FieldMapList& select(const std::string& sql) {
    // Emptied first, so that a query without rows does not show those of the one before.
    SqliteSetup::datas.clear();
    SqliteSetup::getDatas(sql, SqliteSetup::print_result_cb);
    return SqliteSetup::datas;
}

std::map<std::string, std::string> SetupBase::getAllSetup() {
    std::map<std::string, std::string> settings;
    for (FieldMap& row : select("SELECT * FROM ts_setup")) settings[row["id"]] = row["name"];
    return settings;
}

std::string SetupBase::getSetup(std::string key) {
    FieldMapList& rows = select("SELECT name FROM ts_setup WHERE id = " + SqliteSetup::qstr(key));
    return rows.empty() ? "" : rows.front()["name"];
}

void SetupBase::setSetup(std::string key, std::string value) {
    const std::string id = SqliteSetup::qstr(key);
    const std::string name = SqliteSetup::qstr(value);
    FieldMapList& rows = select("SELECT COUNT(*) AS existid FROM ts_setup WHERE id = " + id);
    // COUNT gives a row for an unknown key too, so no row means that the query failed, and nothing
    // is written.
    if (rows.empty()) return;
    if (stringToInt(rows.front()["existid"]) >= 1)
        SqliteSetup::execCmd("UPDATE ts_setup SET name = " + name + " WHERE id = " + id);
    else
        SqliteSetup::execCmd("INSERT INTO ts_setup (id, name) VALUES (" + id + "," + name + ")");
}
