/*
 * Shows a screen with just a name over a background and a close button that leads to the Main
 * scene.
 */
#include "frame/UnbuiltScreen.h"

#include "frame/CustomMenu.h"
#include "frame/FactorManage.h"
#include "frame/ImageHelpers.h"
#include "frame/LabelHelpers.h"
#include "frame/MenuHelpers.h"

void UnbuiltScreen::onEnter() {
    BaseLayer::onEnter();
    addImageSprite(this, "story/bg.png", {0, 0}, 0, false);
    StrokeLabel* title = createStrokeLabel(name, Color::White, 36, 2);
    title->setPosition(0, 60);
    addChild(title, 1);
    CustomMenu* menu = CustomMenu::create(false, false);
    // Keeps the button's coordinates the same as the layer's own.
    menu->setPosition(0, 0);
    menu->addChild(createPngPressItem(this, "common/close", &UnbuiltScreen::goHome, {404, 210}));
    addChild(menu, 2);
}

// Nothing is removed here, as the switch replaces the whole scene.
void UnbuiltScreen::goHome() {
    FactorManage::switchScene(NextScene::Main);
}
