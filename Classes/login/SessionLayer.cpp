#include "login/SessionLayer.h"

#include "frame/network/ErrorCodes.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/ErrorManage.h"
#include "login/BaseSdk.h"
#include "login/LoginService.h"
#include "platform/CQuovaGameSdk.h"

void SessionLayer::onEnter() {
    BaseLayer::onEnter();
    BaseSdk::tovinUser.setToken(quovagamesdk::CQuovaGameSdk::getSid());
    if (!LoginService::getInstance()->channelLogin()) return;
    m_this = this;
    scheduleRealTime(&SessionLayer::loginOk, ServiceBase::PollInterval);
}

void SessionLayer::loginOk() {
    if (LoginService::bRun) return;
    unschedule(&SessionLayer::loginOk);
    if (hasFailed()) return;
    if (LoginService::getInstance()->renewLogin())
        scheduleRealTime(&SessionLayer::getSessionOk, ServiceBase::PollInterval);
}

void SessionLayer::getSessionOk() {
    if (LoginService::bRun) return;
    unschedule(&SessionLayer::getSessionOk);
    if (hasFailed()) return;
    removeFromParent();
}

bool SessionLayer::hasFailed() {
    int code = LoginService::errorCode;
    if (code <= 0) return false;
    // Its own code would only start the next renewal.
    if (code == errors::SessionLost) code = LoginService::SignInExpired;
    ErrorManage::showErrorHere(code);
    removeFromParent();
    return true;
}
