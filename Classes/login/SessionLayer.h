#pragma once

#include "frame/screens/BaseLayer.h"

/// Renews the player's session without leaving the screen: signs in again with what the channel knows of the player,
/// puts the fresh records in the place of the old ones, and goes. It shows nothing, unless it fails.
class SessionLayer : public BaseLayer {
public:
    /// The one at work, if any.
    inline static Weak<SessionLayer> m_this;

    void onEnter() override;

private:
    void loginOk();
    void getSessionOk();
    bool hasFailed();
};
