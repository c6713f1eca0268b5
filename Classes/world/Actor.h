#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "world/ActionLoader.h"

class Dictionary;

namespace VELMORA {

/// Somebody who wants to hear of a figure's changes of state.
struct StatusChange {
    using Selector = void (Object::*)(Object* sender, int oldStatus, int newStatus);

    Weak<Object> target;
    Selector selector = nullptr;

    void call(Object* sender, int oldStatus, int newStatus) const;
};

/// A figure that waits, runs and attacks: an animated body over a shadow. It runs at a fixed speed inside its bounds,
/// and faces where it goes. Its bounds and the numbers of its pictures stand in plist/people/ID.plist.
class Actor : public Sprite {
public:
    /// How far below its position the feet are, before scaling.
    static constexpr float FeetDepth = 70;

    explicit Actor(std::string id);

    const std::string& getId() const { return id; }

    // Every change of state ends what the figure was doing, its move included.
    virtual void wait() { changeTo(STATUS_WAIT); }
    /// Sends its feet to the point, which becomes the position that the figure will have there. False for a point far
    /// out of bounds, and for one that comes right after the last start: that one is kept in `nextPoint`.
    virtual bool run(Point& point);
    bool run(Point&& point) { return run(point); }
    // Once, then it waits. False while it is at it already.
    virtual bool attack();
    virtual bool attackFar();
    /// Breaks off a run or an attack.
    virtual void onCollision();
    virtual ActorStatusEnum getDefenceStatus() const { return status; }
    virtual void setDefenceStatus(ActorStatusEnum to);
    /// From near or from afar.
    bool isAttacking() const { return status == STATUS_ATTACK || status == STATUS_ATTACK_FAR; }

    /// Observers hear of a change before the figure's state is the new one, in the order in which they came.
    void addObserver(const StatusChange& observer) { observers.push_back(observer); }

    /// Where it goes on to when it has arrived.
    std::optional<Point> nextPoint;
    void safeDelNextPoint() { nextPoint.reset(); }

    // The bounds of its position, in its parent's coordinates.
    void setMaxLeft(float x) { maxLeft = int(x); }
    void setMaxRight(float x) { maxRight = int(x); }
    void setMaxTop(float y) { maxTop = int(y); }
    void setMaxBottom(float y) { maxBottom = int(y); }
    /// Moves the point inside them.
    void safePoint(Point& point) const;

    void changeFace(bool left);
    /// The body pulses until the next change of state.
    void fade();

    /// Mirrored while the figure faces left.
    Sprite* bodySprite = nullptr;

private:
    void loadAction(const Dictionary& file);
    void addShadow();
    bool isOfSecondBuild() const;
    bool changeTo(ActorStatusEnum to);
    void notifyObserver(int oldStatus, int newStatus);
    void attackWait() { wait(); }

    bool isNearBounds(Point point) const;
    void moveTo(float seconds, Point point);
    void afterToMoved();
    void runSafe();

    std::string id;
    ActorStatusEnum status = STATUS_NONE;
    /// What the body plays in each state; made once.
    std::map<ActorStatusEnum, Ref<Action>> actions;
    std::deque<StatusChange> observers;
    /// A run has just begun.
    bool bRunLock = false;
    int maxLeft = 0;
    int maxRight = 0;
    int maxTop = 0;
    int maxBottom = 0;
};

}  // namespace VELMORA
