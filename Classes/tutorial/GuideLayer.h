#pragma once

#include "frame/BasicPopLayer.h"

/// Leads a new player over the other screens, step by step.
class GuideLayer : public BasicPopLayer {
public:
    static constexpr int Tag = 1071;
};
