#pragma once

#include "frame/UnbuiltPopup.h"

class MainLayer;

/// Sells goods for gold and money.
class Shop : public UnbuiltPopup {
public:
    /// From the town, or from nowhere.
    explicit Shop(MainLayer*) : UnbuiltPopup("Shop", -135) {}
};
