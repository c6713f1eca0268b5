/*
 * Turns the server's account of the opening, the start and the end of a round into a timed show.
 * Nothing here waits: stepDelay is the shared clock, each step is set to begin at its value and
 * then pushes it on, so the order of the calls is the order on the screen. getReady leads to
 * openBattle or closeRound, while roundGetReady plays the skills that come before the turns.
 * Arrays indexed by a side hold the right one at 0 and the left one at 1.
 */
#include "battle/Fight.h"

#include <algorithm>

#include "battle/BattleSkills.h"
#include "battle/EffectShow.h"
#include "battle/FrontCard.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "protocol/message.pb.h"

namespace {

constexpr int WeakeningSkills[] = {BannerOfDread, WitheringWord};
// Both weakening skills share this one lasting picture.
constexpr int Weakened = WitheringWord + Lasting;

}  // namespace

/// Phase 1 opens the battle, 5 closes a round.
void Fight::getReady(int phase) {
    if (phase == 1)
        openBattle();
    else
        closeRound(getRound().end());
}

void Fight::openBattle() {
    for (int lane : {1, 2, 3}) {
        leftLayers[lane]->runAction(Action::sequence({Action::wait(stepDelay), Action::moveBy(0.1f, {MarchWay, 0})}));
        callAfter(stepDelay + 0.1f, &Fight::playJoinEffect);
        stepDelay += 0.3f;
    }
    // The lanes start 0.3 apart and each marches for 0.1. From a start at 0 the last one arrives
    // at 0.7, and the clock goes on from 0.8.
    stepDelay -= 0.1f;
    if (guideFight) {
        callAfter(stepDelay, &Fight::createHps);
        stepDelay += 4;
        // The 4 seconds leave time for what createHps shows before the first hint slows the
        // battle.
        callAfter(stepDelay, &Fight::createHelpMode1);
    }
    for (int place : {1, 2, 3})
        if (leftCards[place]) {
            sendOrb(leftCards[place]);
            stepDelay += 0.2f;
        }
    // An orb flies for 0.8 seconds and the last one left 0.2 before this point, so the clock now
    // stands where it lands.
    stepDelay += 0.6f;
    if (guideFight) callAfter(stepDelay, &Fight::createHelpMode2);
    playOpeningSkills(leftCards, rightCards);
    playOpeningSkills(rightCards, leftCards);
}

/// The leader's strength goes to a card of the front row.
void Fight::sendOrb(FrontCard* card) {
    if (!leftCards[0]) return;
    Sprite* orb = addImageSprite(this, "common/at.png", leftCards[0]->getPosition(), baseZOrder + 50, false);
    if (!orb) return;
    const Size size = orb->getSize();
    addImageSprite(orb, "common/sp.png", {size.width / 2, 18 - size.height}, 0, false);
    // Hidden until its turn, or it would lie on the leader while the earlier orbs fly.
    orb->setVisible(false);
    // The lane is still out on the left.
    const Point target = card->getParent()->getPosition() + Point(MarchWay, 10);
    orb->runAction(Action::sequence({Action::wait(stepDelay), Action::show(), Action::moveBy(0.5f, {0, 150}),
                                     Action::moveTo(0.3f, target), Action::removeSelf()}));
    // Runs beside the flight with the same times: the orb grows while it rises and shrinks on its
    // way to the card.
    orb->runAction(Action::sequence({Action::wait(stepDelay), Action::scaleTo(0.5f, 3), Action::scaleTo(0.3f, 0.5f)}));
}

void Fight::playOpeningSkills(const Lineup& own, const Lineup& other) {
    for (int place = 0; place < LineupSize; ++place) {
        FrontCard* card = own[place];
        if (!card || card->getPlaceSkill().skillId <= 0) continue;
        const auto& [skillId, level, onOwnSide, lane] = card->getPlaceSkill();
        EffectShow* film = initEffect(skillId, baseZOrder, own, own[0]);
        // Films with another step are not part of the opening and take no time.
        if (film->step != 1) continue;
        skillNameShow(skillId, card, place, stepDelay);
        // The next film starts 0.6 before the time that showEffect returns: after 5.0 it begins at
        // 4.4.
        stepDelay = showEffect(film, stepDelay, own, other, card, cardAt(other, place), 1) - 0.6f;
        skillPic(skillId, level, film, own, other, 0);
    }
}

void Fight::closeRound(const protocol::Round_End& end) {
    // The guide's extra steps belong to the first round only.
    guideFight = false;
    for (const Lineup* cards : {&leftCards, &rightCards})
        for (FrontCard* card : *cards) {
            if (!card) continue;
            // Every card gets this before holdFrozen calls noMove below, so that a new freeze
            // comes last and lasts into the next round.
            card->reMove(0, frameDelay);
            if (!isFrontPlace(card->position)) continue;
            card->buffs.clear();
            card->removeBuff();
            card->buffUp(true);
            card->buffUp(false);
        }

    // Flags rather than a picture for each effect: a side that used both weakening skills still
    // shows it once.
    bool weakened[2] = {};
    for (const protocol::Round_SkillEffect& effect : end.validskill()) {
        if (isOneOf(effect.skillid(), WeakeningSkills)) weakened[effect.ishero1() == 1] = true;
        if (effect.skillid() == IceBind) holdFrozen(effect);
    }
    for (bool left : {true, false})
        if (const Lineup& own = left ? leftCards : rightCards; weakened[left] && own[0])
            skillPic(Weakened, own[0]->heroSkill.level, new EffectShow(std::to_string(Weakened)), own,
                     left ? rightCards : leftCards, 0);
    for (const protocol::Round_SkillEffect& effect : end.endstartskill())
        logLine("end start skill %d", effect.skillid());

    // The second hero comes first, because the index is the bool left.
    const int cures[2] = {end.curehp2(), end.curehp1()};
    const int poisons[2] = {end.damagepoison2(), end.damagepoison1()};
    // Both sides play at the same moment, and the clock moves on once for the pair. Without any
    // amount it does not move at all.
    const auto playSides = [this](int skillId, int skillContinue, const int amounts[2], float seconds) {
        if (amounts[0] == 0 && amounts[1] == 0) return;
        for (bool left : {true, false})
            if (amounts[left] != 0) endSkill(skillId, skillContinue, left, amounts[left]);
        stepDelay += seconds;
    };
    // A cure below 0 is a loss. With curehp1 at 50 and curehp2 at -30 the losses are {30, 0} and
    // the gains {0, -50}, as endSkill wants a gain below 0. The clock then moves by 1 + 1.5 + 1.3
    // = 3.8 seconds.
    const int losses[2] = {std::max(-cures[0], 0), std::max(-cures[1], 0)};
    const int gains[2] = {std::min(-cures[0], 0), std::min(-cures[1], 0)};
    const int venoms[2] = {std::max(poisons[0], 0), std::max(poisons[1], 0)};
    if (cures[0] != 0 || cures[1] != 0 || venoms[0] > 0 || venoms[1] > 0) stepDelay += 1;
    playSides(BloodToll + Lasting, 0, losses, 1.5f);
    playSides(LightOfDawn + Lasting, 0, gains, 1.3f);
    playSides(CreepingVenom + Lasting, 1, venoms, 1.2f);
}

/// The foe opposite and the one behind stay frozen for the next round.
void Fight::holdFrozen(const protocol::Round_SkillEffect& effect) {
    const bool left = effect.ishero1() == 1;
    const int place = effect.cardposition();
    const Lineup& own = left ? leftCards : rightCards;
    const Lineup& other = left ? rightCards : leftCards;
    // A caster who is no longer there only costs the picture; the foes are held all the same.
    if (const FrontCard* caster = cardAt(own, place))
        skillPic(IceBind, caster->activeSkill.level, new EffectShow(std::to_string(IceBind)), own, other, place);
    // Place 2 holds 2 and 5.
    for (int held : {place, place + 3})
        if (FrontCard* card = cardAt(other, held)) card->noMove(0, frameDelay);
    if (!left && cardAt(other, place)) noMove(place);
}

/// On a leader, with the number of what the side loses; below 0 it gains.
void Fight::endSkill(int skillId, int skillContinue, bool left, int amount) {
    FrontCard* leader = (left ? leftCards : rightCards)[0];
    // The returned time is for the number only. stepDelay stays as it is, so that the other side
    // can start together with this one; playSides moves it.
    const float time = skill(skillId, skillContinue, leader, leader, stepDelay);
    changeNum(!left, amount, time, 0, 0, false, 0);
}

void Fight::roundGetReady(const protocol::Round_Begin& begin) {
    for (bool left : {true, false}) {
        const Lineup& own = left ? leftCards : rightCards;
        const Lineup& other = left ? rightCards : leftCards;
        for (const protocol::Round_SkillEffect& effect : left ? begin.heroskill() : begin.enemyheroskill()) {
            const int place = effect.cardposition();
            if (own[0]) own[0]->attackStart(stepDelay, frameDelay);
            stepDelay =
                skill(effect.skillid(), effect.skillcontinue(), cardAt(own, place), cardAt(other, place), stepDelay);
            // skillDamage is given no time, so the moment of the blows has to be set here, after
            // the skill and before the loop.
            damageDelay = stepDelay;
            for (const protocol::Round_Damage& damage : left ? begin.damage1() : begin.damage2())
                skillDamage(own, other, damage, damage.cardposition());
            if (own[0]) stepDelay = own[0]->attackEnd(stepDelay, frameDelay);
        }
    }
    // Front rows come before back rows, and in each the left side before the right.
    for (const auto* effects :
         {&begin.frontskill(), &begin.enemyfrontskill(), &begin.backskill(), &begin.enemybackskill()})
        for (const protocol::Round_SkillEffect& effect : *effects) roundReadySkill(effect);
}

void Fight::roundReadySkill(const protocol::Round_SkillEffect& effect) {
    const int place = effect.cardposition();
    // Unlike in endSkill the clock takes over the returned time, so these skills play one after
    // another.
    stepDelay = skill(effect.skillid(), effect.skillcontinue(), getAttackCard(effect.ishero1(), place),
                      getDefendCard(effect.ishero1(), place), stepDelay);
}
