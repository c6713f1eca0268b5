/*
 * Asks the server about the player's items and books the answers in baseInfo. GetEquipments
 * replaces everything known, while the trades change only what they touch. Those go through trade,
 * which takes two readers: a booking that alters baseInfo, and one that fills `result` for the
 * caller. bookNewItem, bookLostItems and assembleElf turn parts of a reply into rows, whose values
 * are all kept as text.
 */
#include "shop/EquipmentService.h"

#include <algorithm>

#include "frame/helpers/TextHelpers.h"
#include "frame/network/ReplyLimits.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentFacts.h"

bool EquipmentService::GetEquipments() {
    return ask(makeRequest(18, 1403), readItems);
}

// Each of the three collections is cleared first, so items that the reply no longer names
// disappear. Items are keyed by the player's own item id, with the catalogue id in "strEId". Of
// the elves only the first is taken, and none leaves userElves empty.
void EquipmentService::readItems(const Response& reply) {
    baseInfo.userEquipments.clear();
    for (const auto& item : reply.usedwarehouse())
        baseInfo.userEquipments[item.userequipmentid()] = {
            {"strEId", intToString(item.equipmentid())},
            {"nCount", intToString(item.num())},
            {"nType", intToString(item.equipmenttype())},
            {"state", intToString(item.state())},
        };
    baseInfo.equipmentList.clear();
    for (const auto& offer : reply.usedjjcequipment())
        baseInfo.equipmentList.push_back({
            {"id", intToString(offer.equipmentid())},
            {"arenapoint_price", intToString(offer.arenapointprice())},
        });
    baseInfo.userElves.clear();
    if (reply.useduserelves_size() > 0)
        baseInfo.userElves[reply.useduserelves(0).id()] = assembleElf(reply.useduserelves(0));
}

bool EquipmentService::SetGroupEquipment(const std::string& groupId, const std::string& equipmentId) {
    Request request = makeRequest(18, 1405);
    request.mutable_usercardgroup()->set_groupid(groupId);
    request.mutable_usercardgroup()->set_equipmentid(equipmentId);
    return ask(request);
}

// Shares its request numbers with BuyEquipment; what differs is the part filled in, the card group
// here and the warehouse there. Nothing is booked, the new ids only go into `result`.
bool EquipmentService::ChangeEquipment(const std::string& equipmentId) {
    Request request = makeRequest(18, 1402);
    request.mutable_usercardgroup()->set_equipmentid(equipmentId);
    return trade(request, {}, [](const Response& reply) {
        result["user_equipmentid"] = reply.userwarehouse().userequipmentid();
        result["equipmentid"] = intToString(reply.userwarehouse().equipmentid());
    });
}

bool EquipmentService::BuyEquipment(const std::string& equipmentId) {
    Request request = makeRequest(18, 1402);
    request.mutable_warehouse()->set_equipmentid(stringToInt(equipmentId));
    // Read when the purchase is asked for and captured by value, so that the booking takes off
    // this price even if the catalogue changes meanwhile.
    const int price = findRow(baseInfo.equipmentCatalog, equipmentId).number("arena_point_price");
    const Read booking = [equipmentId, price](const Response& reply) {
        addUserInfo("arena_usable_point", -price);
        // The points are taken off in any case, but without an id there is no key to file the item
        // under.
        const std::string& id = reply.userwarehouse().userequipmentid();
        if (!id.empty())
            baseInfo.userEquipments[id] = {
                {"strEId", equipmentId}, {"nType", intToString(ItemType::Gear)}, {"state", "0"}, {"nCount", "1"}};
    };
    return trade(request, booking,
                 [](const Response& reply) { result["user_equipmentid"] = reply.userwarehouse().userequipmentid(); });
}

bool EquipmentService::SellEquipment(const std::string& userEquipmentId, const std::string& equipmentId, int count,
                                     const std::string& type) {
    Request request = makeRequest(18, 1404);
    protocol::UserWarehouse& item = *request.mutable_userwarehouse();
    item.set_userequipmentid(userEquipmentId);
    item.set_equipmentid(stringToInt(equipmentId));
    item.set_num(count);
    item.set_type(stringToInt(type));
    // What the sale brought comes from the player data in the reply, while the number of items
    // lost is the one asked for.
    const Read booking = [userEquipmentId, count](const Response& reply) {
        getUserData(reply.userdata());
        bookLostItems(userEquipmentId, count);
    };
    return trade(request, booking, {});
}

/// Nothing of an earlier trade is left after a refusal.
bool EquipmentService::trade(const Request& request, Read booking, Read read) {
    // `result` is emptied on each answer, whatever its code, and filled only on code 0. An empty
    // `read` is allowed, as SellEquipment has nothing to hand on.
    const Hear hear = [read = std::move(read)](const Response& reply, int code) {
        result.clear();
        if (code == 0 && read) read(reply);
    };
    return exchange(request, false, hear, std::move(booking));
}

static void addCount(FieldMap& item, int count) {
    // Kept between 0 and limits::Amount: taking 5 from 2 leaves 0. A missing count has to read as
    // 0 for a new row to come out right.
    item["nCount"] = intToString(std::clamp(item.number("nCount") + count, 0, limits::Amount));
}

// Adds to the row of this id or creates it. The catalogue id must be written before the lookup,
// which needs it to find the type when the reply has none. A type already in the row is kept.
void EquipmentService::bookNewItem(const Response& reply) {
    const protocol::UserWarehouse& item = reply.userwarehouse();
    if (item.userequipmentid().empty()) return;
    FieldMap& row = baseInfo.userEquipments[item.userequipmentid()];
    if (item.has_equipmentid()) row["strEId"] = intToString(item.equipmentid());
    const FieldMap& known = findRow(baseInfo.equipmentCatalog, row.text("strEId"));
    row.try_emplace("nType", intToString(item.has_type() ? item.type() : known.number("equipment_type")));
    addCount(row, item.num());
}

// An unknown id changes nothing, and a row whose count falls to 0 stays in the map.
void EquipmentService::bookLostItems(const std::string& userEquipmentId, int count) {
    const auto row = baseInfo.userEquipments.find(userEquipmentId);
    if (row != baseInfo.userEquipments.end()) addCount(row->second, -count);
}

FieldMap EquipmentService::assembleElf(const protocol::UserElves& elf) {
    return {
        {"elvesid", elf.elvesid()},
        {"hp", intToString(elf.hp())},
        {"atk", intToString(elf.atk())},
        {"sp", intToString(elf.sp())},
        {"current_exp", intToString(elf.currentexp())},
        {"required_exp", intToString(elf.requiredexp())},
        {"level", intToString(elf.level())},
    };
}
