#pragma once

#include "frame/screens/BaseLayer.h"

/// The button that explains the screen it stands on.
class GameHelp : public BaseLayer {
public:
    explicit GameHelp(int) {}
};
