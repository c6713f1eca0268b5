/*
 * Plays what happens to a card in battle: attack, defence, dodge, skills, being held, removal and
 * buff marks. A caller passes a delay or hit time, the methods queue actions that wait that long,
 * and those returning a float give the time to pass to the next step, so nothing blocks. Moves are
 * relative, so what one step shifts must be shifted back by it or by its partner, as with
 * attackStart and attackEnd. The body is found by PictureTag, while PulseTag and the two buff tags
 * let later calls stop or remove what earlier ones added.
 */
#include <algorithm>

#include "battle/FrontCard.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/Effects.h"

namespace {

constexpr int PulseTag = 20;
constexpr int OwnBuffTag = 300;
constexpr int OtherBuffTag = 301;
constexpr Color Held(96, 96, 96);

int getBuffTag(bool onOwnSide) {
    return onOwnSide ? OwnBuffTag : OtherBuffTag;
}

Action* pulse(float seconds, int low, int high) {
    return Action::forever(Action::sequence({Action::fadeTo(seconds, low), Action::fadeTo(seconds, high)}));
}

// The wait is inside the loop and so comes before every rise: with a delay of 1 a round takes 7
// seconds. The two moves cancel out, so the node does not drift.
Action* bob(float delay, float way) {
    return Action::forever(
        Action::sequence({Action::wait(delay), Action::moveBy(3, {0, way}), Action::moveBy(3, {0, -way})}));
}

}  // namespace

// The card lies in a lane, the lane on the board.
Node* FrontCard::getBoard() const {
    return getParent() ? getParent()->getParent() : nullptr;
}

// Looks for PictureTag, which addHead gives to the head picture too. Null when the face has
// neither, so callers check.
Sprite* FrontCard::getBody() const {
    return static_cast<Sprite*>(getChildByTag(PictureTag));
}

// The rise is relative, so attackEnd must follow to bring the card down; two calls in a row would
// leave it 40 higher.
float FrontCard::attackStart(float delay, float step) {
    runAction(Action::sequence({Action::wait(delay), Action::moveBy(2 * step, {0, 20})}));
    return delay + 2 * step;
}

// The card is down after 0.2 seconds, but the returned time is 0.4 after the delay, which leaves a
// short pause before the next step.
float FrontCard::attackEnd(float delay, float) {
    runAction(Action::sequence({Action::wait(delay), Action::moveBy(0.2f, {0, -20})}));
    return delay + 0.4f;
}

// The shake goes 20 back, 40 forward and 20 back, so it ends where it began, after 0.16 seconds.
// With blocked at 1 or more the card stays still, but the span is still counted, which keeps the
// caller's timing the same.
float FrontCard::defenceStart(float delay, float span, int blocked) {
    const float back = ownSide ? -20 : 20;
    if (blocked < 1)
        runAction(Action::sequence({Action::wait(delay), Action::moveBy(0.04f, {back, 0}),
                                    Action::moveBy(0.08f, {-2 * back, 0}), Action::moveBy(0.04f, {back, 0})}));
    return delay + span;
}

// The dodge leads the hit by four steps, so hitTime must be at least that long. With hitTime 1 and
// step 0.1 the card leaves at 0.6, starts back at 1.5 and is home at 1.7, while the returned time
// is 1.4.
float FrontCard::missStart(float hitTime, float step) {
    const Point away(ownSide ? -30 : 30, -30);
    runAction(Action::sequence({Action::wait(hitTime - 4 * step), Action::moveBy(step, away), Action::wait(8 * step),
                                Action::moveBy(2 * step, -away)}));
    return hitTime + 4 * step;
}

/// The figure comes from beyond the card's own edge of the screen.
Sprite* FrontCard::addPassingFigure(Point from, int z) {
    Sprite* figure = Sprite::create(getCardBodyPath(cardId, clothBroken));
    figure->setScale(cardScale);
    figure->setPosition(from);
    figure->setFlippedX(!ownSide);
    // The board is used unchecked, so callers test getBoard first. As a child of the board the
    // figure moves apart from the card, and the caller's actions have to remove it.
    getBoard()->addChild(figure, z);
    return figure;
}

float FrontCard::showSkill(float delay, float step) {
    const float side = ownSide ? -1 : 1;
    const float x = side * 270;
    const Color dim(128, 128, 128);
    const Color bright(192, 192, 192);
    if (getBoard()) {
        Sprite* figure = addPassingFigure({x + side * 680, -50}, 294);
        figure->setColor(Color::Black);
        // Two actions run side by side for 18 steps. This one spends 2 coming in, 9 on tints, 3
        // waiting and 4 fading; the other waits 14 and slides out during the same last 4. If one
        // count changes, the other action and the returned time must follow.
        figure->runAction(Action::sequence({Action::wait(delay), Action::moveTo(2 * step, {x + side * 120, -50}),
                                            Action::tintTo(4 * step, bright), Action::tintTo(3 * step, dim),
                                            Action::tintTo(2 * step, bright), Action::wait(3 * step),
                                            Action::fadeOut(4 * step), Action::removeSelf()}));
        figure->runAction(
            Action::sequence({Action::wait(delay + 14 * step), Action::moveTo(4 * step, {side * 568, -50})}));

        auto* light = new Effects;
        light->initEffect("skill", 0, 0);
        light->frameDelay = step;
        getBoard()->addChild(light, 290);
        light->RunActionByPoint(delay);
        light->setScale(2.21876f);
    }
    playSkill(0);
    return delay + 18 * step;
}

void FrontCard::playSkill(float) {
    SoundManager::getInstance()->playAudio("audio/effect/bigskill/start.mp3");
}

void FrontCard::addShade(float delay) {
    // The bob, the shade's own bob and its fading all take the same delay plus 6 seconds a round,
    // which keeps them in step. The shade is a child and is carried along by the card, so its own
    // move goes the other way.
    runAction(bob(delay, 20));
    if (!isLeaderPlace(position)) return;
    Sprite* shade = addImageSprite(this, "people/shade.png", {100, -20}, -1, false);
    if (!shade) return;
    shade->setScale(2.6f);
    // It stays on the ground while the leader floats.
    shade->runAction(bob(delay, -40));
    shade->runAction(
        Action::forever(Action::sequence({Action::wait(delay), Action::fadeTo(3, 96), Action::fadeTo(3, 255)})));
}

void FrontCard::activeCard(float delay) {
    auto* light = new Effects;
    // The light sits 200 to the left of x 100, where addBody puts the body, or 200 to the right of
    // it on the other side.
    light->initEffect("bigskill", ownSide ? -100 : 300, 200);
    addChild(light, 10);
    light->RunActionByPoint(delay);
    light->setFlippedX(!ownSide);
}

void FrontCard::noMove(float delay, float) {
    held = true;
    Sprite* body = getBody();
    if (!body) return;
    // A second call replaces the pulse instead of running two at once.
    body->stopActionByTag(PulseTag);
    // The tag is on the whole sequence, so stopping it by tag works during the wait as well as
    // during the endless pulse.
    body->runAction(
        Action::sequence({Action::wait(delay), Action::tintTo(0, Held), pulse(0.8f, 100, 255)})->setTag(PulseTag));
}

void FrontCard::reMove(float, float step) {
    if (!held) return;
    held = false;
    Sprite* body = getBody();
    if (!body) return;
    // The pulse has to end first, or it would go on changing the opacity that the fade brings
    // back.
    body->stopActionByTag(PulseTag);
    body->runAction(Action::fadeIn(8 * step));
    body->setColor(Color::White);
}

void FrontCard::waitRemove(float, float step) {
    runAction(Action::fadeOut(5 * step));
    if (isLeaderPlace(position)) {
        removeAllChildren();
        // These nodes hang below the card and have just left it with its children. Cleared
        // pointers make later calls such as fadeStars and XuanZhongAnimation do nothing.
        starLayer = nullptr;
        borderMark = nullptr;
        glitter = nullptr;
        return;
    }
    if (glitter) glitter->stopBirths();
    Sprite* body = getBody();
    if (!body) return;
    body->stopActionByTag(PulseTag);
    body->runAction(Action::fadeOut(5 * step));
    if (Node* back = getChildByTag(BackTag)) back->runAction(Action::fadeOut(5 * step));
}

// Takes no time, so the next step starts at the same delay.
float FrontCard::disable(float delay, float) {
    return delay;
}

float FrontCard::skillEffect(float delay, float step, float extraX, float lowerY) {
    const float side = ownSide ? -1 : 1;
    const float y = -50 - lowerY;
    const float x = side * 270;
    if (getBoard()) {
        Sprite* figure = addPassingFigure({x + side * (extraX + 680), y}, 194);
        // Ten steps: 2 to come in, 4 standing and 4 fading, the last 4 shared with the slide out
        // below. A larger extraX only moves the starting point further out; the stopping point
        // stays the same.
        figure->runAction(Action::sequence({Action::wait(delay), Action::moveTo(2 * step, {x + side * 120, y}),
                                            Action::wait(4 * step), Action::fadeOut(4 * step), Action::removeSelf()}));
        figure->runAction(
            Action::sequence({Action::wait(delay + 6 * step), Action::moveTo(4 * step, {side * 568, y})}));
    }
    return delay + 10 * step;
}

void FrontCard::showStar(float delay, float step) {
    fadeStars(delay, 5 * step, true);
}

void FrontCard::hideStar(float delay, float step) {
    fadeStars(delay, 5 * step, false);
}

void FrontCard::fadeStars(float delay, float seconds, bool in) {
    if (star < 1 || !starLayer) return;
    for (const Ref<Node>& picture : starLayer->getChildren())
        picture->runAction(
            Action::sequence({Action::wait(delay), in ? Action::fadeIn(seconds) : Action::fadeOut(seconds)}));
}

void FrontCard::buffUp(bool onOwnSide) {
    const int tag = getBuffTag(onOwnSide);
    // The tag differs by side, so both marks can show together, and a repeated call adds no second
    // one.
    if (!haveUpBuff(onOwnSide) || getChildByTag(tag)) return;
    Sprite* mark = addImageSprite(this, "battle/buffup.png", {100, 24}, -1, false);
    if (!mark) return;
    mark->setTag(tag);
    mark->setScale(2);
    mark->setAnchor({0.5f, 0});
    // The mark sinks from full opacity to 64 and then to 0, and from there swings between the two.
    mark->runAction(pulse(1, 64, 0));
}

// Meant to follow a change to buffs or periodBuffs: a mark goes only when neither list holds a
// skill for its side.
void FrontCard::removeBuff() {
    for (bool onOwnSide : {true, false})
        if (!haveUpBuff(onOwnSide)) removeChildByTag(getBuffTag(onOwnSide));
}

bool FrontCard::haveUpBuff(bool onOwnSide) const {
    const auto fits = [=](const _Skill& skill) { return skill.onOwnSide == onOwnSide; };
    return std::any_of(buffs.begin(), buffs.end(), fits) || std::any_of(periodBuffs.begin(), periodBuffs.end(), fits);
}
