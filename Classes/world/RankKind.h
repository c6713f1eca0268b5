#pragma once

#include "engine/base/Method.h"

class CustomMenu;
class Node;

/// The four rankings of a zone: players and guilds by exploits, players by demons killed and by calls answered.
enum class RankKind { Person = 1, Guild, Kill, Assist };

/// What tells one of them from the others.
struct RankFacts {
    const char* tab;       ///< picture, without its ending
    const char* valueKey;  ///< what a row is ranked by
    const char* icon;      ///< of that value
    const char* rulesTitle;
    // How its reward rules are asked for.
    int rewardType;
    int ruleType;
};
const RankFacts& getFacts(RankKind kind);

/// A tab for each, one below the other at this x, with the kind as its tag.
void addRankTabs(CustomMenu* menu, float x, Object* target, Method<Node*> selector);
