#include <algorithm>
#include <tuple>

#include "battle/FrontCard.h"
#include "cards/GroupService.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "login/LoginService.h"
#include "login/PlayerInfo.h"
#include "story/HeroStory.h"
#include "tutorial/GuideLayer.h"

namespace {

/// The kinds of card that a place is given to, by the beginning of their ids, the first that the player has.
struct Place {
    const char* kind;
    const char* otherwise;
};
constexpr Place places[] = {{"151", ""}, {"107", "104"}, {"107", "104"}, {"107", "104"},
                            {"", ""},    {"191", "151"}, {"", ""}};

}  // namespace

/// That has no place yet.
FrontCard* HeroStory::getBestCard(const std::string& prefix) const {
    const auto worth = [](const FrontCard* card) { return std::tuple(card->colorLevel, card->star, card->level); };
    FrontCard* best = nullptr;
    for (const auto& [ucardId, card] : baseInfo.userCards) {
        if (!card || prefix.empty() || !card->cardId.starts_with(prefix)) continue;
        if (std::ranges::find(bestGroupCards, ucardId) != bestGroupCards.end()) continue;
        if (!best || worth(card) > worth(best)) best = card;
    }
    return best;
}

void HeroStory::useBestGroup() {
    const auto& groups = baseInfo.groupCards;
    const auto free = std::ranges::find_if(groups, [](const auto& cards) { return cards.empty() || cards[0].empty(); });
    const FieldMap& group = getCardGroup(free == groups.end() ? 0 : int(free - groups.begin()));
    if (group.empty()) return;

    bestGroupCards.clear();
    for (const Place& place : places) {
        const FrontCard* card = getBestCard(place.kind);
        if (!card) card = getBestCard(place.otherwise);
        if (!card && bestGroupCards.empty()) return ErrorManage::showMsg("no hero card!!!");
        bestGroupCards.push_back(card ? card->ucardId : "");
    }
    GroupService* service = GroupService::getInstance();
    if (service->SetCardGroups(bestGroupCards, group.text("group_id"), group.text("equipment_id"), "", 1))
        startCheckState(&HeroStory::useBestGroupOk, nullptr, service, true);
}

void HeroStory::useBestGroupOk(void*) {
    if (GroupService::errorCode > 0) return ErrorManage::showErrorMsg(GroupService::errorCode);
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->updateHead();
    panel->setGroup();
    LoginService::getInstance()->setStep(GuideLayer::GroupAdvice, GuideLayer::Done);
    auto* box = new CustomMessageBox(getPlistText("plist/storyscene.plist", "NeedLevelUp"));
    box->setPosition(568, 320);
    FactorManage::getScene()->addChild(box, 301);
}
