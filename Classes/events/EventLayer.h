#pragma once

#include "frame/screens/UnbuiltPopup.h"

/// What goes on at present.
class EventLayer : public UnbuiltPopup {
public:
    explicit EventLayer(bool) : UnbuiltPopup("Events", -135) {}
};
