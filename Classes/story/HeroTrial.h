#pragma once

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/FieldMap.h"

class CustomMenu;
class CustomMenuItem;

/// The masters who test the player's card group, each once a day. The harder ones ask for exploits first.
///
/// A trial's battle reports to the layer that the pop-up was opened on.
class HeroTrial : public BasicPopLayer {
public:
    explicit HeroTrial(int touchPriority) { this->touchPriority = touchPriority; }

    void onEnter() override;

private:
    void getHeroTrials();
    void getHeroTrialsOk();
    void addTrial(const FieldMap& trial, float x);
    static bool isHeroTrialLock(int type);
    void menuFightCallback(CustomMenuItem* button);
    void menuCancelCallback() { exitAction(this); }

    CustomMenu* trialMenu = nullptr;
};
