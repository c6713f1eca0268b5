// From the button to the new cards.

#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/dialogs/PriceQuestion.h"
#include "frame/helpers/FillIn.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenuItem.h"
#include "platform/MobClickCpp.h"
#include "recruit/DrawCard.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawService.h"
#include "recruit/DrawType.h"

namespace {

/// A refusal that the player is not told of.
constexpr int DrawnAlready = 105;

int getOwned(const std::string& resource) {
    return baseInfo.gameUserInfo.number(resource);
}

}  // namespace

void DrawType::menuDrawCallBack(CustomMenuItem* button) {
    // Pressing the button takes away what marks it, whether or not the draw then succeeds.
    removeTaggedChildren(button);
    if (const Draw* chosen = Draw::find(button->getTag())) return typeDraw(nullptr, chosen->count, chosen->kind);
    // A tag that Draw does not know belongs to a card of the player's choice. Its button carries
    // the payment in itemValue, the card in itemId and the price in itemText.
    SpecialDraw(stringToInt(button->itemValue), button->itemId, stringToInt(button->itemText));
}

// The question is put only when the last draw was free and he can pay for the next. If he cannot,
// typeDraw() goes ahead and the checks there decide what he is told.
void DrawType::drawAgain(DrawCard* cards) {
    againCard = cards;
    // "Free now" is the only price that he has read.
    if (!wasFree || getOwned(paidWith) < draw.getPrice()) return callMeBack();
    const std::string price = intToString(draw.getPrice());
    auto* question = new CustomConfirmBox(fillIn(getDictText(drawTexts, "NextPrice"), price));
    question->m_delegate = this;
    addChild(question, 101);
}

void DrawType::callMeBack() {
    // Count and kind come from the pop-up with the cards, which drawAgain() has stored, as the
    // question's answer brings no arguments.
    typeDraw(againCard, againCard->drawCount, againCard->drawKind);
}

void DrawType::typeDraw(DrawCard* againCard, int count, int kind) {
    this->againCard = againCard;
    // The draw and its payment are set before either path starts, because the callbacks read these
    // members later.
    draw = {NoTag, kind, count};
    paidWith = draw.getResource();
    kind == DrawCard::Money ? MoneyDraw() : CardDraw();
}

void DrawType::MoneyDraw() {
    askToPay(getDictText(baseInfo.textDict, "MoneyDraw"), draw.getPrice(), Currency::Money,
             {this, &DrawType::consumeCallMeBack});
}

void DrawType::consumeCallMeBack() {
    // Checked after he has agreed to the price and before anything is sent. The room is measured
    // by the cards the draw brings, which need not equal its count.
    if (getOwned(paidWith) < draw.getPrice()) return showMessage("NoMoney");
    if (!DrawLayer::hasRoomFor(draw.getCardCount())) return ErrorManage::showMsg(getDictText(drawTexts, "OverFlow"));
    ask(Asker::Player, &DrawType::showCards, &DrawService::MoneyDraw, draw.count);
}

void DrawType::CardDraw() {
    // While a knight is free the server alone decides.
    const bool free = DrawService::getKnightWait() <= 0;
    // Remembered for drawAgain(), which has to name a price after a free draw.
    wasFree = free && draw.canBeFree();
    if (!free && getOwned(paidWith) < draw.getPrice()) return showMessage("LackCard");
    if (!DrawLayer::hasRoomFor(draw.getCardCount())) return ErrorManage::showMsg(getDictText(drawTexts, "OverFlow"));
    // The largest normal draw goes out under the knight's name, so DrawService uses that command
    // and expects a single card. paidWith keeps the resource that is really spent, for the price,
    // the log and the statistics.
    const std::string voucher = draw.isLargestNormal() ? "recruit_card_knight" : paidWith;
    ask(Asker::Player, &DrawType::showCards, &DrawService::CardDraw, baseInfo.gameUserInfo.text("user_id"), voucher,
        draw.count);
    logEvent("draw", "card_" + paidWith + "_" + intToString(draw.count));
}

void DrawType::SpecialDraw(int payment, const std::string& cardId, int price) {
    // In the order of DrawService::Payment, which is used as the index.
    constexpr const char* resources[] = {"recruit_card_special", "recruit_card_queen", "recruit_card_power"};
    // A chosen card opens a new pop-up and never goes into an earlier one.
    againCard = nullptr;
    draw = {NoTag, DrawCard::Exchange, price};
    paidWith = resources[payment];
    if (getOwned(paidWith) < price)
        return showMessage(payment == DrawService::SpecialVouchers ? "LackCard" : "LackFragments");
    if (!DrawLayer::hasRoomFor(1)) return showMessage("OverFlow");
    ask(Asker::Player, &DrawType::showCards, &DrawService::SpecialDraw, payment, baseInfo.gameUserInfo.text("user_id"),
        cardId, price);
}

void DrawType::showMessage(const std::string& key) {
    addChild(new CustomMessageBox(getDictText(drawTexts, key)), 101);
}

void DrawType::showCards() {
    const int code = DrawService::errorCode;
    // DrawnAlready passes without a message and ends at the next test, since a failed draw leaves
    // vresult empty.
    if (code > 0 && code != DrawnAlready) return ErrorManage::showErrorMsg(code);
    const FieldMapList cards = DrawService::vresult;
    if (cards.empty()) return;

    const std::string prefix = "recruit_";
    // The prefix is cut off for the statistics: "recruit_card_king" is reported as "card_king",
    // while "game_money" stays whole.
    umeng::MobClickCpp::use(paidWith.starts_with(prefix) ? paidWith.substr(prefix.size()) : paidWith, 1, draw.count);

    if (againCard) return againCard->changeCards(cards);
    // For an exchange draw.count holds the price, so the pop-up is given 1 instead.
    auto* popup = new DrawCard(cards, draw.kind == DrawCard::Exchange ? 1 : draw.count, draw.kind, -168);
    // Through the owner, the pop-up's wish for another draw reaches drawAgain() here.
    popup->owner = this;
    addChild(popup, 100);
}
