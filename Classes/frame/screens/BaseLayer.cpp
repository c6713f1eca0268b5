/*
 * Ties a layer's reference, news bar and questions to its time on the stage: entry sets them up,
 * exit ends the asking.
 */
#include "frame/screens/BaseLayer.h"

#include "engine/base/Notices.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/BasicScene.h"
#include "frame/session/BaseInfo.h"

void BaseLayer::handOver() {
    if (!handedOver) autorelease();
    handedOver = true;
}

void BaseLayer::onEnter() {
    handOver();
    Layer::onEnter();
    // `addAnounceBar` makes a new bar only when this is null, so a second entry needs it cleared.
    anounceBar = nullptr;
    anounceLabel = nullptr;
    enableAnounce(anounceEnabled);
    // What opens shows him what has become of a lost purchase.
    if (baseInfo.unknown.empty() && (coversStage || getTag() == BasicScene::ScreenTag)) baseInfo.lostPurchase = 0;
}

void BaseLayer::onExit() {
    Layer::onExit();
    entering = false;
    notices::stopObserving(this, ServiceBase::LateNotice);
    stopAsking();
}
