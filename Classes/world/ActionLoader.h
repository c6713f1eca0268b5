#pragma once

#include <string>

class Action;

/// What a figure is doing.
enum ActorStatusEnum {
    STATUS_NONE,  ///< a new figure; it looks like one that waits
    STATUS_WAIT,
    STATUS_RUN,
    STATUS_ATTACK,
    STATUS_ATTACK_FAR,
};

namespace VELMORA {

/// The frame animations of a figure, from the pictures 1 to `count` in its folder under "people". Each puts back the
/// picture that was shown before it.
class ActionLoader {
public:
    ActionLoader() = delete;

    /// Seconds for each picture.
    static constexpr float _fSpeed = 0.09f;

    /// Null for a state that has no animation.
    static Action* load(const std::string& id, ActorStatusEnum status, int count);
    // For ever.
    static Action* loadWaitAction(const std::string& id, int count);
    static Action* loadRunAction(const std::string& id, int count);
    // Once. The attack from afar has one picture, which is held for `count` picture times.
    static Action* loadAttackAction(const std::string& id, int count);
    static Action* loadAttackFarAction(const std::string& id, int count);

    /// The mark on the ground where the player was sent; for ever.
    static Action* loadTarget();
};

}  // namespace VELMORA
