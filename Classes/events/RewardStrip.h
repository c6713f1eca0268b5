#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

class BasicPopLayer;
class FrontCard;

// What the player has just got, shown in one row: a picture and an amount for each kind.

/// Kinds and amounts as the services hand them out: "gold" 100, "money" 20. Besides them "type", "goods" and the number
/// of goods tell of an extra item: type 2 is equipment and 3 a card.
using RewardMap = std::map<std::string, int>;

/// 0 for a kind that is not there.
int getReward(const RewardMap& rewards, const std::string& kind);

struct RewardEntry {
    std::string picture;
    int amount = 0;
    /// A card in the place of the picture; a tap opens its details.
    std::string cardId;
};

/// The extra item of the map, if it has one; `countKey` names the number of goods.
void appendGoods(std::vector<RewardEntry>& entries, const RewardMap& rewards, const std::string& countKey);

/// Centred on the pop-up, the amounts at height `y` and the pictures above them.
void addRewardStrip(BasicPopLayer* popup, float y, const std::vector<RewardEntry>& entries);

/// A card among them, leaning a little; a tap opens its details.
FrontCard* addRewardCard(BasicPopLayer* popup, const std::string& cardId, Point point);
