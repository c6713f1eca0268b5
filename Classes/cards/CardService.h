#pragma once

#include <string>
#include <vector>

#include "frame/network/ServiceBase.h"

/// The player's collection of cards.
class CardService : public NetworkService<CardService> {
public:
    /// "id" from `sellCardId`, "game_gold" from `sellCards`; empty when they fail.
    static FieldMap result;

    /// All cards of the user take the place of those that the game knows (UserCardInfo).
    bool getUserCards(const std::string& userId);
    /// The ids of all cards that the player has ever had, separated by commas, for the handbook.
    bool sellCardId();
    /// The player's card experience, and that the cards have gone, are booked (see cards/CardBooking.h).
    bool sellCards(const std::string& userId, const std::vector<std::string>& ucardIds);

    // Rows for the card store: the card that a reply tells of, and all that it lists.
    static FieldMap assembleUserCard(const Response& reply);
    static FieldMapList assembleUserCards(const Response& reply);
};
