/*
 * Serves as the delegate of a list of 100 rows and checks which rows are built, which one a touch
 * means and how the list scrolls. The table asks the fixture for the number of rows, their sizes
 * and their cells, and reports taps back into touched. An offset of 0 shows the end of the list,
 * and 180 - 4500 = -4320 shows its beginning. Touches come in stage coordinates, where the table
 * covers 100 to 400 across and 100 to 280 upwards.
 */
#include "engine/ui/TableView.h"

#include <set>

#include "support/StageTest.h"

namespace {

/// Shows a list whose odd rows are twice as high as the even ones.
class TableViewTest : public StageTest, public TableDelegate {
protected:
    TableViewTest() {
        table->setPosition(100, 100);
        scene->addChild(table);
    }

    int numberOfCellsInTableView() override { return rows; }
    Size tableCellSizeForIndex(int row) override { return {200, row % 2 ? 60.f : 30.f}; }
    TableCell* tableCellAtIndex(TableView* table, int) override {
        // A used cell is taken before a new one is made. As made is a set, a cell that comes back
        // is counted once.
        TableCell* cell = table->takeUsedCell();
        if (!cell) cell = TableCell::create();
        made.insert(cell);
        return cell;
    }
    void tableCellTouched(TableView* table, TableCell* cell) override {
        touched.push_back(cell->getRow());
        if (reloadsWhenTouched) table->reload();
    }

    std::vector<int> rowsInSight() const {
        std::vector<int> result;
        for (int row = 0; row < rows; ++row)
            if (table->getCell(row)) result.push_back(row);
        return result;
    }

    int rows = 100;
    bool reloadsWhenTouched = false;
    std::set<Node*> made;
    std::vector<int> touched;
    // Declared last, so that rows and the other fields are set before the table gets its delegate
    // and may ask for them.
    Ref<TableView> table = TableView::create(this, {300, 180}, 0);
};

TEST_F(TableViewTest, BuildsOnlyTheRowsInSight) {
    // Fifty rows of 30 and fifty of 60 make 4500. The first four, 30 + 60 + 30 + 60, fill the
    // height of 180 exactly.
    EXPECT_EQ(table->getContentSize(), Size(300, 4500));
    EXPECT_EQ(rowsInSight(), (std::vector{0, 1, 2, 3}));
    EXPECT_EQ(table->getCell(0)->getStageBox(), Rect(100, 250, 200, 30));
    EXPECT_EQ(table->getCell(1)->getStageBox(), Rect(100, 190, 200, 60));

    table->setContentOffset({0, 0});
    EXPECT_EQ(rowsInSight(), (std::vector{96, 97, 98, 99}));
    EXPECT_EQ(table->getCell(99)->getStageBox(), Rect(100, 100, 200, 60));

    // Runs down to -4475, beyond the first row; the offset is held at -4320.
    for (float offset = 0; offset > -4500; offset -= 25) table->setContentOffset({0, offset});
    EXPECT_EQ(table->getContentOffset(), Point(0, 180 - 4500));
    EXPECT_EQ(rowsInSight(), (std::vector{0, 1, 2, 3}));
    EXPECT_LE(made.size(), 6u) << "rows that scrolled away are used again";

    rows = 2;
    table->reload();
    EXPECT_EQ(rowsInSight(), (std::vector{0, 1}));
    table->setContentOffset({0, 0});
    EXPECT_EQ(table->getCell(0)->getStageBox(), Rect(100, 250, 200, 30)) << "a short list stays at the top";
}

TEST_F(TableViewTest, TellsATapFromADrag) {
    tap({150, 220});
    EXPECT_EQ(touched, (std::vector{1}));
    // Rows end at x = 300 though the table goes on to 400, and y = 290 lies above its upper edge
    // at 280.
    tap({350, 220});
    tap({150, 290});
    EXPECT_EQ(touched, (std::vector{1})) << "beside the rows and above the table";

    Touch* touch = land({150, 220});
    drag(touch, {150, 228});
    lift(touch);
    EXPECT_EQ(touched, (std::vector{1, 1})) << "a finger that trembles taps";

    // The finger ends where it began, so the distance at lifting would look like a tap; the 90
    // points on the way are what count.
    touch = land({150, 110});
    drag(touch, {150, 200});
    drag(touch, {150, 110});
    lift(touch);
    EXPECT_EQ(touched, (std::vector{1, 1})) << "a drag that comes back is none";

    // At the start row 0 covers y from 250 to 280 and row 1 from 190 to 250. In the first case the
    // list cannot move down, so the finger ends over row 1 and still means row 0. In the last it
    // leaves the row at x = 300.
    const struct {
        Point from, to;
        int row;
    } trembles[] = {
        {{150, 255}, {150, 240}, 0},  // the list stands at its end
        {{150, 240}, {150, 255}, 1},  // the rows go with the finger
        {{290, 220}, {305, 220}, 1},
    };
    for (const auto& [from, to, row] : trembles) {
        table->setContentOffset({0, 180 - 4500});
        touch = land(from);
        drag(touch, to);
        lift(touch);
        EXPECT_EQ(touched.back(), row) << "a finger means what it has landed on";
    }

    touched.resize(2);
    table->reload();
    // The delegate now rebuilds the rows from within the call that reports the tap; it still has
    // to be a single report.
    reloadsWhenTouched = true;
    tap({150, 220});
    EXPECT_EQ(touched, (std::vector{1, 1, 1}));

    scene->setVisible(false);
    tap({150, 220});
    EXPECT_EQ(touched.size(), 3u);
}

TEST_F(TableViewTest, FollowsTheFingerAndGlidesOn) {
    Touch* touch = land({150, 110});
    for (int i = 1; i <= 5; ++i) {
        drag(touch, Point(150, 110 + 30 * i));
        step();
    }
    EXPECT_EQ(table->getContentOffset().y, 180 - 4500 + 150);
    lift(touch);
    // The finger moved 30 points a frame, and the list has to glide at least 50 further by itself.
    // Three seconds are enough for it to come to rest, which the ten frames after them confirm.
    step(90);
    const float rest = table->getContentOffset().y;
    EXPECT_GT(rest, 180 - 4500 + 200);
    step(10);
    EXPECT_EQ(table->getContentOffset().y, rest);

    // The first row stops a glide down.
    touch = land({150, 110});
    for (int i = 1; i <= 5; ++i) {
        drag(touch, Point(150, 110 - 300 * i));
        step();
    }
    lift(touch);
    step(30);
    EXPECT_EQ(table->getContentOffset().y, 180 - 4500);
}

}  // namespace
