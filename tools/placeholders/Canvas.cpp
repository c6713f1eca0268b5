/*
 * Draws shapes and words in software into an array of float pixels and writes them out as PNG or
 * JPG. Each shape describes itself by a signed distance, negative inside, and fill() turns that
 * into coverage and blends a vertical gradient. Shapes are measured in units that origin and scale
 * turn into pixels, but a paint's softness is in pixels already. Words bypass fill(): SDL_ttf
 * renders them large and text() samples them down, so useFont() has to come first. Colours are
 * stored multiplied by their alpha, which tint() respects and save() undoes.
 */
#include "Canvas.h"

#include <SDL_image.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>
#include <stdexcept>

namespace {

constexpr int fontSize = 64;
TTF_Font* font = nullptr;
std::mutex fontMutex;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface writeWords(const std::string& words, int outline) {
    // The outline is a setting of the one shared font, so setting it and rendering must happen
    // under the same lock.
    std::lock_guard lock(fontMutex);
    TTF_SetFontOutline(font, outline);
    return {TTF_RenderUTF8_Blended(font, words.c_str(), {255, 255, 255, 255}), SDL_FreeSurface};
}

/// How much of the written words covers a place, between pixels.
float coverageAt(const SDL_Surface& words, float x, float y) {
    auto alpha = [&](int column, int row) {
        // Places outside count as empty, so that the border of the words fades out.
        if (column < 0 || row < 0 || column >= words.w || row >= words.h) return 0.f;
        auto line = static_cast<const Uint8*>(words.pixels) + row * words.pitch;
        return (reinterpret_cast<const Uint32*>(line)[column] >> 24) / 255.f;
    };
    // floor, not a plain cast, as places can be negative: -0.25 gives column -1 and right 0.75, so
    // column 0 counts for three quarters.
    int column = int(std::floor(x)), row = int(std::floor(y));
    float right = x - column, below = y - row;
    return std::lerp(std::lerp(alpha(column, row), alpha(column + 1, row), right),
                     std::lerp(alpha(column, row + 1), alpha(column + 1, row + 1), right), below);
}

float length(float x, float y) {
    return std::sqrt(x * x + y * y);
}

}  // namespace

Color Color::lighter(float by) const {
    // Positive goes towards white, negative towards black: a channel of 0.2 becomes 0.48 by 0.35,
    // and 0.18 by -0.1.
    float goal = by > 0 ? 1.f : 0.f, t = std::abs(by);
    return {std::lerp(r, goal, t), std::lerp(g, goal, t), std::lerp(b, goal, t), a};
}

Color fromHue(float hue, float saturation, float brightness) {
    auto channel = [&](float offset) {
        // At hue 0, k is 5, 3 and 1 for red, green and blue. Only red keeps its full brightness;
        // the others lose the saturated part.
        float k = std::fmod(offset + hue / 60, 6.f);
        return brightness * (1 - saturation * std::clamp(std::min(k, 4 - k), 0.f, 1.f));
    };
    return {channel(5), channel(3), channel(1), 1};
}

Color mix(Color a, Color b, float t) {
    return {std::lerp(a.r, b.r, t), std::lerp(a.g, b.g, t), std::lerp(a.b, b.b, t), std::lerp(a.a, b.a, t)};
}

Paint Paint::softened(float pixels) const {
    Paint copy = *this;
    copy.soft = pixels;
    return copy;
}

Paint Paint::stroked(float width) const {
    Paint copy = *this;
    copy.stroke = width;
    return copy;
}

// The cast comes before the product, so that large sizes don't overflow an int.
Canvas::Canvas(int width, int height)
    : width(width), height(height), pixels(size_t(width) * height, Color{0, 0, 0, 0}) {}

void Canvas::useFont(const std::string& file) {
    if (TTF_Init() != 0 || !(font = TTF_OpenFont(file.c_str(), fontSize)))
        throw std::runtime_error(std::string("no font: ") + TTF_GetError());
}

template <class Distance>
void Canvas::fill(Point low, Point high, const Paint& paint, Distance distance) {
    // The box is widened by half the stroke and the soft edge, or both would be cut off. A stroke
    // of 4 at scale 2 and softness 1 gives 4 + 1 + 1 = 6 pixels.
    float stroke = paint.stroke * scale / 2, margin = stroke + paint.soft + 1;
    int left = std::max(0, int(low.x - margin)), right = std::min(width - 1, int(high.x + margin));
    int top = std::max(0, int(low.y - margin)), bottom = std::min(height - 1, int(high.y + margin));
    for (int y = top; y <= bottom; ++y) {
        // Measured at the pixel's middle. The lower limit of 1 keeps flat shapes from dividing by
        // zero.
        float t = std::clamp((y + 0.5f - low.y) / std::max(1.f, high.y - low.y), 0.f, 1.f);
        Color color = mix(paint.top, paint.bottom, t);
        for (int x = left; x <= right; ++x) {
            float d = distance(x + 0.5f, y + 0.5f);
            // Makes a band along the edge: with a half width of 4, a place 3 inside becomes -1 and
            // is painted, one 6 outside becomes 2 and is not.
            if (stroke > 0) d = std::abs(d) - stroke;
            // The edge itself gets one half. With a softness of 4, a place 1 outside still gets
            // 0.25.
            float coverage = std::clamp(0.5f - d / paint.soft, 0.f, 1.f);
            if (coverage > 0) blend(x, y, color, coverage);
        }
    }
}

void Canvas::circle(Point centre, float radius, Paint paint) {
    float cx = origin.x + centre.x * scale, cy = origin.y + centre.y * scale, r = radius * scale;
    fill({cx - r, cy - r}, {cx + r, cy + r}, paint, [=](float x, float y) { return length(x - cx, y - cy) - r; });
}

void Canvas::box(Point centre, Point half, float rounding, Paint paint) {
    float cx = origin.x + centre.x * scale, cy = origin.y + centre.y * scale;
    // The rounding can't exceed half a side, so a large value gives a pill or a circle.
    float hx = half.x * scale, hy = half.y * scale, r = std::min({rounding * scale, hx, hy});
    fill({cx - hx, cy - hy}, {cx + hx, cy + hy}, paint, [=](float x, float y) {
        // With halves of 10 and a rounding of 4, the sharp corner gives 5.66 - 4 = 1.66, which is
        // outside, and the centre gives -6 - 4 = -10.
        float dx = std::abs(x - cx) - hx + r, dy = std::abs(y - cy) - hy + r;
        return length(std::max(dx, 0.f), std::max(dy, 0.f)) + std::min(std::max(dx, dy), 0.f) - r;
    });
}

void Canvas::line(Point from, Point to, float thickness, Paint paint) {
    float ax = origin.x + from.x * scale, ay = origin.y + from.y * scale, r = thickness * scale / 2;
    float bx = origin.x + to.x * scale - ax, by = origin.y + to.y * scale - ay;
    // Keeps a line of no length from dividing by zero; it becomes a dot.
    float squared = std::max(bx * bx + by * by, 1e-6f);
    fill({std::min(ax, ax + bx) - r, std::min(ay, ay + by) - r}, {std::max(ax, ax + bx) + r, std::max(ay, ay + by) + r},
         paint, [=](float x, float y) {
             // Clamping to the ends makes them round.
             float t = std::clamp(((x - ax) * bx + (y - ay) * by) / squared, 0.f, 1.f);
             return length(x - ax - bx * t, y - ay - by * t) - r;
         });
}

// The corners are taken by value because they are turned into pixels in place. Rounding makes the
// shape larger by that much all round.
void Canvas::polygon(std::vector<Point> corners, Paint paint, float rounding) {
    float r = rounding * scale;
    Point low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (Point& p : corners) {
        p = {origin.x + p.x * scale, origin.y + p.y * scale};
        low = {std::min(low.x, p.x - r), std::min(low.y, p.y - r)};
        high = {std::max(high.x, p.x + r), std::max(high.y, p.y + r)};
    }
    fill(low, high, paint, [&](float x, float y) {
        float nearest = 1e18f;
        bool inside = false;
        for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            Point a = corners[i], b = corners[j];
            float ex = b.x - a.x, ey = b.y - a.y, wx = x - a.x, wy = y - a.y;
            float t = std::clamp((wx * ex + wy * ey) / std::max(ex * ex + ey * ey, 1e-6f), 0.f, 1.f);
            float dx = wx - ex * t, dy = wy - ey * t;
            nearest = std::min(nearest, dx * dx + dy * dy);
            // Each edge crossed to the right flips the answer. ey can't be zero here, since the
            // ends lie on different sides of y.
            if ((a.y > y) != (b.y > y) && x < ex * (y - a.y) / ey + a.x) inside = !inside;
        }
        return (inside ? -std::sqrt(nearest) : std::sqrt(nearest)) - r;
    });
}

void Canvas::text(const std::string& words, Point centre, float letterHeight, float maxWidth, Color color,
                  bool outlined) {
    // The outline goes first, so that the letters cover its inner part.
    for (bool outline : {true, false}) {
        if (outline && !outlined) continue;
        Surface written = writeWords(words, outline ? 5 : 0);
        // Both passes take their size from the plain words, so the outline fits the letters.
        Surface plain = writeWords(words, 0);
        if (!written || !plain)
            throw std::runtime_error(std::string("can't write \"") + words + "\": " + TTF_GetError());
        // The tighter limit wins: for words 400 by 80, a height of 40 pixels allows 0.5, but a
        // width of 160 only 0.4.
        float size = std::min(letterHeight * scale / plain->h, maxWidth * scale / plain->w);
        float halfWidth = written->w * size / 2, halfHeight = written->h * size / 2;
        float cx = origin.x + centre.x * scale, cy = origin.y + centre.y * scale;
        Color top = outline ? Color{0.1f, 0.06f, 0.08f, color.a * 0.85f} : color.lighter(0.35f);
        Color bottom = outline ? top : color.lighter(-0.1f);
        for (int y = std::max(0, int(cy - halfHeight)); y <= std::min(height - 1, int(cy + halfHeight)); ++y)
            for (int x = std::max(0, int(cx - halfWidth)); x <= std::min(width - 1, int(cx + halfWidth)); ++x) {
                // Four samples a pixel keep letters smooth that are made much smaller.
                float coverage = 0;
                for (float dy : {0.25f, 0.75f})
                    for (float dx : {0.25f, 0.75f})
                        coverage += coverageAt(*written, (x + dx - cx + halfWidth) / size - 0.5f,
                                               (y + dy - cy + halfHeight) / size - 0.5f) /
                                    4;
                blend(x, y, mix(top, bottom, (y - cy + halfHeight) / (2 * halfHeight)), coverage);
            }
    }
}

// Capped at alpha, as no stored channel may exceed it: 0.4 at alpha 0.5, doubled, stops at 0.5.
void Canvas::tint(float brightness) {
    for (Color& pixel : pixels)
        pixel = {std::min(pixel.r * brightness, pixel.a), std::min(pixel.g * brightness, pixel.a),
                 std::min(pixel.b * brightness, pixel.a), pixel.a};
}

void Canvas::save(const std::string& file) const {
    Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
    if (!surface) throw std::runtime_error(SDL_GetError());
    for (int y = 0; y < height; ++y) {
        auto row = static_cast<Uint8*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < width; ++x) {
            const Color& pixel = pixels[size_t(y) * width + x];
            // Keeps fully transparent pixels from dividing by zero.
            float alpha = std::max(pixel.a, 1e-4f);
            for (float channel : {pixel.r / alpha, pixel.g / alpha, pixel.b / alpha, pixel.a})
                *row++ = Uint8(std::clamp(channel, 0.f, 1.f) * 255 + 0.5f);
        }
    }
    // The ending is compared exactly; whatever doesn't end in .jpg is written as PNG.
    bool jpeg = file.ends_with(".jpg");
    if ((jpeg ? IMG_SaveJPG(surface.get(), file.c_str(), 88) : IMG_SavePNG(surface.get(), file.c_str())) != 0)
        throw std::runtime_error("can't write " + file + ": " + IMG_GetError());
}
