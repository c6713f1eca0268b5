#pragma once

#include <string>
#include <vector>

#include "frame/network/ServiceBase.h"

/// The player's card groups: a leader, three cards in front and three behind.
class GroupService : public NetworkService<GroupService> {
public:
    /// Fills `baseInfo.cardGroups` and, at the same index, `baseInfo.groupCards` with seven places each.
    bool GetCardGroups(const std::string& userId);
    static void readGroups(const Response& reply);
    /// Saves the seven places of a group, in the order of `baseInfo.groupCards`, and its equipment; "" stands for none.
    /// The session record follows. With a `num` of 1 the player fights with the group from now on. `extraId` goes
    /// nowhere.
    bool SetCardGroups(const std::vector<std::string>& cardIds, const std::string& groupId,
                       const std::string& equipmentId, const std::string& extraId, int num);
    /// The group that the player fights with, in the arena when `isUserGroup` is false. The session record follows.
    bool setDefaultCardGroup(const std::string& userId, const std::string& groupId, bool isUserGroup);
};
