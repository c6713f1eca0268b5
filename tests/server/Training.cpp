// What becomes of cards that are trained, which never fails here, and of the elf that is fed.

#include <algorithm>

#include "server/Cards.h"
#include "server/Catalogue.h"
#include "server/GameServer.h"

// Refuses a star material for a card that has no next one.
constexpr int HighestRank = 410;

// The pointer leads into world.cards, so it holds only until cards are added or removed.
static protocol::UserCard* findCard(World& world, const std::string& id) {
    const auto card = std::ranges::find_if(world.cards, [&](const auto& owned) { return owned.id() == id; });
    return card == world.cards.end() ? nullptr : &*card;
}

static int getHighestLevel(const protocol::UserCard& card) {
    return lookUpNumbers("SELECT max_grade FROM gs_card WHERE card_id = ?", card.cardid()).at(0);
}

/// Only then it can rise to another star.
static bool isGrown(const protocol::UserCard& card) {
    return card.star() < 5 && card.level() >= getHighestLevel(card);
}

/// A star more, or the next grade after the last star. Nothing for one whose family goes no further.
static std::vector<std::string> findNextCard(const protocol::UserCard& card) {
    // The last digit of the id counts up with the stars and the tens digit is the grade, which
    // also sets how many stars there are. 15111 with star 1 becomes 15112; with star 2, which is
    // more than the grade 1, 15112 becomes 15120. The query only confirms that such a card exists.
    const int id = std::stoi(card.cardid());
    const bool lastStar = card.star() > id / 10 % 10;
    return lookUp("SELECT card_id FROM gs_card WHERE card_id = ?",
                  std::to_string(lastStar ? (id / 10 + 1) * 10 : id + 1));
}

/// A scroll raises every skill, another card those that both have.
static void raiseSkills(protocol::UserCard& card, const protocol::UserCard& material) {
    // A material with this hero skill matches every slot.
    constexpr int AnySkill = 10001;
    const auto getSkills = [](const protocol::UserCard& card) {
        return lookUpNumbers("SELECT hero_skill, active_skill, assist_skill FROM gs_card WHERE card_id = ?",
                             card.cardid());
    };
    // Both lists follow the order of the query, so slots 0, 1 and 2 are the hero, active and
    // assist skill for either card.
    const std::vector<int> skills = getSkills(card), taught = getSkills(material);
    const auto raise = [&](int slot, int level) {
        const bool helps = taught.at(0) == AnySkill || taught.at(slot) == skills.at(slot);
        // A slot without a skill keeps its level, and no level goes beyond 10.
        return helps && skills.at(slot) > 0 ? std::min(level + 1, 10) : level;
    };
    card.set_heroskilllevel(raise(0, card.heroskilllevel()));
    card.set_activeskilllevel(raise(1, card.activeskilllevel()));
    card.set_assistskilllevel(raise(2, card.assistskilllevel()));
}

/// In gold, as the training shows it.
static int getCharge(const protocol::UserCard& material) {
    // The four materials have fixed prices; any other card costs ten times its value.
    const std::string& id = material.cardid();
    if (id == "10010" || id == "10020") return 1000;
    if (id == "10030" || id == "10040") return 10000;
    return 10 * getValue(material);
}

static void trainWithMaterial(World& world, const Request& request, Response& reply) {
    protocol::UserCard* card = findCard(world, request.usercard().id());
    if (!card || request.usedusercard().empty()) {
        reply.set_status(protocol::STATUS_2);
        reply.set_errorcode(400);
        return;
    }
    // Works on a copy, so that the refusal further down leaves the card in the world untouched.
    protocol::UserCard trained = *card;
    std::string material;
    int charge = 0;
    // Ids the player doesn't own are skipped. Charges and skills add up over all materials, but
    // the variable material keeps only the last one found, and that one decides whether the card
    // may rise.
    for (const protocol::UserCard& used : request.usedusercard())
        if (const protocol::UserCard* owned = findCard(world, used.id())) {
            material = owned->cardid();
            charge += getCharge(*owned);
            raiseSkills(trained, *owned);
        }
    const bool isStarMaterial = material == "10030" || material == "10040";
    // Besides the star materials, a card with the same first four digits will do: 15110 serves for
    // 15112, 15120 does not. Whether the card is grown is asked of its state before the training.
    if (isGrown(*card) && (isStarMaterial || material.substr(0, 4) == card->cardid().substr(0, 4))) {
        const std::vector<std::string> next = findNextCard(*card);
        // Only a star material is refused here. A card of the same kind still raises the skills,
        // even if there is no next card.
        if (next.empty() && isStarMaterial) return refuse(reply, HighestRank);
        if (!next.empty()) setCard(trained, next[0], 1);
    }
    *reply.mutable_usercard() = *card = trained;
    // Erasing moves the cards, so the card pointer must not be used from here on. The trained card
    // was stored just before.
    std::erase_if(world.cards, [&](const protocol::UserCard& owned) {
        return std::ranges::any_of(request.usedusercard(), [&](const auto& used) { return used.id() == owned.id(); });
    });
    world.player.set_gamegold(world.player.gamegold() - charge);
    reply.mutable_userdata()->set_gold(world.player.gamegold());
}

static void buyLevels(World& world, const Request& request, Response& reply) {
    protocol::UserCard* card = findCard(world, request.usercard().id());
    if (!card) return;
    // The fourth character of the id is the grade. Card 15112 with star 2 costs 200 * (2 + 1) =
    // 600 for each level.
    const int grade = card->cardid()[3] - '0', price = 200 * (card->star() + grade);
    const int room = std::max(0, getHighestLevel(*card) - card->level());
    // The request's gold is the card experience on offer. At 600 a level, 5000 buys 8 levels, but
    // only 5 if no more are left to the highest.
    const int levels = std::min(request.usercard().gold() / price, room);
    setCard(*card, card->cardid(), card->level() + levels);
    *reply.mutable_usercard() = *card;
    // Only the levels gained are paid for, so the 5 levels take 3000 and the rest of the offer
    // stays with the player.
    world.player.set_cardexp(world.player.cardexp() - levels * price);
    reply.mutable_userdata()->set_cardexp(world.player.cardexp());
}

/// Every level asks for 40 more than the one before.
static void feedElf(World& world, const Request& request, Response& reply) {
    const protocol::UserWarehouse& meal = request.userwarehouse();
    // The stack must hold the whole meal; it is never eaten in part.
    const auto item = std::ranges::find_if(world.items, [&](const auto& owned) {
        return owned.userequipmentid() == meal.userequipmentid() && owned.num() >= meal.num();
    });
    const std::vector<int> exp =
        lookUpNumbers("SELECT exp FROM gs_warehouse WHERE equipment_id = ?", std::to_string(meal.equipmentid()));
    if (item == world.items.end() || exp.empty()) {
        reply.set_status(protocol::STATUS_2);
        reply.set_errorcode(400);
        return;
    }
    item->set_num(item->num() - meal.num());
    protocol::UserElves& elf = world.elf;
    elf.set_currentexp(elf.currentexp() + exp[0] * meal.num());
    // One meal can give several levels, and what is left over carries on. With 250 points and 100
    // required, the first level leaves 150 of 140, the second 10 of 180. The old requirement has
    // to be taken off before it is raised.
    while (elf.currentexp() >= elf.requiredexp()) {
        elf.set_currentexp(elf.currentexp() - elf.requiredexp());
        elf.set_requiredexp(elf.requiredexp() + 40);
        elf.set_level(elf.level() + 1);
        elf.set_hp(elf.hp() + 30);
        elf.set_atk(elf.atk() + 5);
        elf.set_sp(elf.sp() + 2);
        *reply.add_useduserelves() = elf;
    }
    // The reply holds the elf once for every level gained, in order, or just once if there was
    // none.
    if (reply.useduserelves().empty()) *reply.add_useduserelves() = elf;
    *reply.mutable_useduserelves(reply.useduserelves_size() - 1) = elf;
}

static const Command commands[] = {
    {4, 401, trainWithMaterial},
    {4, 418, buyLevels},
    {25, 2400, feedElf},
};
