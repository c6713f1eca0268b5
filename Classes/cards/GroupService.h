#pragma once

#include <string>

#include "frame/ServiceBase.h"

/// The player's card groups: a leader, three cards in front and three behind.
class GroupService : public NetworkService<GroupService> {
public:
    /// Fills `baseInfo.cardGroups` and, at the same index, `baseInfo.groupCards` with seven places each.
    bool GetCardGroups(const std::string& userId);
};
