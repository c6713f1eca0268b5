#pragma once

#include "frame/screens/BasicPopLayer.h"

/// Tells that a training has failed, and which fragments are left of the material. It slides in from above; a touch
/// closes it.
class LevelFail : public BasicPopLayer {
public:
    LevelFail(int queenFragments, int powerFragments);

    void onEnter() override;
    void onTouchEnded(Touch*) override;

private:
    void addFragments();
    void waitOk();

    int queenFragments;
    int powerFragments;
    bool waiting = true;
};
