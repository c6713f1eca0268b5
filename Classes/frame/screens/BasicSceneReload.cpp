// What happens when the player comes back to the game: after ten minutes, or on a new day, the move is asked for again
// and the screen rebuilt; after an hour the session is renewed first. So it is whenever the server has dropped it.
//
// The scene stays covered meanwhile. What the player began would go with the old screen, and if he left it, he would
// take the renewal away and go on with the old session.

#include <algorithm>
#include <utility>

#include "battle/Fight.h"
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

bool holdsBattle(const Node* scene) {
    return std::ranges::any_of(scene->getChildren(),
                               [](const Ref<Node>& child) { return dynamic_cast<const Fight*>(child.get()); });
}

bool isTitle(const Node* scene) {
    return scene->getTag() == int(NextScene::Register) || scene->getTag() == int(NextScene::Login);
}

}  // namespace

void BasicScene::reloadScene() {
    bool paying = RechargeValue::m_this != nullptr;
    if (isTitle(this) || paying || baseInfo.lastRequestTime <= 0) return;

    TimerManage* timer = TimerManage::getInstance();
    bool newDay = timer->getCurrentDay() != timer->getDay();
    // After a return that failed, this one makes up for both.
    long long restStart = baseInfo.restStart > 0 ? baseInfo.restStart : baseInfo.lastRequestTime;
    long long away = timer->getCurrentTime() - restStart;
    if (!newDay && away < RefreshAfter) return;
    baseInfo.restStart = restStart;
    if (!newDay && away >= RenewAfter) {
        returning = true;
        return renewSession();
    }
    if (!RoutineService::getInstance()->getMove()) return;
    BaseLayer::showLoad();
    scheduleRealTime(&BasicScene::reloadSceneOk, ServiceBase::PollInterval);
}

void BasicScene::reloadSceneOk() {
    if (FactorManage::getScene() != this) return unschedule(&BasicScene::reloadSceneOk);
    if (RoutineService::bRun) return BaseLayer::showLoad();
    unschedule(&BasicScene::reloadSceneOk);
    BaseLayer::hideLoad();
    returning = RoutineService::errorCode == errors::SessionLost;  // which is renewed now
    if (!ErrorManage::reportError(RoutineService::errorCode)) rebuild();
}

void BasicScene::renewSession() {
    if (SessionLayer::m_this || LoginService::bRun) return;
    addChild(new SessionLayer, RenewalTag, RenewalTag);
    if (isTitle(this)) return;  // where the player may begin anew at any time
    BaseLayer::showLoad();
    scheduleRealTime(&BasicScene::reloadDataOk, ServiceBase::PollInterval);
}

void BasicScene::reloadDataOk() {
    if (FactorManage::getScene() != this) return unschedule(&BasicScene::reloadDataOk);
    if (getChildByTag(RenewalTag)) return BaseLayer::showLoad();
    unschedule(&BasicScene::reloadDataOk);
    BaseLayer::hideLoad();
    if (std::exchange(returning, false) && LoginService::errorCode == 0) rebuild();
}

void BasicScene::rebuild() {
    baseInfo.lastRequestTime = nowSeconds();
    baseInfo.restStart = 0;
    TimerManage* timer = TimerManage::getInstance();
    if (timer->getCurrentDay() != timer->getDay()) baseInfo.heroTrials.clear();
    timer->setCurrentDay();
    // What the story tells after a battle, it tells after this one only.
    if (getTag() == int(NextScene::Story) && holdsBattle(this)) return;
    ErrorManage::getInstance()->showMsgEnd();
    resourceLayer = nullptr;
    // Elsewhere the new screen takes up the lesson again.
    if (getTag() == int(NextScene::World)) GuideLayer::leaveScreen();
    removeAllChildren();
    runThisScene();
}
