#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class Painter;

/// How a picture meets what is already there.
enum class Blend {
    Normal,
    /// Adds light, and adds alpha too.
    Additive,
    /// For pictures whose colours are already multiplied by their alpha, as everything drawn into a texture is.
    Premultiplied,
};

/// A picture that can be drawn. Its size in points is known at once, also when nothing is ever drawn.
///
/// Textures come back by themselves after a lost graphics context: from their file, their pixels, or by being painted
/// again.
class Texture : public Object {
public:
    /// Null, and one log line, when the file is missing or damaged. Not cached: see TextureCache.
    static Texture* fromFile(const std::string& path);
    /// Rows from the top, four bytes a pixel: red, green, blue, alpha.
    static Texture* fromPixels(int width, int height, std::vector<uint8_t> rgba);

    Size getSize() const { return size; }
    /// Empty when it did not come from a file.
    const std::string& getPath() const { return path; }
    /// Keeps hard edges when it is drawn larger.
    void setNearest(bool nearest);
    bool isPremultiplied() const { return premultiplied; }

protected:
    friend class Painter;
    Texture() = default;
    ~Texture() override;

    struct Pixels;
    Pixels* pixels = nullptr;
    Size size;
    std::string path;
    bool nearest = false;
    bool premultiplied = false;
};

/// A texture that nodes are drawn into: `RenderTexture::create({200, 40}, [=](Painter& p) { label->visit(p); })`.
///
/// The painting function is kept with all that it holds, and called again whenever the pixels were lost or the screen's
/// scale changed, so texts stay sharp. The origin is the lower left corner, as everywhere.
class RenderTexture : public Texture {
public:
    /// Null for an empty size.
    static RenderTexture* create(Size size, std::function<void(Painter&)> paint);

private:
    friend class Painter;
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
