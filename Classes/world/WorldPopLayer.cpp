/*
 * Pop-ups that hold the map's control switch it off as they enter and on again as they leave,
 * unless another such pop-up or a battle is open on the map by then. Who holds it is settled at
 * construction and given up early only when a pop-up closes for a battle. The rest are parts for
 * the pop-ups to build with: texts, tabs, the sheet, and a check of the fight service's result.
 */
#include "world/WorldPopLayer.h"

#include <algorithm>

#include "battle/Fight.h"
#include "battle/FightService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"
#include "world/WorldLayer.h"

WorldPopLayer::WorldPopLayer(int touchPriority, Over over) : holdsControl(over == Over::Map) {
    this->touchPriority = touchPriority;
}

void WorldPopLayer::onEnter() {
    enterPopup();
    if (holdsControl && getMap()) getMap()->setBControl(false);
}

void WorldPopLayer::onExit() {
    BasicPopLayer::onExit();
    if (holdsControl && getMap() && !hasSuccessor()) getMap()->setBControl(true);
}

/// While this one closed, the player may have opened the next, or a battle.
bool WorldPopLayer::hasSuccessor() const {
    // The map is not tested for null here, so onExit() asks getMap() first. A pop-up opened over
    // another does not count, as it would never give the control back.
    return std::ranges::any_of(getMap()->getChildren(), [this](const Ref<Node>& child) {
        const auto* next = dynamic_cast<const WorldPopLayer*>(child.get());
        const auto* fight = dynamic_cast<const Fight*>(child.get());
        return next ? next != this && next->holdsControl && !next->closed : fight && !fight->closed;
    });
}

WorldLayer* WorldPopLayer::getMap() const {
    return dynamic_cast<WorldLayer*>(getParent());
}

void WorldPopLayer::leaveForBattle() {
    // Cleared before closing, so that onExit() leaves the map's control off even if the battle is
    // not among its children yet.
    holdsControl = false;
    exitAction(this);
}

bool WorldPopLayer::hasAnswer() {
    if (FightService::errorCode != 0) ErrorManage::showErrorMsg(FightService::errorCode);
    return FightService::errorCode == 0;
}

// Parts

std::string WorldPopLayer::getText(const std::string& key) {
    return getPlistText("plist/world.plist", key);
}

std::string WorldPopLayer::getZoneName(int zone) {
    return getText("EZone" + intToString(zone));
}

void WorldPopLayer::holdItem(CustomMenu* menu, Node* tab) {
    // Null until a first tab is held. The cast below is unchecked, so the tab must be a menu item.
    if (menu->heldItem) menu->heldItem->unselect();
    menu->heldItem = static_cast<MenuItem*>(tab);
    menu->heldItem->select();
}

CustomMenuItem* WorldPopLayer::createDarkeningItem(const std::string& base, Method<Node*> selector, Point position) {
    CustomMenuItem* item = createPngPressItem(this, base, selector, position);
    item->getSelectedPicture()->setColor({125, 125, 125});
    return item;
}

Sprite* WorldPopLayer::addSheet(Point point, const std::string& title) {
    Sprite* sheet = Sprite::create("shop/spbg.png");
    sheet->setPosition(point);
    addChild(sheet);
    if (!title.empty()) addImageSprite(sheet, title, {205, 472}, 0, false);
    return sheet;
}

void WorldPopLayer::addCorners(Sprite* sheet) {
    const Point middle{sheet->getSize().width / 2, sheet->getSize().height / 2};
    addImageSprite(sheet, "rank/angle.png", middle + Point(394, -256), 30, false);
    if (Sprite* left = addImageSprite(sheet, "rank/angle.png", middle + Point(-422, -256), 30, false))
        left->setFlippedX(true);
}
