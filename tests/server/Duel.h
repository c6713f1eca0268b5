#pragma once

#include <string>
#include <vector>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

/// A battle, fought by rules far simpler than the real ones, but with everything in it that the game can show.
///
/// Its record follows from nothing but what stands here. So one that is on is simply fought again with what the player
/// has done meanwhile, and the part that he has seen comes out the same.
struct Duel {
    protocol::Hero own;
    protocol::Hero enemy;
    unsigned chance = 1;

    /// A turn of the record; rounds and turns count from 1.
    struct Moment {
        int round = 0;
        int turn = 0;
        auto operator<=>(const Moment&) const = default;
    };
    /// Big skills of the player's cards at these places, right after a turn.
    struct Order {
        Moment moment;
        std::vector<int> places;
    };
    std::vector<Order> orders{};
    /// From here on big skills are fired for both sides.
    Moment automaticFrom{1000, 0};

    protocol::Battle fight() const;
};

/// A side of up to seven cards by place, the leader first; "" leaves a place empty. Their values are the catalogue's.
protocol::Hero makeSide(const std::string& name, const std::vector<std::string>& cardIds, int level);
void addCard(protocol::Hero& side, const protocol::Hero_Card& card);
