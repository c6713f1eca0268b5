/*
 * Checks how a player's progress is stored and joined with the fixed world of stories, nodes and
 * levels. The fixture fills the world tables once per test; the tests then add progress through
 * StoryBase, either as a whole download or level by level, and read it back through the queries
 * the map uses. Progress counts only for levels the world knows, and it is kept per player.
 * Several checks read SqliteHelper::datas, which holds the rows of the latest select, so they must
 * follow it directly.
 */
#include "data/LocalData.h"
#include "data/SqliteHelper.h"
#include "data/StoryBase.h"

// Two stories and the hero trials: story 1 has the nodes 11 and 12, story 2 the node 21.
class Story : public LocalData {
protected:
    // Rows go in out of order, 12 before 11 and 112 before 111, and story 2 has the lower
    // position, so a query that forgot to sort by position would be noticed. The trial's node 9
    // has no row in gs_story_node, and its level is the one with type 4.
    Story() {
        execute(
            "INSERT INTO gs_story (story_id, name, position) VALUES (1, 'Dawn', 2), (2, 'Dusk', 1), (1999001, 'T', 0);"
            "INSERT INTO gs_story_node (story_id, node_id, name, position) VALUES"
            "(1, 12, 'second', 5), (1, 11, 'first', 4), (2, 21, 'other', 1);"
            "INSERT INTO gs_story_level (story_id, node_id, level_id, name, position, action_force, gold_up, type) "
            "VALUES (1, 11, 112, 'Gate', 2, 3, 50, 0), (1, 11, 111, 'Road', 1, 2, 40, 0), (1, 12, 121, 'Hall', 1, 4, "
            "60, 0), (2, 21, 211, 'Sea', 1, 5, 70, 0), (1999001, 9, 901, 'Trial', 1, 6, 80, 4);"
            "INSERT INTO gs_story_data (data_id, level_id, description, position) VALUES (1, 111, 'b', 2), (2, 111, "
            "'a', 1), (3, 112, 'c', 1)");
    }

    // A progress record as a list of texts for player 7. A time left out is passed on as an empty
    // text.
    static FieldMap record(const char* level, const char* status, const char* star, const char* time = "") {
        return {{"user_id", "7"}, {"level_id", level}, {"status", status}, {"star", star}, {"modify_time", time}};
    }

    StoryBase story;
};

TEST_F(Story, DownloadReplacesTheLocalCopy) {
    // The record without a level id and the one for level 999, which the world lacks, are skipped
    // without a word in the log. The other three get their node from gs_story_level: 112 and 111
    // give 11, 901 gives 9.
    story.insertUserStorys({record("112", "1", "3", "2013-01-01"), record("901", "0", "0"), record("", "1", "1"),
                            record("999", "1", "1"), record("111", "1", "2")});
    EXPECT_EQ(column(SqliteHelper::select("SELECT * FROM gs_user_story_level"), "node_id"), "11 9 11");
    // Reads the rows of the select one line above. An empty time was stored as 0.
    EXPECT_EQ(column(SqliteHelper::datas, "modify_time"), "2013-01-01 0 0");
    // Three rows are stored, but the hero trial 901 does not count as a story level.
    EXPECT_EQ(story.getStoryCount("7"), 2);
    EXPECT_EQ(story.getStoryCount("8"), 0);
    EXPECT_EQ(story.getUseStoryCount("1"), 2);
    EXPECT_EQ(story.getCurNodeId(), "");

    // Takes away the open trial 901 and leaves the two won levels.
    story.deleteMoveStorys();
    EXPECT_EQ(column(SqliteHelper::select("SELECT level_id FROM gs_user_story_level"), "level_id"), "112 111");
    story.deleteStorys();
    // An empty download must not turn into a broken statement; the empty log at the end confirms
    // it.
    story.insertUserStorys({});
    EXPECT_EQ(story.getStoryCount("7"), 0);
    EXPECT_TRUE(log.empty());
}

TEST_F(Story, WonLevelOpensTheNextOneOnce) {
    story.insertUserStory(record("111", "0", "0"));
    EXPECT_EQ(story.getCurNodeId(), "11");
    story.updateStoryLevelStatus("7", "111", "1", "3");
    story.insertUserStory(record("112", "0", "0"));
    // Neither a missing follower, as after the last level, nor the unknown level 113 may add a
    // row.
    story.insertUserStory(record("", "0", "0"));
    story.insertUserStory(record("113", "0", "0"));

    // Fought again: the server names the same follower once more.
    story.updateStoryLevelStatus("7", "112", "1", "2");
    // 112 is already won with 2 stars. Opening it again must not set it back to status 0.
    story.insertUserStory(record("112", "0", "0"));

    const FieldMapList levels = story.getStoryLevels("7", "11");
    EXPECT_EQ(column(levels, "level_id"), "111 112");
    EXPECT_EQ(column(levels, "status") + ", " + column(levels, "star"), "1 1, 3 2");
    // The world's action_force and gold_up come back under the names move and gold.
    EXPECT_EQ(column(levels, "move") + ", " + column(levels, "gold"), "2 3, 40 50");
}

TEST_F(Story, MapShowsWhatThePlayerHasReached) {
    EXPECT_TRUE(story.getStorys("7").empty());
    story.insertUserStorys(
        {record("111", "1", "3"), record("121", "0", "0"), record("211", "3", "0"), record("901", "0", "0")});
    const FieldMapList stories = story.getStorys("7");
    // Sorted by position, so Dusk comes before Dawn. Dawn has two levels reached and is still at
    // status 0, because 121 is open; Dusk has one and shows 1. The trial is not among them.
    EXPECT_EQ(column(stories, "name"), "Dusk Dawn");
    EXPECT_EQ(column(stories, "status") + ", " + column(stories, "num"), "1 0, 1 2");
    EXPECT_TRUE(story.getStorys("8").empty());

    EXPECT_EQ(story.getNodes("7", "1").size(), 2u);
    // Runs across the stories by node position: 1, 4 and 5.
    EXPECT_EQ(column(story.getTempNodes("7"), "name"), "other first second");
    // getStoryLevels lists every level of the node and marks the unreached 112 with -1, while
    // getLevels returns just those the player has.
    EXPECT_EQ(column(story.getStoryLevels("7", "11"), "status"), "1 -1");
    EXPECT_EQ(column(story.getLevels("7", "11"), "level_id"), "111");
    EXPECT_EQ(column(story.getHeroTrials(), "type"), "4");
    EXPECT_TRUE(story.getStoryLevels("7", "9").empty());

    EXPECT_EQ(story.getUserLevelByID("7", "111").text("star"), "3");
    EXPECT_TRUE(story.getUserLevelByID("7", "112").empty());
    // Ids are compared as plain text. If the quote ended the text, the condition would hold for
    // the stored row and this would not be empty.
    EXPECT_TRUE(story.getUserLevelByID("7' OR '1", "111").empty());
    EXPECT_EQ(story.getLevelByID("112").text("name"), "Gate");
    EXPECT_EQ(story.getNodeByID("21").text("name"), "other");
    EXPECT_EQ(story.getStory("2").text("name") + story.getStoryByID("1").text("name"), "DuskDawn");
    EXPECT_TRUE(story.getStoryByID("1 OR 1").empty());
    EXPECT_EQ(column(story.getDatas("111"), "description"), "a b");
    // The last level of the last node: 121 in node 12. A story that does not exist gives an empty
    // name.
    EXPECT_EQ(story.getLastStoryNameByStoryId("1"), "Hall");
    EXPECT_EQ(story.getLastStoryNameByStoryId("3"), "");
    EXPECT_TRUE(log.empty());
}
