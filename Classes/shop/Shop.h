#pragma once

#include "frame/BasicPopLayer.h"

class MainLayer;

/// Sells goods for gold and money.
class Shop : public BasicPopLayer {
public:
    /// From the town, or from nowhere.
    explicit Shop(MainLayer*) {}
};
