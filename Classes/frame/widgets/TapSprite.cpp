/*
 * Takes a touch that begins on the picture and reports a tap when it ends there, unless the finger
 * has strayed.
 */
#include "frame/widgets/TapSprite.h"

#include "engine/stage/Touch.h"
#include "frame/app/FactorManage.h"

void TapSprite::onEnter() {
    Sprite::onEnter();
    // The default priority of 0 registers nothing, and -172 itself does not count as below.
    if (touchPriority < 0) registerTouch(touchPriority, touchPriority < -172);
}

bool TapSprite::onTouchBegan(Touch* touch) {
    return isHit(touch) && TrapSprite::onTouchBegan(touch);
}

void TapSprite::onTouchEnded(Touch* touch) {
    if (!moved && isVisible() && isHit(touch)) tapped();
}

void TapSprite::showDetails(Node* popUp, int tag) {
    popUp->setPosition(568, 320);
    if (BasicScene* scene = FactorManage::getScene()) scene->addChild(popUp, 900, tag);
}
