#include "events/RewardStrip.h"

#include "battle/LargeCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/screens/BasicPopLayer.h"

namespace {

enum Goods { None, Item, Equipment, Card };
constexpr int FirstEquipment = 500;
constexpr float Distance = 210;

}  // namespace

FrontCard* addRewardCard(BasicPopLayer* popup, const std::string& cardId, Point point) {
    FrontCard* card = createLargeCard(cardId, popup->touchPriority - 3);
    card->touchClip = {160, 100, 824, 413};
    card->setPosition(point);
    card->setScale(0.14f);
    card->setRotation(22);
    popup->addChild(card, 0);
    return card;
}

int getReward(const RewardMap& rewards, const std::string& kind) {
    auto reward = rewards.find(kind);
    return reward == rewards.end() ? 0 : reward->second;
}

void appendGoods(std::vector<RewardEntry>& entries, const RewardMap& rewards, const std::string& countKey) {
    int type = getReward(rewards, "type");
    if (type == None) return;
    RewardEntry entry;
    entry.amount = getReward(rewards, countKey);
    int id = getReward(rewards, "goods");
    if (type == Equipment) entry.picture = "equipment/6/" + intToString(id - FirstEquipment) + ".png";
    if (type == Card) entry.cardId = intToString(id);
    entries.push_back(entry);
}

void addRewardStrip(BasicPopLayer* popup, float y, const std::vector<RewardEntry>& entries) {
    float x = (Distance - Distance * float(entries.size())) / 2;
    for (const RewardEntry& entry : entries) {
        StrokeLabel* amount = addStrokeLabelAt(popup, "x" + intToString(entry.amount), Color::White, 36, {x, y}, 5);
        Point place(x + 10 - amount->getSize().width / 2, y + 30);
        if (!entry.picture.empty()) addImageSprite(popup, entry.picture, place, 0, false);
        if (!entry.cardId.empty()) addRewardCard(popup, entry.cardId, place);
        x += Distance;
    }
}
