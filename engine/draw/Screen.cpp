/*
 * Owns the window and its renderer, fits the design area into the window and paints the node tree.
 * A frame first lets the nodes fill the painter, then clears the window and sends what was
 * gathered. Saving a picture and reading a pixel paint again from the root kept in the shared
 * state, so they also show frames that were skipped. Without a renderer nothing is drawn, and the
 * scale is 1 unless one was set.
 */
#include "engine/draw/Screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/stage/Director.h"
#include "engine/stage/Node.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace screen {

namespace {

/// The graphics driver keeps memory for good; what it takes while this lives does not count as leaked.
struct DriverAtWork {
#ifdef __SANITIZE_ADDRESS__
    DriverAtWork() {
        __lsan_disable();
    }
    ~DriverAtWork() {
        __lsan_enable();
    }
#else
    // Though empty, it keeps compilers from reporting a local variable of this type as unused.
    DriverAtWork() {}
#endif
};

struct State {
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    int width = 0;
    int height = 0;
    // For this and the dots per inch, a value above zero replaces the measured one.
    float givenScale = 0;
    float givenDotsPerInch = 0;
    int framesPerDrawing = 1;
    int framesSkipped = 0;
    Painter painter;
    /// What was drawn last, for a picture of it.
    Weak<Node> root;
};

State& state() {
    // Never destroyed, so the painter and the weak root outlast whatever else is torn down when
    // the program ends.
    static auto& state = *new State;
    return state;
}

/// Where no screen answers, SDL by itself goes on to draw where nobody sees it. That is only for whoever asks for it.
bool isOnScreen() {
    // Needs the video subsystem to be running, since SDL otherwise returns null, from which no
    // string can be made.
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy")) return true;
    // Gives the log line in open() a reason to print.
    SDL_SetError("there is no screen");
    return false;
}

/// The phones' own way of drawing first; others must know how to add light.
SDL_Renderer* createRenderer(SDL_Window* window) {
    // The hint is only a wish. SDL may answer with another renderer, even its software one, so
    // each result is checked and a software one is destroyed before the next try.
    for (const char* driver : {"opengles2", "opengl", "metal", "direct3d11"}) {
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, driver);
        SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_TARGETTEXTURE);
        SDL_RendererInfo info;
        if (renderer && SDL_GetRendererInfo(renderer, &info) == 0 && !(info.flags & SDL_RENDERER_SOFTWARE))
            return renderer;
        if (renderer) SDL_DestroyRenderer(renderer);
    }
    return nullptr;
}

/// Where the design area lies in the window, in pixels from the upper left corner.
Point areaOrigin() {
    // A window of 1000 by 640 and a design of 480 by 320 give a scale of 2 and an area 960 wide,
    // so the origin is (20, 0). Rounding down keeps it on a whole pixel.
    Size area = Director::get().getDesignSize() * getScale();
    return Point(std::floor((state().width - area.width) / 2), std::floor((state().height - area.height) / 2));
}

void paint(Node* root) {
    SDL_Renderer* renderer = state().renderer;
    Painter& painter = state().painter;
    painter.begin(Rect(Point(), Director::get().getDesignSize()), areaOrigin(), getScale());
    if (root) root->visit(painter);

    // Clearing and sending must reach the window, whatever target was set before.
    SDL_SetRenderTarget(renderer, nullptr);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    painter.send();
}

/// Of what was drawn last. It is drawn once more, as the window may forget what it has shown.
SDL_Surface* readPixels(SDL_Rect area) {
    paint(state().root);
    SDL_Surface* pixels = SDL_CreateRGBSurfaceWithFormat(0, area.w, area.h, 24, SDL_PIXELFORMAT_RGB24);
    // SDL answers nonzero on failure; the surface then holds no picture and is freed.
    if (pixels && SDL_RenderReadPixels(state().renderer, &area, SDL_PIXELFORMAT_RGB24, pixels->pixels, pixels->pitch)) {
        SDL_FreeSurface(pixels);
        return nullptr;
    }
    return pixels;
}

}  // namespace

bool open(const std::string& title, int width, int height) {
    // Lets go of an earlier window and its textures before the state is filled anew.
    close();
    DriverAtWork untracked;
    State& s = state();
    // Here and now, since pictures are then read on two threads.
    IMG_Init(IMG_INIT_JPG | IMG_INIT_PNG);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && isOnScreen()) {
        s.window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                    SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (s.window) s.renderer = createRenderer(s.window);
    }
    // The renderer is set only if each step before it succeeded, so this one test covers them all.
    // The error is logged before closing, which could replace it.
    if (!s.renderer) {
        logLine("no way to draw: %s", SDL_GetError());
        close();
        return false;
    }
    // Asked from the renderer because on dense displays the window's size in pixels can exceed the
    // width and height requested.
    SDL_GetRendererOutputSize(s.renderer, &s.width, &s.height);
    return true;
}

void close() {
    State& s = state();
    // Textures belong to the renderer and must be released while it still exists.
    Texture::releaseHardware();
    if (s.renderer) SDL_DestroyRenderer(s.renderer);
    if (s.window) SDL_DestroyWindow(s.window);
    // Null marks the screen as closed and makes a second close harmless to these two.
    s.renderer = nullptr;
    s.window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool isOpen() {
    return state().renderer != nullptr;
}

void resize(int width, int height) {
    state().width = width;
    state().height = height;
}

float getScale() {
    const State& s = state();
    if (s.givenScale > 0) return s.givenScale;
    if (!s.renderer || s.width <= 0 || s.height <= 0) return 1;
    Size area = Director::get().getDesignSize();
    // The smaller ratio lets the whole area fit, leaving bars on two sides when the shapes differ.
    return std::min(s.width / area.width, s.height / area.height);
}

float getDotsPerInch() {
    constexpr float usual = 160;
    if (state().givenDotsPerInch > 0) return state().givenDotsPerInch;
    float dots = 0;
    bool known =
        state().window && SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(state().window), &dots, nullptr, nullptr) == 0;
    // Some displays report failure or zero, and both lead to the usual value.
    return known && dots > 0 ? dots : usual;
}

Point toDesign(float x, float y) {
    Point origin = areaOrigin();
    // Turns y round: with origin (20, 0), scale 2 and height 320, pixel (120, 40) becomes (50,
    // 300).
    return Point((x - origin.x) / getScale(), Director::get().getDesignSize().height - (y - origin.y) / getScale());
}

void draw(Node* root) {
    if (!isOpen()) return;
    DriverAtWork untracked;
    // Kept before the skip below, so that a picture taken later shows this root.
    state().root = root;
    // With 3 frames per drawing, two calls return here and the third draws; with 1, each call
    // draws.
    if (++state().framesSkipped < state().framesPerDrawing) return;
    state().framesSkipped = 0;
    paint(root);
    SDL_RenderPresent(state().renderer);
}

void restore() {
    Texture::releaseHardware();
}

bool savePicture(const std::string& path) {
    if (!isOpen()) return false;
    DriverAtWork untracked;
    SDL_Surface* picture = readPixels({0, 0, state().width, state().height});
    bool saved = picture && IMG_SavePNG(picture, path.c_str()) == 0;
    if (!saved) logLine("cannot save a picture to %s: %s", path.c_str(), SDL_GetError());
    // SDL accepts null here, so failure needs no branch of its own.
    SDL_FreeSurface(picture);
    return saved;
}

void setScale(float scale) {
    state().givenScale = scale;
}

void setDotsPerInch(float dots) {
    state().givenDotsPerInch = dots;
}

void drawOneFrameIn(int frames) {
    state().framesPerDrawing = frames;
}

Color getPixel(Point place) {
    if (!isOpen()) return Color::Black;
    DriverAtWork untracked;
    Point origin = areaOrigin();
    float fromTop = Director::get().getDesignSize().height - place.y;
    // The reverse of toDesign(): design point (50, 300) leads back to pixel (120, 40) in the same
    // window.
    SDL_Surface* pixel = readPixels({int(origin.x + place.x * getScale()), int(origin.y + fromTop * getScale()), 1, 1});
    if (!pixel) return Color::Black;
    // RGB24 keeps red, green and blue in this order in memory on any machine.
    const auto* parts = static_cast<const Uint8*>(pixel->pixels);
    Color color(parts[0], parts[1], parts[2]);
    SDL_FreeSurface(pixel);
    return color;
}

}  // namespace screen

SDL_Renderer* getRenderer() {
    return screen::state().renderer;
}
