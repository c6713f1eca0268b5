// The strip beside the player's line in a zone's situation: what his place would bring.

#include <algorithm>

#include "battle/FrontCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/helpers/RowParts.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/CustomMenuItem.h"
#include "world/Situsation.h"

namespace {

constexpr int AmountSize = 30;

/// For one, two and three kinds of reward.
struct Slots {
    float firstX, step, scale, voucherScale;
};
// Indexed by the count less one. Two kinds stand at 769 and 849, three at 734, 824 and 914.
constexpr Slots slotsByCount[] = {{804, 70, 1.2f, 0.6f}, {769, 80, 1.2f, 0.6f}, {734, 90, 1, 0.5f}};

void addAmount(Node* parent, const std::string& amount, Point point) {
    // 78 is less than the 80 or 90 between slots, so long amounts do not run into each other.
    shrinkToWidth(addCenteredStrokeLabel(parent, amount, Color::White, AmountSize, point, 1), 78);
}

}  // namespace

void Situsation::addRewardType(const FieldMapList& rewards) {
    addImageSprite(infoLayer, "worldrank/hide.png", {245, 169}, 0, false);

    const auto reward =
        std::ranges::find(rewards, zoneNum, [](const FieldMap& record) { return record.number("zoneNum"); });
    if (reward == rewards.end()) return;
    auto pays = [&](const char* key) { return reward->number(key) != 0; };
    // Three yes-or-no answers added up, so 0 to 3. The return on 0 has to come before
    // `slotsByCount[count - 1]`.
    const int count = pays("gold") + pays("money") + pays("cardCount");
    if (count == 0) return;

    const Slots& slots = slotsByCount[count - 1];
    Point slot{slots.firstX, 489};
    for (auto [key, picture] : {std::pair{"gold", "common/002"}, std::pair{"money", "common/001"}}) {
        // A kind that pays nothing takes up no slot: with money and cards alone, money stands at
        // 769 and the card at 849.
        if (!pays(key)) continue;
        addRewardIcon(picture, reward->text(key), slot, slots.scale);
        slot.x += slots.step;
    }
    if (!pays("cardCount")) return;
    const auto kind = RewardCardKind(reward->number("caradType"));
    if (kind == RewardCardKind::Card) addRewardCard(*reward, slot, slots.scale);
    if (isVoucher(kind))
        addRewardIcon("task/" + getVoucherName(kind), reward->text("cardCount"), slot, slots.voucherScale);
}

// The button goes on `rewardMenu` and the amount on `rewardLayer`, both of which `getData`
// empties. The `Rule` tag makes a tap open the rules at the player's rank.
void Situsation::addRewardIcon(const std::string& picture, const std::string& amount, Point point, float scale) {
    Node* icon = createDarkeningItem(picture, &Situsation::cancelCallback, point);
    icon->setScale(scale);
    rewardMenu->addChild(icon, 0, Rule);
    addAmount(rewardLayer, amount, point - Point(0, 30));
}

void Situsation::addRewardCard(const FieldMap& reward, Point point, float scale) {
    FrontCard* card = rowParts::createHead(reward.text("cardId"));
    // The item's scale multiplies this one: 0.5 times 1.2 gives 0.6, the scale of a voucher in the
    // same slot.
    card->setScale(0.5f);
    auto* item = new CustomMenuItem(card, card, card, this, &Situsation::cancelCallback);
    item->setPosition(point);
    item->setScale(scale);
    rewardMenu->addChild(item, 0, Rule);
    addAmount(rewardLayer, reward.text("cardCount"), point - Point(0, 30));
}
