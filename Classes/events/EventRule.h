#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

/// What an event gives, and for what: a row for each rule. Nothing is claimed here.
class EventRule : public BasicPopLayer {
public:
    /// The event "invitation" is that of inviting friends. `rewardCycle`, which may be empty, tells how to read a
    /// rule's value: as a number to reach, as the last of a band of places, or as a story.
    EventRule(std::string eventId, std::string rewardCycle, int touchPriority);

    const std::string eventId;
    const std::string rewardCycle;

    void onEnter() override;

private:
    void getDataOk();
    Node* createRow(int index) const;
    void addCondition(Node* row, int index) const;
    std::string describePlaces(int index) const;
    void menuCallBack() { exitAction(this); }

    FieldMapList rules;
    Ref<Dictionary> eventTexts;
};
