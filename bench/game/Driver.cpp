/*
 * Wraps six SDL calls and adds up the time that the thread spends in five of them; the sixth,
 * SDL_RenderGeometry, is only switched on or off. The sum is never reset, so a caller takes the
 * difference between two calls of getTime. It is a plain variable without a lock, meant for the
 * one thread that draws.
 */
#include "game/Driver.h"

#include <SDL.h>

#include "Measure.h"

namespace {

double worked = 0;

// Destroyed after the return value has been worked out, so the whole call to SDL lies between the
// two readings.
struct AtWork {
    ~AtWork() { worked += getWorkTime() - start; }
    const double start = getWorkTime();
};

}  // namespace

double driver::getTime() {
    return worked;
}

// The linker sends the engine's calls to `__wrap_`, and `__real_` to SDL.
extern "C" {

// decltype takes over SDL's exact signatures, so a wrapper that no longer fits them fails to
// compile.
decltype(SDL_CreateTexture) __real_SDL_CreateTexture;
decltype(SDL_UpdateTexture) __real_SDL_UpdateTexture;
decltype(SDL_DestroyTexture) __real_SDL_DestroyTexture;
decltype(SDL_SetRenderTarget) __real_SDL_SetRenderTarget;
decltype(SDL_RenderGeometry) __real_SDL_RenderGeometry;
decltype(SDL_RenderPresent) __real_SDL_RenderPresent;

SDL_Texture* __wrap_SDL_CreateTexture(SDL_Renderer* renderer, Uint32 format, int access, int width, int height) {
    AtWork driver;
    return __real_SDL_CreateTexture(renderer, format, access, width, height);
}

int __wrap_SDL_UpdateTexture(SDL_Texture* texture, const SDL_Rect* area, const void* pixels, int pitch) {
    AtWork driver;
    return __real_SDL_UpdateTexture(texture, area, pixels, pitch);
}

void __wrap_SDL_DestroyTexture(SDL_Texture* texture) {
    AtWork driver;
    __real_SDL_DestroyTexture(texture);
}

int __wrap_SDL_SetRenderTarget(SDL_Renderer* renderer, SDL_Texture* texture) {
    AtWork driver;
    return __real_SDL_SetRenderTarget(renderer, texture);
}

/// SDL only notes the triangles down here, which counts as the game's work.
int __wrap_SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* vertices, int vertexCount,
                              const int* indices, int indexCount) {
    // 0 is SDL's answer for success, so the engine carries on as if the triangles were taken.
    return driver::paints ? __real_SDL_RenderGeometry(renderer, texture, vertices, vertexCount, indices, indexCount)
                          : 0;
}

void __wrap_SDL_RenderPresent(SDL_Renderer* renderer) {
    AtWork driver;
    // The flush still hands queued commands to the driver; without it they would pile up from
    // frame to frame.
    if (!driver::paints) return void(SDL_RenderFlush(renderer));
    const SDL_Rect corner{0, 0, 1, 1};
    Uint32 pixel;
    // Reading a pixel back makes the driver finish the picture, and the wait counts as its work.
    // It comes before presenting, after which the back buffer's content is no longer defined.
    SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_ABGR8888, &pixel, sizeof pixel);
    __real_SDL_RenderPresent(renderer);
}
}
