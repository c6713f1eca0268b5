#pragma once

#include "frame/screens/UnbuiltPopup.h"

/// What an event gives, and for what.
class EventRule : public UnbuiltPopup {
public:
    EventRule(const std::string& eventId, const std::string& rewardCycle, int touchPriority)
        : UnbuiltPopup("Rewards", touchPriority), eventId(eventId), rewardCycle(rewardCycle) {}

    std::string eventId;
    std::string rewardCycle;
};
