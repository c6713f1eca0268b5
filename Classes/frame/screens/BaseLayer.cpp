#include "frame/screens/BaseLayer.h"

#include <utility>

#include "frame/app/FactorManage.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/BasicScene.h"
#include "frame/screens/LoadingLayer.h"
#include "login/SessionLayer.h"

namespace {

constexpr float LongestWait = 8;
constexpr int OverlayTag = 2000;

/// A scene that fades out still runs, but a cover would lie on the next one already.
bool isOnCurrentScene(const Node* node) {
    while (node->getParent()) node = node->getParent();
    return node == FactorManage::getScene();
}

}  // namespace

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
}

bool BaseLayer::startCheckState(Method<void*> callback, void* argument, ServiceBase* service, bool showLoading,
                                Asker asker) {
    if (showLoading)
        showLoad();
    else if (isPolling() && this->showLoading)
        hideLoad();
    this->showLoading = showLoading;
    checkCallback = callback;
    checkArgument = argument;
    checkService = service;
    checkAsker = asker;
    repetition = nullptr;
    repeated = false;
    secondsWaited = 0;
    scheduleRealTime(&BaseLayer::checkState, ServiceBase::PollInterval);
    return true;
}

void BaseLayer::askWhenFree(std::function<bool()> request, Method<void*> callback, ServiceBase* service, Asker asker) {
    waiting = {std::move(request), callback, service, asker};
    scheduleRealTime(&BaseLayer::tryRequest, ServiceBase::PollInterval);
    tryRequest();
}

void BaseLayer::tryRequest() {
    if (!isOnCurrentScene(this) || isPolling() || !waiting.request()) return;
    stopAsking();
    startCheckState(waiting.callback, nullptr, waiting.service, true, waiting.asker);
}

void BaseLayer::checkState(float seconds) {
    if (entering) return;
    if (repetition) return repeatRequest();
    if (checkService->getRun()) {
        secondsWaited += seconds;
        if (secondsWaited <= LongestWait) return;
        giveUp();
        finishCheck(true);
    } else if (checkService->getUsed()) {
        const bool unheard = checkService->getErrorCode() == errors::SessionLost && !repeated;
        if (unheard && isOnCurrentScene(this) && !FactorManage::isAtTitle()) return renewSession();
        finishCheck(showLoading);
    }
}

void BaseLayer::renewSession() {
    repetition = checkService->getRepetition();
    FactorManage::getScene()->renewSession(BasicScene::Renewal::News);
}

void BaseLayer::repeatRequest() {
    if (SessionLayer::m_this) return;
    if (SessionLayer::errorCode > 0) {
        repetition = nullptr;
        checkService->setErrorCode(SessionLayer::errorCode);
        return finishCheck(showLoading);
    }
    if (showLoading) showLoad();
    if (!repetition()) return;
    repetition = nullptr;
    repeated = true;
    secondsWaited = 0;
}

bool BaseLayer::isAwaited() const {
    const bool isQueued = isScheduled(&BaseLayer::tryRequest) && waiting.asker == Asker::Player;
    return isQueued || (hasAsked() && showLoading && checkAsker == Asker::Player);
}

void BaseLayer::giveUp() {
    if (!hasAsked()) return;
    repetition = nullptr;
    checkService->giveUp();
}

bool BaseLayer::hasAsked() const {
    return isPolling() && (checkService->getRun() || repetition);
}

// The overlay goes first: the callback may start another wait, with an overlay of its own or without.
void BaseLayer::finishCheck(bool removeOverlay) {
    Ref<BaseLayer> alive(this);
    unschedule(&BaseLayer::checkState);
    if (removeOverlay) hideLoad();
    checkCallback(this, checkArgument);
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

void BaseLayer::hideLoad() {
    BasicScene* scene = FactorManage::getScene();
    if (scene && !scene->isRenewing()) scene->removeChildByTag(OverlayTag);
}

bool BaseLayer::isLoading() {
    const BasicScene* scene = FactorManage::getScene();
    return scene && scene->getChildByTag(OverlayTag);
}
