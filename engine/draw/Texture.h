#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class Painter;
struct SDL_Surface;
struct SDL_Texture;

/// How a picture meets what is already there.
enum class Blend {
    Normal,
    /// Adds light, and adds alpha too.
    Additive,
};

/// A picture that can be drawn. Its size in points is known at once, also when nothing is ever drawn; its pixels are
/// read when it is first seen.
///
/// Textures come back by themselves after a lost graphics context: from their file, their pixels, or by being painted
/// again. All hold colours multiplied by their alpha, so that edges stay clean when scaled, and so that what was drawn
/// into a texture looks the same when the texture is drawn.
class Texture : public Object {
public:
    /// Null, and one log line, when the file is missing or damaged. Not cached: see textures::get.
    static Texture* fromFile(const std::string& path);
    /// As fromFile, with pixels that were read in the background (see PictureFile.h) and are taken over.
    static Texture* fromFile(const std::string& path, SDL_Surface* pixels);
    /// Rows from the top, four bytes a pixel: red, green, blue, alpha.
    static Texture* fromPixels(int width, int height, std::vector<uint8_t> rgba);

    Size getSize() const { return size; }
    /// Empty when it did not come from a file.
    const std::string& getPath() const { return path; }
    /// Keeps hard edges when it is drawn larger.
    void setNearest(bool nearest);

    /// For the screen: every texture gives its hardware memory back, and fills it again when it is next seen.
    static void releaseHardware();

protected:
    /// Textures that `followsScale` hold a pixel for each pixel of the screen and are made anew when its scale changes.
    explicit Texture(Size size, bool followsScale = false) : size(size), followsScale(followsScale) {}
    ~Texture() override;

    /// What the hardware holds: a texture of its own, or a place on a shared one (see Sheet.h).
    struct Picture {
        std::shared_ptr<SDL_Texture> texture;
        /// In pixels from the upper left corner.
        Point corner;
    };
    /// Makes the picture for the hardware; without a texture when that is impossible, and then not asked again.
    virtual Picture fill() = 0;
    /// Hands pixels to the hardware, and frees them.
    Picture upload(SDL_Surface* surface);
    bool isNearest() const { return nearest; }

    std::string path;

private:
    friend class Painter;
    SDL_Texture* getHardware();
    void drop();

    Size size;
    std::shared_ptr<SDL_Texture> hardware;
    /// The part of the hardware's texture that the size covers, 0 to 1 from the upper left corner.
    Rect covered{0, 0, 1, 1};
    float filledAtScale = 0;
    bool followsScale;
    bool nearest = false;
    bool broken = false;
};

/// A texture that nodes are drawn into: `RenderTexture::create({200, 40}, [=](Painter& p) { label->visit(p); })`.
///
/// The painting function is kept with all that it holds. It is called when the texture is first seen, and again
/// whenever the pixels were lost or the screen's scale changed, so texts stay sharp. The origin is the lower left
/// corner, as everywhere.
class RenderTexture : public Texture {
public:
    /// Null for an empty size.
    static RenderTexture* create(Size size, std::function<void(Painter&)> paint);

private:
    RenderTexture(Size size, std::function<void(Painter&)> paint) : Texture(size, true), paint(std::move(paint)) {}
    Picture fill() override;

    std::function<void(Painter&)> paint;
};

/// Textures by path. Removing one is harmless to the nodes that show it.
namespace textures {

/// The cached texture, loaded now if need be; null when it cannot be loaded.
Texture* get(const std::string& path);
/// Null unless it is loaded already.
Texture* find(const std::string& path);
/// Loads in the background. Each request gets one call on the UI thread, with null for a file that cannot be loaded.
void load(const std::string& path, std::function<void(Texture*)> done);
void remove(const std::string& path);
/// Gives up every texture that nobody shows.
void removeUnused();
void removeAll();
/// Zero for a picture that is not there.
Size getSize(const std::string& path);

}  // namespace textures
