#pragma once

#include "frame/helpers/RewardKinds.h"
#include "frame/screens/BasicPopLayer.h"

/// Shows what a chest on the world map held. A touch closes it, but not during its first half second: the finger that
/// was hunting demons must not tap the prize away unseen.
class ChestShow : public BasicPopLayer {
public:
    explicit ChestShow(RewardMap rewards, int touchPriority = PagePriority);

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

private:
    void chestshow();
    void waitTouch() { closable = true; }

    RewardMap rewards;
    bool closable = false;
};
