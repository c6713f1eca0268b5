/*
 * Keeps the big-skill power of the player's three front lanes and shows it as a bar and a button
 * for each. powerUp() fills a bar, powerReady() arms the buttons when the turn allows it, noMove()
 * disarms one, and bigSkillReady() drains the lane. All of them index by lane, and a button's
 * itemId is "1" while it is armed, else "0". Until addPowerBars() has run, powerUp(), powerReady()
 * and noMove() return at once.
 */
#include "battle/Fight.h"

#include "battle/FrontCard.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "protocol/message.pb.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int GlowTag = 100;
constexpr float FullPower = 100;
constexpr Point ButtonCentre{48, 48};

}  // namespace

void Fight::addPowerBars() {
    // Entry 0 is a filler, so that lanes 1 to 3 serve as indexes directly.
    powerBars = {nullptr};
    skillItems = {nullptr};
    for (int lane : {1, 2, 3}) {
        const float x = 140.f * float(lane) - 280;
        const FrontCard* card = leftCards[lane];
        ProgressBar* bar = ProgressBar::create("battle/power.png");
        bar->setPosition(x, -310);
        bar->setScale(1.1f, 0.5f);
        bar->setVisible(card != nullptr);
        addChild(bar, baseZOrder + 192);
        powerBars.push_back(bar);

        // The fourth character of the id picks the border; an empty lane or a shorter id gets 4.
        const std::string grade = card && card->cardId.size() > 3 ? card->cardId.substr(3, 1) : "4";
        CustomMenuItem* item = createPngPressItem(this, "cards/headborder" + grade, &Fight::menuCallBack, {x, -270});
        item->setTag(BigSkillItem);
        item->itemNumber = lane;
        item->itemId = "0";
        item->setScale(0.95f);
        item->setColor(Dimmed);
        item->setVisible(card != nullptr);
        // A menu follows one finger, and skills that strike together are fired with two thumbs.
        CustomMenu* head = CustomMenu::create(touchPriority - 1);
        head->setPosition(0, 0);
        head->addChild(item);
        addChild(head, menu->getZ());
        skillItems.push_back(item);
        if (Sprite* glow = addImageSprite(item, "battle/spgreen.png", ButtonCentre, 10, false)) {
            glow->setTag(GlowTag);
            glow->setOpacity(0);
        }
        // Not before this point: an empty lane needs its hidden bar and button too, or later lanes
        // would slip to a lower index.
        if (!card) continue;
        addImageSprite(item, getCardHeadPath(card->cardId, false), ButtonCentre, -1, false);
        if (Sprite* border = addImageSprite(this, "battle/powerborder.png", {x, -310}, baseZOrder + 191, false))
            border->setScale(1.05f, 0.5f);
    }
}

/// Full bars stay full and remember what was too much.
void Fight::powerUp(int lane, int amount) {
    if (lane < 1 || lane >= int(powerBars.size())) return;
    const float before = skillPower[lane];
    skillPower[lane] += float(amount);
    // A lane at 130 that gains 20 holds 150 and is not animated again. From a full bar only a
    // drain to exactly 0 gets past this check, so that the bar runs empty.
    if (before >= FullPower && skillPower[lane] != 0) return;
    powerBars[lane]->runAction(Action::progress(0.2f, before * 100 / FullPower, skillPower[lane] * 100 / FullPower));
    if (skillPower[lane] >= FullPower) turnGlow(lane, true);
}

void Fight::powerReady(bool arm) {
    if (skillItems.empty()) return;
    // With the result known or the last turn reached, all lanes are disarmed, however full they
    // are.
    arm = arm && !resultKnown && !isLastTurn();
    bool anyReady = false;
    for (int lane : {1, 2, 3}) {
        const bool ready = arm && skillPower[lane] >= FullPower && leftCards[lane] && !leftCards[lane]->held;
        skillItems[lane]->setColor(ready ? Color::White : Dimmed);
        skillItems[lane]->itemId = ready ? "1" : "0";
        turnGlow(lane, ready);
        anyReady |= ready;
    }
    if (!anyReady || powerFull || !isGuideStepOpen(GuideLayer::BigSkill)) return;
    powerFull = true;
    createHelpMode(4, {0, 0});
}

void Fight::noMove(int lane) {
    if (lane < 1 || lane >= int(skillItems.size())) return;
    turnGlow(lane, false);
    skillItems[lane]->setColor(Dimmed);
    skillItems[lane]->itemId = "0";
}

/// A full bar lets it shine; it turns while the skill can be fired.
void Fight::turnGlow(int lane, bool on) {
    Node* glow = skillItems[lane]->getChildByTag(GlowTag);
    if (!glow) return;
    // powerReady() comes here turn after turn; without the stop, rotations would pile up.
    // Switching off leaves the opacity as it is, so a full bar still shines.
    glow->stopAllActions();
    if (!on) return;
    glow->setOpacity(255);
    glow->runAction(Action::forever(Action::rotateBy(20, 600)));
}

void Fight::bigSkillReady(bool playerSide, int lane, float delay) {
    FrontCard* card = cardAt(playerSide ? leftCards : rightCards, lane);
    if (card) card->showSkill(delay, frameDelay);
    if (!playerSide || lane < 1 || lane >= int(powerBars.size())) return;
    // A fill that is still running would work against the drain. noMove() only ends the turning of
    // the glow, hence its opacity is cleared separately below.
    powerBars[lane]->stopAllActions();
    powerUp(lane, -int(skillPower[lane]));
    noMove(lane);
    if (Node* glow = skillItems[lane]->getChildByTag(GlowTag)) glow->setOpacity(0);
}
