#pragma once

#include "frame/screens/BasicPopLayer.h"

/// What the ranks of the arena earn at the end of the day: a row for each of the first three, then one for each range.
class ArenaRewardRuler : public BasicPopLayer {
public:
    explicit ArenaRewardRuler(int touchPriority) { this->touchPriority = touchPriority; }

    void onEnter() override;

private:
    void getData();
    void ZoneRewardRuleCallback();
    Node* createRow(int index) const;
    void menuCallback() { exitAction(this); }

    FieldMapList rules;
};
