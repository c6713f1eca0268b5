// The whole game as a player has it: how soon it stands, what its frames cost, and what it holds in memory. The
// measurements follow one another in one game. Times are the game's own work, without the driver's (game/Driver.h).

#include <benchmark/benchmark.h>
#include <stdlib.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <climits>
#include <fstream>
#include <stdexcept>

#include "Measure.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/Transport.h"
#include "frame/session/BaseInfo.h"
#include "game/Driver.h"
#include "game/Places.h"
#include "support/Game.h"
#include "support/MapPlayer.h"

namespace {

/// On the title when it is first asked for.
Game& getGame() {
    static Game& game = *[] {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        // With threads of its own, the driver that stands in for a graphics card holds as much memory as it lags
        // behind.
        setenv("LP_NUM_THREADS", "0", 0);
        setLogOutput([](const std::string&) {});
        auto* game = new Game;
        screen::open("bench", 1136, 640);
        game->launch();
        return game;
    }();
    return game;
}

/// With a player to whom every door is open.
Game& getPlayedGame() {
    static Game& game = []() -> Game& {
        Game& game = getGame();
        game.server.visit([](World& world) {
            world.player.set_level(30);
            world.player.set_viplevel(8);
        });
        game.signIn();
        return game;
    }();
    return game;
}

void visit(Game& game, NextScene scene) {
    game.goTo(scene);
    game.wait(1.5f);
}

/// All the way but for its last step, which it gives back.
Place::Tap approach(Game& game, const Place& place) {
    if (place.taps.empty()) return [&place] { FactorManage::switchScene(place.scene); };
    visit(game, place.scene);
    for (size_t i = 0; i + 1 < place.taps.size(); ++i) {
        place.taps[i]();
        game.wait(1.5f);
    }
    return place.taps.back();
}

double getOwnTime() {
    return getWorkTime() - driver::getTime();
}

double getResidentMegabytes() {
    std::ifstream statm("/proc/self/statm");
    double all = 0;
    double resident = 0;
    statm >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

/// A frame an iteration.
void measureFrames(benchmark::State& state, float seconds) {
    const double start = getOwnTime();
    for (auto _ : state) Director::get().step(seconds);
    report(state, "frame_ms", (getOwnTime() - start) / double(state.iterations()), 5);
}

/// From nothing to the title on the screen, by the clock on the wall.
void startToTitle(benchmark::State& state) {
    const auto start = std::chrono::steady_clock::now();
    for (auto _ : state) getGame().step();
    report(state, "title_s", std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(), 1);
}
BENCHMARK(startToTitle)->Iterations(1)->Unit(benchmark::kMillisecond);

/// The whole process, once the town has stood for a while: the small server and the driver are in it.
void townMemory(benchmark::State& state) {
    for (auto _ : state) getPlayedGame().wait(10);
    report(state, "resident_mb", getResidentMegabytes(), 200);
}
BENCHMARK(townMemory)->Iterations(1)->Unit(benchmark::kMillisecond);

/// The home town with all that moves in it.
void townFrame(benchmark::State& state) {
    visit(getPlayedGame(), NextScene::Main);
    measureFrames(state, stage::FrameSeconds);
}
BENCHMARK(townFrame)->Iterations(180)->Unit(benchmark::kMillisecond);

/// A zone in its fullest wave: four flying demons, four of fire, other players, the volcano and the glow of the god
/// skill. It is measured until the first demons are about to fall.
void zoneFrame(benchmark::State& state) {
    Game& game = getPlayedGame();
    game.server.visit([](World& world) { world.war.theatres[1].zone.set_leftcount(100000); });
    screen::drawOneFrameIn(30);
    visit(game, NextScene::World);
    auto isFullest = [] { return MapPlayer::getDemons().size() == 8 && stage::findAll<People>().size() >= 4; };
    while (!isFullest()) {
        Node* back = MapPlayer::findButton(WorldLayer::ReturnButton);
        game.tap(back ? back : MapPlayer::findButton(WorldLayer::ZoneOpen));
    }
    screen::drawOneFrameIn(1);
    MapPlayer(game).press(WorldLayer::PowerButton);
    measureFrames(state, 1 / 60.0f);
    state.counters["demons"] = double(MapPlayer::getDemons().size());
}
BENCHMARK(zoneFrame)->Iterations(180)->Unit(benchmark::kMillisecond);

/// Ten rounds through all places, each drawn once it stands: from the town after the first to that after the last.
void roundsThroughAllScenes(benchmark::State& state) {
    Game& game = getPlayedGame();
    double first = 0;
    for (auto _ : state) {
        for (const Place& place : getPlaces()) {
            screen::drawOneFrameIn(INT_MAX);
            approach(game, place)();
            game.wait(place.seconds);
            screen::drawOneFrameIn(1);
            game.step();
        }
        visit(game, NextScene::Main);
        if (first == 0) first = getResidentMegabytes();
    }
    state.counters["first_mb"] = first;
    report(state, "growth_mb", getResidentMegabytes() - first, 5);
}
BENCHMARK(roundsThroughAllScenes)->Iterations(10)->Unit(benchmark::kMillisecond);

/// While it lives, the server tells the list at full length.
class LongList {
public:
    LongList(GameServer& server, const Place::List& list) : server(server), list(list) {
        if (list.lengthen) server.spoil(list.service, list.command, [this](std::string& bytes) { lengthen(bytes); });
    }
    ~LongList() { server.restore(list.service, list.command); }

    std::atomic<bool> wasTold = false;

private:
    void lengthen(std::string& bytes) {
        int prefix = 0;
        readVarint32(bytes.data(), int(bytes.size()), &prefix);
        Response reply;
        if (!reply.ParseFromString(bytes.substr(prefix)) || !list.lengthen(reply)) return;
        const std::string body = reply.SerializeAsString();
        char length[5];
        writeVarint32(int(body.size()), length, &prefix);
        bytes = std::string(length, prefix) + body;
        wasTold = true;
    }

    GameServer& server;
    const Place::List& list;
};

/// The longest frame from the tap on, with none of the place's pictures at hand.
double open(Game& game, const Place& place) {
    // A list may be built a row a frame.
    const int frames = int(place.seconds / stage::FrameSeconds) + (place.list.lengthen ? Place::LongList : 0);
    visit(game, place.scene == NextScene::Composite ? NextScene::Main : NextScene::Composite);
    game.server.visit([](World& world) {
        world.chat = World::makeChat();
        world.war.demons.clear();
        world.war.callCount = world.war.nextCallAt = 0;
        world.war.goOn();
        world.war.addDemon(2, 2);
    });
    const LongList list(game.server, place.list);
    const Place::Tap tap = approach(game, place);
    textures::removeUnused();
    auto look = [] { return std::pair(Game::getTexts(), stage::findAll<BasicPopLayer>().size()); };
    const auto before = look();

    double longest = 0;
    for (int frame = 0; frame < frames; ++frame) {
        stage::betweenFrames();
        const double start = getOwnTime();
        if (frame == 0) tap();
        Director::get().step(stage::FrameSeconds);
        longest = std::max(longest, getOwnTime() - start);
    }
    if (place.list.lengthen && !list.wasTold) throw std::runtime_error("the server has told no rows");
    if (look() == before) throw std::runtime_error("nothing has opened");
    if (stage::find<CustomMessageBox>()) throw std::runtime_error("a message stands: " + Game::getTexts());
    return longest;
}

void opening(benchmark::State& state, const Place& place) try {
    Game& game = getPlayedGame();
    driver::paints = false;
    double longest = 0;
    for (auto _ : state) longest = std::max(longest, open(game, place));
    report(state, "longest_ms", longest, FrameMilliseconds);
} catch (const std::runtime_error& problem) {
    state.SkipWithError(problem.what());
}

const bool openingsAreListed = [] {
    for (const Place& place : getPlaces())
        benchmark::RegisterBenchmark((std::string("opening/") + place.name).c_str(), opening, place)
            ->Iterations(3)
            ->Unit(benchmark::kMillisecond);
    return true;
}();

}  // namespace
