#pragma once

#include <string>
#include <vector>

#include "frame/screens/BaseLayer.h"

/// Sells cards of the player for a screen, and tells the player what they brought.
class CardSale : public BaseLayer {
public:
    /// Nothing happens while another sale is on its way.
    static void start(BaseLayer* screen, const std::vector<std::string>& ucardIds);

private:
    CardSale() = default;
    void finish();
};
