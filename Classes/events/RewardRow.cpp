/*
 * Places a reward's items in a row from left to right. `nextColumn` moves on with each amount or
 * text, and what comes after the fourth column is dropped without a sign. The owner calls
 * `addCard` first, then `addAmounts`, which settles the spacing, and then adds single items.
 */
#include "events/RewardRow.h"

#include <algorithm>

#include "battle/FrontCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

constexpr const char* Picture = "rank/row.png";
constexpr size_t ColumnCount = 4;
constexpr float Columns[ColumnCount] = {50, 190, 345, 490};
constexpr float AmountRoom = 90;
/// A card stands in the last column. Where that is needed too, they move together beside the card.
constexpr float CrowdedColumns[ColumnCount] = {50, 152, 254, 356};
constexpr float CrowdedAmountRoom = 50;
constexpr float WordsRoom = 135;
constexpr float CardX = 500;
constexpr float CardNameRoom = 140;

}  // namespace

// The 12 is the gap between rows. It is part of `size` too, so the heights of the heading and the
// items depend on it.
Size RewardRow::getSize() {
    const Size picture = textures::getSize(Picture);
    return {picture.width, picture.height + 12};
}

RewardRow::RewardRow() : sprite(Sprite::create(Picture)) {}

void RewardRow::addCard(const std::string& cardId, const std::string& count, int popupPriority, Rect window) {
    hasCard = true;
    // The window counts from the middle of the stage and the clip from its corner, so half the
    // stage, 568 by 320, is added.
    addRewardCard(sprite, cardId, {CardX, getItemsY() + 24}, popupPriority)->touchClip = {
        window.x + 568, window.y + 320, window.width, window.height};
    const std::string name = getShortCardName(cardId);
    shrinkToWidth(
        addCenteredStrokeLabel(sprite, name + " x" + count, BaseInfo::colorYellow, 24, {CardX, getItemsY() - 10}, 1),
        CardNameRoom);
}

void RewardRow::addAmounts(const FieldMap& reward, RewardKindList kinds) {
    const auto isGiven = [&](const char* kind) { return reward.number(kind) != 0; };
    // The card at 500 covers the last column at 490. Three amounts still fit at 50, 190 and 345; a
    // fourth moves all of them to the narrow columns, which end at 356. This is counted before the
    // first is placed, so that a row doesn't mix both spacings.
    isCrowded = hasCard && std::ranges::count_if(kinds, isGiven) >= int(ColumnCount);
    for (const char* kind : kinds)
        if (isGiven(kind)) addAmount(getRowPicture(kind), reward.text(kind));
}

void RewardRow::addAmount(const std::string& picture, const std::string& amount) {
    if (nextColumn >= ColumnCount) return;
    const Point place((isCrowded ? CrowdedColumns : Columns)[nextColumn++], getItemsY());
    const Sprite* icon = addImageSprite(sprite, picture, place, 0, false);
    // Without an icon the amount starts at the column itself.
    const Point beside = place + Point(icon ? icon->getSize().width / 2 : 0, 0);
    shrinkToWidth(addStrokeLabelAt(sprite, amount, Color::White, 24, beside, 1),
                  isCrowded ? CrowdedAmountRoom : AmountRoom);
}

void RewardRow::addWords(const std::string& text) {
    if (nextColumn >= ColumnCount) return;
    // The wide columns suffice here: `isCrowded` needs a card, and `Reward` adds words only to a
    // row without one.
    shrinkToWidth(addStrokeLabelAt(sprite, text, Color::White, 24, {Columns[nextColumn++] - 20, getItemsY()}, 1),
                  WordsRoom);
}
