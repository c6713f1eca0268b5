// What happens when the player comes back to the game: after ten minutes, or on a new day, the move is asked for again
// and the screen rebuilt; after an hour the session is renewed first.
//
// Only the time in the background counts, from `baseInfo.awaySince` on. The player is owed this until he has got it:
// where it fails, AnounceReader tries again as soon as the server answers.

#include <algorithm>

#include "battle/Fight.h"
#include "frame/app/FactorManage.h"
#include "frame/screens/BasicScene.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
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

}  // namespace

void BasicScene::reloadScene(bool quiet) {
    TimerManage* timer = TimerManage::getInstance();
    const bool newDay = timer->getCurrentDay() != timer->getDay();
    const long long away = timer->getCurrentTime() - baseInfo.awaySince;
    if (FactorManage::isAtTitle() || (!newDay && away < RefreshAfter)) baseInfo.awaySince = 0;
    if (baseInfo.awaySince == 0 || RechargeValue::m_this) return;
    // What began before this rest does not make up for it.
    if (!quiet) removeChildByTag(RenewalTag);
    renewSession(quiet, newDay || away < RenewAfter);
}

void BasicScene::renewSession(bool quiet, bool moveOnly) {
    if (!getChildByTag(RenewalTag)) addChild(new SessionLayer(quiet, moveOnly), RenewalTag, RenewalTag);
}

void BasicScene::reloadSceneOk() {
    // A payment that is under way would go with the old screen.
    if (baseInfo.awaySince == 0 || RechargeValue::m_this) return;
    baseInfo.awaySince = 0;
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
