#include "events/RewardRow.h"

#include <iterator>

#include "battle/FrontCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr const char* Picture = "rank/row.png";
constexpr float Columns[] = {50, 190, 345, 490};
constexpr float AmountRoom = 90;
constexpr float WordsRoom = 135;
constexpr float CardX = 500;
constexpr float CardNameRoom = 140;

}  // namespace

Size RewardRow::getSize() {
    const Size picture = textures::getSize(Picture);
    return {picture.width, picture.height + 12};
}

RewardRow::RewardRow() : sprite(Sprite::create(Picture)), columnCount(int(std::size(Columns))) {}

void RewardRow::addCard(const std::string& cardId, const std::string& count, int popupPriority, Rect window) {
    --columnCount;
    addRewardCard(sprite, cardId, {CardX, getItemsY() + 24}, popupPriority)->touchClip = {
        window.x + 568, window.y + 320, window.width, window.height};
    const std::string name = getShortCardName(cardId);
    shrinkToWidth(
        addCenteredStrokeLabel(sprite, name + " x" + count, BaseInfo::colorYellow, 24, {CardX, getItemsY() - 10}, 1),
        CardNameRoom);
}

void RewardRow::addAmounts(const FieldMap& reward, RewardKindList kinds) {
    for (const char* kind : kinds)
        if (reward.number(kind) != 0) addAmount(getRowPicture(kind), reward.text(kind));
}

void RewardRow::addAmount(const std::string& picture, const std::string& amount) {
    if (nextColumn >= columnCount) return;
    const Point place(Columns[nextColumn++], getItemsY());
    const Sprite* icon = addImageSprite(sprite, picture, place, 0, false);
    const Point beside = place + Point(icon ? icon->getSize().width / 2 : 0, 0);
    shrinkToWidth(addStrokeLabelAt(sprite, amount, Color::White, 24, beside, 1), AmountRoom);
}

void RewardRow::addWords(const std::string& text) {
    if (nextColumn >= columnCount) return;
    shrinkToWidth(addStrokeLabelAt(sprite, text, Color::White, 24, {Columns[nextColumn++] - 20, getItemsY()}, 1),
                  WordsRoom);
}
