/*
 * Shows the reward rules of one zone in a pop-up, a ranking at a time, with arrows to turn to the
 * next. Opening it and each tap on an arrow lead through getData, which changes the title, empties
 * the list and asks the server. The callback keeps the reply in rules and has the list build its
 * rows from it, so rules must be filled before the list is shown. The ranking in aimType decides
 * both title and question, while the player's own rank picks the row to colour and scroll to.
 */
#include "world/ZoneRewardInfo.h"

#include <algorithm>

#include "battle/FightService.h"
#include "data/CardBase.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

using namespace rowParts;

namespace {

// The last place of each reward step: 1, 2 and 3 stand alone, then come 4 to 20, 21 to 100 and so
// on. The steps must match the order of the server's rules, as createRow compares them with the
// row's index.
constexpr int LastPlaces[] = {1, 2, 3, 20, 100, 200, 500, 1000};
constexpr int FarthestScroll = 6;
constexpr float RowGap = 1;

float getPitch(const Sprite* row) {
    return row->getSize().height + RowGap;
}

float getLowerY(const Sprite* row) {
    return getPitch(row) / 4 + 2;
}

void addCard(Sprite* row, const FieldMap& rule) {
    const std::string& cardId = rule.text("reward_card_id");
    addHead(row, cardId, {510, getPitch(row) / 2});
    CardBase* catalogue = CardBase::getInstance();
    // getCardName gives its answer through this shared field. Clearing it first keeps the name of
    // the row before from showing when nothing is found.
    catalogue->cardName.clear();
    catalogue->getCardName(cardId);
    addName(row, catalogue->cardName, {520, getLowerY(row)}, 132);
    addText(row, rule.text("card_count") + "  " + getPiecesWord(), Color::White, {590, getLowerY(row)}, 126);
}

void addVouchers(Sprite* row, const FieldMap& rule, RewardCardKind kind) {
    // Kinds that are no vouchers get the words without a picture.
    if (isVoucher(kind)) addImageSprite(row, getStripPicture(kind), {510, getPitch(row) / 2}, 0, false);
    addThree(row, {getKindTitle(kind), rule.text("card_count"), getPiecesWord()},
             {Color::White, getVoucherColor(kind), Color::White}, {460, getLowerY(row)}, 256);
}

}  // namespace

// openAimType keeps the ranking the window was opened with, while aimType moves on with the
// arrows.
ZoneRewardInfo::ZoneRewardInfo(int zoneNum, RankKind aimType, int ownRank)
    : WorldPopLayer(-150, Over::Popup), zoneNum(zoneNum), aimType(aimType), openAimType(aimType), ownRank(ownRank) {}

int ZoneRewardInfo::getLevel(int rank) {
    // Ranks 4 and 20 both give 4, 21 gives 5, and everything beyond 1000 gives 9. A rank of 0
    // would give 1 like the first place, so both users ask showsOwnRank beforehand.
    return 1 + int(std::ranges::count_if(LastPlaces, [=](int last) { return rank > last; }));
}

int ZoneRewardInfo::getOffset(int rank) {
    // Rank 21 is level 5 and scrolls by 4 rows. Rank 600 is level 8 and would scroll by 7, but is
    // held at 6.
    return std::min(getLevel(rank) - 1, FarthestScroll);
}

void ZoneRewardInfo::onEnter() {
    WorldPopLayer::onEnter();
    background = addSheet({0, 0}, "");
    background->setScale(0.88f, 1);
    // Made without a picture; changeTitle gives it one as soon as getData runs.
    title = Sprite::create();
    title->setAnchor({0, 0.5f});
    title->setPosition(background->getSize().width / 2 - 345, background->getSize().height - 106);
    background->addChild(title, 20);

    const Method<Node*> tapped = &ZoneRewardInfo::cancelCallback;
    CustomMenu* menu = addPopupMenu(20);
    menu->addChild(createPngPressItem(this, "common/close", tapped, {356, 210}), 0, Close);
    menu->addChild(createDarkeningItem("shop/leftarrow", tapped, {-413, -60}), 0, Left);
    menu->addChild(createDarkeningItem("shop/rightarrow", tapped, {388, -60}), 0, Right);

    list = RowList::create({-375, -260, 727, 385}, touchPriority);
    addChild(list, 2);
}

void ZoneRewardInfo::onEntered() {
    WorldPopLayer::onEntered();
    enterAction(this);
    getData();
}

void ZoneRewardInfo::cancelCallback(Node* button) {
    if (button->getTag() == Close) return exitAction(this);
    setAimType(int(aimType) + (button->getTag() == Left ? -1 : 1));
    getData();
}

/// The four go round.
void ZoneRewardInfo::setAimType(int kind) {
    using enum RankKind;
    // One step before Person leads to Assist, and one step after Assist to Person.
    aimType = kind < int(Person) ? Assist : kind > int(Assist) ? Person : RankKind(kind);
}

void ZoneRewardInfo::getData() {
    changeTitle();
    // The rules of one ranking never stand under the title of another.
    list->clear();
    const RankFacts& facts = getFacts(aimType);
    ask(Asker::Screen, &ZoneRewardInfo::ZoneRewardRuleCallback, &FightService::ZoneRewardRule, zoneNum,
        facts.rewardType, facts.ruleType);
}

void ZoneRewardInfo::changeTitle() {
    title->setPicture(getFacts(aimType).rulesTitle);
}

void ZoneRewardInfo::ZoneRewardRuleCallback() {
    if (!hasAnswer()) return;
    // Kept in the window, because other questions bring their answers through the same
    // FightService::vresult.
    rules = FightService::vresult;
    const int count = int(rules.size());
    list->show("world/teamrow.png", RowGap, count, [this](Sprite* row, int index) { createRow(row, index); });
    // A short list may have fewer rows than the offset: with 3 rows, an offset of 6 becomes 2. The
    // test of count keeps an empty list from asking for row -1.
    if (showsOwnRank() && count > 0) list->scrollRowToTop(std::min(getOffset(ownRank), count - 1));
}

void ZoneRewardInfo::createRow(Sprite* row, int index) const {
    const FieldMap& rule = rules[index];
    // Levels count from 1 and rows from 0, hence the added one.
    if (showsOwnRank() && getLevel(ownRank) == index + 1) row->setColor(ValueGreen);
    addRankBand(row, rules, index, "value", getPitch(row));
    addCoins(row, "common/002.png", rule.number("reward_gold"), baseInfo.colorYellow2, {160, getLowerY(row)}, 112);
    addCoins(row, "common/001.png", rule.number("reward_money"), baseInfo.colorYellow2, {330, getLowerY(row)}, 92);

    if (rule.number("card_count") <= 0) return;
    const auto kind = RewardCardKind(rule.number("reward_card_type"));
    if (kind == RewardCardKind::Card) return addCard(row, rule);
    addVouchers(row, rule, kind);
}
