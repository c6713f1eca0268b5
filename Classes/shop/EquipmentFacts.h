#pragma once

#include "frame/helpers/LabelHelpers.h"
#include "frame/session/FieldMap.h"

/// "equipment_type" in the catalogue, "nType" among the player's items.
struct ItemType {
    enum { Voucher = 0, Gear = 1, ElfFruit = 2 };
};

// What there is to show of an item, a row of `baseInfo.equipmentCatalog`.

/// Its picture in a frame.
void addItemPicture(Node* parent, const FieldMap& item, Point point);
void addItemStars(Node* parent, const FieldMap& item, Point first, float distance, float scale = 1);
/// Health, attack and speed one below the other, the icons at the point and the values `gap` to their right.
void addBonuses(Node* parent, const FieldMap& item, Point icon, float distance, float gap, int textSize,
                float iconScale = 1);
/// All that a page about equipment has, but for the name and the description.
void addEquipmentPage(Node* parent, const FieldMap& item, Point middle, float bonusX);
