/*
 * Turns pairs of points into angles, angles and radii into steps, and short texts into values,
 * with nothing kept between calls.
 */
#include "frame/helpers/Tools.h"

#include <cmath>
#include <cstring>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/PropertyList.h"

double Tools::getUIAngle(float x1, float y1, float x2, float y2) {
    // Swapping the two y values mirrors the angle: from (0, 0) to (0, 1), straight up, it gives
    // 3π/2.
    return getMathAngle(x1, y2, x2, y1);
}

double Tools::getMathAngle(float x1, float y1, float x2, float y2) {
    const double angle = std::atan2(double(y2) - y1, double(x2) - x1);
    // atan2 answers from -π to π, so the lower half gets a full turn added.
    return angle < 0 ? angle + 2 * std::numbers::pi : angle;
}

float Tools::getNewX(double angle, float radius) {
    return static_cast<float>(std::cos(angle)) * radius;
}

float Tools::getNewY(double angle, float radius, bool flip) {
    const float y = static_cast<float>(std::sin(angle)) * radius;
    return flip ? -y : y;
}

Point Tools::getScaledPosition(Point anchor, float scaleX, float scaleY, Point point) {
    return {anchor.x + (point.x - anchor.x) * scaleX, anchor.y + (point.y - anchor.y) * scaleY};
}

Point Tools::getPosByStr(const char* text) {
    const char* comma = std::strchr(text, ',');
    return {parseFloat(text), comma ? parseFloat(comma + 1) : 0};
}

bool Tools::getBoolByStr(const char* text) {
    return std::strcmp(text, "true") == 0;
}

int Tools::getRandom(int lo, int hi) {
    if (hi < lo) return 0;
    if (hi == lo) return lo;
    // The span is taken in 64 bits, since from -2000000000 to 2000000000 it would overflow an int.
    return static_cast<int>(lo + randomInt() % (static_cast<long long>(hi) - lo));
}
