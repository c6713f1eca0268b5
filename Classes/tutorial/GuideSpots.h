#pragma once

#include "engine/base/Geometry.h"

/// What the tutorial's scripts point at, on the stage. Who moves one of these buttons moves its spot too.
namespace spots {

/// Of the town, by their numbers in plist/mainscene.plist.
enum Building {
    RecruitHall = 0,
    GuildHall = 2,
    ArenaGate = 4,
    TrainingGround = 5,
    TrialHall = 6,
    CardHall = 9,
    WorldGate = 10,
};
inline constexpr Point StoryHouse{1053, 376};  ///< with the town scrolled to its right end
inline constexpr Point Return{1088, 592};

// Card groups
inline constexpr Point FirstListed{612, 416};
inline constexpr Point SecondListed{804, 416};
inline constexpr Point ClosePicker{1096, 540};
inline constexpr Point Save{938, 50};

// Training
inline constexpr Point Train{900, 70};
inline constexpr Point LevelTab{610, 72};
inline constexpr Point StarTab{770, 72};
inline constexpr Point MostLevels{423, 236};
inline constexpr Point ConfirmStar{410, 72};
inline constexpr Point CloseTraining{1040, 554};

}  // namespace spots
