#pragma once

#include <string>
#include <vector>

#include "cards/CardSelect.h"

/// A screen with nothing on it but the card picker, as each of the game's own screens puts it up. It takes the place of
/// the running one, without a fade, and remembers what is chosen.
class PickerScreen : public BaseLayer, public CardSelectOwner {
public:
    static PickerScreen* open(int type);

    CardSelect* picker = nullptr;
    std::vector<std::string> clicks;  ///< cards for a place
    std::vector<std::string> sales;   ///< cards of all sales, one after the other
    std::vector<std::string> places;  ///< cards that stand on the screen
    bool pickerHidden = true;

    void onEntered() override;
    void cardClick(const std::string& ucardId) override { clicks.push_back(ucardId); }
    void cardClick(const std::vector<std::string>& ucardIds) override;
    std::vector<std::string> getPlacedCards() const override { return places; }
    void moveCardSelect(bool hide) override;

private:
    explicit PickerScreen(int type) : type(type) {}

    int type;
};
