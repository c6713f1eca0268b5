#pragma once

#include <vector>

#include "engine/base/Method.h"

class Node;

/// The timers of all nodes and of the director, moved on once a frame. See Node::schedule for their rules.
class TimerRunner {
public:
    static TimerRunner& get();

    /// Without a carrier it is the director's, and never rests.
    void arm(Node* carrier, Object* target, Method<float> method, float interval, int calls, float delay,
             bool realTime);
    void disarm(const Node* carrier, const Object* target, Method<float> method);
    void disarmAll(const Node* carrier);
    bool isArmed(const Node* carrier, const Object* target, Method<float> method) const;

    int getCount() const { return int(timers.size()); }
    /// Moves the first `count` on; those armed since then wait for the next frame. A timer's first step takes at most
    /// `longestFirst` seconds: it does not answer for the time before it was armed.
    void advance(int count, float seconds, float realSeconds, float longestFirst);

private:
    struct Timer {
        Node* carrier;
        Weak<Object> target;
        Method<float> method;
        double interval;
        double untilCall;
        double sinceCall;
        /// Calls still to come, below zero without end. None: the place is given up after the frame.
        int calls;
        bool realTime;
        bool isNew;
    };

    std::vector<Timer> timers;
};
