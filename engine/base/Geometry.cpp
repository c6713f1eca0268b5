/*
 * Holds the geometry that takes more than one expression: lengths, the bounds of a transformed
 * rectangle and the inverse of a transform.
 */
#include "engine/base/Geometry.h"

#include <algorithm>
#include <cmath>

float Point::length() const {
    return std::hypot(x, y);
}

Rect Transform::apply(Rect rect) const {
    // After a turn or a mirroring any corner may be the outermost, so all four are compared.
    Point corners[] = {apply(Point(rect.x, rect.y)), apply(Point(rect.right(), rect.y)),
                       apply(Point(rect.x, rect.top())), apply(Point(rect.right(), rect.top()))};
    auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, bottom, right - left, top - bottom};
}

Transform Transform::inverse() const {
    float determinant = a * d - b * c;
    if (determinant == 0) return {};
    float factor = 1 / determinant;
    // Doubling and then moving x by 10 gives a factor of 0.25, a scale of 0.5 and a shift of -5: 3
    // goes to 16 and back to 3.
    return {d * factor, -b * factor, -c * factor, a * factor, (c * ty - d * tx) * factor, (b * tx - a * ty) * factor};
}
