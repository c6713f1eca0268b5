/*
 * Runs queries on a read-only SQLite database and hands back the first row as text or as whole
 * numbers. The connection is opened by the first query and shared by all later ones.
 */
#include "server/Catalogue.h"

#include <cstdlib>
#include <stdexcept>

#include <sqlite3.h>

static sqlite3* open() {
    sqlite3* database = nullptr;
    if (sqlite3_open_v2(CATALOGUE, &database, SQLITE_OPEN_READONLY, nullptr) != SQLITE_OK)
        throw std::runtime_error(CATALOGUE " cannot be read");
    return database;
}

std::vector<std::string> lookUp(const std::string& query, const std::string& id) {
    // If opening throws, the next call tries again.
    static sqlite3* const database = open();
    sqlite3_stmt* statement = nullptr;
    // A bad query is an error in the program, hence logic_error.
    if (sqlite3_prepare_v2(database, query.c_str(), -1, &statement, nullptr) != SQLITE_OK)
        throw std::logic_error(sqlite3_errmsg(database));
    sqlite3_bind_text(statement, 1, id.c_str(), -1, SQLITE_TRANSIENT);

    std::vector<std::string> columns;
    if (sqlite3_step(statement) == SQLITE_ROW)
        for (int i = 0; i < sqlite3_column_count(statement); ++i) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            columns.emplace_back(text ? text : "");
        }
    // Must come after the copying, since the column texts belong to the statement.
    sqlite3_finalize(statement);
    return columns;
}

std::vector<int> lookUpNumbers(const std::string& query, const std::string& id) {
    std::vector<int> numbers;
    for (const std::string& column : lookUp(query, id)) numbers.push_back(std::atoi(column.c_str()));
    return numbers;
}
