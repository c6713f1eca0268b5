#include "frame/widgets/CustomMenu.h"

#include <cmath>

#include "engine/stage/Touch.h"

namespace {

constexpr float LongestPress = 20;

}  // namespace

CustomMenu* CustomMenu::create(bool dragCheckX, bool dragCheckY) {
    return create(Rect(), dragCheckX, dragCheckY);
}

CustomMenu* CustomMenu::create(Rect clipRect, bool dragCheckX, bool dragCheckY) {
    return create(DefaultPriority, clipRect, dragCheckX, dragCheckY);
}

CustomMenu* CustomMenu::create(bool swallows, int touchPriority) {
    CustomMenu* menu = create(touchPriority, false, false);
    menu->swallows = swallows;
    return menu;
}

CustomMenu* CustomMenu::create(int touchPriority, bool dragCheckX, bool dragCheckY) {
    return create(touchPriority, Rect(), dragCheckX, dragCheckY);
}

CustomMenu* CustomMenu::create(int touchPriority, Rect clipRect, bool dragCheckX, bool dragCheckY) {
    auto* menu = new CustomMenu;
    menu->autorelease();
    menu->init({});
    menu->setTouchPriority(touchPriority);
    menu->clipRect = clipRect;
    menu->dragCheckX = dragCheckX;
    menu->dragCheckY = dragCheckY;
    return menu;
}

bool CustomMenu::onTouchBegan(Touch* touch) {
    if (clipRect.width != 0 && clipRect.height != 0 && !clipRect.contains(touch->getLocation())) return false;
    if (!Menu::onTouchBegan(touch)) return false;
    touchStart = touch->getLocation();
    if (heldItem && heldItem != getSelectedItem()) {
        heldItem->unselect();
        heldItem = nullptr;
    }
    return true;
}

void CustomMenu::onTouchEnded(Touch* touch) {
    Point moved = touch->getLocation() - touchStart;
    float distance = dragCheckX ? moved.x : dragCheckY ? moved.y : 0;
    if (std::abs(distance) > LongestPress)
        onTouchCancelled(touch);
    else
        Menu::onTouchEnded(touch);
    if (heldItem) heldItem->select();
}

void CustomMenu::onTouchCancelled(Touch* touch) {
    Menu::onTouchCancelled(touch);
    if (heldItem) heldItem->select();
}
