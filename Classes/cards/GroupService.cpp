/*
 * Loads the player's card groups into the session, saves a group and chooses the one to fight
 * with. The groups stand in two lists of baseInfo that share their index, one for a group's fields
 * and one for its seven places, so both must change together. The session is changed only when an
 * answer is handled, and a notice then tells the screens to look again.
 */
#include "cards/GroupService.h"

#include <algorithm>
#include <utility>

#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "protocol/message.pb.h"

static constexpr int placeCount = 7;
/// The number of a group that is saved to be fought with at once.
static constexpr int FightsNow = 1;

static FieldMap assembleGroup(const protocol::UserCardGroup& group) {
    return {
        {"group_id", group.groupid()},
        {"user_id", group.userid()},
        {"name", group.name()},
        {"equipment_id", group.equipmentid()},
        {"elves_id", group.elvesid()},
        {"num", intToString(group.num())},
        {"fighting_power", intToString(group.fightingpower())},
    };
}

static std::vector<std::string> assemblePlaces(const protocol::UserCardGroup& group) {
    std::vector<std::string> places(placeCount);
    // A card at position 5 goes to index 5, and places that no card names stay empty. A position
    // outside 0 to 6 is dropped, since it would write past the list.
    for (const auto& card : group.usedusercard())
        if (card.position() >= 0 && card.position() < placeCount) places[card.position()] = card.id();
    return places;
}

/// As long as any group carries it.
static void markGear(const std::string& equipmentId) {
    const auto gear = baseInfo.userEquipments.find(equipmentId);
    if (gear == baseInfo.userEquipments.end()) return;
    // Looks through all groups, so this must run after the group's own record has changed.
    const bool isWorn = std::ranges::any_of(
        baseInfo.cardGroups, [&](const FieldMap& group) { return group.text("equipment_id") == equipmentId; });
    gear->second["state"] = isWorn ? "1" : "0";
}

/// The screen that asked may have gone by now.
static void announceGroups() {
    // Sent on the UI thread, because observers such as GroupBoard rebuild their figures in answer
    // to it.
    Director::get().postToUiThread([] { notices::post(CardsNotice); });
}

bool GroupService::GetCardGroups(const std::string& userId) {
    Request request = makeRequest(10, 1011);
    request.mutable_gameuser()->set_userid(userId);
    return askAndLearn(request, readGroups);
}

void GroupService::readGroups(const Response& reply) {
    FieldMapList groups;
    std::vector<std::vector<std::string>> cards;
    for (const auto& group : reply.usedusercardgroup()) {
        // What has been saved since this was asked stays.
        const int saved = isNews("card group " + group.groupid()) ? -1 : findCardGroupIndex(group.groupid());
        groups.push_back(saved < 0 ? assembleGroup(group) : getCardGroup(saved));
        cards.push_back(saved < 0 ? assemblePlaces(group) : getGroupCards(saved));
    }
    // Replaced only after the loop, which still copies newer groups out of the old lists. Groups
    // that the reply doesn't name vanish with them.
    baseInfo.cardGroups = std::move(groups);
    baseInfo.groupCards = std::move(cards);
    announceGroups();
}

bool GroupService::SetCardGroups(const std::vector<std::string>& cardIds, const std::string& groupId,
                                 const std::string& equipmentId, const std::string&, int num) {
    Request request = makeRequest(10, 1005);
    for (size_t place = 0; place < cardIds.size(); ++place) {
        // Empty places aren't sent; as each card carries its position, the others still keep their
        // places.
        if (cardIds[place].empty()) continue;
        protocol::UserGroupCard& card = *request.add_usedusergroupcard();
        card.set_userid(baseInfo.gameUserInfo.text("user_id"));
        card.set_groupid(groupId);
        card.set_ucardid(cardIds[place]);
        card.set_position(int(place));
    }
    request.mutable_usercardgroup()->set_groupid(groupId);
    request.mutable_usercardgroup()->set_equipmentid(equipmentId);
    request.mutable_usercardgroup()->set_num(num);
    return askAndBookFree(request, [=](const Response&) {
        if (num == FightsNow) setUserInfo(true, "user_group_id", groupId);
        // Looked up now and not when asked, as readGroups may have replaced the lists in between.
        const int group = findCardGroupIndex(groupId);
        if (!getGroupCards(group).empty() && isNews("card group " + groupId)) {
            baseInfo.groupCards[group] = cardIds;
            // The old piece is marked again as well: it becomes free unless another group still
            // carries it.
            const std::string before = std::exchange(baseInfo.cardGroups[group]["equipment_id"], equipmentId);
            markGear(before);
            markGear(equipmentId);
        }
        announceGroups();
    });
}

bool GroupService::setDefaultCardGroup(const std::string& userId, const std::string& groupId, bool isUserGroup) {
    Request request = makeRequest(9, 921);
    request.mutable_gameuser()->set_userid(userId);
    if (isUserGroup)
        request.mutable_gameuser()->set_usergroupid(groupId);
    else
        request.mutable_gameuser()->set_arenagroupid(groupId);
    return askAndBookFree(request, [=](const Response&) {
        setUserInfo(true, isUserGroup ? "user_group_id" : "arena_group_id", groupId);
        announceGroups();
    });
}
