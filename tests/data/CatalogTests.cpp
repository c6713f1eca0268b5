/*
 * Checks the classes that look up the game's reference data, such as prices, skills, goods, guilds
 * and help pages. The tables start out empty, so each test inserts the few rows it needs, often
 * with duplicates, NULL or ids in an awkward order, and compares what comes back. Malformed ids
 * have to find nothing and also leave the log empty, which shows that they caused no SQL error.
 * The last test differs: it swaps the empty databases for those that the game ships and checks
 * that the screens find their data there.
 */
#include <filesystem>

#include "data/CardBase.h"
#include "data/ConsumeBase.h"
#include "data/DatabaseFiles.h"
#include "data/EffectBase.h"
#include "data/EquipmentBase.h"
#include "data/EventBase.h"
#include "data/GuildBase.h"
#include "data/HelpBase.h"
#include "data/LocalData.h"
#include "data/SetupBase.h"
#include "data/ShopBase.h"
#include "data/SqliteHelper.h"
#include "data/StoryBase.h"
#include "data/TaskBase.h"
#include "engine/base/Files.h"
#include "support/Folders.h"

class Catalog : public LocalData {};

TEST_F(Catalog, PriceOfEachStep) {
    execute("INSERT INTO gs_consume VALUES (6, 9, 90, 'nine'), (6, 11, NULL, 'eleven'), (7, 1, 5, 'tower')");
    // The largest step is found by number; as text, "9" would beat "11".
    EXPECT_EQ(ConsumeBase().getMaxNumByType(6), "11");
    EXPECT_EQ(ConsumeBase().getMaxNumByType(1), "");
    // Only the leading number of the text counts, so "9th" finds step 9.
    EXPECT_EQ(ConsumeBase().getData(6, "9th"), (FieldMap{{"cost", "90"}, {"description", "nine"}}));
    // A NULL cost reads as empty text. A missing step gives the same fields, all empty, so callers
    // always find both keys.
    EXPECT_EQ(ConsumeBase().getData(6, "11"), (FieldMap{{"cost", ""}, {"description", "eleven"}}));
    EXPECT_EQ(ConsumeBase().getData(6, "12"), (FieldMap{{"cost", ""}, {"description", ""}}));
}

TEST_F(Catalog, Skills) {
    EXPECT_TRUE(EffectBase().getSkills().empty());
    execute("INSERT INTO gs_skill (skill_id, name, explain2) VALUES (1025, 'Bite', 'x'), (1025, 'Claw', '%d and %d')");
    const FieldMap claw{{"skill_id", "1025"}, {"name", "Claw"}, {"explain2", "%d and %d"}};
    // For a skill id that stands twice, the map keeps the later row, while the lookup of a single
    // skill below returns the first.
    EXPECT_EQ(EffectBase().getSkills(), (std::map<int, FieldMap>{{1025, claw}}));
    EXPECT_EQ(EffectBase().getSkillByID("1025").text("name"), "Bite");
    EXPECT_TRUE(EffectBase().getSkillByID("1' OR '1'='1").empty());
    EXPECT_TRUE(log.empty());
}

TEST_F(Catalog, EquipmentAndElvesAreReadOncePerLogin) {
    // baseInfo outlives a test, and a catalog left over from an earlier one would keep the tables
    // from being read.
    baseInfo.equipmentCatalog.clear();
    baseInfo.elvesCatalog.clear();
    // Reading an empty table does not count as having read it: the same call fills the catalog
    // once there are rows.
    EquipmentBase().getAllEquipment();
    EXPECT_TRUE(baseInfo.equipmentCatalog.empty());
    execute(
        "INSERT INTO gs_warehouse (equipment_id, equipment_name, equipment_pic) VALUES"
        "(501, 'Apple', 'apple'), (501, 'Pear', 'pear'), (502, 'Plum', NULL);"
        "INSERT INTO gs_elves VALUES (1, 'Lim', 'small')");
    EquipmentBase().getAllEquipment();
    EquipmentBase().getAllElves();
    // The changes must not show up below, because a filled catalog is not read again. Of the two
    // rows for 501 the later one, "Pear", stays.
    execute("UPDATE gs_warehouse SET equipment_name = 'Fig'; UPDATE gs_elves SET name = 'Lom'");
    EquipmentBase().getAllEquipment();
    EquipmentBase().getAllElves();
    EXPECT_EQ(baseInfo.equipmentCatalog.size(), 2u);
    EXPECT_EQ(baseInfo.equipmentCatalog["501"].text("equipment_name"), "Pear");
    EXPECT_EQ(baseInfo.elvesCatalog["1"].text("name"), "Lim");

    execute("INSERT INTO gs_warehouse (equipment_id, equipment_pic, description) VALUES (7, 'sword', 'sharp')");
    // The lookup by id goes to the database and not to the catalog, so it finds a row that was
    // added after the catalog was filled.
    EXPECT_EQ(EquipmentBase().getEquipmentByID("7"), (FieldMap{{"equipment_pic", "sword"}, {"description", "sharp"}}));
    EXPECT_TRUE(EquipmentBase().getEquipmentByID("7'").empty());

    execute("INSERT INTO gs_card (card_id, name) VALUES (10010, 'Stone')");
    EventBase event;
    event.getCardName("10010");
    // No card has this id, and the name found before remains.
    event.getCardName("10011");
    EXPECT_EQ(event.cardName, "Stone");
}

TEST_F(Catalog, GoodsAndTasks) {
    // The second row for the same id replaces the first, and its NULL description becomes empty
    // text.
    execute("INSERT INTO gs_shop VALUES (1, 'a.png', 'first'), (1, 'b.png', NULL)");
    EXPECT_EQ(ShopBase().getShopInfo(),
              (std::map<std::string, FieldMap>{{"1", {{"equipment_pic", "b.png"}, {"description", ""}}}}));

    execute("INSERT INTO gs_task (task_id, content, task_type) VALUES (1, 'one %d', 9), (2, 'two', 1), (13, 'x', 3)");
    // Task 4 does not exist, and the last entry is not run as a condition, or task 2 would be in
    // the result too. The content comes back twice, as "content" and as "memo".
    const auto tasks = TaskBase().getTaskContents("13,1,4,1) OR (1=1");
    ASSERT_EQ(tasks.size(), 2u);
    EXPECT_EQ(tasks.at("1"),
              (FieldMap{{"task_id", "1"}, {"content", "one %d"}, {"memo", "one %d"}, {"task_type", "9"}}));
    EXPECT_TRUE(TaskBase().getTaskContents("").empty());
    EXPECT_EQ(TaskBase().getTaskContent(2).text("content"), "two");
    EXPECT_TRUE(TaskBase().getTaskContent(3).empty());
    EXPECT_TRUE(log.empty());
}

TEST_F(Catalog, GuildsAreFoundByAnyPartOfTheirName) {
    execute(
        "INSERT INTO gs_guild (guild_id, name, level, notice) VALUES"
        "(1, 'Red Lions', 2, 'hi'), (2, 'Lily''s own', 10, NULL), (3, 'Moon', 9, NULL);"
        "INSERT INTO gs_guild_member (guild_id, user_id, role) VALUES (1, '70', 3), (1, '71', 1), (1, '72', 2)");
    GuildBase guilds;
    // Guilds are ordered by level as a number, highest first: 10, 9, 2. Case does not matter, so
    // "LI" finds both Lily and Lions. A quote is searched for as plain text, while "%" matches
    // every name.
    for (auto [text, ids] : std::initializer_list<std::pair<const char*, const char*>>{
             {"", "2 3 1"}, {"LI", "2 1"}, {"'", "2"}, {"%", "2 3 1"}, {"' OR 1 --", ""}, {"noo", ""}}) {
        guilds.getSocietys(text);
        EXPECT_EQ(column(guilds.list, "guild_id"), ids) << text;
    }
    guilds.getSocietys("red");
    // The text is the count 3 followed by 0 for "mine". User 7 is not a member, although the ids
    // 70 to 72 all begin with a 7.
    EXPECT_EQ(column(guilds.list, "user_count") + column(guilds.list, "mine"), "30");
    EXPECT_EQ(guilds.getSocietyByID("1").text("notice"), "hi");
    EXPECT_EQ(guilds.getSocietyByID("2").text("user_count"), "0");
    EXPECT_TRUE(guilds.getSocietyByID("1 OR 1").empty());

    guilds.getMembers("1");
    // Members are ordered by role: 1, 2, 3.
    EXPECT_EQ(column(guilds.list, "user_id"), "71 72 70");
    EXPECT_EQ(guilds.getMemberByID("72").text("role"), "2");
    guilds.getMembers("");
    EXPECT_TRUE(guilds.list.empty());
    EXPECT_TRUE(log.empty());
}

TEST_F(Catalog, HelpComesInPagesAndTipsAtRandom) {
    // The rows go in from the last to the first, so the order expected below can only come from
    // sorting by id.
    for (int id = 14; id > 0; id--)
        execute("INSERT INTO gs_help VALUES (" + std::to_string(id) + ", NULL, 't" + std::to_string(id) + "')");
    HelpBase help;
    EXPECT_EQ(help.count, 0);
    help.getCount();
    EXPECT_EQ(help.count, 14);
    // Each call appends its page of six to the list. Page 3 holds the remaining two entries, and
    // page 4 adds nothing.
    help.getData(1);
    help.getData(3);
    help.getData(4);
    EXPECT_EQ(column(help.list, "help_title"), "t1 t2 t3 t4 t5 t6 t13 t14");
    EXPECT_TRUE(help.list.front().has("img_path"));
    // Page numbers below 1 show the first page. INT_MIN is the hard case, since even subtracting 1
    // from it overflows an int.
    for (int page : {0, INT_MIN}) {
        HelpBase first;
        first.getData(page);
        EXPECT_EQ(column(first.list, "help_title"), "t1 t2 t3 t4 t5 t6");
    }

    execute("INSERT INTO gs_topic VALUES ('a', 5, NULL), ('b', 5, NULL), ('c', 5, 10010), ('d', 6, 10010)");
    std::map<std::string, int> told;
    // Only the topics without a card take part, so "c" never comes up and topic 6 has nothing to
    // say. Both others are expected about 50 times in 100 draws, so a bound of 10 practically
    // never fails by chance.
    for (int i = 0; i < 100; i++) told[help.getDialogContent(5)]++;
    EXPECT_EQ(told.size(), 2u);
    EXPECT_GT(told["a"], 10);
    EXPECT_GT(told["b"], 10);
    EXPECT_EQ(help.getDialogContent(6), "");
}

TEST_F(Catalog, GameBringsWhatItsScreensAskFor) {
    // The fixture has already created both files with empty tables; they have to go so that the
    // shipped ones can take their place.
    for (const char* name : {"demo.db", "setup.db"}) std::filesystem::remove(folder + name);
    files::setAssetFolder(AssetFolder);
    installDatabases();

    CardBase& cards = *CardBase::getInstance();
    cards.cardCatalog.clear();
    const FieldMap head = cards.getCardById("15231");
    EXPECT_EQ(head.number("star"), 1);
    EXPECT_NE(cards.getCardInfoById("15231"), "");
    EXPECT_EQ(cards.getCardInfosById("1001,1003").size(), 2u);
    EXPECT_TRUE(EffectBase().getSkills().contains(head.number("active_skill")));
    EXPECT_NE(ConsumeBase().getData(1, "1").number("cost"), 0);
    EXPECT_EQ(ShopBase().getShopInfo().count("9"), 1u);
    EXPECT_NE(EquipmentBase().getEquipmentByID("501").text("equipment_pic"), "");
    EXPECT_NE(HelpBase().getDialogContent(5), "");
    EXPECT_EQ(SetupBase().getSetup("music"), "1");

    StoryBase story;
    // The number of the level begins with that of its story, 1514001. The level has the stored
    // status 0, and the one after it, which has no record, gets -1.
    story.insertUserStorys({{{"level_id", "15140010101"}, {"status", "0"}, {"star", "0"}}});
    EXPECT_EQ(column(story.getStorys("7"), "story_id"), "1514001");
    EXPECT_EQ(column(story.getStoryLevels("7", story.getCurNodeId()), "status").substr(0, 4), "0 -1");
    EXPECT_FALSE(story.getDatas("15140010101").empty());
    EXPECT_FALSE(story.getHeroTrials().empty());
    // The message is evaluated only if the check fails, so front() is not called on an empty log.
    EXPECT_TRUE(log.empty()) << log.front();
}
