#pragma once

#include <string>

#include "engine/stage/Layer.h"

/// What a skill does at its level. The next tap anywhere closes it.
class SkillShow : public Layer {
public:
    static constexpr int Tag = 188;

    SkillShow(int skillId, int skillLevel, bool attackMark, int touchPriority, bool explainAsSkill);

    /// With the numbers worked out; "" for a skill that needs no explanation.
    static std::string getExplanation(int skillId, int skillLevel, bool explainAsSkill);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    int touchPriority;
    bool attackMark;
    int skillId;
    int skillLevel;
    bool explainAsSkill;
};
