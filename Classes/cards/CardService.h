#pragma once

#include <string>

#include "frame/ServiceBase.h"

/// The player's collection of cards.
class CardService : public NetworkService<CardService> {
public:
    /// All cards of the user take the place of those that the game knows (UserCardInfo).
    bool getUserCards(const std::string& userId);
};
