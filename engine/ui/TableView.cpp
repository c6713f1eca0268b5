/*
 * Scrolls a column of rows, with cells in place only for those in sight. reload sums the
 * delegate's row heights in `edges`; from then on each change of position goes through scrollTo,
 * which limits the offset, moves the container and lets showRows exchange cells. Cells that leave
 * wait in `unused` until takeUsedCell hands them out again. A finger moves the rows directly,
 * while glide runs each frame to measure their speed, and carries them on once the finger is gone.
 */
#include "engine/ui/TableView.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Painter.h"
#include "engine/stage/Director.h"

/// The rows follow a finger that is farther than this from where it has landed.
static constexpr float DragBegin = 10;

TableCell* TableCell::create() {
    auto* cell = new TableCell;
    cell->autorelease();
    return cell;
}

TableView* TableView::create(TableDelegate* delegate, Size size, int touchPriority) {
    auto* table = new TableView;
    table->autorelease();
    table->delegate = delegate;
    table->touchPriority = touchPriority;
    table->setSize(size);
    // Last, since it needs both the delegate and the size.
    table->reload();
    return table;
}

TableView::TableView() {
    placedByOrigin = true;
    container = Node::create();
    container->setAnchor(Point());
    addChild(container);
}

void TableView::reload() {
    // Counted from the top, with one entry more than rows: heights 40 and 60 give 0, 40, 100, and
    // row i lies between entries i and i + 1.
    edges = {0};
    const int rows = delegate->numberOfCellsInTableView();
    for (int row = 0; row < rows; ++row) edges.push_back(edges.back() + delegate->tableCellSizeForIndex(row).height);

    for (const Ref<TableCell>& cell : shown) cell->removeFromParent();
    unused.insert(unused.end(), shown.begin(), shown.end());
    shown.clear();
    speed = 0;
    scrollTo(getSize().height - edges.back());
}

TableCell* TableView::takeUsedCell() {
    if (unused.empty()) return nullptr;
    const Ref<TableCell> cell = unused.back();
    unused.pop_back();
    // The local Ref may be the last one; this keeps the cell alive for the caller, who gets a bare
    // pointer.
    cell->retain();
    cell->autorelease();
    return cell;
}

TableCell* TableView::getCell(int row) const {
    const auto cell = std::ranges::find(shown, row, [](const Ref<TableCell>& cell) { return cell->getRow(); });
    return cell == shown.end() ? nullptr : cell->get();
}

Point TableView::getContentOffset() const {
    return {0, offset};
}

void TableView::setContentOffset(Point offset) {
    // Ends a glide too: its next call finds the rows at rest and unschedules itself.
    speed = 0;
    scrollTo(offset.y);
}

Size TableView::getContentSize() const {
    return {getSize().width, edges.back()};
}

void TableView::onEnter() {
    Node::onEnter();
    registerTouch(touchPriority, false);
}

void TableView::onExit() {
    touched = false;
    unregisterTouch();
    Node::onExit();
}

bool TableView::onTouchBegan(Touch* touch) {
    if (!canBeTouched() || !getStageBox().contains(touch->getLocation())) return false;
    // `speed` keeps its last value when a glide stops, even a high one at the end of the list, so
    // it counts only while glide is scheduled.
    const bool runs = isScheduled(&TableView::glide);
    // Comes before the test of `touched`, so that a second finger is told as well, though the
    // table then refuses it.
    touch->landOnList(runs ? speed * float(Director::get().getFrameInterval()) : 0, {0, 1});
    if (touched) return false;
    touched = true;
    dragged = false;
    landedRow = findRow(touch->getLocation());
    speed = 0;
    movedInFrame = 0;
    schedule(&TableView::glide);
    return true;
}

void TableView::onTouchMoved(Touch* touch) {
    // Stays set until the next touch, so the rows also follow a finger that returns to its start.
    if (touch->getLocation().distanceTo(touch->getStartLocation()) > DragBegin) dragged = true;
    if (!dragged) return;
    const float before = offset;
    scrollTo(offset + touch->getDelta().y);
    // Counts how far the rows went, not the finger: at the end of the list that is 0, and no glide
    // follows.
    movedInFrame += offset - before;
}

void TableView::onTouchEnded(Touch* touch) {
    touched = false;
    // glide is still scheduled and carries the rows on at the speed it measured last.
    if (touch->isDrag()) return;
    // A tap that trembled leaves no glide behind.
    speed = movedInFrame = 0;
    // The delegate may reload the table, or take it down.
    const Ref<TableCell> cell = getCell(landedRow);
    if (cell && canBeTouched()) delegate->tableCellTouched(this, cell);
}

void TableView::onTouchCancelled(Touch*) {
    touched = false;
}

void TableView::visit(Painter& painter) {
    painter.pushClip((painter.transform * getTransform()).apply(Rect(Point(), getSize())));
    Node::visit(painter);
    painter.popClip();
}

int TableView::findRow(Point location) const {
    const auto cell =
        std::ranges::find_if(shown, [&](const Ref<TableCell>& cell) { return cell->getStageBox().contains(location); });
    return cell == shown.end() ? -1 : (*cell)->getRow();
}

void TableView::showRows() {
    // Both are distances from the top of the content. With 1000 of content in a view of 300,
    // offset -700 shows 0 to 300 and offset 0 shows 700 to 1000.
    const float above = offset + edges.back() - getSize().height;
    const float below = above + getSize().height;
    const auto inSight = [&](int row) { return edges[row] < below && edges[row + 1] > above; };

    // Cells are given back before new ones are asked for, so that the delegate can use them in the
    // same pass.
    std::erase_if(shown, [&](const Ref<TableCell>& cell) {
        if (inSight(cell->getRow())) return false;
        cell->removeFromParent();
        unused.push_back(cell);
        return true;
    });

    // The last edge not beyond `above` starts the first row in sight: with edges 0, 40, 100 and
    // `above` 50 that is row 1.
    int row = static_cast<int>(std::ranges::upper_bound(edges, above) - edges.begin()) - 1;
    for (row = std::max(row, 0); row < getRowCount() && inSight(row); ++row) {
        if (getCell(row)) continue;
        TableCell* cell = delegate->tableCellAtIndex(this, row);
        cell->row = row;
        cell->setSize(delegate->tableCellSizeForIndex(row));
        // Turns distances from the top into heights from the bottom: rows of 40 and 60 go to 60
        // and 0.
        cell->setPosition(0, edges.back() - edges[row + 1]);
        container->addChild(cell);
        shown.push_back(cell);
    }
}

void TableView::scrollTo(float offset) {
    // The offset that shows the first row at the top, and the lowest one allowed. Content of 100
    // in a view of 300 makes both limits 200, so a short list stays at the top and does not
    // scroll.
    const float top = getSize().height - edges.back();
    this->offset = std::clamp(offset, top, std::max(top, 0.f));
    container->setPosition(0, this->offset);
    showRows();
}

void TableView::glide(float seconds) {
    if (touched) {
        // 8 points in a frame of 1/60 second make 480 a second; a finger that rests for a frame
        // brings it back to 0.
        speed = seconds > 0 ? movedInFrame / seconds : 0;
        movedInFrame = 0;
        return;
    }
    const float before = offset;
    if (speed != 0) scrollTo(offset + speed * seconds);
    // Falls to about 2 % within a second, whatever the frame rate.
    speed *= std::exp(-4 * seconds);
    // An unchanged offset means that the rows have reached an end or had no speed.
    if (offset == before || std::abs(speed) < 20) unschedule(&TableView::glide);
}
