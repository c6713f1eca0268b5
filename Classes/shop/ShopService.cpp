/*
 * Sends the requests for goods, gifts, draws, chests and payments, and turns the replies into
 * plain maps for the screens. Most methods pair a booking, which changes the player's data and
 * stock, with a reader, which fills the static results. Those results are shared: goods, packages
 * and cards all land in `vresult`, so a caller has to take its rows before the next request
 * overwrites them.
 */
#include "shop/ShopService.h"

#include <algorithm>
#include <iterator>

#include "battle/FightService.h"
#include "cards/CardBooking.h"
#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentService.h"
#include "shop/OrderRecord.h"

namespace {

// What `freeluck` becomes when the server refuses the list of prizes or a draw.
constexpr int NoFreeDraw = 3;

// Numbers become text, as a FieldMap holds strings; readers get them back through `number`.
FieldMap assemblShop(const protocol::Mall& goods) {
    return {
        {"count_id", goods.countid()},
        {"price", intToString(goods.price())},
        {"card_type", intToString(goods.cardtype())},
        {"propname", goods.propname()},
        {"count", intToString(goods.count())},
        {"buynum", intToString(goods.buynum())},
        {"starttime", goods.starttime()},
        {"endtime", goods.endtime()},
        {"goods_id", goods.cardid()},
        {"discount", intToString(goods.discount())},
        {"buytype", intToString(goods.buytype())},
        {"vip", intToString(goods.viplevel())},
    };
}

/// In `ShopService::stock`, and among what replies tell.
std::string getStockKey(const std::string& countId) {
    // The prefix keeps goods apart from other names given to isNews, such as "roulettenum": the id
    // 12 becomes "goods 12".
    return "goods " + countId;
}

FieldMap assemblRecharge(const protocol::Recharge& package) {
    return {
        {"id", package.id()},
        {"name", package.name()},
        {"money", intToString(package.rmb())},
        {"gamemoney", intToString(package.gamemoney())},
        {"ratio", intToString(package.ratio())},
        {"type", intToString(package.type())},
    };
}

/// Both kinds of gift have the same fields.
template <class Gift>
ShopService::Rewards assembleGift(const Gift& gift) {
    return {
        {"type", gift.type()},   {"goods", gift.goods()},     {"goodsnum", gift.goodsnum()},
        {"gold", gift.gold()},   {"money", gift.money()},     {"move", gift.move()},
        {"reel", gift.reel()},   {"normal", gift.normal()},   {"knight", gift.knight()},
        {"king", gift.king()},   {"special", gift.special()}, {"power", gift.power()},
        {"queen", gift.queen()}, {"cardexp", gift.cardexp()},
    };
}

// Some keys differ from those of a gift: "goods_num" and "card_exp" here, "goodsnum" and "cardexp"
// there. Whoever reads `iresult` has to know which of the two filled it.
ShopService::Rewards assembleChest(const protocol::Chest& chest) {
    return {
        {"id", chest.id()},         {"type", chest.type()},
        {"goods", chest.goods()},   {"goods_num", chest.goods_num()},
        {"gold", chest.gold()},     {"vip_level", chest.vip_level()},
        {"money", chest.money()},   {"card_exp", chest.card_exp()},
        {"move", chest.move()},     {"reel", chest.reel()},
        {"normal", chest.normal()}, {"knight", chest.knight()},
        {"king", chest.king()},     {"special", chest.special()},
        {"power", chest.power()},   {"queen", chest.queen()},
        {"star", chest.star()},     {"probability", chest.probability()},
    };
}

// Replaces whatever `vresult` held, even when the reply brings no cards. The shop survives this
// because it copied the goods into its own list.
void readCards(const Response& reply) {
    ShopService::vresult.clear();
    for (const auto& card : reply.usedgetucard())
        ShopService::vresult.push_back({{"card_id", card.cardid()}, {"ucard_id", card.ucardid()}});
}

void readPrizes(const Response& reply) {
    ShopService::viresult.clear();
    for (const auto& gift : reply.usedgift()) ShopService::viresult.push_back(assembleGift(gift));
}

Request makeCodeRequest(int command, const std::string& code) {
    Request request = makeRequest(9, command);
    request.set_giftcode(code);
    return request;
}

}  // namespace

int ShopService::getEarnedVipLevel() {
    // Counts the thresholds that are not above the sum: 299 reaches 10 and 100 and gives level 2,
    // while 300 gives level 3. Below 10 it is 0, and from 150000 on it is 15.
    return int(std::ranges::upper_bound(VipMoney, baseInfo.buyMoney) - std::begin(VipMoney));
}

bool ShopService::getShop(int kind) {
    Request request = makeRequest(20, 1600);
    request.mutable_mall()->set_proptype(kind);
    return exchange(request, false, [](const Response& reply, int code) {
        // Cleared before the check, so a refusal leaves no goods of an earlier request behind.
        vresult.clear();
        if (code != 0) return;
        for (const auto& goods : reply.usedmall()) {
            vresult.push_back(assemblShop(goods));
            const std::string key = getStockKey(goods.countid());
            // Each row goes into `vresult`, but its count enters the stock only if isNews passes
            // the key. countLeft may therefore differ from the row's own "buynum".
            if (isNews(key)) stock[key] = intToString(goods.buynum());
        }
    });
}

bool ShopService::buyGoods(const std::string& countId) {
    Request request = makeRequest(20, 1610);
    request.mutable_mall()->set_countid(countId);
    // Captures the id by value, since `countId` is only a reference to the caller's string.
    const Read booking = [countId](const Response& reply) {
        const std::string key = getStockKey(countId);
        // A count below 0 stands for no limit and must stay as it is; 5 becomes 4.
        if (stock.number(key) >= 0) add(stock, key, -1);
        addItems(reply);
        if (reply.has_userelves())
            baseInfo.userElves[reply.userelves().id()] = EquipmentService::assembleElf(reply.userelves());
    };
    return askAndBook(request, booking, [](const Response& reply) {
        getTask(reply);
        readCards(reply);
    });
}

int ShopService::countLeft(const FieldMap& goods) {
    return stock.number(getStockKey(goods.text("count_id")));
}

bool ShopService::reCharge() {
    return ask(makeRequest(21, 1700), [](const Response& reply) {
        vresult.clear();
        for (const auto& package : reply.usedrecharge()) vresult.push_back(assemblRecharge(package));
    });
}

/// An answer that knows nothing of what was spent meanwhile does not count: the next one will.
bool ShopService::getDataByOrder(const std::string& orderId) {
    Request request = makeRequest(23, 1901);
    request.mutable_order()->set_orderid(orderId);
    // Remembers the money at the time of asking. With 100 then and 80 now, a reply that says 600
    // is outdated, while one that says 80 counts. If the money has not changed, the reply counts
    // whatever its sum.
    const auto isOutdated = [before = baseInfo.gameUserInfo.text("game_money")](const Response& reply) {
        const std::string& money = baseInfo.gameUserInfo.text("game_money");
        return money != before && money != intToString(reply.order().ordermoney());
    };
    const Read booking = [isOutdated](const Response& reply) {
        if (!isOutdated(reply)) bookOrder(reply);
    };
    return askAndLearn(request, booking, [isOutdated](const Response& reply) {
        // The same test as for the booking, so that a reply which was not booked is reported as
        // not arrived, and the caller can ask again.
        nResult = isOutdated(reply) ? 0 : reply.order().status();
    });
}

bool ShopService::getOrderSerializeNumber(OrderItem& item, int& error) {
    Request request = makeRequest(23, 1900);
    protocol::Order& order = *request.mutable_order();
    order.set_channelcode("velmora");
    order.set_userid(item.user_id);
    order.set_ordermoney(item.amount);
    {
        // The host is shared between threads, so it is copied under the lock. The inner block
        // releases the lock before sendRequest waits for the network.
        std::lock_guard lock(baseInfo.mutex);
        order.set_params(baseInfo.gameServerHost);
    }
    const Response reply = sendRequest(request, true);
    error = getResultCode(reply);
    // On failure `item` keeps the order fields it had; only `error` tells why.
    if (error != 0) return false;
    item.order_id = reply.order().serialnum();
    item.notify_url = reply.order().url();
    item.callback_info = reply.order().callbackinfo();
    return true;
}

bool ShopService::getGift(const std::string& code, int giftType) {
    Request request = makeCodeRequest(932, code);
    request.set_gifttype(giftType);
    const Read booking = [giftType](const Response& reply) {
        addItems(reply);
        // Only the gift of the task points has a badge to update; a gift by code leaves it alone.
        if (giftType == GiftOfPoints) baseInfo.tipCounts["task_gift"] = GiftTaken;
    };
    const Read read = [](const Response& reply) {
        iresult = assembleGift(reply.gift());
        readCards(reply);
    };
    return askToTake(request, booking, read);
}

bool ShopService::getNewGift(const std::string& code, int) {
    // Two exchanges in a row: the code is traded for a token, and the token for the gift. The
    // worker itself leaves the static results alone; they are written in the closure it returns,
    // which owns a copy of the reply.
    const Worker worker = [code]() -> Publish {
        const Response opened = sendRequest(makeCodeRequest(938, code), true);
        // Refused here, there is no token to go on with, so the second request is not sent and the
        // closure only hands on the code of the refusal.
        if (const int refusal = getResultCode(opened)) return [refusal] { return refusal; };

        Request request = makeRequest(9, 940);
        request.set_token(opened.token());
        const Response gift = sendRequest(request, false);
        const int refusal = getResultCode(gift);
        book(refusal, [&] { addItems(gift); });
        return [gift, refusal] {
            if (refusal != 0) return refusal;
            iresult = assembleGift(gift.gifts());
            readCards(gift);
            return 0;
        };
    };
    return startThread(worker, Effect::Gives, 938);
}

bool ShopService::endNewGift(const std::string& code) {
    return ask(makeCodeRequest(939, code), {}, true);
}

bool ShopService::getLuckdraw() {
    // Uses exchange because a refusal matters too: it sets `freeluck`, while the prizes and the
    // number of draws stay as they were.
    return exchange(makeRequest(9, 934), false, [](const Response& reply, int code) {
        freeluck = code == 0 ? reply.roulettestate() : NoFreeDraw;
        if (code != 0) return;
        bookDrawsLeft(reply);
        readPrizes(reply);
    });
}

bool ShopService::getPrize(const std::string& userName, int drawCount) {
    Request request = makeRequest(9, 935);
    request.set_username(userName);
    request.set_drawcount(drawCount);
    const Hear hear = [](const Response& reply, int code) {
        if (code != 0) {
            freeluck = NoFreeDraw;
            return;
        }
        // Overwrites the prizes that getLuckdraw listed with those just won. `freeluck` is left as
        // it was after a successful draw.
        readPrizes(reply);
        readCards(reply);
    };
    const Read booking = [](const Response& reply) {
        addItems(reply);
        bookDrawsLeft(reply);
    };
    return exchange(request, false, hear, booking);
}

bool ShopService::getChest() {
    const Read booking = [](const Response& reply) {
        addItems(reply);
        FightService::ichest = 0;
        // Sent by way of the UI thread, so observers hear it there whichever thread does the
        // booking.
        Director::get().postToUiThread([] { notices::post(ChestNotice); });
    };
    const Read read = [](const Response& reply) {
        iresult = assembleChest(reply.chest());
        readCards(reply);
    };
    return askToTake(makeRequest(11, 2500), booking, read);
}

void ShopService::addItems(const Response& reply) {
    getUserData(reply.userdata());
    bookNewCards(reply);
    EquipmentService::bookNewItem(reply);
}

void ShopService::bookDrawsLeft(const Response& reply) {
    if (isNews("roulettenum")) ilucknum = reply.roulettenum();  // left out when there are none
}

// The total paid has to be stored first, because getEarnedVipLevel reads it. The level is only
// ever raised here: at level 3 with 500 paid, the earned level 4 is passed on, but an earned level
// below the present one is not.
void ShopService::bookOrder(const Response& reply) {
    if (reply.order().status() != 0) baseInfo.gameUserInfo["first_pay"] = "1";
    if (reply.has_buymoney() && isNews("buymoney")) baseInfo.buyMoney = std::max(0, int(reply.buymoney()));
    protocol::UserData data;
    if (reply.order().has_ordermoney()) data.set_money(reply.order().ordermoney());
    if (getEarnedVipLevel() > baseInfo.vipLevel) data.set_viplevel(getEarnedVipLevel());
    getUserData(data);
}
