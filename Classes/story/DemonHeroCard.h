#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

class Sprite;
struct TowerRoundInfo;

/// A floor of the demon tower: who defends it, and what it brings. The floor to be fought next also has the button that
/// begins the battle, by the notice "onChallenge".
class DemonHeroCard : public BasicPopLayer {
public:
    /// Shows what `DemontowerService::roundInfo` tells of the floor. `notNext`: it is there to be looked at.
    DemonHeroCard(bool notNext, int levelIndex);

    void onEnter() override;

private:
    void addDefenders(const TowerRoundInfo& round);
    void showRewards(const TowerRoundInfo& round);
    void showRewardItem(int count, const std::string& image, float scale, int& slot);
    void addChallenge();
    void menuCallBack();
    void cancelCallback() { exitAction(this); }

    Sprite* background = nullptr;
    bool notNext;
    int levelIndex;
};
