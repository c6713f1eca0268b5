// Recruiting cards.

#include "server/GameServer.h"
#include "server/Resources.h"

namespace {

std::vector<protocol::Normalex> makeCardOffers() {
    std::vector<protocol::Normalex> offers(3);
    for (size_t i = 0; i < offers.size(); ++i) {
        offers[i].set_id(int(31 + i));
        offers[i].set_type(std::string(1, char('a' + i)));
        offers[i].set_num(i == 2 ? 400 : 100);
        offers[i].set_userexcount(int(i));
    }
    offers[2].set_card_id("15132");
    return offers;
}

/// What only this file needs to remember.
struct {
    int drawnCount = 0;  ///< cards recruited so far
    std::vector<protocol::Normalex> cardOffers = makeCardOffers();
    bool freeLuckyDraw = true;
    int luckyDraws = 12;  ///< left today
    int luckySlot = 0;    ///< of the prize that was won last
} hall;

/// In turn, so that every draw has something of each grade.
constexpr const char* drawnCards[] = {"15110", "10520", "16121", "10410", "19220", "10730",
                                      "12110", "10621", "19810", "15132", "10910", "12220"};

protocol::UserCard draw(World& world, const std::string& cardId) {
    protocol::UserCard card;
    card.set_id(std::to_string(7000 + hall.drawnCount++));
    card.set_userid(world.player.userid());
    card.set_cardid(cardId);
    card.set_star(cardId.back() - '0');
    world.cards.push_back(card);
    return card;
}
protocol::UserCard draw(World& world) {
    return draw(world, drawnCards[hall.drawnCount % std::size(drawnCards)]);
}

void drawForMoney(World& world, const Request& request, Response& reply) {
    const int count = request.gameuser().drawcount();
    world.player.set_gamemoney(world.player.gamemoney() - (count > 1 ? 180 * count : 200));
    for (int i = 0; i < count; ++i) *reply.add_usedusercard() = draw(world);
    tellResources(world.player, reply);
}

void drawNormal(World& world, const Request& request, Response& reply) {
    const int count = request.gameuser().drawcount();
    world.player.set_recruitcardnormal(world.player.recruitcardnormal() - 10 * count);
    for (int i = 0; i < count; ++i) *reply.add_usedusercard() = draw(world);
    tellResources(world.player, reply);
}

void drawKnight(World& world, const Request& request, Response& reply) {
    const int price = 10 * request.gameuser().drawcount();
    if (price <= world.player.recruitcardknight()) {
        world.player.set_recruitcardknight(world.player.recruitcardknight() - price);
    } else {
        world.knightWait = 24 * 3600;
        reply.set_knighttime(world.knightWait * 1000);
    }
    *reply.mutable_usercard() = draw(world, "10730");
    tellResources(world.player, reply);
}

void drawKing(World& world, const Request& request, Response& reply) {
    world.player.set_recruitcardking(world.player.recruitcardking() - 10 * request.gameuser().drawcount());
    *reply.mutable_usercard() = draw(world, "15132");
    tellResources(world.player, reply);
}

/// For special vouchers.
void drawEventCard(World& world, const Request& request, Response& reply) {
    protocol::CardSpecial& card = *reply.mutable_cardspecial();
    card = request.cardspecial();
    card.set_ucardid(draw(world, card.cardid()).id());
    world.player.set_recruitcardspecial(world.player.recruitcardspecial() - card.cardnum());
    tellResources(world.player, reply);
}

/// For chips: queens' for the one card, power for the other.
void drawChipCard(World& world, const Request& request, Response& reply) {
    protocol::CardSpecial& card = *reply.mutable_cardspecial();
    card = request.cardspecial();
    card.set_ucardid(draw(world, card.cardid()).id());
    if (card.cardid() == "10030")
        world.player.set_queenfragment(world.player.queenfragment() - card.cardnum());
    else
        world.player.set_powerfragment(world.player.powerfragment() - card.cardnum());
    tellResources(world.player, reply);
}

void listEventCards(World&, const Request&, Response& reply) {
    constexpr struct {
        const char* cardId;
        int price;
    } offers[] = {{"15132", 20}, {"10730", 10}, {"16121", 5}};
    for (const auto& offer : offers) {
        protocol::CardSpecial& card = *reply.add_usedcardspecial();
        card.set_eventid("12");
        card.set_cardid(offer.cardId);
        card.set_cardnum(offer.price);
    }
}

void listOffers(World&, const Request&, Response& reply) {
    for (const protocol::Normalex& offer : hall.cardOffers) *reply.add_usednormalex() = offer;
}

void tradeVouchers(World& world, const Request& request, Response& reply) {
    for (protocol::Normalex& offer : hall.cardOffers) {
        if (offer.id() != request.end()) continue;
        offer.set_userexcount(offer.userexcount() + 1);
        world.player.set_recruitcardnormal(world.player.recruitcardnormal() - offer.num());
        *reply.add_usedusercard() = offer.has_card_id() ? draw(world, offer.card_id()) : draw(world);
        *reply.mutable_normalex() = offer;
    }
    tellResources(world.player, reply);
}

protocol::Gift makePrize(int slot) {
    protocol::Gift prize;
    switch (slot % 7) {
        case 0:
            prize.set_money(10 + 10 * slot);
            break;
        case 1:
            prize.set_cardexp(500 + 100 * slot);
            break;
        case 2:
            prize.set_knight(1 + slot);
            break;
        case 3:
            prize.set_king(slot);
            break;
        case 4:
            prize.set_queen(5 + slot);
            break;
        case 5:
            prize.set_power(5 + slot);
            break;
        case 6:
            prize.set_type(3);
            prize.set_goods(slot == 6 ? 15132 : 10730);
            break;
    }
    return prize;
}

void showWheel(World&, const Request&, Response& reply) {
    for (int slot = 0; slot < 14; ++slot) *reply.add_usedgift() = makePrize(slot);
    reply.set_roulettestate(hall.freeLuckyDraw ? 1 : 2);
    reply.set_roulettenum(hall.luckyDraws);
}

/// Every draw wins the next slot but two.
void turnWheel(World& world, const Request& request, Response& reply) {
    const int count = request.drawcount();
    if (!hall.freeLuckyDraw || count > 1) {
        world.player.set_gamemoney(world.player.gamemoney() - (count > 1 ? 270 : 30));
        hall.luckyDraws -= count;
    }
    if (count == 1) hall.freeLuckyDraw = false;
    for (int i = 0; i < count; ++i) {
        hall.luckySlot = (hall.luckySlot + 3) % 14;
        const protocol::Gift& prize = *reply.add_usedgift() = makePrize(hall.luckySlot);
        if (prize.type() != 3) continue;
        const protocol::UserCard card = draw(world, std::to_string(prize.goods()));
        protocol::GetUcard& won = *reply.add_usedgetucard();
        won.set_cardid(card.cardid());
        won.set_ucardid(card.id());
    }
    reply.set_roulettenum(hall.luckyDraws);
    tellResources(world.player, reply);
}

const Command commands[] = {
    {4, 406, drawForMoney},   {4, 407, drawNormal},     {4, 408, drawKnight},   {4, 409, drawKing},
    {4, 411, drawEventCard},  {4, 412, listEventCards}, {4, 414, drawChipCard}, {4, 1014, listOffers},
    {4, 1015, tradeVouchers}, {9, 934, showWheel},      {9, 935, turnWheel},
};

}  // namespace
