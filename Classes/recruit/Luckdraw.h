#pragma once

#include <string>
#include <vector>

#include "events/RewardStrip.h"
#include "frame/screens/BasicPopLayer.h"

/// What a prize of the lucky draw shows: a card, or so much of its first kind.
struct LuckPrize {
    explicit LuckPrize(const RewardMap& prize);
    /// Picture and amount, both drawn smaller on the wheel.
    void addTo(BasicPopLayer* popup, Point point, bool onWheel) const;
    bool isNothing() const { return kind.empty() && cardId.empty(); }

    std::string kind;
    std::string picture;
    std::string cardId;
    int amount = 1;
    /// Of all its kinds.
    RewardMap amounts;
};

/// The prizes that the lucky draw has just given, one or ten; a touch closes it.
class Luckdraw : public BasicPopLayer {
public:
    explicit Luckdraw(int touchPriority = PagePriority) { this->touchPriority = touchPriority; }

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

    std::vector<RewardMap> prizes;

private:
    void addLuckdrawContent();
    void waitTouch() { canClose = true; }

    /// Not by the tap that came too late for the wheel.
    bool canClose = false;
};
