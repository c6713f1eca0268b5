#pragma once

#include <vector>

#include "engine/stage/Action.h"

/// The actions of all nodes, side by side in memory, moved on once a frame. Nodes speak to it; see Node::runAction.
class ActionRunner {
public:
    static ActionRunner& get();

    void run(Action* action, Node* node);
    void stop(Action* action);
    void stopAll(Node* node);
    Action* find(const Node* node, int tag) const;
    int count(const Node* node) const;

    /// An action's first step takes `firstSeconds`: it does not answer for the time before it began.
    void advance(float seconds, float firstSeconds);

private:
    struct Entry {
        /// Null once it has been stopped; the place is given up after the frame.
        Ref<Action> action;
        Node* node;
        bool isNew;
    };
    void stopAt(size_t index);

    std::vector<Entry> entries;
    bool hasGaps = false;
};
