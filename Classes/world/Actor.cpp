/*
 * Drives a figure through its states. Requests such as run, attack and wait end in changeTo, which
 * stops the old actions, tells the observers, stores the state and starts the body's animation.
 * Two nodes share the work: the figure itself carries the move, its bodySprite the animation, so
 * one can be replaced without the other. A run ends in afterToMoved, which goes on to a stored
 * point or lets the figure wait.
 */
#include "world/Actor.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/PropertyList.h"
#include "frame/helpers/ImageHelpers.h"

namespace VELMORA {

namespace {

constexpr float RunSpeed = 240;
constexpr float RunLockSeconds = 0.09f;
/// A point this far out of bounds still means the edge.
constexpr int Leeway = 80;
constexpr int AttackFarFrames = 2;
constexpr int MoveTag = 1;

}  // namespace

void StatusChange::call(Object* sender, int oldStatus, int newStatus) const {
    // The target is held weakly; once it is gone, a change is merely logged.
    if (target && selector)
        (target.get()->*selector)(sender, oldStatus, newStatus);
    else
        logLine("Agrs is null");
}

Actor::Actor(std::string figureId) : id(std::move(figureId)) {
    setPicture("people/frame.png");
    const Dictionary& file = *Dictionary::fromFile("plist/people/" + id + ".plist");
    maxLeft = file.getInt("ixleft");
    maxRight = file.getInt("ixright");
    maxTop = file.getInt("iytop");
    maxBottom = file.getInt("iybottom");
    // Must come before the body starts, which plays an entry of `actions`.
    loadAction(file);

    bodySprite = Sprite::create("people/" + id + "/wait/people/00001.png");
    bodySprite->setPosition(0, 85);
    addChild(bodySprite, -1);
    addShadow();
    // Started directly and not through changeTo, so the state remains STATUS_NONE.
    bodySprite->runAction(actions[STATUS_WAIT]);
    // Replaces the x of 0 set above and keeps the height of 85.
    changeFace(false);
}

void Actor::loadAction(const Dictionary& file) {
    const int strokes = file.getInt("iatkframe");
    auto strike = [&] {
        return Action::sequence(
            {ActionLoader::load(id, STATUS_ATTACK, strokes), Action::call(this, &Actor::attackWait)});
    };
    actions[STATUS_WAIT] = ActionLoader::load(id, STATUS_WAIT, file.getInt("iwaitframe"));
    actions[STATUS_RUN] = ActionLoader::load(id, STATUS_RUN, file.getInt("irunframe"));
    actions[STATUS_ATTACK] = strike();
    // The far attack is one held picture and then the near strike, all under STATUS_ATTACK_FAR.
    actions[STATUS_ATTACK_FAR] =
        Action::sequence({ActionLoader::load(id, STATUS_ATTACK_FAR, AttackFarFrames), strike()});
}

void Actor::addShadow() {
    Sprite* shadowSprite =
        addImageSprite(this, "people/shade.png", {getSize().width / 2, isOfSecondBuild() ? -6.f : 0.f}, -3, false);
    if (shadowSprite && !isOfSecondBuild()) shadowSprite->setScale(1.2f, 1);
}

/// Two of the figures are slimmer, and stand nearer the middle of their pictures.
bool Actor::isOfSecondBuild() const {
    return id == "3" || id == "4";
}

// States

bool Actor::attack() {
    return status != STATUS_ATTACK && changeTo(STATUS_ATTACK);
}

bool Actor::attackFar() {
    return status != STATUS_ATTACK_FAR && changeTo(STATUS_ATTACK_FAR);
}

void Actor::onCollision() {
    // An attack from afar is not broken off.
    if (status == STATUS_RUN || status == STATUS_ATTACK) changeTo(STATUS_WAIT);
}

void Actor::setDefenceStatus(ActorStatusEnum to) {
    if (to != status) changeTo(to);
}

bool Actor::changeTo(ActorStatusEnum to) {
    stopAllActions();
    bodySprite->stopAllActions();
    // fade may have been stopped at any opacity between 100 and 220.
    bodySprite->setOpacity(255);
    notifyObserver(status, to);
    status = to;
    if (to != STATUS_RUN) runSafe();

    auto action = actions.find(to);
    // STATUS_NONE has no entry: the state is taken on, but the body stands still and the result is
    // false.
    if (action == actions.end()) return false;
    bodySprite->runAction(action->second);
    return true;
}

void Actor::notifyObserver(int oldStatus, int newStatus) {
    // By index: an observer may add another.
    for (size_t i = 0; i < observers.size(); ++i) observers[i].call(this, oldStatus, newStatus);
}

// Running

bool Actor::run(Point& point) {
    if (bRunLock) {
        // Kept as it came, without the shift for the feet, because run adds that when afterToMoved
        // passes the point in again.
        nextPoint = point;
        return false;
    }
    // At scale 0.5 the position lies 35 above the feet.
    point.y += getScale() * FeetDepth;
    if (!isNearBounds(point)) {
        safeDelNextPoint();
        return false;
    }
    safePoint(point);
    changeFace(getPosition().x > point.x);
    if (status != STATUS_RUN) changeTo(STATUS_RUN);
    bRunLock = true;
    scheduleOnce(&Actor::runSafe, RunLockSeconds);
    // Has to follow changeTo, whose stopAllActions would end the move. A way of 480 takes 2
    // seconds.
    moveTo(getPosition().distanceTo(point) / RunSpeed, point);
    return true;
}

bool Actor::isNearBounds(Point point) const {
    // With maxLeft at 100, an x of 20 is accepted and then moved to 100 by safePoint; 19 is
    // refused.
    return point.x >= float(maxLeft - Leeway) && point.x <= float(maxRight + Leeway) &&
           point.y >= float(maxBottom - Leeway) && point.y <= float(maxTop + Leeway);
}

void Actor::safePoint(Point& point) const {
    point.x = std::min(std::max(point.x, float(maxLeft)), float(maxRight));
    point.y = std::max(std::min(point.y, float(maxTop)), float(maxBottom));
}

void Actor::moveTo(float seconds, Point point) {
    // Stops the old move alone, so a figure sent elsewhere while running keeps its stride.
    stopActionByTag(MoveTag);
    runAction(
        Action::sequence({Action::moveTo(seconds, point), Action::call(this, &Actor::afterToMoved)})->setTag(MoveTag));
}

void Actor::afterToMoved() {
    // A way shorter than about 21 points ends within the lock's 0.09 seconds. Still locked, run
    // would store the next point again instead of starting.
    runSafe();
    std::optional<Point> next = std::exchange(nextPoint, std::nullopt);
    if (!next || !run(*next)) changeTo(STATUS_WAIT);
}

void Actor::runSafe() {
    // Otherwise the timer of an earlier run could lift the lock of a later one too soon.
    unschedule(&Actor::runSafe);
    bRunLock = false;
}

// Looks

void Actor::changeFace(bool left) {
    // The figure stands off the middle of its picture, so mirroring it needs another x to keep it
    // in place.
    const float x = isOfSecondBuild() ? (left ? 48 : 42) : (left ? 28 : 60);
    bodySprite->setFlippedX(left);
    bodySprite->setPosition(x, bodySprite->getPosition().y);
}

void Actor::fade() {
    bodySprite->runAction(Action::forever(Action::sequence({Action::fadeTo(0.4f, 100), Action::fadeTo(0.4f, 220)})));
}

}  // namespace VELMORA
