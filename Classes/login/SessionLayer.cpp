#include "login/SessionLayer.h"

#include "frame/app/FactorManage.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "home/RoutineService.h"
#include "login/BaseSdk.h"
#include "login/LoginService.h"
#include "platform/CQuovaGameSdk.h"

SessionLayer::SessionLayer(bool isReturn, bool keepsSignIn)
    : isReturn(isReturn), keepsSignIn(keepsSignIn), asker(isReturn ? Asker::Player : Asker::Speaker) {
    handOver();  // its scene may never come to be shown
}

void SessionLayer::onEnter() {
    BaseLayer::onEnter();
    errorCode = errors::NoReply;
    if (!keepsSignIn) return signIn();
    // A new day's prices and gifts come with the login alone.
    if (TimerManage::getInstance()->isNewDay()) return ask(asker, &SessionLayer::dayOk, &LoginService::renewLogin);
    ask(asker, &SessionLayer::moveOk, &RoutineService::getMove);
}

void SessionLayer::dayOk() {
    LoginService::errorCode == errors::SessionLost ? signIn() : getSessionOk();
}

void SessionLayer::moveOk() {
    RoutineService::errorCode == errors::SessionLost ? signIn() : end(RoutineService::errorCode);
}

void SessionLayer::signIn() {
    BaseSdk::tovinUser.setToken(quovagamesdk::CQuovaGameSdk::getSid());
    ask(asker, &SessionLayer::loginOk, &LoginService::channelLogin);
}

void SessionLayer::loginOk() {
    if (LoginService::errorCode > 0) return end(LoginService::errorCode);
    ask(asker, &SessionLayer::getSessionOk, &LoginService::renewLogin);
}

void SessionLayer::getSessionOk() {
    const int code = LoginService::errorCode;
    // Whoever is still creating his character has none yet.
    const bool isNew = code == errors::NoCharacter && baseInfo.gameUserInfo.text("user_name").empty();
    if (code != 0 || !baseInfo.freshGameOwed) return end(isNew ? 0 : code);
    // The fresh screen is built for it. All else comes unseen.
    ask(asker, &SessionLayer::eventOk, &RoutineService::learn, Belonging::Event);
}

void SessionLayer::eventOk() {
    RoutineService::learnAll();
    if (RoutineService::errorCode == 0) baseInfo.unknown.erase(Belonging::Event);
    end(0);
}

void SessionLayer::end(int code) {
    // A session that is lost again would only start the next renewal.
    if (code == errors::SessionLost) code = LoginService::SignInExpired;
    errorCode = code;
    auto* scene = static_cast<BasicScene*>(getParent());
    removeFromParent();
    if (scene != FactorManage::getScene()) return;  // it fades out
    if (code == 0) return scene->reloadSceneOk(isReturn);
    if (code == LoginService::SignInExpired) {
        baseInfo.gameUserInfo["sid"].clear();
        BaseSdk::tovinUser.setLoginState(false);
        FactorManage::switchScene(NextScene::Login);
    } else if (!isReturn && !FactorManage::isAtTitle()) {
        return;  // whoever has met the lost session tells it
    }
    ErrorManage::tell(code);
}
