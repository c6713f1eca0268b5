/*
 * Puts together the SQL for the stories, nodes and levels and for the progress rows in
 * gs_user_story_level, and hands it to SqliteHelper. The queries share column lists and
 * subqueries: A is the game's own table, and B is mostly what one user has reached. Progress rows
 * carry the story and node ids copied from gs_story_level, so they can be counted by story without
 * a join. Lists are moved out of the thread's datas, so a later query does not touch them.
 */
#include "data/StoryBase.h"

#include "data/SqlValues.h"
#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

// Both inserts below give their values in this column order.
static const std::string insertProgress =
    "INSERT INTO gs_user_story_level ([user_id],[status],[modify_time],[story_id],[node_id],[level_id],[star]) ";

// Ends in a comma so that reachedNodes can follow as the second table. The caller adds A.node_id =
// B.node_id; without it every node would pair with every reached one.
static const std::string selectNodes =
    "SELECT A.story_id, A.node_id, A.name, A.description, A.pos_x, A.pos_y, A.image FROM gs_story_node A, ";

// Stops before FROM, without a trailing comma, so that callers can add columns of their own first.
// The column gold_up goes out as "gold".
static const std::string selectLevels =
    "SELECT A.story_id, A.node_id, A.level_id, A.monster_id, A.card_id, A.pos_x, A.pos_y, A.victory_level_id, "
    "A.failure_level_id, A.position, A.name, A.scene, A.image, A.gold_up AS gold, A.exp, A.reward_card_id, "
    "A.difficulty, A.description";

// Progress has a row per level, so without DISTINCT a node with three reached levels would appear
// three times in the join.
static std::string reachedNodes(const std::string& userId) {
    return "(SELECT DISTINCT node_id FROM gs_user_story_level WHERE user_id = " + sqlQuote(userId) + ") B ";
}

// Filters by user inside the subquery, which lets getStoryLevels left join it and still keep the
// levels that this user has not reached.
static std::string reachedLevels(const std::string& userId) {
    return "(SELECT DISTINCT level_id, status, star FROM gs_user_story_level WHERE user_id = " + sqlQuote(userId) +
           ") B ";
}

static std::string modifyTime(const FieldMap& record) {
    const std::string& time = record.text("modify_time");
    // sqlNumber would turn a missing time into an empty text literal, so 0 stands in for it.
    return time.empty() ? "0" : sqlNumber(time);
}

void StoryBase::deleteStorys() {
    SqliteHelper::execCmd("DELETE FROM gs_user_story_level");
}

void StoryBase::deleteMoveStorys() {
    SqliteHelper::execCmd("DELETE FROM gs_user_story_level WHERE story_id = '1999001'");
}

// Reads the game's levels once into a map and builds a single INSERT from it, so a long list opens
// the file twice instead of once per record. Unlike insertUserStory it does not look for rows that
// are already there.
void StoryBase::insertUserStorys(FieldMapList records) {
    std::map<std::string, FieldMap> levels;
    for (FieldMap& row : SqliteHelper::select("SELECT story_id, node_id, level_id FROM gs_story_level")) {
        const std::string id = row.text("level_id");
        levels[id] = std::move(row);
    }

    const std::string user = sqlUserId();
    std::string values;
    for (const FieldMap& record : records) {
        const std::string& id = record.text("level_id");
        const auto level = levels.find(id);
        // A level that the game's own table lacks has no story or node to file it under, so its
        // record is skipped.
        if (id.empty() || level == levels.end()) continue;
        // The user comes from the session, whatever the record says. Two records give "(...),
        // (...)".
        values += (values.empty() ? "(" : ", (") + user + "," + sqlNumber(record.text("status")) + "," +
                  modifyTime(record) + "," + sqlNumber(level->second.text("story_id")) + "," +
                  sqlNumber(level->second.text("node_id")) + "," + sqlNumber(id) + "," +
                  sqlNumber(record.text("star")) + ")";
    }
    // With no usable record there is nothing after VALUES, which SQLite would reject as a syntax
    // error.
    if (!values.empty()) SqliteHelper::execCmd(insertProgress + "VALUES " + values);
}

// Inserts from a SELECT on gs_story_level, which supplies the story and node ids. An unknown level
// yields no row and so adds nothing, and NOT EXISTS does the same for a level that the user
// already has.
void StoryBase::insertUserStory(FieldMap record) {
    const std::string user = sqlQuote(record.text("user_id"));
    const std::string level = sqlQuote(record.text("level_id"));
    SqliteHelper::execCmd(insertProgress + "SELECT " + user + ", " + sqlNumber(record.text("status")) + ", " +
                          modifyTime(record) + ", story_id, node_id, level_id, " + sqlNumber(record.text("star")) +
                          " FROM gs_story_level WHERE level_id = " + level +
                          " AND NOT EXISTS (SELECT 1 FROM gs_user_story_level WHERE user_id = " + user +
                          " AND level_id = " + level + ")");
}

// Changes an existing row only; for a level not yet reached nothing matches, and that does not
// count as a failure. The modify_time stays as it was.
void StoryBase::updateStoryLevelStatus(std::string userId, std::string levelId, std::string status, std::string star) {
    SqliteHelper::execCmd("UPDATE gs_user_story_level SET status = " + sqlNumber(status) +
                          ", star = " + sqlNumber(star) + " WHERE user_id = " + sqlQuote(userId) +
                          " AND level_id = " + sqlQuote(levelId));
}

int StoryBase::getStoryCount(std::string userId) {
    return SqliteHelper::selectRow("SELECT COUNT(*) AS story_count FROM gs_user_story_level WHERE user_id = " +
                                   sqlQuote(userId) + " AND story_id != '1999001'")
        .number("story_count");
}

// Unlike getStoryCount this leaves no story out: asked for 1999001, it counts the hero trials.
int StoryBase::getUseStoryCount(std::string storyId) {
    return SqliteHelper::selectRow("SELECT COUNT(*) AS count FROM gs_user_story_level WHERE story_id = " +
                                   sqlQuote(storyId) + " AND user_id = " + sqlUserId())
        .number("count");
}

// Status 0 marks the open level. The first such row answers, and an open hero trial is not
// considered.
std::string StoryBase::getCurNodeId() {
    return SqliteHelper::selectRow("SELECT node_id FROM gs_user_story_level WHERE user_id = " + sqlUserId() +
                                   " AND status = 0 AND story_id != '1999001'")
        .text("node_id");
}

// B holds the user's open levels, C the number of reached levels per story. A story without an
// open level finds no partner in B and gets status 1 and star 0; one without any progress is
// missing from C and drops out. Five reached levels with one of them open give status 0 and num 5,
// and all five finished give status 1 and num 5.
FieldMapList StoryBase::getStorys(std::string userId) {
    const std::string user = sqlQuote(userId);
    return std::move(SqliteHelper::select(
        "SELECT A.story_id, A.name, A.description, A.card_id, A.pic_file, IFNULL(B.status, 1) status, "
        "IFNULL(B.star, 0) star, num FROM gs_story A "
        "LEFT JOIN (SELECT story_id, status, star, user_id FROM gs_user_story_level WHERE status = 0) B "
        "ON A.story_id = B.story_id AND B.user_id = " +
        user + ", (SELECT story_id, count(*) num FROM gs_user_story_level WHERE user_id = " + user +
        " GROUP BY story_id) AS C "
        "WHERE C.story_id = A.story_id AND C.num > 0 AND A.story_id != '1999001' ORDER BY A.position"));
}

FieldMap StoryBase::getStory(std::string storyId) {
    return SqliteHelper::selectRow(
        "SELECT A.story_id, A.name, A.description, A.card_id, A.pic_file FROM gs_story A WHERE A.story_id = " +
        sqlQuote(storyId));
}

FieldMap StoryBase::getStoryByID(std::string storyId) {
    return SqliteHelper::selectRow("SELECT A.story_id, A.name, A.description FROM gs_story A WHERE A.story_id = " +
                                   sqlNumber(storyId));
}

// A bare story_id is unambiguous here because B brings only node_id.
FieldMapList StoryBase::getNodes(std::string userId, std::string storyId) {
    return std::move(SqliteHelper::select(selectNodes + reachedNodes(userId) + "WHERE story_id = " + sqlQuote(storyId) +
                                          " AND A.node_id = B.node_id"));
}

FieldMapList StoryBase::getTempNodes(std::string userId) {
    return std::move(
        SqliteHelper::select(selectNodes + reachedNodes(userId) + "WHERE A.node_id = B.node_id ORDER BY A.position"));
}

FieldMap StoryBase::getNodeByID(std::string nodeId) {
    return SqliteHelper::selectRow(
        "SELECT A.story_id, A.node_id, A.name, A.description, A.pos_x, A.pos_y, A.image, A.modify_time "
        "FROM gs_story_node A WHERE A.node_id = " +
        sqlNumber(nodeId));
}

// The left join keeps levels without progress. Their status becomes -1 because 0 already means
// open, and their star becomes 0.
FieldMapList StoryBase::getStoryLevels(std::string userId, std::string nodeId) {
    return std::move(SqliteHelper::select(
        selectLevels +
        ", A.action_force AS move, IFNULL(B.status, -1) AS status, IFNULL(B.star, 0) AS star "
        "FROM gs_story_level A LEFT JOIN " +
        reachedLevels(userId) + "ON A.level_id = B.level_id WHERE A.story_id != '1999001' AND A.node_id = " +
        sqlQuote(nodeId) + " ORDER BY A.position"));
}

FieldMapList StoryBase::getLevels(std::string userId, std::string nodeId) {
    return std::move(SqliteHelper::select(
        selectLevels + ", A.action_force AS move, B.status, B.star FROM gs_story_level A, " + reachedLevels(userId) +
        "WHERE A.story_id != '1999001' AND A.node_id = " + sqlQuote(nodeId) +
        " AND A.level_id = B.level_id ORDER BY A.position"));
}

// Does not look at progress, so the rows carry neither "status" nor "star".
FieldMapList StoryBase::getHeroTrials() {
    return std::move(SqliteHelper::select(selectLevels + ", A.action_force AS move, A.type FROM gs_story_level A "
                                                         "WHERE A.story_id = '1999001' ORDER BY A.position"));
}

// The hero trials are not left out here, so a trial's level can be looked up too.
FieldMap StoryBase::getLevelByID(std::string levelId) {
    return SqliteHelper::selectRow(
        selectLevels + ", A.action_force AS move FROM gs_story_level A WHERE A.level_id = " + sqlQuote(levelId));
}

// Finds hero trials as well, but unlike getLevels its row has no "move".
FieldMap StoryBase::getUserLevelByID(std::string userId, std::string levelId) {
    return SqliteHelper::selectRow(selectLevels + ", B.status, B.star FROM gs_story_level A, " + reachedLevels(userId) +
                                   "WHERE A.level_id = " + sqlNumber(levelId) + " AND A.level_id = B.level_id");
}

FieldMapList StoryBase::getDatas(std::string levelId) {
    return std::move(SqliteHelper::select(
        "SELECT A.data_id, A.level_id, A.story_id, A.card_id, A.description, A.position, A.scene, A.place, A.clear, "
        "A.name FROM gs_story_data A WHERE A.level_id = " +
        sqlNumber(levelId) + " ORDER BY A.position"));
}

// Last means the highest level_id, not the highest position by which the level lists are sorted.
std::string StoryBase::getLastStoryNameByStoryId(std::string storyId) {
    return SqliteHelper::selectRow("SELECT name From gs_story_level WHERE story_id = " + sqlQuote(storyId) +
                                   " ORDER BY level_id DESC LIMIT 1")
        .text("name");
}
