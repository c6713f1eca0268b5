/*
 * Gives each test a player in a folder of its own: the constructor points baseInfo there, signs in
 * user 7, empties the card list, captures the log and creates the tables. The helpers run SQL and
 * flatten results for comparison.
 */
#include "data/LocalData.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "data/SqliteSetup.h"
#include "data/UserCardInfo.h"
#include "engine/base/Log.h"

static std::string readText(const std::string& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

LocalData::LocalData() {
    baseInfo.writablePath = folder;
    baseInfo.gameUserInfo = {{"user_id", "7"}};
    UserCardInfo::getInstance()->clear();
    setLogOutput([this](const std::string& line) { log.push_back(line); });

    // One transaction spares a commit for every statement.
    execute("BEGIN;" + readText(std::string(ResourceFolder) + "data/schema.sql") + "COMMIT;");
    SqliteSetup::execCmd("CREATE TABLE ts_setup(id TEXT PRIMARY KEY, name TEXT)");
    // Tests compare the whole log, so it starts empty.
    log.clear();
}

LocalData::~LocalData() {
    // The callback holds this object and must not outlive it.
    setLogOutput(nullptr);
}

int LocalData::countLogged(const std::string& text) const {
    return std::count_if(log.begin(), log.end(), [&](const std::string& line) { return line.find(text) != line.npos; });
}

void execute(const std::string& sql) {
    const char* message = SqliteHelper::execCmd(sql);
    ASSERT_EQ(message, nullptr) << message << " in " << sql;
}

std::string column(const FieldMapList& rows, const std::string& name) {
    std::string texts;
    // The first row is told by its address, so empty values keep their blanks.
    for (const FieldMap& row : rows) texts += (&row == &rows.front() ? "" : " ") + row.text(name);
    return texts;
}
