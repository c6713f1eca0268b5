#pragma once

#include "frame/screens/UnbuiltPopup.h"

/// The pictures that explain the game.
class HelpLayer : public UnbuiltPopup {
public:
    HelpLayer() : UnbuiltPopup("Help", -129) {}
};
