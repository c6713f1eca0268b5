/*
 * Claims a touch in one corner of the screen and closes the list, provided the list still exists
 * and its getBtouch holds.
 */
#include "frame/widgets/TouchHelper.h"

#include "engine/stage/Touch.h"
#include "frame/widgets/DropDownList.h"

namespace {

constexpr Rect Corner{1056, 0, 80, 80};

}  // namespace

TouchHelper* TouchHelper::create(DropDownList& list) {
    auto* helper = new TouchHelper(list);
    helper->autorelease();
    // Registered here because it never enters a stage that could do so; destroy is the
    // counterpart.
    helper->registerTouch(-129, true);
    return helper;
}

bool TouchHelper::onTouchBegan(Touch* touch) {
    if (!list || !list->getBtouch() || !Corner.contains(touch->getLocation())) return false;
    list->onClose();
    return true;
}
