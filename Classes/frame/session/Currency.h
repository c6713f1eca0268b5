#pragma once

/// What things cost: money is bought, gold is won.
enum class Currency { Money = 0, Gold = 1 };

/// What the player has of it now.
int getOwned(Currency currency);
