#pragma once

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
    /// The finger has strayed too far for a tap, even if it has come back since.
    bool isDrag() const { return drag; }

    void moveTo(Point to);

private:
    explicit Touch(int id, Point location) : id(id), start(location), previous(location), location(location) {}

    int id;
    Point start;
    Point previous;
    Point location;
    bool drag = false;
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
/// Of two quick taps on one place the second is not for what has come to lie there meanwhile. A finger reaches nobody
/// where another has landed within the last half second, if a cover has opened or closed since or another screen come.
class TouchDispatcher {
public:
    void began(Touch* touch);
    void moved(Touch* touch);
    void ended(Touch* touch);
    void cancelled(Touch* touch);

    /// Something has come to lie over all that the fingers rest on. See `Node::coversStage`.
    void cover();
    /// Another screen has come, or another view that fills it.
    void changeScreen();
    /// Lets nothing through while set, and what is held presses nothing any more. The director does so from the order
    /// for another scene until its fade has ended.
    void setClosed(bool closed);
    /// Tells those who hold a touch at once. Not from inside a handler.
    void cancelAll();

    /// Whether a finger can get to what stands on this node: no open cover lies over it.
    bool canReach(const Node* node) const;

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
        /// The age of the topmost open cover then; 0 without one, and `Gone` once the screen has changed.
        int cover;
        /// When it was not heard, the same for the one before it: what comes and goes, as over a request, is no change.
        int coverBefore;
        float seconds = 0;
    };
    static constexpr int Gone = -1;
    const Handler* findTopCover() const;
    std::vector<Handler> listReachable() const;
    /// Notes where it lands; false for the second of two quick taps.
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
