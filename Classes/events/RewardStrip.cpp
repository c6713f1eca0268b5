#include "events/RewardStrip.h"

#include "battle/FrontCard.h"
#include "frame/BasicPopLayer.h"
#include "frame/ImageHelpers.h"
#include "frame/LabelHelpers.h"

namespace {

enum Goods { None, Item, Equipment, Card };
constexpr int FirstEquipment = 500;
constexpr float Distance = 210;

void addCard(BasicPopLayer* popup, const std::string& cardId, Point point) {
    auto* card = new FrontCard(false, true);
    card->cardId = cardId;
    card->faceMode = 0;
    card->position = 0;
    card->touchClip = {160, 100, 824, 413};
    card->boardPoint = card->homePoint = point;
    card->touchEnabled = true;
    card->initCard(true, popup->touchPriority - 3, true);
    card->setPosition(point);
    card->setScale(0.14f);
    card->setRotation(22);
    popup->addChild(card, 0);
}

}  // namespace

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
        if (!entry.cardId.empty()) addCard(popup, entry.cardId, place);
        x += Distance;
    }
}
