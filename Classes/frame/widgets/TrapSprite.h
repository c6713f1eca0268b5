#pragma once

#include <string>

#include "engine/draw/Sprite.h"

/// A picture that tells a tap from the beginning of a scroll. Who registers it for touches decides what a tap does.
class TrapSprite : public Sprite {
public:
    static TrapSprite* create(std::string path = "");

    std::string picturePath;  ///< for its owner; it shows nothing by itself
    Rect touchArea;           ///< on the stage; touches must begin inside, unless it is empty
    /// The finger has strayed too far for a tap.
    bool moved = false;

    /// In the parent's coordinates, at its natural size.
    Rect getRect() const;

    void onExit() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
};
