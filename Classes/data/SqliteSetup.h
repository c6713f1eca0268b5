#pragma once

#include <string>

#include "data/SqliteHelper.h"

/// The player's settings on this device, "setup.db" in the writable folder. Works as SqliteHelper does and shares its
/// lock, but says nothing of a statement that fails: a setting that cannot be read counts as never chosen.
class SqliteSetup {
public:
    static sqlite3* s_pDB;
    static thread_local FieldMapList datas;

    static char* execCmd(std::string sql);
    static char* getDatas(std::string sql, SqliteHelper::RowCallback callback);
    static int print_result_cb(void*, int count, char** values, char** names);

    /// The value as an SQL text literal.
    static std::string qstr(std::string text);
};
