#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

/// The button that explains what it stands on. Added at the screen's origin, it stays only for players who want
/// it (`baseInfo.showHelpButton`) and whose account has the tutorial behind it.
class GameHelp : public BaseLayer {
public:
    /// Its heights at the left edge: the lower one is for screens with a button of their own at the upper.
    static constexpr float Upper = 125;
    static constexpr float Lower = -20;

    /// The page is named after its picture.
    GameHelp(int touchPriority, const char* page, float y = Upper) : touchPriority(touchPriority), page(page), y(y) {}

    void onEnter() override;

private:
    void baseCallback();

    int touchPriority;
    const char* page;
    float y;
};

/// A help picture over the whole screen. The game stands still until the player touches it.
class Helpdoc : public BasicPopLayer {
public:
    explicit Helpdoc(std::string picturePath);

    void onEnter() override;
    void onExit() override;
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    void standStill();

    std::string picturePath;
};
