#pragma once

#include "engine/base/Geometry.h"

/// The part of the design area's plane that the window shows, and its corners and middles. Read once and then kept.
class VisibleRect {
public:
    static Rect getVisibleRect();

    static Point left();
    static Point right();
    static Point top();
    static Point bottom();
    static Point center();
    static Point leftTop();
    static Point rightTop();
    static Point leftBottom();
    static Point rightBottom();

private:
    static void lazyInit();
    /// The point so many widths and heights from the lower left corner.
    static Point at(float widths, float heights);

    static Rect s_visibleRect;
};
