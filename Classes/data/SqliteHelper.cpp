/*
 * Runs SQL on the local databases, opening the file before a text and closing it after, all under
 * one lock. Changes and queries meet in run, where a null callback marks a change; select gathers
 * its rows in this thread's datas through print_result_cb. The battle replies take a path of their
 * own with prepared statements, because their data travels as a blob instead of as SQL text.
 */
#include "data/SqliteHelper.h"

#include <sqlite3.h>

#include "data/DatabaseFiles.h"
#include "engine/base/Log.h"
#include "frame/helpers/TextHelpers.h"

// Recursive because run calls itself while holding it, and because a caller may hold it around
// several calls.
std::recursive_mutex SqliteHelper::s_mutex;
sqlite3* SqliteHelper::s_pDB = nullptr;
thread_local FieldMapList SqliteHelper::datas;

char* SqliteHelper::execCmd(std::string sql) {
    char* message = run("demo.db", s_pDB, sql.c_str(), nullptr);
    if (message) logLine(changeFailed);
    return message;
}

char* SqliteHelper::execCmd(const char* sql) {
    char* message = run("demo.db", s_pDB, sql, nullptr);
    if (message) logLine("------------DATABSE ERROR 2------------");
    return message;
}

char* SqliteHelper::getDatas(const char* sql, RowCallback callback) {
    char* message = run("demo.db", s_pDB, sql, callback);
    if (message) logLine("------------DATABSE ERROR 3------------");
    return message;
}

int SqliteHelper::print_result_cb(void*, int count, char** values, char** names) {
    addRow(datas, count, values, names);
    // Anything but 0 would make sqlite3_exec abandon the remaining rows.
    return 0;
}

// The answer refers to this thread's datas, so the next select on the same thread empties it; move
// or copy the rows out before asking again.
FieldMapList& SqliteHelper::select(const std::string& sql) {
    datas.clear();
    getDatas(sql.c_str(), print_result_cb);
    return datas;
}

FieldMap SqliteHelper::selectRow(const std::string& sql) {
    const FieldMapList& rows = select(sql);
    return rows.empty() ? FieldMap() : rows.front();
}

int SqliteHelper::saveResponse(std::string user_id, std::string fight_id, int type, std::string data) {
    // The reply is bound to the "?" instead of being written into the text, so zero bytes and
    // quotes in it survive.
    const std::string sql = "INSERT INTO gs_fight ([user_id],[fight_id],[type],[data]) VALUES (" + sqlQuote(user_id) +
                            ", " + sqlQuote(fight_id) + ", " + intToString(type) + ", ?)";
    std::lock_guard lock(s_mutex);
    int code = init();
    sqlite3_stmt* statement = nullptr;
    if (code == SQLITE_OK) code = sqlite3_prepare_v2(s_pDB, sql.c_str(), -1, &statement, nullptr);
    // SQLITE_STATIC makes SQLite read the bytes where they are, without a copy; data has to stay
    // unchanged until the statement is finalized.
    if (code == SQLITE_OK) code = sqlite3_bind_blob64(statement, 1, data.data(), data.size(), SQLITE_STATIC);
    if (code == SQLITE_OK) code = sqlite3_step(statement);
    // Finalizing null does nothing, so this also serves a failed prepare. It comes before the
    // closing because an unfinalized statement still belongs to the connection.
    sqlite3_finalize(statement);
    closeDatabase(s_pDB);
    // An INSERT that succeeds ends with SQLITE_DONE, which callers get as SQLITE_OK.
    return code == SQLITE_DONE ? SQLITE_OK : code;
}

std::string SqliteHelper::loadResponse(std::string user_id, std::string fight_id, int type) {
    const std::string sql = "select data from gs_fight where user_id = " + sqlQuote(user_id) +
                            " and fight_id = " + sqlQuote(fight_id) + " and type = " + intToString(type);
    std::string data;
    std::lock_guard lock(s_mutex);
    sqlite3_stmt* statement = nullptr;
    if (init() == SQLITE_OK && sqlite3_prepare_v2(s_pDB, sql.c_str(), -1, &statement, nullptr) == SQLITE_OK &&
        sqlite3_step(statement) == SQLITE_ROW) {
        const void* bytes = sqlite3_column_blob(statement, 0);
        // The bytes belong to the statement and are copied before it is finalized. An empty blob
        // comes as null and reads like a missing row: "".
        if (bytes) data.assign(static_cast<const char*>(bytes), sqlite3_column_bytes(statement, 0));
    }
    sqlite3_finalize(statement);
    closeDatabase(s_pDB);
    return data;
}

int SqliteHelper::init() {
    return openDatabase("demo.db", s_pDB);
}

// Faults of the file itself, not of the statement: the player's device needs a look.
static bool isFileFault(int code) {
    // Extended codes carry the basic one in their low byte: SQLITE_IOERR_READ is 266, and 266 &
    // 0xff is 10, SQLITE_IOERR.
    switch (code & 0xff) {
        case SQLITE_CANTOPEN:
        case SQLITE_CORRUPT:
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_NOTADB:
        case SQLITE_READONLY:
            return true;
        default:
            return false;
    }
}

char* SqliteHelper::run(const char* database, sqlite3*& connection, const char* sql, RowCallback callback) {
    // The connection's own text dies with it.
    static thread_local std::string message;
    std::lock_guard lock(s_mutex);
    int code = openDatabase(database, connection);
    if (code == SQLITE_OK) code = sqlite3_exec(connection, sql, callback, nullptr, nullptr);
    if (code != SQLITE_OK) message = sqlite3_errmsg(connection);
    if (isFileFault(code)) logLine("Local data: %s", message.c_str());
    closeDatabase(connection);
    if (!callback) {
        // What a file cannot take holds all the same.
        if (isFileFault(code) && moveIntoMemory(database)) return run(database, connection, sql, callback);
        writeFromMemory();
    }
    return code == SQLITE_OK ? nullptr : message.data();
}

// A NULL leaves no entry, while an empty text does. Of two columns with the same name the later
// one wins.
void SqliteHelper::addRow(FieldMapList& rows, int count, char** values, char** names) {
    FieldMap& row = rows.emplace_back();
    for (int i = 0; i < count; i++)
        if (values[i]) row.insert_or_assign(names[i], values[i]);
}
