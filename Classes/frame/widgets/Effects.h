#pragma once

#include <string>

#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Sprite.h"

/// A short painted film: an explosion, a lock that breaks, the light of a level-up. Each has a name, which says how it
/// plays; a name that is none of theirs shows nothing.
///
///     auto* effect = new Effects;
///     effect->initEffect("boom", 568, 320);
///     addChild(effect, 31);
///     effect->RunActionByPoint(0);
///
/// Some play once and go by themselves, others go on until their parent takes them away. It goes with the frame unless
/// it gets a parent.
class Effects : public Sprite {
public:
    Effects() { autorelease(); }

    void initEffect(const std::string& name, float x, float y);
    /// "thunder" comes in variants 1 to 3.
    void initEffect(const std::string& name, int variant, float x, float y);
    /// One that plays once waits for the delay first. For "bird" it is the frame, 0 to 23, after which it begins. Each
    /// comes in a size of its own; another scale is set afterwards.
    void RunActionByPoint(float delay);

    /// Plays the pictures of a folder under "effects" once, twice as large: what a skill names for the card it strikes.
    void initHeadEffect(const std::string& name, int count, Point point, float delay);

    /// For "flag", whose owner lets it wave from time to time: shows it and gets `animFrames` ready.
    void getAnimate();
    Ref<FrameAnimation> animFrames;

    /// Seconds for each picture; set before it plays.
    float frameDelay = 0.08f;

    void onExit() override;

private:
    void playSign();
    void playOnce(FrameAnimation* frames, float delay, Action* ending);
    void playLevelup();

    std::string effectName;
    Point point;
    int frameCount = 0;
};
