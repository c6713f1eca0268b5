#include "tutorial/GameHelp.h"

#include "engine/stage/Director.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

/// Over the screen's bars, badges and pop-ups.
static constexpr int PictureZ = 1500;

void GameHelp::onEnter() {
    BaseLayer::onEnter();
    if (!baseInfo.showHelpButton || baseInfo.accountInfo.text("wizard_complete") == "0") return removeFromParent();
    CustomMenu* menu = CustomMenu::create(touchPriority);
    menu->setPosition(0, 0);
    addChild(menu);
    menu->addChild(createPngMenuItem(this, "common/wy", &GameHelp::baseCallback, {-520, y}));
}

void GameHelp::baseCallback() {
    auto* picture = new Helpdoc(std::string("composite/help/") + page + ".jpg");
    picture->setPosition(568, 320);
    Director::get().getRunningScene()->addChild(picture, PictureZ);
}

Helpdoc::Helpdoc(std::string picturePath) : picturePath(std::move(picturePath)) {
    touchPriority = -200;
}

void Helpdoc::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    schedule(&Helpdoc::standStill);
    addImageSprite(this, picturePath, {0, 0}, 0, false);
}

/// Whoever comes back from elsewhere has the game go on. It may have to renew itself first, or tell him an error.
void Helpdoc::standStill() {
    if (getParent()->getChildren().back() == this) Director::get().pause();
}

void Helpdoc::onExit() {
    BasicPopLayer::onExit();
    Director::get().resume();
}
