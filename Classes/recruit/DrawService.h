#pragma once

#include <string>

#include "frame/network/ServiceBase.h"

/// Recruits cards: for money, for vouchers, or one card of the player's choice.
///
/// When the screen hears of new cards they are booked, with what they have cost. A reply without cards brings none.
class DrawService : public NetworkService<DrawService> {
public:
    /// What a card of the player's choice is paid with.
    enum Payment { SpecialVouchers, QueenChips, PowerChips };

    /// The new cards: "card_id", "ucard_id". Or what there is to choose from, after the two requests for lists.
    inline static FieldMapList vresult;
    /// After an exchange on the world map: the offer as it stands now, empty when the reply does not tell.
    inline static FieldMap iresult;

    bool MoneyDraw(int count);
    /// `voucher` is the resource it is paid with, such as "recruit_card_king". Knight and king vouchers bring one card,
    /// a better one for a larger count.
    bool CardDraw(const std::string& userId, const std::string& voucher, int count);

    /// The cards of an event: "cardId", "cardNum" (their price in special vouchers).
    bool getSpecialEvent();
    bool SpecialDraw(int payment, const std::string& userId, const std::string& cardId, int price);

    /// The offers on the world map: "id", "type", "card_id", "normal_num" (the price in normal vouchers), "itimes". The
    /// earlier ones stay when it fails.
    bool WorldExchangeCardInterface();
    bool WorldExchangeCard(int exchangeId);

    /// Seconds until a knight is free again; 0 or less once that is so.
    static int getKnightWait();

private:
    /// The cards of a good reply, as rows of `vresult`.
    using FindCards = std::function<FieldMapList(const Response& reply)>;
    bool draw(const Request& request, const FindCards& findCards);
};
