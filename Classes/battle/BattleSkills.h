#pragma once

#include <algorithm>
#include <cstddef>

/// The skills that something in a battle depends on, by their names and numbers in the catalogue. All others are only
/// looked up there.
enum BattleSkill : int {
    // Of leaders
    LightOfDawn = 6,
    ShieldWall = 20,
    BannerOfDread = 25,
    WitheringWord = 26,
    OathOfThorns = 31,
    SilentOath = 32,  ///< not in the catalogue so far
    CreepingVenom = 42,
    WindInTheSails = 47,
    BloodToll = 48,
    BattleCry = 50,
    FallingStar = 51,

    // Of the front row
    MirrorOfLight = 1,
    TwinArrows = 2,
    FireSpit = 3,
    HalberdSweep = 4,
    FalconDive = 8,
    BurningBite = 9,
    LongShot = 10,
    BoardingCut = 11,
    ArcaneBolt = 12,
    BrambleWhip = 13,
    StoneStance = 14,
    SoulRend = 17,
    RunesOfIron = 18,
    ObsidianHide = 23,
    FrozenMirror = 36,
    VeilOfThorns = 37,
    IceBind = 40,  ///< holds the foe opposite and the one behind
    LionsCharge = 44,
    Sunder = 45,
    WhirlOfBlades = 54,
    DuellistsThrust = 62,

    // Of the back row
    Shatter = 41,  ///< bursts the ice, so only after a freeze
    HealingSong = 60,
    FireFlask = 63,
    CoveringFire = 64,
    RootSnare = 65,
    SoulSiphon = 67,
    ChokingSmoke = 73,
    RainOfEmbers = 74,

    // What every card can do
    PlainHit = 11001,
    ShotHit = 11008,
};

/// What a skill does for longer than it is cast has a row of its own, this much higher.
inline constexpr int Lasting = 1000;

template <size_t Count>
bool isOneOf(int skillId, const int (&skills)[Count]) {
    return std::ranges::count(skills, skillId) > 0;
}
