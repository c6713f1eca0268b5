#include "data/DatabaseFiles.h"

#include <Poco/StringTokenizer.h>
#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <map>
#include <mutex>
#include <string_view>
#include <utility>

#include "data/SqliteHelper.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

bool isPlayersTable(const std::string& name) {
    for (const char* table : {"gs_msg", "gs_order", "gs_day", "gs_look", "gs_fight", "ts_setup"})
        if (name == table) return true;
    return name.starts_with("gs_user_");
}

/// A connection that remembers its first failure.
class Database {
public:
    explicit Database(const std::string& path) { code = sqlite3_open(path.c_str(), &connection); }
    Database(const Database&) = delete;
    ~Database() { sqlite3_close(connection); }

    /// Takes the bytes of a database file as its content.
    void setBytes(const std::string& bytes) {
        const auto size = sqlite3_int64(bytes.size());
        auto* content = static_cast<unsigned char*>(sqlite3_malloc64(bytes.size()));
        if (content) std::memcpy(content, bytes.data(), bytes.size());
        code = sqlite3_deserialize(connection, "main", content, size, size,
                                   SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE);
    }
    /// The content of one that has been given some.
    std::string_view getBytes() const {
        sqlite3_int64 size = 0;
        const auto* bytes = sqlite3_serialize(connection, "main", &size, SQLITE_SERIALIZE_NOCOPY);
        return {reinterpret_cast<const char*>(bytes), size_t(size)};
    }

    /// All values of all rows, a line each.
    std::string run(const std::string& sql) {
        std::string lines;
        const auto addRow = [](void* lines, int count, char** values, char**) {
            for (int i = 0; i < count; ++i)
                static_cast<std::string*>(lines)->append(values[i] ? values[i] : "NULL") += '\n';
            return 0;
        };
        if (code == SQLITE_OK) code = sqlite3_exec(connection, sql.c_str(), addRow, &lines, nullptr);
        return lines;
    }

    Poco::StringTokenizer list(const std::string& sql) {
        return {run(sql), "\n", Poco::StringTokenizer::TOK_IGNORE_EMPTY};
    }
    Poco::StringTokenizer listTables() {
        return list("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'");
    }

    /// The form of all tables, and the content of those that are not the player's.
    std::string readWorld() {
        std::string world = run("SELECT sql FROM sqlite_master ORDER BY name");
        for (const std::string& table : listTables())
            if (!isPlayersTable(table)) world += run("SELECT * FROM " + sqlQuote(table));
        return world;
    }

    bool hasFailed() const { return code != SQLITE_OK; }
    /// Forgets a failure. False when it was one that passes, like a lock, and not the fault of the file itself.
    bool goOn() {
        const int failure = std::exchange(code, SQLITE_OK);
        return failure == SQLITE_OK || failure == SQLITE_NOTADB || failure == SQLITE_CORRUPT;
    }

    sqlite3* connection = nullptr;

private:
    int code;
};

bool isUpToDate(const std::string& path, const std::string& given) {
    Database shipped(":memory:");
    shipped.setBytes(given);
    Database present(path);
    return present.readWorld() == shipped.readWorld() && present.run("PRAGMA integrity_check(1)") == "ok\n";
}

/// As far as both know the table and its columns. False when the file should stay for another try.
bool copyPlayersTables(const std::string& from, Database& to) {
    to.run("ATTACH " + sqlQuote(from) + " AS old");
    if (to.hasFailed()) return to.goOn();
    bool isRead = true;
    for (const std::string& table : to.listTables()) {
        if (!isPlayersTable(table)) continue;
        std::string columns;
        for (const std::string& column :
             to.list("SELECT name FROM pragma_table_info(" + sqlQuote(table) + ", 'main') INTERSECT " +
                     "SELECT name FROM pragma_table_info(" + sqlQuote(table) + ", 'old')"))
            columns += (columns.empty() ? "[" : ", [") + column + "]";
        if (!columns.empty())
            to.run("INSERT OR REPLACE INTO main." + table + " (" + columns + ") SELECT " + columns + " FROM old." +
                   table);
        if (!to.goOn()) isRead = false;
    }
    to.run("DETACH old");
    return isRead;
}

struct InMemory {
    Database database{":memory:"};
    /// It lacks what the file keeps of the players, and serves only until that can be read.
    bool isStopgap = true;
};

/// By the paths of their files.
std::map<std::string, InMemory> databases;

/// In memory, as it is given and with what its file keeps of the players. False when that cannot be read now.
bool renew(const std::string& path, const std::string& given) {
    InMemory& moved = databases[path];
    moved.database.setBytes(given);
    std::error_code unreadable;
    const bool hasFile = std::filesystem::exists(path, unreadable) || unreadable;
    moved.isStopgap = hasFile && !copyPlayersTables(path, moved.database);
    return !moved.isStopgap;
}

/// Null when the file serves.
const Database* findInMemory(const std::string& path) {
    const auto moved = databases.find(path);
    if (moved == databases.end()) return nullptr;
    const auto canBeRead = [&] {
        Database file(path);
        file.listTables();
        return !file.hasFailed();
    };
    if (!moved->second.isStopgap || !canBeRead()) return &moved->second.database;
    databases.erase(moved);
    return nullptr;
}

/// Whole or not at all. Only what replaces a file waits for the disk: the next start mends a new one.
bool writeFile(const std::string& path, std::string_view bytes) {
    const std::string copy = path + ".new";
    std::error_code unreadable;
    const bool replaces = std::filesystem::exists(path, unreadable);
    std::FILE* file = std::fopen(copy.c_str(), "wb");
    if (!file) return false;
    bool isWritten = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size() && std::fflush(file) == 0 &&
                     (!replaces || fsync(fileno(file)) == 0);
    isWritten = std::fclose(file) == 0 && isWritten && std::rename(copy.c_str(), path.c_str()) == 0;
    if (!isWritten) std::remove(copy.c_str());
    return isWritten;
}

void installDatabase(const std::string& name) {
    const auto given = files::read(name);
    if (!given) return logLine("%s is not among the assets", name.c_str());
    const std::string path = baseInfo.writablePath + name;
    std::error_code unreadable;
    if (std::filesystem::exists(path, unreadable) && isUpToDate(path, *given)) return;
    renew(path, *given);
    writeFromMemory();
    if (databases.contains(path)) logLine("%s cannot be written", path.c_str());
}

}  // namespace

void installDatabases() {
    std::lock_guard lock(SqliteHelper::s_mutex);
    installDatabase("demo.db");
    installDatabase("setup.db");
}

int openDatabase(const std::string& name, sqlite3*& connection) {
    const std::string path = baseInfo.writablePath + name;
    if (const Database* moved = findInMemory(path)) {
        connection = moved->connection;
        return SQLITE_OK;
    }
    std::error_code unreadable;
    if (!std::filesystem::exists(path, unreadable)) logLine("%s is missing", path.c_str());
    const int code = sqlite3_open(path.c_str(), &connection);
    if (code == SQLITE_OK) sqlite3_busy_timeout(connection, 500);  // another process may be at the file
    return code;
}

/// Never shuts SQLite down: whoever else uses it in this process at that moment would hang.
void closeDatabase(sqlite3*& connection) {
    const bool isInMemory = std::ranges::any_of(
        databases, [&](const auto& moved) { return moved.second.database.connection == connection; });
    if (!isInMemory)
        sqlite3_close(connection);
    else if (!sqlite3_get_autocommit(connection))  // closing a file ends what has broken off, too
        sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
    connection = nullptr;
}

bool moveIntoMemory(const std::string& name) {
    const std::string path = baseInfo.writablePath + name;
    const auto given = files::read(name);
    return given && !databases.contains(path) && renew(path, *given);
}

void writeFromMemory() {
    std::lock_guard lock(SqliteHelper::s_mutex);
    std::erase_if(databases, [](const auto& entry) {
        const auto& [path, moved] = entry;
        return !moved.isStopgap && writeFile(path, moved.database.getBytes());
    });
}
