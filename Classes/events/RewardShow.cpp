#include "events/RewardShow.h"

#include "frame/helpers/ImageHelpers.h"

namespace {

/// Kinds in the order in which they are shown, and their pictures in "task".
constexpr std::pair<const char*, const char*> kinds[] = {
    {"gold", "gold"},     {"money", "money"},   {"move", "move"},     {"reel", "reel"},       {"cardexp", "tp"},
    {"normal", "normal"}, {"knight", "knight"}, {"king", "king"},     {"special", "special"}, {"power", "power"},
    {"queen", "queen"},   {"power1", "power1"}, {"queen1", "queen1"},
};

void addBacking(Node* popup, const std::string& picture, float y, float scaleX, float scaleY) {
    if (Sprite* sprite = addImageSprite(popup, picture, {0, y}, -1, false)) sprite->setScale(scaleX, scaleY);
}

}  // namespace

RewardShow::RewardShow(RewardMap rewards, int touchPriority) : rewards(std::move(rewards)) {
    this->touchPriority = touchPriority;
}

void RewardShow::onEnter() {
    enterPopup();
    addContent();
    enterAction(this);
}

void RewardShow::addContent() {
    std::vector<RewardEntry> entries;
    for (const auto& [kind, picture] : kinds)
        if (int amount = getReward(rewards, kind); amount > 0)
            entries.push_back({std::string("task/") + picture + ".png", amount, ""});
    appendGoods(entries, rewards, "goodsnum");
    addRewardStrip(this, -10, entries);

    float count = float(entries.size());
    float width = (1.5f - 0.05f * count) * count / 3;
    addBacking(this, "common/bg.png", 0, width * 0.65f, 0.65f);
    addBacking(this, "common/getok.png", 220, 1.1f, 1.1f);
    addBacking(this, "common/getcontnet.png", 14, width, 1.3f);
}

bool RewardShow::onTouchBegan(Touch*) {
    exitAction(this);
    return true;
}
