#pragma once

#include <vector>

#include "engine/stage/Node.h"

/// A row of a table: a plain node, placed by its lower left corner, that knows which row it shows.
class TableCell : public Node {
public:
    static TableCell* create();
    int getRow() const { return row; }

protected:
    TableCell() { placedByOrigin = true; }

private:
    friend class TableView;
    int row = -1;
};

/// What a table asks about its rows, and tells of them.
class TableDelegate {
public:
    virtual int numberOfCellsInTableView() = 0;
    virtual Size tableCellSizeForIndex(int row) = 0;
    /// Fills a used cell, or makes one: `table->takeUsedCell()` gives one that has scrolled out of sight, or null.
    virtual TableCell* tableCellAtIndex(class TableView* table, int row) = 0;
    /// A row was tapped, inside the size that the delegate gave it.
    virtual void tableCellTouched(TableView*, TableCell*) {}

protected:
    ~TableDelegate() = default;
};

/// A list of rows of different heights, the first at the top, that scrolls with the finger. Only the rows in sight
/// exist. An offset of (0, 0) shows the last rows at its bottom. The delegate is not held and outlives its table.
/// It claims touches without hiding them from those after it, and takes none while it cannot be touched (see
/// Node::canBeTouched).
class TableView : public Node {
public:
    static TableView* create(TableDelegate* delegate, Size size, int touchPriority);

    /// Asks for all rows again and shows the first.
    void reload();
    TableCell* takeUsedCell();
    TableCell* getCell(int row) const;
    Point getContentOffset() const;
    /// Kept within the rows.
    void setContentOffset(Point offset);
    Size getContentSize() const;

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;
    void visit(Painter& painter) override;

private:
    TableView();
    int getRowCount() const { return static_cast<int>(edges.size()) - 1; }
    /// -1 for none.
    int findRow(Point location) const;
    void showRows();
    void scrollTo(float offset);
    void glide(float seconds);

    TableDelegate* delegate = nullptr;
    Node* container = nullptr;
    /// Distance of each row's upper edge from the top, and the whole height last.
    std::vector<float> edges{0};
    std::vector<Ref<TableCell>> shown;
    std::vector<Ref<TableCell>> unused;
    float offset = 0;
    /// In points a second, measured while the finger moves the rows.
    float speed = 0;
    float movedInFrame = 0;
    int touchPriority = 0;
    bool touched = false;
    /// What the finger has landed on, and what a tap means.
    int landedRow = -1;
    /// The finger has set out: the rows follow it.
    bool dragged = false;
};
