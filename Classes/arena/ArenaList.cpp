/*
 * Fills a scrolling window with rows made on demand. After `show`, a timer runs `enterRow`, which
 * brings in up to ten rows one by one, while `scrollViewDidScroll` makes the later ones as they
 * reach the window. Both go through `addRow`, and a null in `rows` marks a row still to be made.
 */
#include "arena/ArenaList.h"

#include <algorithm>
#include <utility>

#include "engine/stage/Action.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr int MostEntering = 10;
constexpr Point OffScreen{-1136, 0};

}  // namespace

ArenaList::ArenaList(Rect window, Size pitch, int touchPriority, MakeRow makeRow)
    : window(window),
      pitch(pitch),
      touchPriority(touchPriority),
      makeRow(std::move(makeRow)),
      scrollView(BarScrollView::create({window.width, window.height})),
      sheet(Layer::create()) {
    setPosition(window.x - 568, window.y - 320);
    scrollView->setDirection(BarScrollViewDirection::Vertical);
    scrollView->setTouchPriority(touchPriority - 2);
    scrollView->setDelegate(this);
    scrollView->addChild(sheet);
    addChild(scrollView);
}

void ArenaList::show(int count, Entrance entrance) {
    sheet->removeAllChildren();
    rows.clear();
    resize(count);
    this->entrance = entrance;
    // Must stand before the scrolling below: `scrollViewDidScroll` leaves the rows under this
    // count to the timer, 0 to 9 of 25.
    entranceCount = entrance == Entrance::AtOnce ? 0 : std::min(count, MostEntering);
    rowIndex = 0;
    schedule(&ArenaList::enterRow, entrance == Entrance::SlideIn ? 0.04f : 0.05f);
    scrollToTop();
}

void ArenaList::append(int count) {
    resize(getCount() + count);
    // Ten new rows of pitch 100 give -1000, so they begin just under the window's lower edge.
    scrollTo(-float(count) * pitch.height);
}

void ArenaList::renew(int index) {
    if (index < 0 || index >= getCount() || !rows[index]) return;
    rows[index]->removeFromParent();
    addRow(index);
}

CustomMenu* ArenaList::addRowMenu(Node* row, bool dragCheck) const {
    CustomMenu* menu = CustomMenu::create(touchPriority - 1, window, false, dragCheck);
    menu->setPosition(0, 0);
    row->addChild(menu, 2);
    return menu;
}

void ArenaList::scrollViewDidScroll(BarScrollView*) {
    const float scrolled = getOffset() - scrollView->minContainerOffset().y;
    const auto rowAt = [this](float depth) { return int(std::clamp(depth / pitch.height, 0.f, float(getCount()))); };
    // With pitch 100, a window of 350 and 250 scrolled, rows 2 to 6 are due; an empty list gives
    // -1 and the loop does not run.
    const int last = std::min(rowAt(scrolled + window.height), getCount() - 1);
    for (int index = std::max(rowAt(scrolled), entranceCount); index <= last; ++index)
        if (!rows[index]) addRow(index);
}

void ArenaList::resize(int count) {
    rows.resize(count);
    const float height = float(count) * pitch.height;
    scrollView->setContentSize({pitch.width, height});
    // The origin rises with the height, so rows already hung from it keep their places when more
    // come below.
    sheet->setPosition(0, height);
}

Node* ArenaList::addRow(int index) {
    Node* row = rows[index] = makeRow(index);
    row->setAnchor({0, 0.5f});
    row->setPosition(0, -(float(index) + 0.5f) * pitch.height);
    sheet->addChild(row);
    return row;
}

void ArenaList::enterRow() {
    // One tick after the last row, or on the first tick if none enters.
    if (rowIndex == entranceCount) {
        unschedule(&ArenaList::enterRow);
        return filled(this);
    }
    Node* row = addRow(rowIndex++);
    if (entrance != Entrance::SlideIn) return;
    const Point place = row->getPosition();
    row->setPosition(place + OffScreen);
    row->runAction(Action::moveTo(0.2f, place));
}
