/*
 * Keeps pictures in hardware memory only from the moment they are first asked for. getHardware
 * returns what is held, or calls the subclass's fill, which works from a file, from bytes or by
 * painting. Filled textures enter one shared set, through which releaseHardware drops them; the
 * next getHardware then fills them again. A failed fill is remembered and not repeated.
 */
#include "engine/draw/Texture.h"

#include <SDL.h>

#include <cmath>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureFile.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sheet.h"

namespace {

/// Those that hold a picture in the hardware.
std::unordered_set<Texture*>& filledTextures() {
    // Never destroyed, so that a texture that dies during the program's exit can still erase
    // itself.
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
    Picture fill() override {
        SDL_Surface* surface = pixels ? pixels : pictureFile::readPixels(path);
        // upload frees the surface, so the pointer must go: the destructor would free it again,
        // and a later fill has to read the file.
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
    Picture fill() override {
        int width = int(getSize().width);
        // The surface only borrows the bytes of rgba; a row of 3 pixels takes 12 of them.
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
    // Multiplied as size_t, since an int could overflow; 2 x 3 pixels need exactly 24 bytes.
    if (width <= 0 || height <= 0 || rgba.size() != size_t(width) * height * 4) return nullptr;
    return make<PixelTexture>(width, height, std::move(rgba));
}

Texture::~Texture() {
    // Also leaves the set of filled textures, where releaseHardware would otherwise meet a dead
    // pointer.
    drop();
}

void Texture::setNearest(bool nearest) {
    // The filter is set when filling, and RenderTexture looks for a sheet only then, so a change
    // needs a new fill.
    if (nearest != this->nearest) drop();
    this->nearest = nearest;
}

void Texture::releaseHardware() {
    while (!filledTextures().empty()) (*filledTextures().begin())->drop();
    // Only after the loop, as the textures held their places on the sheets until then.
    sheet::giveUpAll();
}

Texture::Picture Texture::upload(SDL_Surface* surface) {
    if (!surface) return {};
    SDL_Texture* texture =
        SDL_CreateTexture(getRenderer(), surface->format->format, SDL_TEXTUREACCESS_STATIC, surface->w, surface->h);
    if (texture)
        SDL_UpdateTexture(texture, nullptr, surface->pixels, surface->pitch);
    else
        logLine("cannot show picture %s of %d x %d: %s", path.c_str(), surface->w, surface->h, SDL_GetError());
    SDL_FreeSurface(surface);
    return texture ? Picture{{texture, SDL_DestroyTexture}, {}} : Picture{};
}

SDL_Texture* Texture::getHardware() {
    if (broken) return nullptr;
    if (hardware && (!followsScale || filledAtScale == screen::getScale())) return hardware.get();
    // Comes before fill, so that a closed screen does not count as a failure and mark the texture
    // broken.
    if (!getRenderer()) return nullptr;

    drop();
    Picture picture = fill();
    hardware = picture.texture;
    broken = !hardware;
    if (broken) return nullptr;
    filledTextures().insert(this);
    SDL_SetTextureScaleMode(hardware.get(), nearest ? SDL_ScaleModeNearest : SDL_ScaleModeLinear);
    if (followsScale) {
        filledAtScale = screen::getScale();
        int width, height;
        SDL_QueryTexture(hardware.get(), nullptr, nullptr, &width, &height);
        // A painted picture 10.3 points wide at scale 2 covers 20.6 of 21 pixels, about 0.98 of a
        // texture of its own; at x 512 on a sheet 1024 wide it covers 0.5 to about 0.52.
        covered = Rect(picture.corner.x / width, picture.corner.y / height, size.width * filledAtScale / width,
                       size.height * filledAtScale / height);
    }
    return hardware.get();
}

void Texture::drop() {
    if (!hardware) return;
    hardware = nullptr;
    filledTextures().erase(this);
}

RenderTexture* RenderTexture::create(Size size, std::function<void(Painter&)> paint) {
    if (size.width <= 0 || size.height <= 0) return nullptr;
    auto* texture = new RenderTexture(size, std::move(paint));
    texture->autorelease();
    return texture;
}

Texture::Picture RenderTexture::fill() {
    SDL_Renderer* renderer = getRenderer();
    float scale = screen::getScale();
    int width = int(std::ceil(getSize().width * scale));
    int height = int(std::ceil(getSize().height * scale));
    Painter painter;
    painter.begin(Rect(Point(), getSize()), Point(), scale);
    // Has to run before a target is chosen, since showsSheet depends on what was painted; the
    // pixels follow with send.
    paint(painter);

    Picture picture;
    // A sheet has hard edges, and cannot be painted on with what stands on a sheet itself.
    if (isNearest() && !painter.showsSheet()) {
        sheet::Place place = sheet::take(width, height);
        picture = {place.texture, place.corner};
    }
    if (!picture.texture) {
        SDL_Texture* own =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
        if (!own) {
            logLine("cannot draw a picture of %d x %d: %s", width, height, SDL_GetError());
            return {};
        }
        picture.texture = {own, SDL_DestroyTexture};
    }

    // The target stays as it is, since the next picture may go to the same; the screen sets its own.
    SDL_SetRenderTarget(renderer, picture.texture.get());
    // Earlier painting may have left a clip or blending behind, and either could keep old pixels
    // in the area.
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
    SDL_Rect area{int(picture.corner.x), int(picture.corner.y), width, height};
    // Clears this place alone: SDL_RenderClear would wipe the neighbours on a sheet.
    SDL_RenderFillRect(renderer, &area);
    painter.send(picture.corner);
    return picture;
}
