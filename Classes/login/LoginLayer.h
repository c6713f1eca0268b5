#pragma once

#include "frame/UnbuiltScreen.h"

class LoginLayer : public UnbuiltScreen {
public:
    /// The one on the stage, or null.
    inline static LoginLayer* m_this = nullptr;

    LoginLayer() : UnbuiltScreen("Velmora") { m_this = this; }
    ~LoginLayer() override {
        if (m_this == this) m_this = nullptr;
    }

    bool sdkLoginEnded = false;
};
