/*
 * Turns the outcome left in `CardService` into one message: an error if there was one, otherwise
 * the gold earned.
 */
#include "recruit/CardSale.h"

#include "cards/CardService.h"
#include "frame/helpers/FillIn.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"

void reportSale() {
    if (ErrorManage::reportError(CardService::errorCode)) return;
    ErrorManage::showMsg(fillIn(getPlistText("plist/draw.plist", "Getgold"), CardService::result.text("game_gold")));
}
