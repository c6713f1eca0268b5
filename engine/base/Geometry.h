#pragma once

#include <cstdint>

// Everything on screen is measured in design points: the origin is the lower left corner, y grows upwards.

struct Point {
    float x = 0;
    float y = 0;

    constexpr Point() = default;
    constexpr Point(float x, float y) : x(x), y(y) {}

    constexpr Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    constexpr Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    constexpr Point operator-() const { return {-x, -y}; }
    constexpr Point operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr Point& operator+=(Point other) { return *this = *this + other; }
    constexpr bool operator==(const Point&) const = default;

    float length() const;
    float distanceTo(Point other) const { return (*this - other).length(); }
};

struct Size {
    float width = 0;
    float height = 0;

    constexpr Size() = default;
    constexpr Size(float width, float height) : width(width), height(height) {}

    constexpr Size operator*(float factor) const { return {width * factor, height * factor}; }
    constexpr bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    constexpr Rect(Point origin, Size size) : Rect(origin.x, origin.y, size.width, size.height) {}

    constexpr Point origin() const { return {x, y}; }
    constexpr Size size() const { return {width, height}; }
    constexpr float right() const { return x + width; }
    constexpr float top() const { return y + height; }
    constexpr Point center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool operator==(const Rect&) const = default;

    /// Edges belong to the rectangle.
    constexpr bool contains(Point p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    constexpr bool intersects(Rect other) const {
        return x <= other.right() && other.x <= right() && y <= other.top() && other.y <= top();
    }
};

struct Color {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;

    constexpr Color() = default;
    constexpr Color(int r, int g, int b) : r(uint8_t(r)), g(uint8_t(g)), b(uint8_t(b)) {}
    constexpr bool operator==(const Color&) const = default;

    static const Color White;
    static const Color Black;
};

inline constexpr Color Color::White{255, 255, 255};
inline constexpr Color Color::Black{0, 0, 0};

/// A place, turn and size on screen: takes points of a node into those of its parent, or of the stage.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The upright rectangle around a transformed one.
    Rect apply(Rect rect) const;
    /// First `inner`, then this.
    constexpr Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// The way back; a transform that flattens everything to nothing gives the identity.
    Transform inverse() const;
};
