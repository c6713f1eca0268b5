// What happens when the player comes back to the game: after ten minutes, or on a new day, the move is asked for again
// and the screen rebuilt; after an hour the session is renewed first.

#include "frame/app/FactorManage.h"
#include "frame/network/ServiceBase.h"
#include "frame/network/Transport.h"
#include "frame/screens/BasicScene.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "home/RoutineService.h"
#include "login/LoginService.h"
#include "login/SessionLayer.h"
#include "shop/RechargeValue.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int RefreshAfter = 600;
constexpr int RenewAfter = 3600;
constexpr int RenewalTag = 9999;

}  // namespace

void BasicScene::reloadScene() {
    bool signedOut = getTag() == int(NextScene::Register) || getTag() == int(NextScene::Login);
    bool paying = RechargeValue::m_this != nullptr;
    if (signedOut || paying || baseInfo.lastRequestTime <= 0) return;

    TimerManage* timer = TimerManage::getInstance();
    bool newDay = timer->getCurrentDay() != timer->getDay();
    int away = timer->getCurrentTime() - baseInfo.lastRequestTime;
    if (!newDay && away < RefreshAfter) return;
    if (!newDay && away >= RenewAfter) {
        if (LoginService::bRun) return;
        addChild(new SessionLayer, RenewalTag, RenewalTag);
        BaseLayer::showLoad();
        scheduleRealTime(&BasicScene::reloadDataOk, ServiceBase::PollInterval);
        return;
    }

    requestTimeBefore = baseInfo.lastRequestTime;
    if (!RoutineService::getInstance()->getMove()) return;
    scheduleRealTime(&BasicScene::reloadSceneOk, ServiceBase::PollInterval);
}

void BasicScene::reloadSceneOk() {
    if (RoutineService::bRun) return;
    unschedule(&BasicScene::reloadSceneOk);
    if (RoutineService::errorCode > 0) {
        baseInfo.lastRequestTime = requestTimeBefore;  // the next return tries again
        ErrorManage::showErrorMsg(RoutineService::errorCode);
        return;
    }
    TimerManage* timer = TimerManage::getInstance();
    if (timer->getCurrentDay() != timer->getDay()) baseInfo.heroTrials.clear();
    timer->setCurrentDay();
    rebuild();
}

/// The scene stays covered meanwhile: a player who left it would take the renewal away, and go on with the old session.
void BasicScene::reloadDataOk() {
    if (getChildByTag(RenewalTag)) return BaseLayer::showLoad();
    unschedule(&BasicScene::reloadDataOk);
    BaseLayer::hideLoad();
    if (LoginService::errorCode == 0) rebuild();
}

void BasicScene::rebuild() {
    baseInfo.lastRequestTime = nowSeconds();
    ErrorManage::getInstance()->showMsgEnd();
    resourceLayer = nullptr;
    GuideLayer::leaveScreen();
    removeAllChildren();
    runThisScene();
}
