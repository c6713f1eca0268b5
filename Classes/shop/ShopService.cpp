#include "shop/ShopService.h"

#include "frame/BaseInfo.h"
#include "frame/TextHelpers.h"
#include "protocol/message.pb.h"

namespace {

/// Both kinds of gift have the same fields.
template <class Gift>
std::map<std::string, int> assembleGift(const Gift& gift) {
    return {
        {"type", gift.type()},   {"goods", gift.goods()},     {"goodsnum", gift.goodsnum()},
        {"gold", gift.gold()},   {"money", gift.money()},     {"move", gift.move()},
        {"reel", gift.reel()},   {"normal", gift.normal()},   {"knight", gift.knight()},
        {"king", gift.king()},   {"special", gift.special()}, {"power", gift.power()},
        {"queen", gift.queen()}, {"cardexp", gift.cardexp()},
    };
}

Request makeCodeRequest(int command, const std::string& code) {
    Request request = makeRequest(9, command);
    request.set_giftcode(code);
    return request;
}

}  // namespace

bool ShopService::getGift(const std::string& code, int giftType) {
    Request request = makeCodeRequest(932, code);
    request.set_gifttype(giftType);
    return ask(request, [](const Response& reply) {
        iresult = assembleGift(reply.gift());
        getUserData(reply.userdata());
        addItems(reply);
    });
}

bool ShopService::getNewGift(const std::string& code, int) {
    return startThread([code]() -> Publish {
        Response opened = sendRequest(makeCodeRequest(938, code), true);
        if (int refusal = getResultCode(opened)) return [refusal] { return refusal; };

        Request request = makeRequest(9, 940);
        request.set_token(opened.token());
        Response gift = sendRequest(request, false);
        if (int refusal = getResultCode(gift)) return [refusal] { return refusal; };

        int ended = getResultCode(sendRequest(makeCodeRequest(939, code), true));
        return [gift, ended] {
            iresult = assembleGift(gift.gifts());
            getUserData(gift.userdata());
            addItems(gift);
            return ended;
        };
    });
}

void ShopService::addItems(const Response& reply) {
    vresult.clear();
    for (const auto& card : reply.usedgetucard())
        vresult.push_back({{"card_id", card.cardid()}, {"ucard_id", card.ucardid()}});
    if (!reply.has_userwarehouse()) return;

    const auto& item = reply.userwarehouse();
    auto [row, isNew] = baseInfo.userEquipments.try_emplace(item.userequipmentid());
    if (isNew) row->second = {{"strEId", intToString(item.equipmentid())}, {"nType", intToString(item.type())}};
    row->second["nCount"] = intToString(row->second.number("nCount") + item.num());
}
