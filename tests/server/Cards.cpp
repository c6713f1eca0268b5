// The player's cards and card groups.

#include "server/GameServer.h"

static protocol::UserCard makeCard(int number, const std::string& cardId, int level) {
    protocol::UserCard card;
    card.set_id(std::to_string(5000 + number));
    card.set_userid("1001");
    card.set_cardid(cardId);
    card.set_star(cardId.back() - '0');
    card.set_level(level);
    card.set_atk(80 + 6 * level);
    card.set_hp(600 + 40 * level);
    card.set_sp(36 + level);
    card.set_heroskilllevel(1 + level / 10);
    card.set_activeskilllevel(1 + level / 10);
    card.set_assistskilllevel(1 + level / 10);
    return card;
}

/// The first seven are those of a new player; they can make a group as they stand.
std::vector<protocol::UserCard> World::makeCards() {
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
        groups[i].set_fightingpower(i == 0 ? 2100 : 4300);
        for (size_t place = 0; place < 7 && 7 * i + place < cards.size(); ++place) {
            protocol::UserCard& card = *groups[i].add_usedusercard();
            card.set_id(cards[7 * i + place].id());
            card.set_position(int(place));
        }
    }
    return groups;
}

static const Command commands[] = {
    {4, 410,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::UserCard& card : world.cards) *reply.add_usedusercard() = card;
     }},
    {10, 1011,
     [](World& world, const Request&, Response& reply) {
         for (const protocol::UserCardGroup& group : world.groups) *reply.add_usedusercardgroup() = group;
     }},
};
