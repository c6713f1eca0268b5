#pragma once

#include <string>

#include "frame/widgets/TapSprite.h"

class FrameAnimation;

/// The elf at the player's side: it hovers in circles, and shows its skill when it is told to. A tap opens the details,
/// if its maker allows that.
class ElvesSprite : public TapSprite {
public:
    /// `direction`, -1 or 1, is the way round that it circles.
    static ElvesSprite* create(const std::string& elvesId, int touchPriority, int direction, bool showInfo);

    // For the details.
    std::string elvesId;
    int infoHp = 0;
    int infoAtk = 0;
    int infoSp = 0;
    int infoLevel = 0;

    // Set before it enters.
    float elvesScale = 1;
    float stepLength = 18;

    /// Lights round it.
    void showParticle();
    void wait(Node*);
    void skill(Node*);
    void waitSkill(float delay);

    void onEnter() override;

protected:
    void tapped() override;

private:
    void run();

    int direction = 1;
    bool bShowInfo = false;
    Ref<FrameAnimation> waitAnimate;
    Ref<FrameAnimation> skillAnimate;
};
