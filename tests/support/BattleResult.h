#pragma once

#include "battle/Fight.h"
#include "battle/FightEnd.h"

/// Shows over the current scene how a battle ended that nobody has fought: against Skarn, who is left with no health or
/// with a quarter of it.
///
///     FightEnd* end = showBattleResult(Fight::Zone, true, 3, {{"demon_level", "2"}, {"exploit", "40"}});
FightEnd* showBattleResult(int kind, bool won, int stars, const FieldMap& rewards, Node* caller = nullptr);
/// As if the battle's reply had brought it.
void winLevel(int level, int exp, int requiredExp);
