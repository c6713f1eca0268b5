#pragma once

#include "frame/screens/UnbuiltPopup.h"

/// Who leads an event.
class EventRanking : public UnbuiltPopup {
public:
    explicit EventRanking(const std::string&) : UnbuiltPopup("Ranking", -140) {}
};
