// The player's store, the shop, and payments.

#include "server/Catalogue.h"
#include "server/GameServer.h"

std::vector<protocol::Warehouse> World::makeItems() {
    struct {
        int id, type, count;
    } const owned[] = {{501, 2, 12}, {502, 2, 4}, {601, 1, 1}, {802, 1, 1}, {901, 1, 1}, {701, 0, 5}};
    std::vector<protocol::Warehouse> items;
    for (const auto& [id, type, count] : owned) {
        protocol::Warehouse item;
        item.set_userequipmentid(std::to_string(9000 + id));
        item.set_equipmentid(id);
        item.set_equipmenttype(type);
        item.set_num(count);
        items.push_back(item);
    }
    return items;
}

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

std::vector<protocol::Mall> World::makeGoods() {
    struct {
        int kind;  // as in gs_shop; 10 is equipment
        const char* name;
        int equipment, price, count, left, discount, currency, vip;
    } const offers[] = {
        {1, "Normal Voucher", 0, 5000, 1, 5, 0, 2, 0},
        {2, "Knight Voucher", 0, 80, 1, 3, 85, 1, 0},
        {3, "King Voucher", 0, 300, 1, 1, 80, 1, 0},
        {6, "Provisions", 0, 50, 60, 2, 0, 1, 0},
        {7, "Reels", 0, 40, 5, 0, 0, 1, 0},
        {10, "Courier's Cloak", 803, 24000, 1, 1, 0, 2, 0},
        {9, "Elf", 0, 500, 1, 1, 0, 1, 0},
        {5, "Isolde", 0, 980, 1, 1, 0, 1, 2},
        {10, "Starfall Staff", 1002, 880, 1, 1, 50, 1, 5},
        {11, "Power Fragments", 0, 120, 10, 9, 0, 1, 6},
        {12, "Queen Fragments", 0, 120, 10, 9, 0, 1, 12},
    };
    std::vector<protocol::Mall> goods;
    for (const auto& offer : offers) {
        protocol::Mall row;
        row.set_countid(std::to_string(101 + goods.size()));
        row.set_cardtype(offer.kind);
        row.set_propname(offer.name);
        if (offer.equipment) row.set_cardid(std::to_string(offer.equipment));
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

enum Refusal { NoGold = 600, NoMoney = 601, NoMore = 602 };

void showPurse(const World& world, Response& reply) {
    reply.mutable_userdata()->set_gold(world.player.gamegold());
    reply.mutable_userdata()->set_money(world.player.gamemoney());
}

void hand(World& world, const protocol::Mall& goods, Response& reply) {
    protocol::UserData& purse = *reply.mutable_userdata();
    protocol::GameUser& player = world.player;
    switch (goods.cardtype()) {
        case 1:
            player.set_recruitcardnormal(player.recruitcardnormal() + goods.count());
            return purse.set_normal(player.recruitcardnormal());
        case 2:
            player.set_recruitcardknight(player.recruitcardknight() + goods.count());
            return purse.set_knight(player.recruitcardknight());
        case 3:
            player.set_recruitcardking(player.recruitcardking() + goods.count());
            return purse.set_king(player.recruitcardking());
        case 5: {
            protocol::GetUcard& card = *reply.add_usedgetucard();
            card.set_cardid("15230");
            card.set_ucardid("9900" + goods.countid());
            return;
        }
        case 9:
            if (!world.elf.has_id()) world.elf = World::makeElf();
            *reply.mutable_userelves() = world.elf;
            return;
        case 10: {
            protocol::UserWarehouse& item = *reply.mutable_userwarehouse();
            item.set_userequipmentid("9" + goods.countid() + goods.cardid());
            item.set_equipmentid(std::stoi(goods.cardid()));
            item.set_type(1);
            item.set_num(goods.count());
            return;
        }
    }
}

void sellGoods(World& world, const Request& request, Response& reply) {
    for (protocol::Mall& goods : world.goods) {
        if (goods.countid() != request.mall().countid()) continue;
        const bool forMoney = goods.buytype() == 1;
        const int owned = forMoney ? world.player.gamemoney() : world.player.gamegold();
        if (goods.buynum() == 0) return refuse(reply, NoMore);
        if (owned < goods.price()) return refuse(reply, forMoney ? NoMoney : NoGold);
        if (forMoney)
            world.player.set_gamemoney(owned - goods.price());
        else
            world.player.set_gamegold(owned - goods.price());
        goods.set_buynum(goods.buynum() - 1);
        showPurse(world, reply);
        return hand(world, goods, reply);
    }
    refuse(reply, NoMore);
}

void takeItem(World& world, const Request& request, Response& reply) {
    for (protocol::Warehouse& item : world.items) {
        if (item.userequipmentid() != request.userwarehouse().userequipmentid()) continue;
        item.set_num(item.num() - request.userwarehouse().num());
        world.player.set_gamegold(world.player.gamegold() + 100 * request.userwarehouse().num());
    }
    showPurse(world, reply);
}

/// The money comes with the third question.
/// Four columns, the better pieces further down.
constexpr int arenaLadders[] = {801, 802, 803, 904, 901, 902, 903, 1004, 1001, 1002, 1003, 1104, 1101, 1102};

int getArenaPrice(int id) {
    const auto price =
        lookUpNumbers("SELECT arena_point_price FROM gs_warehouse WHERE equipment_id = ?", std::to_string(id));
    return price.empty() ? 0 : price[0];
}

void sellForPoints(World& world, const Request& request, Response& reply) {
    const int id = request.warehouse().equipmentid();
    const int left = world.player.arenausablepoint() - getArenaPrice(id);
    if (left < 0) return refuse(reply, Arena::TooFewPoints);
    world.player.set_arenausablepoint(left);
    protocol::Warehouse& item = world.items.emplace_back();
    item.set_userequipmentid(std::to_string(8000 + id));
    item.set_equipmentid(id);
    item.set_equipmenttype(1);
    item.set_num(1);
    reply.mutable_userwarehouse()->set_userequipmentid(item.userequipmentid());
    reply.mutable_userwarehouse()->set_equipmentid(id);
}

void followOrder(World& world, const Request& request, Response& reply) {
    protocol::Order& order = *reply.mutable_order();
    const int questions = ++world.orders[request.order().orderid()];
    if (questions == 3) {
        world.player.set_gamemoney(world.player.gamemoney() + 300);
        world.boughtMoney += 30;
    }
    order.set_status(questions >= 3);
    order.set_ordermoney(world.player.gamemoney());
    reply.set_buymoney(world.boughtMoney);
}

}  // namespace

static const Command commands[] = {
    {18, 1403,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::Warehouse& item : world.items) *reply.add_usedwarehouse() = item;
         for (int id : arenaLadders) {
             protocol::JJCEquipment& offer = *reply.add_usedjjcequipment();
             offer.set_equipmentid(id);
             offer.set_arenapointprice(getArenaPrice(id));
         }
         if (world.elf.has_id()) *reply.add_useduserelves() = world.elf;
     }},
    {18, 1402, sellForPoints},
    {18, 1404, takeItem},
    {20, 1600,
     [](World& world, const Request& request, Response& reply) {
         if (request.mall().proptype() != 1) return;
         for (const protocol::Mall& goods : world.goods) *reply.add_usedmall() = goods;
     }},
    {20, 1610, sellGoods},
    {21, 1700,
     [](World&, const Request&, Response& reply) {
         const int packages[][2] = {{6, 120}, {30, 300}, {68, 720}, {128, 1400}, {328, 3800}, {648, 8000}};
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
