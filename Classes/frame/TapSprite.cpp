/*
 * Turns a touch that begins and ends on the picture into a call of tapped(), unless the finger
 * strayed in between.
 */
#include "frame/TapSprite.h"

#include <cmath>

#include "engine/stage/Touch.h"
#include "frame/FactorManage.h"

void TapSprite::onEnter() {
    Sprite::onEnter();
    // At exactly -172 the touch is still left to others.
    if (touchPriority < 0) registerTouch(touchPriority, touchPriority < -172);
}

void TapSprite::onExit() {
    Sprite::onExit();
    unregisterTouch();
}

bool TapSprite::onTouchBegan(Touch* touch) {
    // One side of 0 is enough to switch the clip off.
    const bool clipped = touchRect.width != 0 && touchRect.height != 0;
    if (!isHit(touch) || (clipped && !touchRect.contains(touch->getLocation()))) return false;
    moved = false;
    return true;
}

void TapSprite::onTouchMoved(Touch* touch) {
    const Point way = touch->getLocation() - touch->getStartLocation();
    // Measured from the start and never taken back during the touch: 30 still counts as a tap, but
    // straying 31 and returning does not.
    if (std::abs(way.x) > 30 || std::abs(way.y) > 30) moved = true;
}

void TapSprite::onTouchEnded(Touch* touch) {
    if (!moved && isVisible() && isHit(touch)) tapped();
}

void TapSprite::showDetails(Node* popUp, int tag) {
    popUp->setPosition(568, 320);
    if (BasicScene* scene = FactorManage::getScene()) scene->addChild(popUp, 900, tag);
}
