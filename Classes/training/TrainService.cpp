/*
 * Asks the server for a training and takes in its answer. Both kinds of training fill a request
 * and share one path, which hands two callbacks to the exchange: one books user data and cards,
 * the other leaves the trained card and the fragments in static fields. The next successful
 * training overwrites these, so they must be read before it.
 */
#include "training/TrainService.h"

#include <stdexcept>

#include "cards/CardBooking.h"
#include "cards/CardService.h"
#include "protocol/message.pb.h"

FieldMap TrainService::result;
std::map<std::string, int> TrainService::iResult;

static bool tellsOfCard(const Response& reply) {
    return !reply.usercard().id().empty() && !reply.usercard().cardid().empty();
}

bool TrainService::UpdateCard(const std::string& ucardId, const std::vector<std::string>& materialIds, int type) {
    Request request = makeRequest(4, 401);
    request.mutable_usercard()->set_id(ucardId);
    request.mutable_usercard()->set_type(type);
    for (const std::string& id : materialIds) request.add_usedusercard()->set_id(id);
    return train(request, materialIds);
}

bool TrainService::goldUpgrade(const std::string& ucardId, int gold) {
    Request request = makeRequest(4, 418);
    request.mutable_usercard()->set_id(ucardId);
    request.mutable_usercard()->set_gold(gold);
    return train(request, {});
}

bool TrainService::train(const Request& request, const std::vector<std::string>& materialIds) {
    // The ids are captured as copies, so the callback doesn't depend on the caller's arguments.
    const Read booking = [ucardId = request.usercard().id(), materialIds](const Response& reply) {
        getUserData(reply.userdata());
        bookNewCards(reply);
        if (tellsOfCard(reply)) bookTrainedCard(ucardId, reply, materialIds);
    };
    const Hear hear = [](const Response& reply, int code) {
        // Cleared before the code is checked, so a refused training leaves no earlier card behind.
        result.clear();
        if (code != 0) return;
        if (!tellsOfCard(reply)) throw std::runtime_error("trained, but without a card");
        getTask(reply);
        result = CardService::assembleUserCard(reply);
        iResult = {{"queen", reply.queenfragment()}, {"power", reply.powerfragment()}};
    };
    return exchange(request, false, hear, booking);
}
