/*
 * Keeps the table of draws and derives price, resource and number of cards from an entry's kind
 * and count. `find` turns a button's tag into its entry, and the other methods work on that entry
 * alone, without any state of the player.
 */
#include "recruit/Draw.h"

#include <algorithm>
#include <iterator>

#include "recruit/DrawCard.h"
#include "recruit/DrawType.h"

namespace {

/// Of every kind, for each card counted.
constexpr int VoucherCost = 10;
constexpr int MoneyForOne = 200;
constexpr int MoneyForEachOfMany = 180;
constexpr int LargestNormalDraw = 500;
constexpr int FreeKnightDraw = 50;

constexpr Draw draws[] = {
    {DrawType::NormalFirst, DrawCard::Normal, 10},
    {DrawType::NormalSecond, DrawCard::Normal, 50},
    {DrawType::NormalThird, DrawCard::Normal, LargestNormalDraw},
    {DrawType::KnightFirst, DrawCard::Knight, 10},
    {DrawType::KnightSecond, DrawCard::Knight, FreeKnightDraw},
    {DrawType::KnightThird, DrawCard::Knight, 200},
    {DrawType::KingFirst, DrawCard::King, 1},
    {DrawType::KingSecond, DrawCard::King, 5},
    {DrawType::KingThird, DrawCard::King, 20},
    {DrawType::MoneyOnce, DrawCard::Money, 1},
    {DrawType::MoneyTenTimes, DrawCard::Money, 10},
};

}  // namespace

const char* Draw::getResource() const {
    switch (kind) {
        case DrawCard::Normal:
            return "recruit_card_normal";
        case DrawCard::Knight:
            return "recruit_card_knight";
        case DrawCard::King:
            return "recruit_card_king";
        default:
            return "game_money";
    }
}

// A count of 10 costs 100 vouchers, or 1800 in money at 180 each; a single draw for money costs
// 200.
int Draw::getPrice() const {
    if (kind != DrawCard::Money) return VoucherCost * count;
    return count > 1 ? MoneyForEachOfMany * count : MoneyForOne;
}

bool Draw::isLargestNormal() const {
    return kind == DrawCard::Normal && count == LargestNormalDraw;
}

bool Draw::canBeFree() const {
    return kind == DrawCard::Knight && count == FreeKnightDraw;
}

// The count buys that many cards only for money and in the smaller normal draws: 50 normal gives
// 50 cards, while 500 normal or 200 knight gives one.
int Draw::getCardCount() const {
    return kind == DrawCard::Money || (kind == DrawCard::Normal && !isLargestNormal()) ? count : 1;
}

// Points into the fixed table, so the caller frees nothing.
const Draw* Draw::find(int tag) {
    const Draw* draw = std::ranges::find(draws, tag, &Draw::tag);
    return draw == std::end(draws) ? nullptr : draw;
}
