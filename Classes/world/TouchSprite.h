#pragma once

#include <string>

#include "engine/draw/Sprite.h"

/// A picture that claims the touches on it, once its owner has registered it for them.
class TouchSprite : public Sprite {
public:
    static TouchSprite* create(const std::string& file);

    /// Its picture, around its middle.
    Rect rect() const;
    bool containsTouchLocation(const Touch* touch) const;
    bool onTouchBegan(Touch* touch) override { return containsTouchLocation(touch); }
};
