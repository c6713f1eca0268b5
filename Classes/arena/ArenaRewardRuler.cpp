#include "arena/ArenaRewardRuler.h"

#include <algorithm>
#include <string>

#include "arena/ArenaRows.h"
#include "arena/ArenaService.h"
#include "battle/FrontCard.h"
#include "data/CardBase.h"
#include "events/RewardKinds.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

namespace {

constexpr const char* RowPicture = "world/teamrow.png";
constexpr const char* EventTexts = "plist/event.plist";
constexpr Rect Window(-375, -260, 727, 385);
constexpr int MedalCount = 3;

float getPitchHeight() {
    return textures::getSize(RowPicture).height + 1;
}

float getLowerLine() {
    return getPitchHeight() / 4 + 2;
}

/// The coin stays, faint, where there is none of it.
void addAmount(Node* row, const std::string& icon, const std::string& amount, float x) {
    Sprite* coin = addImageSprite(row, icon, {x, getLowerLine()}, 0, false);
    if (amount != "0")
        shrinkToWidth(addStrokeLabelAt(row, amount, Color::White, 24, {x + 30, getLowerLine()}, 0), 95);
    else if (coin)
        coin->setOpacity(120);
}

void addCard(Node* row, const FieldMap& rule) {
    auto* card = new FrontCard(false, true);
    card->cardId = rule.text("reward_card_id");
    card->initShowCard(true, 0, false);
    card->setPosition(510, getPitchHeight() / 2 - 3);
    row->addChild(card);
    const std::string name = textAfterBlank(CardBase::getInstance()->getCardById(card->cardId).text("name"));
    shrinkToWidth(addCenteredStrokeLabel(row, name, Color::White, 24, {510, getLowerLine()}), 100);
    const std::string count = rule.text("card_count") + "  " + getPlistText(EventTexts, "Mei");
    shrinkToWidth(addStrokeLabelAt(row, count, Color::White, 24, {566, getLowerLine()}, 0), 150);
}

/// Only vouchers have a picture.
void addCardImg(Node* row, RewardCardKind kind, Point point) {
    if (isVoucher(kind)) addImageSprite(row, getStripPicture(getVoucherName(kind)), point, 0, false);
}

void addVouchers(Node* row, const FieldMap& rule) {
    addCardImg(row, RewardCardKind(rule.number("reward_card_type")), {505, getPitchHeight() / 2});
    const std::string words = getPlistText(EventTexts, "Type" + rule.text("reward_card_type")) + " " +
                              rule.text("card_count") + " " + getPlistText(EventTexts, "Mei");
    shrinkToWidth(addStrokeLabelAt(row, words, Color::White, 24, {460, getLowerLine()}, 10), 256);
}

}  // namespace

void ArenaRewardRuler::onEnter() {
    enterPopup();
    Sprite* background = Sprite::create("shop/spbg.png");
    background->setScale(0.88f, 1);
    addChild(background);
    const Point titlePoint(150, background->getSize().height - 80);
    if (Sprite* title = addImageSprite(background, "arena/dayrankrule.png", titlePoint, 0, false))
        title->setAnchor({0, 1});
    addPopupMenu()->addChild(createPngPressItem(this, "common/close", &ArenaRewardRuler::menuCallback, {356, 210}));
    enterAction(this);
    setScale(0.5f);
    getData();
}

void ArenaRewardRuler::getData() {
    ArenaService* service = ArenaService::getInstance();
    if (service->getArenaRewardRule())
        startCheckState(&ArenaRewardRuler::ZoneRewardRuleCallback, nullptr, service, true);
}

void ArenaRewardRuler::ZoneRewardRuleCallback() {
    if (ArenaService::errorCode > 0) return ErrorManage::showErrorMsg(ArenaService::errorCode);
    rules = ArenaService::vresult;
    RowList* list = RowList::create(Window, touchPriority);
    list->reach = 0;
    addChild(list, 2);
    list->show(getPitchHeight(), int(rules.size()), [this](int index) { return createRow(index); });
}

Node* ArenaRewardRuler::createRow(int index) const {
    const FieldMap& rule = rules[index];
    Sprite* row = Sprite::create(RowPicture);
    addRanks(row, index);
    addAmount(row, "common/002.png", rule.text("reward_gold"), 160);
    addAmount(row, "common/001.png", rule.text("reward_money"), 330);
    if (rule.number("card_count") <= 0) return row;
    if (rule.number("reward_card_type") == int(RewardCardKind::Card))
        addCard(row, rule);
    else
        addVouchers(row, rule);
    return row;
}

/// A rule tells only its last rank: it begins after the one before.
void ArenaRewardRuler::addRanks(Node* row, int index) const {
    const auto getLastRank = [this](int rule) {
        return rule < MedalCount ? rule + 1 : std::max(rules[rule].number("nRank"), MedalCount);
    };
    addRankBand(row, getLastRank(index - 1) + 1, getLastRank(index), getPitchHeight());
}
