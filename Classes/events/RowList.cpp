/*
 * Makes the upright scroll lists that pop-ups place around their own origin, and does the sums for
 * their rows.
 */
#include "events/RowList.h"

#include "engine/draw/Sprite.h"

BarScrollView* createRowList(Rect window, Size content, int popupPriority) {
    BarScrollView* list = BarScrollView::create({window.width, window.height}, nullptr);
    list->setContentSize(content);
    list->setDirection(BarScrollViewDirection::Vertical);
    list->setTouchPriority(popupPriority - 2);
    list->setPosition(window.x, window.y);
    scrollToTop(list);
    return list;
}

void scrollToTop(BarScrollView* list) {
    list->setContentOffset({0, list->minContainerOffset().y}, false);
}

Rect getStageWindow(Rect window) {
    return {window.x + 568, window.y + 320, window.width, window.height};
}

// Rows count from the top while y grows upwards: of 5 rows 100 high, index 0 lies at 450 and index
// 4 at 50.
float getRowY(int index, int count, float rowHeight) {
    return float(count - index) * rowHeight - rowHeight / 2;
}

Size getPictureSize(const char* path) {
    return Sprite::create(path)->getSize();
}
