#include "frame/screens/BasicScene.h"

#include "frame/screens/ErrorManage.h"
#include "home/ResourceLayer.h"

BasicScene::BasicScene() {
    autorelease();
}

void BasicScene::show(BaseLayer* screen, int tag) {
    screen->setPosition(568, 320);
    addChild(screen, 0, tag);
    screen->handOver();
}

void BasicScene::onExit() {
    Scene::onExit();
    ErrorManage::getInstance()->showMsgEnd();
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
