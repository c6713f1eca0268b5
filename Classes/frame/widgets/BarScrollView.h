#pragma once

#include <vector>

#include "engine/stage/Layer.h"
#include "engine/stage/Touch.h"

class BarScroller;
class BarScrollView;

/// Along which axes a finger moves a list.
enum class BarScrollViewDirection { None = -1, Horizontal = 0, Vertical = 1, Both = 2 };

class BarScrollViewDelegate {
public:
    /// The content moved: by a finger, by a fling, or from code.
    virtual void scrollViewDidScroll(BarScrollView*) {}
    virtual void scrollViewDidZoom(BarScrollView*) {}
    /// A tap on one of the things in the list.
    virtual void scrollViewDidClick(Node*) {}

protected:
    ~BarScrollViewDelegate() = default;
};

/// The scrolling list of nearly every screen: a window onto a larger container, which the finger drags and flings. At
/// its ends the content gives way a little and springs back.
///
///     BarScrollView* view = BarScrollView::create({635, 290}, nullptr);
///     view->setContentSize({635, rows * 60});
///     view->setDirection(BarScrollViewDirection::Vertical);
///     view->setTouchPriority(touchPriority - 2);
///     view->setContentOffset(view->minContainerOffset(), false);
///
/// Whatever is added to the view goes into its container, placed by its lower left corner. The offset is where the
/// container's own corner stands: a list shows its top at `minContainerOffset` and its bottom at (0, 0). Content
/// smaller than the window stays at the top and at the left.
///
/// The view hides no touch from what lies under it, and takes none while it cannot be touched (see Node::canBeTouched).
class BarScrollView : public Layer {
public:
    /// Without a container it makes one.
    static BarScrollView* create(Size viewSize = {200, 200}, Node* container = nullptr);

    void setDelegate(BarScrollViewDelegate* delegate) { this->delegate = delegate; }
    void setDirection(BarScrollViewDirection direction) { this->direction = direction; }
    void setTouchPriority(int priority);
    /// Switching off drops a drag at once.
    void setTouchEnabled(bool enabled);

    Size getViewSize() const { return getSize(); }
    void setViewSize(Size size) { setSize(size); }
    // Of the container.
    Size getContentSize() const { return container->getSize(); }
    void setContentSize(Size size) { container->setSize(size); }
    Node* getContainer() const { return container; }
    /// Takes the place of the old one, whose content and scroll bars go.
    void setContainer(Node* node);
    using Node::addChild;
    void addChild(Node* child) override;

    Point getContentOffset() const { return container->getPosition(); }
    /// May go beyond the ends. A fling ends here.
    void setContentOffset(Point offset, bool animated);
    void setContentOffsetInDuration(Point offset, float seconds);
    Point minContainerOffset() const;
    Point maxContainerOffset() const { return {}; }
    /// The nearest offset that is not beyond the ends, or not more than `overshoot`.
    Point keepWithinEnds(Point offset, Point overshoot = {}) const;
    // How far it is scrolled down from its top, for a list that is built anew in the same place.
    float getScrolled() const { return getContentOffset().y - minContainerOffset().y; }
    void setScrolled(float distance) {
        setContentOffset(keepWithinEnds({0, minContainerOffset().y + distance}), false);
    }
    /// Some of the node, a child of the container, lies in the window.
    bool isNodeVisible(const Node* node) const;

    /// Kept within the limits; two fingers do the same.
    void setZoomScale(float scale);
    float getZoomScale() const { return container->getScale(); }
    float minScale = 1;
    float maxScale = 1;

    /// One bar for each direction.
    void setScroller(BarScroller* scroller);

    /// While on, a fling ends once the content is farther than `flingLimit` from where it was when the touch began.
    bool limitFling = false;
    float flingLimit = 0;
    float touchStartOffsetY = 0;

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;
    void visit(Painter& painter) override;

private:
    BarScrollView() = default;

    bool holds(const Touch* touch) const;
    void drop(Touch* touch);
    void drag();
    void measureDrag(float seconds);
    void pinch();
    float pinchLength() const;
    void nodeDidClick(Point point);
    /// Points a frame; none for what springs back.
    float getSpeed() const;
    void deaccelerateScrolling();
    void relocateContainer();
    void moveContainer(Point offset);
    void performedAnimatedScroll();
    void stoppedAnimatedScroll();
    void updateScrollerPosition(BarScroller* scroller, Point offset, float seconds) const;
    void notifyScroll();
    bool movesX() const;
    bool movesY() const;

    Weak<BarScrollViewDelegate> delegate;
    BarScrollViewDirection direction = BarScrollViewDirection::Both;
    Node* container = nullptr;
    BarScroller* horizontalScroller = nullptr;
    BarScroller* verticalScroller = nullptr;
    int touchPriority = -129;
    bool touchEnabled = true;

    /// Two at most.
    std::vector<Ref<Touch>> touches;
    /// One finger holds the view.
    bool dragging = false;
    /// It has set out: the content follows it.
    bool touchMoved = false;
    Point touchPoint;
    /// Between two fingers, when the pinch began.
    float touchLength = 0;
    /// In the last frame of a drag, and in each of the fling that follows.
    Point scrollDistance;
    /// Since that frame: the finger may be heard of many times in one.
    Point movedInFrame;
};
