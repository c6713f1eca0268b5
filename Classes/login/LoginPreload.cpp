// Between the game login and the first scene: everything that the player owns is loaded, from the game server side by
// side, and then from this device.

#include "battle/FrontCard.h"
#include "cards/CardSelect.h"
#include "cards/CardService.h"
#include "cards/GroupBoard.h"
#include "cards/GroupService.h"
#include "data/CardBase.h"
#include "data/CommonBase.h"
#include "data/EffectBase.h"
#include "data/EquipmentBase.h"
#include "data/MailBase.h"
#include "data/SetupBase.h"
#include "events/EventService.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ServiceBase.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/session/TimerManage.h"
#include "home/AnounceReader.h"
#include "home/RoutineService.h"
#include "home/TaskDirector.h"
#include "login/BaseSdk.h"
#include "login/LoginLayer.h"
#include "login/LoginService.h"
#include "shop/EquipmentService.h"
#include "story/DemontowerService.h"
#include "tutorial/GuideLayer.h"

namespace {

/// Without an answer, about seven and a half seconds.
constexpr int MostPolls = 150;

int getLevel() {
    return baseInfo.gameUserInfo.number("level");
}

}  // namespace

// Sends five requests side by side, one per service, and leaves the waiting to getFinish. What
// starts before them, such as the tower request above level 10, is not put into `loads`, so
// neither its failure nor its delay holds the player up here.
void LoginLayer::userLogin() {
    if (UserNoName()) return;
    loads.clear();
    pollCount = 0;
    loading = true;
    showLoad();
    reportDeviceInfo();
    TaskDirector::getInstance()->start();
    if (getLevel() > 10) DemontowerService::getInstance()->getMyTower();

    auto* account = LoginService::getInstance();
    auto* cards = CardService::getInstance();
    auto* equipment = EquipmentService::getInstance();
    auto* groups = GroupService::getInstance();
    auto* events = EventService::getInstance();
    const std::string& userId = baseInfo.gameUserInfo.text("user_id");
    // The chain stops at the first request that does not start, and the later ones are not sent.
    // Those already started stand in `loads`, where loginFail finds them and gives them up.
    const bool started = watchLoad(account->getPopulation(), account, &LoginLayer::getPopulationOk) &&
                         watchLoad(cards->getUserCards(userId), cards) &&
                         watchLoad(equipment->GetEquipments(), equipment) &&
                         watchLoad(groups->GetCardGroups(userId), groups) &&
                         watchLoad(events->exsitEventCard(), events, &LoginLayer::exsitEventCardOk);
    if (!started) return loginFail(errors::NoReply);
    scheduleRealTime(&LoginLayer::getFinish, ServiceBase::PollInterval);
}

// Hands `started` back unchanged, so that calls can be chained with &&. Without a `finish` the
// answer needs no further step here.
bool LoginLayer::watchLoad(bool started, ServiceBase* service, void (LoginLayer::*finish)()) {
    if (started) loads.push_back({service, finish});
    return started;
}

void LoginLayer::getPopulationOk() {
    baseInfo.population = LoginService::iVal;
}

// Runs from inside getFinish, after the first request of this service has ended. The second one
// goes to the end of `loads`, so the same round of polling already looks at it, and loading is not
// over before it is answered.
void LoginLayer::exsitEventCardOk() {
    auto* events = EventService::getInstance();
    if (baseInfo.hasEventCard) watchLoad(events->getEventCard(), events);
}

// Goes through the requests on the list and takes out those that have ended. After an erase `i`
// stays put: if the entry at 1 goes, the former entry 2 is now at 1 and is looked at next.
void LoginLayer::getFinish() {
    for (size_t i = 0; i < loads.size();) {
        // A copy, because the erase below, and a `finish` that adds a load, would leave a
        // reference into the vector dangling.
        const Load load = loads[i];
        if (load.service->getRun()) {
            ++i;
            continue;
        }
        loads.erase(loads.begin() + i);
        // The limit is on silence, not on the whole loading: any request that ends starts the
        // count anew, and the 151st poll in a row without one fails.
        pollCount = 0;
        if (isLoading()) showLoad();  // for as long again
        // Has to leave the loop at once, since loginFail empties the vector that is being walked.
        if (load.service->getErrorCode() > 0) return loginFail(load.service->getErrorCode());
        if (load.finish) (this->*load.finish)();
    }
    if (loads.empty()) return finishLoading();
    if (++pollCount > MostPolls) loginFail(errors::NoReply);
}

/// Start works again, and does everything anew: what is still on its way is given up.
void LoginLayer::loginFail(int code) {
    // Comes first because an empty `loads` means success to getFinish: a poll after the clear
    // below would call finishLoading.
    unschedule(&LoginLayer::getFinish);
    for (const Load& load : loads) load.service->giveUp();
    loads.clear();
    loading = false;
    hideLoad();
    showPanel(serverPanel);
    showFailure(code);
}

void LoginLayer::finishLoading() {
    unschedule(&LoginLayer::getFinish);
    baseInfo.unknown.clear();
    fillPicker();
    baseInfo.skillInfo = EffectBase().getSkills();
    CommonBase().setLastWorldZone("0");
    findHeadCards();
    const std::string& name = baseInfo.gameUserInfo.text("user_name");
    MailBase().rename(name, name);  // he may have taken it unseen
    baseInfo.mailCount = MailBase().getMailCount(name);
    baseInfo.unlockedGroupCount = GroupBoard::countUnlocked(getLevel());
    // Level 12 is the first to clear the flag. Up to 11 it stays as it was.
    if (getLevel() > 11) baseInfo.showHelpButton = false;
    readPlaySettings();
    baseInfo.equipmentCatalog.clear();
    baseInfo.elvesCatalog.clear();
    EquipmentBase().getAllEquipment();
    EquipmentBase().getAllElves();
    RoutineService::getInstance()->intervalMoveStart();
    AnounceReader::getInstance()->startReadAnounceTimer();
    SoundManager::getInstance()->unLoadAudio(SwordSound);
    hideLoad();
    TimerManage::getInstance()->setCurrentDay();
    const std::string lastLook = CommonBase().getLook("notice");
    // -1 stands for no stored look, which keeps it apart from a stored 0.
    baseInfo.lastNoticeLook = lastLook.empty() ? -1 : stringToInt(lastLook);
    // Has to be settled before waitCards runs, which picks the next scene by it.
    findGuideStep();
    BaseSdk::setExtendData(selectedServerId, baseInfo.serverId);
    showProgress();
    schedule(&LoginLayer::waitCards, 0.2f);
}

void LoginLayer::fillPicker() {
    CardBase::getInstance()->getCards();
    CardBase::getInstance()->changeCards();
    CardSelect* picker = CardSelect::getInstance(0);
    // Cleared before the building begins, as waitCards holds the scene change back until
    // `listBuilt` is true.
    picker->listBuilt = false;
    picker->setPosition(0, 0);
    addChild(picker, 210);
    picker->initCard();
    picker->initShow(-135);
}

// A negative group index leaves the head card as it was, while a group without a leader empties
// it.
void LoginLayer::findHeadCards() {
    const auto takeLeader = [](std::string& head, int group) {
        const FrontCard* leader = findGroupLeader(group);
        if (group >= 0) head = leader ? leader->cardId : "";
    };
    takeLeader(baseInfo.headCardId, getCurrentCardGroupIndex(false));
    takeLeader(baseInfo.arenaHeadCardId, getCurrentCardGroupIndex(true));
}

void LoginLayer::readPlaySettings() {
    const std::string speed = SetupBase().getSetup("speed");
    // An empty or unknown setting gives the fastest speed, 3, and the value "2" means 1.5, not 2.
    baseInfo.battleSpeed = speed == "1" ? 1 : speed == "2" ? 1.5f : 3;
    baseInfo.showBreak = SetupBase().getSetup("showbreak") != "0";
}

/// New players go on with the first part of the tutorial that they have not finished.
void LoginLayer::findGuideStep() {
    baseInfo.guideStep = 0;
    if (getLevel() >= 5) return;
    // Walks from the last part back to the first, so the earliest unfinished one is written last
    // and wins: with FirstGroup and Prologue both open, Prologue remains. A step that is missing
    // counts like one with state 0.
    for (int step : {GuideLayer::GroupBattle, GuideLayer::FirstGroup, GuideLayer::Prologue})
        if (!baseInfo.guideSteps.contains(step) || baseInfo.guideSteps[step] == 0) baseInfo.guideStep = step;
}

void LoginLayer::showProgress() {
    showPanel(nullptr);
    addImageSprite(this, "login/progressb.png", {0, -220}, 1000, false);
    addImageSprite(this, "login/progress.png", {0, -220}, 1001, false);
    addCenteredStrokeLabel(this, getDictText(texts, "getdata"), Color::White, 24, {0, -260}, 1002);
}

// Polls until the picker's list is built, then leaves for the next scene. The zone is set before
// the switch, so the new scene finds it ready.
void LoginLayer::waitCards() {
    if (!CardSelect::getInstance(1)->listBuilt) return;
    unschedule(&LoginLayer::waitCards);
    // Somebody else may have fought on this phone since. Older games have not noted who it was.
    const std::string fighter = SetupBase().getSetup("zone_user");
    const bool isHis = fighter.empty() || fighter == baseInfo.gameUserInfo.text("user_id");
    // The stored zone counts from level 6 on: at level 5 it is 0 whatever is stored, and at level
    // 6 a zone noted by another player gives 0, too.
    baseInfo.currentZoneId = getLevel() > 5 && isHis ? stringToInt(SetupBase().getSetup("zone")) : 0;
    FactorManage::switchScene(baseInfo.guideStep == GuideLayer::Prologue ? NextScene::Story : NextScene::Main);
}
