/*
 * Sends the requests about events and turns the replies into rows of text under fixed keys. Each
 * request is paired with a reader, which leaves its result in static fields such as `vresult` and
 * `mresult`, shared by whoever asks. A screen therefore has to copy the rows before another
 * request replaces them. Requests for a list go through `askForRows`, which empties `vresult`
 * before the reader appends to it. The requests about event cards and the seven-day reward also
 * write to the session record in `baseInfo`.
 */
#include "events/EventService.h"

#include <utility>

#include "cards/CardBooking.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

bool EventService::exsitEventCard() {
    return ask(makeRequest(3, 301), readEvent);
}

// The two event ids are stored whatever the state is; only then does a state below 1 drop the
// cards and offers. With 1 or more, `baseInfo.eventCards` keeps its old content until the reply to
// `getEventCard` replaces it.
void EventService::readEvent(const Response& reply) {
    iCount = reply.state();
    baseInfo.eventId = reply.event().eventid();
    baseInfo.fEventId = reply.event().feventid();
    if (iCount < 1) return forgetEventCards();
    baseInfo.hasEventCard = true;
    baseInfo.specialDraws.clear();  // another event, other offers
}

// Clears the session record only: `iCount`, `mresult` and the two event ids stay as they are.
void EventService::forgetEventCards() {
    baseInfo.hasEventCard = false;
    baseInfo.eventCards.clear();
    baseInfo.specialDraws.clear();
}

bool EventService::getEventCard() {
    return ask(makeRequest(3, 302), readEventCards);
}

// Starts from an empty map, so cards of an earlier event don't linger. Should a card id come
// twice, the later row replaces the earlier one.
void EventService::readEventCards(const Response& reply) {
    mresult.clear();
    for (const auto& card : reply.usedeventcard()) mresult[card.cardid()] = assembleEventCard(card);
    baseInfo.eventCards = mresult;
}

bool EventService::getEvent() {
    // `askForRows` takes a plain function pointer, so a reader passed to it can't capture
    // anything; it has to work from the reply and the static fields.
    return askForRows(makeRequest(3, 311), [](const Response& reply) {
        for (const auto& event : reply.usedevent()) vresult.push_back(assembleEvent(event));
    });
}

// `rule` refers into the request, so filling it fills the message that is sent. The rows arrive
// through `readRules`, as those of the calendar do.
bool EventService::getEventRule(const std::string& eventId, int ruleType) {
    Request request = makeRequest(3, 318);
    protocol::EventRewardRule& rule = *request.mutable_eventrewardrule();
    rule.set_eventid(eventId);
    rule.set_ruletype(ruleType);
    rule.set_rewardtype(1);
    return askForRows(request, readRules);
}

bool EventService::getMonth() {
    return askForRows(makeRequest(3, 319), readRules);
}

bool EventService::getSevenDayReward(const std::string& eventId, int day) {
    Request request = makeRequest(3, 321);
    request.mutable_eventrewardrule()->set_eventid(eventId);
    // The day travels in the rule's value field, and what it gives is booked into the session
    // record, not listed in `vresult`.
    request.mutable_eventrewardrule()->set_value(day);
    const Read booking = [](const Response& reply) {
        getUserData(reply.userdata());
        addItems(reply);
        // Emptied last, so that nothing the two calls before may have written there remains.
        baseInfo.gameUserInfo["login_event_id"] = "";
    };
    return askToTake(request, booking);
}

bool EventService::getEventRank(const std::string& eventId, int page, const std::string& userId) {
    Request request = makeRequest(3, 308);
    protocol::Event& event = *request.mutable_event();
    // The id goes out as the `feventid` of the message, not as its `eventid`.
    event.set_feventid(eventId);
    event.set_page(page);
    event.set_userid(userId);
    return askForRows(request, [](const Response& reply) {
        // A reply without the player's own entry gives 0 for both, the protobuf default for a
        // number that isn't set. They are written only when the reply is read, that is with code
        // 0.
        nRank = reply.eventuser().rank();
        activeExploit = reply.eventuser().userintegral();
        for (const auto& user : reply.usedeventuser()) vresult.push_back(assemblRank(user));
    });
}

FieldMap EventService::assembleEvent(const protocol::Event& event) {
    return {
        {"event_id", event.eventid()},
        {"reward_cycle", intToString(event.rewardcycle())},
        {"name", event.name()},
        {"description", event.description()},
        {"start_time", event.starttime()},
        {"end_time", event.endtime()},
        {"create_time", event.createtime()},
        {"modify_time", event.modifytime()},
        {"fevent_id", event.feventid()},
        {"event_pic", event.eventpic()},
        {"event_url", event.eventurl()},
    };
}

FieldMap EventService::assembleEventCard(const protocol::EventCard& card) {
    return {
        {"event_id", card.eventid()},        {"card_id", card.cardid()},          {"atk_up", intToString(card.atkup())},
        {"hp_up", intToString(card.hpup())}, {"sp_up", intToString(card.spup())}, {"create_time", card.createtime()},
        {"modify_time", card.modifytime()},
    };
}

// Numbers become text here, and the screens look them up by these keys: `MonthRule` compares
// "value" with a cell's number and "state" with "1". A key renamed here has to be renamed there
// too. "state" and "event_state" come from two separate fields.
FieldMap EventService::assembleRule(const protocol::EventRewardRule& rule) {
    return {
        {"rule_id", rule.ruleid()},
        {"reward_type", intToString(rule.rewardtype())},
        {"value", intToString(rule.value())},
        {"reward_card_type", intToString(rule.rewardcardtype())},
        {"reward_card_id", rule.rewardcardid()},
        {"reward_gold", intToString(rule.rewardgold())},
        {"reward_money", intToString(rule.rewardmoney())},
        {"card_count", intToString(rule.cardcount())},
        {"rule_type", intToString(rule.ruletype())},
        {"state", intToString(rule.state())},
        {"event_state", intToString(rule.logineventstate())},
        {"move", intToString(rule.move())},
        {"reel", intToString(rule.reel())},
        {"normal", intToString(rule.normal())},
        {"knight", intToString(rule.knight())},
        {"king", intToString(rule.king())},
        {"special", intToString(rule.special())},
        {"power", intToString(rule.power())},
        {"queen", intToString(rule.queen())},
        {"card_exp", intToString(rule.cardexp())},
    };
}

// "guildname" is filled from the message's `name`, and "exploit_val" from the same kind of field
// that gives `activeExploit`.
FieldMap EventService::assemblRank(const protocol::EventUser& user) {
    return {
        {"username", user.username()},
        {"card_id", user.cardid()},
        {"guildname", user.name()},
        {"exploittitle", user.exploittitle()},
        {"exploit_val", intToString(user.userintegral())},
        {"rank", intToString(user.rank())},
    };
}

/// Unlike a purchase, this reply tells how many of the item the player has now.
void EventService::addItems(const Response& reply) {
    bookNewCards(reply);
    // Without this check the default message would be booked as a piece of equipment with a count
    // of 0.
    if (!reply.has_userwarehouse()) return;

    const auto& item = reply.userwarehouse();
    // Adds a row only if the id is new, and only then writes the equipment's id and type. The
    // count is replaced, not added to: with 3 owned and 2 given, the reply says 5 and "nCount"
    // becomes "5".
    auto [row, isNew] = baseInfo.userEquipments.try_emplace(item.userequipmentid());
    if (isNew) row->second = {{"strEId", intToString(item.equipmentid())}, {"nType", intToString(item.type())}};
    row->second["nCount"] = intToString(item.num());
}

// The old rows go when the answer is handled, whether it succeeded or not, so a failure leaves an
// empty list and not the rows of another request. Until then the former rows are still there.
bool EventService::askForRows(Request request, void (*read)(const Response&)) {
    return exchange(std::move(request), false, [read](const Response& reply, int code) {
        vresult.clear();
        if (code == 0) read(reply);
    });
}

void EventService::readRules(const Response& reply) {
    for (const auto& rule : reply.usedeventrewardrule()) vresult.push_back(assembleRule(rule));
}
