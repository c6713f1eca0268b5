// The whole game as a player has it: how soon it stands, what a frame of the town costs, and what it holds in memory.
// The measurements follow one another in one game.

#include <benchmark/benchmark.h>
#include <stdlib.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <climits>
#include <ctime>
#include <fstream>

#include "engine/draw/Screen.h"
#include "frame/app/FactorManage.h"
#include "frame/session/BaseInfo.h"
#include "support/Game.h"
#include "support/MapPlayer.h"

/// On the title when it is first asked for.
static Game& getGame() {
    static Game& game = *[] {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        auto* game = new Game;
        screen::open("bench", 1136, 640);
        // As a window does, wait for each picture: frames that wait for the driver would fill the memory.
        stage::betweenFrames = [before = stage::betweenFrames] {
            before();
            screen::getPixel({1, 1});
        };
        game->launch();
        return game;
    }();
    return game;
}

static void visit(Game& game, NextScene scene) {
    FactorManage::switchScene(scene);
    game.step();
    game.waitForScene(int(scene));
    game.wait(1);
}

/// With a player in the middle of the game, the tutorial behind her.
static void enterTown(Game& game) {
    if (!baseInfo.gameUserInfo.text("sid").empty()) return;
    game.signIn();
    for (int step = 1; step < 40; ++step) baseInfo.guideSteps[step] = 2;
    visit(game, NextScene::Main);
    game.wait(10);
}

static double getResidentMegabytes() {
    std::ifstream statm("/proc/self/statm");
    double all = 0;
    double resident = 0;
    statm >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

/// From nothing to the title on the screen: below a second.
static void startToTitle(benchmark::State& state) {
    for (auto _ : state) {
        auto start = std::chrono::steady_clock::now();
        getGame().step();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}
BENCHMARK(startToTitle)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

/// A frame of the home town with all that moves in it. This thread's time (CPU), which holds the driver's calls but not
/// its painting, has to stay below 5 ms.
static void townFrame(benchmark::State& state) {
    enterTown(getGame());
    state.counters["resident_mb"] = getResidentMegabytes();  // below 200
    for (auto _ : state) Director::get().step(1 / 30.0f);
}
BENCHMARK(townFrame)->Unit(benchmark::kMillisecond);

/// A frame of a zone in its fullest wave: four flying demons, four of fire, other players, the volcano and the glow of
/// the god skill. Like the town's it has to stay below 5 ms; it is measured until the first demons are about to fall.
static void zoneFrame(benchmark::State& state) {
    Game& game = getGame();
    enterTown(game);
    game.server.visit([](World& world) { world.war.theatres[1].zone.set_leftcount(100000); });
    visit(game, NextScene::World);
    MapPlayer velma(game);
    auto isFullest = [] { return MapPlayer::getDemons().size() == 8 && stage::findAll<People>().size() >= 4; };
    while (!isFullest()) {
        Node* back = MapPlayer::findButton(WorldLayer::ReturnButton);
        game.tap(back ? back : MapPlayer::findButton(WorldLayer::ZoneOpen));
    }
    velma.press(WorldLayer::PowerButton);
    for (auto _ : state) Director::get().step(1 / 60.0f);
    state.counters["demons"] = double(MapPlayer::getDemons().size());
    visit(game, NextScene::Main);
}
BENCHMARK(zoneFrame)->Iterations(180)->Unit(benchmark::kMillisecond);

/// The list of calls for help, whose rows hold the most, opens with 200 of them: "slowest_ms" stays below 33.
static void longListOpens(benchmark::State& state) {
    Game& game = getGame();
    enterTown(game);
    game.server.visit([](World& world) {
        world.war.goOn();
        War::Demon demon = world.war.demons.back();
        demon.fight.set_helptype(War::WorldCalled);
        world.war.demons.assign(200, demon);
        world.war.nextCallAt = INT_MAX;
    });
    visit(game, NextScene::World);
    MapPlayer(game).press(WorldLayer::ZoneOpen);
    stage::tap(MapPlayer::findButton(WorldLayer::AidButton));
    auto getThreadMs = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    };
    double slowest = 0;
    for (auto _ : state) {
        stage::betweenFrames();
        const double start = getThreadMs();
        Director::get().step(stage::FrameSeconds);
        slowest = std::max(slowest, getThreadMs() - start);
    }
    state.counters["slowest_ms"] = slowest;
    visit(game, NextScene::Main);
}
BENCHMARK(longListOpens)->Iterations(260)->Unit(benchmark::kMillisecond);

/// Ten rounds through all scenes: "growth_mb" from the first to the last stays below 5.
static void roundsThroughAllScenes(benchmark::State& state) {
    Game& game = getGame();
    enterTown(game);
    double first = 0;
    int round = 0;
    for (auto _ : state) {
        for (NextScene scene :
             {NextScene::World, NextScene::CardGroup, NextScene::Story, NextScene::Guild, NextScene::Draw,
              NextScene::Arena, NextScene::Train, NextScene::Composite, NextScene::Demontower, NextScene::Main})
            visit(game, scene);
        if (++round == 1) first = getResidentMegabytes();
    }
    state.counters["growth_mb"] = getResidentMegabytes() - first;
}
BENCHMARK(roundsThroughAllScenes)->Iterations(10)->Unit(benchmark::kMillisecond);
