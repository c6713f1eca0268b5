#pragma once

#include <string>
#include <vector>

#include "frame/network/ServiceBase.h"

/// The player's card groups: a leader, three cards in front and three behind.
class GroupService : public NetworkService<GroupService> {
public:
    /// Fills `baseInfo.cardGroups` and, at the same index, `baseInfo.groupCards` with seven places each.
    bool GetCardGroups(const std::string& userId);
    /// Saves the seven places of a group, "" for an empty one, in the order of `baseInfo.groupCards`, which takes them
    /// over when the server has. `extraId` goes nowhere.
    bool SetCardGroups(const std::vector<std::string>& cardIds, const std::string& groupId,
                       const std::string& equipmentId, const std::string& extraId, int num);
    /// The group that the player fights with, in the arena when `isUserGroup` is false. Who asks keeps the id in
    /// `baseInfo.gameUserInfo`.
    bool setDefaultCardGroup(const std::string& userId, const std::string& groupId, bool isUserGroup);
};
