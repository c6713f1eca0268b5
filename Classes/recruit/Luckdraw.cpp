/*
 * Turns a reward from the server into something to look at, and shows the rewards of a draw in a
 * popup. LuckPrize picks the one thing a reward is shown as; both the wheel and this popup draw it
 * through addTo. The popup builds its content from `prizes` on entering, so these must be set
 * before it is added to a parent.
 */
#include "recruit/Luckdraw.h"

#include "battle/FrontCard.h"
#include "engine/draw/Sprite.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/TextHelpers.h"

namespace {

constexpr int CardPrize = 3;
constexpr int Columns = 5;

/// In the order in which they count, with their pictures in "task".
constexpr std::pair<const char*, const char*> kinds[] = {
    {"cardexp", "tp"}, {"money", "money"}, {"knight", "knight"},
    {"king", "king"},  {"power", "power"}, {"queen", "queen"},
};

void addScaled(Node* parent, const char* picture, Point point, float scaleX, float scaleY) {
    if (Sprite* sprite = addImageSprite(parent, picture, point, -1, false)) sprite->setScale(scaleX, scaleY);
}

}  // namespace

// A reward of type CardPrize becomes a card and keeps amount 1. Otherwise the first kind with at
// least 1 wins: 500 money and 2 knights show as 500 money. With none of them the prize stays
// nothing.
LuckPrize::LuckPrize(const RewardMap& prize) : amounts(prize) {
    if (getReward(prize, "type") == CardPrize) {
        cardId = intToString(getReward(prize, "goods"));
        return;
    }
    for (const auto& [name, file] : kinds) {
        if (getReward(prize, name) < 1) continue;
        kind = name;
        picture = std::string("task/") + file + ".png";
        amount = getReward(prize, name);
        return;
    }
}

void LuckPrize::addTo(BasicPopLayer* popup, Point point, bool onWheel) const {
    if (isNothing()) return;
    const float scale = onWheel ? 0.8f : 1;
    if (!cardId.empty())
        addRewardCard(popup, cardId, point)->setScale(onWheel ? 0.12f : 0.14f);
    else if (Sprite* sprite = addImageSprite(popup, picture, point, onWheel ? -1 : 0, false))
        sprite->setScale(scale);
    StrokeLabel* label = createStrokeLabel("x" + intToString(amount), Color::White, 36, 2);
    label->setScale(scale);
    label->setPosition(point - Point(0, onWheel ? 29 : 50));
    popup->addChild(label, 5);
}

void Luckdraw::onEnter() {
    enterPopup();
    addLuckdrawContent();
    enterAction(this);
    scheduleOnce(&Luckdraw::waitTouch, 0.5f);
}

void Luckdraw::addLuckdrawContent() {
    const int count = int(prizes.size());
    const bool several = count > 1;
    addScaled(this, "common/bg.png", {0, 0}, several ? 1.2f : 0.325f, several ? 0.65f : 0.4f);
    addScaled(this, "common/getluckok.png", {0, 220}, 1.1f, 1.1f);

    // Centres the columns round 0. Ten prizes give (180 - 900) / 2 = -360, so five columns run
    // from -360 to 360.
    const float left = several ? (180 - 180 * float(count / 2)) / 2 : 0;
    int column = 0;
    for (int i = 0; i < count; ++i) {
        const LuckPrize prize(prizes[i]);
        if (prize.isNothing()) continue;
        const float y = !several ? 0 : i < Columns ? 80 : -80;
        prize.addTo(this, {left + 180 * float(column), y + 15}, false);
        column = (column + 1) % Columns;
    }
}

// Every touch is claimed, also one that comes before closing is allowed.
bool Luckdraw::onTouchBegan(Touch*) {
    if (canClose) exitAction(this);
    return true;
}
