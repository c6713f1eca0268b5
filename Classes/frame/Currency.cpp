/*
 * Reads the player's balance; whatever is not Gold counts as money.
 */
#include "frame/Currency.h"

#include "frame/BaseInfo.h"

int getOwned(Currency currency) {
    return baseInfo.gameUserInfo.number(currency == Currency::Gold ? "game_gold" : "game_money");
}
