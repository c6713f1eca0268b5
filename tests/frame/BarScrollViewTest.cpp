/*
 * Drives a vertical scroll view with single touch events and single frames, and checks where its
 * content ends up and which row it reports as tapped. The fixture feeds touches straight to the
 * director, so no time passes between them unless a test steps the stage. Positions are read as
 * the y offset of the content, which runs from -800 at the top of the list to 0 at its bottom. A
 * listener records taps and scroll reports, while fling gives the shortest drag that leaves the
 * content moving.
 */
#include "frame/widgets/BarScrollView.h"

#include "frame/widgets/BarScroller.h"
#include "support/GameStage.h"

/// Five rows of 200 points in a window as high as one, the fifth row at the top.
class BarScrollViewTest : public GameStage {
protected:
    // Keeps the tag of the last row tapped, or -1 as long as there was none, and counts the scroll
    // reports.
    struct Listener : Node, BarScrollViewDelegate {
        void scrollViewDidScroll(BarScrollView*) override { ++scrolls; }
        void scrollViewDidClick(Node* row) override { clicked = row->getTag(); }
        int scrolls = 0;
        int clicked = -1;
    };

    BarScrollViewTest() {
        view->setContentSize({300, 1000});
        view->setDirection(BarScrollViewDirection::Vertical);
        view->setDelegate(listener);
        view->setPosition(100, 100);
        for (int i = 0; i < 5; ++i) {
            Node* row = Node::create();
            // Rows are 190 high but 200 apart, which leaves a gap of 10 points above each. The top
            // row covers 100 to 290 on the stage, so a tap at 295 hits no row.
            row->setSize({300, 190});
            row->setPosition(0, 200.0f * i);
            view->addChild(row, 0, i);
        }
        // The window is 200 high and the content 1000, so the smallest offset is 200 - 1000 =
        // -800, which shows the row with tag 4.
        view->setContentOffset(view->minContainerOffset(), false);
        scene->addChild(view);
        // Placing the content may itself have been reported, so the count begins afresh for the
        // test.
        listener->scrolls = 0;
    }

    Touch* press(Point at) {
        Touch* touch = Touch::create(0, at);
        Director::get().getTouches().began(touch);
        return touch;
    }
    void move(Touch* touch, Point to) {
        touch->moveTo(to);
        Director::get().getTouches().moved(touch);
    }
    void lift(Touch* touch) { Director::get().getTouches().ended(touch); }
    /// Lets go while the finger makes this many points a frame.
    void fling(float step) {
        // The first move of 10 points only turns the press into a drag and does not shift the
        // content. The second shifts it by the step and sets the speed, so fling(30) from -800
        // lets go at -770.
        Touch* touch = press({200, 120});
        move(touch, {200, 130});
        move(touch, {200, 130 + step});
        lift(touch);
    }
    float offset() const { return view->getContentOffset().y; }

    Ref<Listener> listener = make<Listener>();
    Ref<BarScrollView> view = BarScrollView::create({300, 200});
};

TEST_F(BarScrollViewTest, TapsTellTheRow) {
    const struct {
        Point from, to;
        int row;
    } cases[] = {
        {{200, 200}, {200, 206}, 4},   // less than 7/160 inch
        {{110, 200}, {390, 200}, 4},   // sideways, which a vertical list does not count
        {{200, 295}, {200, 295}, -1},  // between two rows
        {{200, 320}, {200, 320}, -1},  // outside
    };
    for (const auto& [from, to, row] : cases) {
        listener->clicked = -1;
        stage::drag(from, to, 3);
        EXPECT_EQ(listener->clicked, row) << from.x << ", " << from.y;
    }
    // Even the finger that slid a little, or sideways, has not scrolled the list.
    EXPECT_EQ(listener->scrolls, 0);
}

TEST_F(BarScrollViewTest, FollowsTheFinger) {
    Touch* touch = press({200, 120});
    move(touch, {200, 130});
    EXPECT_EQ(offset(), -800);
    // 40 points up move the content from -800 to -760. The 60 points sideways are left out.
    move(touch, {260, 170});
    EXPECT_EQ(view->getContentOffset(), Point(0, -760));
    // A finger outside moves nothing, and nothing jumps when it comes back.
    move(touch, {260, 400});
    move(touch, {260, 200});
    // The finger is followed outside the window, though it moves nothing there. On its return the
    // step is counted from 400, so 200 - 400 gives -200; counted from 170 it would be +30.
    EXPECT_EQ(offset(), -760 - 200);
    lift(touch);
    EXPECT_EQ(listener->clicked, -1);
}

TEST_F(BarScrollViewTest, SpringsBackFromItsEnds) {
    for (float end : {-800.0f, 0.0f}) {
        view->setContentOffset({0, end}, false);
        Touch* touch = press({200, 200});
        move(touch, {200, 210});
        move(touch, {200, end == 0 ? 230.0f : 190.0f});
        // A last move of no distance takes away the speed, so that what follows is the spring
        // alone and not a fling.
        move(touch, touch->getLocation());
        lift(touch);
        // Lifting does not put the content back at once: it is still 20 points beyond the end, and
        // the way back is animated.
        EXPECT_EQ(offset(), end == 0 ? 20 : -820);
        stage::stepSeconds(0.3f);
        EXPECT_EQ(offset(), end);
    }

    // A tap catches a fling that is beyond the end.
    view->setContentOffset({0, -30}, false);
    // Dragging brings -30 to -10, and the first frame of the fling adds another 20, which makes
    // 10, beyond the end at 0.
    fling(20);
    stage::stepFrames();
    EXPECT_EQ(offset(), 10);
    Touch* touch = press({200, 200});
    stage::stepFrames(3);
    EXPECT_EQ(offset(), 10);
    lift(touch);
    stage::stepSeconds(0.3f);
    EXPECT_EQ(offset(), 0);
}

TEST_F(BarScrollViewTest, FlingsRunOutOrEndAtTheirLimit) {
    fling(30);
    stage::stepFrames(2);
    // The drag ends at -770. The first frame adds 30, the second 5 percent less, 28.5.
    EXPECT_FLOAT_EQ(offset(), -770 + 30 + 28.5f);
    stage::stepSeconds(5);
    float farthest = offset();
    // Steps that shrink by 5 percent add up to step / 0.05, here 600 points. That ends near -170,
    // short of the end at 0, so no spring disturbs the result.
    EXPECT_NEAR(farthest, -770 + 30 / 0.05f, 30);
    stage::stepSeconds(1);
    EXPECT_EQ(offset(), farthest);

    view->limitFling = true;
    // Without the limit the same fling would run on to about -170.
    view->flingLimit = 100;
    view->setContentOffset({0, -800}, false);
    fling(30);
    stage::stepSeconds(5);
    EXPECT_NEAR(offset(), -700, 30);
}

TEST_F(BarScrollViewTest, FlingsAsFastHoweverOftenAFrameTheFingerIsHeardOf) {
    for (const int moves : {1, 4, 30}) {
        SCOPED_TRACE(moves);
        view->setContentOffset({0, -800}, false);
        Touch* touch = press({200, 120});
        // Each frame covers 24 points, in 1, 4 or 30 moves. The speed has to come from the
        // distance per frame, not from the last move, which may be less than a point.
        const auto swipe = [&](float distance) {
            for (int i = 0; i < moves; ++i) move(touch, touch->getLocation() + Point(0, distance / float(moves)));
        };
        for (int frame = 0; frame < 4; ++frame) {
            swipe(24);
            stage::stepFrames();
        }
        // Taken as the speed, this 0.1 would carry the content only 2 points instead of 480.
        swipe(0.1f);  // most are lifted in the middle of a frame
        const float released = offset();
        lift(touch);
        stage::stepSeconds(5);
        EXPECT_NEAR(offset(), released + 24 / 0.05f, 24);
    }

    // One frame takes as long as three.
    view->setContentOffset({0, -800}, false);
    Touch* late = press({200, 120});
    // The last step is 30 points in the time of three frames, so the speed is still 10 a frame and
    // the way 200 points, not 600.
    for (const int frames : {1, 1, 3}) {
        move(late, late->getLocation() + Point(0, 10 * float(frames)));
        Director::get().step(stage::FrameSeconds * float(frames));
    }
    const float released = offset();
    lift(late);
    stage::stepSeconds(5);
    EXPECT_NEAR(offset(), released + 10 / 0.05f, 20);

    // It leaves the window on its way.
    view->setContentOffset({0, -800}, false);
    stage::drag({200, 260}, {200, 380});
    stage::stepSeconds(5);
    // The finger goes up 120 points, which alone would reach -680 at most. Anything above -500
    // shows that the fling went on after the finger had left the window.
    EXPECT_GT(offset(), -500);

    // It rests before it is lifted.
    view->setContentOffset({0, -800}, false);
    Touch* touch = press({200, 120});
    move(touch, {200, 130});
    move(touch, {200, 160});
    stage::stepFrames(2);
    lift(touch);
    stage::stepSeconds(1);
    // Two frames without a move use up the speed, so the content stays at the 30 points it was
    // dragged.
    EXPECT_EQ(offset(), -770);
}

TEST_F(BarScrollViewTest, NewOffsetEndsAFling) {
    for (bool animated : {false, true}) {
        fling(40);
        stage::stepFrames(2);
        // Whether the content jumps or glides there, the fling must be over, or it would carry the
        // content past -500.
        view->setContentOffset({0, -500}, animated);
        stage::stepSeconds(2);
        EXPECT_EQ(offset(), -500) << animated;
    }
}

TEST_F(BarScrollViewTest, TwoFingersNeitherZoomNorTap) {
    Touch* first = press({150, 150});
    Touch* second = press({250, 250});
    Touch* third = press({200, 200});
    // The two fingers move apart, as they would to zoom, and are lifted in another order than they
    // came. Neither may leave a touch behind that spoils the tap at the end.
    move(first, {110, 110});
    move(second, {390, 290});
    EXPECT_EQ(view->getZoomScale(), 1);
    lift(second);
    lift(third);
    lift(first);
    EXPECT_EQ(listener->clicked, -1);
    EXPECT_EQ(offset(), -800);
    stage::tap({200, 200});
    EXPECT_EQ(listener->clicked, 4);
}

TEST_F(BarScrollViewTest, DropsTouchesWhenItIsClosed) {
    Touch* touch = press({200, 120});
    move(touch, {200, 130});
    view->setTouchEnabled(false);
    // The drag had already begun, so a touch still followed would bring the content to -770.
    move(touch, {200, 160});
    EXPECT_EQ(offset(), -800);
    lift(touch);

    view->setTouchEnabled(true);
    touch = press({200, 120});
    scene->setClosedToTouches(true);
    // The lift comes while the scene is closed. It must neither count as a tap nor leave the touch
    // pending.
    lift(touch);
    scene->setClosedToTouches(false);
    EXPECT_EQ(listener->clicked, -1);

    // Taken off and put back while a finger is down.
    touch = press({200, 120});
    // The fixture's Ref keeps the view alive while it has no parent. The finger that was down must
    // be forgotten, or the next tap would be taken for a second one.
    view->removeFromParent(false);
    scene->addChild(view);
    lift(touch);
    stage::tap({200, 200});
    EXPECT_EQ(listener->clicked, 4);
}

TEST_F(BarScrollViewTest, ShortContentStaysAtTheTop) {
    auto* bar = make<BarScroller>(BarScrollViewDirection::Vertical, Size(10, 200));
    bar->setSpriteScroller("common/bg.png", Rect());
    view->setScroller(bar);
    view->setContainer(Layer::create());
    view->setContentSize({300, 50});
    view->setContentOffset(view->minContainerOffset(), false);
    // Content of 50 in a window of 200 sits at 200 - 50 = 150, its top at the top of the window.
    // The drag down has to end there again.
    EXPECT_EQ(offset(), 150);
    stage::drag({200, 280}, {200, 120});
    stage::stepSeconds(1);
    EXPECT_EQ(offset(), 150);
}

TEST_F(BarScrollViewTest, AnimatedMovesReplaceEachOther) {
    view->setContentOffset({0, -600}, true);
    stage::stepFrames(2);
    view->setContentOffset({0, -400}, true);
    stage::stepSeconds(0.3f);
    EXPECT_EQ(offset(), -400);
    int scrolls = listener->scrolls;
    EXPECT_GT(scrolls, 4);
    stage::stepSeconds(0.3f);
    // Had the first move gone on beside the second, there would be more reports, or an offset near
    // -600.
    EXPECT_EQ(listener->scrolls, scrolls);
}
