#include "shop/EquipmentService.h"

#include "frame/BaseInfo.h"
#include "frame/TextHelpers.h"
#include "protocol/message.pb.h"

bool EquipmentService::GetEquipments() {
    return ask(makeRequest(18, 1403), [](const Response& reply) {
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
    });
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
