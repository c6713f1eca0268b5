/*
 * Builds a bare pop-up from a shrunken background, the given name as title and a close button that
 * runs the exit action.
 */
#include "frame/screens/UnbuiltPopup.h"

#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"

UnbuiltPopup::UnbuiltPopup(std::string name, int touchPriority) : name(std::move(name)) {
    // The parameter hides the inherited member of the same name, hence `this->`.
    this->touchPriority = touchPriority;
}

void UnbuiltPopup::onEnter() {
    enterPopup();
    if (Sprite* background = addImageSprite(this, "common/bg.png", {0, 0}, 0, false)) background->setScale(0.6f);
    StrokeLabel* title = createStrokeLabel(name, Color::White, 36, 2);
    addChild(title, 1);
    addPopupMenu()->addChild(createPngPressItem(this, "common/close", &UnbuiltPopup::close, {254, 154}));
    enterAction(this);
}
