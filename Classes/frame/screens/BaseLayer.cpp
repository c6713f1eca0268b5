#include "frame/screens/BaseLayer.h"

#include "frame/app/FactorManage.h"
#include "frame/screens/BasicScene.h"
#include "frame/screens/LoadingLayer.h"

void BaseLayer::handOver() {
    if (!handedOver) autorelease();
    handedOver = true;
}

void BaseLayer::onEnter() {
    handOver();
    Layer::onEnter();
    anounceBar = nullptr;
    anounceLabel = nullptr;
    enableAnounce(anounceEnabled);
}

void BaseLayer::onExit() {
    Layer::onExit();
    entering = false;
    stopAsking();
}

void BaseLayer::showLoad() {
    BasicScene* scene = FactorManage::getScene();
    if (!scene) return;
    if (Node* overlay = scene->getChildByTag(OverlayTag)) {
        static_cast<LoadingLayer*>(overlay)->startAnew();
        return;
    }
    auto* overlay = new LoadingLayer;
    overlay->setPosition(568, 320);
    scene->addChild(overlay, OverlayTag, OverlayTag);
}

bool BaseLayer::isLoading() {
    const BasicScene* scene = FactorManage::getScene();
    return scene && scene->getChildByTag(OverlayTag);
}
