/*
 * Takes a battle from its opening to the point where its record can be played. A new battle goes
 * from openOverScene to Start, which stores the request values and asks the service; StartOk then
 * copies the record and hands over to getFight, or refuse ends it. A recorded battle is copied in
 * the constructor instead and begins in onEnter. The request parameters and answers are static
 * members of FightService, so they are filled just before asking and copied right after the
 * answer.
 */
#include "battle/Fight.h"

#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "battle/TidyBattle.h"
#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/CallBack.h"
#include "frame/screens/ErrorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "world/WorldLayer.h"

namespace {

constexpr int NoLeader = 1402;
constexpr int NoOpponent = -300;

}  // namespace

Fight::Fight() : Fight(nullptr) {}

Fight::Fight(Listener<bool>* owner) : battle(new protocol::Battle), ownerLayer(owner) {
    baseInfo.worldPlayerMoving = false;
    touchPriority = -173;
}

// Sets the kind before the layer is put on the stage, which makes onEnter start the playing. The
// result is taken along here because no StartOk follows.
Fight::Fight(int kind) : Fight() {
    fightKind = kind;
    resultKnown = true;
    FightService::fightParams.strongAutoStart = 1;
    takeBattle();
    takeResult();
}

Fight::~Fight() = default;

void Fight::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    fightTexts = Dictionary::fromFile("plist/fight.plist");
    schedule(&Fight::fDamageTimer, 0.1f);
    // A battle opened over the running scene enters while its kind is still 0 and waits for
    // StartOk. Were the kind set earlier, playing would begin without a record and StartOk would
    // begin it again.
    if (fightKind != 0) getFight();
}

void Fight::onExit() {
    BasicPopLayer::onExit();
    // Speed and pause belong to the whole game, not to this layer, and would outlast it.
    letSpeedGo();
    NoTouchLayer::hide();
    Director::get().resume();
    // Taken away before its end, and neither the next battle nor another scene has brought music of its own.
    if (endBattleOnce && musicOwner == this && baseInfo.currentMusic.starts_with("audio/battle/")) giveMusicBack();
    // The map goes on waiting while the battle before still stands with its result. Once it has heard the outcome it
    // may have begun something else.
    if (endBattleOnce && !fightEndLayer) setMapControl(true);
    for (Lineup* cards : {&leftCards, &rightCards}) cards->clear();
    for (auto* bars : {&leftBars, &rightBars, &powerBars}) bars->clear();
    skillItems.clear();
}

bool Fight::onTouchBegan(Touch*) {
    if (clothBreakPause) setSpeed();
    return true;
}

bool Fight::isOnWorldMap() const {
    return fightKind == Zone || fightKind == Demon || fightKind == Boss || fightKind == Assault;
}

void Fight::setMapControl(bool control) {
    if (!isOnWorldMap()) return;
    if (auto* map = dynamic_cast<WorldLayer*>(callerLayer.get())) map->setBControl(control);
}

Fight* Fight::openOverScene(Node* caller, std::string background) {
    callerLayer = caller;
    sceneImage = std::move(background);
    setPosition(568, 320);
    FactorManage::getScene()->addChild(this, 300);
    return this;
}

void Fight::Start(int kind, std::string targetId, protocol::FightType fightType, int value) {
    // Must come first: the map check, the refusals and isSettledAtEnd below all read the kind.
    fightKind = kind;
    setMapControl(false);
    if (auto* map = isOnWorldMap() ? dynamic_cast<WorldLayer*>(callerLayer.get()) : nullptr) map->setBFiring(false);
    if (baseInfo.headCardId.empty()) return refuse(NoLeader);
    if (isOnWorldMap() && baseInfo.gameUserInfo.number("move") < 1) return refuse(errors::NoMove);

    // Arena, for example, gets true, sends strongAutoStart as 1 and has its result copied in
    // StartOk. Story gets false and sends 0, so StartOk leaves the result alone.
    resultKnown = !isSettledAtEnd();
    if (kind == Arena || kind == Assault) noSkipFlag = true;
    startVal = {fightType, value, baseInfo.gameUserInfo.text("user_id"), targetId};
    if (kind == Demon || kind == Assault) fightId = targetId;
    // The parameters are written inside the callable, so they are fresh whenever it runs, even if
    // another request has used them in between.
    ask(Asker::Player, &Fight::StartOk, FightService::getInstance(), [this] {
        _Fight_Params& params = FightService::fightParams;
        params.battleId.clear();
        params.strongAutoStart = resultKnown;
        params.done = 0;
        params.end = zoneParam;
        return askService();
    });
}

bool Fight::isSettledAtEnd() const {
    return fightKind == Story || fightKind == Trial || fightKind == Demo || fightKind == Assault || fightKind == Tower;
}

/// A battle begins and ends with the same request. False while the service has something else to do.
bool Fight::askService() {
    _Fight_Params& params = FightService::fightParams;
    params.fightType = startVal.fightType;
    params.mode = startVal.value;
    params.userId = startVal.userId;
    params.targetId = startVal.targetId;
    // The parameters outlive a request; positions left from an earlier one would go out with this.
    params.skillPositions.clear();
    FightService* service = FightService::getInstance();
    switch (fightKind) {
        case Zone:
        case Demon:
            return service->WorldFight();
        case Story:
            return service->StoryFight();
        case Arena:
            return service->challengePlayer(stringToInt(startVal.targetId));
        case Boss:
            return service->BossFight();
        case Duel:
            return service->PKFight(startVal.targetId);
        case Trial:
            return service->CarbonFight();
        case Demo:
            return service->DemoFight();
        case Assault:
            return service->AssaultFight();
        // Also catches any value without a case of its own: kind 4 would end up here.
        default:  // Tower
            return service->DemoTowerFight();
    }
}

/// The battle does not take place, or not any further.
void Fight::refuse(int errorCode) {
    // Without its control, which it gets back as this goes, the map neither counts this battle nor draws a lesson.
    setBFight();
    // Code 0 closes the battle without a message.
    if (errorCode != 0) ErrorManage::showErrorMsg(errorCode);
    removeFromParent();
}

void Fight::setBFight() {
    // A battle begun from a result pop-up frees that pop-up again and does not call the caller.
    if (fightEndLayer) {
        fightEndLayer->busy = false;
        // The demon may have been fought again. The player's list knows what another attack costs.
        if (fightKind == Demon && baseInfo.isInDoubt()) fightEndLayer->noWaitFinish();
    } else if (isOnWorldMap() || fightKind == Trial) {
        if (auto* caller = dynamic_cast<CallBack*>(callerLayer.get())) caller->callBack(false);
    }
}

void Fight::StartOk(void*) {
    if (FightService::errorCode != 0) return refuse(FightService::errorCode);
    takeBattle();
    if (resultKnown) takeResult();
    if (battle->hero2().card().empty()) return refuse(NoOpponent);
    getFight();
}

// The copy is this battle's own, so tidying works on it and later requests cannot change what is
// being played.
void Fight::takeBattle() {
    *battle = FightService::battle;
    tidyBattle(*battle);
}

void Fight::takeResult() {
    rewardInfo = FightService::reward;
    taskList = ServiceBase::vmapTasklist;
    ucardList = ServiceBase::vmapUCardlist;
    outcome = {FightService::result, FightService::vresult, FightService::vNumresult,
               stringToInt(FightService::nColdTime), FightService::iHelpCount};
    // The cold time counts from the answer, not from the end of the battle, which the player may
    // watch much later.
    outcome.receivedAt = clockSeconds();
    if (fightKind == Demon) rewardInfo["fight_id"] = fightId;
    // Without a level id the status would be filed under an empty key.
    if (fightKind == Trial && !rewardInfo.text("level_id").empty())
        baseInfo.heroTrials[rewardInfo["level_id"]] = rewardInfo["status"];
}

// Takes off a fixed step that must match the interval scheduled in onEnter. The values run on
// below 0, so only a positive one means waiting: 0.25 becomes 0.15, 0.05, then -0.05, and is over
// at the third call.
void Fight::fDamageTimer() {
    damageTimer -= 0.1f;
    bigSkillEndDelay -= 0.1f;
}
