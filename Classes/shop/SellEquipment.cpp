/*
 * Lets the player choose how many of one stack to sell and sends the sale. `onEnter` creates the
 * frame and its middle first, since the rows are placed by them, and reads the unit price before
 * the gold rows print it. The buttons share `menuCallback`, which goes by their tags; `setCount`
 * keeps the number, its label and the total together. The popup closes on the answer, or when a
 * booking shows another count.
 */
#include "shop/SellEquipment.h"

#include <cstdint>

#include "engine/base/Notices.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "shop/EquipmentService.h"
#include "shop/EquipmentSprite.h"

SellEquipment::SellEquipment(std::string userEquipmentId, std::string equipmentId, std::string ownedCount,
                             std::string itemType, int touchPriority)
    : userEquipmentId(std::move(userEquipmentId)),
      equipmentId(std::move(equipmentId)),
      ownedCount(std::move(ownedCount)),
      itemType(std::move(itemType)) {
    this->touchPriority = touchPriority;
}

void SellEquipment::onEnter() {
    enterPopup();
    texts = Dictionary::fromFile("plist/store.plist");
    popFrame = Sprite::create("store/popframe.png");
    popFrame->setPosition(0, -5);
    addChild(popFrame);
    middle = {popFrame->getSize().width / 2, popFrame->getSize().height / 2};
    addMenuItem();
    init_SE();
    sell_num();
    notices::observe(this, &SellEquipment::closeWhenOutdated, ServiceBase::BookedNotice);
    enterAction(this);
}

void SellEquipment::addMenuItem() {
    CustomMenu* menu = addStageMenu();
    auto press = &SellEquipment::menuCallback;
    menu->addChild(createPngCaptionItem(this, "store/btn2", press, getDictText(baseInfo.textDict, "Sell"), {568, 118}),
                   0, Sell);
    menu->addChild(createPngPressItem(this, "common/close", press, {772, 582}), 0, Close);
    menu->addChild(createPngMenuItem(this, "store/max", press, {702, 274}), 0, Max);
    menu->addChild(createPngMenuItem(this, "store/minus", press, {419, 274}), 0, Minus);
    menu->addChild(createPngMenuItem(this, "store/plus", press, {624, 274}), 0, Plus);
}

void SellEquipment::init_SE() {
    EquipmentSprite* icon = EquipmentSprite::create(equipmentId, -129, false);
    icon->userEquipmentId = userEquipmentId;
    icon->setScale(1.2f);
    icon->setPosition(middle + Point(-97, 173));
    popFrame->addChild(icon);

    const FieldMap& item = findRow(baseInfo.equipmentCatalog, equipmentId);
    // Has to be set before the two `addGold` calls, which print it. The gain starts as the price
    // of one piece, matching the "1" that `sell_num` shows.
    unitPrice = item.number("sell_gold_price");
    addStrokeLabelAt(popFrame, item.text("equipment_name"), {90, 222, 40}, 36, middle + Point(0, 200), 0);
    addDictCaptionRow(popFrame, texts, "num", ownedCount, middle + Point(0, 130), baseInfo.colorYellow, Color::White);
    addGold("price", 40);
    // Of the two labels this one is kept, because `setCount` rewrites it.
    totalLabel = addGold("gain", -120);
}

StrokeLabel* SellEquipment::addGold(const char* caption, float y) {
    addCenteredStrokeLabel(popFrame, texts->getText(caption), Color::White, 24, middle + Point(-160, y));
    float x = -110;
    // The amount starts 6 after the coin, which is centred at -110: a coin 40 wide puts it at -84.
    if (Sprite* coin = addImageSprite(popFrame, "common/002.png", middle + Point(x, y), 0, false))
        x += coin->getSize().width / 2 + 6;
    return addStrokeLabelAt(popFrame, intToString(unitPrice), Color::White, 24, middle + Point(x, y), 0);
}

void SellEquipment::sell_num() {
    countLabel = createStrokeLabel("1", Color::White, 24, 2);
    // Anchored on the right, so more digits grow to the left, away from the owned count.
    countLabel->setAnchor({1, 0.5f});
    countLabel->setPosition(middle + Point(-64, -40));
    popFrame->addChild(countLabel);
    addStrokeLabelAt(popFrame, "/ " + ownedCount, Color::White, 24, middle + Point(-55, -40), 0);
}

void SellEquipment::menuCallback(Node* button) {
    const int owned = stringToInt(ownedCount);
    switch (button->getTag()) {
        case Sell:
            return sell();
        case Close:
            return exitAction(this);
        case Max:
            return setCount(owned);
        case Minus:
            // With `Plus` below, this keeps the count between 1 and what is owned: of 3 pieces,
            // `Minus` does nothing at 1 and `Plus` nothing at 3.
            if (sellCount > 1) setCount(sellCount - 1);
            return;
        case Plus:
            if (sellCount < owned) setCount(sellCount + 1);
            return;
    }
}

void SellEquipment::setCount(int count) {
    sellCount = count;
    resetStrokeLabelText(countLabel, intToString(sellCount));
    // Multiplied in 64 bits: 30000 pieces at 100000 make 3000000000, more than a 32-bit int holds.
    resetStrokeLabelText(totalLabel, std::to_string(int64_t(sellCount) * unitPrice));
}

/// An earlier sale has been heard of at last.
void SellEquipment::closeWhenOutdated() {
    const FieldMap& item = findRow(baseInfo.userEquipments, userEquipmentId);
    // Opened with 5 and now 3 in the stack, it closes; a booking that leaves the count alone
    // changes nothing. While `isPolling()` holds, closing is left to `sellCallback`.
    if (!isPolling() && item.text("nCount") != ownedCount) exitAction(this);
}

void SellEquipment::sell() {
    ask(Asker::Player, &SellEquipment::sellCallback, &EquipmentService::SellEquipment, userEquipmentId, equipmentId,
        sellCount, itemType);
}

void SellEquipment::sellCallback() {
    ErrorManage::reportError(EquipmentService::errorCode);
    // Closes after a failure as well; for another try the popup has to be opened again.
    exitAction(this);
}
