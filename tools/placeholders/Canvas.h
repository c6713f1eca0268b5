#pragma once

#include <string>
#include <vector>

struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    Color lighter(float by) const;  ///< towards white, or towards black when negative
    Color faded(float alpha) const { return {r, g, b, a * alpha}; }
};

/// hue 0 to 360, saturation and brightness 0 to 1
Color fromHue(float hue, float saturation, float brightness);
Color mix(Color a, Color b, float t);

struct Point {
    float x = 0, y = 0;
};

/// How a shape is filled: from top to bottom of its own height, with an edge of `soft` pixels.
/// A `stroke` above 0 draws the outline alone, that many units wide.
struct Paint {
    Paint(Color color) : top(color), bottom(color) {}
    Paint(Color top, Color bottom) : top(top), bottom(bottom) {}
    Paint softened(float pixels) const;
    Paint stroked(float width) const;

    Color top, bottom;
    float soft = 1;
    float stroke = 0;
};

/// A picture in the making. Shapes are given in units of the current place: its origin and the length of one unit in
/// pixels; x runs to the right, y down. Every shape is laid over what is there, with smooth edges.
class Canvas {
public:
    Canvas(int width, int height);

    /// Loads the font that `text` writes with; call once, before any thread draws.
    static void useFont(const std::string& file);

    void place(Point originInPixels, float unit) { origin = originInPixels, scale = unit; }

    void circle(Point centre, float radius, Paint paint);
    void box(Point centre, Point half, float rounding, Paint paint);
    void line(Point from, Point to, float thickness, Paint paint);
    void polygon(std::vector<Point> corners, Paint paint, float rounding = 0);
    /// Centred on the point, `height` units tall, made smaller when wider than `maxWidth`.
    void text(const std::string& words, Point centre, float height, float maxWidth, Color color, bool outlined);

    /// Colours every pixel by a function of its place, x and y from 0 to 1.
    template <class Function>
    void shade(Function colorAt) {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) blend(x, y, colorAt((x + 0.5f) / width, (y + 0.5f) / height), 1);
    }
    void tint(float brightness);  ///< darkens or brightens what is drawn so far

    /// Writes a PNG or JPEG by the file's ending; throws when it can't.
    void save(const std::string& file) const;

    const int width, height;

private:
    template <class Distance>
    void fill(Point low, Point high, const Paint& paint, Distance distance);
    void blend(int x, int y, Color color, float coverage) {
        float alpha = color.a * coverage;
        Color& pixel = pixels[size_t(y) * width + x];
        pixel = {color.r * alpha + pixel.r * (1 - alpha), color.g * alpha + pixel.g * (1 - alpha),
                 color.b * alpha + pixel.b * (1 - alpha), alpha + pixel.a * (1 - alpha)};
    }

    std::vector<Color> pixels;  // multiplied by their alpha
    Point origin;
    float scale = 1;
};
