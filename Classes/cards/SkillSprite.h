#pragma once

#include "engine/draw/Sprite.h"

/// The small picture of a skill, next to its name on card screens. A tap on it or on the name explains the skill.
class SkillSprite : public Sprite {
public:
    SkillSprite(int skillId, int skillLevel, int touchPriority);

    int touchPriority;  ///< set before it gets its parent
    int skillId;
    int skillLevel;
    /// On the stage; touches must begin inside, unless it is empty.
    Rect clipRect;
    /// The touch area begins at the picture's left edge, and is twice so many pictures wide.
    int hitWidthFactor = 1;
    /// Whether it strikes or protects.
    bool attackMark = true;
    /// False for a skill that is in force: its effect is explained.
    bool explainAsSkill = true;

    /// The touch area, in the parent's coordinates.
    Rect getRect() const;

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

private:
};
