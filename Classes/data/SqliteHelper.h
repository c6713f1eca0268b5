#pragma once

#include <mutex>
#include <string>

#include "frame/session/BaseInfo.h"

struct sqlite3;

/// The game's own database, "demo.db" in the writable folder: what the game knows of its world (cards, skills, stories,
/// prices) and what this device remembers of each player.
///
/// Every call opens the file, runs one text of SQL and closes the file again. Nothing stays open in between, and no
/// call throws: a failure is logged, a query that failed reads as a query without rows, a change that failed leaves its
/// table as it was. A change that only the file cannot take is made in memory (see DatabaseFiles.h), so its text may
/// run twice. Texts that enter a statement go through sqlQuote, always.
///
/// Locks: s_mutex is held through every call on either database (see SqliteSetup). Whoever needs several calls to count
/// as one holds it around them. While it is held no other lock may be taken: the order is CardBase, then this one.
class SqliteHelper {
public:
    using RowCallback = int (*)(void*, int count, char** values, char** names);

    static std::recursive_mutex s_mutex;
    static sqlite3* s_pDB;

    /// Rows of this thread's last queries, a column without a value left out. getDatas only ever adds to them.
    static thread_local FieldMapList datas;

    /// Both answer null on success, else SQLite's message, which stays readable until this thread's next failure.
    /// Of several statements those before the failing one count, those after it never run.
    static char* execCmd(std::string sql);
    static char* execCmd(const char* sql);
    static char* getDatas(const char* sql, RowCallback callback);

    static int print_result_cb(void*, int count, char** values, char** names);

    /// The usual query: empties datas first and answers with them, free to be moved from.
    static FieldMapList& select(const std::string& sql);

    /// The first row of such a query, empty when there is none.
    static FieldMap selectRow(const std::string& sql);

    /// A battle's reply, kept as it came. Answers SQLite's code, 0 on success.
    static int saveResponse(std::string user_id, std::string fight_id, int type, std::string data);
    static std::string loadResponse(std::string user_id, std::string fight_id, int type);

    /// What the log says of a change that failed.
    static constexpr const char* changeFailed = "------------DATABSE ERROR 1------------";

private:
    friend class SqliteSetup;

    static int init();
    static char* run(const char* database, sqlite3*& connection, const char* sql, RowCallback callback);
    static void addRow(FieldMapList& rows, int count, char** values, char** names);
};
