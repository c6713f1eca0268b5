#pragma once

#include "frame/BasicPopLayer.h"

/// Sells premium money.
class RechargeValue : public BasicPopLayer {
public:
    /// The one that is open, or null.
    inline static RechargeValue* m_this = nullptr;
};
