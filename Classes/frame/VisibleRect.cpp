/*
 * Takes the visible rectangle from the director on first use and works out its corners and middles
 * as fractions of its size.
 */
#include "frame/VisibleRect.h"

#include "engine/stage/Director.h"

Rect VisibleRect::s_visibleRect;

Rect VisibleRect::getVisibleRect() {
    lazyInit();
    return s_visibleRect;
}

Point VisibleRect::left() { return at(0, 0.5f); }
Point VisibleRect::right() { return at(1, 0.5f); }
Point VisibleRect::top() { return at(0.5f, 1); }
Point VisibleRect::bottom() { return at(0.5f, 0); }
Point VisibleRect::center() { return at(0.5f, 0.5f); }
Point VisibleRect::leftTop() { return at(0, 1); }
Point VisibleRect::rightTop() { return at(1, 1); }
Point VisibleRect::leftBottom() { return at(0, 0); }
Point VisibleRect::rightBottom() { return at(1, 0); }

void VisibleRect::lazyInit() {
    // A size of 0 by 0 stands for not yet read, so such an answer is asked for again next time.
    if (s_visibleRect.width == 0 && s_visibleRect.height == 0) s_visibleRect = Director::get().getVisibleRect();
}

// For a rectangle of 1136 by 640 at the origin, top() asks for (0.5, 1) and gets (568, 640).
Point VisibleRect::at(float widths, float heights) {
    const Rect rect = getVisibleRect();
    return {rect.x + rect.width * widths, rect.y + rect.height * heights};
}
