#pragma once

#include <functional>
#include <vector>

#include "frame/widgets/BarScrollView.h"

class CustomMenu;

/// The scrolling list of the arena's pop-ups. Its first rows make an entrance, one after the other; the others are made
/// when they come into sight, so a list of any length opens alike.
///
///     list = make<ArenaList>(window, rowSize, touchPriority, [this](int index) { return createRow(index); });
///     addChild(list, 1);
///     list->show(int(records.size()), ArenaList::Entrance::SlideIn);
///
/// It asks for rows at any time: whoever changes the records calls `show`, `append` or `renew` at once.
class ArenaList : public Layer, public BarScrollViewDelegate {
public:
    enum class Entrance { SlideIn, RowByRow, AtOnce };
    /// The row of an index, the top one being 0. The list places it by the middle of its left edge.
    using MakeRow = std::function<Node*(int index)>;

    /// The window counts on the stage, for a parent in its middle. `pitch` is a row with the gap under it, and the
    /// priority that of the pop-up.
    ArenaList(Rect window, Size pitch, int touchPriority, MakeRow makeRow);

    /// The last row of an entrance is there.
    Callback<Node*> filled;

    /// So many rows in the place of the old ones, from the top.
    void show(int count, Entrance entrance);
    /// More rows below. The list shows the last of the old ones.
    void append(int count);
    /// Makes a row again, if it is there.
    void renew(int index);
    int getCount() const { return int(rows.size()); }

    /// For the buttons of a row, which can be pressed only where the list shows them. With `dragCheck` a finger that
    /// scrolls presses none.
    CustomMenu* addRowMenu(Node* row, bool dragCheck) const;
    Rect getWindow() const { return window; }

    /// How far the list's lower end stands above the window's; below 0 while there is more to see.
    float getOffset() const { return scrollView->getContentOffset().y; }
    void scrollTo(float offset) { scrollView->setContentOffset({0, offset}, false); }
    void scrollToTop() { scrollTo(scrollView->minContainerOffset().y); }

    void scrollViewDidScroll(BarScrollView*) override;

private:
    void resize(int count);
    Node* addRow(int index);
    void enterRow();

    Rect window;
    Size pitch;
    int touchPriority;
    MakeRow makeRow;
    BarScrollView* scrollView;
    /// The rows hang from its origin, the top of the list.
    Layer* sheet;
    /// Null for one that has not been seen yet.
    std::vector<Node*> rows;
    Entrance entrance = Entrance::AtOnce;
    /// The rows that make the entrance, and the next of them.
    int entranceCount = 0;
    int rowIndex = 0;
};
