/*
 * Runs actions on a node, frame by frame. begin notes the node and calls start; advance then takes
 * the seconds passed and returns those it did not use, or a number below zero while it goes on;
 * end calls stop and lets the node go. Timed actions turn time into a share for update, and groups
 * drive other actions by the same three calls, handing on what is left. A step may stop or restart
 * its own group, so a group that advances compares runs after calling a step and leaves its state
 * alone when it changed.
 */
#include "engine/stage/Action.h"

#include <algorithm>
#include <cmath>

#include "engine/stage/Node.h"

void Action::begin(Node* on) {
    if (node) end();
    node = on;
    ++runs;
    start();
}

void Action::end() {
    if (!node) return;
    // stop still finds the node through getNode; after that a second end does nothing.
    stop();
    node = nullptr;
    ++runs;
}

void TimedAction::start() {
    passed = 0;
}

float TimedAction::advance(float elapsed) {
    passed += elapsed;
    // A frame is no exact number of seconds: thirty of them are a second all the same.
    if (passed < seconds - 1e-5f) {
        // No division by zero here: a length of zero or less fails the test above and ends at
        // once.
        update(passed / seconds);
        return -1;
    }
    // With 0.5 seconds and 0.6 passed, 0.1 is left. The outer max matters when the tolerance ends
    // the action a little early: a tiny negative rest would read as still going on.
    float left = std::max(0.0f, passed - std::max(0.0f, seconds));
    update(1);
    return left;
}

/// Runs other actions on its own node.
class ActionGroup : public Action {
protected:
    /// Begins the step if need be. Below zero also when the step's work has stopped this group or started it afresh.
    float advanceStep(Action* step, float seconds) {
        int run = runs;
        if (!step->node) step->begin(node);
        if (runs != run) return -1;
        float left = step->advance(seconds);
        if (runs != run || left < 0) return -1;
        step->end();
        return runs == run ? left : -1;
    }
    // Friendship is not inherited: the groups below reach the private begin and end only through
    // these two.
    void beginStep(Action* step) { step->begin(node); }
    static void endStep(Action* step) { step->end(); }
    /// Changes when the group is stopped or started.
    int getRun() const { return runs; }
};

namespace {

template <class T, class... Args>
Action* create(Args&&... args) {
    return make<T>(std::forward<Args>(args)...);
}

/// Keeps what others do to the position meanwhile, so that moves add up.
class Move : public TimedAction {
public:
    Move(float seconds, Point goal, bool relative, bool eased = false)
        : TimedAction(seconds), goal(goal), relative(relative), eased(eased) {}

private:
    void start() override {
        TimedAction::start();
        from = last = getNode()->getPosition();
        to = relative ? from + goal : goal;
        shift = {};
    }
    void update(float share) override {
        // Half the time covers 1 - 2^-5, about 0.97 of the way. A share of 1 is left as it is,
        // since the formula would stop at 0.999.
        if (eased && share < 1) share = 1 - std::exp2(-10 * share);
        // shift gathers what others added since the last update. In a move from 0 to 100, last is
        // 25 at a quarter; if somebody pushes the node to 35, shift becomes 10 and half the way
        // lands at 60.
        shift += getNode()->getPosition() - last;
        last = Point(std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)) + shift;
        getNode()->setPosition(last);
    }

    Point goal, from, to, last, shift;
    bool relative;
    bool eased;
};

// Unlike Move, sets its values outright, so a scale that others set meanwhile is overwritten. A
// relative 2 on a scale of 1.5 goes to 3.
class Scale : public TimedAction {
public:
    Scale(float seconds, float x, float y, bool relative)
        : TimedAction(seconds), goalX(x), goalY(y), relative(relative) {}

private:
    void start() override {
        TimedAction::start();
        fromX = getNode()->getScaleX();
        fromY = getNode()->getScaleY();
        toX = relative ? fromX * goalX : goalX;
        toY = relative ? fromY * goalY : goalY;
    }
    void update(float share) override {
        getNode()->setScale(std::lerp(fromX, toX, share), std::lerp(fromY, toY, share));
    }

    float goalX, goalY, fromX = 1, fromY = 1, toX = 1, toY = 1;
    bool relative;
};

class Rotate : public TimedAction {
public:
    Rotate(float seconds, float degrees, bool relative) : TimedAction(seconds), degrees(degrees), relative(relative) {}

private:
    void start() override {
        TimedAction::start();
        float present = getNode()->getRotation();
        // fmod keeps the sign: 750 becomes 30 and -400 becomes -40.
        from = relative ? present : std::fmod(present, 360.0f);
        to = relative ? present + degrees : degrees;
    }
    void update(float share) override { getNode()->setRotation(std::lerp(from, to, share)); }

    float degrees, from = 0, to = 0;
    bool relative;
};

class Fade : public TimedAction {
public:
    /// From the present opacity when `from` is below zero.
    Fade(float seconds, int from, int to) : TimedAction(seconds), wantedFrom(from), to(to) {}

private:
    void start() override {
        TimedAction::start();
        from = wantedFrom < 0 ? getNode()->getOpacity() : wantedFrom;
    }
    void update(float share) override {
        getNode()->setOpacity(int(std::lround(std::lerp(float(from), float(to), share))));
    }

    int wantedFrom, to, from = 0;
};

class Tint : public TimedAction {
public:
    Tint(float seconds, Color to) : TimedAction(seconds), to(to) {}

private:
    void start() override {
        TimedAction::start();
        from = getNode()->getColor();
    }
    void update(float share) override {
        auto mix = [&](int from, int to) { return int(std::lround(std::lerp(float(from), float(to), share))); };
        getNode()->setColor(Color(mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b)));
    }

    Color to, from;
};

class Wait : public TimedAction {
public:
    explicit Wait(float seconds) : TimedAction(seconds) {}

private:
    void update(float) override {}
};

// Takes no time: the seconds go back in full, so the next step of a sequence runs in the same
// frame.
class Instant : public Action {
public:
    explicit Instant(std::function<void(Node*)> act) : act(std::move(act)) {}

private:
    float advance(float seconds) override {
        act(getNode());
        return seconds;
    }

    std::function<void(Node*)> act;
};

// Steps are begun one by one, when their turn comes, so each starts from what the earlier ones
// left. With a wait of 0.5 and a frame of 0.6, the next step gets 0.1 at once.
class Sequence : public ActionGroup {
public:
    explicit Sequence(std::vector<Ref<Action>> steps) : steps(std::move(steps)) {}

private:
    void start() override { current = 0; }
    float advance(float seconds) override {
        for (; current < steps.size(); ++current) {
            seconds = advanceStep(steps[current], seconds);
            // current stays as it is: the step goes on, or it has stopped the group or started it
            // afresh.
            if (seconds < 0) return -1;
        }
        return seconds;
    }
    void stop() override {
        if (current < steps.size()) endStep(steps[current]);
    }

    std::vector<Ref<Action>> steps;
    size_t current = 0;
};

class Together : public ActionGroup {
public:
    explicit Together(std::vector<Ref<Action>> parts) : parts(std::move(parts)) {}

private:
    void start() override {
        // Remembers ended parts, as advanceStep would begin them again, their node being gone.
        over.assign(parts.size(), false);
        for (Action* part : parts) beginStep(part);
    }
    float advance(float seconds) override {
        float left = seconds;
        int run = getRun();
        for (size_t i = 0; i < parts.size(); ++i) {
            if (over[i]) continue;
            float partLeft = advanceStep(parts[i], seconds);
            // A fresh start has cleared over; writing to it now could mark a part that has just
            // begun.
            if (getRun() != run) return -1;
            over[i] = partLeft >= 0;
            // The longest part decides: parts of 0.2 and 0.5 seconds in a frame of 0.6 leave 0.4
            // and 0.1, so 0.1 goes back. One part below zero keeps the whole group going.
            left = std::min(left, partLeft);
        }
        return left;
    }
    void stop() override {
        for (Action* part : parts) endStep(part);
    }

    std::vector<Ref<Action>> parts;
    std::vector<bool> over;
};

class Repeat : public ActionGroup {
public:
    Repeat(Action* action, int rounds) : action(action), rounds(rounds) {}

private:
    void start() override { done = 0; }
    float advance(float seconds) override {
        // Below zero means endless; with zero rounds the action is not begun. A wait of 0.2, three
        // times, in a frame of 0.5 finishes two rounds and is 0.1 into the third.
        while (rounds < 0 || done < rounds) {
            float left = advanceStep(action, seconds);
            if (left < 0) return -1;
            ++done;
            // Rounds that take no time come once a frame, or an endless one would never give the frame back.
            if (rounds < 0 && left >= seconds) return -1;
            seconds = left;
        }
        return seconds;
    }
    void stop() override { endStep(action); }

    Ref<Action> action;
    int rounds;
    int done = 0;
};

// Lets lists hold null entries. A group left empty ends at once and gives its whole time back.
std::vector<Ref<Action>> withoutMissing(std::vector<Ref<Action>> actions) {
    std::erase_if(actions, [](Action* action) { return !action; });
    return actions;
}

}  // namespace

Action* Action::moveTo(float seconds, Point to) {
    return create<Move>(seconds, to, false);
}
Action* Action::easeMoveTo(float seconds, Point to) {
    return create<Move>(seconds, to, false, true);
}
Action* Action::moveBy(float seconds, Point by) {
    return create<Move>(seconds, by, true);
}
Action* Action::scaleTo(float seconds, float scale) {
    return create<Scale>(seconds, scale, scale, false);
}
Action* Action::scaleTo(float seconds, float x, float y) {
    return create<Scale>(seconds, x, y, false);
}
Action* Action::scaleBy(float seconds, float factor) {
    return create<Scale>(seconds, factor, factor, true);
}
Action* Action::scaleBy(float seconds, float x, float y) {
    return create<Scale>(seconds, x, y, true);
}
Action* Action::rotateTo(float seconds, float degrees) {
    return create<Rotate>(seconds, degrees, false);
}
Action* Action::rotateBy(float seconds, float degrees) {
    return create<Rotate>(seconds, degrees, true);
}
Action* Action::fadeIn(float seconds) {
    return create<Fade>(seconds, 0, 255);
}
Action* Action::fadeOut(float seconds) {
    return create<Fade>(seconds, -1, 0);
}
Action* Action::fadeTo(float seconds, int opacity) {
    return create<Fade>(seconds, -1, opacity);
}
Action* Action::tintTo(float seconds, Color color) {
    return create<Tint>(seconds, color);
}

Action* Action::wait(float seconds) {
    return create<Wait>(seconds);
}
Action* Action::show() {
    return create<Instant>([](Node* node) { node->setVisible(true); });
}
Action* Action::hide() {
    return create<Instant>([](Node* node) { node->setVisible(false); });
}
Action* Action::removeSelf() {
    return create<Instant>([](Node* node) { node->removeFromParent(); });
}
Action* Action::call(Object* target, Method<Node*> method) {
    return create<Instant>(Callback<Node*>(target, method));
}
Action* Action::call(Object* owner, std::function<void()> function) {
    return create<Instant>([owner = Weak<Object>(owner), function = std::move(function)](Node*) {
        // Holding the owner while the function runs keeps it alive even if the function lets go of
        // it.
        if (Ref<Object> alive = owner.get()) function();
    });
}

Action* Action::sequence(std::vector<Ref<Action>> steps) {
    return create<Sequence>(withoutMissing(std::move(steps)));
}
Action* Action::together(std::vector<Ref<Action>> parts) {
    return create<Together>(withoutMissing(std::move(parts)));
}
Action* Action::repeat(Action* action, int rounds) {
    return create<Repeat>(action, rounds);
}
Action* Action::forever(Action* action) {
    return create<Repeat>(action, Node::Forever);
}
