#pragma once

#include "engine/draw/Sprite.h"

/// The small picture of a skill, next to its name on card screens.
class SkillSprite : public Sprite {
public:
    SkillSprite(int skillId, int skillLevel, int touchPriority)
        : touchPriority(touchPriority), skillId(skillId), skillLevel(skillLevel) {
        autorelease();
    }

    int touchPriority;
    int skillId;
    int skillLevel;

    void onEnter() override;
};
