/*
 * Adds two things to the touch handling of Menu: a window outside which touches are refused, and a
 * held item that is selected again when a touch ends or is cancelled.
 */
#include "frame/widgets/CustomMenu.h"

#include "engine/stage/Touch.h"

CustomMenu* CustomMenu::create(int touchPriority, Rect clipRect) {
    auto* menu = new CustomMenu;
    menu->autorelease();
    menu->init({});
    menu->setTouchPriority(touchPriority);
    menu->clipRect = clipRect;
    return menu;
}

CustomMenu* CustomMenu::create(bool swallows, int touchPriority) {
    CustomMenu* menu = create(touchPriority);
    menu->swallows = swallows;
    return menu;
}

bool CustomMenu::onTouchBegan(Touch* touch) {
    if (clipRect.width != 0 && clipRect.height != 0 && !clipRect.contains(touch->getLocation())) return false;
    if (!Menu::onTouchBegan(touch)) return false;
    // Otherwise the held item and the newly pressed one would both look selected.
    if (heldItem && getSelectedItem() && heldItem != getSelectedItem()) heldItem->unselect();
    return true;
}

void CustomMenu::onTouchEnded(Touch* touch) {
    // Whoever has slipped off another item has pressed nothing.
    if (getSelectedItem() && getSelectedItem() != heldItem) heldItem = nullptr;
    Menu::onTouchEnded(touch);
    // Read after Menu has handled the end, so an item that became held meanwhile is selected too.
    if (heldItem) heldItem->select();
}

void CustomMenu::onTouchCancelled(Touch* touch) {
    Menu::onTouchCancelled(touch);
    if (heldItem) heldItem->select();
}
