#pragma once

#include "engine/draw/Sprite.h"

/// A picture that tells a tap from the beginning of a scroll. It takes touches only with a priority below 0, and leaves
/// them to those after it unless it lies in a battle or a pop-up, below -172.
class TapSprite : public Sprite {
public:
    int touchPriority = 0;
    Rect touchRect;  ///< on the stage; touches must begin inside, unless it is empty

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

protected:
    virtual void tapped() = 0;
    /// Puts the pop-up with the details over the running scene.
    static void showDetails(Node* popUp, int tag);

private:
    bool isHit(const Touch* touch) const { return Rect(Point(), getSize()).contains(toLocal(touch)); }

    bool moved = false;
};
