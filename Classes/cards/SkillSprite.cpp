/*
 * Shows a skill's picture and opens a SkillShow in the running scene when it is tapped.
 * onTouchBegan decides whether a touch belongs to it, and onTouchEnded drops it if it became a
 * drag.
 */
#include "cards/SkillSprite.h"

#include <algorithm>

#include "cards/SkillShow.h"
#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "engine/stage/Touch.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/session/BaseInfo.h"

SkillSprite::SkillSprite(int skillId, int skillLevel, int touchPriority)
    : touchPriority(touchPriority), skillId(skillId), skillLevel(skillLevel) {
    autorelease();
    setPicture(findRow(baseInfo.skillInfo, skillId).text("pic"));
}

Rect SkillSprite::getRect() const {
    const Size size = getSize();
    const Point corner(size.width * getAnchor().x * float(hitWidthFactor), size.height * getAnchor().y);
    return Rect(getPosition() - corner, Size(2 * size.width * float(hitWidthFactor), size.height));
}

void SkillSprite::onEnter() {
    Sprite::onEnter();
    registerTouch(touchPriority, true);
}

void SkillSprite::onExit() {
    Sprite::onExit();
    unregisterTouch();
}

bool SkillSprite::onTouchBegan(Touch* touch) {
    // A rectangle without width or height means no clipping.
    const bool clipped = clipRect.width != 0 && clipRect.height != 0;
    if (!canBeTouched() || (clipped && !clipRect.contains(touch->getLocation()))) return false;
    // Only the size of getRect counts, since the touch is in local coordinates: a picture 40 wide
    // with factor 3 takes touches from x 0 to 240.
    return Rect(Point(), getRect().size()).contains(toLocal(touch));
}

void SkillSprite::onTouchEnded(Touch* touch) {
    if (touch->isDrag()) return;
    auto* panel = new SkillShow(skillId, skillLevel, attackMark,
                                std::min(touchPriority, BasicPopLayer::PagePriority) - 1, explainAsSkill);
    panel->setPosition(568, 320);
    Director::get().getRunningScene()->addChild(panel, 1100, SkillShow::Tag);
}
