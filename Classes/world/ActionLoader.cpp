/*
 * Builds the animation that a figure plays in a given state. load chooses the loader for the
 * state, and the loaders differ in folder, picture count, speed and rounds, which they pass to
 * play. Nothing is kept between calls: each one makes a new action.
 */
#include "world/ActionLoader.h"

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"

namespace VELMORA {

namespace {

constexpr int TargetFrames = 8;

Action* play(const std::string& folder, int count, float secondsPerFrame, int rounds) {
    FrameAnimation* frames = createAnimation("people/" + folder, count, secondsPerFrame);
    // Puts back the earlier picture when the animation ends.
    frames->setRestoresPicture(true);
    return Action::animate(frames, rounds);
}

}  // namespace

Action* ActionLoader::load(const std::string& id, ActorStatusEnum status, int count) {
    switch (status) {
        case STATUS_WAIT:
            return loadWaitAction(id, count);
        case STATUS_RUN:
            return loadRunAction(id, count);
        case STATUS_ATTACK:
            return loadAttackAction(id, count);
        case STATUS_ATTACK_FAR:
            return loadAttackFarAction(id, count);
        // STATUS_NONE ends up here, so callers have to expect null.
        default:
            return nullptr;
    }
}

Action* ActionLoader::loadWaitAction(const std::string& id, int count) {
    return play(id + "/wait/people", count, _fSpeed, Node::Forever);
}

Action* ActionLoader::loadRunAction(const std::string& id, int count) {
    return play(id + "/run/people", count, _fSpeed, Node::Forever);
}

Action* ActionLoader::loadAttackAction(const std::string& id, int count) {
    return play(id + "/atk/people", count, _fSpeed, 1);
}

Action* ActionLoader::loadAttackFarAction(const std::string& id, int count) {
    // Here `count` stretches the time instead of choosing pictures: 2 holds the single picture for
    // 0.18 seconds.
    return play(id + "/atkfar/people", 1, _fSpeed * float(count), 1);
}

Action* ActionLoader::loadTarget() {
    return play("target", TargetFrames, _fSpeed, Node::Forever);
}

}  // namespace VELMORA
