#pragma once

#include "frame/widgets/BarScrollView.h"

/// An empty sheet over a whole screen that hears every touch and leaves it to the others too. No screen has it so far.
class SceneSelect : public Layer, public BarScrollViewDelegate {
public:
    static SceneSelect* getInstance();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }
};
