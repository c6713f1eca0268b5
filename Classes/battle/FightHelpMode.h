#pragma once

#include "frame/screens/BasicPopLayer.h"

/// Explains something that has just happened in a battle, which all but stands still meanwhile. A touch anywhere closes
/// it; the one about the big skills lets that touch fire one as well.
///
/// 1 to 3 introduce the first battle, 4 is the first big skill, 5 and 6 the first skills of the front and the back row,
/// 7 the first clothes that tear.
class FightHelpMode : public BasicPopLayer {
public:
    /// The point, on the battle layer, is what modes 2, 3, 5 and 6 are about.
    FightHelpMode(int mode, Point point);

    void onEnter() override;
    void onExit() override;
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    void holdTime();
    void letTimeGo();
    void addLine(const std::string& key, float y, int size, Color color);
    void addFrame(float pulse);

    int mode;
    Point point;
};
