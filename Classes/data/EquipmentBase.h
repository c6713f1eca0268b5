#pragma once

#include <string>

#include "frame/session/BaseInfo.h"

/// The catalogues of equipment and elves. A login empties baseInfo.equipmentCatalog and baseInfo.elvesCatalog and has
/// them filled anew here; a catalogue that holds something is left alone.
class EquipmentBase {
public:
    void getAllEquipment();
    void getAllElves();
    /// "equipment_pic" (without ".png") and "description"; empty when there is no such item.
    FieldMap getEquipmentByID(std::string equipmentId);
};
