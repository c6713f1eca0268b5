#pragma once

#include <climits>
#include <functional>
#include <string>
#include <vector>

#include "frame/widgets/BarScrollView.h"

class CustomMenu;
class Sprite;

/// A list of rows of one height that scrolls up and down. However long it is, it costs a frame little: it makes one row
/// a frame, those in the window first, and draws only what is in the window.
///
///     list = RowList::create({-375, -260, 727, 385}, touchPriority);
///     addChild(list, 2);
///     list->show("world/teamrow.png", 4, count, [this](Sprite* row, int index) { fillRow(row, fighters[index]); });
///
/// It asks for rows at any time and in any order: whoever changes what they tell calls `show`, `append` or `renew` at
/// once. The top row is number 0.
class RowList : public Layer, public BarScrollViewDelegate {
public:
    /// The list puts the row against its left edge; one without a size has its origin in the middle of that edge.
    using MakeRow = std::function<Node*(int index)>;
    using FillRow = std::function<void(Sprite* row, int index)>;

    /// The window counts in the parent. The rows' buttons are asked one before the pop-up of that priority, and the
    /// list scrolls two before.
    static RowList* create(Rect window, int popupPriority);

    /// How many rows are made ahead of the finger, counted from the first in the window. Those in the window always
    /// are.
    int reach = INT_MAX;
    /// A fling ends after so many points.
    void limitFling(float distance);

    /// In the place of the rows before, from the top. `pitch` is a row's height with the gap under it.
    void show(float pitch, int count, MakeRow makeRow);
    /// The same for rows that are a picture with things on it.
    void show(const std::string& picture, float gap, int count, FillRow fillRow);
    /// The same without scrolling, for rows that come anew by themselves. A list that was empty begins at the top.
    void refresh(float pitch, int count, MakeRow makeRow);
    void clear() { show(1, 0, nullptr); }
    /// After `show`: the first rows come in from the left, one after the other. `arrived` follows the last of them.
    void slideIn(Callback<Node*> arrived = {});
    /// More rows below. The list shows the last of the old ones.
    void append(int count);
    /// Makes a row again, if it is there.
    void renew(int index);
    /// Makes a row before its turn.
    void makeNow(int index);

    int getCount() const { return int(rows.size()); }
    /// Null until it is made, and hidden while it is outside the window.
    Node* getRow(int index) const;
    /// For the buttons of a row, which can be pressed only where the list shows them.
    CustomMenu* addRowMenu(Node* row);

    /// How far the list's lower end stands above the window's; below 0 while there is more to see.
    float getOffset() const { return scrollView->getContentOffset().y; }
    // None of these stops at the list's ends.
    void scrollTo(float offset) { scrollView->setContentOffset({0, offset}, false); }
    void scrollRowToTop(int index);
    /// With room for two rows below it.
    void scrollRowIntoView(int index);

    void scrollViewDidScroll(BarScrollView*) override;

private:
    RowList(Rect window, int popupPriority);

    void resize(int count);
    void step();
    /// -1 when none is wanted now.
    int findWantedRow() const;
    Node* addRow(int index);
    void slideRowIn();

    int popupPriority;
    BarScrollView* scrollView;
    /// The rows hang from its origin, the top of the list.
    Layer* sheet;
    std::vector<Weak<CustomMenu>> rowMenus;

    float pitch = 1;
    MakeRow makeRow;
    std::vector<Node*> rows;
    int windowBegin = 0;
    int windowEnd = 0;

    // The rows that have yet to slide in.
    int slidingBegin = 0;
    int slidingEnd = 0;
    Callback<Node*> arrived;
};
