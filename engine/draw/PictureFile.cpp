/*
 * Finds the size of a picture from its file header and loads pixels with colours multiplied by
 * alpha. The size is sought as PNG, then as JPEG, and only when neither gives one is the whole
 * picture unpacked. Surfaces are handed from step to step, each of which may free its argument and
 * return another, so only the latest result may be used.
 */
#include "engine/draw/PictureFile.h"

#include <SDL.h>
#include <SDL_image.h>

#include "engine/base/Files.h"

namespace pictureFile {

namespace {

Size readPngSize(SDL_RWops* file) {
    constexpr Uint64 signature = 0x89504E470D0A1A0A;
    constexpr Uint32 header = 0x49484452;  // "IHDR"
    if (SDL_ReadBE64(file) != signature) return {};
    // Passes over the chunk's length; the width and height follow directly after its name.
    SDL_ReadBE32(file);
    if (SDL_ReadBE32(file) != header) return {};
    Uint32 width = SDL_ReadBE32(file);
    Uint32 height = SDL_ReadBE32(file);
    return Size(width, height);
}

/// A JPEG is a row of segments; the size stands in the one that starts a frame.
Size readJpegSize(SDL_RWops* file) {
    if (SDL_ReadBE16(file) != 0xFFD8) return {};
    while (SDL_ReadU8(file) == 0xFF) {
        // A marker may be padded with further 0xFF bytes, which are passed over until the kind
        // appears.
        Uint8 kind = SDL_ReadU8(file);
        while (kind == 0xFF) kind = SDL_ReadU8(file);
        Uint16 length = SDL_ReadBE16(file);
        // 0xC4, 0xC8 and 0xCC lie within the range of frames but do not start one.
        bool startsFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
        if (startsFrame) {
            // Passes over the sample precision. Height comes before width here, unlike in a PNG.
            SDL_ReadU8(file);
            Uint16 height = SDL_ReadBE16(file);
            Uint16 width = SDL_ReadBE16(file);
            return Size(width, height);
        }
        // The length counts its own two bytes, already read, so a segment of 16 has 14 left to
        // pass over. A length below 2 would lead backwards.
        if (length < 2 || SDL_RWseek(file, length - 2, RW_SEEK_CUR) < 0) return {};
    }
    return {};
}

/// A grey PNG with one transparent shade comes as RGB565, but each pixel is a byte of grey and one of alpha.
SDL_Surface* unpackGrey(SDL_Surface* packed) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, packed->w, packed->h, 32, SDL_PIXELFORMAT_ARGB8888);
    for (int y = 0; surface && y < surface->h; ++y) {
        const auto* from = static_cast<const Uint8*>(packed->pixels) + y * packed->pitch;
        auto* to = reinterpret_cast<Uint32*>(static_cast<Uint8*>(surface->pixels) + y * surface->pitch);
        // The multiplication copies the grey into red, green and blue: grey 0x80 with alpha 0xFF
        // gives 0xFF808080.
        for (int x = 0; x < surface->w; ++x) to[x] = from[2 * x] * 0x010101u | Uint32(from[2 * x + 1]) << 24;
    }
    // Freed even when no new surface could be made; the caller then gets null.
    SDL_FreeSurface(packed);
    return surface;
}

}  // namespace

Size readSize(const std::string& path) {
    SDL_RWops* file = path.empty() ? nullptr : SDL_RWFromFile(files::fullPath(path).c_str(), "rb");
    if (!file) return {};
    Size size = readPngSize(file);
    if (size == Size()) {
        // The PNG attempt has already consumed the first bytes.
        SDL_RWseek(file, 0, RW_SEEK_SET);
        size = readJpegSize(file);
    }
    SDL_RWclose(file);
    if (size.width > 0 && size.height > 0) return size;

    SDL_Surface* surface = readPixels(path);
    if (!surface) return {};
    size = Size(surface->w, surface->h);
    SDL_FreeSurface(surface);
    return size;
}

SDL_Surface* readPixels(const std::string& path) {
    SDL_Surface* surface = IMG_Load(files::fullPath(path).c_str());
    if (surface && surface->format->format == SDL_PIXELFORMAT_RGB565 && SDL_HasColorKey(surface))
        surface = unpackGrey(surface);
    return surface ? premultiply(surface) : nullptr;
}

SDL_Surface* premultiply(SDL_Surface* surface) {
    // Asked before converting, because the converted form has an alpha channel even if the picture
    // had none. Opaque pictures thus skip the multiplying.
    bool transparent =
        SDL_ISPIXELFORMAT_ALPHA(surface->format->format) || SDL_HasColorKey(surface) || surface->format->palette;
    // A PNG comes with red and blue the other way round, which is all the same to the hardware and to the multiplying.
    const bool ownsPixels = !(surface->flags & SDL_PREALLOC);
    const bool fits = surface->format->format == SDL_PIXELFORMAT_ARGB8888 ||
                      (surface->format->format == SDL_PIXELFORMAT_ABGR8888 && ownsPixels);
    if (!fits) {
        SDL_Surface* converted = SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_ARGB8888, 0);
        // The old surface goes even if converting failed, so null leaves the caller nothing to
        // free.
        SDL_FreeSurface(surface);
        surface = converted;
    }
    if (surface && transparent) {
        SDL_PremultiplyAlpha(surface->w, surface->h, SDL_PIXELFORMAT_ARGB8888, surface->pixels, surface->pitch,
                             SDL_PIXELFORMAT_ARGB8888, surface->pixels, surface->pitch);
    }
    return surface;
}

}  // namespace pictureFile
