#include "engine/draw/Texture.h"

#include <SDL.h>

#include <cmath>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureFile.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"

namespace {

/// Those that hold a picture in the hardware.
std::unordered_set<Texture*>& filledTextures() {
    static auto& textures = *new std::unordered_set<Texture*>;
    return textures;
}

class FileTexture : public Texture {
public:
    FileTexture(const std::string& path, Size size, SDL_Surface* pixels) : Texture(size), pixels(pixels) {
        this->path = path;
    }
    ~FileTexture() override { SDL_FreeSurface(pixels); }

private:
    SDL_Texture* fill() override {
        SDL_Surface* surface = pixels ? pixels : pictureFile::readPixels(path);
        pixels = nullptr;
        if (!surface) logLine("damaged picture %s", path.c_str());
        return upload(surface);
    }

    /// Read ahead, until they go to the hardware.
    SDL_Surface* pixels;
};

class PixelTexture : public Texture {
public:
    PixelTexture(int width, int height, std::vector<uint8_t> rgba) : Texture(Size(width, height)), rgba(rgba) {}

private:
    SDL_Texture* fill() override {
        int width = int(getSize().width);
        SDL_Surface* view = SDL_CreateRGBSurfaceWithFormatFrom(rgba.data(), width, int(getSize().height), 32, width * 4,
                                                               SDL_PIXELFORMAT_RGBA32);
        return upload(pictureFile::premultiply(view));
    }

    std::vector<uint8_t> rgba;
};

}  // namespace

Texture* Texture::fromFile(const std::string& path) {
    Size size = pictureFile::readSize(path);
    if (size == Size()) {
        logLine("missing or damaged picture %s", path.c_str());
        return nullptr;
    }
    return make<FileTexture>(path, size, nullptr);
}

Texture* Texture::fromFile(const std::string& path, SDL_Surface* pixels) {
    return make<FileTexture>(path, Size(pixels->w, pixels->h), pixels);
}

Texture* Texture::fromPixels(int width, int height, std::vector<uint8_t> rgba) {
    if (width <= 0 || height <= 0 || rgba.size() != size_t(width) * height * 4) return nullptr;
    return make<PixelTexture>(width, height, std::move(rgba));
}

Texture::~Texture() {
    drop();
}

void Texture::setNearest(bool nearest) {
    this->nearest = nearest;
    if (hardware) SDL_SetTextureScaleMode(hardware, nearest ? SDL_ScaleModeNearest : SDL_ScaleModeLinear);
}

void Texture::releaseHardware() {
    while (!filledTextures().empty()) (*filledTextures().begin())->drop();
}

SDL_Texture* Texture::upload(SDL_Surface* surface) {
    if (!surface) return nullptr;
    SDL_Texture* texture =
        SDL_CreateTexture(getRenderer(), surface->format->format, SDL_TEXTUREACCESS_STATIC, surface->w, surface->h);
    if (texture)
        SDL_UpdateTexture(texture, nullptr, surface->pixels, surface->pitch);
    else
        logLine("no room for a picture of %d x %d: %s", surface->w, surface->h, SDL_GetError());
    SDL_FreeSurface(surface);
    return texture;
}

SDL_Texture* Texture::getHardware() {
    if (broken) return nullptr;
    if (hardware && (!followsScale || filledAtScale == screen::getScale())) return hardware;
    if (!getRenderer()) return nullptr;

    drop();
    hardware = fill();
    broken = !hardware;
    if (broken) return nullptr;
    filledTextures().insert(this);
    setNearest(nearest);
    if (followsScale) {
        filledAtScale = screen::getScale();
        int width, height;
        SDL_QueryTexture(hardware, nullptr, nullptr, &width, &height);
        covered = Size(size.width * filledAtScale / width, size.height * filledAtScale / height);
    }
    return hardware;
}

void Texture::drop() {
    if (!hardware) return;
    SDL_DestroyTexture(hardware);
    hardware = nullptr;
    filledTextures().erase(this);
}

RenderTexture* RenderTexture::create(Size size, std::function<void(Painter&)> paint) {
    if (size.width <= 0 || size.height <= 0) return nullptr;
    auto* texture = new RenderTexture(size, std::move(paint));
    texture->autorelease();
    return texture;
}

SDL_Texture* RenderTexture::fill() {
    SDL_Renderer* renderer = getRenderer();
    float scale = screen::getScale();
    SDL_Texture* target =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET,
                          int(std::ceil(getSize().width * scale)), int(std::ceil(getSize().height * scale)));
    if (!target) {
        logLine("no room to draw a picture: %s", SDL_GetError());
        return nullptr;
    }

    Painter painter;
    painter.begin(Rect(Point(), getSize()), Point(), scale);
    paint(painter);

    SDL_Texture* before = SDL_GetRenderTarget(renderer);
    SDL_SetRenderTarget(renderer, target);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
    SDL_RenderClear(renderer);
    painter.send();
    SDL_SetRenderTarget(renderer, before);
    return target;
}
