/*
 * Draws one row of the equipment catalogue as a layer over the stage. The constructor merely keeps
 * the id; the row is looked up and drawn when the layer enters. Touch is registered on entering
 * and given back on leaving, so these two steps have to stay paired.
 */
#include "shop/EquipmentShow.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/session/BaseInfo.h"
#include "shop/EquipmentFacts.h"

EquipmentShow::EquipmentShow(std::string equipmentId, int touchPriority)
    : equipmentId(std::move(equipmentId)), touchPriority(touchPriority) {
    coversStage = true;
    autorelease();
}

void EquipmentShow::onEnter() {
    Layer::onEnter();
    registerTouch(touchPriority, true);
    if (Sprite* background = addImageSprite(this, "equipment/bg.png", {0, 0}, 0, false)) background->setOpacity(230);

    const FieldMap& item = findRow(baseInfo.equipmentCatalog, equipmentId);
    addEquipmentPage(this, item, {0, 0}, 30);
    // A long name is made smaller to stay within 200.
    shrinkToWidth(addCenteredStrokeLabel(this, item.text("equipment_name"), Color::White, 32, {-78, 10}), 200);
    StrokeLabel* description = createAlignedStrokeLabel(item.text("description"), Color::White, 24, {310, 124},
                                                        Align::Left, VerticalAlign::Top);
    description->setPosition(0, -154);
    addChild(description);
}

void EquipmentShow::onExit() {
    unregisterTouch();
    Layer::onExit();
}
