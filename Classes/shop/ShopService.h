#pragma once

#include <map>
#include <string>
#include <vector>

#include "frame/network/ServiceBase.h"

struct OrderItem;

/// Goods, gifts and payments.
class ShopService : public NetworkService<ShopService> {
public:
    using Rewards = std::map<std::string, int>;  ///< by kind, see events/RewardStrip.h

    enum GoodsKind { NormalGoods = 1, LimitedGoods = 2 };
    enum GiftType { GiftOfCode = 1, GiftOfPoints = 2 };
    /// Of the task points' gift: "task_gift" among the badges.
    enum GiftState { GiftReady = 1, GiftTaken = 2 };
    /// Posted on the UI thread when the chest on the world map has been opened.
    static constexpr char ChestNotice[] = "onChestOpened";

    /// After `getShop` the goods, after `reCharge` the packages of money. After a purchase, a gift or a chest the cards
    /// that came with it: "card_id", "ucard_id". They are booked.
    inline static FieldMapList vresult;
    inline static int nResult = 0;  ///< after `getDataByOrder`: 0 until the money has arrived
    inline static Rewards iresult;  ///< of a gift or a chest
    /// How often each of the goods can still be bought: as `getShop` listed it last, less what was bought since. Below
    /// 0 there is no limit.
    inline static FieldMap stock;

    // The lucky draw.
    inline static std::vector<Rewards> viresult;  ///< its prizes, then those that were won
    inline static int freeluck = 0;               ///< 1: the next draw costs nothing
    inline static int ilucknum = 0;               ///< draws left

    /// What each VIP level from 1 on takes in all.
    static constexpr int VipMoney[] = {10,   100,   300,   500,   1000,  2000,  3000,  5000,
                                       7000, 10000, 15000, 20000, 40000, 80000, 150000};
    /// The level that `baseInfo.buyMoney` is worth.
    static int getEarnedVipLevel();

    bool getShop(int kind);
    /// By the "count_id" of the goods.
    bool buyGoods(const std::string& countId);
    /// How often these goods can still be bought.
    static int countLeft(const FieldMap& goods);

    /// Packages of money for real money.
    bool reCharge();
    /// Asks whether a paid order has arrived, and brings the player's money up to date.
    bool getDataByOrder(const std::string& orderId);
    /// Unused: the channel numbers the orders. For a worker, since it waits for the reply. False with the reason.
    bool getOrderSerializeNumber(OrderItem& item, int& error);

    /// The gift of the task points has no code.
    bool getGift(const std::string& code, int giftType);
    /// For codes of ten bytes, which the login server knows. Once the gift has been given, the code is to be ended
    /// there.
    bool getNewGift(const std::string& code, int giftType);
    bool endNewGift(const std::string& code);

    bool getLuckdraw();
    /// Draws once or ten times.
    bool getPrize(const std::string& userName, int drawCount);
    /// Opens the chest on the world map.
    bool getChest();

private:
    /// Books the player's resources, cards and items from any reply that can bring some.
    static void addItems(const Response& reply);
    static void bookDrawsLeft(const Response& reply);
    static void bookOrder(const Response& reply);
};
