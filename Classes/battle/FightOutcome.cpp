#include "battle/Fight.h"

#include <algorithm>
#include <utility>

#include "arena/ArenaLayer.h"
#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "cards/CardInfo.h"
#include "cards/SkillShow.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/helpers/SoundManager.h"
#include "frame/screens/CallBack.h"
#include "frame/screens/ErrorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentShow.h"
#include "story/HeroStory.h"
#include "training/ElvesShow.h"
#include "world/WorldLayer.h"

/// 1 when the player does not want to fire any more skills: the server fights the rest, and the battle plays on. 0 at
/// the end, or when the player has seen enough.
void Fight::endCallBack(int endNow) {
    if (resultKnown) return showEnd();
    if (isPolling()) {
        waitingEnd = endNow;
        return coverAnswers();
    }
    this->endNow = endNow;
    paused = true;
    // Skills that were fired this very moment come too late.
    unschedule(&Fight::waitNextSkill);
    if (skillRequestBusy) attackDone = !isScheduled(&Fight::AttackOk);
    skillRequestBusy = false;
    powerReady(false);
    if (endNow == 0) letSpeedGo();
    askForEnd();
}

void Fight::endIfAsked() {
    if (waitingEnd) endCallBack(*std::exchange(waitingEnd, std::nullopt));
}

void Fight::defenceWait() {
    endCallBack(0);
}

/// The server fights on from the turn that is on, and between two rounds from the next one: what the player has seen
/// stands. After the last round there is nothing left to fight.
void Fight::askForEnd() {
    ask(Asker::Player, &Fight::endCallBackOk, FightService::getInstance(), [this] {
        const bool betweenRounds = roundState == Begin || roundState == EndOfRound;
        const int firstRound = roundNumber + (betweenRounds ? 1 : 0);
        const bool fightsOn = endNow && firstRound <= battle->round_size();
        _Fight_Params& params = FightService::fightParams;
        params.battleId = battle->battleid();
        params.strongAutoStart = fightsOn;
        params.strongStartRound = fightsOn ? firstRound : 1;
        params.strongStartCardRound = fightsOn ? cardIndex + 1 : 1;
        params.done = !fightsOn;
        return askService();
    });
}

void Fight::endCallBackOk(void*) {
    if (FightService::errorCode > 0) {
        ErrorManage::showErrorMsg(FightService::errorCode);
        battleOver = true;
        return endBattle();
    }
    unschedule(&Fight::defenceWait);
    takeResult();
    resultKnown = true;
    // The outcome is the server's: a big skill may have struck there whose answer never came here.
    if (FightService::battle.has_hero1()) takeBattle();
    if (!endNow) return showEnd();
    paused = false;
    endIfAsked();
}

void Fight::showEnd() {
    if (battleOver) return;
    battleOver = true;
    rewardInfo["level"] = baseInfo.gameUserInfo.text("level");
    rewardInfo["hp"] = baseInfo.gameUserInfo.text("hp");
    if (fightKind == Zone || fightKind == Demon || fightKind == Boss) keepZones();
    if (fightKind == Arena) keepArena();

    const int left = battle->hero1().lefthp();
    const int right = battle->hero2().lefthp();
    logLine("end: hp1 - %d/ hp2 - %d", left, right);
    const int stars = gradeOutcome();
    clearBoard();
    // Who has watched to the end sees the beaten side's bar run out, however the sums came out.
    leftHpLoss = skipPressed ? leftHp - left : leftHp;
    rightHpLoss = skipPressed ? rightHp - right : rightHp;
    if (skipPressed || !playerWon) changeBar(0, true, 0);
    if (skipPressed || playerWon) changeBar(0, false, 0);

    auto* end = new FightEnd("", stars);
    end->setTaskList(taskList, ucardList);
    end->fight = this;
    end->won = playerWon;
    addChild(end, baseZOrder + 450);
    loseCards(playerWon ? rightCards : leftCards);
    end->Show();
}

void Fight::keepZones() {
    if (outcome.helpCount > 0) baseInfo.helpCount = outcome.helpCount;
    auto* map = dynamic_cast<WorldLayer*>(callerLayer.get());
    if (!map) return;
    map->enchantmentInfo = outcome.result;
    const auto before = std::exchange(map->zones, {});
    for (const FieldMap& zone : outcome.rows) {
        const int number = zone.number("zone_num");
        map->zones[number] = zone;
        // A battle does not tell how many fight there.
        map->zones[number]["fightuser_num"] = findRow(before, number).text("fightuser_num");
    }
    map->zonesReplyTime = outcome.receivedAt;
}

void Fight::keepArena() {
    const FieldMap& result = outcome.result;
    arenaColdTimeEnd = result.number("arena_time") + outcome.receivedAt;
    auto* arena = dynamic_cast<ArenaLayer*>(callerLayer.get());
    if (!arena) return;
    arena->opponentList = outcome.rows;
    arena->reviewVmapView(outcome.viewNumbers);
    arena->reviewColdTime(outcome.coldTime - int(clockSeconds() - outcome.receivedAt));
    arena->fightInfo["exploit_rank"] = result.text("exploit_rank");
    arena->fightInfo["status"] = std::to_string(battle->ishero1win());
}

/// How clear the outcome was, from 1 to 3, by the health that the winner has left.
int Fight::gradeOutcome() {
    playerWon = battle->ishero1win() != 0;
    if (fightKind == Boss || fightKind == Demo) return 2;
    const protocol::Hero& winner = playerWon ? battle->hero1() : battle->hero2();
    const long long fifths = 5LL * winner.lefthp();
    const long long most = playerWon ? leftHpMax : rightHpMax;
    return fifths < most ? 1 : fifths > 4 * most ? 3 : 2;
}

/// The cards stay, and the bars; everything else ends here, also what was still to come.
void Fight::clearBoard() {
    unscheduleAll();
    stopAllActions();
    disableTouch();
    unregisterTouch();
    letSpeedGo();
    clothBreakPause = false;
    menu = nullptr;
    powerBars.clear();
    skillItems.clear();
    const std::vector<Ref<Node>> nodes = getChildren();
    for (const Ref<Node>& node : nodes)
        if (node->getZ() > baseZOrder + 10) node->removeFromParent();
    closeDetails();
    SoundManager::getInstance()->unLoadAllAudio();
}

void Fight::loseCards(const Lineup& cards) {
    for (FrontCard* card : cards)
        if (card) card->waitRemove(0, frameDelay);
}

/// The details of a card, its skills, an elf or gear would lie over the result. Those of a card hold the time, too,
/// which a message needs to open.
void Fight::closeDetails() {
    for (int tag : {CardInfo::Tag, SkillShow::Tag, ElvesShow::Tag, EquipmentShow::Tag})
        Director::get().getRunningScene()->removeChildByTag(tag);
}

void Fight::endBattle() {
    if (!battleOver || !endBattleOnce) return;
    endBattleOnce = false;
    closeDetails();
    // Without its control the map draws no lesson from a battle that an error broke off.
    setMapControl(resultKnown);
    handBack();
    setMapControl(true);
    if (ownerLayer) ownerLayer->callMeBack(playerWon);
    exitAction(this);
    // Until it has gone: one tap too many on the result is not for what it still hides.
    NoTouchLayer::show();
}

void Fight::giveMusicBack() {
    const bool outdoors = fightKind == Story || fightKind == Demo || isOnWorldMap();
    SoundManager::getInstance()->playMusic(outdoors ? "audio/world/01.mp3" : "audio/city/01.mp3", true);
}

void Fight::handBack() {
    if (fightKind != Demo) giveMusicBack();
    if (isOnWorldMap() || fightKind == Trial || fightKind == Tower)
        if (auto* caller = dynamic_cast<CallBack*>(callerLayer.get())) caller->callBack(playerWon);
    if (auto* map = isOnWorldMap() ? dynamic_cast<WorldLayer*>(callerLayer.get()) : nullptr) map->resetTaskAlert();
    if (fightKind == Story)
        if (auto* chapter = dynamic_cast<HeroStory*>(callerLayer.get())) chapter->endBattleCallBack(playerWon);
    if (fightKind == Arena)
        if (auto* arena = dynamic_cast<ArenaLayer*>(callerLayer.get())) {
            arena->fightInfo["arena_time"] = std::to_string(std::max(arenaColdTimeEnd - clockSeconds(), 0ll));
            arena->reviewInfo(playerWon);
        }
}
