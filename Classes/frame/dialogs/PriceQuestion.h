#pragma once

#include <string>

#include "engine/base/Method.h"
#include "frame/session/Currency.h"

class Node;
enum class Consumption;

// The question before the player pays, in the middle of the running scene at that z. `agreed` hears only of a yes.

void askToPay(const std::string& question, int price, Currency currency, Callback<Node*> agreed, int z = 1);
/// For an extra whose price rises with each purchase. Beyond the last step the player is told that there is no more to
/// buy.
void askToBuy(Consumption kind, Callback<Node*> agreed, int z = 1);
