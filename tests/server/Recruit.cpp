// Recruiting cards.

#include "server/Cards.h"
#include "server/GameServer.h"
#include "server/Prizes.h"
#include "server/Resources.h"

namespace {

constexpr int NoVouchers = 603;

// Makes offers 31 to 33 of types "a" to "c". The third costs 400 vouchers instead of 100 and names
// a fixed card, which tradeVouchers hands out instead of drawing one.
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
    // It belongs to the file and not to a World, so a new World goes on from the count, offers and
    // slot that the last one left.
    size_t drawnCount = 0;  ///< cards recruited so far
    std::vector<protocol::Normalex> cardOffers = makeCardOffers();
    int luckySlot = 0;  ///< of the prize that was won last
} hall;

// The values pick the row of cards in draw, so their order must match the rows there.
enum Grade { B, A, S, SS };
/// What a draw brings, as its page in the game says: in turn, so that ten cards have something of each.
using Grades = std::vector<Grade>;

const protocol::UserCard& draw(World& world, const Grades& grades) {
    constexpr const char* cards[][7] = {{"15110", "10410", "12110", "19810", "10910", "10210", "19410"},
                                        {"10520", "16121", "19220", "10621", "12220", "10920", "19420"},
                                        {"10730", "15132", "19330", "16230", "10630", "12530", "19130"},
                                        {"10740", "15240", "19140", "16340", "10540", "12440", "19640"}};
    // One running count picks both the grade and the column. With {A, S, A, SS} turn 0 gives
    // "10520", and turn 5 takes grade S and column 5, which is "12530". The count goes on across
    // all kinds of draw, so a draw need not start with the first grade of its list. The list must
    // not be empty, as its size divides.
    const size_t turn = hall.drawnCount++;
    return addCard(world, cards[grades[turn % grades.size()]][turn % std::size(cards[0])]);
}

void drawForMoney(World& world, const Request& request, Response& reply) {
    const int count = request.gameuser().drawcount();
    // A single card costs 200, several cost 180 apiece: ten make 1800.
    world.player.set_gamemoney(world.player.gamemoney() - (count > 1 ? 180 * count : 200));
    for (int i = 0; i < count; ++i) *reply.add_usedusercard() = draw(world, {A, S, A, SS});
    tellResources(world.player, reply);
}

/// While a knight is free the game leaves it to the server to look at the vouchers, of every kind.
void drawNormal(World& world, const Request& request, Response& reply) {
    const int count = request.gameuser().drawcount();
    // A card costs ten vouchers. The refusal below comes before any change, so a failed draw costs
    // nothing and does not move the running count.
    const int left = world.player.recruitcardnormal() - 10 * count;
    if (left < 0) return refuse(reply, NoVouchers);
    world.player.set_recruitcardnormal(left);
    for (int i = 0; i < count; ++i) *reply.add_usedusercard() = draw(world, {B, B, A, B});
    tellResources(world.player, reply);
}

/// One of the draws is free once a day. The largest comes from another page and is paid with normal vouchers.
void drawKnight(World& world, const Request& request, Response& reply) {
    constexpr int Smallest = 10, Free = 50, Best = 200, Largest = 500;
    protocol::GameUser& player = world.player;
    // Here the count sets the price and the grades, not the number of cards: one card comes in any
    // case. A count of 10 costs 100 vouchers, and 500 costs 5000 normal ones.
    const int count = request.gameuser().drawcount();
    const int left = (count == Largest ? player.recruitcardnormal() : player.recruitcardknight()) - 10 * count;
    // The free draw is tried before the vouchers are looked at, so it works without any and spends
    // none. Before the wait is over, the same draw is paid like the others.
    if (count == Free && world.getSecondsSignedIn() >= world.knightWait) {
        // The wait is a moment counted from the sign-in, not a length: an hour after it, 3600 +
        // 86400 = 90000. The next sign-in takes the passed time off again.
        world.knightWait = world.getSecondsSignedIn() + 24 * 3600;
        reply.set_knighttime(1000LL * world.knightWait);
    } else if (left < 0) {
        return refuse(reply, NoVouchers);
    } else {
        count == Largest ? player.set_recruitcardnormal(left) : player.set_recruitcardknight(left);
    }
    const Grades grades = count == Smallest ? Grades{A, A, S} : count == Best ? Grades{S} : Grades{A, S};
    *reply.mutable_usercard() = draw(world, grades);
    tellResources(player, reply);
}

void drawKing(World& world, const Request& request, Response& reply) {
    const int count = request.gameuser().drawcount();
    const int left = world.player.recruitcardking() - 10 * count;
    if (left < 0) return refuse(reply, NoVouchers);
    world.player.set_recruitcardking(left);
    *reply.mutable_usercard() = draw(world, count == 1 ? Grades{S} : count == 5 ? Grades{S, SS} : Grades{SS});
    tellResources(world.player, reply);
}

/// For special vouchers.
void drawEventCard(World& world, const Request& request, Response& reply) {
    protocol::CardSpecial& card = *reply.mutable_cardspecial();
    // The reply repeats the request's card and adds the id of the copy that the player now owns.
    card = request.cardspecial();
    card.set_ucardid(addCard(world, card.cardid()).id());
    world.player.set_recruitcardspecial(world.player.recruitcardspecial() - card.cardnum());
    tellResources(world.player, reply);
}

/// For chips: queens' for the one card, power for the other.
void drawChipCard(World& world, const Request& request, Response& reply) {
    protocol::CardSpecial& card = *reply.mutable_cardspecial();
    card = request.cardspecial();
    card.set_ucardid(addCard(world, card.cardid()).id());
    // Card "10030" is the one paid in queen fragments. Any other takes power fragments.
    if (card.cardid() == "10030")
        world.player.set_queenfragment(world.player.queenfragment() - card.cardnum());
    else
        world.player.set_powerfragment(world.player.powerfragment() - card.cardnum());
    tellResources(world.player, reply);
}

void listEventCards(World& world, const Request&, Response& reply) {
    for (const auto& [cardId, price] : world.events.heroes.prices) {
        protocol::CardSpecial& card = *reply.add_usedcardspecial();
        card.set_eventid("12");
        card.set_cardid(cardId);
        card.set_cardnum(price);
    }
}

void listOffers(World&, const Request&, Response& reply) {
    for (const protocol::Normalex& offer : hall.cardOffers) *reply.add_usednormalex() = offer;
}

void tradeVouchers(World& world, const Request& request, Response& reply) {
    // The loop takes a reference, so the raised count stays in the hall for the next listing. If
    // no offer has the id asked for, the reply tells just the resources.
    for (protocol::Normalex& offer : hall.cardOffers) {
        if (offer.id() != request.end()) continue;
        offer.set_userexcount(offer.userexcount() + 1);
        world.player.set_recruitcardnormal(world.player.recruitcardnormal() - offer.num());
        *reply.add_usedusercard() = offer.has_card_id()
                                        ? addCard(world, offer.card_id())
                                        : draw(world, offer.type() == "a" ? Grades{A, A, S} : Grades{B, B, A});
        *reply.mutable_normalex() = offer;
    }
    tellResources(world.player, reply);
}

Prize makePrize(int slot) {
    // Slots 0 to 13 go through the seven kinds twice, and most amounts grow with the slot: slot 0
    // gives 10 money and slot 7 gives 80. Slots 3 and 6 differ from 10 and 13 in kind or card
    // instead.
    switch (slot % 7) {
        case 0:
            return {.money = 10 + 10 * slot};
        case 1:
            return {.cardExp = 500 + 100 * slot};
        case 2:
            return {.knight = 100};
        case 3:
            return slot == 3 ? Prize{.king = 10} : Prize{.knight = 100};
        case 4:
            return {.queen = 5 + slot};
        case 5:
            return {.power = 5 + slot};
        default:
            return {.extra = Prize::Card, .extraId = slot == 6 ? "15132" : "10730"};
    }
}

void showWheel(World& world, const Request&, Response& reply) {
    // The gifts go out in the order of the slots, so a gift's position in the reply is its slot
    // number.
    for (int slot = 0; slot < 14; ++slot) makePrize(slot).wrap(*reply.add_usedgift());
    reply.set_roulettestate(world.freeLuckyDraw ? 1 : 2);
    reply.set_roulettenum(world.luckyDraws);
}

/// Every draw wins the next slot but two.
void turnWheel(World& world, const Request& request, Response& reply) {
    const int count = request.drawcount();
    // Nothing is paid for a single draw while the free one is left. Otherwise one costs 30 and
    // several cost 270 together, and just these paid draws lower luckyDraws.
    if (!world.freeLuckyDraw || count > 1) {
        world.player.set_gamemoney(world.player.gamemoney() - (count > 1 ? 270 : 30));
        world.luckyDraws -= count;
    }
    // Several draws at once leave the free one for later.
    if (count == 1) world.freeLuckyDraw = false;
    for (int i = 0; i < count; ++i) {
        // Since 3 and 14 share no divisor, the steps reach all 14 slots before one repeats. From 0
        // they go to 3, 6, 9, 12 and then 1, so the very first win is the 10 king vouchers of slot
        // 3.
        hall.luckySlot = (hall.luckySlot + 3) % 14;
        const Prize prize = makePrize(hall.luckySlot);
        prize.wrap(*reply.add_usedgift());
        givePrize(world, prize, reply);
    }
    reply.set_roulettenum(world.luckyDraws);
}

const Command commands[] = {
    {4, 406, drawForMoney},   {4, 407, drawNormal},     {4, 408, drawKnight},   {4, 409, drawKing},
    {4, 411, drawEventCard},  {4, 412, listEventCards}, {4, 414, drawChipCard}, {4, 1014, listOffers},
    {4, 1015, tradeVouchers}, {9, 934, showWheel},      {9, 935, turnWheel},
};

}  // namespace
