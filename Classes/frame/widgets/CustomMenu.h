#pragma once

#include "engine/ui/Menu.h"

/// The menu of nearly every screen and pop-up. It has a touch priority of its own, and can be limited to a window, so
/// that rows scrolled out of sight cannot be pressed.
class CustomMenu : public Menu {
public:
    static CustomMenu* create(int touchPriority = DefaultPriority, Rect clipRect = {});
    /// With `swallows` false a list under the menu sees its touches too.
    static CustomMenu* create(bool swallows, int touchPriority);

    /// On the stage; without width or height there is none.
    Rect clipRect;
    /// Stays shown as pressed until another item is.
    Ref<MenuItem> heldItem;

    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

private:
    CustomMenu() = default;
};
