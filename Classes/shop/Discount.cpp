/*
 * Draws the discount ribbon and its text as two nodes with the same place and rotation, the text
 * one z above. If the ribbon's picture cannot be had, the text appears alone.
 */
#include "shop/Discount.h"

#include "engine/draw/Sprite.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"

static constexpr float TextWidth = 100;

void addDiscount(Node* parent, int percent, Point point, float rotation, int z) {
    if (Sprite* ribbon = addImageSprite(parent, "shop/leftnum.png", point, z, false)) {
        ribbon->setScale(0.9f);
        ribbon->setRotation(rotation);
    }
    // Whole tenths go without a decimal: 90 gives "9" and 100 gives "10".
    std::string tenths = intToString(percent / 10);
    if (percent % 10 != 0) tenths += "." + intToString(percent % 10);
    Label* label = createLabel(tenths + getDictText(baseInfo.textDict, "Discount"), Color::White, 20);
    shrinkToWidth(label, TextWidth);
    label->setPosition(point);
    label->setRotation(rotation);
    parent->addChild(label, z + 1);
}
