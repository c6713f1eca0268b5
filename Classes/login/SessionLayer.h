#pragma once

#include "frame/screens/BaseLayer.h"

/// Brings what the game knows of its player up to date without leaving the screen: asks for his move, or on a new day
/// for a new session, or signs in again with what the channel knows of him, which it also does where the session turns
/// out to be lost. All other questions wait for it. It covers the scene only for a player who comes back from a long
/// rest. It tells the scene of a success, and goes.
class SessionLayer : public BaseLayer {
public:
    /// How the last one has ended; without an answer, if it was dropped.
    inline static int errorCode = 0;

    SessionLayer(bool isReturn, bool keepsSignIn);

    void onEnter() override;

private:
    void moveOk();
    void dayOk();
    void signIn();
    void loginOk();
    void getSessionOk();
    void eventOk();
    void end(int code);

    bool isReturn;
    bool keepsSignIn;
    Asker asker;
};
