/*
 * Shows a long list of equal rows while making at most one a frame. `show` drops the rows before
 * and sets a new container; `step` then makes rows through `createRow`, and `scrollViewDidScroll`
 * keeps `windowBegin` and `windowEnd` on the rows in view and hides the others. Row 0 is at the
 * top while heights count from the container's bottom, so places are reckoned from the end of the
 * list.
 */
#include "world/RowList.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/Sprite.h"
#include "frame/widgets/CustomMenu.h"

RowList* RowList::create(Size window, int popupPriority) {
    auto* list = new RowList;
    list->autorelease();
    list->popupPriority = popupPriority;
    list->scrollView = BarScrollView::create(window);
    list->scrollView->setDirection(BarScrollViewDirection::Vertical);
    list->scrollView->setTouchPriority(popupPriority - 2);
    list->scrollView->setDelegate(list);
    list->addChild(list->scrollView);
    // An empty list first, so that `step` and the scroll callback find a menu, a container and a
    // pitch.
    list->clear();
    list->schedule(&RowList::step);
    return list;
}

void RowList::show(const std::string& rowPicture, float gap, int count, Fill fillRow) {
    const Size rowSize = count > 0 ? Sprite::create(rowPicture)->getSize() : Size();
    picture = rowPicture;
    // At least 1, because the scroll callback divides by it even when the list is empty.
    pitch = std::max(1.f, rowSize.height + gap);
    fill = std::move(fillRow);
    rows.assign(size_t(count), nullptr);
    nextRow = windowBegin = windowEnd = 0;

    Layer* container = Layer::create();
    container->setSize({rowSize.width, pitch * float(count)});
    rowMenu = CustomMenu::create(popupPriority - 1, false, true);
    rowMenu->setPosition(0, 0);
    container->addChild(rowMenu, 20);
    scrollView->setContainer(container);
    scrollRowToTop(0);
}

void RowList::scrollRowToTop(int index) {
    scrollView->setContentOffset({0, scrollView->minContainerOffset().y + pitch * float(index)}, false);
}

void RowList::scrollRowIntoView(int index) {
    const int rowsBelow = getCount() - 1 - index;
    // Of 10 rows, row 4 has 5 below it: the offset is -3 pitches less 5 points, which puts its
    // lower edge two pitches, less 5 points, above the window's.
    scrollView->setContentOffset({0, float(2 - rowsBelow) * pitch - 5}, false);
}

void RowList::scrollViewDidScroll(BarScrollView*) {
    const float aboveWindow = scrollView->getContentOffset().y - scrollView->minContainerOffset().y;
    const float height = scrollView->getViewSize().height;
    auto showWindow = [this](bool shown) {
        for (int index = windowBegin; index < windowEnd; ++index)
            if (rows[index]) rows[index]->setVisible(shown);
    };
    showWindow(false);
    // Scrolled 250 down with a pitch of 100 and a height of 300, rows 2 to 5 show. The clamp
    // covers offsets past either end.
    windowBegin = std::clamp(int(std::floor(aboveWindow / pitch)), 0, getCount());
    windowEnd = std::clamp(int(std::ceil((aboveWindow + height) / pitch)), 0, getCount());
    showWindow(true);
}

void RowList::step() {
    // The window moves with its pop-up, which grows, shrinks and steps aside.
    rowMenu->clipRect = scrollView->getStageBox();

    const int end = std::min(getCount(), mostRows);
    for (int index = windowBegin; index < std::min(windowEnd, end); ++index)
        if (!rows[index]) return createRow(index);
    while (nextRow < end && rows[nextRow]) ++nextRow;
    if (nextRow < end) createRow(nextRow);
}

void RowList::createRow(int index) {
    Sprite* row = rows[index] = Sprite::create(picture);
    // With 10 rows at a pitch of 100, row 0 has its middle at 950 and row 9 at 50.
    row->setPosition(row->getSize().width / 2, pitch * (float(getCount() - index) - 0.5f));
    row->setVisible(isInWindow(index));
    scrollView->getContainer()->addChild(row, 10, index);
    fill(row, index);
}
