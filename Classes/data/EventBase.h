#pragma once

#include <string>

/// Looks up the name of a card. No screen uses it so far.
class EventBase {
public:
    /// Leaves the name as it was when there is no such card.
    void getCardName(std::string cardId);

    std::string cardName;
};
