#pragma once

#include <climits>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"
#include "engine/base/Object.h"

class Action;
class Painter;
class Touch;

/// Whatever stands on the stage: it has a place, children, timers, actions, and may take touches.
///
/// A node is placed by its anchor, the centre unless set; its children count from its lower left corner. Nodes made
/// with `placedByOrigin` (layers, scenes, menus, tables) are placed by that corner, whatever their anchor. Scaling and
/// turning go about the anchor. Opacity and colour are a node's own and do not reach its children, except where a
/// class says so. Visibility is inherited.
///
/// Adding to a running parent runs `onEnter` and `onEntered` before `addChild` returns; during a scene fade the second
/// comes when the fade has ended. Each comes once per entry. A class that overrides one of the three hooks calls its
/// base first, and may then add children, which enter at once.
class Node : public Object {
public:
    static constexpr int NoTag = INT_MIN;
    static constexpr int Forever = -1;

    static Node* create();

    // The tree. Children are drawn by z, equal ones in order of adding; below zero behind the parent's own picture.
    /// The other two come down to this one: a class may put its children elsewhere.
    virtual void addChild(Node* child);
    void addChild(Node* child, int z);
    void addChild(Node* child, int z, int tag);
    /// With clean-up the timers and actions of the whole subtree end; without it they rest until the next entry.
    void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag);
    void removeAllChildren();
    void removeFromParent(bool cleanup = true);
    /// The first in drawing order, or null.
    Node* getChildByTag(int tag) const;
    /// In drawing order.
    const std::vector<Ref<Node>>& getChildren() const;
    Node* getParent() const { return parent; }
    int getZ() const { return z; }
    void setZ(int z);
    int getTag() const { return tag; }
    void setTag(int tag) { this->tag = tag; }

    virtual void onEnter();
    virtual void onEntered();
    virtual void onExit();
    bool isRunning() const { return running; }

    // Place, size and look.
    Point getPosition() const { return position; }
    void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point(x, y)); }
    Point getAnchor() const { return anchor; }
    void setAnchor(Point anchor);
    const Size& getSize() const { return size; }
    virtual void setSize(Size size);
    float getScale() const { return scaleX; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    float getScaleX() const { return scaleX; }
    float getScaleY() const { return scaleY; }
    /// Clockwise, in degrees.
    float getRotation() const { return rotation; }
    void setRotation(float degrees);
    bool isVisible() const { return visible; }
    virtual void setVisible(bool visible) { this->visible = visible; }
    int getOpacity() const { return opacity; }
    /// 0 to 255; values outside are limited.
    virtual void setOpacity(int opacity);
    Color getColor() const { return color; }
    virtual void setColor(Color color);

    // Coordinates.
    const Transform& getTransform() const;
    Transform getWorldTransform() const;
    Point toWorld(Point local) const;
    Point toLocal(Point world) const;
    /// Counted from the anchor instead of the corner.
    Point toLocalFromAnchor(Point world) const;
    Point toLocal(const Touch* touch) const;
    /// In the parent's coordinates.
    Rect getBoundingBox() const;
    /// In those of the stage, where touches are.
    Rect getStageBox() const { return getWorldTransform().apply(Rect(Point(), size)); }

    // Actions run on hidden nodes too, rest while the node is off the stage, and may be given before it enters.
    Action* runAction(Action* action);
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();
    Action* getActionByTag(int tag) const;
    int getActionCount() const;
    void pauseActions() { actionsPaused = true; }
    void resumeActions() { actionsPaused = false; }
    bool areActionsPaused() const { return actionsPaused; }

    // Timers. Known by target and method: arming one again replaces it. Interval 0 is every frame; at most one call a
    // frame, the remainder carried over. The method may take the seconds since its last call. They rest while the node
    // is off the stage and end when it is cleaned up.
    void schedule(Method<float> method, float interval = 0, int calls = Forever, float delay = 0);
    void scheduleOnce(Method<float> method, float delay);
    /// Not slowed or stopped by the time scale; rests like all others while the director is paused.
    void scheduleRealTime(Method<float> method, float interval, int calls = Forever);
    void unschedule(Method<float> method);
    void unscheduleAll();
    bool isScheduled(Method<float> method) const;
    /// A timer of another object, carried by this node.
    void scheduleFor(Object* target, Method<float> method, float interval = 0, int calls = Forever, float delay = 0);
    void unscheduleFor(Object* target, Method<float> method);

    // Touches, while registered. See TouchDispatcher for the order.
    void registerTouch(int priority, bool swallows);
    void unregisterTouch();
    /// Keeps the node's age among equals; does nothing for a node that is not registered.
    void changeTouchPriority(int priority);
    /// Claims the touch when true.
    virtual bool onTouchBegan(Touch* touch);
    virtual void onTouchMoved(Touch* touch);
    virtual void onTouchEnded(Touch* touch);
    virtual void onTouchCancelled(Touch* touch);
    /// A closing pop-up closes all that it holds.
    void setClosedToTouches(bool closed) { closedToTouches = closed; }
    /// On the stage, visible and open to touches with all ancestors: menus, tables and edit boxes ask this first.
    bool canBeTouched() const;
    /// It takes every touch from what it lies over: see `coversStage`.
    bool isCover() const { return coversStage; }
    /// A cover that shows the player nothing new: see `onlyWaits`.
    bool isWait() const { return onlyWaits; }
    /// Later than the other, on the same stage. A child lies over its parent.
    bool isDrawnOver(const Node* other) const;

    /// Draws the node's own picture. The painter already stands in the node's coordinates and knows its opacity.
    virtual void draw(Painter&) {}
    /// Draws the node with its children, from where the painter stands.
    virtual void visit(Painter& painter);

protected:
    Node() = default;
    ~Node() override;

    /// Set by the constructor of classes that are placed by their corner.
    bool placedByOrigin = false;
    /// Set by the constructor of classes whose opacity weakens all that they hold.
    bool fadesChildren = false;
    /// Set by the constructor of classes that take every touch, as pop-ups do: when such a node begins to swallow
    /// touches, the fingers that are down already press nothing any more, and while it is open, what it lies over is
    /// out of reach.
    bool coversStage = false;
    /// Set besides by those that only keep the touches off while the game is busy, as over a request.
    bool onlyWaits = false;

private:
    friend class Director;

    // Tell the node that it came to the stage or left it, once each, whatever its hooks do.
    void enter();
    void finishEntering();
    void leave();
    void cleanup();
    bool isFadingIn() const;
    void sortChildren() const;
    template <class Function>
    void forEachChild(Function function);

    mutable std::vector<Ref<Node>> children;
    Node* parent = nullptr;
    mutable Transform transform;
    Point position;
    Point anchor{0.5f, 0.5f};
    Size size;
    float scaleX = 1;
    float scaleY = 1;
    float rotation = 0;
    int z = 0;
    int tag = NoTag;
    /// Grows with every adding, for the order of equal z.
    unsigned age = 0;
    Color color;
    uint8_t opacity = 255;
    bool visible = true;
    /// Set and cleared by the hooks, so that a class which keeps them from the base goes on running off the stage.
    bool running = false;
    bool onStage = false;
    bool entered = false;
    bool closedToTouches = false;
    bool actionsPaused = false;
    // Whether there may be something to end with the node.
    bool hadActions = false;
    bool hadTimers = false;
    bool hadTouches = false;
    mutable bool transformStale = true;
    mutable bool childrenUnsorted = false;
};
