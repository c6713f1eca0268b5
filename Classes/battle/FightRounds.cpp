/*
 * Steps a recorded battle through its rounds and turns as a state machine on the scheduler.
 * roundStep() calls the method for roundState and schedules itself again after the stepDelay which
 * that method has left: begin() opens a round, round() goes through its turns, end() closes it. In
 * state Attack it hands over to attackStart(), which polls until attackDone is set and then calls
 * roundStep() back. Big skills run beside this and share one AttackOk(). roundNumber counts from
 * 1, cardIndex from 0.
 */
#include "battle/Fight.h"

#include <algorithm>

#include "battle/FrontCard.h"
#include "engine/base/Log.h"
#include "engine/stage/Action.h"
#include "frame/widgets/Effects.h"
#include "protocol/message.pb.h"

void Fight::roundStep() {
    if (roundState == Stopped || battleOver) return unschedule(&Fight::roundStep);
    // A pause keeps the state and only looks again after 0.1 seconds.
    if (paused || clothBreakPause) return schedule(&Fight::roundStep, 0.1f);
    switch (roundState) {
        case Begin:
            begin();
            break;
        case Turns:
            round();
            break;
        case Attack:
            // attackStart() has a schedule of its own; with both running, the state would be
            // stepped twice.
            unschedule(&Fight::roundStep);
            return attackStart();
        default:
            powerReady(false);
            end();
            logLine("ROUND HP1: %d", getRound().hp1());
            logLine("ROUND HP2: %d", getRound().hp2());
    }
    if (roundState != Stopped) schedule(&Fight::roundStep, stepDelay);
}

// Before the first round and for a number out of range this is protobuf's empty default, which has
// no cards, so callers need no check of their own.
const protocol::Round& Fight::getRound() const {
    return roundNumber > 0 && roundNumber <= battle->round_size() ? battle->round(roundNumber - 1)
                                                                  : protocol::Round::default_instance();
}

/// Nothing that the player does can come before the end any more.
bool Fight::isLastTurn() const {
    return roundNumber >= battle->round_size() && cardIndex + 1 >= getRound().card_size();
}

void Fight::begin() {
    stepDelay = 0;
    if (!begun) {
        begun = true;
        stepDelay += 0.5f;
        vsEffect->runAction(
            Action::sequence({Action::wait(stepDelay + 0.6f), Action::moveBy(1.6f, {0, 150}), Action::removeSelf()}));
        addBanner("battle/start.png");
        addPowerBars();
        stepDelay += 1;
    }
    // addRoundNumber() counts roundNumber up, so it must come before getRound(). After round 3 of
    // 3 this test fails and the battle ends.
    if (roundNumber < battle->round_size()) {
        addRoundNumber();
        cardAnnounced = false;
        roundGetReady(getRound().begin());
        roundState = Turns;
    } else {
        roundState = Stopped;
        endCallBack(0);
    }
}

void Fight::round() {
    stepDelay = 0;
    const int count = getRound().card_size();
    if (cardIndex >= count) {
        // The last big skills of the round may still be on.
        if (isScheduled(&Fight::AttackOk)) return;
        cardIndex = 0;
        roundState = EndOfRound;
        return;
    }
    const protocol::Round_Card& turn = getRound().card(cardIndex);
    if (resultKnown && turn.strongattackcount() > 0) return playStrongTurns(turn.strongattackcount());
    if (!resultKnown) powerReady(true);
    if (!getAttackCard(turn.ishero1(), turn.cardposition())) return nextTurn(1);
    // A turn that is played singly passes here twice: the first pass notes the attacker and waits
    // two frames, the second plays.
    if (!cardAnnounced) {
        attackPosition = turn.cardposition();
        cardAnnounced = true;
        stepDelay += 2 * frameDelay;
        return;
    }
    playTurn(turn);
    roundState = Attack;
}

void Fight::playTurn(const protocol::Round_Card& turn) {
    // A big skill that was fired just before may take longer than this turn.
    attackDone = !isScheduled(&Fight::AttackOk);
    logLine("Round Card Hp1: %d", turn.hp1());
    logLine("Round Card Hp2: %d", turn.hp2());
    const bool left = turn.ishero1() == 1;
    roundShow(left);
    // The striking side is lifted by 3, so that its cards are drawn over those of the other.
    for (int lane : {1, 2, 3}) {
        leftLayers[lane]->setZ(baseZOrder + (left ? 3 : 0));
        rightLayers[lane]->setZ(baseZOrder + (left ? 0 : 3));
    }
    skillBStart(turn, true);
    raiseAttacker(turn);
    skillStart(turn, true);
    logLine("m_iRoundCard: %d", cardIndex + 1);
    logLine("ATTACK-cardposition: %d", turn.cardposition());
    physicalStart(turn, true);
    if (guideFight) {
        guideFight = false;
        callAfter(stepDelay, &Fight::createHelpMode3);
    }
}

/// The blow brings it down again, and a card that is held strikes none.
void Fight::raiseAttacker(const protocol::Round_Card& turn) {
    FrontCard* card = getAttackCard(turn.ishero1(), turn.cardposition());
    if (card && !turn.frontnomove()) card->attackStart(stepDelay, frameDelay);
}

/// Big skills of a record that is complete: they strike together.
void Fight::playStrongTurns(int count) {
    for (int i = 0; i < count; ++i, ++cardIndex) {
        const protocol::Round_Card& turn = getRound().card(cardIndex);
        roundShow(turn.ishero1() == 1);
        // With three skills the cards show theirs after 0, 1 and 2 seconds, and all strike at 3.
        bigSkillReady(turn.ishero1() == 1, turn.cardposition(), float(i));
        bigSkill(turn, float(count));
    }
    stepDelay = bigSkillEndDelay;
    skillDamageUp(count);
}

/// Waits until the attack may be followed by the next.
void Fight::attackStart() {
    // This is the pass after an advance. nextTurn() may have set EndOfRound, which must not be
    // overwritten with Turns.
    if (cardAdvanced) {
        cardAdvanced = false;
        if (roundState != EndOfRound) roundState = Turns;
        unschedule(&Fight::attackStart);
        return roundStep();
    }
    // Another record that is on its way may go on with this round.
    if (attackDone && !paused) {
        // Extra attacks count as played along with this turn: with 2 of them cardIndex moves on by
        // 3. The next step is taken only in the following pass.
        nextTurn(extraAttacks + 1);
        extraAttacks = 0;
        cardAdvanced = true;
    }
    schedule(&Fight::attackStart);
}

void Fight::nextTurn(int played) {
    cardAnnounced = false;
    cardIndex += played;
    if (cardIndex < getRound().card_size()) return;
    cardIndex = 0;
    roundState = EndOfRound;
}

void Fight::bigSkill(const protocol::Round_Card& turn, float start) {
    stepDelay = start;
    skillBStart(turn, false);
    // Back to the start, so that the blow does not wait for anything skillBStart() may have added.
    stepDelay = start;
    raiseAttacker(turn);
    skillStart(turn, false);
    stepDelay = start;
    logLine("m_iRoundCard: %d", cardIndex + 1);
    logLine("BIGSKILL-cardposition: %d", turn.cardposition());
    physicalStart(turn, false);
    // One for all big skills that are on, after the longest.
    if (isScheduled(&Fight::AttackOk) && stepDelay <= bigSkillEndDelay) return;
    // An end set for 4 seconds stays when a skill of 3 seconds joins, and gives way to one of 5.
    scheduleOnce(&Fight::AttackOk, stepDelay);
    bigSkillEndDelay = stepDelay;
}

void Fight::AttackOk() {
    bigSkillEndDelay = 0;
    // What the player has fired meanwhile goes on when the server has answered.
    if (skillRequestBusy) return;
    attackDone = true;
    if (roundState == Attack && isLastTurn()) endCallBack(0);
}

void Fight::end() {
    if (skillScene)
        skillScene->runAction(
            Action::sequence({Action::fadeOut(10 * frameDelay), Action::call(this, [this] { removeScene(); })}));
    stepDelay = 0;
    // Set after the last round too: begin() finds out whether another one follows.
    roundState = Begin;
    if (battle->hero1().curhp() >= 1 && battle->hero2().curhp() >= 1) getReady(5);
}

void Fight::removeScene() {
    if (skillScene) skillScene->removeFromParent();
    // Cleared because end() and a delayed second call test this pointer.
    skillScene = nullptr;
}
