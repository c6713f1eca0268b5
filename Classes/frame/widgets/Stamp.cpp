/*
 * Adds the picture to the parent at double size and shrinks it within 0.18 seconds, dipping to 0.8
 * before it settles; without a sprite nothing happens.
 */
#include "frame/widgets/Stamp.h"

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"

void dropStamp(Node* parent, const std::string& picture, Point point, float scale) {
    Sprite* stamp = addImageSprite(parent, picture, point, 200, false);
    if (!stamp) return;
    stamp->setRotation(-30);
    stamp->setScale(2);
    stamp->runAction(
        Action::sequence({Action::scaleTo(0.1f, 0.8f), Action::scaleTo(0.04f, 0.85f), Action::scaleTo(0.04f, scale)}));
}
