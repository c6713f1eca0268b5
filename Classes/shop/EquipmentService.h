#pragma once

#include "frame/ServiceBase.h"

/// The player's items and elf.
class EquipmentService : public NetworkService<EquipmentService> {
public:
    /// Fills `baseInfo.userEquipments`, `baseInfo.userElves` and, with what the arena offers, `baseInfo.equipmentList`.
    bool GetEquipments();

    static FieldMap assembleElf(const protocol::UserElves& elf);
};
