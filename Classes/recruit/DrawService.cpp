/*
 * Sends the requests that bring new cards and turns the replies into rows that screens read from
 * vresult. Money, voucher and chosen-card draws share draw(), and each gives it a function that
 * knows where its reply keeps the cards. That function serves twice, once to fill vresult and once
 * to book the cards, so the screen and the player's collection agree. The exchange on the world
 * map follows the same pattern without draw().
 */
#include "recruit/DrawService.h"

#include <algorithm>

#include "battle/FightService.h"
#include "cards/CardBooking.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

namespace {

FieldMap assembleSpecialCard(const protocol::CardSpecial& card) {
    return {
        {"eventId", card.eventid()}, {"cardNum", intToString(card.cardnum())},
        {"cardId", card.cardid()},   {"status", intToString(card.status())},
        {"userId", card.userid()},
    };
}

FieldMap assembleExchangeWorld(const protocol::Normalex& offer) {
    return {
        {"id", intToString(offer.id())},
        {"type", offer.type()},
        {"card_id", offer.card_id()},
        {"normal_num", intToString(offer.num())},
        {"itimes", intToString(offer.userexcount())},
    };
}

FieldMapList listCard(const std::string& cardId, const std::string& ucardId) {
    // A protobuf field that was not sent reads as an empty string, so a reply without a card
    // yields no row here instead of a blank one.
    if (ucardId.empty()) return {};
    return {FieldMap{{"card_id", cardId}, {"ucard_id", ucardId}}};
}

FieldMapList findOneCard(const Response& reply) {
    return listCard(reply.usercard().cardid(), reply.usercard().id());
}

FieldMapList findManyCards(const Response& reply) {
    FieldMapList cards;
    for (const auto& card : reply.usedusercard())
        for (FieldMap& row : listCard(card.cardid(), card.id())) cards.push_back(std::move(row));
    return cards;
}

void bookDraw(const Response& reply, const FieldMapList& cards) {
    FightService::bookUserInfo(reply);
    for (const FieldMap& card : cards) bookNewCard(card.text("card_id"), card.text("ucard_id"));
    // The reply counts in milliseconds and knightDrawTime in seconds, so 90000 becomes 90. A reply
    // without the field leaves the old time as it is.
    if (reply.has_knighttime() && ServiceBase::isNews("knighttime"))
        baseInfo.knightDrawTime = int(reply.knighttime() / 1000);
}

int getDrawCommand(const std::string& voucher) {
    // Any name other than these two, the king voucher among them, gets 409.
    return voucher == "recruit_card_normal" ? 407 : voucher == "recruit_card_knight" ? 408 : 409;
}

}  // namespace

// The time counts from the login: with login at 1000, a draw time of 90 and the clock at 1030, 60
// seconds are left. Anything long past is raised to -1 before it is narrowed to int.
int DrawService::getKnightWait() {
    // A new character has no login yet: his has been free since 1970.
    return int(std::max(baseInfo.loginClockTime + baseInfo.knightDrawTime - nowSeconds(), -1LL));
}

bool DrawService::MoneyDraw(int count) {
    Request request = makeRequest(4, 406);
    request.mutable_gameuser()->set_drawcount(count);
    return draw(request, findManyCards);
}

bool DrawService::CardDraw(const std::string& userId, const std::string& voucher, int count) {
    Request request = makeRequest(4, getDrawCommand(voucher));
    request.mutable_gameuser()->set_userid(userId);
    request.mutable_gameuser()->set_drawcount(count);
    // Must fit the command chosen above, as the reply holds either a list of cards or a single
    // one.
    return draw(request, voucher == "recruit_card_normal" ? findManyCards : findOneCard);
}

bool DrawService::getSpecialEvent() {
    const Hear hear = [](const Response& reply, int code) {
        // Emptied even when the request failed, so that an older result is not taken for the
        // answer to this one.
        vresult.clear();
        if (code != 0) return;
        getTask(reply);
        for (const auto& card : reply.usedcardspecial()) vresult.push_back(assembleSpecialCard(card));
    };
    // Nothing has been drawn yet, so only the player's own data is booked.
    return exchange(makeRequest(4, 412), false, hear, FightService::bookUserInfo, Effect::None);
}

bool DrawService::SpecialDraw(int payment, const std::string&, const std::string& cardId, int price) {
    Request request = makeRequest(4, payment == SpecialVouchers ? 411 : 414);
    request.mutable_cardspecial()->set_cardid(cardId);
    request.mutable_cardspecial()->set_cardnum(price);
    // The finder takes just the new card's own id from the reply and adds the kind of card that
    // was asked for, of which it keeps a copy.
    return draw(request, [cardId](const Response& reply) { return listCard(cardId, reply.cardspecial().ucardid()); });
}

bool DrawService::WorldExchangeCardInterface() {
    return ask(makeRequest(4, 1014), [](const Response& reply) {
        vresult.clear();
        for (const auto& offer : reply.usednormalex()) vresult.push_back(assembleExchangeWorld(offer));
    });
}

bool DrawService::WorldExchangeCard(int exchangeId) {
    Request request = makeRequest(4, 1015);
    request.set_end(exchangeId);
    return askAndBook(
        request, [](const Response& reply) { bookDraw(reply, findManyCards(reply)); },
        [](const Response& reply) {
            vresult = findManyCards(reply);
            // Set anew after each good reply, so the offer of an earlier exchange does not linger.
            iresult = reply.has_normalex() ? assembleExchangeWorld(reply.normalex()) : FieldMap();
        });
}

// Both functions below hold their own copy of findCards and so do not depend on the caller's.
bool DrawService::draw(const Request& request, const FindCards& findCards) {
    const Hear hear = [findCards](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        getTask(reply);
        vresult = findCards(reply);
    };
    return exchange(request, false, hear, [findCards](const Response& reply) { bookDraw(reply, findCards(reply)); });
}
