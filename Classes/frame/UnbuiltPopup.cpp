/*
 * Shows a pop-up with nothing but a name and a close button.
 */
#include "frame/UnbuiltPopup.h"

#include "frame/CustomMenu.h"
#include "frame/ImageHelpers.h"
#include "frame/LabelHelpers.h"
#include "frame/MenuHelpers.h"

UnbuiltPopup::UnbuiltPopup(std::string name, int touchPriority) : name(std::move(name)) {
    // The parameter hides the member of the same name, hence this->. The priority is set here so
    // that it stands before onEnter builds the menu.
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
