/*
 * Reads the whole goods table at once and keys the picture and description by goods id; a repeated
 * id keeps its last row.
 */
#include "data/ShopBase.h"

#include "data/SqliteHelper.h"

std::map<std::string, FieldMap> ShopBase::getShopInfo() {
    std::map<std::string, FieldMap> goods;
    for (FieldMap& row : SqliteHelper::select("select A.equipment_pic, A.description, A.goods_id From gs_shop A"))
        goods[row["goods_id"]] = {{"equipment_pic", row["equipment_pic"]}, {"description", row["description"]}};
    return goods;
}
