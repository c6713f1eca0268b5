#pragma once

/// What the next scene does when it enters: the values of `baseInfo.nextSceneAction`.
namespace sceneAction {

inline constexpr int None = -1;
inline constexpr int OpenAidList = 0;      ///< on the world map
inline constexpr int OpenHeroTrial = 1;    ///< in the town
inline constexpr int HintAtTraining = 2;   ///< marks a card to train
inline constexpr int HintAtPlaces = 3;     ///< in the card groups
inline constexpr int FirstDrawPage = 701;  ///< and the five after it: the pages of the recruitment

}  // namespace sceneAction
