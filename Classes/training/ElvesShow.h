#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

/// The details of an elf: face, name, level, values and description. A touch closes it.
class ElvesShow : public Layer {
public:
    static constexpr int Tag = 168;  ///< on the scene

    ElvesShow(std::string elvesId, int hp, int atk, int sp, int level, int touchPriority = BasicPopLayer::PagePriority);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    std::string elvesId;
    int infoHp;
    int infoAtk;
    int infoSp;
    int infoLevel;
    int touchPriority;
};
