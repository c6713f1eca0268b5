#pragma once

#include <functional>
#include <string>
#include <vector>

#include "frame/widgets/BarScrollView.h"

class CustomMenu;
class Sprite;

/// A list of rows of one picture that scrolls up and down, placed by its lower left corner. However long it is, it
/// costs a frame little: it makes one row a frame, those in the window first, and draws only what is in the window.
///
///     list->show("world/teamrow.png", 4, count, [this](Sprite* row, int index) { createRow(row, fighters[index]); });
class RowList : public Layer, public BarScrollViewDelegate {
public:
    /// Puts on a row, which is in its place by then and has its index as its tag, what it shows.
    using Fill = std::function<void(Sprite* row, int index)>;

    /// Its buttons are asked one before the pop-up of that priority, and it scrolls two before.
    static RowList* create(Size window, int popupPriority);

    /// In the place of the rows before, from the top.
    void show(const std::string& picture, float gap, int count, Fill fill);
    void clear() { show("", 0, 0, nullptr); }
    /// Rows from this index on keep their room and stay unmade.
    int mostRows = INT_MAX;

    // Neither stops at the list's ends.
    void scrollRowToTop(int index);
    /// With room for two rows below it.
    void scrollRowIntoView(int index);

    /// For the buttons of the rows, placed as the rows are. It takes neither drags nor taps outside the window.
    CustomMenu* getRowMenu() const { return rowMenu; }

    void scrollViewDidScroll(BarScrollView*) override;

private:
    RowList() = default;

    int getCount() const { return int(rows.size()); }
    bool isInWindow(int index) const { return index >= windowBegin && index < windowEnd; }
    void step();
    void createRow(int index);

    BarScrollView* scrollView = nullptr;
    CustomMenu* rowMenu = nullptr;
    int popupPriority = 0;

    std::string picture;
    float pitch = 0;
    Fill fill;
    /// Null until it is made.
    std::vector<Sprite*> rows;
    /// All before it are made.
    int nextRow = 0;
    int windowBegin = 0;
    int windowEnd = 0;
};
