/*
 * Checks the local data layer against real SQLite files: what rows and texts look like on the way
 * back, what a failed call leaves behind, and how the shipped databases are installed, renewed and
 * repaired. The Sqlite tests work in the fixture's folder, and several of them call
 * installDatabases themselves. The PlayedBefore tests begin from an installed pair with a little
 * progress in it and replay later starts through startAnew. baseInfo.writablePath decides which
 * files a call reaches, so tests move it to stand for another phone or another start. Asset folder
 * first, installDatabases second, reads and writes last is the order they need.
 */
#include <sqlite3.h>

#include <filesystem>
#include <fstream>

#include "data/CommonBase.h"
#include "data/DatabaseFiles.h"
#include "data/LocalData.h"
#include "data/MailBase.h"
#include "data/SetupBase.h"
#include "data/SqliteSetup.h"
#include "data/StoryBase.h"
#include "engine/base/Files.h"
#include "support/Folders.h"

namespace fs = std::filesystem;

class Sqlite : public LocalData {};

TEST_F(Sqlite, RowsCarryWhatTheDatabaseHolds) {
    execute("INSERT INTO gs_help (id, img_path) VALUES (1, 'a.png')");
    // A NULL column leaves no entry, so help_title is absent and the second star does not displace
    // the 4. Of two real values under one name the later wins, which turns 2 and 3 into 3.
    const FieldMap row = SqliteHelper::selectRow(
        "SELECT A.id, img_path, help_title, 4 AS star, NULL AS star, 2 AS more, 3 AS more FROM gs_help A");
    EXPECT_EQ(row, (FieldMap{{"id", "1"}, {"img_path", "a.png"}, {"star", "4"}, {"more", "3"}}));

    // Rows gather until somebody clears them.
    SqliteHelper::getDatas("SELECT 5 AS id", SqliteHelper::print_result_cb);
    // The 1 is still there from selectRow above: getDatas adds to the shared list and does not
    // start a new one.
    EXPECT_EQ(column(SqliteHelper::datas, "id"), "1 5");
    // A null handle after a call shows that the connection was closed again; the tests below check
    // the same after failures.
    EXPECT_EQ(SqliteHelper::s_pDB, nullptr);
}

TEST_F(Sqlite, FailingStatementStopsTheRestAndSaysWhy) {
    // Statements before the failing one stay done and those after it are not run. That is why the
    // last check of this test finds id 1 but no 3.
    const char* message = SqliteHelper::execCmd(std::string(
        "INSERT INTO gs_help (id) VALUES (1); INSERT INTO gs_nothing VALUES (2); INSERT INTO gs_help (id) VALUES (3)"));
    ASSERT_NE(message, nullptr);
    EXPECT_STREQ(message, "no such table: gs_nothing");
    // The number is a running count and not SQLite's error code: three failures of the same kind
    // are logged as 1, 2 and 3.
    EXPECT_EQ(log, std::vector<std::string>{"------------DATABSE ERROR 1------------"});
    EXPECT_NE(SqliteHelper::execCmd("nonsense"), nullptr);
    EXPECT_EQ(log.back(), "------------DATABSE ERROR 2------------");
    EXPECT_TRUE(SqliteHelper::select("SELECT nothing FROM gs_help").empty());
    EXPECT_EQ(log.back(), "------------DATABSE ERROR 3------------");
    EXPECT_EQ(SqliteHelper::s_pDB, nullptr);
    EXPECT_EQ(column(SqliteHelper::select("SELECT id FROM gs_help"), "id"), "1");

    // Settings are asked for before there are any; that is no news.
    log.clear();
    // The setup database reports the failure through its return value alone and leaves the log
    // empty.
    EXPECT_NE(SqliteSetup::execCmd("nonsense"), nullptr);
    EXPECT_TRUE(log.empty());
}

TEST_F(Sqlite, TextsComeBackAsTheyWentIn) {
    // Each text is used both as key and as value, so quotes, wildcards, line ends and multi-byte
    // characters must pass through the conditions of a query as well as through its values.
    for (const std::string text :
         {"O'Hara", "''", "'; DELETE FROM ts_setup; --", "100 %_", "火龙 🐉", "\"a\\b\"\n", ""}) {
        SetupBase().setSetup("key " + text, text);
        EXPECT_EQ(SetupBase().getSetup("key " + text), text);

        CommonBase().setLook(text, text);
        EXPECT_EQ(CommonBase().getLook(text), text);

        MailBase().InsertMsg({{"send_name", text}, {"title", text}});
        EXPECT_EQ(column(MailBase().getMailContent(text), "title"), text);
    }
    // Seven texts make seven keys. A smaller number would mean that two keys were taken for one,
    // or that the DELETE inside a text was run.
    EXPECT_EQ(SetupBase().getAllSetup().size(), 7u);
}

TEST_F(Sqlite, BattleReplyIsKeptWhole) {
    // The length has to be given, because a plain C string would end at the leading zero byte. The
    // five bytes are a zero, a, a quote, another zero and 0xff.
    const std::string bytes("\0a'\0\xff", 5);
    // 0 stands for success, and the quote inside the id must not end the SQL text.
    EXPECT_EQ(SqliteHelper::saveResponse("7", "f'1", 2, bytes), 0);
    EXPECT_EQ(SqliteHelper::loadResponse("7", "f'1", 2), bytes);
    EXPECT_EQ(SqliteHelper::loadResponse("7", "f'1", 3), "");
    execute("DROP TABLE gs_fight");
    // Without its table the save returns something other than 0 and the load gives an empty text.
    // The connection must be closed on these paths too.
    EXPECT_NE(SqliteHelper::saveResponse("7", "f1", 2, bytes), 0);
    EXPECT_EQ(SqliteHelper::loadResponse("7", "f1", 2), "");
    EXPECT_EQ(SqliteHelper::s_pDB, nullptr);
}

TEST_F(Sqlite, GameGoesOnWithoutItsDatabases) {
    // With no usable file, reads give empty results and a write is dropped without stopping the
    // game.
    const auto readsNothing = [] {
        EXPECT_EQ(MailBase().getVersion(), "");
        EXPECT_TRUE(SetupBase().getAllSetup().empty());
        SetupBase().setSetup("music", "1");
        EXPECT_EQ(SetupBase().getSetup("music"), "");
    };
    // 5000 bytes of x lack the header SQLite looks for, so the files open but the first query on
    // them fails.
    for (const char* name : {"demo.db", "setup.db"}) std::ofstream(folder + name) << std::string(5000, 'x');
    readsNothing();
    EXPECT_GE(countLogged("file is not a database"), 2);

    for (const char* name : {"demo.db", "setup.db"}) fs::remove(folder + name);
    readsNothing();
    // Three calls ask for setup.db but its absence is logged once, since the first of them leaves
    // an empty file behind.
    EXPECT_EQ(countLogged("demo.db is missing"), 1);
    EXPECT_EQ(countLogged("setup.db is missing"), 1);

    // SQLite creates a missing file but not a missing folder, so here opening itself fails.
    baseInfo.writablePath = folder + "nowhere/";
    readsNothing();
    EXPECT_GE(countLogged("unable to open database file"), 2);
}

/// A game that has been started before, with one level open, one mail sent and the music off.
class PlayedBefore : public LocalData {
protected:
    // The fixture's own files have to go first, so that installDatabases puts the shipped ones in
    // their place. The progress written afterwards is what the tests look for later.
    PlayedBefore() {
        files::setAssetFolder(AssetFolder);
        for (const char* name : {"demo.db", "setup.db"}) fs::remove(folder + name);
        installDatabases();
        reach("15140010101");
        MailBase().InsertMsg({{"send_name", "Velma"}, {"title", "Hello"}});
        SetupBase().setSetup("music", "0");
    }

    // Stores a level as just opened, with status 0 and no stars, for the player 7 whom the story
    // checks ask about.
    static void reach(const std::string& level) {
        StoryBase().insertUserStory({{"user_id", "7"}, {"level_id", level}, {"status", "0"}, {"star", "0"}});
    }
    static std::string readMail() { return column(MailBase().getMailContent("Velma"), "title"); }

    /// As another start finds the files that are there now.
    void startAnew() {
        const fs::path copy = folder + "copy" + std::to_string(++starts) + "/";
        fs::create_directory(copy);
        for (const char* name : {"demo.db", "setup.db"})
            if (fs::exists(baseInfo.writablePath + name)) fs::copy(baseInfo.writablePath + name, copy);
        baseInfo.writablePath = copy;
        installDatabases();
    }

    int starts = 0;
};

TEST_F(PlayedBefore, AFirstStartWithoutRoomHasTheWholeWorldAndTheFilesFollow) {
    const std::string version = MailBase().getVersion();
    // The first round has an empty folder to write to, the second has none at all. Both must end
    // the same way.
    for (const bool hasFolder : {true, false}) {
        SCOPED_TRACE(hasFolder);
        baseInfo.writablePath = folder + (hasFolder ? "full/" : "none/");
        if (hasFolder) fs::create_directory(baseInfo.writablePath);
        {
            // The disk counts as full until this object goes at the end of the block. Meanwhile
            // the shipped content must be readable and changes must hold, although no file may
            // appear in the folder.
            const FullDisk full;
            installDatabases();
            EXPECT_EQ(MailBase().getVersion(), version);
            EXPECT_EQ(SetupBase().getSetup("music"), "1");
            reach("15140010101");
            SetupBase().setSetup("music", "0");
            EXPECT_EQ(StoryBase().getStoryCount("7"), 1);
            EXPECT_TRUE(!hasFolder || fs::is_empty(baseInfo.writablePath)) << "what is half written takes room";
        }
        fs::create_directory(baseInfo.writablePath);
        // One more write once there is room. The start after it must find both levels and the
        // music at 0, though the first level and the music were set while nothing could be
        // written.
        reach("15140010102");
        startAnew();
        EXPECT_EQ(MailBase().getVersion(), version);
        EXPECT_EQ(SetupBase().getSetup("music"), "0");
        EXPECT_EQ(StoryBase().getStoryCount("7"), 2);
    }
}

TEST_F(PlayedBefore, WhatDoesNotFitOnAFullPhoneHoldsAndIsWrittenOnceThereIsRoom) {
    const std::string longText(100000, 'x');
    // The text of 100000 bytes is far larger than the first limit of 4096. The second round
    // continues from the files of the first, so its level 15140010102 is already there and must
    // not be counted twice.
    for (const uintmax_t size : {uintmax_t(4096), fs::file_size(folder + "setup.db")}) {
        SCOPED_TRACE(size);
        startAnew();
        {
            const FullDisk full(size);
            SetupBase().setSetup("zone", longText);
            StoryBase().updateStoryLevelStatus("7", "15140010101", "1", "3");
            reach("15140010102");
            EXPECT_EQ(SetupBase().getSetup("zone").size(), longText.size());
            // The level won and the level opened under the full disk are both readable at once, as
            // statuses 1 and 0.
            EXPECT_EQ(column(StoryBase().getLevels("7", "151400101"), "status"), "1 0");
            EXPECT_EQ(readMail(), "Hello");
        }
        // A small write after the disk has room again must bring the long text along, as the next
        // start shows.
        SetupBase().setSetup("help", "0");
        startAnew();
        EXPECT_EQ(SetupBase().getSetup("zone").size(), longText.size());
        EXPECT_EQ(SetupBase().getSetup("music") + SetupBase().getSetup("help"), "00");
        EXPECT_EQ(StoryBase().getStoryCount("7"), 2);
        EXPECT_EQ(readMail(), "Hello");
    }
}

TEST_F(PlayedBefore, ADamagedPageCostsNoMoreThanItsTable) {
    // The last field is what the first start after the damage should show: story count, mail title
    // and music, joined by spaces. A lost mail leaves two spaces in a row, as in "1  0". Lost
    // settings fall back to the shipped music value 1, while a damaged index costs no row, so
    // music stays 0.
    struct {
        const char* file;
        const char* tree;
        std::string left;  // story, mail, music
    } const cases[] = {{"demo.db", "gs_user_story_level", "0 Hello 0"},
                       {"demo.db", "gs_msg", "1  0"},
                       {"demo.db", "gs_card", "1 Hello 0"},
                       {"setup.db", "ts_setup", "1 Hello 1"},
                       {"setup.db", "sqlite_autoindex_ts_setup_1", "1 Hello 0"}};
    const std::string whole = baseInfo.writablePath;
    for (const auto& [file, tree, left] : cases) {
        SCOPED_TRACE(tree);
        // Back to the undamaged files, so that each case has one bad page and not those of the
        // cases before it.
        baseInfo.writablePath = whole;
        startAnew();
        // Attaching the file lets one call look up the root page of the table or index by its
        // name.
        const FieldMap page =
            SqliteHelper::selectRow("ATTACH '" + baseInfo.writablePath + file +
                                    "' AS it; SELECT rootpage FROM it.sqlite_master WHERE name = '" + tree + "'");
        // Pages are counted from 1, so root page 3 would start at byte 8192 with pages of 4096
        // bytes. Opening for input and output keeps the rest of the file, where output alone would
        // cut it to nothing. The stream closes at the end of the statement, before the file is
        // copied.
        std::fstream(baseInfo.writablePath + file, std::ios::in | std::ios::out | std::ios::binary)
            .seekp((page.number("rootpage") - 1) * 4096)
            .write(std::string(4096, '\xee').data(), 4096);

        startAnew();
        EXPECT_EQ(
            std::to_string(StoryBase().getStoryCount("7")) + " " + readMail() + " " + SetupBase().getSetup("music"),
            left);
        // Being readable is not enough: the repaired tables must take new rows and keep them over
        // another start. The count is 1 where the story table was lost and 2 elsewhere.
        reach("15140010102");
        SetupBase().setSetup("music", "2");
        startAnew();
        EXPECT_GE(StoryBase().getStoryCount("7"), 1);
        EXPECT_EQ(SetupBase().getSetup("music"), "2");
        EXPECT_GT(SqliteHelper::select("SELECT card_id FROM gs_card").size(), 0u);
    }
}

TEST_F(PlayedBefore, WhileAnotherProcessLocksAFileTheGivenOneServes) {
    sqlite3* other = nullptr;
    ASSERT_EQ(sqlite3_open((folder + "demo.db").c_str(), &other), SQLITE_OK);
    // An exclusive transaction keeps other connections from reading the file as well as from
    // writing it.
    ASSERT_EQ(sqlite3_exec(other, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr), SQLITE_OK);
    installDatabases();
    EXPECT_NE(MailBase().getVersion(), "");
    reach("15140010103");
    // The count is 1 and not 2, because level 15140010101 sits in the locked file and what is
    // served meanwhile does not have it.
    EXPECT_EQ(StoryBase().getStoryCount("7"), 1);
    // Closing ends the transaction and its lock. From here on the player's own file is used again:
    // the next start finds its mail and first level, and 15140010103 is gone.
    sqlite3_close(other);
    reach("15140010102");
    startAnew();
    EXPECT_EQ(column(StoryBase().getLevels("7", "151400101"), "level_id"), "15140010101 15140010102");
    EXPECT_EQ(readMail(), "Hello");
}

TEST_F(Sqlite, DatabasesArePutInPlaceOnce) {
    files::setAssetFolder(AssetFolder);
    // Asked too early, SQLite leaves an empty file.
    fs::remove(folder + "demo.db");
    EXPECT_EQ(MailBase().getVersion(), "");
    EXPECT_TRUE(fs::exists(folder + "demo.db"));
    installDatabases();
    EXPECT_NE(MailBase().getVersion(), "");
    // An emptied settings table with one entry is still the player's own. A second install must
    // not fill the shipped settings back in.
    SqliteSetup::execCmd("DELETE FROM ts_setup");
    SetupBase().setSetup("music", "0");
    installDatabases();
    EXPECT_EQ(SetupBase().getAllSetup(), (std::map<std::string, std::string>{{"music", "0"}}));
    // Just the two databases may be left, with no helper file from the installation beside them.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
}

TEST_F(Sqlite, AnUpdateRenewsTheWorldAndKeepsWhatIsThePlayers) {
    files::setAssetFolder(AssetFolder);
    installDatabases();
    const std::string version = MailBase().getVersion();
    const size_t cards = SqliteHelper::select("SELECT card_id FROM gs_card").size();
    ASSERT_GT(cards, 0u);
    MailBase().InsertMsg({{"send_name", "Velma"}, {"title", "Hello"}});
    CommonBase().setLastWorldZone("3");
    // A second name for the same file. Had the next install put a new file in place of demo.db,
    // the two names would no longer lead to the same one.
    fs::create_hard_link(folder + "demo.db", folder + "before");
    installDatabases();
    EXPECT_TRUE(fs::equivalent(folder + "demo.db", folder + "before")) << "nothing is new, so nothing is written";

    // Three ways to be out of date: an older version number, a card missing under an unchanged
    // version, and a mail table and an order table of another shape. Each must be noticed and
    // mended without losing the mail.
    for (const char* older :
         {"UPDATE gs_version SET version = '0.9'", "DELETE FROM gs_card WHERE card_id = 15110",
          "ALTER TABLE gs_msg DROP COLUMN guild_id; ALTER TABLE gs_msg DROP COLUMN owner; DROP TABLE gs_order"}) {
        SCOPED_TRACE(older);
        execute(older);
        installDatabases();
        EXPECT_EQ(MailBase().getVersion(), version);
        EXPECT_EQ(SqliteHelper::select("SELECT card_id FROM gs_card").size(), cards);
        EXPECT_EQ(column(MailBase().getMailContent("Velma"), "title"), "Hello");
        // The row written by setLastWorldZone has to be carried over exactly once, however often
        // the world is renewed.
        EXPECT_EQ(SqliteHelper::select("SELECT * FROM gs_user_info").size(), 1u);
    }

    // With nothing left to rescue, the shipped databases take over completely, and the music is
    // back at 1.
    for (const char* name : {"demo.db", "setup.db"}) std::ofstream(folder + name) << std::string(5000, 'x');
    installDatabases();
    EXPECT_EQ(MailBase().getVersion(), version);
    EXPECT_EQ(SetupBase().getSetup("music"), "1");
}

TEST_F(Sqlite, AZeroByteLosesNoRow) {
    // The zero byte is left out and the text around it kept: three bytes go in and "ab" comes out.
    MailBase().copyFromServer({{{"receive_name", "Velma"}, {"content", std::string("a\0b", 3)}}});
    EXPECT_EQ(column(MailBase().getInboxContent("Velma"), "content"), "ab");
}
