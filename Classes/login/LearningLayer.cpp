#include "login/LearningLayer.h"

#include "battle/FightService.h"
#include "engine/base/Notices.h"
#include "frame/app/FactorManage.h"
#include "frame/network/ErrorCodes.h"
#include "home/RoutineService.h"
#include "login/LoginService.h"
#include "story/DemontowerService.h"

static constexpr float RetrySeconds = 5;

void LearningLayer::begin(bool covers) {
    if (covers) asker = Asker::Screen;
    askNext();
}

void LearningLayer::askNext() {
    if (baseInfo.unknown.empty()) return end();
    asked = *baseInfo.unknown.begin();
    if (asked == Belonging::Values)
        ask(asker, &LearningLayer::heard, &LoginService::renewLogin);
    else
        ask(asker, &LearningLayer::heard, &RoutineService::learn, asked);
}

/// What was being changed meanwhile is still unknown, too, and nobody waits for that under the cover.
void LearningLayer::heard() {
    const int code = asked == Belonging::Values ? LoginService::errorCode : RoutineService::errorCode;
    if (code == LoginService::SignInExpired)
        FactorManage::getScene()->renewSession(BasicScene::Renewal::News);
    else if (code > 0 && code != errors::NoReply)
        baseInfo.unknown.erase(asked);
    if (!baseInfo.unknown.contains(asked)) return askNext();
    asker = Asker::Watcher;
    scheduleOnce(&LearningLayer::askNext, RetrySeconds);
}

void LearningLayer::end() {
    removeFromParent();
    DemontowerService::outdated = true;
    notices::post(ServiceBase::BookedNotice);
    notices::post(FightService::ArenaNotice);
    notices::post(ServiceBase::LateNotice);
}
