#pragma once

#include <map>
#include <string>

#include "engine/base/Geometry.h"

// What tasks, gifts, chests and events hand out. The server decides every reward; these are its words for them.

/// Kinds and amounts as the services hand them out: "gold" 100, "money" 20. Card experience is "cardexp" in a gift and
/// "card_exp" in a chest. Besides the amounts "type", "goods" and the number of goods tell of one extra item.
using RewardMap = std::map<std::string, int>;

/// 0 for a kind that is not there.
int getReward(const RewardMap& rewards, const std::string& kind);

/// What a task gives beside its amounts, or in their place: its "reward_type".
enum class TaskRewardKind { CardSlot = 1, CardLimit = 2, GroupLimit = 3, Card = 4 };

/// The key in "plist/task.plist" of the sentence that tells of a raised limit; null for the other kinds.
const char* getLimitKey(TaskRewardKind kind);

/// What a reward of an event gives beside its amounts: its "reward_card_type".
enum class RewardCardKind {
    NormalVoucher = 1,
    KnightVoucher = 2,
    KingVoucher = 3,
    SpecialVoucher = 4,
    Card = 5,
    CardGroup = 6,
    CardRoom = 7,
    QueenVoucher = 10,
    PowerVoucher = 11,
    Equipment = 12,
};

bool isVoucher(RewardCardKind kind);
/// As a `RewardMap` names it: "knight". "" for a kind that is no voucher.
std::string getVoucherName(RewardCardKind kind);
/// As the player reads it.
std::string getKindTitle(RewardCardKind kind);
/// The word after a number of cards or vouchers.
std::string getPiecesWord();
/// Of the number of such vouchers.
Color getVoucherColor(RewardCardKind kind);
/// A card's name without the title before it.
std::string getShortCardName(const std::string& cardId);

/// The large picture of an amount, for any of its names: "gold" and "reward_gold" are both "task/gold.png".
std::string getStripPicture(const std::string& kind);
std::string getStripPicture(RewardCardKind voucher);
/// The small one, for the rows of lists: "common/002.png".
std::string getRowPicture(const std::string& kind);
std::string getVoucherPicture(RewardCardKind kind);
std::string getEquipmentPicture(int equipmentId);
