/*
 * Keeps a scrolling list whose rows are made on demand, through a function that the owner hands to
 * `show`. `rows` has a slot for each index, null until `addRow` fills it; `step` fills at most one
 * slot a frame, chosen by `findWantedRow`. Scrolling moves the range from `windowBegin` up to but
 * not including `windowEnd`, and rows outside it are hidden. During a slide-in the first rows
 * belong to `slideRowIn`, and `step` leaves them alone.
 */
#include "frame/widgets/RowList.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr int MostSliding = 10;
constexpr float SlideInterval = 0.04f;
// A row travels for 0.2 seconds and the next sets out after 0.04, so about five are on the move at
// once.
constexpr float SlideSeconds = 0.2f;
constexpr Point OffScreen{-1136, 0};

}  // namespace

RowList* RowList::create(Rect window, int popupPriority) {
    auto* list = new RowList(window, popupPriority);
    list->autorelease();
    return list;
}

RowList::RowList(Rect window, int popupPriority)
    : popupPriority(popupPriority),
      scrollView(BarScrollView::create({window.width, window.height})),
      sheet(Layer::create()) {
    setPosition(window.x, window.y);
    setSize(scrollView->getViewSize());
    scrollView->setDirection(BarScrollViewDirection::Vertical);
    scrollView->setTouchPriority(popupPriority - 2);
    scrollView->setDelegate(this);
    scrollView->addChild(sheet);
    addChild(scrollView);
    schedule(&RowList::step);
}

void RowList::limitFling(float distance) {
    scrollView->limitFling = true;
    scrollView->flingLimit = distance;
}

// What it holds

void RowList::show(float rowPitch, int count, MakeRow make) {
    // A slide still running from the rows before would otherwise go on into the new ones.
    unschedule(&RowList::slideRowIn);
    sheet->removeAllChildren();
    rows.clear();
    // The window range must not outlive the old rows: `scrollViewDidScroll` uses it as indices
    // into `rows`.
    windowBegin = windowEnd = slidingBegin = slidingEnd = 0;
    // At least 1, because `scrollViewDidScroll` divides by it.
    pitch = std::max(1.f, rowPitch);
    makeRow = std::move(make);
    resize(count);
    scrollRowToTop(0);
}

void RowList::show(const std::string& picture, float gap, int count, FillRow fillRow) {
    show(textures::getSize(picture).height + gap, count, [picture, fillRow = std::move(fillRow)](int index) {
        Sprite* row = Sprite::create(picture);
        fillRow(row, index);
        return row;
    });
}

void RowList::refresh(float rowPitch, int count, MakeRow make) {
    // Read before `show`, which scrolls back to the top.
    const float scrolled = scrollView->getScrolled();
    show(rowPitch, count, std::move(make));
    scrollView->setScrolled(scrolled);
}

void RowList::slideIn(Callback<Node*> whenArrived) {
    arrived = whenArrived;
    // Keeps `step` away from these rows. `slideRowIn` makes them without checking their slots, so
    // this belongs directly after `show`, before a frame has made one.
    slidingEnd = std::min(getCount(), MostSliding);
    schedule(&RowList::slideRowIn, SlideInterval);
}

void RowList::append(int count) {
    resize(getCount() + count);
    // Offset 0 shows the list's end. Three new rows of pitch 100 give -300, which leaves them just
    // below the window.
    scrollTo(-float(count) * pitch);
}

void RowList::renew(int index) {
    Node* old = getRow(index);
    if (!old) return;
    old->removeFromParent();
    addRow(index);
}

void RowList::makeNow(int index) {
    if (index >= 0 && index < getCount() && !rows[index]) addRow(index);
}

Node* RowList::getRow(int index) const {
    return index >= 0 && index < getCount() ? rows[index] : nullptr;
}

CustomMenu* RowList::addRowMenu(Node* row) {
    CustomMenu* menu = CustomMenu::create(popupPriority - 1, getStageBox());
    menu->setPosition(0, 0);
    row->addChild(menu, 2);
    // Held weakly, since the menu goes with its row; `step` clears out the dead entries and keeps
    // the clip of the others up to date.
    rowMenus.emplace_back(menu);
    return menu;
}

// Scrolling

void RowList::scrollRowToTop(int index) {
    scrollTo(scrollView->minContainerOffset().y + pitch * float(index));
}

void RowList::scrollRowIntoView(int index) {
    const int rowsBelow = getCount() - 1 - index;
    // With ten rows of pitch 100, row 4 has five below it: the offset is -305, and the row's lower
    // edge stands 500 - 305 = 195 above the window's.
    scrollTo(float(2 - rowsBelow) * pitch - 5);
}

void RowList::scrollViewDidScroll(BarScrollView*) {
    const auto showWindow = [this](bool shown) {
        for (int index = windowBegin; index < windowEnd; ++index)
            if (rows[index]) rows[index]->setVisible(shown);
    };
    // Clamped because the list can be pulled past its ends, where the place would be negative or
    // beyond the last row.
    const auto toIndex = [this](float place) { return int(std::clamp(place, 0.f, float(getCount()))); };
    const float aboveWindow = scrollView->getScrolled();
    showWindow(false);
    // At pitch 100, scrolled by 250 in a window 385 high, this gives 2 and 7: rows 2 to 6 show,
    // the outer ones in part.
    windowBegin = toIndex(std::floor(aboveWindow / pitch));
    windowEnd = toIndex(std::ceil((aboveWindow + getSize().height) / pitch));
    showWindow(true);
}

// Making rows

void RowList::resize(int count) {
    rows.resize(size_t(count));
    const float height = float(count) * pitch;
    scrollView->setContentSize({getSize().width, height});
    // The origin of the sheet is the top of the list and rows hang at negative y, so a change of
    // count moves the sheet and no row needs a new place.
    sheet->setPosition(0, height);
}

void RowList::step() {
    // The window moves with its pop-up, which grows, shrinks and steps aside.
    const Rect window = getStageBox();
    std::erase_if(rowMenus, [](const Weak<CustomMenu>& menu) { return !menu; });
    for (const Weak<CustomMenu>& menu : rowMenus) menu->clipRect = window;

    if (const int index = findWantedRow(); index >= 0) addRow(index);
}

int RowList::findWantedRow() const {
    const auto isWanted = [this](int index) { return index >= slidingEnd && index < getCount() && !rows[index]; };
    for (int index = windowBegin; index < windowEnd; ++index)
        if (isWanted(index)) return index;
    // Then outwards, the nearest first.
    for (int away = 1; away < std::min(reach, getCount()); ++away)
        for (int index : {windowBegin + away, windowBegin - away})
            if (isWanted(index)) return index;
    return -1;
}

Node* RowList::addRow(int index) {
    // `makeRow` must return a node, as its size is read at once. Row 2 at pitch 100 has its middle
    // at y -250.
    Node* row = rows[index] = makeRow(index);
    row->setPosition(row->getSize().width / 2, -(float(index) + 0.5f) * pitch);
    row->setVisible(index >= windowBegin && index < windowEnd);
    sheet->addChild(row);
    return row;
}

void RowList::slideRowIn() {
    if (slidingBegin == slidingEnd) {
        // Stopped before the call, so that an owner who starts another slide from `arrived` keeps
        // it. This is the tick after the last row set out, which may still be moving.
        unschedule(&RowList::slideRowIn);
        return arrived(this);
    }
    Node* row = addRow(slidingBegin++);
    const Point place = row->getPosition();
    row->setPosition(place + OffScreen);
    row->runAction(Action::moveTo(SlideSeconds, place));
}
