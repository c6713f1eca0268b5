#pragma once

#include <functional>
#include <string>
#include <vector>

#include "server/GameServer.h"

// What all kinds of battle share.

/// The cards of demons of the strengths 1 to 5, by place.
const std::vector<std::string>& getHordeCards(int strength);
/// The player's side.
protocol::Hero leadOut(World& world, const std::string& groupId);
/// As the player's sheet has it.
int getPower(const protocol::Hero& side);
/// Begins a battle, or goes on with the one that the request is about. True when it has come to its end with this.
bool fight(World& world, const Request& request, Response& reply, const std::function<Duel()>& begin);

void giveGold(World& world, int amount, Response& reply);
void giveExperience(World& world, int amount, Response& reply);
