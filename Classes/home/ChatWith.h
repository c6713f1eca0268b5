#pragma once

#include "frame/BasicPopLayer.h"

/// The chat window. There is one, which moves from scene to scene and belongs to itself.
class ChatWith : public BasicPopLayer {
public:
    /// Null until it is first shown.
    inline static ChatWith* pchatwith = nullptr;

    /// The next player gets a window of their own.
    static void end() {
        if (!pchatwith) return;
        pchatwith->removeFromParent();
        pchatwith->release();
        pchatwith = nullptr;
    }
};
