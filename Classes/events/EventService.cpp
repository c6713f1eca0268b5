#include "events/EventService.h"

#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

int EventService::iCount = 0;
std::map<std::string, FieldMap> EventService::mresult;

bool EventService::exsitEventCard() {
    return ask(makeRequest(3, 301), [](const Response& reply) {
        iCount = reply.state();
        baseInfo.eventId = reply.event().eventid();
        baseInfo.fEventId = reply.event().feventid();
    });
}

bool EventService::getEventCard() {
    return ask(makeRequest(3, 302), [](const Response& reply) {
        mresult.clear();
        for (const auto& card : reply.usedeventcard()) mresult[card.cardid()] = assembleEventCard(card);
    });
}

FieldMap EventService::assembleEventCard(const protocol::EventCard& card) {
    return {
        {"event_id", card.eventid()},        {"card_id", card.cardid()},          {"atk_up", intToString(card.atkup())},
        {"hp_up", intToString(card.hpup())}, {"sp_up", intToString(card.spup())}, {"create_time", card.createtime()},
        {"modify_time", card.modifytime()},
    };
}
