#include "engine/stage/ActionRunner.h"

#include "engine/stage/Node.h"

ActionRunner& ActionRunner::get() {
    static ActionRunner& runner = *new ActionRunner;
    return runner;
}

void ActionRunner::run(Action* action, Node* node) {
    if (action->isRunning()) stop(action);
    entries.push_back({action, node, true});
    action->begin(node);
}

void ActionRunner::stop(Action* action) {
    for (size_t i = 0; i < entries.size(); ++i)
        if (entries[i].action == action) return stopAt(i);
}

void ActionRunner::stopAll(Node* node) {
    for (size_t i = 0, count = entries.size(); i < count; ++i)
        if (entries[i].node == node && entries[i].action) stopAt(i);
}

Action* ActionRunner::find(const Node* node, int tag) const {
    for (const Entry& entry : entries)
        if (entry.node == node && entry.action && entry.action->getTag() == tag) return entry.action;
    return nullptr;
}

int ActionRunner::count(const Node* node) const {
    int count = 0;
    for (const Entry& entry : entries) count += entry.node == node && entry.action;
    return count;
}

void ActionRunner::advance(float seconds, float firstSeconds) {
    if (seconds <= 0) return;
    // What is started by an action has its first step with the next frame.
    for (size_t i = 0, count = entries.size(); i < count; ++i) {
        Entry& entry = entries[i];
        if (!entry.action || !entry.node->isRunning() || entry.node->areActionsPaused()) continue;
        Ref<Action> action = entry.action;
        Ref<Node> node = entry.node;
        float left = action->advance(std::exchange(entry.isNew, false) ? firstSeconds : seconds);
        if (left >= 0 && entries[i].action == action) stopAt(i);
    }
    if (std::exchange(hasGaps, false)) std::erase_if(entries, [](const Entry& entry) { return !entry.action; });
}

void ActionRunner::stopAt(size_t index) {
    Ref<Action> action = std::move(entries[index].action);
    hasGaps = true;
    action->end();
}
