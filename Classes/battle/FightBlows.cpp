/*
 * Plays the plain blows of a turn from the battle record: moving cards, floating numbers, shakes
 * and torn clothes. physicalStart picks attacker and target, sends the card off with strike and
 * leaves the damage entries to takeBlows, which calls answerBlow, changeNum and the shakes. They
 * share stepDelay, the time in seconds at which the next thing is due, so the order of the calls
 * decides the timing. changeNum only queues a number; power, clothes and the health bar follow in
 * changeN, once its delay has passed.
 */
#include "battle/Fight.h"

#include <cmath>
#include <cstdlib>

#include "battle/BattleSkills.h"
#include "battle/EffectShow.h"
#include "battle/FrontCard.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/NumberSprite.h"
#include "frame/widgets/ShakeAction.h"
#include "protocol/message.pb.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int HugeDamage = 800;
constexpr int ShootsFromAfar = 8;

/// Answers that leave no miss to be seen.
constexpr int Parries[] = {WindInTheSails, ShieldWall};
/// Leaders' answers to blows that are shown with the spells, as the mirror's are.
constexpr int QuietHeroAnswers[] = {OathOfThorns, SilentOath};

}  // namespace

// Looks for the target straight ahead first, then at places 1 to 3 in order. Nothing happens if
// the attacker's place is empty or the turn sets frontnomove.
void Fight::physicalStart(const protocol::Round_Card& turn, bool normalTurn) {
    const bool left = turn.ishero1() == 1;
    const Lineup& attackers = getAttackCards(turn.ishero1());
    const Lineup& defenders = getDefendCards(turn.ishero1());
    const int place = turn.cardposition();
    FrontCard* attacker = cardAt(attackers, place);
    if (!attacker || turn.frontnomove()) return;
    FrontCard* target = cardAt(defenders, place);
    for (int other = 1; !target && other < 4; ++other) target = cardAt(defenders, other);
    Point way;
    if (target) {
        way = target->getParent()->getPosition() - attacker->getParent()->getPosition();
        // The distance is kept without direction, as strike puts the sign back for each side, and
        // 100 is taken off so that the card stops short. Lane 1 against lane 1 is 240 - (-120) =
        // 360, so way.x becomes 260 whichever side attacks.
        way.x = std::abs(way.x) - 100;
    }
    if (!left && bossSprite) BossSkill();

    bool moved = false;
    // An extra turn of the card that is already striking gets no second movement. Its blows follow
    // 0.2 seconds after the last damage that takeBlows noted in damageTimer.
    if (!normalTurn && place == attackPosition && damageTimer > 0) {
        // The card is still at it.
        stepDelay = damageTimer + 0.2f;
    } else {
        EffectShow* hit =
            initEffect(attacker->atkType == ShootsFromAfar ? ShotHit : PlainHit, baseZOrder, attackers, attacker);
        stepDelay = showEffect(hit, stepDelay, attackers, defenders, attacker, target, 0);
        // strike reads stepDelay as the moment of impact, so it must run after showEffect has set
        // it and before takeBlows moves it on.
        strike(attacker, way, left, normalTurn);
        moved = true;
    }
    takeBlows(turn, target, normalTurn);
    if (normalTurn && moved) stepDelay += 0.5f;
}

/// `way` leads to just before the target, seen from the own side.
void Fight::strike(FrontCard* attacker, Point way, bool left, bool normalTurn) {
    const float time = stepDelay;
    const float side = left ? 1 : -1;
    const auto squeeze = [](float seconds, float height) { return Action::scaleTo(seconds, cardScale, height); };
    std::vector<Ref<Action>> steps;
    const int skillId = attacker->activeSkill.skillId;
    if (!normalTurn) {
        // The moves add up to zero, which brings the card back to the origin of its lane: (way.x -
        // 30) + 200 - (way.x + 170) sideways and (way.y + 30) - 90 + (60 - way.y) in height. The
        // first move is absolute and the others are relative, so a change to one has to be
        // balanced in the rest.
        steps = {Action::wait(time - 0.8f),
                 squeeze(0.1f, 0.05f),
                 Action::moveTo(0.1f, {side * (way.x - 30), way.y + 30}),
                 Action::scaleTo(0.1f, cardScale),
                 Action::wait(0.2f),
                 Action::moveBy(0.1f, {200 * side, -90}),
                 Action::wait(0.4f),
                 Action::moveBy(0.3f, {-side * (way.x + 170), 60 - way.y})};
        // Runs beside the steps above and starts at time - 0.5, just when their last scaling ends
        // (-0.8 plus three times 0.1), so the two do not pull at the scale together.
        attacker->runAction(Action::sequence(
            {Action::wait(time - 0.5f), Action::scaleTo(0.3f, 1.1f), Action::scaleTo(0.1f, cardScale)}));
        attacker->activeCard(time - 0.5f);
    } else if (skillId == FalconDive) {
        steps = {Action::wait(time - 0.8f),
                 Action::moveBy(0.6f, {-30 * side, 30}),
                 Action::moveBy(0.4f, {1060 * side, way.y - 200}),
                 Action::scaleTo(0.1f, 0.001f),
                 Action::moveBy(0.4f, {-1030 * side, 170 - way.y}),
                 squeeze(0.1f, 0.6f),
                 Action::scaleTo(0.1f, cardScale)};
    } else if (skillId == LongShot || skillId == TwinArrows) {
        steps = {Action::wait(time - 0.1f), Action::moveBy(0.1f, {60 * side, way.y}), Action::wait(0.4f),
                 Action::moveBy(0.1f, {-60 * side, -way.y})};
    } else {
        steps = {Action::wait(time - 0.8f), squeeze(0.1f, 0.6f),
                 squeeze(0.1f, 0.05f),      Action::moveBy(0.1f, {side * way.x, way.y}),
                 squeeze(0.1f, 0.6f),       Action::scaleTo(0.1f, cardScale),
                 Action::wait(0.7f),        Action::moveBy(0.1f, {-side * way.x, -way.y})};
    }
    steps.push_back(Action::call(this, &Fight::waitAction));
    attacker->runAction(Action::sequence(steps));
}

/// Back on its shield, which has bobbed on meanwhile.
void Fight::waitAction(Node* node) {
    auto* card = static_cast<FrontCard*>(node);
    // addShields lets the shield swing from -5 to 15, so the card lands at a height from 20 to 40.
    // In a lane without a shield it stays where the steps left it.
    if (Node* shield = card->getParent()->getChildByTag(ShieldTag))
        card->setPosition(card->homePoint.x, shield->getPosition().y + 25);
    card->attackEnd(0, frameDelay);
}

/// Whoever whirls through the whole front row misses nobody that he did not aim at.
bool Fight::bDamage(int position, const Lineup& attackers) const {
    const FrontCard* attacker = cardAt(attackers, attackPosition);
    // takeBlows asks this for entries without damage. With the whirl and attackPosition 2, such an
    // entry for place 1 gives false and is passed over whole, while one for place 2 gives true and
    // can show a miss.
    return !attacker || attacker->activeSkill.skillId != WhirlOfBlades || position == attackPosition;
}

void Fight::takeBlows(const protocol::Round_Card& turn, FrontCard* target, bool normalTurn) {
    const bool left = turn.ishero1() == 1;
    const Lineup& attackers = getAttackCards(turn.ishero1());
    FrontCard* attacker = cardAt(attackers, turn.cardposition());
    FrontCard* opposite = getDefendCard(turn.ishero1(), turn.cardposition());
    bool screenShaken = false;
    int shakenLane = -1;
    for (int i = 0; i < turn.damage_size(); ++i) {
        const protocol::Round_Damage& damage = turn.damage(i);
        const int place = damage.cardposition();
        const int points = damage.damagephysical();
        if (points > 0) {
            changeNum(left, points, stepDelay, place, 0, true, damageStyle);
            if (damageStyle == Scattered) stepDelay += 0.1f;
            if (normalTurn) damageTimer = stepDelay;
        } else if (!bDamage(place, attackers)) {
            continue;
        }
        // A loss is positive and healing negative, and changeN shows a number on the side opposite
        // to byLeft. So !left with a negated value heals the attacker's side.
        if (damage.suckhp() > 0) changeNum(!left, -damage.suckhp(), stepDelay, place, 0, false, 0);
        const bool parried = damage.reflectphysical() > 0 && answerBlow(damage, target, attacker, left);
        if (!opposite) continue;
        if (points == 0) {
            if (!parried) stepDelay = opposite->missStart(stepDelay, frameDelay);
            continue;
        }
        stepDelay = opposite->defenceStart(stepDelay, frameDelay, i);
        const bool huge = points > HugeDamage;
        const float strength = huge ? 18 : 12;
        if (!screenShaken) shakeScreen(stepDelay - 0.2f, strength, huge ? 1.08f : 1.05f);
        screenShaken = true;
        const int lane = getLane(place);
        // Only a change of lane starts a new shake: entries for lanes 1, 1, 2 give two shakes, 1,
        // 2, 1 give three.
        if (lane != shakenLane) shakeLane(!left, lane, strength);
        shakenLane = lane;
    }
}

/// True when the answer was a parry.
bool Fight::answerBlow(const protocol::Round_Damage& damage, FrontCard* target, FrontCard* attacker, bool left) {
    bool parried = false;
    const float time = stepDelay - 2.3f;
    for (const protocol::Round_SkillEffect& answer : damage.enemyheroskill()) {
        if (isOneOf(answer.skillid(), QuietHeroAnswers)) continue;
        skill(answer.skillid(), answer.skillcontinue(), target, attacker, time);
        parried |= isOneOf(answer.skillid(), Parries);
    }
    for (const protocol::Round_SkillEffect& answer : damage.enemyfrontskill())
        if (answer.skillid() != MirrorOfLight) skill(answer.skillid(), answer.skillcontinue(), target, attacker, time);
    changeNum(!left, damage.reflectphysical(), stepDelay, damage.cardposition(), 0, false, 0);
    return parried;
}

void Fight::shakeScreen(float time, float strength, float zoom) {
    const auto shake = [=](Node* picture, float largest) {
        std::vector<Ref<Action>> steps{Action::wait(time), Action::scaleTo(0.01f, largest)};
        // Equal neighbours in the list hold the picture still for 0.04 seconds. The moves are
        // absolute, so the picture ends at the origin wherever it was before.
        for (float y : {strength, -strength, -strength, strength, strength, -strength, -strength, strength})
            steps.push_back(Action::moveTo(0.04f, {0, y}));
        steps.push_back(Action::scaleTo(0.01f, 1));
        steps.push_back(Action::moveTo(0.01f, {0, 0}));
        picture->runAction(Action::sequence(steps));
    };
    shake(background, zoom);
    if (skillScene) shake(skillScene, 1.01f);
}

/// A shake ends where it began, which is anywhere when it began during another one.
void Fight::shakeLane(bool left, int lane, float strength) {
    Node* layer = (left ? leftLayers : rightLayers)[lane];
    layer->runAction(Action::sequence({Action::wait(stepDelay - 0.2f), ShakeAction::create(0.15f, strength, strength),
                                       Action::call(layer, [=] { layer->setPosition(getLanePoint(left, lane)); })}));
}

// Begins at once, whatever stepDelay says, and needs a bossSprite. It ends at opacity 0, as
// groupsInit created it, so it can be played again.
void Fight::BossSkill() {
    bossSprite->runAction(Action::sequence({Action::fadeIn(0.4f), Action::scaleTo(0.05f, 1.3f),
                                            Action::scaleTo(0.1f, 1), Action::wait(0.4f), Action::fadeOut(0.4f)}));
}

float Fight::changeNum(bool byLeft, int value, float delay, int position, int kind, bool physical, int style) {
    if (value == 0 && kind == 0) return 0;
    const DamageNumberRecord record{byLeft, value, kind, position, physical, style};
    runAction(Action::sequence({Action::wait(delay), Action::call(this, [this, record] { changeN(record); })}));
    logLine("damage:%s(%d)%d", byLeft ? "left" : "right", position, value);
    return delay + 0.1f;
}

void Fight::changeN(const DamageNumberRecord& record) {
    const bool onLeft = !record.byLeft;
    const Lineup& cards = onLeft ? leftCards : rightCards;
    FrontCard* card = cardAt(cards, record.position);
    const int place = card ? record.position : 0;
    if (!card) card = cards[0];

    if (isFrontPlace(place)) {
        // A loss on a left front card gives power, 20 up to 800 points and 30 above, and healing
        // gives none. On the right a number gives 10 whatever its value.
        if (!onLeft)
            powerUp(place, 10);
        else if (record.value > 0)
            powerUp(place, record.value > HugeDamage ? 30 : 20);
        // With 1000 health, 501 points tear the clothes and 500 do not.
        if (record.value > card->hp / 2) tearClothes(card, onLeft);
    }
    Point point(onLeft ? leftCenterX : rightCenterX, leftCenterY - 100);
    if (place > 0) point = card->getParent()->getPosition();
    showNumber(record, point);
    (onLeft ? leftHpLoss : rightHpLoss) += record.value;
    // The loss counter has just taken the value with its sign, so 300 lost and 100 healed leave
    // 200.
    changeBar(0, onLeft, 0);
}

void Fight::showNumber(const DamageNumberRecord& record, Point point) {
    const bool heavyStyle = record.style == Heavy;
    const bool huge = std::abs(record.value) > HugeDamage;
    NumberSprite* number = NumberSprite::create();
    if (record.value > 0 && heavyStyle)
        number->createByNum(-record.value, "", "yellow", 64, 12, true);
    else if (record.value != 0)
        number->createNum(-record.value, record.value > 0 ? "red" : "green", true);
    else
        number->createFont(record.kind == 2 ? "Immune" : "Miss", "green");
    number->showBTS(0, (huge ? 6.f : 4.f) + (heavyStyle ? 2 : 0), heavyStyle && record.value > 0 ? 1.2f : 1);
    if (heavyStyle) {
        number->runAction(Action::sequence({Action::wait(0.7f), Action::scaleTo(0.3f, 2.25f)}));
        number->fadeOutRemove(0.2f);
    } else {
        // Starts 40 lower and rises by 40, so the number stops at the point itself. The move is
        // relative and waits 0.1 seconds, therefore the position may be set further down.
        point.y -= 40;
        number->runAction(Action::sequence({Action::wait(0.1f), Action::moveBy(0.4f, {0, 40})}));
        number->fadeOutRemove(0.5f);
    }
    // A random value of 0.5 gives no shift sideways and 50 upwards; 0 gives 120 to the left and
    // none upwards.
    if (record.style == Scattered) point += Point((2 * randomFloat() - 1) * 120, randomFloat() * 100);
    number->setPosition(point);
    addChild(number, baseZOrder + 150);
}

/// A blow that takes more than half of the card's health. The battle waits, and the player may cut that short.
void Fight::tearClothes(FrontCard* card, bool left) {
    const float before = clothBreakDelay;
    clothBreakDelay = card->showBreak(before);
    // If the delay has not grown, there is nothing to wait for, and neither pause nor power
    // follows.
    if (clothBreakDelay <= before) return;
    clothBreakPause = true;
    scheduleOnce(&Fight::clothBreakOk, clothBreakDelay);
    if (left && !resultKnown) powerUp(card->position, 100);
    if (!left && isGuideStepOpen(GuideLayer::TornClothes)) createHelpMode(7, {0, 0});
}

void Fight::clothBreakOk() {
    clothBreakDelay = 0;
    clothBreakPause = false;
    setSpeed();
}
