#pragma once

#include "events/RewardStrip.h"
#include "frame/screens/BasicPopLayer.h"

/// Shows what the player has just received; a touch closes it.
class RewardShow : public BasicPopLayer {
public:
    explicit RewardShow(RewardMap rewards, int touchPriority = PagePriority);

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

private:
    void addContent();

    RewardMap rewards;
};
