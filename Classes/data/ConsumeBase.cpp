/*
 * Reads the price list of paid extras from gs_consume, where a kind and a step number together
 * name one price.
 */
#include "data/ConsumeBase.h"

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

std::string ConsumeBase::getMaxNumByType(int type) {
    return SqliteHelper::selectRow("SELECT MAX(num) AS num FROM gs_consume WHERE type = " +
                                   sqlQuote(intToString(type)))["num"];
}

FieldMap ConsumeBase::getData(int type, std::string step) {
    FieldMap price =
        SqliteHelper::selectRow("SELECT cost, description FROM gs_consume WHERE type = " + sqlQuote(intToString(type)) +
                                " AND num = " + intToString(stringToInt(step)));
    // Adds only the keys that the row lacks, so callers find both even when no step matched.
    price.try_emplace("cost");
    price.try_emplace("description");
    return price;
}
