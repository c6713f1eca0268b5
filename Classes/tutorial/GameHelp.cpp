#include "tutorial/GameHelp.h"

#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr int MenuPriority = -128;
/// Over the screen's bars, badges and pop-ups.
constexpr int PictureZ = 1500;

/// Null for a screen that has none.
const char* getPictureName(NextScene scene, bool inBattle) {
    switch (scene) {
        case NextScene::World:
            return inBattle ? "fight" : "zone";
        case NextScene::CardGroup:
            return "cardgroup";
        case NextScene::Story:
            return inBattle ? "fight" : "opera";
        case NextScene::Draw:
            return "draw";
        case NextScene::Train:
            return "train";
        case NextScene::Main:
            return "mainsence";
        default:
            return nullptr;
    }
}

}  // namespace

void GameHelp::onEnter() {
    BaseLayer::onEnter();
    if (!baseInfo.showHelpButton || baseInfo.accountInfo.text("wizard_complete") == "0") return removeFromParent();
    CustomMenu* menu = CustomMenu::create(touchPriority, false, false);
    menu->setPosition(0, 0);
    addChild(menu);
    menu->addChild(createPngMenuItem(this, "common/wy", &GameHelp::baseCallback, {-520, y}));
}

void GameHelp::baseCallback() {
    Scene* scene = Director::get().getRunningScene();
    const char* name = getPictureName(NextScene(scene->getTag()), touchPriority < MenuPriority);
    if (!name) return;
    auto* picture = new Helpdoc(std::string("composite/help/") + name + ".jpg");
    picture->setPosition(568, 320);
    scene->addChild(picture, PictureZ);
}

Helpdoc::Helpdoc(std::string picturePath) : picturePath(std::move(picturePath)) {
    touchPriority = -200;
}

void Helpdoc::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    Director::get().pause();
    addImageSprite(this, picturePath, {0, 0}, 0, false);
}

void Helpdoc::onExit() {
    BasicPopLayer::onExit();
    Director::get().resume();
}
