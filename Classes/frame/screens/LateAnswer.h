#pragma once

#include "engine/stage/Node.h"

class BasicPopLayer;

/// Keeps a screen true whose lists only the server has. A request that the screen has given up may still be answered
/// well; its service books that, and then the screen loads anew what it shows. So it does when the server refuses what
/// the player has taken already.
///
///     LateAnswer::follow(this, &Reward::getData);  // as it enters
class LateAnswer : public Node {
public:
    static void follow(BasicPopLayer* screen, Method<Object*> reload);

    void onEnter() override;
    void onExit() override;

private:
    void hear();

    BasicPopLayer* screen = nullptr;
    Method<Object*> reload;
};
