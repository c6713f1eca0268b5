/*
 * Draws the same sprites twice a round, once as an engine frame and once as bare SDL triangles,
 * and compares the two. A benchmark fills a Show through its add method and then calls measure,
 * which does the rounds and reports the medians. Sprites that enter the scene in another way would
 * be missing from the bare drawing. The screen is opened once and stays open from one Show to the
 * next, while the scene and textures are made anew.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>
#include <stdlib.h>

#include <algorithm>

#include "Measure.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"

// What a frame costs besides the driver: each is measured next to one in which the same triangles go to SDL in a single
// call. "engine_ms" is the difference, "ratio" how much longer a frame of the engine takes.

static const float spriteSize = 4;

static double millisecondsOf(const std::function<void()>& work) {
    const double start = getWorkTime();
    work();
    return getWorkTime() - start;
}

// Takes a copy, since nth_element reorders the values. An even count gives the upper of the middle
// two: 4, 1, 3, 2 gives 3. Unlike a mean, it is hardly moved by a few slow frames.
static double median(std::vector<double> values) {
    if (values.empty()) return 0;
    std::ranges::nth_element(values, values.begin() + values.size() / 2);
    return values[values.size() / 2];
}

/// An open screen with a fresh scene full of sprites.
class Show {
public:
    Show() {
        // The 0 leaves a driver that is already set in the environment alone, so the benchmark can
        // also be watched in a window.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        if (!screen::isOpen()) screen::open("bench", 1136, 640);
        // Four bytes a pixel, all 255: opaque white, 64 bytes for 4 by 4 pixels.
        std::vector<uint8_t> white(size_t(spriteSize * spriteSize) * 4, 255);
        picture = Texture::fromPixels(int(spriteSize), int(spriteSize), white);
        bare = SDL_CreateTexture(getRenderer(), SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, int(spriteSize),
                                 int(spriteSize));
        SDL_UpdateTexture(bare, nullptr, white.data(), int(spriteSize) * 4);
        SDL_SetTextureBlendMode(bare, SDL_BLENDMODE_BLEND);
        Director::get().replaceScene(scene);
    }
    ~Show() {
        scene = nullptr;
        picture = nullptr;
        // `bare` is SDL's own and not counted by a Ref, so it has to be destroyed by hand.
        SDL_DestroyTexture(bare);
        Director::get().clear();
    }

    Sprite* add(Node* parent, Point position) {
        Sprite* sprite = Sprite::create(picture);
        sprite->setPosition(position);
        parent->addChild(sprite);
        sprites.push_back(sprite);
        return sprite;
    }

    void measure(benchmark::State& state, double bar) {
        auto frame = [] { Director::get().step(1 / 30.0f); };
        // Untimed rounds first, so that buffers have grown and caches are filled before the first
        // value is kept.
        for (int i = 0; i < 60; ++i) {
            frame();
            drawBare();
        }
        std::vector<double> own, bareOnes;
        for (auto _ : state) {
            own.push_back(millisecondsOf(frame));
            // Done between the two timed parts and after the engine's frame: the sprites have
            // moved in it, and the bare drawing needs the places they have now.
            collectTriangles();
            bareOnes.push_back(millisecondsOf([&] { drawBare(); }));
            // The benchmark library is told the engine's frame alone, in seconds; the bare drawing
            // stays out of its time.
            state.SetIterationTime(own.back() / 1000);
        }
        state.counters["sdl_ms"] = median(bareOnes);
        // With medians of 3.0 ms for the engine and 2.4 ms for SDL, this gives 0.60 and a ratio of
        // 1.25.
        report(state, "engine_ms", median(own) - median(bareOnes), bar);
        state.counters["ratio"] = median(own) / median(bareOnes);
    }

    Ref<Scene> scene = Scene::create();

private:
    void collectTriangles() {
        vertices.clear();
        indices.clear();
        for (Sprite* sprite : sprites) {
            int first = int(vertices.size());
            for (Point corner : {Point(0, 0), Point(1, 0), Point(1, 1), Point(0, 1)}) {
                Point place = sprite->toWorld(corner * spriteSize);
                // The engine counts y upwards and SDL downwards, so a corner at y 50 goes to 590,
                // and the texture's y is turned over likewise.
                vertices.push_back({{place.x, 640 - place.y}, {255, 255, 255, 255}, {corner.x, 1 - corner.y}});
            }
            // Two triangles for the four corners. The second sprite starts at vertex 4 and adds 4,
            // 5, 6, 6, 7, 4.
            for (int corner : {0, 1, 2, 2, 3, 0}) indices.push_back(first + corner);
        }
    }
    void drawBare() {
        SDL_Renderer* renderer = getRenderer();
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        SDL_RenderGeometry(renderer, bare, vertices.data(), int(vertices.size()), indices.data(), int(indices.size()));
        SDL_RenderPresent(renderer);
    }

    Ref<Texture> picture;
    SDL_Texture* bare = nullptr;
    // Plain pointers: the nodes in the scene keep the sprites alive, so none may be removed before
    // measuring ends.
    std::vector<Sprite*> sprites;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
};

// Scattered but the same in every run: x from 100 to 999, y from 50 to 549. Number 1 lands at
// (137, 111).
static Point somewhere(int number) {
    return Point(float(100 + number * 37 % 900), float(50 + number * 61 % 500));
}

static void moving5000Sprites(benchmark::State& state) {
    Show show;
    for (int i = 0; i < 5000; ++i) {
        Sprite* sprite = show.add(show.scene, somewhere(i));
        sprite->runAction(Action::forever(Action::rotateBy(1, 360)));
        // Out and back within a second, so the sprites never drift. The farthest reach x 1039 and
        // y 569, still inside the screen of 1136 by 640.
        sprite->runAction(Action::forever(
            Action::sequence({Action::moveBy(0.5f, Point(40, 20)), Action::moveBy(0.5f, Point(-40, -20))})));
    }
    show.measure(state, 1);
}
BENCHMARK(moving5000Sprites)->UseManualTime()->Unit(benchmark::kMillisecond)->MinTime(2);

static void still3000Nodes(benchmark::State& state) {
    Show show;
    // 300 rows with nine sprites each make 3,000 nodes. Nothing moves, so this is the cost of
    // going through a scene that stays as it is.
    for (int i = 0; i < 300; ++i) {
        Layer* row = Layer::create();
        row->setPosition(somewhere(i));
        show.scene->addChild(row);
        for (int j = 0; j < 9; ++j) show.add(row, Point(float(j * 8), 0));
    }
    show.measure(state, 0.5);
}
BENCHMARK(still3000Nodes)->UseManualTime()->Unit(benchmark::kMillisecond)->MinTime(2);
