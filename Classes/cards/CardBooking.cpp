#include "cards/CardBooking.h"

#include "cards/CardSelect.h"
#include "data/CardBase.h"
#include "data/UserCardInfo.h"
#include "engine/stage/Director.h"
#include "frame/helpers/TextHelpers.h"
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

void bookAllCards(const FieldMapList& rows) {
    std::vector<std::string> lost;
    for (int i = 0; i < UserCardInfo::getInstance()->getSize(); ++i)
        lost.push_back(UserCardInfo::getInstance()->getItem(i).ucard_id);
    for (const FieldMap& row : rows) {
        const std::string& ucardId = row.text("ucard_id");
        std::erase(lost, ucardId);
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
        std::erase_if(lost, [](const std::string& ucardId) { return !findItem(ucardId).isEmpty(); });
        CardSelect::removeCards(lost, true);
    });
}

void bookTrainedCard(const std::string& ucardId, const Response& reply, std::vector<std::string> materialIds) {
    const protocol::UserCard& trained = reply.usercard();
    CardBase* store = CardBase::getInstance();
    const UserCardItem before = findItem(ucardId);
    // Since an overdue training the card may have been trained again, sold or used up.
    if (before.isEmpty() || !ServiceBase::isNews("card " + trained.id())) return bookLostCards(materialIds);
    FieldMap row{{"ucard_id", trained.id()},
                 {"user_id", baseInfo.gameUserInfo.text("user_id")},
                 {"card_id", trained.cardid()},
                 {"star", store->getCardById(trained.cardid()).text("star")}};
    const auto take = [&row](const char* key, bool named, int value, int old) {
        row[key] = intToString(named ? value : old);
    };
    take("level", trained.has_level(), trained.level(), before.level);
    take("exp", trained.has_exp(), trained.exp(), before.exp);
    take("hp", trained.has_hp(), trained.hp(), before.hp);
    take("atk", trained.has_atk(), trained.atk(), before.atk);
    take("sp", trained.has_sp(), trained.sp(), before.sp);
    take("hero_skill_level", trained.has_heroskilllevel(), trained.heroskilllevel(), before.hero_skill_level);
    take("active_skill_level", trained.has_activeskilllevel(), trained.activeskilllevel(), before.active_skill_level);
    take("assist_skill_level", trained.has_assistskilllevel(), trained.assistskilllevel(), before.assist_skill_level);

    std::vector<std::string> lost = std::move(materialIds);
    if (trained.id() != ucardId) lost.push_back(ucardId);
    store->DeleteCardByUCardIds(lost);
    store->InsertUserCard({row});
    Director::get().postToUiThread([lost, newId = trained.id()]() mutable {
        std::erase_if(lost, [](const std::string& id) { return !findItem(id).isEmpty(); });
        if (const UserCardItem card = findItem(newId); !card.isEmpty()) CardSelect::replaceCard(card, lost);
    });
}
