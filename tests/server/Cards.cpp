// The player's cards and card groups.

#include "server/Cards.h"

#include <algorithm>

#include "server/Battles.h"
#include "server/Catalogue.h"

// Leaves the skill levels alone; makeCard sets them for new cards. The id must not be empty, since
// its last digit is read as the star.
void setCard(protocol::UserCard& card, const std::string& cardId, int level) {
    card.set_cardid(cardId);
    card.set_star(cardId.back() - '0');
    card.set_level(level);
    const std::vector<int> values =
        lookUpNumbers("SELECT atk, atk_up, hp, hp_up, sp, sp_up FROM gs_card WHERE card_id = ?", cardId);
    // A card that the catalogue does not know gets its id, star and level, but keeps the values it
    // had.
    if (values.empty()) return;
    // The gain is per ten levels, and the product is divided last so that single levels count:
    // base 100 with gain 25 at level 7 is 100 + 175 / 10 = 117.
    card.set_atk(values[0] + values[1] * level / 10);
    card.set_hp(values[2] + values[3] * level / 10);
    card.set_sp(values[4] + values[5] * level / 10);
}

// The fourth digit of the id is the grade. For "15132" at level 24 the grade is 3 and the star 2:
// 10 * (5 * (3 + 6) + 90 + 24) - 140 = 1450.
int getValue(const protocol::UserCard& card) {
    const int grade = card.cardid()[3] - '0', star = card.star();
    return 10 * (5 * (grade + star * (star + 1)) + 10 * grade * grade + card.level()) - 140;
}

// The number makes the id, so it must differ for each card. Skill levels start at 1 and rise with
// every ten levels: a card of level 24 has them at 3.
static protocol::UserCard makeCard(int number, const std::string& cardId, int level) {
    protocol::UserCard card;
    card.set_id(std::to_string(5000 + number));
    card.set_userid("1001");
    setCard(card, cardId, level);
    card.set_heroskilllevel(1 + level / 10);
    card.set_activeskilllevel(1 + level / 10);
    card.set_assistskilllevel(1 + level / 10);
    return card;
}

// Numbers go up from 1000, which keeps these ids clear of the cards from makeCards. The counter
// does not go back when cards are sold, so no id returns. The result refers into world.cards and
// should be used before that list changes again.
protocol::UserCard& addCard(World& world, const std::string& cardId) {
    constexpr int AfterVelmas = 1000;
    protocol::UserCard& card = world.cards.emplace_back(makeCard(AfterVelmas + world.addedCards++, cardId, 0));
    card.set_userid(world.player.userid());
    return card;
}

/// The first seven can make a group as they stand.
std::vector<protocol::UserCard> World::makeCards() {
    // The position in this list gives a card its id, from 5000 on, and its group, so a card put in
    // between shifts all that follow.
    struct {
        const char* cardId;
        int level;
    } const owned[] = {
        {"15110", 8},  {"10210", 6},  {"10410", 6},  {"10110", 5},  {"19110", 5},  {"19210", 4},  {"19410", 4},
        {"15132", 24}, {"15621", 16}, {"10722", 18}, {"10520", 11}, {"10621", 12}, {"19221", 12}, {"19320", 9},
        {"16121", 10}, {"12110", 3},  {"12220", 7},  {"12610", 2},  {"15110", 1},  {"15110", 1},  {"10210", 1},
        {"10910", 1},  {"19810", 1},  {"10010", 1},  {"10010", 1},  {"10030", 1},  {"10030", 1},  {"10040", 1},
    };
    std::vector<protocol::UserCard> cards;
    for (const auto& card : owned) cards.push_back(makeCard(int(cards.size()), card.cardId, card.level));
    return cards;
}

/// Each group takes the next seven cards.
std::vector<protocol::UserCardGroup> World::makeGroups(const std::vector<protocol::UserCard>& cards) {
    std::vector<protocol::UserCardGroup> groups(2);
    for (size_t i = 0; i < groups.size(); ++i) {
        groups[i].set_groupid(std::to_string(i + 1));
        groups[i].set_userid("1001");
        groups[i].set_name(i == 0 ? "First group" : "Second group");
        groups[i].set_num(int(i));
        // Group 2, place 2 takes the card at index 7 + 2 = 9. The second condition leaves places
        // open when the cards run out.
        for (size_t place = 0; place < 7 && 7 * i + place < cards.size(); ++place) {
            protocol::UserCard& card = *groups[i].add_usedusercard();
            // Only the id is stored. leadOut looks the card up for each battle, so training shows
            // without a change to the group.
            card.set_id(cards[7 * i + place].id());
            card.set_position(int(place));
        }
    }
    return groups;
}

// Goes through the player's cards and not through the request, so an id sent twice is paid once
// and an unknown one brings nothing. The groups are left as they are.
static void sellCards(World& world, const Request& request, Response& reply) {
    const auto isSold = [&](const protocol::UserCard& card) {
        return std::ranges::any_of(request.usedusercard(), [&](const auto& sold) { return sold.id() == card.id(); });
    };
    // Has to be added up before the cards are erased. A card with a value of 1450 brings 4350.
    int worth = 0;
    for (const protocol::UserCard& card : world.cards)
        if (isSold(card)) worth += 3 * getValue(card);
    std::erase_if(world.cards, isSold);
    world.player.set_cardexp(world.player.cardexp() + worth);
    reply.mutable_gameuser()->set_gamegold(worth);  // card experience, in spite of the field's name
    reply.mutable_gameuser()->set_cardexp(world.player.cardexp());
}

/// The game may still show a card that is gone, when the reply to its sale was lost.
static void saveGroup(World& world, const Request& request, Response& reply) {
    constexpr int CardGone = 1006;
    constexpr int FightsNow = 1;
    // All cards are checked before anything is changed, so a refusal leaves the old group whole.
    for (const protocol::UserGroupCard& place : request.usedusergroupcard())
        if (!std::ranges::count(world.cards, place.ucardid(), &protocol::UserCard::id)) return refuse(reply, CardGone);
    for (protocol::UserCardGroup& group : world.groups) {
        // An id that fits no group changes nothing and is not refused.
        if (group.groupid() != request.usercardgroup().groupid()) continue;
        group.set_equipmentid(request.usercardgroup().equipmentid());
        if (request.usercardgroup().num() == FightsNow) world.player.set_usergroupid(group.groupid());
        // The request holds the whole group, so cards it does not name drop out.
        group.clear_usedusercard();
        for (const protocol::UserGroupCard& place : request.usedusergroupcard()) {
            protocol::UserCard& card = *group.add_usedusercard();
            card.set_id(place.ucardid());
            card.set_position(place.position());
        }
    }
}

static const Command commands[] = {
    {4, 410,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::UserCard& card : world.cards) *reply.add_usedusercard() = card;
     }},
    {10, 1011,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::UserCardGroup& group : world.groups) {
             // The power is put into the copy for the reply; the stored group does not hold it. An
             // empty group gets the figure of the first, because leadOut falls back on that one.
             protocol::UserCardGroup& told = *reply.add_usedusercardgroup();
             told = group;
             told.set_fightingpower(getPower(leadOut(world, group.groupid())));
         }
     }},
    // The handbook: what the player has now, and what went through her hands.
    {4, 417,
     [](World& world, const Request&, Response& reply) {
         std::string ids = "10720,15110,16220,19610";
         // The last digit, the star, is replaced by 0: "15132" is listed as "15130". Cards that
         // differ only in it give the same entry more than once.
         for (const protocol::UserCard& card : world.cards) ids += "," + card.cardid().substr(0, 4) + "0";
         reply.set_usertotemsid(ids);
     }},
    {4, 1013, sellCards},
    {10, 1005, saveGroup},
    {9, 921,
     [](World& world, const Request& request, Response&) {
         const protocol::GameUser& player = request.gameuser();
         // Each group id is taken over only if it was sent, so setting one does not clear the
         // other.
         if (player.has_usergroupid()) world.player.set_usergroupid(player.usergroupid());
         if (player.has_arenagroupid()) world.player.set_arenagroupid(player.arenagroupid());
     }},
};
