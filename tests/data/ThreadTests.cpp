/*
 * Runs the data layer from several threads at once and checks that no reader meets half-written
 * data and no writer doubles a row. Works are started and awaited by together, so what they
 * capture by reference outlives them and the final checks run when the threads are done. The
 * workers take no lock of their own and rely on the methods they call, while the screen holds
 * baseInfo.mutex for a whole round, as a frame does.
 */
#include <atomic>
#include <thread>

#include "data/CardBase.h"
#include "data/CommonBase.h"
#include "data/LocalData.h"
#include "data/SetupBase.h"
#include "data/SqliteHelper.h"
#include "data/StoryBase.h"
#include "data/UserCardInfo.h"

// Request workers store what they received while the screens read and write: both databases, the card list and the
// card store at once.
class DataThreads : public LocalData {
protected:
    // Starts the works side by side and returns when the last has finished. Without the join the
    // locals they refer to could be gone while they still run.
    static void together(std::vector<std::function<void()>> works) {
        std::vector<std::thread> threads;
        for (auto& work : works) threads.emplace_back(std::move(work));
        for (std::thread& thread : threads) thread.join();
    }
};

TEST_F(DataThreads, WorkersAndScreensShareTheData) {
    execute(
        "INSERT INTO gs_card (card_id, name) VALUES (10013, 'Stone');"
        "INSERT INTO gs_story_level (story_id, node_id, level_id) VALUES (1, 11, 111), (1, 11, 112)");
    CardBase& store = *CardBase::getInstance();
    UserCardInfo& list = *UserCardInfo::getInstance();
    // Emptied so that cards remembered from before the INSERT cannot stand in for the new row.
    store.cardCatalog.clear();

    FieldMapList cards;
    for (int i = 0; i < 50; i++)
        cards.push_back({{"ucard_id", "u" + std::to_string(i)}, {"user_id", "7"}, {"card_id", "10013"}});
    // The screen just counts what looks wrong; the numbers are compared after the threads have
    // ended.
    std::atomic<int> halfLists = 0;
    std::atomic<int> mixedRows = 0;

    const auto worker = [&](int number) {
        for (int i = 0; i < 10; i++) {
            store.ReplaceUserCards(cards);
            store.InsertUserCard("8", "10013", "w" + std::to_string(number), i);
            // Between these two calls the progress is empty for a moment, and the screen may look
            // right then. It still has to get two levels with a status, since unreached levels are
            // listed as well.
            StoryBase().deleteStorys();
            StoryBase().insertUserStorys({{{"level_id", "111"}, {"status", "0"}, {"star", "0"}}});
        }
    };
    const auto screen = [&] {
        for (int i = 0; i < 10; i++) {
            // As the director does for a whole frame.
            std::lock_guard frame(baseInfo.mutex);
            const size_t own = list.getUserCardIds("7", {}, i % 2).size();
            // Before the first replacement the player has no cards and afterwards 50. A number in
            // between would be a list caught halfway. The cards added for player 8 must not be
            // counted here.
            if (own != 0 && own != 50) halfLists++;
            if (store.getCardById("10013").text("name") != "Stone") mixedRows++;
            const FieldMapList levels = StoryBase().getStoryLevels("7", "11");
            if (levels.size() != 2 || !levels.front().has("status")) mixedRows++;
            CommonBase().setDay("zone_notice", i);
            if (CommonBase().getDay("zone_notice") != i) mixedRows++;
            SetupBase().setSetup("zone", std::to_string(i));
        }
    };
    together({[&] { worker(1); }, [&] { worker(2); }, screen});

    EXPECT_EQ(halfLists, 0);
    EXPECT_EQ(mixedRows, 0);
    EXPECT_EQ(SetupBase().getSetup("zone"), "9");
    EXPECT_TRUE(log.empty()) << log.front();
}

TEST_F(DataThreads, NothingComesBetweenCallsUnderTheLock) {
    // Takes no lock here, so setLastWorldZone has to guard itself. If looking for the row and
    // inserting it could be interrupted, two threads might both find none and leave two rows.
    const auto write = [] {
        for (int i = 0; i < 10; i++) CommonBase().setLastWorldZone(std::to_string(i));
    };
    together({write, write, write});
    EXPECT_EQ(SqliteHelper::select("SELECT val FROM gs_user_info").size(), 1u);
}
