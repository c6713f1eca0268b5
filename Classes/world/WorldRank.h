#pragma once

#include "world/WorldPopLayer.h"

/// A choice among the four rankings, which keeps the chosen one pressed and does no more. No screen opens it so far.
class WorldRank : public WorldPopLayer {
public:
    WorldRank();

    void onEnter() override;

private:
    void addMenuItem();
    void menuCallback(Node* tab) { holdItem(kindMenu, tab); }
    void close() { exitAction(this); }

    CustomMenu* kindMenu = nullptr;
};
