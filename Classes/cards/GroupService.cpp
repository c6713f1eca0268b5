#include "cards/GroupService.h"

#include "frame/BaseInfo.h"
#include "frame/TextHelpers.h"
#include "protocol/message.pb.h"

static constexpr int placeCount = 7;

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
    for (const auto& card : group.usedusercard())
        if (card.position() >= 0 && card.position() < placeCount) places[card.position()] = card.id();
    return places;
}

bool GroupService::GetCardGroups(const std::string& userId) {
    Request request = makeRequest(10, 1011);
    request.mutable_gameuser()->set_userid(userId);
    return ask(request, [](const Response& reply) {
        baseInfo.cardGroups.clear();
        baseInfo.groupCards.clear();
        for (const auto& group : reply.usedusercardgroup()) {
            baseInfo.cardGroups.push_back(assembleGroup(group));
            baseInfo.groupCards.push_back(assemblePlaces(group));
        }
    });
}
