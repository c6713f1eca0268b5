#pragma once

#include "frame/screens/BaseLayer.h"
#include "frame/screens/BasicScene.h"

/// Brings what the game knows of its player up to date without leaving the screen: asks for his move, or signs in again
/// with what the channel knows of him, which it also does where the session turns out to be lost. It covers the scene,
/// tells it of a success, and goes. The title stays free: there the player may begin anew at any time.
class SessionLayer : public BaseLayer {
public:
    /// The one at work, if any.
    inline static Weak<SessionLayer> m_this;
    /// How the last one has ended.
    inline static int errorCode = 0;

    SessionLayer(BasicScene::Renewal reason, bool moveOnly);

    void onEnter() override;
    /// Makes room for another one, which need not wait for what this one has asked.
    void drop();

private:
    void proceed();
    void giveUp();
    static void freeServices();
    void askForMove();
    void moveOk();
    void signIn();
    void loginOk();
    void getSessionOk();
    void end(int code);

    BasicScene::Renewal reason;
    void (SessionLayer::*next)();
    int looks = 0;
};
