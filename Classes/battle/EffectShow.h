#pragma once

#include <string>

#include "battle/Lineup.h"
#include "engine/base/Geometry.h"
#include "engine/stage/Layer.h"
#include "frame/session/FieldMap.h"

class FrameAnimation;
class FrontCard;
class Sprite;

/// Plays the film of one skill between the cards of a battle, as the skill's row tells: up to five phases (start,
/// effect, move, end, continue), each a few pictures from the folder "effects", and two sounds.
///
/// It shows nothing itself and lies on the card that casts the skill. A play starts all at once, every picture with its
/// own delay, and tells in seconds from now when the skill is over. Until then another play is ignored. A skill without
/// a row plays nothing.
class EffectShow : public Layer {
public:
    explicit EffectShow(const std::string& skillId);

    float initEffect(float start, const Lineup& attackers, const Lineup& defenders, FrontCard* attacker,
                     FrontCard* defender);
    float initEffect(float start, FrontCard* card, FrontCard* card2);
    /// Only what happens on the card itself.
    float initEffect(float start, FrontCard* card);
    void initEffect(const std::string& name, float width, float height);

    std::string skillId;  ///< empty when there is no such skill
    int rule = 0;         ///< whom it works on: 0 from card to foe, 1 back, 2 the own side, 3 the others
    int step = 0;         ///< 1: it goes on under its number plus 1000
    int period = 0;       ///< 2: leaves a mark that stays; 3: outlasts the round
    int icestep = 0;      ///< not 0: works on a whole front row
    std::string ce;       ///< film on the card that is hit
    std::string scene;    ///< picture behind it
    std::string saudio1;
    std::string saudio2;
    float endTime = 0;

private:
    struct Phase {
        std::string name;
        std::string folder;
        bool played = false;
        int count = 0;
        int wait = 0;             ///< in frames, before it is seen
        bool delaysNext = false;  ///< the next phase begins after this one
        Point offset;
    };

    void readPhase(Phase& phase, const FieldMap& row, const std::string& name, const std::string& folder);
    float RunActionByCard2(float start);
    float RunActionByCard(float start);
    float ShowStart(float time);
    float ShowEffect(float time);
    float ShowMove(float time);
    float ShowEnd(float time);
    float ShowContinue(float time);
    void runOk() { busy = false; }
    void playSound(const std::string& sound, int wait, float start);
    Sprite* createPicture(const Phase& phase, const FrontCard* side) const;
    FrameAnimation* getFrames(const Phase& phase) const;
    void playOnce(Sprite* picture, const Phase& phase, float time) const;

    std::string effect;
    float frameDelay = 0;
    float nominalWidth = 100;
    float nominalHeight = 140;
    Phase startPhase;
    Phase effectPhase;
    Phase movePhase;
    Phase endPhase;
    Phase continuePhase;
    bool beffectrepeat = false;
    int idelay = 0;
    int imovetime = 0;
    int iendtime = 0;
    int iaudio1 = 0;
    int iaudio2 = 0;
    Color tint;

    static constexpr int zBase = 200;
    bool busy = false;
    FrontCard* attacker = nullptr;
    FrontCard* defender = nullptr;
    Lineup attackers;
    Lineup defenders;
};
