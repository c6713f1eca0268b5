// What goes on at present: one event, which makes two cards stronger.

#include "server/GameServer.h"

static const Command commands[] = {
    {3, 301,
     [](World&, const Request&, Response& reply) {
         reply.set_state(2);
         reply.mutable_event()->set_eventid("31");
         reply.mutable_event()->set_feventid("31");
     }},
    {3, 302,
     [](World&, const Request&, Response& reply) {
         for (const char* cardId : {"15132", "10722"}) {
             protocol::EventCard& card = *reply.add_usedeventcard();
             card.set_eventid("31");
             card.set_cardid(cardId);
             card.set_atkup(20);
             card.set_hpup(20);
         }
     }},
};
