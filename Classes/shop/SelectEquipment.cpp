/*
 * Shows the player's gear in a scrolling grid and hands the chosen id to the card group on the
 * parent. Entering filters the owned items into `equipment` and sizes the container for all of
 * them; after that a timer fills in one row at a time. `rowIterator` and `rowY` carry the position
 * from one tick to the next, so the map must not be refilled while the timer runs.
 */
#include "shop/SelectEquipment.h"

#include <algorithm>

#include "cards/CardGroupLayer.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "frame/widgets/CustomMenu.h"
#include "shop/EquipmentFacts.h"
#include "shop/EquipmentSprite.h"

namespace {

// Four cells of 243 take 972 of the 1000 visible.
constexpr Rect VisibleRect{86, 40, 1000, 472};
constexpr Size CellSize{243, 235};
constexpr int Columns = 4;
constexpr float NameWidth = 115;

}  // namespace

SelectEquipment::SelectEquipment(std::string currentUserEquipmentId, int touchPriority)
    : currentUserEquipmentId(std::move(currentUserEquipmentId)) {
    this->touchPriority = touchPriority;
}

void SelectEquipment::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    texts = Dictionary::fromFile("plist/equipment.plist");
    background = Sprite::create("equipment/bg.jpg");
    addChild(background);
    addStrokeLabelAt(this, texts->getText("SelectEquipment"), Color::White, 40, {-284, 257}, 20);

    CustomMenu* menu = CustomMenu::create(touchPriority);
    menu->setPosition(0, 0);
    background->addChild(menu, 2);
    menu->addChild(createPngPressItem(this, "common/return", &SelectEquipment::close, {1088, 592}));
    getEquipments();
    schedule(&SelectEquipment::createRow, 0.01f);
}

void SelectEquipment::getEquipments() {
    // Copied into a map of its own, so a later change of `baseInfo.userEquipments` cannot upset
    // `rowIterator`.
    for (const auto& item : baseInfo.userEquipments)
        if (item.second.number("nType") == ItemType::Gear && item.second.number("nCount") > 0) equipment.insert(item);
    rowIterator = equipment.begin();

    // Rounds up to whole rows: 9 items give (9 + 3) / 4 = 3 rows, a height of 705, and the first
    // row is centred at 705 - 117.5 = 587.5.
    const float height = CellSize.height * float((equipment.size() + Columns - 1) / Columns);
    rowY = height - CellSize.height / 2;
    listContainer = Layer::create();
    listContainer->setSize({CellSize.width * Columns, height});
    listMenu = CustomMenu::create(touchPriority, VisibleRect);
    listMenu->setPosition(0, 0);
    listContainer->addChild(listMenu, 2);

    BarScrollView* view = BarScrollView::create({VisibleRect.width, VisibleRect.height}, listContainer);
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setTouchPriority(touchPriority - 1);
    view->setPosition(VisibleRect.x, VisibleRect.y);
    background->addChild(view, 2);
    view->setContentOffset({0, view->minContainerOffset().y}, false);
}

void SelectEquipment::createRow() {
    for (int column = 0; column < Columns; ++column) {
        // Also ends a row that is partly filled. With 8 items the third call finds the end in its
        // first column, and with none the first call does.
        if (rowIterator == equipment.end()) return unschedule(&SelectEquipment::createRow);
        addCell(rowIterator->first, rowIterator->second, {CellSize.width * (float(column) + 0.5f), rowY});
        ++rowIterator;
    }
    rowY -= CellSize.height;
}

void SelectEquipment::addCell(const std::string& userEquipmentId, const FieldMap& item, Point point) {
    const FieldMap& look = findRow(baseInfo.equipmentCatalog, item.text("strEId"));
    Sprite* cell = Sprite::create("equipment/selectbg.png");
    cell->setPosition(point);
    listContainer->addChild(cell);

    EquipmentSprite* icon = EquipmentSprite::create(item.text("strEId"), -129, false);
    icon->userEquipmentId = userEquipmentId;
    icon->touchArea = VisibleRect;
    icon->showDetail = true;
    icon->setScale(0.8f);
    icon->setPosition(66, 160);
    cell->addChild(icon, 2);
    addBonuses(cell, look, {145, 185}, 42, 25, 24, 0.9f);
    addItemStars(cell, look, {37, 130}, 15, 0.6f);
    // The width is measured before scaling: a text 230 wide is drawn at half size, one of 100
    // keeps its own.
    auto addText = [cell](const std::string& text, Point at) {
        StrokeLabel* label = createStrokeLabel(text, Color::White, 24, 2);
        label->setPosition(at);
        // Long names would run into the values.
        label->setScale(std::min(1.0f, NameWidth / label->getSize().width));
        cell->addChild(label);
    };
    addText(look.text("equipment_name"), {66, 94});

    // What the group carries now is tinted and gets a caption in place of the button, so it cannot
    // be chosen again.
    if (userEquipmentId == currentUserEquipmentId) {
        cell->setColor({255, 255, 0});
        return addText(texts->getText("Select"), {110, 40});
    }
    // The button goes into `listMenu` and not into the cell, so its place is counted from the
    // container: 68 below the middle of the cell.
    CustomMenuItem* button = createPngCaptionItem(this, "button/equipment", &SelectEquipment::select,
                                                  getDictText(baseInfo.textDict, "Select"), point + Point(0, -68));
    button->itemId = userEquipmentId;
    listMenu->addChild(button);
}

void SelectEquipment::select(Node* button) {
    // Must come before the removal, as the parent is needed here. Under any other kind of parent
    // the choice just closes the list.
    if (auto* deck = dynamic_cast<CardGroupLayer*>(getParent()))
        deck->selectEquipment(static_cast<CustomMenuItem*>(button)->itemId);
    removeFromParent();
}
