/*
 * Draws a scroll bar from a background and a thumb laid over it, both replaceable; the thumb's
 * size must be set before its offset, because it travels only through what it leaves free of the
 * bar.
 */
#include "frame/widgets/BarScroller.h"

#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"

BarScroller::BarScroller(BarScrollViewDirection direction, Size size) : direction(direction) {
    setSize(size);
}

void BarScroller::setScrollerBg(const std::string& file) {
    replace(background, Sprite::create(file), 0);
}

void BarScroller::setSpriteScroller(const std::string& file) {
    replace(thumb, Sprite::create(file), 1);
}

void BarScroller::setSpriteScroller(const std::string& file, Rect middle) {
    replace(thumb, NineSlice::create(file, getSize(), middle), 1);
}

void BarScroller::replace(Node*& part, Node* by, int z) {
    if (part) part->removeFromParent();
    part = by;
    part->setAnchor({0, 0});
    addChild(part, z);
}

// A plain picture is cropped through its texture rectangle: a share of 0.25 in a bar 200 high
// shows 50 of it.
void BarScroller::updateScrollerSize(Size share) {
    if (!thumb) return;
    Size size(getSize().width * share.width, getSize().height * share.height);
    auto* picture = dynamic_cast<Sprite*>(thumb);
    if (picture && picture->getTexture())
        picture->setTexture(picture->getTexture(), Rect(Point(), size));
    else
        thumb->setSize(size);
}

void BarScroller::updateOffset(Point share, float seconds) {
    if (!thumb) return;
    // With a bar 200 high and a thumb of 50, a share of 0.5 gives y = 75.
    Point target((getSize().width - thumb->getSize().width) * share.x,
                 (getSize().height - thumb->getSize().height) * share.y);
    // A glide still running would pull the thumb away from the new target.
    thumb->stopAllActions();
    if (seconds > 0)
        thumb->runAction(Action::moveTo(seconds, target));
    else
        thumb->setPosition(target);
}
