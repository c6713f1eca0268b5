#pragma once

#include "engine/base/Geometry.h"

/// The part of the design area's plane that the window shows, and its corners and middles. Read once and then kept.
class VisibleRect {
public:
    static Rect getVisibleRect();

    static Point left() { return at(0, 0.5f); }
    static Point right() { return at(1, 0.5f); }
    static Point top() { return at(0.5f, 1); }
    static Point bottom() { return at(0.5f, 0); }
    static Point center() { return at(0.5f, 0.5f); }
    static Point leftTop() { return at(0, 1); }
    static Point rightTop() { return at(1, 1); }
    static Point leftBottom() { return at(0, 0); }
    static Point rightBottom() { return at(1, 0); }

private:
    static void lazyInit();
    /// The point so many widths and heights from the lower left corner.
    static Point at(float widths, float heights);

    static Rect s_visibleRect;
};
