#pragma once

#include <string>
#include <vector>

/// The screen that shows the card picker, and hears what the player chooses there.
class CardSelectOwner {
public:
    /// The card for the place that the player fills; "" when they took the choice back.
    virtual void cardClick(const std::string& /*ucardId*/) {}
    /// The cards that the player sells.
    virtual void cardClick(const std::vector<std::string>& /*ucardIds*/) {}
    /// Cards that stand on the screen already, and are not offered again.
    virtual std::vector<std::string> getPlacedCards() const { return {}; }
    /// Cards that the screen has a use for, though no saved group holds them: no training may use them up.
    virtual std::vector<std::string> getReservedCards() const { return getPlacedCards(); }
    /// Slides the picker out of sight, or back.
    virtual void moveCardSelect(bool /*hide*/) {}

protected:
    ~CardSelectOwner() = default;
};
