/*
 * Times ten new outlined labels from creation to the end of the first frame that shows them. The
 * screen, scene and start values are set up once; each round then builds a row, steps the director
 * and adds the work time to its own sum, which becomes the reported mean. Clearing the row away is
 * kept out of both that sum and the benchmark's timing.
 */
#include <benchmark/benchmark.h>
#include <stdlib.h>

#include "Measure.h"
#include "engine/base/Files.h"
#include "engine/draw/Screen.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "support/Folders.h"

/// From nothing to the first picture of it, the driver's calls included. Each text is a new one.
static void rowOfTenOutlinedLabels(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    files::setAssetFolder(AssetFolder);
    Director::get().setDesignSize({1136, 640});
    screen::open("bench", 1136, 640);
    baseInfo.setStartValues();
    Ref<Scene> scene = Scene::create();
    Director::get().replaceScene(scene);
    Director::get().step(0.03f);

    // Runs on across rounds: the first makes Level 1 to Level 10, the second starts at Level 11.
    int number = 0;
    double worked = 0;
    for (auto _ : state) {
        const double start = getWorkTime();
        Layer* row = Layer::create();
        for (int i = 0; i < 10; ++i) {
            StrokeLabel* label = createStrokeLabel("Level " + std::to_string(++number) + " 等级", Color::White, 20, 2);
            label->setPosition(float(60 + i * 100), 300);
            row->addChild(label);
        }
        scene->addChild(row);
        Director::get().step(0.03f);
        worked += getWorkTime() - start;
        state.PauseTiming();
        row->removeFromParent();
        // A frame without the row, so the next round starts from an empty scene.
        Director::get().step(0.03f);
        state.ResumeTiming();
    }
    report(state, "row_ms", worked / double(state.iterations()), FrameMilliseconds);
    scene = nullptr;
    Director::get().clear();
    screen::close();
}
BENCHMARK(rowOfTenOutlinedLabels)->Unit(benchmark::kMillisecond);
