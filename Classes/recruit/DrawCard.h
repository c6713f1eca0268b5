#pragma once

#include "frame/BasicPopLayer.h"
#include "frame/FieldMap.h"

/// Shows a card that the player has just won; a touch closes it. After a battle that ends the battle, too.
class DrawCard : public BasicPopLayer {
public:
    /// The card has "card_id" and "ucard_id". Kind -1 is a card from a battle.
    DrawCard(const FieldMap& card, int count, int kind, int touchPriority);

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

private:
    FieldMap card;
    int drawKind;
};
