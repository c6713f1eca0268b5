#include "cards/CardBooking.h"

#include "cards/CardSelect.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "engine/stage/Director.h"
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

void bookLostCards(const std::vector<std::string>& ucardIds) {
    CardBase::getInstance()->DeleteCardByUCardIds(ucardIds);
    Director::get().postToUiThread([lost = ucardIds]() mutable {
        std::erase_if(lost, [](const std::string& ucardId) { return !findItem(ucardId).isEmpty(); });
        CardSelect::removeCards(lost, true);
    });
}
