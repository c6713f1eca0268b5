// What lies in the player's store.

#include "server/GameServer.h"

std::vector<protocol::Warehouse> World::makeItems() {
    struct {
        int id, type, count;
    } const owned[] = {{501, 2, 12}, {502, 2, 4}, {504, 1, 1}, {508, 1, 1}, {510, 1, 1}, {701, 0, 5}};
    std::vector<protocol::Warehouse> items;
    for (const auto& [id, type, count] : owned) {
        protocol::Warehouse item;
        item.set_userequipmentid(std::to_string(9000 + id));
        item.set_equipmentid(id);
        item.set_equipmenttype(type);
        item.set_num(count);
        items.push_back(item);
    }
    return items;
}

protocol::UserElves World::makeElf() {
    protocol::UserElves elf;
    elf.set_id("801");
    elf.set_elvesid("1");
    elf.set_level(4);
    elf.set_hp(220);
    elf.set_atk(36);
    elf.set_sp(18);
    elf.set_currentexp(45);
    elf.set_requiredexp(160);
    return elf;
}

static const Command commands[] = {
    {18, 1403,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::Warehouse& item : world.items) *reply.add_usedwarehouse() = item;
         for (int id : {507, 508, 509, 510}) {
             protocol::JJCEquipment& offer = *reply.add_usedjjcequipment();
             offer.set_equipmentid(id);
             offer.set_arenapointprice(id == 510 ? 800 : 300);
         }
         *reply.add_useduserelves() = world.elf;
     }},
};
