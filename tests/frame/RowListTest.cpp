/*
 * Drives a RowList through the stage frame by frame and records in a vector the index of each row
 * its factory callback is asked for. That record gives both the order in which rows are made and
 * the proof that none is made twice.
 */
#include "frame/widgets/RowList.h"

#include <vector>

#include "support/GameStage.h"

/// Two hundred rows of 100 points behind a window for three and a half.
class RowListTest : public GameStage {
protected:
    RowListTest() {
        list = RowList::create({100, 100, 600, 350}, -140);
        scene->addChild(list);
        list->show(100, 200, [this](int index) {
            made.push_back(index);
            return Node::create();
        });
    }

    RowList* list;
    std::vector<int> made;
};

TEST_F(RowListTest, MakesOneRowAFrameFromTheWindowOutwards) {
    list->scrollRowToTop(100);
    EXPECT_TRUE(made.empty());
    stage::stepFrames(6);
    // The window touches rows 100 to 103, so they come first; the two frames left go to the rows
    // above.
    EXPECT_EQ(made, (std::vector{100, 101, 102, 103, 99, 98}));
    EXPECT_TRUE(list->getRow(103)->isVisible());
    EXPECT_FALSE(list->getRow(99)->isVisible());

    list->scrollRowToTop(0);
    stage::stepFrames();
    EXPECT_EQ(made.back(), 0);
    EXPECT_FALSE(list->getRow(103)->isVisible());
    stage::stepFrames(300);
    // 307 frames are more than the 200 rows need, so a row made twice would show here.
    EXPECT_EQ(made.size(), 200u);
}

TEST_F(RowListTest, MakesNoRowBeyondItsReachAndNoneTwiceAfterSlidingIn) {
    list->reach = 12;
    list->slideIn();
    stage::stepSeconds(3);
    EXPECT_EQ(made.size(), 12u);
    // The window's top edge is at 100 + 350 = 450, and the row's origin lies 50 below it.
    EXPECT_EQ(list->getRow(0)->toWorld({0, 0}), Point(100, 400));

    list->clear();
    stage::stepSeconds(1);
    EXPECT_EQ(made.size(), 12u);
    EXPECT_FALSE(list->getRow(0));
}
