/*
 * Fills in the id, face mode and touch flag before initCard is called on the card.
 */
#include "battle/LargeCard.h"

FrontCard* createLargeCard(const std::string& cardId, int touchPriority) {
    auto* card = new FrontCard(false, true);
    card->cardId = cardId;
    card->faceMode = 0;
    card->touchEnabled = true;
    card->initCard(true, touchPriority, true);
    return card;
}
