#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// The player's items and elf.
class EquipmentService : public NetworkService<EquipmentService> {
public:
    /// "user_equipmentid" of what was bought or changed last, with its "equipmentid" after a change.
    inline static FieldMap result;

    /// Fills `baseInfo.userEquipments`, `baseInfo.userElves` and, with what the arena offers, `baseInfo.equipmentList`.
    bool GetEquipments();
    bool SetGroupEquipment(const std::string& groupId, const std::string& equipmentId);
    bool ChangeEquipment(const std::string& equipmentId);
    /// For points of the arena. The item and the catalogue's price are booked.
    bool BuyEquipment(const std::string& equipmentId);
    bool SellEquipment(const std::string& userEquipmentId, const std::string& equipmentId, int count,
                       const std::string& type);

    // For bookings.
    /// All that the player has, as `GetEquipments` asks for it.
    static void readItems(const Response& reply);
    /// The item that any reply can bring, in `userWarehouse`.
    static void bookNewItem(const Response& reply);
    static void bookLostItems(const std::string& userEquipmentId, int count);

    static FieldMap assembleElf(const protocol::UserElves& elf);

private:
    bool trade(const Request& request, Read booking, Read read);
};
