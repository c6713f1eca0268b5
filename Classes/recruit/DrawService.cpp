#include "recruit/DrawService.h"

#include "battle/FightService.h"
#include "data/CardBase.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

namespace {

FieldMap assembleCard(const protocol::UserCard& card) {
    return {{"card_id", card.cardid()}, {"ucard_id", card.id()}};
}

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

void takeCards(const Response& reply) {
    DrawService::vresult.clear();
    for (const auto& card : reply.usedusercard()) DrawService::vresult.push_back(assembleCard(card));
    CardBase::getInstance()->InsertNewUserCards(baseInfo.gameUserInfo.text("user_id"), DrawService::vresult);
    FightService::assembleUserInfo(reply);
}

int getDrawCommand(const std::string& voucher) {
    return voucher == "recruit_card_normal" ? 407 : voucher == "recruit_card_knight" ? 408 : 409;
}

}  // namespace

int DrawService::getKnightWait() {
    return baseInfo.knightDrawTime - (nowSeconds() - baseInfo.loginClockTime);
}

bool DrawService::MoneyDraw(int count) {
    Request request = makeRequest(4, 406);
    request.mutable_gameuser()->set_drawcount(count);
    return exchange(request, false, [](const Response& reply, int code) {
        vresult.clear();
        if (code == 0) takeCards(reply);
    });
}

bool DrawService::CardDraw(const std::string& userId, const std::string& voucher, int count) {
    Request request = makeRequest(4, getDrawCommand(voucher));
    request.mutable_gameuser()->set_userid(userId);
    request.mutable_gameuser()->set_drawcount(count);
    return exchange(request, false, [voucher](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        getTask(reply);
        if (reply.has_knighttime()) baseInfo.knightDrawTime = int(reply.knighttime() / 1000);
        if (voucher == "recruit_card_normal") return takeCards(reply);
        vresult.push_back(assembleCard(reply.usercard()));
        CardBase::getInstance()->InsertUserCard(baseInfo.gameUserInfo.text("user_id"), reply.usercard().cardid(),
                                                reply.usercard().id(), 0);
        FightService::assembleUserInfo(reply);
    });
}

bool DrawService::getSpecialEvent() {
    return exchange(makeRequest(4, 412), false, [](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        getTask(reply);
        for (const auto& card : reply.usedcardspecial()) vresult.push_back(assembleSpecialCard(card));
        FightService::assembleUserInfo(reply);
    });
}

bool DrawService::SpecialDraw(int payment, const std::string& userId, const std::string& cardId, int price) {
    Request request = makeRequest(4, payment == SpecialVouchers ? 411 : 414);
    request.mutable_cardspecial()->set_cardid(cardId);
    request.mutable_cardspecial()->set_cardnum(price);
    return exchange(request, false, [userId, cardId](const Response& reply, int code) {
        vresult.clear();
        if (code != 0) return;
        getTask(reply);
        const protocol::CardSpecial& card = reply.cardspecial();
        vresult = {{{"card_id", card.cardid()}, {"ucard_id", card.ucardid()}}};
        CardBase::getInstance()->InsertUserCard(userId, cardId, card.ucardid(), 0);
        FightService::assembleUserInfo(reply);
    });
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
    return ask(request, [](const Response& reply) {
        takeCards(reply);
        iresult = assembleExchangeWorld(reply.normalex());
    });
}
