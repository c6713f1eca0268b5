#include <algorithm>
#include <array>
#include <tuple>

#include "battle/FrontCard.h"
#include "cards/GroupBoard.h"
#include "cards/GroupService.h"
#include "data/UserCardItem.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "login/PlayerInfo.h"
#include "story/HeroStory.h"
#include "tutorial/GuideLayer.h"

namespace {

/// Who is wanted in which place, by the beginning of the card's id: one wish after the other, and then whoever is left.
constexpr struct {
    int place;
    const char* kind;
} wishes[] = {{0, "151"}, {1, "107"}, {1, "104"}, {2, "107"}, {2, "104"}, {3, "107"}, {3, "104"}, {5, "191"},
              {5, "151"}, {1, ""},    {2, ""},    {3, ""},    {4, ""},    {5, ""},    {6, ""}};

/// The first group that nobody leads, or the first of all.
int getGroupToFill() {
    const auto& groups = baseInfo.groupCards;
    const auto free = std::ranges::find_if(groups, [](const auto& cards) { return cards.empty() || cards[0].empty(); });
    return free == groups.end() ? 0 : int(free - groups.begin());
}

long long calcPower(const std::vector<std::string>& ucardIds, int group) {
    return GroupBoard::calcGroup(ucardIds, getCardGroup(group).text("equipment_id")).fightingPower;
}

}  // namespace

/// That can fight and has no place yet.
FrontCard* HeroStory::getBestCard(const std::string& prefix) const {
    const auto worth = [](const FrontCard* card) { return std::tuple(card->colorLevel, card->star, card->level); };
    FrontCard* best = nullptr;
    for (const auto& [ucardId, card] : baseInfo.userCards) {
        if (!card || !card->cardId.starts_with(prefix)) continue;
        if (!UserCardItem::isFightCard(stringToInt(card->cardId))) continue;
        if (std::ranges::find(bestGroupCards, ucardId) != bestGroupCards.end()) continue;
        if (!best || worth(card) > worth(best)) best = card;
    }
    return best;
}

/// False when nobody can lead it.
bool HeroStory::findBestGroup() {
    bestGroupCards.assign(GroupBoard::PlaceCount, "");
    for (const auto& [place, kind] : wishes) {
        if (!bestGroupCards[place].empty() || GroupBoard::isLocked(place)) continue;
        if (const FrontCard* card = getBestCard(kind)) bestGroupCards[place] = card->ucardId;
    }
    return !bestGroupCards[0].empty();
}

/// Than the group that the player fights with, and than the one that would have to go for it.
bool HeroStory::hasBetterGroup() {
    if (!findBestGroup()) return false;
    const int toFill = getGroupToFill();
    const long long power = calcPower(bestGroupCards, toFill);
    return std::ranges::all_of(std::array{toFill, getCurrentCardGroupIndex(false)},
                               [=](int group) { return power > calcPower(getGroupCards(group), group); });
}

void HeroStory::useBestGroup() {
    const FieldMap& group = getCardGroup(getGroupToFill());
    if (group.empty()) return;
    if (!findBestGroup()) return ErrorManage::showMsg("no hero card!!!");
    ask(Asker::Player, &HeroStory::useBestGroupOk, &GroupService::SetCardGroups, bestGroupCards, group.text("group_id"),
        group.text("equipment_id"), "", 1);
}

void HeroStory::useBestGroupOk() {
    if (ErrorManage::reportError(GroupService::errorCode)) return;
    PlayerInfo* panel = PlayerInfo::getInstance();
    panel->updateHead();
    panel->setGroup();
    GuideLayer::report(GuideLayer::GroupAdvice, GuideLayer::Done);
    auto* box = new CustomMessageBox(getPlistText("plist/storyscene.plist", "NeedLevelUp"));
    box->setPosition(568, 320);
    FactorManage::getScene()->addChild(box, 301);
}
