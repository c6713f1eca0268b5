#include "training/TrainService.h"

#include <stdexcept>

#include "cards/CardService.h"
#include "protocol/message.pb.h"

FieldMap TrainService::result;
std::map<std::string, int> TrainService::iResult;

/// Both trainings end alike.
static void readReply(const Response& reply, int code) {
    TrainService::result.clear();
    if (code != 0) return;
    const protocol::UserCard& card = reply.usercard();
    if (card.id().empty() || card.cardid().empty()) throw std::runtime_error("trained, but without a card");
    ServiceBase::getTask(reply);
    TrainService::result = CardService::assembleUserCard(reply);
    ServiceBase::getUserData(reply.userdata());
}

bool TrainService::UpdateCard(const std::string& ucardId, const std::vector<std::string>& materialIds, int type) {
    Request request = makeRequest(4, 401);
    request.mutable_usercard()->set_id(ucardId);
    request.mutable_usercard()->set_type(type);
    for (const std::string& id : materialIds) request.add_usedusercard()->set_id(id);
    return exchange(request, false, [](const Response& reply, int code) {
        readReply(reply, code);
        if (code == 0) iResult = {{"queen", reply.queenfragment()}, {"power", reply.powerfragment()}};
    });
}

bool TrainService::goldUpgrade(const std::string& ucardId, int gold) {
    Request request = makeRequest(4, 418);
    request.mutable_usercard()->set_id(ucardId);
    request.mutable_usercard()->set_gold(gold);
    return exchange(request, false, readReply);
}
