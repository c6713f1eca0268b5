/*
 * Books cards in two steps: the card store is changed at once, and a task posted to the UI thread
 * then brings the sprites in line. Such a task carries only ids and looks the cards up again when
 * it runs, so it shows their newest state and skips those that are gone. Training and full lists
 * combine the same two steps.
 */
#include "cards/CardBooking.h"

#include "cards/CardSelect.h"
#include "cards/CardService.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "engine/stage/Director.h"
#include "frame/network/ServiceBase.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

// The sprites follow the list as it is by then: another player may have come in between.

static UserCardItem findItem(const std::string& ucardId) {
    return UserCardInfo::getInstance()->findItem(ucardId);
}

void bookNewCard(const std::string& cardId, const std::string& ucardId) {
    if (ucardId.empty() || !findItem(ucardId).isEmpty()) return;
    CardBase::getInstance()->InsertUserCard(baseInfo.gameUserInfo.text("user_id"), cardId, ucardId, 0);
    Director::get().postToUiThread([ucardId] {
        if (const UserCardItem card = findItem(ucardId); !card.isEmpty()) CardSelect::addCard(card);
    });
}

void bookNewCards(const Response& reply) {
    for (const auto& card : reply.usedgetucard()) bookNewCard(card.cardid(), card.ucardid());
}

// Takes every known card for lost and strikes off those that the rows name. With a and b known and
// rows for b and c, b is compared, c is added and a is removed.
void bookAllCards(const FieldMapList& rows) {
    std::vector<std::string> lost;
    for (int i = 0; i < UserCardInfo::getInstance()->getSize(); ++i)
        lost.push_back(UserCardInfo::getInstance()->getItem(i).ucard_id);
    for (const FieldMap& row : rows) {
        const std::string& ucardId = row.text("ucard_id");
        std::erase(lost, ucardId);
        // A copy from before the insert, so that a row that changes nothing posts no sprite work.
        const UserCardItem before = findItem(ucardId);
        CardBase::getInstance()->InsertUserCard({row});
        if (before == findItem(ucardId)) continue;
        Director::get().postToUiThread([ucardId] {
            if (const UserCardItem card = findItem(ucardId); !card.isEmpty()) CardSelect::replaceCard(card, {});
        });
    }
    if (!lost.empty()) bookLostCards(lost);
}

void bookLostCards(const std::vector<std::string>& ucardIds) {
    CardBase::getInstance()->DeleteCardByUCardIds(ucardIds);
    Director::get().postToUiThread([lost = ucardIds]() mutable {
        // A card that is back in the list by then keeps its sprite.
        std::erase_if(lost, [](const std::string& ucardId) { return !findItem(ucardId).isEmpty(); });
        CardSelect::removeCards(lost, true);
    });
}

void bookTrainedCard(const std::string& ucardId, const Response& reply, std::vector<std::string> materialIds) {
    const std::string& newId = reply.usercard().id();
    // Since an overdue training the card may have been trained again, sold or used up.
    if (findItem(ucardId).isEmpty() || !ServiceBase::isNews("card " + newId)) return bookLostCards(materialIds);
    CardBase* store = CardBase::getInstance();
    FieldMap row = CardService::assembleUserCard(reply);
    row["user_id"] = baseInfo.gameUserInfo.text("user_id");
    row["star"] = store->getCardById(row.text("card_id")).text("star");

    std::vector<std::string> lost = std::move(materialIds);
    // Training can give the card a new id. The old one then goes with the material, and its sprite
    // is replaced by the new card's.
    if (newId != ucardId) lost.push_back(ucardId);
    store->DeleteCardByUCardIds(lost);
    store->InsertUserCard({row});
    Director::get().postToUiThread([lost, newId]() mutable {
        // Ids that the list has again are struck off, so that replaceCard is not told to take them
        // away.
        std::erase_if(lost, [](const std::string& id) { return !findItem(id).isEmpty(); });
        if (const UserCardItem card = findItem(newId); !card.isEmpty()) CardSelect::replaceCard(card, lost);
    });
}
