/*
 * Sends the card requests to the server and turns the replies into rows of text for the card
 * store. Loading the collection works in two steps: a thread fetches and converts, and the
 * function it returns replaces the store. The other two requests go through exchange and leave
 * their answer in the shared result, which each reply clears first, so it must be read before the
 * next one comes.
 */
#include "cards/CardService.h"

#include "cards/CardBooking.h"
#include "data/CardBase.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

FieldMap CardService::result;

// Numbers become text and the ids go in as they are. The single card and the lists both pass
// through here, so their rows have the same keys.
static FieldMap assembleCard(const protocol::UserCard& card) {
    return {
        {"ucard_id", card.id()},
        {"user_id", card.userid()},
        {"card_id", card.cardid()},
        {"atk", intToString(card.atk())},
        {"hp", intToString(card.hp())},
        {"sp", intToString(card.sp())},
        {"star", intToString(card.star())},
        {"level", intToString(card.level())},
        {"active_skill_level", intToString(card.activeskilllevel())},
        {"assist_skill_level", intToString(card.assistskilllevel())},
        {"hero_skill_level", intToString(card.heroskilllevel())},
        {"exp", intToString(card.exp())},
    };
}

bool CardService::getUserCards(const std::string& userId) {
    Request request = makeRequest(4, 410);
    request.mutable_gameuser()->set_userid(userId);
    // The request is captured by value, because the thread can outlive this call.
    return startThread([request]() -> Publish {
        const Response reply = sendRequest(request, false);
        CardBase::getInstance()->getCards();  // slow the first time, and needed to complete the cards
        return [cards = assembleUserCards(reply), code = getResultCode(reply)] {
            // On a failure the cards already known stay as they are.
            if (code == 0) CardBase::getInstance()->ReplaceUserCards(cards);
            return code;
        };
    });
}

FieldMap CardService::assembleUserCard(const Response& reply) {
    return assembleCard(reply.usercard());
}

FieldMapList CardService::assembleUserCards(const Response& reply) {
    FieldMapList cards;
    for (const auto& card : reply.usedusercard()) cards.push_back(assembleCard(card));
    return cards;
}

bool CardService::sellCardId() {
    return exchange(makeRequest(4, 417), false, [](const Response& reply, int code) {
        // Cleared on failure too, so an old answer can't be taken for a new one.
        result.clear();
        if (code == 0) result["id"] = reply.usertotemsid();
    });
}

bool CardService::sellCards(const std::string& userId, const std::vector<std::string>& ucardIds) {
    Request request = makeRequest(4, 1013);
    request.mutable_gameuser()->set_userid(userId);
    for (const std::string& id : ucardIds) request.add_usedusercard()->set_id(id);
    const Hear hear = [](const Response& reply, int code) {
        result.clear();
        if (code == 0) result["game_gold"] = intToString(reply.gameuser().gamegold());
    };
    // The booking keeps its own copy of the ids and does not depend on the caller's list.
    // has_cardexp tells setUserInfo whether the reply carried the experience at all.
    return exchange(request, false, hear, [ucardIds](const Response& reply) {
        setUserInfo(reply.gameuser().has_cardexp(), "exp", intToString(reply.gameuser().cardexp()));
        bookLostCards(ucardIds);
    });
}
