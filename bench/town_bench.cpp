#include <benchmark/benchmark.h>
#include <stdlib.h>

#include "engine/draw/Screen.h"
#include "frame/BaseInfo.h"
#include "frame/FactorManage.h"
#include "support/Account.h"
#include "support/Game.h"

/// There is one town a process.
static void enterTown() {
    static Game game;
    if (baseInfo.gameUserInfo.has("sid")) return;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    screen::open("bench", 1136, 640);
    game.launch();
    signIn(game);
    for (int step = 1; step < 40; ++step) baseInfo.guideSteps[step] = 2;
    FactorManage::switchScene(NextScene::Main);
    game.step();
    game.waitForScene(int(NextScene::Main));
    game.wait(10);
}

/// A frame of the home town with all that moves in it. This thread's time (CPU), which holds the driver's calls but not
/// its painting, has to stay below 5 ms.
static void townFrame(benchmark::State& state) {
    enterTown();
    for (auto _ : state) Director::get().step(1 / 30.0f);
    int nodes = 0;
    stage::find([&](Node*) { return ++nodes == 0; });
    state.counters["nodes"] = nodes;
}
BENCHMARK(townFrame)->Unit(benchmark::kMillisecond);
