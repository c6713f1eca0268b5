#pragma once

#include <string>

#include "world/WorldPopLayer.h"

/// For money the player picks how strong the next demon of a zone shall be. The map starts that fight, and the server
/// takes the price with it.
class ExactSearch : public WorldPopLayer {
public:
    explicit ExactSearch(std::string zoneId);

    /// Who starts the fight; the map that it is put on unless the opener names one.
    WorldLayer* owner = nullptr;

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;

private:
    void addCard(int strength);
    void resetFramePos(Point location);
    void okMenuItemCallback(int strength);
    void consumeCallMeBack();
    void cancelMenuItemCallback() { exitAction(this); }

    std::string zoneId;
    /// The chosen strength, 1 to 3.
    int level = 0;
    Sprite* highlight = nullptr;
};
