#include "login/LearningLayer.h"

#include <utility>

#include "battle/FightService.h"
#include "frame/app/FactorManage.h"
#include "home/RoutineService.h"
#include "home/TaskDirector.h"
#include "login/LoginService.h"
#include "story/DemontowerService.h"

static constexpr float RetrySeconds = 5;
/// While the player waits.
static constexpr float SoonerSeconds = 0.5f;

void LearningLayer::onEnter() {
    BaseLayer::onEnter();
    goOn();
}

/// After whoever has lost the answer has heard so, and after what the player waits for.
void LearningLayer::goOn() {
    if (!isPolling()) scheduleRealTime(&LearningLayer::askNext, 2 * ServiceBase::PollInterval, 1);
}

void LearningLayer::askNext() {
    if (FactorManage::getScene()->isRenewing()) return goOn();  // it may bring what is missing
    const std::set<Belonging>& unknown = baseInfo.unknown;
    const bool isOffering = oldOffer && !oldOffer->closed;
    if (std::exchange(hasRested, false) && !baseInfo.isInDoubt() && !isOffering) baseInfo.lostPurchase = 0;
    if (unknown.empty() && baseInfo.lostPurchase == 0) {
        TaskDirector::getInstance()->monitorTaskState();
        return removeFromParent();
    }
    const auto next = baseInfo.isInDoubt() ? unknown.begin() : unknown.upper_bound(asked);
    if (next == unknown.end()) return rest();
    // What the server has done by now is shown at once. To be certain, the game waits for what is under way.
    if (ServiceBase::isChanging() && (hasLooked || *next != Belonging::Values)) return goOn();
    asked = *next;
    const bool comesWithLogin = asked == Belonging::Values || asked == Belonging::Day;
    if (comesWithLogin) return ask(Asker::Speaker, &LearningLayer::heard, &LoginService::renewLogin);
    if (asked != Belonging::OnScreen) return ask(Asker::Speaker, &LearningLayer::heard, &RoutineService::learn, asked);
    tellScreens();
    askNext();
}

void LearningLayer::heard() {
    tellUnseen(ServiceBase::BookedNotice);
    hasLooked = baseInfo.isInDoubt();
    if (!hasLooked || LoginService::errorCode == 0) return scheduleOnce(&LearningLayer::askNext, 0);
    rest();
}

void LearningLayer::rest() {
    asked = Belonging::Values;
    hasRested = true;
    // A new day is not what he waits for: its next login would only hold him up again.
    const bool isAwaited = isPlayerWaiting() && (baseInfo.isInDoubt() || baseInfo.lostPurchase != 0);
    scheduleRealTime(&LearningLayer::askNext, isAwaited ? SoonerSeconds : RetrySeconds, 1);
}

void LearningLayer::tellScreens() {
    baseInfo.unknown.erase(Belonging::OnScreen);
    DemontowerService::outdated = true;
    for (const char* notice : {ServiceBase::BookedNotice, FightService::ArenaNotice, ServiceBase::LateNotice})
        tellUnseen(notice);
}
