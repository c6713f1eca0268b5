#pragma once

#include <string>
#include <vector>

#include "frame/session/FieldMap.h"

class FrontCard;

// The player's cards and card groups in the session record. A training or a reload changes them at any time: keep the
// id and ask again.

/// Posted on the UI thread when a card has come, changed or gone, and when groups have been loaded or saved. Whoever
/// shows any of them observes it. A card that changes gets another sprite.
inline constexpr char CardsNotice[] = "onCardsChanged";

/// Null when the player has no such card.
FrontCard* findUserCard(const std::string& ucardId);

/// Empty for an index that no group has, -1 among them.
const FieldMap& getCardGroup(int index);
/// User card ids by place; empty likewise.
const std::vector<std::string>& getGroupCards(int index);
/// Null without such a group, or when nobody leads it.
FrontCard* findGroupLeader(int index);
/// The group's place in `baseInfo.cardGroups`, or -1.
int findCardGroupIndex(const std::string& groupId);

/// The card group that the player fights with, in the arena or everywhere else; empty when there is none.
FieldMap getCurrentCardGroup(bool arena);
/// Its place in `baseInfo.cardGroups`, or -1.
int getCurrentCardGroupIndex(bool arena);

// The seven places of a group.
constexpr bool isLeaderPlace(int place) {
    return place == 0;
}
constexpr bool isFrontPlace(int place) {
    return place >= 1 && place <= 3;
}
constexpr bool isBackPlace(int place) {
    return place >= 4 && place <= 6;
}
/// The word for its kind, "Hero", "Front" or "Back"; "All" for no place.
const char* getPlacePicture(int place);
