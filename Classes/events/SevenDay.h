#pragma once

#include "frame/screens/UnbuiltPopup.h"

/// A reward for each of the first seven days of an event.
class SevenDay : public UnbuiltPopup {
public:
    SevenDay(const std::string&, int touchPriority) : UnbuiltPopup("Seven days", touchPriority) {}
};
