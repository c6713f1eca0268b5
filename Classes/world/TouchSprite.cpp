/*
 * Makes a sprite from a picture file and accepts a touch that falls inside the picture's box,
 * measured around its middle.
 */
#include "world/TouchSprite.h"

#include "engine/stage/Touch.h"

TouchSprite* TouchSprite::create(const std::string& file) {
    auto* sprite = make<TouchSprite>();
    sprite->setPicture(file);
    return sprite;
}

Rect TouchSprite::rect() const {
    return {{-getSize().width / 2, -getSize().height / 2}, getSize()};
}

bool TouchSprite::containsTouchLocation(const Touch* touch) const {
    return rect().contains(toLocalFromAnchor(touch->getLocation()));
}
