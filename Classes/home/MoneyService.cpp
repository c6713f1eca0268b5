/*
 * Sends the exchange request and books its effect on the client: 100 comes off game_money and 5 is
 * added to move.
 */
#include "home/MoneyService.h"

#include "protocol/message.pb.h"

static constexpr int ExchangedMoney = 100;
static constexpr int ExchangedMove = 5;

bool MoneyService::moneyToMove(const std::string& userId) {
    Request request = makeRequest(9, 925);
    request.mutable_gameuser()->set_userid(userId);
    return askAndBook(request, [](const Response&) {
        addUserInfo("game_money", -ExchangedMoney);
        addUserInfo("move", ExchangedMove);
    });
}
