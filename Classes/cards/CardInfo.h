#pragma once

#include "frame/BasicPopLayer.h"

class FrontCard;

/// Everything about one card. A tap anywhere closes it.
class CardInfo : public BasicPopLayer {
public:
    /// `groupPosition` is the card's place in its group, -1 for none.
    CardInfo(FrontCard* card, bool flag, int groupPosition);

    bool inBattle = false;
    int groupPosition;

    void onEnter() override;
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    Ref<FrontCard> shownCard;
};
