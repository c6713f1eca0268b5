#pragma once

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/BaseInfo.h"

/// Leads a new player over the other screens, step by step.
class GuideLayer : public BasicPopLayer {
public:
    static constexpr int Tag = 1071;

    explicit GuideLayer(int) {}

    Point buttonPoint;  ///< on the stage, of the button that the player is to press
    /// The player has done what this step asked for.
    void runCurStep(float) { finishEnd(); }

    void onEnter() override {
        BasicPopLayer::onEnter();
        scheduleOnce(&GuideLayer::finishEnd, 2);
    }

private:
    /// There is nothing to explain yet.
    void finishEnd() {
        baseInfo.guideSteps[baseInfo.guideStep] = 1;
        baseInfo.guideStep = 0;
        removeFromParent();
    }
};
