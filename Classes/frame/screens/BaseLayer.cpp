#include "frame/screens/BaseLayer.h"

#include "engine/base/Notices.h"
#include "frame/network/ServiceBase.h"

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
    notices::stopObserving(this, ServiceBase::LateNotice);
    stopAsking();
}
