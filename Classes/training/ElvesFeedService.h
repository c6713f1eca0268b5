#pragma once

#include <map>
#include <string>

#include "frame/network/ServiceBase.h"

/// Feeds the player's elf with fruit. There are three kinds, the items 501 to 503; here they go by their index, 0 to 2.
class ElvesFeedService : public NetworkService<ElvesFeedService> {
public:
    struct Fruit {
        std::string userEquipmentId;
        int count = 0;
    };
    static constexpr int FruitKinds = 3;
    static constexpr int FirstFruit = 501;
    /// The last one at which an elf still eats.
    static constexpr int HighestLevel = 99;

    // What the last meal did.
    static FieldMapList levels;  ///< the elf after each level it has gained, its present state last
    static int extraExp;

    /// Books the fruit that is eaten and what the elf has grown to.
    bool feed(const std::string& userElvesId, int fruit, int num);

    // What the player has.
    static Fruit getFruit(int fruit);
    static bool hasNotMaxLevelElves();
    /// A bit for each kind of fruit.
    static int hasElevesFruit();
    /// The player's elf with its values, and what the catalogue says about it.
    static const FieldMap& getElf();
    static const FieldMap& getCurrentElves();
};
