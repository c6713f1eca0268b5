// Which cards the picker lists, in which order, and where they stand.

#include <algorithm>

#include "cards/CardSelect.h"
#include "data/UserCardInfo.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/BarScrollView.h"

namespace {

constexpr int Columns = 3;
constexpr float CellWidth = 192;
constexpr float CellHeight = 114;
constexpr float FirstX = 52;
/// Cards are shown a little beyond the window, so that they are there when they come in.
constexpr float LowestSeen = -100;
constexpr float HighestSeen = 540;
/// Names and faces are drawn for so many new cards in one frame; the others follow in the next ones.
constexpr int MostNewCards = 6;

constexpr int PlaceTag = 1801;
constexpr int PlaceCount = 7;

/// The tab that lists cards for this place of a card group.
int getTab(int place) {
    return isLeaderPlace(place)  ? CardSelect::HeroTab
           : isFrontPlace(place) ? CardSelect::FrontTab
                                 : CardSelect::BackTab;
}

/// The first place of the tab's kind.
int getPlace(int tab) {
    switch (tab) {
        case CardSelect::HeroTab:
            return 0;
        case CardSelect::FrontTab:
            return 1;
        case CardSelect::BackTab:
            return 4;
        default:
            return -1;
    }
}

void addPlaceBadge(FrontCard* card, int place) {
    card->removeChildByTag(PlaceTag);
    Sprite* badge = Sprite::create(getPlacePicture(place));
    badge->setPosition(80, 80);
    badge->setScale(0.8f);
    card->addChild(badge, 100, PlaceTag);
}

bool isStackable(const FrontCard* card, const FrontCard* onto) {
    return card->level == 0 && card->isEqual(onto) && !onto->getChildByTag(PlaceTag);
}

const std::vector<std::string>& getCurrentGroup() {
    return getGroupCards(getCurrentCardGroupIndex(false));
}

}  // namespace

std::vector<std::string> CardSelect::getKillCards() {
    std::vector<std::string> ids;
    for (const auto& group : baseInfo.groupCards)
        std::ranges::copy_if(group, std::back_inserter(ids), [](const std::string& id) { return !id.empty(); });
    return ids;
}

void CardSelect::setGroupList(std::vector<FrontCard*>& list, const std::vector<std::string>& ucardIds) {
    auto place = list.begin();
    for (const std::string& ucardId : ucardIds) {
        const auto card = std::find_if(place, list.end(), [&](FrontCard* card) { return card->ucardId == ucardId; });
        if (card != list.end()) std::rotate(place++, card, card + 1);
    }
}

void CardSelect::changeUsedCard(int tab) {
    if (!listBuilt) return;
    currentTab = tab;
    forgetPreview();
    currentCard = nullptr;
    for (auto& [ucardId, card] : cardMap) resetCard(card);
    preparedCards.clear();
    goldTotal = expTotal = selectNum = successRate = 0;
    if (type == Sale || type == Training) keepCardId.clear();

    const std::vector<std::string> group = type == Training ? markGroup() : std::vector<std::string>();
    const std::vector<std::string> ids = UserCardInfo::getInstance()->getUserCardIds(
        baseInfo.gameUserInfo.text("user_id"), getExcludedIds(), type == Sale);
    const std::vector<FrontCard*> list = arrange(ids, group);
    placeCards(list);
    showCounts(int(ids.size()));

    const bool keeps = !keepCardId.empty() && !list.empty() && list.front()->ucardId == keepCardId;
    if (!keeps && (type != Training || list.empty())) return;
    prepare(list.front());
    list.front()->selectMe(true, true, type == Training);
}

/// It keeps its place, but not what the player has chosen.
void CardSelect::rebuildInPlace() {
    const float scrolled = panel.scrollView->getScrolled();
    changeUsedCard(currentTab);
    panel.scrollView->setScrolled(scrolled);
}

/// It keeps its place and what the player has chosen, with this card beside it.
void CardSelect::renewList(const std::string& shownId) {
    if (!listBuilt) return;
    const bool takesSeveral = type == Sale || type == Material;
    std::vector<std::string> chosen = takesSeveral ? getChosenIds() : std::vector{shownId};
    // Last, since the one that is chosen last is marked as being on show.
    std::ranges::partition(chosen, [&](const std::string& ucardId) { return ucardId != shownId; });
    const bool wholeGrades[] = {panel.grades[0].check->isVisible(), panel.grades[1].check->isVisible()};
    if (type == Place) keepCardId = shownId;
    rebuildInPlace();
    for (const std::string& ucardId : chosen) {
        const auto listed = cardMap.find(ucardId);
        if (listed == cardMap.end() || listed->second->selected) continue;
        // A single one may lie beneath its equals.
        if (takesSeveral && listed->second->getPosition() == Nowhere) continue;
        listed->second->selectMe(ucardId == shownId, false, false);
    }
    for (int i = 0; i < 2; ++i) panel.grades[i].check->setVisible(wholeGrades[i]);
    showSelectNum();
}

std::vector<std::string> CardSelect::getChosenIds() const {
    std::vector<std::string> ids;
    for (const FrontCard* card : shownCards)
        if (card->selected) ids.push_back(card->ucardId);
    return ids;
}

void CardSelect::resetCard(FrontCard* card) {
    if (card->selected) card->selectMe(false, false, false);
    card->setPosition(Nowhere);
    card->setVisible(false);
    card->removeChildByTag(PlaceTag);
    removeTaggedChildren(card);
    card->touchClip = clipRect;
    card->selectType = type;
    card->detailValue = getPlace(currentTab);
    card->count = 1;
}

/// Marks the cards of the current card group with their places and with what can be raised. Gives back those that the
/// tab is for.
std::vector<std::string> CardSelect::markGroup() {
    setGroupCard();
    std::vector<std::string> ids = groupMarks;
    for (int place = 0; place < int(ids.size()); ++place) {
        const auto listed = cardMap.find(ids[place]);
        if (listed == cardMap.end()) continue;
        if (currentTab == AllTab) listed->second->detailValue = place;
        showUpgradeDirector(ids[place], true);
        if (currentTab != AllTab && currentTab != getTab(place)) ids[place].clear();
    }
    return ids;
}

void CardSelect::setGroupCard() {
    groupMarks = getCurrentGroup();
    groupMarks.resize(std::min(groupMarks.size(), size_t(PlaceCount)));
    for (const std::string& ucardId : groupMarks) changeCurrectCard(ucardId);
}

void CardSelect::changeCurrectCard(const std::string& ucardId) {
    const auto listed = cardMap.find(ucardId);
    const auto mark = std::ranges::find(groupMarks, ucardId);
    if (type != Training || listed == cardMap.end() || mark == groupMarks.end()) return;
    buildFace(listed->second);
    addPlaceBadge(listed->second, int(mark - groupMarks.begin()));
}

std::vector<std::string> CardSelect::getExcludedIds() const {
    std::vector<std::string> ids;
    if (type == Place && ownerLayer) ids = ownerLayer->getPlacedCards();
    if (type == Place) std::erase(ids, keepCardId);
    if (type == Sale) ids = getKillCards();

    UserCardInfo* cards = UserCardInfo::getInstance();
    std::vector<std::string> unfit;
    if (currentTab == HeroTab) unfit = cards->noHeroSkillCards();
    if (currentTab == FrontTab) unfit = cards->noActiveSkillCards();
    if (currentTab == BackTab) unfit = cards->noAssistSkillCards();
    if (currentTab == AllTab && type != Sale) unfit = cards->noFightCards();
    ids.insert(ids.end(), unfit.begin(), unfit.end());
    std::ranges::sort(ids);
    return ids;
}

std::vector<FrontCard*> CardSelect::arrange(const std::vector<std::string>& ucardIds,
                                            const std::vector<std::string>& group) {
    const auto find = [this](const std::vector<std::string>& ids) {
        std::vector<FrontCard*> cards;
        for (const std::string& id : ids)
            if (const auto listed = cardMap.find(id); listed != cardMap.end()) cards.push_back(listed->second);
        return cards;
    };
    std::vector<FrontCard*> list = find(ucardIds);
    if (!keepCardId.empty() && std::ranges::count(list, keepCardId, &FrontCard::ucardId)) {
        setGroupList(list, {keepCardId});
        return list;
    }
    // All cards at once are for sale only; elsewhere that tab stands for the current card group.
    if (type != Sale && currentTab == AllTab) return find(group);
    setGroupList(list, group);
    return list;
}

void CardSelect::placeCards(const std::vector<FrontCard*>& list) {
    shownCards.clear();
    for (FrontCard* card : list) {
        if (type != Sale && !shownCards.empty() && isStackable(card, shownCards.back()))
            ++shownCards.back()->count;
        else
            shownCards.push_back(card);
    }
    const int rows = (int(shownCards.size()) + Columns - 1) / Columns;
    for (int i = 0; i < int(shownCards.size()); ++i)
        shownCards[i]->setPosition(FirstX + CellWidth * float(i % Columns),
                                   CellHeight * (float(rows - 1 - i / Columns) + 0.5f));
    listHeight = CellHeight * (float(rows) - 0.5f);
    panel.scrollView->setContentSize({Columns * CellWidth, CellHeight * float(rows)});
    panel.scrollView->setContentOffset({0, panel.scrollView->minContainerOffset().y}, false);
    lastOffsetY.reset();
    schedule(&CardSelect::showVisibleCards);
}

void CardSelect::showSelectNum() {
    if (type != Sale) return;
    resetStrokeLabelText(panel.countLabel, intToString(selectNum) + " / " + intToString(int(shownCards.size())));
    resetStrokeLabelText(panel.goldLabel, intToString(goldTotal));
}

void CardSelect::showCounts(int usable) {
    resetStrokeLabelText(panel.tipLabel, " ");
    resetStrokeLabelText(panel.goldLabel, "0");
    showSelectNum();
    resetStrokeLabelText(panel.canUseLabel, intToString(usable));
    panel.groupCaption->setVisible(type == Training && currentTab == AllTab);
    showSaleRow();
}

void CardSelect::showVisibleCards() {
    const float offset = panel.scrollView->getContentOffset().y;
    if (!isVisible() || lastOffsetY == offset) return;
    lastOffsetY = offset;
    int newCards = 0;
    for (FrontCard* card : shownCards) {
        const float y = card->getPosition().y + offset;
        bool seen = y > LowestSeen && y < HighestSeen;
        if (seen && !preparedCards.contains(card) && ++newCards > MostNewCards) {
            seen = false;
            lastOffsetY.reset();
        }
        if (seen) prepare(card);
        card->setVisible(seen);
    }
}

void CardSelect::buildFace(FrontCard* card) {
    if (!card->faceBuilt) card->initCard(true, touchPriority - 1, false);
}

/// The card can be seen and tapped, with what the tab wants to know of it.
void CardSelect::prepare(FrontCard* card) {
    buildFace(card);
    if (isRunning()) card->addTouch();
    if (!preparedCards.insert(card).second) return;
    card->showCard(currentTab);
    card->changeName();
}

// For the tutorial

Point CardSelect::getAnchorPoint(FrontCard* card) {
    constexpr Point anchor(96, 48);
    prepare(card);
    if (card->toWorld(anchor).y < 20) {
        const float top = panel.scrollView->minContainerOffset().y;
        panel.scrollView->setContentOffset({0, top + listHeight - card->getPosition().y - 116}, false);
    }
    return card->toWorld(anchor);
}

Point CardSelect::getCardCP(const std::string& prefix) {
    for (auto& [ucardId, card] : cardMap)
        if (card->getPosition() != Nowhere && card->cardId.substr(0, 3) == prefix) return getAnchorPoint(card);
    return Nowhere;
}

Point CardSelect::getMaxLevelCard(const std::string& cardId) {
    const auto fits = [&](const FrontCard* card) {
        return card->getPosition() != Nowhere && card->cardId == cardId && card->level == card->maxGrade;
    };
    for (const std::string& ucardId : getCurrentGroup())
        if (const auto listed = cardMap.find(ucardId); listed != cardMap.end() && fits(listed->second))
            return getAnchorPoint(listed->second);
    for (auto& [ucardId, card] : cardMap)
        if (fits(card)) return getAnchorPoint(card);
    return Nowhere;
}
