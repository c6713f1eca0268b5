#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/session/FieldMap.h"

class BasicPopLayer;
class FrontCard;
class Node;

// What the player has just got, shown in one row: a picture and an amount for each kind.

struct RewardEntry {
    std::string picture;
    int amount = 0;
    /// A card in the place of the picture; a tap opens its details.
    std::string cardId;
};

using RewardKindList = std::initializer_list<const char*>;

/// Those of the kinds of which there is something, in the order given.
std::vector<RewardEntry> listAmounts(const RewardMap& rewards, RewardKindList kinds);
std::vector<RewardEntry> listAmounts(const FieldMap& row, RewardKindList kinds);
/// The extra item of the map, if it has one; `countKey` names the number of goods.
void appendGoods(std::vector<RewardEntry>& entries, const RewardMap& rewards, const std::string& countKey);

/// Centred on the pop-up, the amounts at height `y` and the pictures above them.
void addRewardStrip(BasicPopLayer* popup, float y, const std::vector<RewardEntry>& entries);
/// The strip under a banner, on a panel that grows with it.
void addRewardPanel(BasicPopLayer* popup, const std::vector<RewardEntry>& entries);

/// A card among rewards, small and leaning a little; a tap opens its details. It is asked before the pop-up whose
/// priority is given.
FrontCard* addRewardCard(Node* parent, const std::string& cardId, Point point, int popupPriority);
FrontCard* addRewardCard(BasicPopLayer* popup, const std::string& cardId, Point point);
