#pragma once

#include "frame/widgets/TrapSprite.h"

/// A picture that can be tapped, also in lists. It takes touches only with a priority below 0, and leaves them to those
/// after it unless it lies in a battle or a pop-up, below -172.
class TapSprite : public TrapSprite {
public:
    int touchPriority = 0;

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

protected:
    virtual void tapped() = 0;
    /// Puts the pop-up with the details over the running scene.
    static void showDetails(Node* popUp, int tag);

private:
    bool isHit(const Touch* touch) const { return Rect(Point(), getSize()).contains(toLocal(touch)); }
};
