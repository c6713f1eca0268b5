#pragma once

#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"
#include "engine/base/Object.h"

class FrameAnimation;
class Node;

/// Something that a node does over time: `node->runAction(Action::sequence({Action::wait(1), Action::fadeOut(0.5f)}))`.
///
/// Everything is linear unless it says otherwise. Time left over goes to the next step of a sequence or the next round.
/// Zero or negative times end at once. Several actions run on one node side by side, and relative moves add up. An
/// action that somebody holds can be run again once it has ended; it is started afresh.
class Action : public Object {
public:
    static Action* moveTo(float seconds, Point to);
    /// Slows down towards its end.
    static Action* easeMoveTo(float seconds, Point to);
    static Action* moveBy(float seconds, Point by);
    static Action* scaleTo(float seconds, float scale);
    static Action* scaleTo(float seconds, float x, float y);
    static Action* scaleBy(float seconds, float factor);
    static Action* scaleBy(float seconds, float x, float y);
    /// Starts from the present angle less its full turns, and goes there without looking for a shorter way.
    static Action* rotateTo(float seconds, float degrees);
    static Action* rotateBy(float seconds, float degrees);
    /// From 0 to 255, whatever the present opacity.
    static Action* fadeIn(float seconds);
    static Action* fadeOut(float seconds);
    static Action* fadeTo(float seconds, int opacity);
    static Action* tintTo(float seconds, Color color);
    static Action* progress(float seconds, float fromPercent, float toPercent);
    /// Shows the pictures in turn; `rounds` may be Node::Forever.
    static Action* animate(FrameAnimation* animation, int rounds = 1);

    static Action* wait(float seconds);
    static Action* show();
    static Action* hide();
    static Action* removeSelf();
    /// Calls the method with the node that the action runs on.
    static Action* call(Object* target, Method<Node*> method);
    /// What the function holds belongs to the call. It does not run once `owner` is gone.
    static Action* call(Object* owner, std::function<void()> function);

    static Action* sequence(std::vector<Ref<Action>> steps);
    static Action* together(std::vector<Ref<Action>> parts);
    static Action* repeat(Action* action, int rounds);
    static Action* forever(Action* action);

    int getTag() const { return tag; }
    Action* setTag(int tag) {
        this->tag = tag;
        return this;
    }
    bool isRunning() const { return node != nullptr; }

protected:
    Action() = default;

    /// The node is known from here on.
    virtual void start() {}
    /// Takes the seconds that have passed and gives back those it did not need; below zero while it goes on.
    virtual float advance(float seconds) = 0;
    /// At the end, also when the action is cut off.
    virtual void stop() {}

    Node* getNode() const { return node; }

private:
    friend class ActionRunner;
    friend class ActionGroup;

    void begin(Node* on);
    void end();

    Node* node = nullptr;
    int tag = -1;
    /// Counts beginnings and ends: an action may be stopped or run again by its own step.
    int runs = 0;
};

/// Base for actions that take a given time; `update` gets the share that has passed, 0 to 1, and always a last 1.
class TimedAction : public Action {
protected:
    explicit TimedAction(float seconds) : seconds(seconds) {}

    virtual void update(float share) = 0;

    void start() override;
    float advance(float elapsed) override;

private:
    float seconds;
    float passed = 0;
};
