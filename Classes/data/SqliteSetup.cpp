/*
 * Sends the settings' statements through SqliteHelper::run with a file name and connection of
 * their own. Rows gathered by print_result_cb pile up in this class's datas until the caller
 * clears them.
 */
#include "data/SqliteSetup.h"

#include "frame/helpers/TextHelpers.h"

sqlite3* SqliteSetup::s_pDB = nullptr;
thread_local FieldMapList SqliteSetup::datas;

char* SqliteSetup::execCmd(std::string sql) {
    return SqliteHelper::run("setup.db", s_pDB, sql.c_str(), nullptr);
}

char* SqliteSetup::getDatas(std::string sql, SqliteHelper::RowCallback callback) {
    return SqliteHelper::run("setup.db", s_pDB, sql.c_str(), callback);
}

int SqliteSetup::print_result_cb(void*, int count, char** values, char** names) {
    SqliteHelper::addRow(datas, count, values, names);
    return 0;
}

std::string SqliteSetup::qstr(std::string text) {
    return sqlQuote(text);
}
