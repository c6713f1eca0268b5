/*
 * Fetches the window's rectangle from the Director on first use and places points as fractions of
 * it.
 */
#include "frame/helpers/VisibleRect.h"

#include "engine/stage/Director.h"

Rect VisibleRect::s_visibleRect;

Rect VisibleRect::getVisibleRect() {
    lazyInit();
    return s_visibleRect;
}

void VisibleRect::lazyInit() {
    // A rectangle without width and height counts as not read yet.
    if (s_visibleRect.width == 0 && s_visibleRect.height == 0) s_visibleRect = Director::get().getVisibleRect();
}

Point VisibleRect::at(float widths, float heights) {
    const Rect rect = getVisibleRect();
    return {rect.x + rect.width * widths, rect.y + rect.height * heights};
}
