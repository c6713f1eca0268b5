/*
 * Sends the meal to the server, books its outcome in baseInfo, and answers questions about the elf
 * and the fruit in stock. The elf meant throughout is the first in baseInfo.userElves. What the
 * last answer brought stays in levels and extraExp, from which ElvesFeedLayer plays its animation.
 */
#include "training/ElvesFeedService.h"

#include <algorithm>

#include "cards/CardBooking.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentService.h"

FieldMapList ElvesFeedService::levels;
int ElvesFeedService::extraExp = 0;

/// The reply's records tell the elf's values, not who she is.
static void bookElf(const std::string& userElvesId, const Response& reply) {
    const auto elf = baseInfo.userElves.find(userElvesId);
    if (elf == baseInfo.userElves.end() || reply.useduserelves().empty()) return;
    if (!ServiceBase::isNews("elf " + userElvesId)) return;
    FieldMap now = EquipmentService::assembleElf(*reply.useduserelves().rbegin());
    // The row is replaced as a whole, so elvesid has to be carried over; getCurrentElves finds the
    // catalog entry by it.
    now["elvesid"] = elf->second.text("elvesid");
    elf->second = std::move(now);
}

bool ElvesFeedService::feed(const std::string& userElvesId, int fruit, int num) {
    const std::string item = getFruit(fruit).userEquipmentId;
    Request request = makeRequest(25, 2400);
    request.mutable_userelves()->set_id(userElvesId);
    request.mutable_userwarehouse()->set_userequipmentid(item);
    request.mutable_userwarehouse()->set_equipmentid(FirstFruit + fruit);
    request.mutable_userwarehouse()->set_num(num);
    const Hear hear = [](const Response& reply, int code) {
        // Emptied before the code is checked, so a failed meal leaves no gains of an earlier one.
        levels.clear();
        extraExp = 0;
        if (code != 0) return;
        getTask(reply);
        // In the answer this field holds the extra experience, in the request the number of
        // fruits.
        extraExp = reply.userwarehouse().num();
        for (const protocol::UserElves& elf : reply.useduserelves())
            levels.push_back(EquipmentService::assembleElf(elf));
    };
    // Takes its values by copy, as it runs after feed has returned.
    return exchange(request, false, hear, [userElvesId, item, num](const Response& reply) {
        getUserData(reply.userdata());
        EquipmentService::bookLostItems(item, num);
        bookElf(userElvesId, reply);
        bookNewCards(reply);
    });
}

ElvesFeedService::Fruit ElvesFeedService::getFruit(int fruit) {
    Fruit found;
    // Counts aren't added up: of several entries of one kind, the last is returned.
    for (const auto& [id, item] : baseInfo.userEquipments)
        if (item.text("strEId") == intToString(FirstFruit + fruit)) found = {id, item.number("nCount")};
    return found;
}

bool ElvesFeedService::hasNotMaxLevelElves() {
    return std::ranges::any_of(baseInfo.userElves,
                               [](const auto& elf) { return elf.second.number("level") <= HighestLevel; });
}

int ElvesFeedService::hasElevesFruit() {
    int kinds = 0;
    // One bit for each kind in stock: the first and the third give 1 + 4 = 5.
    for (int fruit = 0; fruit < FruitKinds; ++fruit)
        if (getFruit(fruit).count > 0) kinds |= 1 << fruit;
    return kinds;
}

const FieldMap& ElvesFeedService::getElf() {
    // Static, so that the reference stays valid. Otherwise the result refers to the live row,
    // which bookElf overwrites; copy it to keep old values.
    static const FieldMap none;
    return baseInfo.userElves.empty() ? none : baseInfo.userElves.begin()->second;
}

const FieldMap& ElvesFeedService::getCurrentElves() {
    return findRow(baseInfo.elvesCatalog, getElf().text("elvesid"));
}
