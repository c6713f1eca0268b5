/*
 * Looks up cards and groups in the session record by id or index, and answers a miss with null, -1
 * or an empty record instead of failing.
 */
#include "frame/session/PlayerCards.h"

#include "frame/session/BaseInfo.h"

template <class Item>
static const Item& itemOrNone(const std::vector<Item>& items, int index) {
    // Static, because callers get a reference that must outlive the call.
    static const Item none;
    return index >= 0 && index < int(items.size()) ? items[index] : none;
}

FrontCard* findUserCard(const std::string& ucardId) {
    const auto owned = baseInfo.userCards.find(ucardId);
    return owned == baseInfo.userCards.end() ? nullptr : owned->second;
}

const FieldMap& getCardGroup(int index) {
    return itemOrNone(baseInfo.cardGroups, index);
}

const std::vector<std::string>& getGroupCards(int index) {
    return itemOrNone(baseInfo.groupCards, index);
}

FrontCard* findGroupLeader(int index) {
    // Place 0 is the leader. An unknown group yields an empty list, that an empty id, and so a
    // failed lookup.
    return findUserCard(itemOrNone(getGroupCards(index), 0));
}

int findCardGroupIndex(const std::string& groupId) {
    for (size_t i = 0; i < baseInfo.cardGroups.size(); ++i)
        if (baseInfo.cardGroups[i].text("group_id") == groupId) return int(i);
    return -1;
}

FieldMap getCurrentCardGroup(bool arena) {
    // Returned by value, so the copy survives a reload of the groups. Without a current group the
    // index is -1 and the copy is empty.
    return getCardGroup(getCurrentCardGroupIndex(arena));
}

int getCurrentCardGroupIndex(bool arena) {
    return findCardGroupIndex(baseInfo.gameUserInfo.text(arena ? "arena_group_id" : "user_group_id"));
}

const char* getPlacePicture(int place) {
    if (isLeaderPlace(place)) return "common/hero.png";
    if (isFrontPlace(place)) return "common/front.png";
    return isBackPlace(place) ? "common/back.png" : "common/all.png";
}
