#pragma once

#include "frame/screens/BaseLayer.h"
#include "frame/screens/BasicScene.h"

/// Brings what the game knows of its player up to date without leaving the screen: asks for his move, or signs in again
/// with what the channel knows of him, which it also does where the session turns out to be lost. Where an answer was
/// lost it learns all that the server may have done. It covers the scene, tells it of a success, and goes. The title
/// stays free: there the player may begin anew at any time.
class SessionLayer : public BaseLayer {
public:
    /// The one at work, if any.
    inline static Weak<SessionLayer> m_this;
    /// How the last one has ended.
    inline static int errorCode = 0;

    SessionLayer(BasicScene::Renewal reason, bool moveOnly);

    void onEnter() override;
    void onExit() override;

private:
    void proceed();
    void askForMove();
    void moveOk();
    void awaitAnswers();
    void signIn();
    void loginOk();
    void getSessionOk();
    void askForBelongings();
    void belongingsOk();
    bool learns() const;
    void end(int code);

    BasicScene::Renewal reason;
    void (SessionLayer::*next)();
    int looks = 0;
    /// It has begun to learn what a lost answer would have told, and is not through.
    bool learning = false;
};
