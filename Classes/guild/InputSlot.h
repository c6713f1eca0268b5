#pragma once

#include "frame/helpers/ImageHelpers.h"

/// The frame that marks a bare text field as something to write in. Add it before the field.
inline void addInputSlot(Node* parent, Rect box) {
    Sprite* slot = addImageSprite(parent, "common/input.png", {box.x, box.y}, 0, false);
    if (!slot) return;
    slot->setAnchor({0, 0});
    slot->setScale(box.width / slot->getSize().width, box.height / slot->getSize().height);
}
