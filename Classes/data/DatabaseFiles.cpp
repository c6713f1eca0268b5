#include "data/DatabaseFiles.h"

#include <sqlite3.h>

#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>
#include <vector>

#include "data/SqliteHelper.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

namespace fs = std::filesystem;
using Texts = std::vector<std::string>;

bool isPlayersTable(const std::string& name) {
    for (const char* table : {"gs_msg", "gs_order", "gs_day", "gs_look", "gs_fight", "ts_setup"})
        if (name == table) return true;
    return name.starts_with("gs_user_");
}

/// A connection that remembers its first failure.
class Database {
public:
    explicit Database(const fs::path& path) { code = sqlite3_open(path.c_str(), &connection); }
    Database(const Database&) = delete;
    ~Database() { sqlite3_close(connection); }

    /// Takes the bytes of a database file as its content. They have to outlast it.
    void load(std::string& bytes) {
        const auto size = sqlite3_int64(bytes.size());
        code = sqlite3_deserialize(connection, "main", reinterpret_cast<unsigned char*>(bytes.data()), size, size,
                                   SQLITE_DESERIALIZE_READONLY);
    }

    /// All values of all rows, one after the other.
    Texts run(const std::string& sql) {
        Texts texts;
        const auto addRow = [](void* list, int count, char** values, char**) {
            for (int i = 0; i < count; ++i) static_cast<Texts*>(list)->push_back(values[i] ? values[i] : "NULL");
            return 0;
        };
        if (code == SQLITE_OK) code = sqlite3_exec(connection, sql.c_str(), addRow, &texts, nullptr);
        return texts;
    }

    Texts listTables() {
        return run("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'");
    }

    /// The form of all tables, and the content of those that are not the player's.
    std::vector<Texts> readWorld() {
        std::vector<Texts> world = {run("SELECT sql FROM sqlite_master ORDER BY name")};
        for (const std::string& table : listTables())
            if (!isPlayersTable(table)) world.push_back(run("SELECT * FROM " + sqlQuote(table)));
        return world;
    }

    bool hasFailed() const { return code != SQLITE_OK; }
    /// The file's fault, not one that passes like a full disk.
    bool isBroken() const { return code == SQLITE_NOTADB || code == SQLITE_CORRUPT; }

private:
    sqlite3* connection = nullptr;
    int code;
};

bool isUpToDate(const fs::path& installed, std::string given) {
    Database shipped(":memory:");
    shipped.load(given);
    Database present(installed);
    return present.readWorld() == shipped.readWorld() && !present.hasFailed();
}

/// As far as both know the table and its columns. False when the old file should stay for another try.
bool copyPlayersTable(const std::string& table, const fs::path& from, const fs::path& to) {
    Database database(to);
    database.run("ATTACH " + sqlQuote(from.string()) + " AS old");
    std::string columns;
    for (const std::string& column :
         database.run("SELECT name FROM pragma_table_info(" + sqlQuote(table) + ", 'main') INTERSECT " +
                      "SELECT name FROM pragma_table_info(" + sqlQuote(table) + ", 'old')"))
        columns += (columns.empty() ? "[" : ", [") + column + "]";
    if (!columns.empty())
        database.run("INSERT OR REPLACE INTO main." + table + " (" + columns + ") SELECT " + columns + " FROM old." +
                     table);
    return !database.hasFailed() || database.isBroken();
}

bool copyPlayersTables(const fs::path& from, const fs::path& to) {
    const Texts tables = Database(to).listTables();
    for (const std::string& table : tables)
        if (isPlayersTable(table) && !copyPlayersTable(table, from, to)) return false;
    return true;
}

bool writeFile(const fs::path& path, const std::string& bytes) {
    std::ofstream file(path, std::ios::binary);
    file << bytes;
    file.close();
    return bool(file);
}

void installDatabase(const std::string& name) {
    const auto given = files::read(name);
    if (!given) return logLine("%s is not among the assets", name.c_str());
    const fs::path target = baseInfo.writablePath + name;
    std::error_code error;
    const bool exists = fs::exists(target, error);
    if (exists && isUpToDate(target, *given)) return;

    const fs::path copy = target.string() + ".new";
    const bool ready = writeFile(copy, *given) && (!exists || copyPlayersTables(target, copy));
    if (ready) fs::rename(copy, target, error);
    if (ready && !error) return;
    logLine("%s cannot be written", target.c_str());
    fs::remove(copy, error);
}

}  // namespace

void installDatabases() {
    std::lock_guard lock(SqliteHelper::s_mutex);
    installDatabase("demo.db");
    installDatabase("setup.db");
}
