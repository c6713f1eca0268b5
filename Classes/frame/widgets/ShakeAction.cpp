/*
 * Moves the node to a random offset from its starting place at each update. Offsets count from
 * `initial`, not from the last position, so they do not add up and `stop` can restore the place.
 */
#include "frame/widgets/ShakeAction.h"

#include "engine/base/Clock.h"
#include "engine/stage/Node.h"

ShakeAction* ShakeAction::create(float seconds, float strengthX, float strengthY) {
    auto* shake = new ShakeAction(seconds, strengthX, strengthY);
    shake->autorelease();
    return shake;
}

void ShakeAction::start() {
    TimedAction::start();
    initial = getNode()->getPosition();
}

void ShakeAction::update(float share) {
    // At half time a strength of 10 reaches 5 points either way.
    float x = (2 * randomFloat() - 1) * strengthX * share;
    float y = (2 * randomFloat() - 1) * strengthY * share;
    getNode()->setPosition(initial + Point(x, y));
}

void ShakeAction::stop() {
    getNode()->setPosition(initial);
    TimedAction::stop();
}
