// What happens when the player comes back to the game: after ten minutes the move is asked for again and the screen
// rebuilt; after an hour, or on a new day, the session is renewed first, and all that the title asks for is learnt
// anew.
//
// Only the time in the background counts. Where that fails, or the player pays or waits just then, he is owed it: it
// comes as soon as the server answers again and he is in the middle of nothing.

#include <algorithm>

#include "battle/Fight.h"
#include "cards/CardGroupLayer.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/screens/BasicScene.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "login/LearningLayer.h"
#include "login/SessionLayer.h"
#include "shop/RechargeValue.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int RefreshAfter = 600;
constexpr int RenewAfter = 3600;
constexpr int RenewalTag = 9999;
constexpr int LearningTag = 9998;

bool isMessage(const Node* node) {
    return dynamic_cast<const CustomMessageBox*>(node);
}

/// Whether the player has something open, on the scene or on its screen, that he would miss, or waits for an answer. A
/// message is only there to be read.
bool holdsAnythingBegun(const Node* parent) {
    if (BaseLayer::isPlayerWaiting() || CardGroupLayer::isUnsaved()) return true;
    return std::ranges::any_of(parent->getChildren(), [](const Ref<Node>& child) {
        if (child->getTag() == BasicScene::ScreenTag) return holdsAnythingBegun(child.get());
        const bool isOpen = child->isCover() || child->getTag() == GuideLayer::Tag;
        return isOpen && child->canBeTouched() && !isMessage(child.get());
    });
}

/// One that would be lost with the old screen.
bool holdsBattle(const Node* parent) {
    return std::ranges::any_of(parent->getChildren(), [](const Ref<Node>& child) {
        if (child->getTag() == BasicScene::ScreenTag) return holdsBattle(child.get());
        const auto* fight = dynamic_cast<const Fight*>(child.get());
        return fight && fight->isSettledAtEnd();
    });
}

}  // namespace

void BasicScene::reloadScene() {
    const TimerManage* timer = TimerManage::getInstance();
    const long long away = timer->getCurrentTime() - baseInfo.awaySince;
    if (away >= RefreshAfter || timer->isNewDay()) baseInfo.freshGameOwed = true;
    if (FactorManage::isAtTitle()) return;
    if (away < RefreshAfter) return catchUp();
    dropRenewal();  // what began before this rest does not make up for it
    // A payment that is under way, or an answer that he waits for, would go with the old screen.
    if (RechargeValue::m_this || BaseLayer::isPlayerWaiting()) return catchUp();
    renewSession(true, away < RenewAfter);
}

void BasicScene::catchUp() {
    learn();
    if (baseInfo.freshGameOwed && !FactorManage::isAtTitle() && !holdsAnythingBegun(this)) renewSession(false, true);
}

void BasicScene::learn() {
    if (FactorManage::isAtTitle() || baseInfo.unknown.empty()) return;
    if (auto* learning = static_cast<LearningLayer*>(getChildByTag(LearningTag))) return learning->goOn();
    addChild(new LearningLayer, 0, LearningTag);
}

void BasicScene::renewSession(bool isReturn, bool keepsSignIn) {
    if (!isRenewing()) addChild(new SessionLayer(isReturn, keepsSignIn), RenewalTag, RenewalTag);
}

bool BasicScene::isRenewing() const {
    return getChildByTag(RenewalTag);
}

void BasicScene::dropRenewal() {
    removeChildByTag(RenewalTag);
}

void BasicScene::reloadSceneOk(bool isReturn) {
    // Whoever returns from a long rest finds a fresh screen, but no team that he has changed is lost to it.
    if (!baseInfo.freshGameOwed || (isReturn ? CardGroupLayer::isUnsaved() : holdsAnythingBegun(this))) return;
    baseInfo.freshGameOwed = false;
    TimerManage* timer = TimerManage::getInstance();
    if (timer->isNewDay()) baseInfo.heroTrials.clear();
    timer->setCurrentDay();
    if (holdsBattle(this)) return;
    ErrorManage::getInstance()->showMsgEnd();
    resourceLayer = nullptr;
    // Elsewhere the new screen takes up the lesson again.
    if (getTag() == int(NextScene::World)) GuideLayer::leaveScreen();
    // What was said last still wants to be read, and what was lost to be learnt.
    for (const Ref<Node>& child : std::vector(getChildren()))
        if (!isMessage(child.get()) && child->getTag() != LearningTag) removeChild(child.get());
    runThisScene();
}
