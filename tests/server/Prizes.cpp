/*
 * Turns a Prize into what the player owns. givePrize adds the amounts to the player's counters,
 * hands out the extra through the helpers above it and ends with the new totals in the reply.
 * putAside instead stores the prize as a waiting reward, and Prize::of reads such a reward back
 * into a Prize.
 */
#include "server/Prizes.h"

#include <algorithm>

#include "server/Cards.h"
#include "server/Catalogue.h"
#include "server/Resources.h"
#include "server/World.h"

namespace {

void giveCard(World& world, const std::string& cardId, Response& reply) {
    protocol::GetUcard& told = *reply.add_usedgetucard();
    // The reply names both the kind of card and the id of the one copy that the player now owns.
    told.set_cardid(cardId);
    told.set_ucardid(addCard(world, cardId).id());
}

void giveEquipment(World& world, int equipmentId, int count, Response& reply) {
    auto item = std::ranges::find(world.items, equipmentId, &protocol::Warehouse::equipmentid);
    if (item == world.items.end()) {
        // The new row has a count of zero, so the addition below serves old and new rows alike.
        // The iterator is taken anew because inserting can invalidate the old one.
        item = world.items.emplace(item);
        item->set_userequipmentid(std::to_string(9000 + equipmentId));
        item->set_equipmentid(equipmentId);
        item->set_equipmenttype(
            lookUpNumbers("SELECT equipment_type FROM gs_warehouse WHERE equipment_id = ?", std::to_string(equipmentId))
                .at(0));
    }
    item->set_num(item->num() + count);
    protocol::UserWarehouse& told = *reply.mutable_userwarehouse();
    told.set_userequipmentid(item->userequipmentid());
    told.set_equipmentid(equipmentId);
    told.set_type(item->equipmenttype());
    // This is the total owned, not the number just given. The shop writes its own count over it.
    told.set_num(item->num());
}

void giveCardGroup(World& world) {
    world.player.set_maxcardgroup(world.player.maxcardgroup() + 1);
    protocol::UserCardGroup group;
    // Both numbers are taken before the group is added: with two groups the third gets id "3" and
    // num 2.
    group.set_groupid(std::to_string(world.groups.size() + 1));
    group.set_name("New group");
    group.set_num(int(world.groups.size()));
    world.groups.push_back(group);
}

}  // namespace

Prize Prize::of(const protocol::EventUserReward& reward) {
    // The values follow the order in which Prize declares its fields, so a new field there needs
    // its place here. The 0 is arenaPoint, which describe does not write either.
    return {reward.rewardgold(),     reward.rewardmoney(),  reward.move(),
            reward.reel(),           reward.cardexp(),      reward.normal(),
            reward.knight(),         reward.king(),         reward.special(),
            reward.power(),          reward.queen(),        0,
            reward.rewardcardtype(), reward.rewardcardid(), std::max(reward.cardcounts(), reward.cardcount())};
}

void givePrize(World& world, const Prize& prize, Response& reply) {
    // Vouchers and fragments can come as an amount and as the extra, and both add up: knight 100
    // with an extra of 5 Knight gives 105.
    auto extra = [&](Prize::Extra kind) { return prize.extra == kind ? prize.extraCount : 0; };
    protocol::GameUser& player = world.player;
    player.set_gamegold(player.gamegold() + prize.gold);
    player.set_gamemoney(player.gamemoney() + prize.money);
    player.set_move(player.move() + prize.move);
    player.set_reel(player.reel() + prize.reel);
    player.set_cardexp(player.cardexp() + prize.cardExp);
    player.set_arenapoint(player.arenapoint() + prize.arenaPoint);
    player.set_arenausablepoint(player.arenausablepoint() + prize.arenaPoint);
    player.set_recruitcardnormal(player.recruitcardnormal() + prize.normal + extra(Prize::Normal));
    player.set_recruitcardknight(player.recruitcardknight() + prize.knight + extra(Prize::Knight));
    player.set_recruitcardking(player.recruitcardking() + prize.king + extra(Prize::King));
    player.set_recruitcardspecial(player.recruitcardspecial() + prize.special + extra(Prize::Special));
    player.set_powerfragment(player.powerfragment() + prize.power + extra(Prize::Power));
    player.set_queenfragment(player.queenfragment() + prize.queen + extra(Prize::Queen));

    for (int i = 0; i < extra(Prize::Card); ++i) giveCard(world, prize.extraId, reply);
    if (prize.extra == Prize::Equipment) giveEquipment(world, std::stoi(prize.extraId), prize.extraCount, reply);
    // A group or more room comes once, whatever extraCount says.
    if (prize.extra == Prize::CardGroup) giveCardGroup(world);
    if (prize.extra == Prize::CardRoom) player.set_maxcard(player.maxcard() + 10);
    tellResources(player, reply);
}

void putAside(World& world, int title, const std::string& description, const Prize& prize) {
    protocol::EventUserReward& reward = world.rewards.emplace_back();
    // The counter runs on its own instead of using the list's size, so an id does not come back
    // after rewards were removed.
    reward.set_countid("reward" + std::to_string(++world.addedRewards));
    reward.set_userid(world.player.userid());
    reward.set_rulenum(title);
    reward.set_description(description);
    prize.describe(reward);
    // describe leaves the count out. It is 0 without an extra, because extraCount is 1 by default.
    reward.set_cardcounts(prize.extra == Prize::None ? 0 : prize.extraCount);
}
