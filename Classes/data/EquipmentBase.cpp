/*
 * Fills the shared catalogues in baseInfo from the local database, each keyed by its own id
 * column, and looks up single items without them.
 */
#include "data/EquipmentBase.h"

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

static void fillCatalog(std::map<std::string, FieldMap>& catalog, const std::string& table, const char* idColumn) {
    // Held from the check through the last row, so that a second caller waits and then finds the
    // catalogue filled.
    std::lock_guard lock(baseInfo.mutex);
    if (!catalog.empty()) return;
    for (FieldMap& row : SqliteHelper::select("SELECT * FROM " + table)) {
        const std::string id = row.text(idColumn);
        catalog[id] = std::move(row);
    }
}

void EquipmentBase::getAllEquipment() {
    fillCatalog(baseInfo.equipmentCatalog, "gs_warehouse", "equipment_id");
}

void EquipmentBase::getAllElves() {
    fillCatalog(baseInfo.elvesCatalog, "gs_elves", "elves_id");
}

FieldMap EquipmentBase::getEquipmentByID(std::string equipmentId) {
    return SqliteHelper::selectRow("SELECT equipment_pic, description FROM gs_warehouse WHERE equipment_id = " +
                                   sqlQuote(equipmentId));
}
