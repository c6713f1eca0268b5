#pragma once

#include "engine/stage/Application.h"

/// Everything the engine can show on one screen, which taps, scrolls and types by itself. For looking at, not for play.
class SampleApplication : public Application {
public:
    void onLaunch() override;
    void onBackground() override;
    void onForeground() override;
};
