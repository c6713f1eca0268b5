// Red badges, and the next thing to be explained to a new player.

#include <cstdint>

#include "engine/stage/Director.h"
#include "events/SevenDay.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/network/ServiceBase.h"
#include "frame/network/Transport.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "frame/widgets/CustomMenuItem.h"
#include "home/MailService.h"
#include "home/MainLayer.h"
#include "home/MainService.h"
#include "login/LoginService.h"
#include "tutorial/GuideLayer.h"

using enum GuideLayer::Lesson;

namespace {

/// From the upper right corner: plates are small, buttons round.
constexpr float OnPlate = 0;
constexpr float OnButton = 30;

void mark(Node* node, float offset, bool marked = true) {
    removeTaggedChildren(node);
    if (marked) addAlertBadge(node, offset);
}

}  // namespace

void MainLayer::getData() {
    ask(Asker::Watcher, &MainLayer::getMailOk, &MailService::getMsgCount, baseInfo.gameUserInfo.text("user_id"));
    ask(Asker::Watcher, &MainLayer::getUserDataOk, &MainService::getBaseData);
}

void MainLayer::getMailOk() {
    if (MailService::errorCode > 0) return;
    if (baseInfo.mailCount < MailService::nCount) baseInfo.newMailFlag = true;
    baseInfo.mailCount = MailService::nCount;
    if (++pollCount == 1 && baseInfo.newMailFlag) mark(findPlate(PostOffice), OnPlate);
}

void MainLayer::getUserDataOk() {
    if (MainService::errorCode > 0) return;
    for (const auto& [name, count] : MainService::iresult)
        if (count >= 0) baseInfo.tipCounts[name] = count;

    rewardButton->setVisible(baseInfo.tipCounts["reward_count"] > 0);
    // The reward centre hides the whole menu once it is empty.
    rewardButton->getParent()->setVisible(true);
    mark(findPlate(GuildHall), OnPlate, baseInfo.tipCounts["guildapply_count"] > 0);
    resetTaskAlert();
}

void MainLayer::resetTaskAlert() {
    mark(buttonMenu->getChildByTag(TaskButton), OnButton, baseInfo.tipCounts["task_tips"] > 0);
    mark(buttonMenu->getChildByTag(DailyTaskButton), OnButton, baseInfo.tipCounts["task_gift"] == 1);
    if (baseInfo.guideStep > 0) guide();
}

void MainLayer::showSignBadge() {
    mark(signButton, OnButton, baseInfo.gameUserInfo.text("sign_state") == "1");
}

/// A player who stays signed in over midnight gets the new day's numbers with a new game login, wherever he goes.
void MainLayer::refreshAfterMidnight() {
    if (!LoginService::isLoginOld()) return;
    ServiceBase::learnAnew({Belonging::Day});
    schedule(&MainLayer::openLateGift);
}

void MainLayer::directorCallback(const TaskDirector::Due& due) {
    removeAllAlert();
    for (ObserverType kind : due) setDirector(kind);
}

void MainLayer::removeAllAlert() {
    for (Place place : {RecruitHall, CardHall, TrainingGround, DemonTower, ElfHome})
        removeTaggedChildren(findPlate(place));
}

void MainLayer::setDirector(ObserverType kind) {
    switch (kind) {
        case ObserverType::DrawCard:
            return mark(findPlate(RecruitHall), OnPlate);
        case ObserverType::CardGroup:
            return mark(findPlate(CardHall), OnPlate);
        case ObserverType::Train:
            return mark(findPlate(TrainingGround), OnPlate);
        case ObserverType::Task:
            return mark(buttonMenu->getChildByTag(TaskButton), OnButton);
        case ObserverType::Demontower:
            return mark(findPlate(DemonTower), OnPlate);
        case ObserverType::ElvesFeed:
            return mark(findPlate(ElfHome), OnPlate);
    }
}

void MainLayer::guide() {
    if (getChildByTag(GuideLayer::Tag)) return;
    if (baseInfo.guideStep == 0) baseInfo.guideStep = chooseGuideStep();
    if (baseInfo.guideStep > 0) return addChild(new GuideLayer(GuideLayer::Priority), 100, GuideLayer::Tag);

    showSignBadge();
    if (!LoginService::isLoginOld()) openGift();
}

void MainLayer::openGift() {
    const std::string& event = baseInfo.gameUserInfo.text("login_event_id");
    if (!event.empty()) return addChild(new SevenDay(event, -140), 100);
    baseInfo.lastNoticeLook = TimerManage::getInstance()->getCurrentDay();
}

/// Not over what he has begun since he came, nor over a lesson.
void MainLayer::openLateGift() {
    if (LoginService::isLoginOld() || baseInfo.guideStep > 0 || !Director::get().getTouches().canReach(this)) return;
    unschedule(&MainLayer::openLateGift);
    showSignBadge();
    openGift();
}

/// The number of a group of steps that is due, 0 when nothing is.
int MainLayer::chooseGuideStep() {
    const int level = baseInfo.gameUserInfo.number("level");
    auto isNew = [](int step) { return baseInfo.guideSteps[step] == 0; };

    if (const int waiting = GuideLayer::takeWaitingGroup()) return waiting;
    const std::vector<std::string> cards = TaskDirector::getInstance()->getCardGroup(-1);
    // Nothing to explain to who has found it out.
    auto isKnown = [&](int step, size_t place) {
        const bool isFilled = place < cards.size() && !cards[place].empty();
        if (isFilled) GuideLayer::report(step, GuideLayer::Shown);
        return isFilled;
    };
    // The login begins this one, but an error may have ended it.
    if (isNew(FirstGroup) && !isNew(Prologue) && level < 5 && !isKnown(FirstGroup, 1)) return FirstGroup;
    if (isNew(FourthCard) && level >= 3) return isKnown(FourthCard, 3) ? 0 : FourthCard;
    if (isNew(FreeRecruitment) && nowSeconds() - baseInfo.loginClockTime - baseInfo.knightDrawTime >= 0)
        return FreeRecruitment;
    if (isNew(GuildOpens) && level >= 5) return GuildOpens;
    if (isNew(ArenaOpens) && level >= 10) return ArenaOpens;
    if (isNew(WorldOpens) && level >= 3) return WorldOpens;
    return 0;
}
