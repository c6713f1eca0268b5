// The item that was tapped, on the left of the store.

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "shop/EquipmentFacts.h"
#include "shop/Store.h"

static constexpr int EventVoucher = 704;

// Takes a catalogue id, not a key of userEquipments, and replaces the whole panel. An empty id
// just clears it, which reviewShow uses when an item is used up.
void Store::equipInfoShow(const std::string& equipmentId) {
    if (infoPanel) infoPanel->removeFromParent();
    // Reset at once, because the return below would otherwise leave a pointer to a removed panel
    // for the next call.
    infoPanel = nullptr;
    if (equipmentId.empty()) return;
    infoPanel = Layer::create();
    addChild(infoPanel, 1);

    const FieldMap& item = findRow(baseInfo.equipmentCatalog, equipmentId);
    const int id = stringToInt(equipmentId);
    // An item of another type leaves the new panel empty.
    switch (item.number("equipment_type")) {
        case ItemType::Voucher:
            // A voucher's count comes from the session record by its id. Only 704 has its own text
            // on where to get it.
            return addStockInfo(infoPanel, item, getVoucherCount(id), id == EventVoucher ? "get04" : "get0");
        case ItemType::Gear:
            return addEquipmentInfo(infoPanel, item);
        case ItemType::ElfFruit:
            // The count hangs on selectedKey rather than on the id passed in, so callers must set
            // that first, as selectItem does.
            return addStockInfo(infoPanel, item, findRow(baseInfo.userEquipments, selectedKey).text("nCount"), "get2");
    }
}

void Store::addEquipmentInfo(Node* panel, const FieldMap& item) {
    addEquipmentPage(panel, item, {-314, -40}, 45);
    addStrokeLabelAt(panel, item.text("equipment_name"), Color::White, 32, {-457, -30}, 0);
    StrokeLabel* description = createAlignedStrokeLabel(item.text("description"), Color::White, 22, {310, 124},
                                                        Align::Left, VerticalAlign::Top);
    description->setPosition(-314, -189);
    panel->addChild(description);
}

// count is ready to show, while source is a key that is looked up in storeTexts.
void Store::addStockInfo(Node* panel, const FieldMap& item, const std::string& count, const char* source) {
    addItemPicture(panel, item, {-392, 92});
    addStrokeLabelAt(panel, item.text("equipment_name"), Color::White, 26, {-288, 120}, 0);
    addDictCaptionRow(panel, storeTexts, "num", count, {-288, 60}, baseInfo.colorYellow, Color::White);
    addImageSprite(panel, "equipment/line.png", {-314, -13}, 0, false);
    addDictCaptionRow(panel, storeTexts, "get", storeTexts->getText(source), {-468, -45}, baseInfo.colorYellow,
                      Color::White);
    addStrokeLabelAt(panel, storeTexts->getText("effects"), {255, 255, 0}, 24, {-468, -95}, 0);
    addAlignedStrokeLabelAt(panel, item.text("description"), Color::White, 22, {-468, -190}, {310, 124}, Align::Left,
                            VerticalAlign::Top, 0);
}
