/*
 * Puts a screen on its scene, tidies up when the scene leaves, and passes changes of the player's
 * values on to the resource bar while resourceLayer points to one.
 */
#include "frame/screens/BasicScene.h"

#include "engine/draw/Texture.h"
#include "engine/stage/Director.h"
#include "frame/screens/ErrorManage.h"
#include "home/ResourceLayer.h"

BasicScene::BasicScene() {
    autorelease();
}

// The screen's origin lies in the middle of the stage, so its children are placed around (0, 0).
void BasicScene::show(BaseLayer* screen, int tag) {
    screen->setPosition(568, 320);
    addChild(screen, 0, tag);
    screen->handOver();
}

void BasicScene::onExit() {
    Scene::onExit();
    ErrorManage::getInstance()->showMsgEnd();
    // By the next frame the scene is gone, and its pictures go with it.
    Director::get().postToUiThread(textures::removeUnused);
}

void BasicScene::changeGold() {
    if (resourceLayer) resourceLayer->changeGold();
}

void BasicScene::changeMoney() {
    if (resourceLayer) resourceLayer->changeMoney();
}

void BasicScene::changeMove() {
    if (resourceLayer) resourceLayer->changeMove();
}

void BasicScene::changeExploit() {
    if (resourceLayer) resourceLayer->changeExploit();
}

void BasicScene::changeAll() {
    changeGold();
    changeMoney();
    changeMove();
    changeExploit();
}
