#pragma once

#include <string>

#include "frame/session/BaseInfo.h"

/// The player's card groups as this device can keep them. A player has 8 slots for groups ("num" 0 to 7), a group has
/// 7 places for cards ("position" 0 to 6, 0 the leader); a free one is an empty record. No screen reads them so far:
/// they show `baseInfo.cardGroups`.
class GroupBase {
public:
    /// All groups of the user, with their cards.
    void DeleteGroup(std::string userId);
    void DeleteGroupCards(std::string groupId);

    /// All of the list or none of it: "fighting_power", "num" and "position" have to be numbers.
    void InsertGroup(FieldMapList groups);
    void InsertGroupCard(std::string, FieldMapList cards);

    FieldMapList getGroups(std::string userId);
    FieldMap getGroup(std::string userId, std::string groupId);
    FieldMapList getGroupCards(std::string userId, std::string groupId);
};
