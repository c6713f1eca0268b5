#pragma once

#include <map>
#include <string>

#include "frame/ServiceBase.h"

/// Goods, gifts and payments.
class ShopService : public NetworkService<ShopService> {
public:
    inline static std::map<std::string, int> iresult;  ///< rewards by kind, see events/RewardStrip.h
    /// After a gift the cards that came with it: "card_id", "ucard_id". They are not in the player's list yet.
    inline static FieldMapList vresult;

    /// `giftType` is 1 for a typed code and 2 for the gift of the task points, which has none.
    bool getGift(const std::string& code, int giftType);
    /// For codes of ten bytes, which the login server knows. A code that cannot be ended there reports its failure
    /// although the gift has been given.
    bool getNewGift(const std::string& code, int giftType);

private:
    /// Takes over the cards and items of any reply that can bring some.
    static void addItems(const Response& reply);
};
