#pragma once

#include <string>

#include "protocol/Protocol.h"
#include "protocol/message.pb.h"

struct World;

/// A new one for the player, untrained.
protocol::UserCard& addCard(World& world, const std::string& cardId);
/// What a sale and a training reckon with, as the game does.
int getValue(const protocol::UserCard& card);
/// Makes it another card, or another level of the same, with the values that belong to it.
void setCard(protocol::UserCard& card, const std::string& cardId, int level);
