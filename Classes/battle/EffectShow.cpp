/*
 * Plays the pictures and sounds of a skill as its catalogue row describes them, in up to five
 * phases: start, effect, move, end and continue. Nothing is checked while it runs: the whole
 * course is worked out at once, and each picture gets a sequence of actions that begins with its
 * wait. Every Show method takes the moment at which its phase begins and returns the one for the
 * next, in seconds. The pictures become children of cards, lanes or the board, not of this node,
 * so hiding it leaves them alone. While `busy` is set, further calls to start return their start
 * time unchanged.
 */
#include "battle/EffectShow.h"

#include <algorithm>

#include "battle/BattleSkills.h"
#include "battle/FrontCard.h"
#include "engine/draw/FrameAnimation.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"

namespace {

/// What a card counts as its middle.
constexpr Point CardCentre{100, 140};
constexpr int LastingTag = 999;

bool isLeft(const FrontCard* card) {
    return card->boardPoint.x < 0;
}

/// Offsets count away from the middle of the board.
Point mirror(Point offset, const FrontCard* card) {
    // A card on the left turns {30, 10} into {-30, 10}; on the right it stays as it is.
    return {isLeft(card) ? -offset.x : offset.x, offset.y};
}

// A card's parent is its lane and the lane's parent the board. Both helpers give null for a
// missing card or one that isn't on the stage, and callers use that as their test.
Node* laneOf(const FrontCard* card) {
    return card ? card->getParent() : nullptr;
}

Node* boardOf(const FrontCard* card) {
    Node* lane = laneOf(card);
    return lane ? lane->getParent() : nullptr;
}

FrontCard* chooseAny(const Lineup& cards) {
    // Place 3 is tried first and 0 last; the back row, 4 to 6, is never chosen.
    for (int place : {3, 2, 1, 0})
        if (FrontCard* card = cardAt(cards, place)) return card;
    return nullptr;
}

}  // namespace

EffectShow::EffectShow(const std::string& id) {
    autorelease();
    const FieldMap& row = findRow(baseInfo.skillInfo, stringToInt(id));
    if (row.empty()) return;
    skillId = id;
    effect = row.text("effect");
    // The length of one frame in seconds: an "ispeed" of 10 gives 0.1, and an empty one counts as
    // 1 and gives 0.01. The waits and counts of the row are in frames and get multiplied by this.
    frameDelay = float(row.text("ispeed").empty() ? 1 : row.number("ispeed")) * 0.1f / 10;
    readPhase(startPhase, row, "start", "start");
    readPhase(effectPhase, row, "effect", "effect");
    // The folder comes from the row and also selects the kind of motion in ShowMove.
    readPhase(movePhase, row, "move", row.text("smove"));
    readPhase(endPhase, row, "end", "end");
    readPhase(continuePhase, row, "continue", "continue");
    beffectrepeat = row.text("beffectrepeat") == "1";
    idelay = row.number("idelay");
    imovetime = row.number("imovetime");
    iendtime = row.number("iendtime");
    tint = {row.number("color1"), row.number("color2"), row.number("color3")};
    rule = row.number("rule");
    step = row.number("step");
    period = row.number("period");
    icestep = row.number("icestep");
    ce = row.text("ce");
    scene = row.text("scene");
    saudio1 = row.text("saudio1");
    saudio2 = row.text("saudio2");
    iaudio1 = row.number("iaudio1");
    iaudio2 = row.number("iaudio2");
}

// The column names are built from the phase's name: "start" reads "bstart", "istart",
// "iwaitstart", "bwaitstart", "fxstart1" and "fystart1". A switch is on only if its text is
// exactly "1".
void EffectShow::readPhase(Phase& phase, const FieldMap& row, const std::string& name, const std::string& folder) {
    phase.name = name;
    phase.folder = folder;
    phase.played = row.text("b" + name) == "1";
    phase.count = row.number("i" + name);
    phase.wait = row.number("iwait" + name);
    phase.delaysNext = row.text("bwait" + name) == "1";
    phase.offset = Point(float(row.number("fx" + name + "1")), float(row.number("fy" + name + "1")));
}

void EffectShow::initEffect(const std::string& name, float width, float height) {
    effect = name;
    nominalWidth = width;
    nominalHeight = height;
}

float EffectShow::initEffect(float start, const Lineup& own, const Lineup& others, FrontCard* card, FrontCard* card2) {
    // Tested here as well as in the overload below, since a refused call would otherwise have
    // replaced the lineups already.
    if (busy) return start;
    attackers = own;
    defenders = others;
    return initEffect(start, card, card2);
}

float EffectShow::initEffect(float start, FrontCard* card, FrontCard* card2) {
    if (busy) return start;
    busy = true;
    // The rule decides who acts on whom: 0 is `card` on `card2`, 1 the reverse, 2 `card` on itself
    // and 3 `card2` on itself. In the last two both lineups become the same side, so that later
    // searches for a neighbour, such as place 2 in front of 5, look among the right cards.
    switch (rule) {
        case 0:
            attacker = card, defender = card2;
            break;
        case 1:
            attacker = card2, defender = card;
            break;
        case 2:
            attacker = defender = card, defenders = attackers;
            break;
        case 3:
            attacker = defender = card2, attackers = defenders;
            break;
    }
    // Fills a role that is still open, so it has to follow the rule, which may assign null.
    if (!attacker) attacker = chooseAny(attackers);
    if (!defender) defender = chooseAny(defenders);
    return RunActionByCard2(start);
}

float EffectShow::initEffect(float start, FrontCard* card) {
    if (busy) return start;
    busy = true;
    // The sequence in RunActionByCard hides the node at its end, so it has to be shown again for
    // another run.
    setVisible(true);
    attacker = card;
    return RunActionByCard(start);
}

float EffectShow::RunActionByCard2(float start) {
    // Without anyone to act the effect is over at once, and the caller's schedule isn't
    // lengthened.
    if (!attacker) {
        runOk();
        return start;
    }
    playSound(saudio1, iaudio1, start);
    playSound(saudio2, iaudio2, start);
    // A phase moves the time on only if its delaysNext is set. From 1.0, a start phase of 8 frames
    // of 0.1 seconds lets the next begin at 1.8; without the switch both begin at 1.0.
    float time = start;
    if (startPhase.played) time = ShowStart(time);
    if (effectPhase.played) time = ShowEffect(time);
    if (movePhase.played) time = ShowMove(time);
    if (endPhase.played) time = ShowEnd(time);
    if (continuePhase.played) ShowContinue(time);
    runAction(Action::sequence({Action::wait(time), Action::hide(), Action::call(this, &EffectShow::runOk)}));
    // The caller may be told a later end than the moment when runOk is called: "iendtime" adds
    // frames to the returned time only.
    endTime = time + float(iendtime) * frameDelay;
    return endTime;
}

float EffectShow::RunActionByCard(float start) {
    const float time = startPhase.played ? ShowStart(start) : start;
    endTime = effectPhase.played ? ShowEffect(time) : time;
    runAction(Action::sequence({Action::wait(endTime), Action::hide()}));
    return endTime;
}

void EffectShow::playSound(const std::string& sound, int wait, float start) {
    if (sound.empty()) return;
    // Counted from the start of the whole effect, not from a phase: a wait of 5 frames of 0.1
    // seconds and a start at 1.0 give 1.5.
    runAction(Action::sequence({Action::wait(float(wait) * frameDelay + start),
                                Action::call(this, [sound] { SoundManager::getInstance()->playSkillAudio(sound); })}));
}

/// Null for a phase whose pictures are not there; its time passes all the same.
Sprite* EffectShow::createPicture(const Phase& phase, const FrontCard* side) const {
    const std::string path = "effects/" + effect + "/" + phase.folder + "/00001.png";
    if (phase.count < 1 || !isFileKnown(path)) return nullptr;
    Sprite* picture = Sprite::create(path);
    // Hidden until its wait is over, or it would stand there from the moment the effect is
    // planned. The flip turns it round for cards on the right.
    picture->setVisible(false);
    picture->setFlippedX(!isLeft(side));
    return picture;
}

FrameAnimation* EffectShow::getFrames(const Phase& phase) const {
    // The name is the key of the cache, such as "magic_start"; the pictures are put together only
    // when it isn't found.
    const std::string name = effect + "_" + phase.name;
    if (FrameAnimation* known = FrameAnimation::find(name)) return known;
    const std::string folder = "effects/" + effect + "/" + phase.folder;
    return getCachedAnimation(name, createAnimation(folder, phase.count, frameDelay)->getFrames(), frameDelay);
}

void EffectShow::playOnce(Sprite* picture, const Phase& phase, float time) const {
    picture->runAction(Action::sequence({Action::wait(float(phase.wait) * frameDelay + time), Action::show(),
                                         Action::animate(getFrames(phase)), Action::removeSelf()}));
}

float EffectShow::ShowStart(float time) {
    // An attacker in the back row hands over to the card in front, 5 to 2, and the later phases
    // see the change too. If nobody stands there, the attacker is null from here on and the phases
    // after this must cope with it.
    if (isBackPlace(attacker->position)) attacker = cardAt(attackers, attacker->position - 3);
    if (!attacker) return time;
    if (Sprite* picture = createPicture(startPhase, attacker)) {
        picture->setScale(2);
        if (effect == "magic" || effect == "shield") picture->setColor(tint);
        // On the board the position is the card's boardPoint; on the card itself it is CardCentre,
        // in the card's own coordinates. Parent and position have to change together.
        const bool onBoard = icestep == 1 && boardOf(attacker);
        picture->setPosition((onBoard ? attacker->boardPoint : CardCentre) + mirror(startPhase.offset, attacker));
        (onBoard ? boardOf(attacker) : attacker)->addChild(picture, zBase - 1);
        playOnce(picture, startPhase, time);
    }
    return startPhase.delaysNext ? time + float(startPhase.count) * frameDelay : time;
}

float EffectShow::ShowEffect(float time) {
    if (!attacker) return time;
    if (Sprite* picture = createPicture(effectPhase, attacker)) {
        picture->setScale(2);
        picture->setPosition(CardCentre);
        attacker->addChild(picture, zBase - 1);
        if (beffectrepeat) {
            // The frames loop beside the sequence, whose removal ends them. With a wait of 2, an
            // "idelay" of 20, frames of 0.1 seconds and `time` at 1.0, the picture shows at 1.2,
            // fades from 3.2 and is gone at 3.5.
            picture->runAction(Action::animate(getFrames(effectPhase), Forever));
            picture->runAction(Action::sequence({Action::wait(float(effectPhase.wait) * frameDelay + time),
                                                 Action::show(), Action::wait(float(idelay) * frameDelay),
                                                 Action::fadeOut(3 * frameDelay), Action::removeSelf()}));
        } else {
            playOnce(picture, effectPhase, time);
        }
    }
    return effectPhase.delaysNext ? time + float(effectPhase.count) * frameDelay : time;
}

float EffectShow::ShowMove(float time) {
    if (!laneOf(attacker) || !laneOf(defender)) return time;
    if (Sprite* picture = createPicture(movePhase, attacker)) {
        // The picture is a child of the attacker's lane, so the way to the target is the
        // difference between the lanes' positions. The plain blows start at the target right away.
        const Point way = laneOf(defender)->getPosition() - laneOf(attacker)->getPosition();
        const bool plainBlow = skillId == std::to_string(PlainHit) || skillId == std::to_string(ShotHit);
        picture->setPosition(mirror(movePhase.offset, attacker) + Point(0, 55) + (plainBlow ? way : Point()));
        laneOf(attacker)->addChild(picture, zBase - 1);

        std::vector<Ref<Action>> steps{Action::wait(float(movePhase.wait) * frameDelay + time), Action::show()};
        if (movePhase.folder == "movey" || movePhase.folder == "movex")
            picture->runAction(Action::animate(getFrames(movePhase), Forever));
        if (movePhase.folder == "movey") {
            // Up beyond the screen, and down again after a while.
            const float leg = float(imovetime / 3) * frameDelay;
            picture->setFlippedY(true);
            for (Ref<Action> part :
                 {Action::moveTo(leg, {0, 740}), Action::wait(leg),
                  Action::call(picture, [picture] { picture->setFlippedY(false); }), Action::moveTo(leg, {0, 0})})
                steps.push_back(part);
        } else if (movePhase.folder == "movex") {
            steps.push_back(Action::moveBy(3 * frameDelay, way));
        } else if (movePhase.folder == "move") {
            steps.push_back(Action::wait(4 * frameDelay));
        } else {
            steps.push_back(Action::animate(getFrames(movePhase)));
        }
        // Also ends the endless animation of "movey" and "movex", which would otherwise go on.
        steps.push_back(Action::removeSelf());
        picture->runAction(Action::sequence(steps));
    }
    // Here "imovetime" sets the length, not the number of pictures as in the other phases.
    return movePhase.delaysNext ? time + float(imovetime) * frameDelay : time;
}

float EffectShow::ShowEnd(float time) {
    // Settled before the defender is exchanged below: on the board the effect stays at the place
    // that was hit, even in the back row.
    const bool onBoard = icestep == 1 && boardOf(defender);
    if (defender && !onBoard) {
        // The dive goes on to the card behind; all others end in the front row.
        if (skillId == std::to_string(FalconDive))
            defender = cardAt(defenders, defender->position + 3);
        else if (isBackPlace(defender->position))
            defender = cardAt(defenders, defender->position - 3);
    }
    if (!defender) return time;
    // The attacker may have become null in ShowStart, and createPicture needs a card to tell the
    // side.
    const FrontCard* side = attacker ? attacker : defender;
    if (Sprite* picture = createPicture(endPhase, side)) {
        picture->setScale(2);
        picture->setPosition(onBoard ? defender->boardPoint + mirror(endPhase.offset, defender)
                                     : CardCentre + mirror(endPhase.offset, side));
        (onBoard ? boardOf(defender) : defender)->addChild(picture, onBoard ? zBase - 1 : zBase + 1);
        playOnce(picture, endPhase, time);
    }
    return endPhase.delaysNext ? time + float(endPhase.count) * frameDelay : time;
}

float EffectShow::ShowContinue(float time) {
    // Together with the roles given in initEffect, the rules 0, 1 and 3 aim at `card2` and rule 2
    // at `card`, unless an earlier phase has moved on to a neighbour.
    const bool onOwnSide = rule != 0 && rule != 3;
    const Lineup& side = onOwnSide ? attackers : defenders;
    std::vector<FrontCard*> targets{onOwnSide ? attacker : defender};
    // With "icestep" set, the whole front row of that side is covered instead of one card. Empty
    // places give null and are dropped before the loop.
    if (icestep != 0 && !attackers.empty()) targets = {cardAt(side, 1), cardAt(side, 2), cardAt(side, 3)};
    std::erase(targets, nullptr);
    for (FrontCard* target : targets) {
        Sprite* picture = createPicture(continuePhase, target);
        if (!picture) continue;
        picture->setPosition(isLeft(target) ? 10 : 190, 40);
        if (period == 2) picture->setTag(LastingTag);
        target->addChild(picture, 100);
        // No removal is planned here: the picture keeps looping on the card after this effect has
        // ended.
        picture->runAction(Action::animate(getFrames(continuePhase), Forever));
        // Begins half a second early, so that the picture is fully there at `time`: for 2.0 it
        // shows at 1.5.
        picture->runAction(Action::sequence({Action::wait(time - 0.5f), Action::show(), Action::fadeIn(0.5f)}));
    }
    return time;
}
