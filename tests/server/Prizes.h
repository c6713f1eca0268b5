#pragma once

#include <string>

#include "protocol/Protocol.h"

struct World;

/// Why nobody gets the same prize twice.
constexpr int TakenAlready = 1511;

/// What a task, an event or a gift gives.
struct Prize {
    /// What comes beside the amounts, as rewards number it; 1 to 4, 10 and 11 are vouchers.
    enum Extra { None = 0, Normal = 1, Knight, King, Special, Card, CardGroup, CardRoom, Queen = 10, Power, Equipment };

    int gold = 0, money = 0, move = 0, reel = 0, cardExp = 0;
    int normal = 0, knight = 0, king = 0, special = 0, power = 0, queen = 0, arenaPoint = 0;
    int extra = None;
    std::string extraId = {};  ///< of the card or the equipment
    int extraCount = 1;

    /// Into a rule or a waiting reward, whose fields are named alike.
    template <class Message>
    void describe(Message& message) const {
        message.set_rewardgold(gold);
        message.set_rewardmoney(money);
        message.set_move(move);
        message.set_reel(reel);
        message.set_cardexp(cardExp);
        message.set_normal(normal);
        message.set_knight(knight);
        message.set_king(king);
        message.set_special(special);
        message.set_power(power);
        message.set_queen(queen);
        message.set_rewardcardtype(extra);
        message.set_rewardcardid(extraId);
    }
    /// Into a gift of either kind.
    template <class Gift>
    void wrap(Gift& gift) const {
        enum Goods { Gear = 2, Hero };
        gift.set_gold(gold);
        gift.set_money(money);
        gift.set_move(move);
        gift.set_reel(reel);
        gift.set_cardexp(cardExp);
        gift.set_normal(normal);
        gift.set_knight(knight);
        gift.set_king(king);
        gift.set_special(special);
        gift.set_power(power);
        gift.set_queen(queen);
        if (extra != Card && extra != Equipment) return;
        gift.set_type(extra == Card ? Hero : Gear);
        gift.set_goods(std::stoi(extraId));
        gift.set_goodsnum(extraCount);
    }
    static Prize of(const protocol::EventUserReward& reward);
};

/// The player gets it, and the reply tells what she has now and which cards are new.
void givePrize(World& world, const Prize& prize, Response& reply);

/// It waits for the player among the town's rewards, under one of the titles that event.plist numbers from "Reward0"
/// on.
void putAside(World& world, int title, const std::string& description, const Prize& prize);
