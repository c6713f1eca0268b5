/*
 * Reads the player's balance from the session record, 0 if the field is missing.
 */
#include "frame/session/Currency.h"

#include "frame/session/BaseInfo.h"

int getOwned(Currency currency) {
    return baseInfo.gameUserInfo.number(currency == Currency::Gold ? "game_gold" : "game_money");
}
