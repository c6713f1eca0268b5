/*
 * Answers the buttons of the battle: speed, skipping, torn clothes and big skills. menuCallBack
 * sorts the presses by tag. A big skill goes from fireBigSkill to skillCallBack, which collects
 * lanes until waitNextSkill sends them to the server; skillCallBackOk takes the answer and
 * playFiredSkills shows the new turns. Meanwhile paused, attackDone and skillRequestBusy mark the
 * battle as waiting, and handling the answer sets them again.
 */
#include "battle/Fight.h"

#include "battle/FightService.h"
#include "battle/FrontCard.h"
#include "data/SetupBase.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "engine/stage/TimeScale.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "protocol/message.pb.h"
#include "tutorial/GuideLayer.h"

namespace {

/// The server does not know this battle any more.
constexpr int BattleGone = 902;
/// Big skills that are fired within this time strike together.
constexpr float GatherSeconds = 1.2f;

}  // namespace

void Fight::menuCallBack(Node* node) {
    if (!touchEnabled || battleOver) return;
    // While clothes tear, a press on any button only brings the chosen speed back. The button's
    // own action is not run.
    if (clothBreakPause) return setSpeed();
    switch (node->getTag()) {
        case SlowerItem:
            return changeSpeed(1, "1");
        case FasterItem:
            return changeSpeed(1.5f, "2");
        case FastestItem:
            return changeSpeed(3, "3");
        case EndNowItem:
            node->setVisible(false);
            menu->getChildByTag(SkipItem)->setVisible(true);
            Director::get().getTouches().changeMeaning();
            return endCallBack(1);
        case SkipItem:
            if (skipLocked) return ErrorManage::showMsg(fightTexts->getText("NoLevelSkip"));
            skipPressed = true;
            return endCallBack(0);
        case BigSkillItem:
            return fireBigSkill(static_cast<CustomMenuItem*>(node));
        case ClothBreakItem:
            return toggleClothBreaks(node);
    }
}

// The setting stores the number of the step, not the factor: "2" stands for 1.5.
void Fight::changeSpeed(float speed, const char* setting) {
    baseInfo.battleSpeed = speed;
    SetupBase().setSetup("speed", setting);
    setSpeed();
}

/// Also ends the slow motion of clothes that tear.
void Fight::setSpeed() {
    letSpeedGo();
    TimeScale::hold(this, baseInfo.battleSpeed);
    // Speed 1 offers Faster, 1.5 offers Slower, and 3 hides both.
    menu->getChildByTag(FasterItem)->setVisible(baseInfo.battleSpeed < 1.5f);
    menu->getChildByTag(SlowerItem)->setVisible(baseInfo.battleSpeed >= 1.5f && baseInfo.battleSpeed < 2);
}

void Fight::letSpeedGo() {
    for (const Lineup* cards : {&leftCards, &rightCards})
        for (FrontCard* card : *cards)
            if (card) TimeScale::release(card);
    TimeScale::release(this);
}

void Fight::toggleClothBreaks(Node* item) {
    baseInfo.showBreak = !baseInfo.showBreak;
    item->setColor(baseInfo.showBreak ? Color::White : Dimmed);
    SetupBase().setSetup("showbreak", baseInfo.showBreak ? "1" : "0");
    ErrorManage::showMsg(fightTexts->getText(baseInfo.showBreak ? "BreakOn" : "BreakOff"));
}

void Fight::fireBigSkill(CustomMenuItem* item) {
    const int lane = item->itemNumber;
    // In the last turn, or outside the states Turns and Attack, a press sends nothing and only
    // calls powerReady(false).
    if (isLastTurn() || (roundState != Turns && roundState != Attack)) return powerReady(false);
    if (!leftCards[lane] || leftCards[lane]->held || item->itemId != "1") return;
    if (powerFull) {
        GuideLayer::report(GuideLayer::BigSkill, GuideLayer::Shown);
        powerFull = false;
    }
    paused = true;
    roundShow(true);
    bigSkillReady(true, lane, 0);
    skillCallBack(lane);
}

void Fight::skillCallBack(int lane) {
    // The list is emptied only when no request is open, so lanes 1 and 3 fired within the window
    // go out together.
    if (!skillRequestBusy) firedSkills.clear();
    skillRequestBusy = true;
    attackDone = false;
    firedSkills.push_back(lane);
    scheduleOnce(&Fight::waitNextSkill, GatherSeconds);
}

void Fight::waitNextSkill() {
    powerReady(false);
    ask(Asker::Speaker, &Fight::skillCallBackOk, FightService::getInstance(), [this] {
        _Fight_Params& params = FightService::fightParams;
        params.battleId = battle->battleid();
        params.strongStartRound = roundNumber;
        // Names the turn after the current one; playFiredSkills starts reading at the same index.
        params.strongStartCardRound = cardIndex + 1;
        params.strongAutoStart = 0;
        params.done = 0;
        params.skillPositions = firedSkills;
        return FightService::getInstance()->battleSkill();
    });
}

/// Whatever the server says, the battle goes on, or ends.
void Fight::skillCallBackOk(void*) {
    const int errorCode = FightService::errorCode;
    if (errorCode > 0) closeDetails();
    if (errorCode == BattleGone) return refuse(errorCode);
    skillRequestBusy = false;
    paused = false;
    if (errorCode > 0) {
        if (!waitingEnd) ErrorManage::showErrorMsg(errorCode);
        attackDone = true;
    } else {
        // The new record must be taken first, since playFiredSkills looks for the fired skills in
        // it.
        takeBattle();
        powerReady(true);
        playFiredSkills();
    }
    endIfAsked();
}

/// The server has put them right behind the turn that is on.
void Fight::playFiredSkills() {
    const auto countStrong = [this](int turn) {
        return turn < getRound().card_size() ? getRound().card(turn).strongattackcount() : 0;
    };
    const int first = cardIndex + 1;
    const int count = countStrong(first);
    for (int i = 0; i < count; ++i) bigSkill(getRound().card(first + i), 0);
    // Skills that were fired earlier in this turn have been shown, if the record still has them.
    const int mostShown = extraAttacks + count;
    // Walks over the groups of skills, reading the size of each from its first turn. Two skills
    // shown earlier and one new give mostShown 3: the count starts at 1, finds 2 at first + 1 and
    // stops at 3. If the record has dropped the older ones, it finds 0 there and stays at 1.
    extraAttacks = count;
    while (extraAttacks < mostShown && countStrong(first + extraAttacks) > 0)
        extraAttacks += countStrong(first + extraAttacks);
    // As long as AttackOk is still scheduled, the attack counts as not done.
    attackDone = !isScheduled(&Fight::AttackOk);
    skillDamageUp(count);
}

void Fight::skillDamageUp(int count) {
    if (count < 1) return;
    const auto addSign = [this](const std::string& picture, float x, float delay, float seconds) {
        Sprite* sign = addImageSprite(this, picture, {x, 0}, 500, false);
        if (!sign) return;
        sign->setRotation(-30);
        sign->setScale(6);
        sign->setVisible(false);
        sign->runAction(Action::sequence({Action::wait(delay), Action::show(), Action::scaleTo(0.1f, 1.2f),
                                          Action::wait(seconds), Action::fadeOut(0.2f), Action::removeSelf()}));
    };
    // Both signs begin to fade after 1.1 seconds: 0 + 0.1 + 1 for this one and 0.3 + 0.1 + 0.7 for
    // the next.
    addSign("battle/damage.png", 0, 0, 1);
    addSign(count == 1 ? "battle/80.png" : count == 2 ? "battle/110.png" : "battle/150.png", 160, 0.3f, 0.7f);
}
