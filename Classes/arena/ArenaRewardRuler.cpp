/*
 * Opens a pop-up that lists the arena's rewards by rank. On entering it builds the frame and asks
 * the service; the callback stores the answer in `rules` and puts up the list, whose rows read
 * `rules` by index. A row shows its rank band and two sums of coins, and then, if cards belong to
 * the reward, either a card or vouchers.
 */
#include "arena/ArenaRewardRuler.h"

#include <string>

#include "arena/ArenaRows.h"
#include "arena/ArenaService.h"
#include "data/CardBase.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/helpers/RowParts.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

using namespace rowParts;

namespace {

constexpr const char* RowPicture = "world/teamrow.png";
constexpr Rect Window(-375, -260, 727, 385);

float getPitchHeight() {
    // One unit of gap under the picture; the rows and the lines inside them are measured by this
    // height.
    return textures::getSize(RowPicture).height + 1;
}

float getLowerLine() {
    // A pitch of 100 gives 27, a little above the lower quarter.
    return getPitchHeight() / 4 + 2;
}

void addCard(Node* row, const FieldMap& rule) {
    const std::string& cardId = rule.text("reward_card_id");
    addHead(row, cardId, {510, getPitchHeight() / 2 - 3});
    addName(row, CardBase::getInstance()->getCardById(cardId).text("name"), {520, getLowerLine()}, 132);
    addText(row, rule.text("card_count") + "  " + getPiecesWord(), Color::White, {590, getLowerLine()}, 126);
}

/// Only vouchers have a picture.
void addCardImg(Node* row, RewardCardKind kind, Point point) {
    if (isVoucher(kind)) addImageSprite(row, getStripPicture(kind), point, 0, false);
}

void addVouchers(Node* row, const FieldMap& rule) {
    const auto kind = RewardCardKind(rule.number("reward_card_type"));
    addCardImg(row, kind, {505, getPitchHeight() / 2});
    // A kind without a picture still gets its words.
    const std::string words = getKindTitle(kind) + " " + rule.text("card_count") + " " + getPiecesWord();
    addText(row, words, Color::White, {460, getLowerLine()}, 256);
}

}  // namespace

void ArenaRewardRuler::onEnter() {
    enterPopup();
    Sprite* background = Sprite::create("shop/spbg.png");
    background->setScale(0.88f, 1);
    addChild(background);
    // The title hangs by its top left corner 80 below the upper edge, and as a child it is
    // narrowed with the background.
    const Point titlePoint(150, background->getSize().height - 80);
    if (Sprite* title = addImageSprite(background, "arena/dayrankrule.png", titlePoint, 0, false))
        title->setAnchor({0, 1});
    addPopupMenu()->addChild(createPngPressItem(this, "common/close", &ArenaRewardRuler::menuCallback, {356, 210}));
    enterAction(this);
    setScale(0.5f);
    getData();
}

void ArenaRewardRuler::getData() {
    ask(Asker::Screen, &ArenaRewardRuler::ZoneRewardRuleCallback, &ArenaService::getArenaRewardRule);
}

void ArenaRewardRuler::ZoneRewardRuleCallback() {
    // After an error the frame stays, empty but with its button to close.
    if (ErrorManage::reportError(ArenaService::errorCode)) return;
    // Stored before `show`, since `createRow` reads the entry when the list asks for a row.
    rules = ArenaService::vresult;
    RowList* list = RowList::create(Window, touchPriority);
    list->reach = 0;
    addChild(list, 2);
    list->show(getPitchHeight(), int(rules.size()), [this](int index) { return createRow(index); });
}

Node* ArenaRewardRuler::createRow(int index) const {
    const FieldMap& rule = rules[index];
    Sprite* row = Sprite::create(RowPicture);
    addRankBand(row, rules, index, "nRank", getPitchHeight());
    addCoins(row, "common/002.png", rule.number("reward_gold"), Color::White, {160, getLowerLine()}, 95);
    addCoins(row, "common/001.png", rule.number("reward_money"), Color::White, {330, getLowerLine()}, 95);
    // Without a count above 0 the row ends here, and the card's type is not looked at.
    if (rule.number("card_count") <= 0) return row;
    if (rule.number("reward_card_type") == int(RewardCardKind::Card))
        addCard(row, rule);
    else
        addVouchers(row, rule);
    return row;
}
