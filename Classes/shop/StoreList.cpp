// Which items the store lists, and how they look there.

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "shop/EquipmentFacts.h"
#include "shop/Store.h"

namespace {

// The width is exactly two cells of 233, so it has to change along with Columns and CellSize.
constexpr Size ListSize{466, 458};
constexpr Rect ListRect{456, 30, 496, 496};
constexpr Size CellSize{233, 210};
constexpr int Columns = 2;
constexpr float NameRoom = 180;

// Ids run on from here in the order of VoucherKeys, 701 for the first key and 706 for the last, so
// that table must keep its order.
constexpr int FirstVoucher = 701;
/// In the session record, where the player's vouchers are counted.
constexpr const char* VoucherKeys[] = {"recruit_card_normal",  "recruit_card_knight", "recruit_card_king",
                                       "recruit_card_special", "recruit_card_queen",  "recruit_card_power"};
constexpr int EquipmentClasses = 4;

}  // namespace

void Store::createScrollView() {
    scrollView = BarScrollView::create(ListSize);
    scrollView->setDirection(BarScrollViewDirection::Vertical);
    scrollView->setTouchPriority(touchPriority - 1);
    scrollView->setPosition(-103, -272);
    addChild(scrollView, 100);
}

void Store::showGoods(STORE_ENUM_ tab) {
    currentTab = tab;
    // A copy of the whole stock, whatever the tab, for updateGold to compare with later.
    knownItems = getItems();
    itemList.clear();
    setCurEquipmentItem(tab);
    // Clearing the map made the old iterator invalid. From here on itemList must stay unchanged
    // until createRow has reached its end.
    rowCursor = itemList.begin();

    // Rounds up to full rows: five items give (5 + 2 - 1) / 2 = 3 rows and a height of 630.
    const float height = CellSize.height * float((itemList.size() + Columns - 1) / Columns);
    // Heights grow upwards, so the first row is centred half a cell below the top: 525 of 630,
    // then 315 and 105.
    rowY = height - CellSize.height / 2;
    contentLayer = Layer::create();
    contentLayer->setSize({ListSize.width, height});
    rowMenu = CustomMenu::create(touchPriority, ListRect);
    rowMenu->setPosition(0, 0);
    contentLayer->addChild(rowMenu, 2);
    scrollView->setContainer(contentLayer);
    scrollView->setContentOffset({0, scrollView->minContainerOffset().y}, false);
    // The layer is still empty here; createRow adds one row at each call.
    schedule(&Store::createRow, 0.01f);
}

/// An equipment's class is what is left of its id beyond the hundreds; the higher the id, the better it is.
void Store::setCurEquipmentItem(STORE_ENUM_ tab) {
    if (tab == AllItems || tab == Vouchers) setExchangeItem(itemList);
    // Points into baseInfo.userEquipments, which does not change during the loop, so no row is
    // copied before the best is known.
    std::map<int, const std::pair<const std::string, FieldMap>*> best;
    for (const auto& item : baseInfo.userEquipments) {
        const FieldMap& row = item.second;
        if (row.number("nCount") == 0) continue;
        if (row.number("nType") == ItemType::ElfFruit && (tab == AllItems || tab == Fruit)) itemList.insert(item);
        const int id = row.number("strEId");
        // Ids 103 and 203 both give kind 3, and 203 wins below. An id such as 205 gives 5 and is
        // left out.
        const int kind = id % 100;
        if (row.number("nType") != ItemType::Gear || kind < 1 || kind > EquipmentClasses) continue;
        // The first piece of a kind finds a null pointer here, which the next line replaces.
        auto& kept = best[kind];
        if (!kept || kept->second.number("strEId") < id) kept = &item;
    }
    if (tab == AllItems || tab == Equipment)
        for (const auto& [kind, item] : best) itemList.insert(*item);
}

void Store::setExchangeItem(std::map<std::string, FieldMap>& items) {
    for (int id = FirstVoucher; id < FirstVoucher + int(std::size(VoucherKeys)); ++id) {
        const std::string key = intToString(id);
        // Built like a row of userEquipments, so list and buttons need no special case. Key and
        // strEId are the same for a voucher, which lets reviewShow turn the key into an id.
        items[key] = {{"strEId", key}, {"nType", intToString(ItemType::Voucher)}, {"nCount", getVoucherCount(id)}};
    }
}

std::map<std::string, FieldMap> Store::getItems() {
    // A copy, so the vouchers added next do not end up in the session's own equipment.
    std::map<std::string, FieldMap> items = baseInfo.userEquipments;
    setExchangeItem(items);
    return items;
}

std::string Store::getVoucherCount(int equipmentId) {
    const int index = equipmentId - FirstVoucher;
    return index < 0 || index >= int(std::size(VoucherKeys)) ? "" : baseInfo.gameUserInfo.text(VoucherKeys[index]);
}

void Store::createRow() {
    for (int column = 0; column < Columns; ++column) {
        // An odd count ends in the middle of its last row. With an even count one more call finds
        // nothing left and only stops the schedule.
        if (rowCursor == itemList.end()) return unschedule(&Store::createRow);
        addCell(rowCursor->first, rowCursor->second, {CellSize.width * (float(column) + 0.5f), rowY});
        ++rowCursor;
    }
    rowY -= CellSize.height;
}

void Store::addCell(const std::string& key, const FieldMap& item, Point point) {
    // The catalogue goes by strEId; key names the player's own row and serves only for selection.
    const FieldMap& look = findRow(baseInfo.equipmentCatalog, item.text("strEId"));
    if (Sprite* back = addImageSprite(contentLayer, "common/itemback.png", point, 0, false)) {
        back->setScale(0.93f, 1.1f);
        if (item.number("state") == 1) back->setColor({255, 255, 0});
    }
    if (Sprite* frame = addImageSprite(contentLayer, "common/itemfront.png", point + Point(0, 24), 0, false))
        frame->setScale(1.2f);
    const std::string& name = look.text("equipment_name");
    shrinkToWidth(addCenteredStrokeLabel(contentLayer, name, Color::White, 24, point + Point(0, -62)), NameRoom);

    CustomMenuItem* button = createMenuItem(this, look.text("equipment_pic") + ".png", &Store::selectItem);
    button->setPosition(point + Point(0, 23));
    // selectItem reads the key back from here.
    button->itemId = key;
    rowMenu->addChild(button, 0, ItemCell);
    // Puts the mark back when reviewShow has rebuilt the list, as the old cell went with the old
    // layer.
    if (isMarked && key == selectedKey) markCell(button);
    // Gear shows no count, being listed as the single best piece of its class.
    if (item.number("nType") == ItemType::Gear) return;
    StrokeLabel* count = createStrokeLabel(item.text("nCount"), Color::White, 24, 2);
    count->setAnchor({1, 0});
    count->setPosition(button->getSize().width - 10, 5);
    button->addChild(count, 10);
}
