/*
 * Builds a bare screen from a background, the given name as title and a close button that switches
 * to the main scene.
 */
#include "frame/screens/UnbuiltScreen.h"

#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"

void UnbuiltScreen::onEnter() {
    BaseLayer::onEnter();
    addImageSprite(this, "story/bg.png", {0, 0}, 0, false);
    StrokeLabel* title = createStrokeLabel(name, Color::White, 36, 2);
    title->setPosition(0, 60);
    addChild(title, 1);
    CustomMenu* menu = CustomMenu::create(false, false);
    // Items are placed relative to the menu, so at 0, 0 their positions are the screen's own.
    menu->setPosition(0, 0);
    menu->addChild(createPngPressItem(this, "common/close", &UnbuiltScreen::goHome, {404, 210}));
    addChild(menu, 2);
}

void UnbuiltScreen::goHome() {
    FactorManage::switchScene(NextScene::Main);
}
