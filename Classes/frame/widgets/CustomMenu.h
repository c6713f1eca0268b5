#pragma once

#include "engine/ui/Menu.h"

/// The menu of nearly every screen and pop-up. It has a touch priority of its own, can be limited to a window, so that
/// rows scrolled out of sight cannot be pressed, and can tell a drag from a press: a finger that moved more than 20
/// points along a checked axis presses nothing.
class CustomMenu : public Menu {
public:
    static CustomMenu* create(bool dragCheckX, bool dragCheckY);
    static CustomMenu* create(Rect clipRect, bool dragCheckX, bool dragCheckY);
    /// With `swallows` false a list under the menu sees its touches too.
    static CustomMenu* create(bool swallows, int touchPriority);
    static CustomMenu* create(int touchPriority, bool dragCheckX, bool dragCheckY);
    static CustomMenu* create(int touchPriority, Rect clipRect, bool dragCheckX, bool dragCheckY);

    /// On the stage; without width or height there is none.
    Rect clipRect;
    bool dragCheckX = false;
    bool dragCheckY = false;
    /// Stays shown as pressed until a touch begins on another item.
    Ref<MenuItem> heldItem;

    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

private:
    CustomMenu() = default;

    Point touchStart;
};
