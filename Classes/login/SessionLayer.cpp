#include "login/SessionLayer.h"

#include "frame/app/FactorManage.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/RoutineService.h"
#include "login/BaseSdk.h"
#include "login/LoginService.h"
#include "platform/CQuovaGameSdk.h"

namespace {

/// Eight seconds for each answer.
constexpr int MostLooks = 160;

}  // namespace

SessionLayer::SessionLayer(BasicScene::Renewal reason, bool moveOnly)
    : reason(reason), next(moveOnly ? &SessionLayer::askForMove : &SessionLayer::signIn) {
    handOver();  // its scene may never come to be shown
}

void SessionLayer::onEnter() {
    BaseLayer::onEnter();
    m_this = this;
    scheduleRealTime(&SessionLayer::proceed, ServiceBase::PollInterval);
    proceed();
}

void SessionLayer::drop() {
    freeServices();
    removeFromParent();
}

void SessionLayer::freeServices() {
    RoutineService::getInstance()->giveUp();
    LoginService::getInstance()->giveUp();
}

/// One step after the other, each as soon as the services are free: others use them, too.
void SessionLayer::proceed() {
    // From a scene that fades out the cover would go onto the next one.
    if (FactorManage::getScene() != getParent()) return;
    if (!FactorManage::isAtTitle()) showLoad();
    if (RoutineService::bRun || LoginService::bRun || !isRead(LoginService::getInstance())) {
        if (++looks > MostLooks) giveUp();
        return;
    }
    looks = 0;
    (this->*next)();
}

void SessionLayer::giveUp() {
    freeServices();
    end(errors::NoReply);
}

void SessionLayer::askForMove() {
    RoutineService::getInstance()->getMove();
    next = &SessionLayer::moveOk;
}

void SessionLayer::moveOk() {
    RoutineService::errorCode == errors::SessionLost ? signIn() : end(RoutineService::errorCode);
}

void SessionLayer::signIn() {
    BaseSdk::tovinUser.setToken(quovagamesdk::CQuovaGameSdk::getSid());
    LoginService::getInstance()->channelLogin();
    next = &SessionLayer::loginOk;
}

void SessionLayer::loginOk() {
    if (LoginService::errorCode > 0) return end(LoginService::errorCode);
    LoginService::getInstance()->renewLogin();
    next = &SessionLayer::getSessionOk;
}

void SessionLayer::getSessionOk() {
    const int code = LoginService::errorCode;
    // Whoever is still creating his character has none yet.
    const bool isNew = code == errors::NoCharacter && baseInfo.gameUserInfo.text("user_name").empty();
    end(isNew ? 0 : code);
}

void SessionLayer::end(int code) {
    // A session that is lost again would only start the next renewal.
    if (code == errors::SessionLost) code = LoginService::SignInExpired;
    errorCode = code;
    auto* scene = static_cast<BasicScene*>(getParent());
    removeFromParent();
    hideLoad();
    if (code == 0) return scene->reloadSceneOk(reason);
    if (code == LoginService::SignInExpired) {
        baseInfo.gameUserInfo["sid"].clear();
        BaseSdk::tovinUser.setLoginState(false);
        FactorManage::switchScene(NextScene::Login);
    } else if (reason == BasicScene::Renewal::News) {
        return;
    }
    ErrorManage::tell(code);
}
