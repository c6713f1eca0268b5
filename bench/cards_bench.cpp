/*
 * Plays the card picker in a stage without a window of its own and keeps the longest frame of each
 * benchmark. A single Player, built when the first Frames is, sets up assets, databases and cards
 * for all of them. Each benchmark makes a Frames, then hands its changes to play, which times them
 * together with the frames that follow. When the Frames goes out of scope, it reports its longest
 * frame against the bar of 10 ms.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "Measure.h"
#include "data/CardBase.h"
#include "data/DatabaseFiles.h"
#include "data/EffectBase.h"
#include "engine/base/Files.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "support/Folders.h"
#include "support/PickerScreen.h"
#include "support/Stage.h"

// The card picker of a player with 2,000 cards, without the drawing, which text_bench measures. "longest_ms" is the
// longest frame in milliseconds: of the 33 of a frame it may take 10.

namespace {

constexpr int CardCount = 2000;

// The order counts: the databases are installed from the asset folder, and the cards refer to the
// catalogue that comes with them. Opening the picker once and stepping ten frames keeps first-time
// work out of the figures.
struct Player {
    Player() {
        files::setAssetFolder(AssetFolder);
        Director::get().setDesignSize({1136, 640});
        baseInfo.setStartValues();
        installDatabases();
        baseInfo.gameUserInfo["user_id"] = "7";
        baseInfo.skillInfo = EffectBase().getSkills();
        addCards();
        FactorManage::switchScene(NextScene::Guild);
        PickerScreen::open(CardSelect::Sale)->picker->initCard();
        stage::stepFrames(10);
    }

    static void addCards() {
        CardBase& store = *CardBase::getInstance();
        store.getCards();
        std::vector<std::string> cardIds;
        // Cards are dealt from the ids that the installed catalogue really has, so it must not be
        // empty.
        for (const auto& [cardId, card] : store.cardCatalog) cardIds.push_back(cardId);
        FieldMapList cards;
        // 7919 shares no factor with 2000, so each id from 500000 to 501999 comes up once, but out
        // of order: 500000, 501919, 501838 and so on. Sorting therefore has work to do.
        for (int i = 0; i < CardCount; ++i)
            cards.push_back({{"ucard_id", std::to_string(500000 + i * 7919 % CardCount)},
                             {"user_id", "7"},
                             {"card_id", cardIds[i * 31 % cardIds.size()]},
                             {"level", std::to_string(i % 40)},
                             {"hp", std::to_string(400 + i)}});
        store.ReplaceUserCards(cards);
        store.changeCards();
    }

    // Members are built before the constructor's body runs, so the folder is there when the
    // databases are installed.
    const WritableFolder folder;
};

/// The longest of all frames of the benchmark.
class Frames {
public:
    // The player outlives the benchmark that made it. The 30 frames are not timed; they let what
    // an earlier benchmark left behind run out.
    explicit Frames(benchmark::State& state) : state(state) {
        static Player player;
        stage::stepFrames(30);
    }
    ~Frames() { report(state, "longest_ms", longest, 10); }

    /// `change` belongs to the first frame.
    template <class Function>
    void play(int count, Function change) {
        // A change that takes 6 ms, followed by 3 ms for its frame, counts as one frame of 9 ms.
        // The later frames catch work that the change has put off.
        for (int i = 0; i < count; ++i) {
            const double start = getWorkTime();
            if (i == 0) change();
            stage::stepFrames();
            longest = std::max(longest, getWorkTime() - start);
        }
    }

private:
    benchmark::State& state;
    double longest = 0;
};

}  // namespace

static void enterScreen(benchmark::State& state) {
    Frames frames(state);
    for (auto _ : state) frames.play(10, [] { PickerScreen::open(CardSelect::Training); });
}
BENCHMARK(enterScreen)->Unit(benchmark::kMillisecond)->Iterations(10);

static void changeTab(benchmark::State& state) {
    Frames frames(state);
    CardSelect* picker = PickerScreen::open(CardSelect::Training)->picker;
    int tab = 0;
    // Goes through the tabs 1, 2, 3 and back to 1, so each round really changes the tab.
    for (auto _ : state) frames.play(10, [&] { picker->toTabItem(1 + tab++ % 3); });
}
BENCHMARK(changeTab)->Unit(benchmark::kMillisecond)->Iterations(20);

/// Three windows a second and more, through cards that were not seen before.
static void scroll(benchmark::State& state) {
    Frames frames(state);
    PickerScreen* screen = PickerScreen::open(CardSelect::Sale);
    // showCard itself is not timed, but the ten frames after it count towards the longest.
    screen->picker->showCard();
    frames.play(10, [] {});
    auto* list = static_cast<BarScrollView*>(
        stage::find([](Node* node) { return dynamic_cast<BarScrollView*>(node) != nullptr; }));
    // One frame for each step of 50, so 600 rounds move the list by 30,000.
    for (auto _ : state)
        frames.play(1, [&] { list->setContentOffset(list->getContentOffset() + Point(0, 50), false); });
}
BENCHMARK(scroll)->Unit(benchmark::kMillisecond)->Iterations(600);

static void selectAndSellAll(benchmark::State& state) {
    Frames frames(state);
    CardSelect* picker = PickerScreen::open(CardSelect::Sale)->picker;
    picker->showCard();
    frames.play(10, [] {});
    for (auto _ : state) {
        frames.play(2, [&] { picker->selectGLAll(true); });
        frames.play(2, [&] { picker->selectGLAll(false); });
    }
    // The ids are gathered outside the timed part. The removal comes once, after the loop, so that
    // every round before it selects from the full list.
    std::vector<std::string> ids;
    for (const FrontCard* card : picker->getShownCards()) ids.push_back(card->ucardId);
    frames.play(2, [&] { CardSelect::removeCards(ids, true); });
}
BENCHMARK(selectAndSellAll)->Unit(benchmark::kMillisecond)->Iterations(5);
