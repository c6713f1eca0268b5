#pragma once

#include "cards/CardSelectOwner.h"
#include "frame/screens/BaseLayer.h"

/// Where the player chooses the card to train. The training itself opens over the card picker.
class TrainLayer : public BaseLayer, public CardSelectOwner {
public:
    void onEnter() override;
    void onEntered() override;
    void onExit() override;
    /// Nothing lies under the screen.
    bool onTouchBegan(Touch*) override { return true; }

private:
    void guide();
    void markCardToTrain();
    void menuCallBack();

    /// On a card, which outlives the screen.
    Ref<Node> hint;
};
