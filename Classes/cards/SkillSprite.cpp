#include "cards/SkillSprite.h"

#include "frame/BaseInfo.h"

void SkillSprite::onEnter() {
    Sprite::onEnter();
    setPicture(findRow(baseInfo.skillInfo, skillId).text("pic"));
}
