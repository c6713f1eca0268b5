#include <signal.h>
#include <sys/resource.h>

#include <filesystem>
#include <fstream>

#include "data/CommonBase.h"
#include "data/DatabaseFiles.h"
#include "data/LocalData.h"
#include "data/MailBase.h"
#include "data/SetupBase.h"
#include "data/SqliteSetup.h"
#include "engine/base/Files.h"
#include "support/Folders.h"

namespace fs = std::filesystem;

class Sqlite : public LocalData {};

TEST_F(Sqlite, RowsCarryWhatTheDatabaseHolds) {
    execute("INSERT INTO gs_help (id, img_path) VALUES (1, 'a.png')");
    const FieldMap row = SqliteHelper::selectRow(
        "SELECT A.id, img_path, help_title, 4 AS star, NULL AS star, 2 AS more, 3 AS more FROM gs_help A");
    EXPECT_EQ(row, (FieldMap{{"id", "1"}, {"img_path", "a.png"}, {"star", "4"}, {"more", "3"}}));

    // Rows gather until somebody clears them.
    SqliteHelper::getDatas("SELECT 5 AS id", SqliteHelper::print_result_cb);
    EXPECT_EQ(column(SqliteHelper::datas, "id"), "1 5");
    EXPECT_EQ(SqliteHelper::s_pDB, nullptr);
}

TEST_F(Sqlite, FailingStatementStopsTheRestAndSaysWhy) {
    const char* message = SqliteHelper::execCmd(std::string(
        "INSERT INTO gs_help (id) VALUES (1); INSERT INTO gs_nothing VALUES (2); INSERT INTO gs_help (id) VALUES (3)"));
    ASSERT_NE(message, nullptr);
    EXPECT_STREQ(message, "no such table: gs_nothing");
    EXPECT_EQ(log, std::vector<std::string>{"------------DATABSE ERROR 1------------"});
    EXPECT_NE(SqliteHelper::execCmd("nonsense"), nullptr);
    EXPECT_EQ(log.back(), "------------DATABSE ERROR 2------------");
    EXPECT_TRUE(SqliteHelper::select("SELECT nothing FROM gs_help").empty());
    EXPECT_EQ(log.back(), "------------DATABSE ERROR 3------------");
    EXPECT_EQ(SqliteHelper::s_pDB, nullptr);
    EXPECT_EQ(column(SqliteHelper::select("SELECT id FROM gs_help"), "id"), "1");

    // Settings are asked for before there are any; that is no news.
    log.clear();
    EXPECT_NE(SqliteSetup::execCmd("nonsense"), nullptr);
    EXPECT_TRUE(log.empty());
}

TEST_F(Sqlite, TextsComeBackAsTheyWentIn) {
    for (const std::string text :
         {"O'Hara", "''", "'; DELETE FROM ts_setup; --", "100 %_", "火龙 🐉", "\"a\\b\"\n", ""}) {
        SetupBase().setSetup("key " + text, text);
        EXPECT_EQ(SetupBase().getSetup("key " + text), text);

        CommonBase().setLook(text, text);
        EXPECT_EQ(CommonBase().getLook(text), text);

        MailBase().InsertMsg({{"send_name", text}, {"title", text}});
        EXPECT_EQ(column(MailBase().getMailContent(text), "title"), text);
    }
    EXPECT_EQ(SetupBase().getAllSetup().size(), 7u);
}

TEST_F(Sqlite, BattleReplyIsKeptWhole) {
    const std::string bytes("\0a'\0\xff", 5);
    EXPECT_EQ(SqliteHelper::saveResponse("7", "f'1", 2, bytes), 0);
    EXPECT_EQ(SqliteHelper::loadResponse("7", "f'1", 2), bytes);
    EXPECT_EQ(SqliteHelper::loadResponse("7", "f'1", 3), "");
    execute("DROP TABLE gs_fight");
    EXPECT_NE(SqliteHelper::saveResponse("7", "f1", 2, bytes), 0);
    EXPECT_EQ(SqliteHelper::loadResponse("7", "f1", 2), "");
    EXPECT_EQ(SqliteHelper::s_pDB, nullptr);
}

TEST_F(Sqlite, GameGoesOnWithoutItsDatabases) {
    const auto readsNothing = [] {
        EXPECT_EQ(MailBase().getVersion(), "");
        EXPECT_TRUE(SetupBase().getAllSetup().empty());
        SetupBase().setSetup("music", "1");
        EXPECT_EQ(SetupBase().getSetup("music"), "");
    };
    for (const char* name : {"demo.db", "setup.db"}) std::ofstream(folder + name) << std::string(5000, 'x');
    readsNothing();
    EXPECT_GE(countLogged("file is not a database"), 2);

    for (const char* name : {"demo.db", "setup.db"}) fs::remove(folder + name);
    readsNothing();
    EXPECT_EQ(countLogged("demo.db is missing"), 1);
    EXPECT_EQ(countLogged("setup.db is missing"), 1);

    baseInfo.writablePath = folder + "nowhere/";
    readsNothing();
    EXPECT_GE(countLogged("unable to open database file"), 2);
}

// Nothing on this device may grow beyond a size, as on a full disk.
class FullDisk {
public:
    explicit FullDisk(rlim_t size) {
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit full{size, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }

private:
    rlimit before;
};

TEST_F(Sqlite, FullDiskLosesOnlyWhatDidNotFit) {
    SetupBase().setSetup("zone", "1");
    {
        FullDisk full(fs::file_size(folder + "setup.db"));
        SetupBase().setSetup("zone", std::string(100000, 'x'));
        EXPECT_GE(countLogged("Local data: "), 1);
        EXPECT_EQ(SetupBase().getSetup("zone"), "1");
    }
    SetupBase().setSetup("zone", "2");
    EXPECT_EQ(SetupBase().getSetup("zone"), "2");
}

TEST_F(Sqlite, DatabasesArePutInPlaceOnce) {
    files::setAssetFolder(AssetFolder);
    installDatabases();
    SqliteSetup::execCmd("DELETE FROM ts_setup");
    SetupBase().setSetup("music", "0");
    fs::remove(folder + "demo.db");
    {
        FullDisk full(4096);
        installDatabases();
        EXPECT_FALSE(fs::exists(folder + "demo.db"));
        EXPECT_EQ(countLogged("demo.db cannot be written"), 1);
    }
    // Asked too early, SQLite leaves an empty file.
    EXPECT_EQ(MailBase().getVersion(), "");
    EXPECT_TRUE(fs::exists(folder + "demo.db"));
    installDatabases();
    EXPECT_NE(MailBase().getVersion(), "");
    EXPECT_EQ(SetupBase().getAllSetup(), (std::map<std::string, std::string>{{"music", "0"}}));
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
    fs::create_hard_link(folder + "demo.db", folder + "before");
    installDatabases();
    EXPECT_TRUE(fs::equivalent(folder + "demo.db", folder + "before")) << "nothing is new, so nothing is written";

    for (const char* older : {"UPDATE gs_version SET version = '0.9'", "DELETE FROM gs_card WHERE card_id = 15110",
                              "ALTER TABLE gs_msg DROP COLUMN guild_id; DROP TABLE gs_order"}) {
        SCOPED_TRACE(older);
        execute(older);
        installDatabases();
        EXPECT_EQ(MailBase().getVersion(), version);
        EXPECT_EQ(SqliteHelper::select("SELECT card_id FROM gs_card").size(), cards);
        EXPECT_EQ(column(MailBase().getMailContent("Velma"), "title"), "Hello");
        EXPECT_EQ(SqliteHelper::select("SELECT * FROM gs_user_info").size(), 1u);
    }

    for (const char* name : {"demo.db", "setup.db"}) std::ofstream(folder + name) << std::string(5000, 'x');
    installDatabases();
    EXPECT_EQ(MailBase().getVersion(), version);
    EXPECT_EQ(SetupBase().getSetup("music"), "1");
}

TEST_F(Sqlite, AZeroByteLosesNoRow) {
    MailBase().copyFromServer({{{"receive_name", "Velma"}, {"content", std::string("a\0b", 3)}}});
    EXPECT_EQ(column(MailBase().getInboxContent("Velma"), "content"), "ab");
}
