#pragma once

#include "engine/stage/Director.h"
#include "frame/UnbuiltScreen.h"

class CompositeLayer : public UnbuiltScreen {
public:
    /// The one on the stage, or null.
    inline static CompositeLayer* m_this = nullptr;

    CompositeLayer() : UnbuiltScreen("System") { m_this = this; }
    ~CompositeLayer() override {
        if (m_this == this) m_this = nullptr;
    }

    void quit() { Director::get().end(); }
};
