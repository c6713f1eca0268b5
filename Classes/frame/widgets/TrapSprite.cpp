/*
 * Lets a touch begin inside an optional area and keeps track of whether it is still a tap or
 * already a drag.
 */
#include "frame/widgets/TrapSprite.h"

#include "engine/stage/Touch.h"

TrapSprite* TrapSprite::create(std::string path) {
    auto* sprite = make<TrapSprite>();
    sprite->picturePath = std::move(path);
    return sprite;
}

// With the anchor at {0.5, 0.5}, a picture of 100 by 60 at {200, 200} has its corner at {150,
// 170}.
Rect TrapSprite::getRect() const {
    const Size size = getSize();
    return {getPosition() - Point(size.width * getAnchor().x, size.height * getAnchor().y), size};
}

void TrapSprite::onExit() {
    Sprite::onExit();
    unregisterTouch();
}

bool TrapSprite::onTouchBegan(Touch* touch) {
    // One side of 0 is enough to lift the limit.
    const bool clipped = touchArea.width != 0 && touchArea.height != 0;
    if (clipped && !touchArea.contains(touch->getLocation())) return false;
    moved = touch->isDrag();
    return true;
}

void TrapSprite::onTouchMoved(Touch* touch) {
    moved = touch->isDrag();
}
