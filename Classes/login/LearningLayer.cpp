#include "login/LearningLayer.h"

#include "battle/FightService.h"
#include "engine/base/Notices.h"
#include "home/RoutineService.h"
#include "login/BaseSdk.h"
#include "login/LoginService.h"
#include "platform/CQuovaGameSdk.h"
#include "story/DemontowerService.h"

static constexpr float RetrySeconds = 5;

void LearningLayer::begin(bool covers) {
    if (!covers && isPolling()) return;
    unschedule(&LearningLayer::askNext);
    stopAsking();
    if (covers) asker = Asker::Screen;
    askNext();
}

void LearningLayer::askNext() {
    if (baseInfo.unknown.empty()) return removeFromParent();
    asked = *baseInfo.unknown.begin();
    if (asked == Belonging::OnScreen) return tellScreens();
    if (asked == Belonging::Values)
        ask(asker, &LearningLayer::heard, &LoginService::renewLogin);
    else
        ask(asker, &LearningLayer::heard, &RoutineService::learn, asked);
}

void LearningLayer::heard() {
    if (!baseInfo.unknown.contains(asked)) return askNext();
    if (asked != Belonging::Values || LoginService::errorCode != LoginService::SignInExpired) return wait();
    BaseSdk::tovinUser.setToken(quovagamesdk::CQuovaGameSdk::getSid());
    ask(asker, &LearningLayer::signedIn, &LoginService::channelLogin);
}

void LearningLayer::signedIn() {
    LoginService::errorCode == 0 ? askNext() : wait();
}

/// For a server that is silent or refuses, and for what was being changed meanwhile: the rest comes unseen.
void LearningLayer::wait() {
    asker = Asker::Watcher;
    scheduleOnce(&LearningLayer::askNext, RetrySeconds);
}

void LearningLayer::tellScreens() {
    baseInfo.unknown.clear();
    removeFromParent();
    asksUnseen = asker == Asker::Watcher;
    DemontowerService::outdated = true;
    notices::post(ServiceBase::BookedNotice);
    notices::post(FightService::ArenaNotice);
    notices::post(ServiceBase::LateNotice);
    asksUnseen = false;
}
