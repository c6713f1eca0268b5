#include "recruit/CardSale.h"

#include "cards/CardService.h"
#include "frame/helpers/FillIn.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"

void CardSale::start(BaseLayer* screen, const std::vector<std::string>& ucardIds) {
    CardService* service = CardService::getInstance();
    if (!service->sellCards(baseInfo.gameUserInfo.text("user_id"), ucardIds)) return;
    auto* sale = new CardSale;
    screen->addChild(sale);
    sale->startCheckState(&CardSale::finish, nullptr, service, true);
}

void CardSale::finish() {
    removeFromParent();
    if (CardService::errorCode > 0) return ErrorManage::showErrorMsg(CardService::errorCode);
    ErrorManage::showMsg(fillIn(getPlistText("plist/draw.plist", "Getgold"), CardService::result.text("game_gold")));
}
