/*
 * Builds the details page of one elf as it enters the stage. Level and the three values are those
 * handed to the constructor, while name and description are looked up in the catalogue by elvesId.
 * Touches are registered on entering and given up on leaving.
 */
#include "training/ElvesShow.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "shop/EquipmentFacts.h"

ElvesShow::ElvesShow(std::string elvesId, int hp, int atk, int sp, int level, int touchPriority)
    : elvesId(std::move(elvesId)),
      infoHp(hp),
      infoAtk(atk),
      infoSp(sp),
      infoLevel(level),
      touchPriority(touchPriority) {
    coversStage = true;
    // The creator keeps no reference of its own after this, so the layer has to be added to a
    // parent soon to stay alive.
    autorelease();
}

void ElvesShow::onEnter() {
    Layer::onEnter();
    registerTouch(touchPriority, true);
    if (Sprite* background = addImageSprite(this, "equipment/bg.png", {0, 0}, 0, false)) background->setOpacity(230);
    addImageSprite(this, "common/itemfront.png", {-78, 132}, 0, false);
    addImageSprite(this, "elves/" + elvesId + "/face.png", {-78, 132}, 0, false);
    const FieldMap& elf = findRow(baseInfo.elvesCatalog, elvesId);
    addThreeStrokeLabels(this, elf.text("name"), "Lv", intToString(infoLevel), {-78, 24}, Color::White,
                         BaseInfo::colorYellow, Color::White, 36);
    addImageSprite(this, "equipment/line.png", {0, -6}, 0, false);
    StrokeLabel* description = createAlignedStrokeLabel(elf.text("description"), Color::White, 24, {310, 204},
                                                        Align::Left, VerticalAlign::Top);
    description->setPosition(12, -120);
    addChild(description);
    // addBonuses takes a row of fields, so the plain numbers are put into one under the keys it is
    // to show.
    const FieldMap values{
        {"hp_up", intToString(infoHp)}, {"atk_up", intToString(infoAtk)}, {"sp_up", intToString(infoSp)}};
    addBonuses(this, values, {30, 190}, 55, 35, 32);
}

void ElvesShow::onExit() {
    unregisterTouch();
    Layer::onExit();
}
