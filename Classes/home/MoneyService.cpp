#include "home/MoneyService.h"

#include "protocol/message.pb.h"

bool MoneyService::moneyToMove(const std::string& userId) {
    Request request = makeRequest(9, 925);
    request.mutable_gameuser()->set_userid(userId);
    return ask(request);
}
