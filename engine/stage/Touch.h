#pragma once

#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class Node;

/// One finger (or the mouse) from its landing to its leaving. Points are design points on the stage.
class Touch : public Object {
public:
    static Touch* create(int id, Point location);

    int getId() const { return id; }
    Point getLocation() const { return location; }
    Point getStartLocation() const { return start; }
    Point getDelta() const { return location - previous; }
    /// The finger has strayed too far for a tap, even if it has come back since, or belongs to a list.
    bool isDrag() const { return drag || scroll; }
    /// It scrolls a list, or has stopped one that ran: it presses nothing that lies there.
    bool isScroll() const { return scroll; }
    /// No finger stands still: it is so near to where it has landed that it means what lies there.
    bool onlyTrembles() const { return location.distanceTo(start) <= Tremble; }

    void moveTo(Point to);
    /// A list says so of every finger that lands on it, whether it will follow it or another: its `speed` in points a
    /// frame, and its axes, 1 for one along which it scrolls and 0 for the other.
    void landOnList(float speed, Point axes);

private:
    static constexpr float Tremble = 20;

    explicit Touch(int id, Point location) : id(id), start(location), previous(location), location(location) {}

    int id;
    Point start;
    Point previous;
    Point location;
    /// Of the lists that it has landed on.
    Point listAxes;
    bool drag = false;
    bool scroll = false;
};

/// Brings touches to the nodes that registered for them (`Node::registerTouch`).
///
/// The lowest priority value is asked first, among equals the one registered last. A node that claims a touch in
/// `onTouchBegan` gets its moves and its end; if it swallows, nobody after it sees the touch. Claims belong to the
/// touch object. Nodes may register, leave, change priority or die while a touch is on its way; who registers then is
/// asked from the next touch on. Touches made by hand may be sent from inside a handler.
///
/// What lies on top gets the touch: a node that is drawn beneath the topmost open cover (see `Node::coversStage`) is
/// not asked, whatever its priority. A cover of priority 0 or more leaves the screen beneath it in reach.
///
/// A finger acts only on what is still on top when it is lifted. If its node was hidden or closed meanwhile, or
/// something has covered the stage, the node hears that the touch was cancelled instead of its next move or its end.
///
/// A tap is for what the player saw when he decided on it. Where another finger has landed within the last half second,
/// one is heard only if the same still lies there: the same cover on top, and nobody has said that it means something
/// else (`changeMeaning`). What covers the stage only while the game is busy (`Node::onlyWaits`) does not count as a
/// change, and under it that half second stands still, unless something has opened, which the player sees.
class TouchDispatcher {
public:
    void began(Touch* touch);
    void moved(Touch* touch);
    void ended(Touch* touch);
    void cancelled(Touch* touch);

    /// Something has come to lie over all that the fingers rest on. See `Node::coversStage`.
    void cover();
    /// What lies under the fingers is something else from now on, though no cover has opened or closed: another screen
    /// has come, another view of it, or a button that does another thing.
    void changeMeaning();
    /// Lets nothing through while set, and what is held presses nothing any more. The director does so from the order
    /// for another scene until its fade has ended.
    void setClosed(bool closed);
    /// Tells those who hold a touch at once. Not from inside a handler.
    void cancelAll();

    /// Whether a finger can get to what stands on this node: no open cover lies over it, but for those to be ignored.
    bool canReach(const Node* node, const std::function<bool(const Node* cover)>& ignored = {}) const;

    /// Of the frames, also while the director is paused.
    void passTime(float seconds);

private:
    friend class Node;
    void add(Node* node, int priority, bool swallows, bool covers);
    void remove(Node* node);
    void setPriority(Node* node, int priority);

    struct Handler {
        Node* node;
        int priority;
        /// Grows with every registration.
        int age;
        bool swallows;
        bool covers;

        bool isOpenCover() const;
    };
    struct Claim {
        Ref<Touch> touch;
        Node* node;
        /// Plain handlers are asked even while they are hidden; that is no change for them.
        bool wasTouchable;
        bool covered = false;

        bool isLost() const;
    };
    /// Where a finger has landed a moment ago.
    struct Landing {
        Point point;
        int sight;  ///< `Gone` once it means something else
        float seconds = 0;
    };
    static constexpr int Gone = -1;
    const Handler* findTopCover(bool orWait = true) const;
    /// What the player sees on top: the age of its cover, 0 without one.
    int getSight() const;
    std::vector<Handler> listReachable() const;
    /// Notes where it lands; false for one that is not for what lies there now.
    bool land(const Touch* touch);
    void sort();
    void deliver(Touch* touch, void (Node::*hook)(Touch*));

    /// In the order in which they are asked.
    std::vector<Handler> handlers;
    std::vector<Claim> claims;
    std::vector<Landing> landings;
    int lastAge = 0;
    bool closed = false;
    /// A touch that begins meanwhile is made by hand.
    bool delivering = false;
};
