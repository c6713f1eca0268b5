#pragma once

#include "frame/BaseLayer.h"

/// The bar that shows what the player has.
class ResourceLayer : public BaseLayer {
public:
    void changeGold() {}
    void changeMoney() {}
    void changeMove() {}
    void changeExploit() {}
};
