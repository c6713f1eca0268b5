/*
 * Times the local card store: loading the catalogue from SQLite, replacing the player's cards,
 * sorting them and looking for upgrades. All benchmarks work on one Data, which fills the database
 * and the store when data() is first called. Those that report a figure divide the thread's own
 * work by the number of rounds and hold it against a bar. Two also check the number of cards, so
 * that an incomplete result cannot pass for a fast one.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "Measure.h"
#include "data/CardBase.h"
#include "data/DatabaseFiles.h"
#include "data/SqliteHelper.h"
#include "data/UserCardInfo.h"
#include "engine/base/Files.h"
#include "frame/session/BaseInfo.h"
#include "support/Folders.h"

// Local data of a player with 2,000 cards, in a game that knows 2,000.

static const int cardCount = 2000;

// Numbers 0 to 1999 become "10100" to "12099", the ids that the catalogue rows and the player's
// cards share.
static std::string cardId(int number) {
    return std::to_string(10100 + number);
}

/// A writable folder of its own, gone when the program ends.
struct Data {
    Data() {
        baseInfo.writablePath = folder.path;
        files::setAssetFolder(AssetFolder);
        installDatabases();
        // The installed cards go first, so the catalogue holds exactly `cardCount` rows. Within
        // one transaction SQLite writes to disk once, not after each of 2,000 inserts.
        std::string sql = "BEGIN; DELETE FROM gs_card;";
        for (int i = 0; i < cardCount; i++)
            sql += "INSERT INTO gs_card VALUES (" + cardId(i) +
                   ", 1, '3', 2, 'Knight of the northern lake', 100, 200, 300, 1, 1, 40, 11, 12, 13, 5, 11001, 11002, "
                   "11003, 'A description as long as cards have it, two lines of text on the screen.', 1, 1);";
        SqliteHelper::execCmd(sql + "COMMIT");
        // 7919 and 31 share no factor with 2000, so every ucard_id is different and every
        // catalogue card is owned once. For i = 1 the id ends in 101919 and the card is "10131",
        // with star 2 and level 1.
        for (int i = 0; i < cardCount; i++)
            serverCards.push_back({{"ucard_id", "50c1a7e2b4" + std::to_string(100000 + i * 7919 % cardCount)},
                                   {"user_id", "7"},
                                   {"card_id", cardId(i * 31 % cardCount)},
                                   {"star", std::to_string(i % 5 + 1)},
                                   {"level", std::to_string(i % 40)}});
        CardBase::getInstance()->ReplaceUserCards(serverCards);
    }

    // Declared first, so it exists before the constructor's body asks for its path.
    const WritableFolder folder;
    FieldMapList serverCards;
};

// Built on the first call and kept until the program ends. Calling it ahead of the loop keeps the
// setup out of the time, whichever benchmark runs first.
static Data& data() {
    static Data data;
    return data;
}

static void loadCatalog(benchmark::State& state) {
    data();
    CardBase& store = *CardBase::getInstance();
    double worked = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // Emptied while both clocks stand still: the benchmark's is paused, and `start` is taken
        // afterwards.
        store.cardCatalog.clear();
        state.ResumeTiming();
        const double start = getWorkTime();
        store.getCards();
        worked += getWorkTime() - start;
    }
    report(state, "load_ms", worked / double(state.iterations()), 50);
    if (store.cardCatalog.size() != cardCount) state.SkipWithError("the catalogue is not whole");
}
BENCHMARK(loadCatalog)->Unit(benchmark::kMillisecond);

static void takeServerCards(benchmark::State& state) {
    for (auto _ : state) CardBase::getInstance()->ReplaceUserCards(data().serverCards);
}
BENCHMARK(takeServerCards)->Unit(benchmark::kMillisecond);

/// What a card picker asks for when it opens or changes its order.
static void filterAndSortCards(benchmark::State& state) {
    data();
    UserCardInfo& list = *UserCardInfo::getInstance();
    // Spans the whole loop, so the sorting of the excluded ids counts too. The bar is one frame
    // for both queries together.
    const double start = getWorkTime();
    for (auto _ : state) {
        std::vector<std::string> excluded = list.noHeroSkillCards();
        std::sort(excluded.begin(), excluded.end());
        // The results are not used, and DoNotOptimize keeps the compiler from dropping the work
        // behind them.
        benchmark::DoNotOptimize(list.getUserCardIds("7", excluded, true));
        benchmark::DoNotOptimize(list.getUserCardIds("7", {}, false));
    }
    report(state, "sort_ms", (getWorkTime() - start) / double(state.iterations()), FrameMilliseconds);
    // With nothing excluded, all 2,000 cards must come back.
    if (list.getUserCardIds("7", {}, true).size() != cardCount) state.SkipWithError("cards are missing");
}
BENCHMARK(filterAndSortCards)->Unit(benchmark::kMillisecond);

/// The upgrade hint of every card in the picker.
static void findUpgrades(benchmark::State& state) {
    data();
    UserCardInfo& list = *UserCardInfo::getInstance();
    const std::vector<std::string> ids = list.getUserCardIds("7", {}, true);
    // The tests stop at the first upgrade found, and the search for a material card runs only if
    // the card itself can be upgraded. Cards without any upgrade therefore go through the most
    // tests.
    for (auto _ : state)
        for (const std::string& id : ids)
            benchmark::DoNotOptimize(list.canGoldUpgrade(id) ||
                                     (list.canStarUpgrade(id) && list.hasStarUpgradeMCard(id, {})) ||
                                     (list.canSkillUpgrade(id) && list.hasSkillUpgradeMCard(id, {})));
}
BENCHMARK(findUpgrades)->Unit(benchmark::kMillisecond);
