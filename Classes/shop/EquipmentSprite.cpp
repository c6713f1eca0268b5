/*
 * Builds an icon in two steps: `create` stores the id, and the catalogue row and the pictures
 * follow on entering. Fields such as `showDetail` can be set in between.
 */
#include "shop/EquipmentSprite.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/session/BaseInfo.h"
#include "shop/EquipmentShow.h"

EquipmentSprite* EquipmentSprite::create(const std::string& equipmentId, int touchPriority, bool) {
    auto* icon = make<EquipmentSprite>();
    icon->equipmentId = equipmentId;
    icon->touchPriority = touchPriority;
    return icon;
}

void EquipmentSprite::onEnter() {
    TapSprite::onEnter();
    // Without an id the icon gets no picture and `equipmentInfo` is left alone.
    if (equipmentId.empty()) return;
    equipmentInfo = findRow(baseInfo.equipmentCatalog, equipmentId);
    setPicture("common/itemfront.png");
    if (Sprite* picture = addImageSprite(this, equipmentInfo.text("equipment_pic") + ".png", {68, 58}, 0, false))
        picture->setScale(5 / 6.f);
}

void EquipmentSprite::tapped() {
    if (showDetail) showDetails(new EquipmentShow(equipmentId), EquipmentShow::Tag);
}
