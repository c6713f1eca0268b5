/*
 * Draws the facts of an item from its catalogue row: picture, stars and bonuses. Each piece can be
 * placed on its own, and addEquipmentPage arranges them all round one middle point.
 */
#include "shop/EquipmentFacts.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/session/BaseInfo.h"

// The column holds the picture's path without its ending, which is added here.
void addItemPicture(Node* parent, const FieldMap& item, Point point) {
    if (Sprite* frame = addImageSprite(parent, "common/itemfront.png", point, 0, false)) frame->setScale(1.2f);
    addImageSprite(parent, item.text("equipment_pic") + ".png", point, 0, false);
}

// One star for each level, going right from `first`; at level 0 there is none.
void addItemStars(Node* parent, const FieldMap& item, Point first, float distance, float scale) {
    for (int i = 0; i < item.number("equipment_level"); ++i) {
        const Point place = first + Point(distance * float(i), 0);
        if (Sprite* star = addImageSprite(parent, "cards/area/4/star.png", place, 5, false)) star->setScale(scale);
    }
}

void addBonuses(Node* parent, const FieldMap& item, Point icon, float distance, float gap, int textSize,
                float iconScale) {
    constexpr const char* bonuses[][2] = {
        {"common/hp.png", "hp_up"}, {"common/at.png", "atk_up"}, {"common/sp.png", "sp_up"}};
    for (const auto& [picture, column] : bonuses) {
        if (Sprite* sprite = addImageSprite(parent, picture, icon, 1, false)) sprite->setScale(iconScale);
        addStrokeLabelAt(parent, item.text(column), Color::White, textSize, icon + Point(gap, 0), 0);
        // The point is a copy, so moving it down for the next row does not touch the caller's.
        // From y 190 and a distance of 55 the rows stand at 190, 135 and 80.
        icon.y -= distance;
    }
}

void addEquipmentPage(Node* parent, const FieldMap& item, Point middle, float bonusX) {
    addItemPicture(parent, item, middle + Point(-78, 132));
    addCenteredStrokeLabel(parent, getDictText(baseInfo.textDict, "Star"), baseInfo.colorYellow, 32,
                           middle + Point(-110, -36));
    addItemStars(parent, item, middle + Point(-46, -36), 40);
    addImageSprite(parent, "equipment/line.png", middle + Point(0, -72), 0, false);
    addBonuses(parent, item, middle + Point(bonusX, 190), 55, 35, 32);
}
