/*
 * Finds a card's name by its id and keeps it in a member for the caller.
 */
#include "data/EventBase.h"

#include "data/SqliteHelper.h"
#include "frame/helpers/TextHelpers.h"

void EventBase::getCardName(std::string cardId) {
    FieldMapList& rows = SqliteHelper::select("SELECT name FROM gs_card WHERE card_id = " + sqlQuote(cardId));
    if (!rows.empty()) cardName = rows.front()["name"];
}
