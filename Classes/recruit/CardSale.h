#pragma once

#include <string>
#include <vector>

#include "frame/screens/BaseLayer.h"

/// Sells cards of the player for a screen, and tells the player what they brought.
class CardSale : public BaseLayer {
public:
    /// `sold` is called on the screen when the cards are gone. Nothing happens while another sale is on its way.
    static void start(BaseLayer* screen, const std::vector<std::string>& ucardIds, Method<Node*> sold);

private:
    explicit CardSale(Callback<Node*> sold) : sold(sold) {}
    void finish();

    Callback<Node*> sold;
};
