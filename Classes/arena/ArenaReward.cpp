/*
 * Sells equipment in a grid whose cells index `offers`, so the piece above a cell is four places
 * earlier. `owned` is what the cells show, while `bIsHaveEquipment` reads the session's data; the
 * difference tells which purchases are new. A press on a price goes through `menuCallback` and a
 * confirmation to `callMeBack` and the service. The answer's callback merely reports; the cells
 * change when the booked notice calls `showPurchases`, which renews the rows concerned.
 */
#include "arena/ArenaReward.h"

#include <algorithm>

#include "arena/ArenaRows.h"
#include "engine/base/Notices.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "shop/EquipmentFacts.h"
#include "shop/EquipmentService.h"
#include "shop/EquipmentSprite.h"

namespace {

constexpr int Columns = 4;
constexpr Size CellSize(243, 235);
constexpr Rect Window(86, 40, 1000, 472);
constexpr Color NotOwnedColor{96, 96, 96};

/// The ids of a ladder's pieces are so far apart; those of the lowest tier are always for sale.
constexpr int TierStep = 100;
// A piece with a higher id opens none by its id: 205 opens 305, but 405 does not open 505.
constexpr int LastOpeningId = 399;

const FieldMap& findItem(const std::string& equipmentId) {
    return findRow(baseInfo.equipmentCatalog, equipmentId);
}

const std::string& getPoints() {
    return baseInfo.gameUserInfo.text("arena_usable_point");
}

}  // namespace

bool ArenaReward::bIsHaveEquipment(const std::string& equipmentId) {
    return std::ranges::any_of(baseInfo.userEquipments,
                               [&](const auto& item) { return item.second.text("strEId") == equipmentId; });
}

void ArenaReward::onEnter() {
    // `enterPage` takes the title's left end, so half its width is taken off to centre it at -478.
    const float titleWidth = textures::getSize("store/exchange.png").width;
    enterPage("equipment/bg.jpg", "store/exchange.png", {-478 - titleWidth / 2, 265});
    if (Sprite* icon = addImageSprite(this, "common/007.png", {-10, 257}, 1, false)) icon->setScale(0.9f);
    pointsLabel = addStrokeLabelAt(this, getPoints(), Color::White, 24, {20, 257}, 1);
    getEquipments();
    // Observed last, since `showPurchases` needs the label, the offers and the list.
    notices::observe(this, &ArenaReward::showPurchases, ServiceBase::BookedNotice);
}

void ArenaReward::onExit() {
    ArenaPage::onExit();
    notices::stopObserving(this, ServiceBase::BookedNotice);
}

/// What the catalogue does not know has no price, and is left out.
void ArenaReward::getEquipments() {
    for (const FieldMap& offer : baseInfo.equipmentList)
        if (!findItem(offer.text("id")).empty()) offers.push_back(offer.text("id"));
    // Filled before the list is shown, because its rows look here to choose colour, price and
    // button.
    for (const std::string& offer : offers)
        if (bIsHaveEquipment(offer)) owned.insert(offer);
    list = addList(Window);
    // Rounds up: 9 offers make (9 + 3) / 4 = 3 rows, the last with a single cell.
    list->show(CellSize.height, (int(offers.size()) + Columns - 1) / Columns,
               [this](int row) { return createRow(row); });
}

Node* ArenaReward::createRow(int row) {
    Node* cells = Node::create();
    CustomMenu* menu = list->addRowMenu(cells);
    for (int index = row * Columns; index < std::min((row + 1) * Columns, int(offers.size())); ++index) {
        // The middle of the column: index 5 is in column 1, at 1.5 * 243 = 364.5.
        const float x = (float(index % Columns) + 0.5f) * CellSize.width;
        addCell(cells, index, {x, 0});
        addOffer(cells, menu, index, {x, -68});
    }
    return cells;
}

void ArenaReward::addCell(Node* row, int index, Point middle) {
    Sprite* cell = Sprite::create("equipment/selectbg.png");
    cell->setPosition(middle);
    if (!owned.contains(offers[index])) cell->setColor(NotOwnedColor);
    row->addChild(cell);

    EquipmentSprite* icon = EquipmentSprite::create(offers[index], touchPriority - 1, false);
    icon->showDetail = true;
    icon->touchArea = Window;
    icon->setPosition(66, 160);
    icon->setScale(0.8f);
    cell->addChild(icon, 2);

    const FieldMap& item = findItem(offers[index]);
    addBonuses(cell, item, {145, 185}, 42, 25, 24, 0.9f);
    addItemStars(cell, item, {37, 130}, 15, 0.6f);
    shrinkToWidth(addCenteredStrokeLabel(cell, item.text("equipment_name"), Color::White, 24, {66, 94}), 116);
}

/// The price, on a button if it can be bought.
void ArenaReward::addOffer(Node* row, CustomMenu* menu, int index, Point point) {
    if (owned.contains(offers[index])) {
        addCenteredStrokeLabel(row, getArenaText("HaveEquipment"), Color::White, 24, point, 50);
        return;
    }
    const std::string& price = findItem(offers[index]).text("arena_point_price");
    const float width = addStrokeLabelAt(row, price, Color::White, 24, point, 50)->getSize().width;
    if (Sprite* icon = addImageSprite(row, "common/007.png", point - Point(width / 2, 0), 50, false))
        icon->setScale(0.7f);
    // The price stays in sight without a button until the piece is opened.
    if (!isForSale(index)) return;
    CustomMenuItem* button = createPngMenuItem(this, "button/equipment", &ArenaReward::menuCallback, point);
    button->itemId = offers[index];
    menu->addChild(button, 0, BuyTag);
}

bool ArenaReward::isForSale(int index) const {
    const int id = stringToInt(offers[index]);
    // The first test also guards the last one: below four there is no piece above, and the index
    // would be negative. Index 6 looks at offer 2.
    return index < Columns || id <= TierStep || opened.contains(id) || owned.contains(offers[index - Columns]);
}

void ArenaReward::menuCallback(CustomMenuItem* button) {
    // Kept here because `callMeBack` gets no argument from the box.
    pendingId = button->itemId;
    const std::string& price = findItem(pendingId).text("arena_point_price");
    // A price equal to the points can be paid.
    if (stringToInt(price) > stringToInt(getPoints())) return ErrorManage::showMsg(getArenaText("NoArenapoint"));
    auto* box = new CustomConfirmBox(getArenaText("BuyCost") + price + getArenaText("SureBuy"));
    box->m_delegate = this;
    addChild(box, 100);
}

void ArenaReward::getEquipment(const std::string& equipmentId) {
    ask(Asker::Player, &ArenaReward::getEquipmentOK, &EquipmentService::BuyEquipment, equipmentId);
}

void ArenaReward::getEquipmentOK() {
    if (!ErrorManage::reportError(EquipmentService::errorCode)) ErrorManage::showMsg(getArenaText("ChangeOk"));
}

/// Also for a purchase whose answer came too late for its callback.
void ArenaReward::showPurchases() {
    resetStrokeLabelText(pointsLabel, getPoints());
    // `insert` reports true just the first time, so a notice that brings no new piece changes only
    // the points.
    for (const std::string& offer : offers)
        if (bIsHaveEquipment(offer) && owned.insert(offer).second) showPurchase(offer);
}

void ArenaReward::showPurchase(const std::string& equipmentId) {
    const int id = stringToInt(equipmentId);
    // Opened before the loop, because the renewed rows ask `isForSale`.
    if (id <= LastOpeningId) opened.insert(id + TierStep);
    for (int index = 0; index < int(offers.size()); ++index) {
        // Up to three cells change: the piece itself, the one under it and the one 100 ids on. For
        // a piece at index 5 that renews rows 1 and 2, and the row of the third wherever it
        // stands.
        const bool below = index >= Columns && offers[index - Columns] == equipmentId;
        if (offers[index] == equipmentId || below || stringToInt(offers[index]) == id + TierStep)
            list->renew(index / Columns);
    }
}
