#pragma once

#include <map>
#include <string>

#include "frame/session/BaseInfo.h"

/// How the goods of the shop look; what they cost is the server's business.
class ShopBase {
public:
    /// "equipment_pic" (a whole path) and "description" by kind of goods.
    std::map<std::string, FieldMap> getShopInfo();
};
