// The eye of the tests' phone. It looks at the surface itself, whatever the game believes to have drawn there.

#include <SDL.h>
#include <jni.h>

#include <fstream>

/// Leaves a small picture of it in a file: red, green and blue of each point.
extern "C" JNIEXPORT void JNICALL Java_com_velmora_Phone_look(JNIEnv* java, jclass, jstring file) {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    SDL_Renderer* renderer = window ? SDL_GetRenderer(window) : nullptr;
    SDL_Rect area{};
    if (!renderer || SDL_GetRendererOutputSize(renderer, &area.w, &area.h) != 0) return;
    const auto createPicture = [](int width, int height) {
        return SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    };
    SDL_Surface* seen = createPicture(area.w, area.h);
    SDL_Surface* small = createPicture(64, 36);
    SDL_RenderReadPixels(renderer, &area, SDL_PIXELFORMAT_RGB24, seen->pixels, seen->pitch);
    SDL_BlitScaled(seen, nullptr, small, nullptr);

    const char* path = java->GetStringUTFChars(file, nullptr);
    std::ofstream(path, std::ios::binary).write(static_cast<const char*>(small->pixels), small->pitch * small->h);
    java->ReleaseStringUTFChars(file, path);
    SDL_FreeSurface(seen);
    SDL_FreeSurface(small);
}
