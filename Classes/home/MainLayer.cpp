#include "home/MainLayer.h"

#include "frame/CustomMenu.h"
#include "frame/FactorManage.h"
#include "frame/MenuHelpers.h"
#include "login/PlayerInfo.h"

void MainLayer::onEnter() {
    UnbuiltScreen::onEnter();
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->addToParent(this, 30, 0);
    panel->setPosition(-563, 315);
    panel->updateTitle();
    CustomMenu* menu = CustomMenu::create(false, false);
    menu->setPosition(0, 0);
    menu->addChild(createPngPressItem(this, "mainscene/008", &MainLayer::openSystem, {500, -250}));
    addChild(menu, 2);
}

void MainLayer::openSystem() {
    FactorManage::switchScene(NextScene::Composite);
}
