/*
 * Shows a clipped window onto a larger container and moves that container by drag, pinch, fling or
 * animation. A touch is first a possible tap; once it has gone far enough it drags, and
 * `measureDrag` turns its way into a distance per frame. On release `deaccelerateScrolling`
 * carries on with that distance until it is slow, too far beyond an end or past the fling limit,
 * and `relocateContainer` then springs back inside. Offsets are the container's position, so they
 * grow negative as a long list scrolls. `moveContainer` keeps scrollers and delegate in step with
 * each direct move.
 */
#include "frame/widgets/BarScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "frame/widgets/BarScroller.h"

namespace {

constexpr float LongestTapInches = 7.0f / 160;
/// Of the window's size, beyond each end.
constexpr float Overshoot = 0.2f;
// Applied once per step. A fling of 20 points a step is down to 1 after 59 steps and has gone
// about 380 points.
constexpr float FlingDecay = 0.95f;
constexpr float SlowestFling = 1;
constexpr float SpringSeconds = 0.15f;
constexpr int ScrollActionTag = 2902;
// One below the largest int, because the vertical scroller adds 1 to it.
constexpr int ScrollerZ = 2147483646;

float toInches(float points) {
    return points * screen::getScale() / screen::getDotsPerInch();
}

}  // namespace

BarScrollView* BarScrollView::create(Size viewSize, Node* container) {
    auto* view = new BarScrollView;
    view->autorelease();
    view->setViewSize(viewSize);
    view->setContainer(container ? container : Layer::create());
    return view;
}

void BarScrollView::setTouchPriority(int priority) {
    touchPriority = priority;
    changeTouchPriority(priority);
}

void BarScrollView::setTouchEnabled(bool enabled) {
    touchEnabled = enabled;
    // Off the stage nothing is registered yet; `onEnter` does it then from the flag.
    if (enabled && isRunning()) registerTouch(touchPriority, false);
    if (enabled) return;
    unregisterTouch();
    touches.clear();
    dragging = touchMoved = false;
}

void BarScrollView::setContainer(Node* node) {
    if (!node) return;
    removeAllChildren();
    // The scrollers were children too and have just been removed, so their pointers must not be
    // used again. They have to be set anew after a change of container.
    horizontalScroller = verticalScroller = nullptr;
    container = node;
    container->setAnchor({0, 0});
    container->setPosition({0, 0});
    // The base method, since this class's own `addChild` would put the node into the container.
    Layer::addChild(container);
}

void BarScrollView::addChild(Node* child) {
    child->setAnchor({0, 0});
    container->addChild(child);
}

void BarScrollView::setContentOffset(Point offset, bool animated) {
    if (animated) return setContentOffsetInDuration(offset, SpringSeconds);
    // A fling or animation still running would move the container away from the new offset.
    unschedule(&BarScrollView::deaccelerateScrolling);
    container->stopActionByTag(ScrollActionTag);
    moveContainer(offset);
}

void BarScrollView::moveContainer(Point offset) {
    container->setPosition(offset);
    updateScrollerPosition(horizontalScroller, offset, 0);
    updateScrollerPosition(verticalScroller, offset, 0);
    notifyScroll();
}

void BarScrollView::setContentOffsetInDuration(Point offset, float seconds) {
    // Two moves at once would add up.
    unschedule(&BarScrollView::deaccelerateScrolling);
    container->stopActionByTag(ScrollActionTag);
    container->runAction(
        Action::sequence({Action::moveTo(seconds, offset), Action::call(this, &BarScrollView::stoppedAnimatedScroll)})
            ->setTag(ScrollActionTag));
    // The action moves the container without `moveContainer`, so the delegate is told by this
    // timer while it runs.
    schedule(&BarScrollView::performedAnimatedScroll);
    // The scrollers get the final offset at once, with the same duration to glide there.
    updateScrollerPosition(horizontalScroller, offset, seconds);
    updateScrollerPosition(verticalScroller, offset, seconds);
}

void BarScrollView::performedAnimatedScroll() {
    // An action stopped from outside never reaches `stoppedAnimatedScroll`, so the timer also ends
    // itself when the action is missing. During a drag `moveContainer` does the telling.
    if (dragging || !container->getActionByTag(ScrollActionTag))
        unschedule(&BarScrollView::performedAnimatedScroll);
    else
        notifyScroll();
}

void BarScrollView::stoppedAnimatedScroll() {
    unschedule(&BarScrollView::performedAnimatedScroll);
    notifyScroll();
}

void BarScrollView::notifyScroll() {
    if (delegate) delegate->scrollViewDidScroll(this);
}

Point BarScrollView::minContainerOffset() const {
    Size view = getViewSize();
    Size content = getContentSize();
    // The offset at which the content's far edge meets the window's. A window 300 high over
    // content of 1000 gives -700, at zoom 0.5 it gives -200; content of 200 gives +100, which
    // means that it fits.
    return {view.width - content.width * container->getScaleX(), view.height - content.height * container->getScaleY()};
}

bool BarScrollView::isNodeVisible(const Node* node) const {
    float scale = getZoomScale();
    // The window in the container's own coordinates, where the children's boxes are. Offset -150
    // at zoom 0.5 makes it start at 300, and a view of 300 then spans 600.
    Rect window(getContentOffset() * (-1 / scale), getViewSize() * (1 / scale));
    return window.intersects(node->getBoundingBox());
}

void BarScrollView::setZoomScale(float scale) {
    scale = std::clamp(scale, minScale, maxScale);
    if (scale == getZoomScale()) return;
    // Zooms about the middle of the two fingers, or about the window's centre when there is no
    // pinch.
    Point center = touchLength > 0 ? toWorld(touchPoint) : getStageBox().center();
    Point fixed = container->toLocal(center);
    container->setScale(scale);
    // How far the content under that centre has slipped through scaling; moving by it brings the
    // same content back beneath the centre.
    Point shift = toLocal(center) - toLocal(container->toWorld(fixed));
    if (delegate) delegate->scrollViewDidZoom(this);
    moveContainer(getContentOffset() + shift);
}

void BarScrollView::setScroller(BarScroller* scroller) {
    if (!scroller) return;
    bool vertical = scroller->getDirection() == BarScrollViewDirection::Vertical;
    BarScroller*& place = vertical ? verticalScroller : horizontalScroller;
    // One scroller per direction: the earlier one leaves the stage before its pointer is
    // overwritten.
    if (place) removeChild(place);
    place = scroller;
    scroller->setAnchor({vertical ? 1.0f : 0.0f, 0});
    scroller->setPosition(vertical ? getViewSize().width : 0, 0);
    scroller->setZ(vertical ? ScrollerZ + 1 : ScrollerZ);
    Layer::addChild(scroller);

    Size view = getViewSize();
    Size content = getContentSize();
    // The bar's length is the visible share: a view of 300 over content of 1200 gives 0.25, and
    // content that fits gives 1. An empty content is skipped, as it would divide by zero.
    if (vertical && content.height > 0) scroller->updateScrollerSize({1, std::min(1.0f, view.height / content.height)});
    if (!vertical && content.width > 0) scroller->updateScrollerSize({std::min(1.0f, view.width / content.width), 1});
    updateScrollerPosition(scroller, getContentOffset(), 0);
}

void BarScrollView::updateScrollerPosition(BarScroller* scroller, Point offset, float seconds) const {
    if (!scroller) return;
    // With a range of -700, offset 0 gives 0, -350 gives 0.5 and -700 gives 1. Content that fits
    // has no negative range and gives 1, which also avoids dividing by zero.
    auto share = [](float offset, float range) { return range < 0 ? offset / range : 1; };
    Point range = minContainerOffset();
    if (scroller->getDirection() == BarScrollViewDirection::Vertical)
        scroller->updateOffset({0, share(offset.y, range.y)}, seconds);
    else
        scroller->updateOffset({share(offset.x, range.x), 0}, seconds);
}

// Touches

void BarScrollView::onEnter() {
    Layer::onEnter();
    if (touchEnabled) registerTouch(touchPriority, false);
}

void BarScrollView::onExit() {
    Layer::onExit();
    unregisterTouch();
    touches.clear();
    // A touch cut off by leaving must not count as held when the view enters again.
    dragging = touchMoved = false;
}

bool BarScrollView::holds(const Touch* touch) const {
    return std::ranges::find(touches, touch, &Ref<Touch>::get) != touches.end();
}

bool BarScrollView::onTouchBegan(Touch* touch) {
    if (!canBeTouched() || !getStageBox().contains(touch->getLocation())) return false;
    // Must come before `scrollDistance` is cleared below, because `getSpeed` works from it.
    touch->landOnList(getSpeed(), {float(movesX()), float(movesY())});
    // A third finger is refused, and so is a second one once a drag has begun.
    if (touches.size() == 2 || touchMoved) return false;
    touches.push_back(touch);
    dragging = touches.size() == 1;
    if (dragging) {
        touchPoint = toLocal(touch);
        // Takes the speed out of a fling that this finger catches, so without a new drag the list
        // only settles when it is released.
        scrollDistance = movedInFrame = {};
        touchLength = 0;
        touchStartOffsetY = getContentOffset().y;
    } else {
        // A second finger ends the drag and starts a pinch, whose centre stays where the two were
        // when it landed.
        touchPoint = (toLocal(touches[0]) + toLocal(touches[1])) * 0.5f;
        touchLength = pinchLength();
    }
    return true;
}

void BarScrollView::onTouchMoved(Touch* touch) {
    if (!canBeTouched() || !holds(touch)) return;
    if (dragging)
        drag();
    else if (touches.size() == 2 && touchLength > 0)
        pinch();
}

void BarScrollView::drag() {
    Point point = toLocal(touches[0]);
    Point move(movesX() ? point.x - touchPoint.x : 0, movesY() ? point.y - touchPoint.y : 0);
    if (!touchMoved) {
        if (toInches(move.length()) < LongestTapInches) return;
        // The way up to here only showed that it is no tap.
        touchMoved = true;
        move = {};
        scheduleRealTime(&BarScrollView::measureDrag, 0);
    }
    // Also set on the move that starts the drag, so the list does not jump by the way already
    // gone.
    touchPoint = point;
    movedInFrame += move;
    // Outside the window the list stands still, but the finger is still followed, so nothing jumps
    // when it comes back.
    if (!getStageBox().contains(touches[0]->getLocation())) return;
    moveContainer(getContentOffset() + move);
}

/// A fling goes on by frames, and a late one holds the way of several.
void BarScrollView::measureDrag(float seconds) {
    // At least 1, so a short step is not scaled up. If 30 points were gathered over two frames,
    // the distance is 15 a frame.
    const float frames = std::max(1.0f, seconds / float(Director::get().getFrameInterval()));
    const Point moved = std::exchange(movedInFrame, {}) * (1 / frames);
    // The finger mostly leaves in the middle of a frame.
    if (dragging || moved.length() > scrollDistance.length()) scrollDistance = moved;
    // Runs once more after the finger has left, to take in the last part of its way, and then
    // stops.
    if (!dragging) unschedule(&BarScrollView::measureDrag);
}

void BarScrollView::pinch() {
    // Both lengths are in container points, which shrink as the zoom grows, so repeated calls do
    // not add up. From zoom 1, fingers going from 100 to 150 apart give 1.5; the next call
    // measures 100 again and stays at 1.5.
    setZoomScale(getZoomScale() * pinchLength() / touchLength);
}

float BarScrollView::pinchLength() const {
    return container->toLocal(touches[0]).distanceTo(container->toLocal(touches[1]));
}

void BarScrollView::onTouchEnded(Touch* touch) {
    if (!holds(touch)) return;
    // Read before `drop`, which clears `dragging` with the last touch.
    bool tapped = dragging && !touch->isScroll();
    // One that trembled leaves no fling behind.
    if (tapped) scrollDistance = movedInFrame = {};
    // Also before `drop`, which clears `touchMoved`. The fling timer runs even after a drag
    // without speed, since it brings a list beyond its end back.
    if (touchMoved) schedule(&BarScrollView::deaccelerateScrolling);
    drop(touch);
    // Last of all, since the delegate's answer may take this view away.
    if (tapped && canBeTouched()) nodeDidClick(container->toLocal(touch));
}

void BarScrollView::onTouchCancelled(Touch* touch) {
    if (!holds(touch)) return;
    // A cancelled drag leaves no fling; the list springs back at once if it is beyond an end.
    if (touchMoved) relocateContainer();
    drop(touch);
}

void BarScrollView::drop(Touch* touch) {
    std::erase_if(touches, [touch](const Ref<Touch>& held) { return held == touch; });
    // When one finger of a pinch leaves, `dragging` stays false, so the other moves nothing until
    // it is lifted or joined again.
    if (touches.empty()) dragging = touchMoved = false;
}

void BarScrollView::nodeDidClick(Point point) {
    if (!delegate) return;
    for (const Ref<Node>& child : container->getChildren()) {
        if (!child->getBoundingBox().contains(point)) continue;
        // The answer may take the list away.
        Ref<Node> clicked = child;
        Ref<Node> self = this;
        // Only the first child in order whose box holds the point is reported, even if others
        // overlap it.
        return delegate->scrollViewDidClick(clicked);
    }
}

// Flings and ends

float BarScrollView::getSpeed() const {
    if (!touchMoved && !isScheduled(&BarScrollView::deaccelerateScrolling)) return 0;
    // The way the next step would really go, cut off at the ends. At -690 with the end at -700, a
    // step of -30 counts as 10, and a list resting at its end counts as 0.
    return (keepWithinEnds(getContentOffset() + scrollDistance) - keepWithinEnds(getContentOffset())).length();
}

void BarScrollView::deaccelerateScrolling() {
    // A finger that catches a fling beyond the end lets it spring back when it leaves.
    if (dragging) return;
    Point offset = getContentOffset() + scrollDistance;
    scrollDistance = scrollDistance * FlingDecay;
    moveContainer(offset);

    Size view = getViewSize();
    bool slow = std::abs(scrollDistance.x) <= SlowestFling && std::abs(scrollDistance.y) <= SlowestFling;
    // A window 300 high lets the fling run up to 60 points past an end before it is stopped.
    bool beyond = keepWithinEnds(offset, Point(view.width, view.height) * Overshoot) != offset;
    // Measured from the offset at which the first finger landed, not from where it left.
    bool limited = limitFling && std::abs(offset.y - touchStartOffsetY) > flingLimit;
    if (!slow && !beyond && !limited) return;
    unschedule(&BarScrollView::deaccelerateScrolling);
    relocateContainer();
}

void BarScrollView::relocateContainer() {
    Point inside = keepWithinEnds(getContentOffset());
    if (inside != getContentOffset()) setContentOffset(inside, true);
}

bool BarScrollView::movesX() const {
    return direction == BarScrollViewDirection::Both || direction == BarScrollViewDirection::Horizontal;
}

bool BarScrollView::movesY() const {
    return direction == BarScrollViewDirection::Both || direction == BarScrollViewDirection::Vertical;
}

Point BarScrollView::keepWithinEnds(Point offset, Point overshoot) const {
    Point end = minContainerOffset();
    // Content that fits is pinned. In a window of 300 with content of 200, `end` is 100: x is held
    // at 0, and y at 100, where the far edges meet.
    if (movesX()) offset.x = std::clamp(offset.x, std::min(end.x, 0.0f) - overshoot.x, overshoot.x);
    if (movesY()) offset.y = std::clamp(offset.y, end.y - overshoot.y, std::max(end.y, 0.0f) + overshoot.y);
    return offset;
}

void BarScrollView::visit(Painter& painter) {
    // The clip is needed in the painter's space, so the view's own transform is applied here,
    // ahead of the base `visit`. Each push needs its pop, or what is drawn later would be cut too.
    painter.pushClip((painter.transform * getTransform()).apply(Rect(Point(), getViewSize())));
    Layer::visit(painter);
    painter.popClip();
}
