/*
 * Draws an animated demon, tests touches against its picture and turns a good tap into the
 * player's strike. `onTouchBegan` stills the demon, sends the player off through `drawPlayer` and
 * starts a timer that ends in the owner's method. The shared `pPeople` must be set by then and not
 * be attacking. After `TargetDeath` no tap is taken until the demon enters the stage again.
 */
#include "world/TouchTarget.h"

#include "engine/stage/Touch.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/Tools.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr int TouchPriority = -5;
constexpr int UntappedTag = -100;
constexpr float FadeSeconds = 0.5f;
constexpr float HandOverSeconds = 0.5f;
/// From the stage to the zone, and 90 points further: the player stops short of the demon.
constexpr Point TouchOrigin{658, 320};
/// Nearer than this the player strikes from where he stands.
constexpr float Reach = 60;
constexpr float DriftEdge = 718;

}  // namespace

Weak<People> TouchTarget::pPeople;

TouchTarget* TouchTarget::create(int kind, Object* target, Method<Node*> selector) {
    auto* demon = new TouchTarget;
    demon->autorelease();
    demon->setTag(UntappedTag);
    // Set before `initTouchTarget`, which picks the pictures by it.
    demon->kind = kind;
    demon->initTouchTarget();
    demon->setTarget(target, selector);
    return demon;
}

void TouchTarget::initTouchTarget() {
    const std::string folder = kind == Flying ? "world/demon/fly" : "world/demon/firedemon";
    sprite = Sprite::create(folder + "/00001.png");
    sprite->runAction(Action::animate(createAnimation(folder, 8, 0.1f), Forever));
    if (kind != Flying) sprite->setScale(-1, 1);
    addChild(sprite);
}

void TouchTarget::TargetDeath() {
    stopAllActions();
    // A tap pauses the actions, and the sequence that hides the demon would not run while they are
    // paused.
    resumeActions();
    bDeath = true;
    sprite->runAction(Action::fadeTo(FadeSeconds, 0));
    runAction(Action::sequence({Action::wait(FadeSeconds), Action::hide()}));
    if (!npc) return;
    npc->bFree = true;
    npc->run({1600, npc->getPosition().y - People::FeetDepth});
}

Rect TouchTarget::rect() const {
    const Size size = sprite->getSize();
    return {{-size.width / 2, -size.height / 2}, size};
}

bool TouchTarget::containsTouchLocation(const Touch* touch) const {
    return rect().contains(toLocalFromAnchor(touch->getLocation()));
}

void TouchTarget::horizonalMove(float seconds) {
    if (getPosition().x < -DriftEdge) {
        setPosition(DriftEdge, getPosition().y);
        // A fresh speed on each return: the original -200 less a draw of 40 makes -240. What
        // `accelerate` added is gone.
        setvelocity({originalVelocity.x - float(Tools::getRandom(0, 100)), 0});
    }
    setPosition(getPosition() + velocity * seconds);
}

void TouchTarget::onEnter() {
    registerTouch(TouchPriority, true);
    // Entering resets the demon, so a defender given by `Start_npc` before that is lost.
    npc = nullptr;
    bDeath = false;
    Node::onEnter();
}

void TouchTarget::onExit() {
    unregisterTouch();
    Node::onExit();
}

bool TouchTarget::onTouchBegan(Touch* touch) {
    if (bDeath || !canBeTouched() || !containsTouchLocation(touch)) return false;
    if (clickedAction) {
        stopAllActions();
        runAction(clickedAction);
    }
    // Comes after the clicked action, which therefore runs even when no player is free to strike.
    if (!pPeople || pPeople->isAttacking()) return false;

    baseInfo.worldPlayerMoving = false;
    setTag(TappedTag);
    // Longer than the dash of 0.35 seconds, so the dash is over before the owner hears of the tap.
    scheduleOnce(&TouchTarget::OneDelayTimer, HandOverSeconds);
    pauseActions();
    drawPlayer(*pPeople, touch->getLocation() - TouchOrigin);
    return true;
}

/// He turns to the demon, strikes, and dashes to the side of it that is nearer to him.
void TouchTarget::drawPlayer(People& player, Point touchPoint) const {
    player.attackFar();
    const bool left = player.getPosition().x > getPosition().x - 10;
    // Together with the 90 points in `TouchOrigin` this aims him 60 points to the right of the tap
    // instead of 90 to the left.
    if (left) touchPoint.x += 150;
    player.changeFace(left);
    player.safePoint(touchPoint);
    if (player.getPosition().distanceTo(getPosition()) <= Reach) return;

    Sprite* light = player.lightSprite;
    // Ends the endless animation of an earlier dash, which would otherwise run on beside the new
    // one.
    light->stopAllActions();
    light->runAction(Action::animate(createAnimation("effects/bigskill/light", 9, 0.05f), Forever));
    light->setVisible(true);
    light->setPosition(left ? 96 : 0, light->getPosition().y);
    light->setFlippedX(left);
    player.runAction(Action::moveTo(0.35f, touchPoint));
}
