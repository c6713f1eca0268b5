// The player's store, the shop, and payments.

#include <algorithm>
#include <cstdlib>

#include "server/Catalogue.h"
#include "server/GameServer.h"
#include "server/Prizes.h"
#include "server/Resources.h"

std::vector<protocol::Warehouse> World::makeItems() {
    struct {
        int id, type, count;
    } const owned[] = {{501, 2, 12}, {502, 2, 4}, {601, 1, 1}, {801, 1, 1}, {802, 1, 1}, {901, 1, 1}, {701, 0, 5}};
    std::vector<protocol::Warehouse> items;
    for (const auto& [id, type, count] : owned) {
        protocol::Warehouse item;
        // giveEquipment forms its ids in the same way, so a piece has the same id whether it was
        // owned from the start or won later.
        item.set_userequipmentid(std::to_string(9000 + id));
        item.set_equipmentid(id);
        item.set_equipmenttype(type);
        item.set_num(count);
        items.push_back(item);
    }
    return items;
}

// The same elf serves as the one owned at the start and as the one that the shop sells.
protocol::UserElves World::makeElf() {
    protocol::UserElves elf;
    elf.set_id("801");
    elf.set_elvesid("1");
    elf.set_level(4);
    elf.set_hp(220);
    elf.set_atk(36);
    elf.set_sp(18);
    elf.set_currentexp(45);
    elf.set_requiredexp(160);
    return elf;
}

/// What asks for a high VIP level comes last: the game's list ends with the first goods that are far out of reach.
std::vector<protocol::Mall> World::makeGoods() {
    struct {
        // left is the number of purchases still open, while count is what one purchase brings.
        // Currency 1 is paid from gamemoney, 2 from gamegold.
        int id, kind;  // as in gs_shop; 10 is equipment
        const char* name;
        int item, price, count, left, discount, currency, vip;  // the id of equipment or a card
    } const offers[] = {
        {101, 1, "Normal Voucher", 0, 5000, 100, 5, 0, 2, 0},
        {102, 2, "Knight Voucher", 0, 80, 100, 3, 85, 1, 0},
        {103, 3, "King Voucher", 0, 300, 10, 1, 80, 1, 0},
        {104, 6, "Provisions", 0, 50, 60, 2, 0, 1, 0},
        {105, 7, "Reels", 0, 40, 5, 5, 0, 1, 0},
        {106, 10, "Courier's Cloak", 803, 24000, 1, 1, 0, 2, 0},
        {107, 9, "Elf", 0, 500, 1, 1, 0, 1, 0},
        {108, 5, "Isolde", 15530, 980, 1, 1, 0, 1, 2},
        {109, 10, "Bells", 904, 480, 1, 1, 50, 1, 5},
        {110, 11, "Power Fragments", 0, 120, 10, 9, 0, 1, 6},
        {111, 12, "Queen Fragments", 0, 120, 10, 9, 0, 1, 12},
    };
    std::vector<protocol::Mall> goods;
    for (const auto& offer : offers) {
        protocol::Mall row;
        row.set_countid(std::to_string(offer.id));
        row.set_cardtype(offer.kind);
        row.set_propname(offer.name);
        // Goods that are neither equipment nor a card have item 0 and keep the id empty.
        if (offer.item) row.set_cardid(std::to_string(offer.item));
        row.set_price(offer.price);
        row.set_count(offer.count);
        row.set_buynum(offer.left);
        row.set_discount(offer.discount);
        row.set_buytype(offer.currency);
        row.set_viplevel(offer.vip);
        goods.push_back(row);
    }
    return goods;
}

namespace {

enum Refusal { NoGold = 600, NoMoney = 601, NoMore = 602, VipLevelTooLow = 604 };

Prize unpack(const protocol::Mall& goods) {
    // Gives the count for the kind that the goods have and 0 for the rest, so at most one part of
    // the prize is filled: the reels, kind 7 with a count of 5, become reel 5. An elf matches none
    // and yields an empty prize, which is why hand adds it separately. The id and count at the end
    // have no effect without an extra.
    const auto count = [&](int kind) { return goods.cardtype() == kind ? goods.count() : 0; };
    return {.move = count(6),
            .reel = count(7),
            .cardExp = count(8),
            .normal = count(1),
            .knight = count(2),
            .king = count(3),
            .special = count(4),
            .power = count(11),
            .queen = count(12),
            .extra = count(5)    ? Prize::Card
                     : count(10) ? Prize::Equipment
                                 : Prize::None,
            .extraId = goods.cardid(),
            .extraCount = goods.count()};
}

constexpr int Elf = 9;

/// A player has one elf.
int getStock(const World& world, const protocol::Mall& goods) {
    // Whoever has an elf sees none in stock, whatever buynum says. The list and the sale both ask
    // here, so they agree.
    return goods.cardtype() == Elf && world.elf.has_id() ? 0 : goods.buynum();
}

void hand(World& world, const protocol::Mall& goods, Response& reply) {
    givePrize(world, unpack(goods), reply);
    // Unlike an event, a purchase tells how many have come.
    if (reply.has_userwarehouse()) reply.mutable_userwarehouse()->set_num(goods.count());
    // The new elf goes to the world and into the reply in one assignment.
    if (goods.cardtype() == Elf) *reply.mutable_userelves() = world.elf = World::makeElf();
}

void sellGoods(World& world, const Request& request, Response& reply) {
    for (protocol::Mall& goods : world.goods) {
        if (goods.countid() != request.mall().countid()) continue;
        const bool forMoney = goods.buytype() == 1;
        const int owned = forMoney ? world.player.gamemoney() : world.player.gamegold();
        // All refusals come before the first change, so a refused purchase leaves money and stock
        // as they were. Stock is looked at first, then the VIP level, then the price.
        if (getStock(world, goods) == 0) return refuse(reply, NoMore);
        if (world.player.viplevel() < goods.viplevel()) return refuse(reply, VipLevelTooLow);
        if (owned < goods.price()) return refuse(reply, forMoney ? NoMoney : NoGold);
        if (forMoney)
            world.player.set_gamemoney(owned - goods.price());
        else
            world.player.set_gamegold(owned - goods.price());
        // goods refers to the world's own row, so the next list shows one less. The price was for
        // the whole count: 5000 gold buy 100 normal vouchers and use up one of the five purchases.
        goods.set_buynum(goods.buynum() - 1);
        return hand(world, goods, reply);
    }
    // An id that the shop does not know is answered like goods that are sold out.
    refuse(reply, NoMore);
}

/// As the game's catalogue has it.
int getPrice(const std::string& kind, int equipmentId) {
    // SQL cannot bind a column's name as a parameter, so it is joined into the query. Both callers
    // pass a fixed name, and just the id is bound.
    const auto price =
        lookUpNumbers("SELECT " + kind + " FROM gs_warehouse WHERE equipment_id = ?", std::to_string(equipmentId));
    // Equipment that the catalogue does not know has the price 0.
    return price.empty() ? 0 : price[0];
}

void takeItem(World& world, const Request& request, Response& reply) {
    const protocol::UserWarehouse& sold = request.userwarehouse();
    for (protocol::Warehouse& item : world.items) {
        if (item.userequipmentid() != sold.userequipmentid()) continue;
        // No more is sold than the player has: asked for 20 of 12, it takes 12. The row stays at
        // zero, and giveEquipment finds it there and adds to it.
        const int count = std::min(sold.num(), item.num());
        item.set_num(item.num() - count);
        world.player.set_gamegold(world.player.gamegold() + count * getPrice("sell_gold_price", item.equipmentid()));
    }
    tellResources(world.player, reply);
}

/// Four columns, the better pieces further down. The game shows only the best that a player has of each, so a smaller
/// piece would be bought in vain. That is why nothing but the arena gives any from below the first row.
constexpr int arenaLadders[] = {801, 802, 803, 904, 901, 902, 903, 1004, 1001, 1002, 1003, 1104, 1101, 1102};

int getArenaPrice(int id) {
    return getPrice("arena_point_price", id);
}

void sellForPoints(World& world, const Request& request, Response& reply) {
    const int id = request.warehouse().equipmentid();
    // The usable points pay, while arenapoint stays as it was.
    const int left = world.player.arenausablepoint() - getArenaPrice(id);
    if (left < 0) return refuse(reply, Arena::TooFewPoints);
    world.player.set_arenausablepoint(left);
    protocol::Warehouse& item = world.items.emplace_back();
    // The size is read after the row was added, so with seven items before it the new one gets
    // "8008". Ids from 8000 keep these rows apart from those of giveEquipment, which count from
    // 9000. A row is added even when the player has such a piece already.
    item.set_userequipmentid(std::to_string(8000 + world.items.size()));
    item.set_equipmentid(id);
    item.set_equipmenttype(1);
    item.set_num(1);
    reply.mutable_userwarehouse()->set_userequipmentid(item.userequipmentid());
    reply.mutable_userwarehouse()->set_equipmentid(id);
}

/// For all that was recharged so far. Who has a higher one keeps it.
int getVipLevel(const World& world) {
    constexpr int steps[] = {10,   100,   300,   500,   1000,  2000,  3000,  5000,
                             7000, 10000, 15000, 20000, 40000, 80000, 150000};
    // upper_bound counts the steps that are reached: 99 gives level 1, 100 gives 2, and 150000 or
    // more gives 15.
    return std::max(world.player.viplevel(), int(std::ranges::upper_bound(steps, world.boughtMoney) - steps));
}

constexpr struct Package {
    // The price also serves as the package's id and as the key by which findPackage knows it, so
    // no two packages may share one.
    int price, money;
} packages[] = {{6, 120}, {30, 300}, {68, 720}, {128, 1400}, {328, 3800}, {648, 8000}};

/// The desktop's channel ends an order's id with the price.
const Package* findPackage(const std::string& orderId) {
    // An id ending in "-30" finds the package of 300 gems. Text that is no number reads as 0,
    // which fits no package, so the result is null.
    const int price = std::atoi(orderId.c_str() + orderId.rfind('-') + 1);
    const Package* package = std::ranges::find(packages, price, &Package::price);
    return package == std::end(packages) ? nullptr : package;
}

constexpr int MostQuestions = 3;

void credit(World& world, const Package& package) {
    constexpr int Recharge = 10;
    world.player.set_gamemoney(world.player.gamemoney() + package.money);
    // The sum has to grow before getVipLevel reads it, or the level would lag one recharge behind.
    world.boughtMoney += package.price;
    world.events.gemsBought += package.money;
    world.player.set_viplevel(getVipLevel(world));
    // The flag is looked at before it is set below, so the card for the first recharge is put
    // aside once.
    if (!world.player.firstpay())
        putAside(world, Recharge, "A strong ally for your first recharge", {.extra = Prize::Card, .extraId = "15230"});
    world.player.set_firstpay(1);
}

/// The money comes with the last question, or with a sign-in before it.
void followOrder(World& world, const Request& request, Response& reply) {
    protocol::Order& order = *reply.mutable_order();
    const Package* package = findPackage(request.order().orderid());
    // A new order starts at 0, so its first question makes 1.
    const int questions = ++world.orders[request.order().orderid()];
    // The money comes at exactly the third question, so a fourth does not pay again. The status
    // below uses >= and stays set from then on.
    if (package && questions == MostQuestions) credit(world, *package);
    order.set_status(package && questions >= MostQuestions);
    // This is the player's whole balance after the payment, not the amount of the order.
    order.set_ordermoney(world.player.gamemoney());
    reply.set_buymoney(world.boughtMoney);
}

}  // namespace

void World::creditOrders() {
    for (auto& [id, questions] : orders) {
        const Package* package = findPackage(id);
        if (package && questions < MostQuestions) credit(*this, *package);
        // The order now counts as fully asked. The next question makes 4, which followOrder
        // reports as paid without paying again. A second sign-in finds nothing below the limit and
        // credits nothing.
        questions = MostQuestions;
    }
}

static const Command commands[] = {
    {18, 1403,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::Warehouse& item : world.items) *reply.add_usedwarehouse() = item;
         for (int id : arenaLadders) {
             protocol::JJCEquipment& offer = *reply.add_usedjjcequipment();
             offer.set_equipmentid(id);
             // The price comes from the same function that sellForPoints charges by, so the list
             // and the sale agree.
             offer.set_arenapointprice(getArenaPrice(id));
         }
         if (world.elf.has_id()) *reply.add_useduserelves() = world.elf;
     }},
    {18, 1402, sellForPoints},
    {18, 1404, takeItem},
    {20, 1600,
     [](World& world, const Request& request, Response& reply) {
         // Any other kind of list is answered with an empty reply.
         if (request.mall().proptype() != 1) return;
         for (const protocol::Mall& goods : world.goods) {
             *reply.add_usedmall() = goods;
             // The stock is put right in the copy just added, so the world's row keeps its own
             // number even when an elf is shown as sold out.
             reply.mutable_usedmall()->rbegin()->set_buynum(getStock(world, goods));
         }
     }},
    {20, 1610, sellGoods},
    {21, 1700,
     [](World&, const Request&, Response& reply) {
         // The price goes out as the id, and findPackage looks for that number at the end of an
         // order's id.
         for (const auto& [price, money] : packages) {
             protocol::Recharge& package = *reply.add_usedrecharge();
             package.set_id(std::to_string(price));
             package.set_name(std::to_string(money) + " gems");
             package.set_rmb(price);
             package.set_gamemoney(money);
             package.set_type(1);
         }
     }},
    {23, 1901, followOrder},
};
