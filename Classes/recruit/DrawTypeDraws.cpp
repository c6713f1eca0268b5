// From the button to the new cards.

#include "cards/CardSelect.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/dialogs/CustomMessageBox.h"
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

/// Of every kind, for each card counted.
constexpr int VoucherCost = 10;
/// Normal vouchers buy one card like a knight's for this many.
constexpr int LargestNormalDraw = 500;
/// An answer that brings cards all the same.
constexpr int DrawnAlready = 105;

constexpr struct {
    int tag;
    int count;
    int kind;
} draws[] = {
    {DrawType::NormalFirst, 10, DrawCard::Normal},
    {DrawType::NormalSecond, 50, DrawCard::Normal},
    {DrawType::NormalThird, LargestNormalDraw, DrawCard::Normal},
    {DrawType::KnightFirst, 10, DrawCard::Knight},
    {DrawType::KnightSecond, 50, DrawCard::Knight},
    {DrawType::KnightThird, 200, DrawCard::Knight},
    {DrawType::KingFirst, 1, DrawCard::King},
    {DrawType::KingSecond, 5, DrawCard::King},
    {DrawType::KingThird, 20, DrawCard::King},
    {DrawType::MoneyOnce, 1, DrawCard::Money},
    {DrawType::MoneyTenTimes, 10, DrawCard::Money},
};

int getOwned(const std::string& resource) {
    return baseInfo.gameUserInfo.number(resource);
}

}  // namespace

void DrawType::menuDrawCallBack(CustomMenuItem* button) {
    removeTaggedChildren(button);
    for (const auto& draw : draws)
        if (draw.tag == button->getTag()) return typeDraw(nullptr, draw.count, draw.kind);
    SpecialDraw(stringToInt(button->itemValue), button->itemId, stringToInt(button->itemText));
}

void DrawType::drawAgain(DrawCard* cards) {
    typeDraw(cards, cards->drawCount, cards->drawKind);
}

void DrawType::sellCards(const std::vector<std::string>& ucardIds) {
    if (DrawLayer* screen = getScreen()) screen->cardClick(ucardIds);
}

void DrawType::begin(DrawCard* againCard, int count, int kind, const std::string& resource) {
    this->againCard = againCard;
    drawCount = count;
    drawKind = kind;
    paidWith = resource;
}

void DrawType::typeDraw(DrawCard* againCard, int count, int kind) {
    switch (kind) {
        case DrawCard::Normal:
            begin(againCard, count, kind, "recruit_card_normal");
            return CardDraw();
        case DrawCard::Knight:
            begin(againCard, count, kind, "recruit_card_knight");
            return CardDraw();
        case DrawCard::King:
            begin(againCard, count, kind, "recruit_card_king");
            return CardDraw();
        case DrawCard::Money:
            begin(againCard, count, kind, "game_money");
            return MoneyDraw();
    }
}

int DrawType::getMoneyPrice() const {
    return drawCount > 1 ? 180 * drawCount : 200;
}

void DrawType::MoneyDraw() {
    auto* box = new CustomConfirmBoxMoney(getDictText(baseInfo.textDict, "MoneyDraw"),
                                          getDictText(baseInfo.textDict, "OperationCost"), getMoneyPrice(),
                                          Currency::Money, -173);
    box->setPosition(568, 320);
    FactorManage::getScene()->addChild(box, 1);
    box->setConsumeCallback(this, &DrawType::consumeCallMeBack);
}

void DrawType::consumeCallMeBack() {
    if (getOwned(paidWith) < getMoneyPrice()) return showMessage("NoMoney");
    if (!DrawLayer::hasRoomFor(drawCount)) return ErrorManage::showMsg(getDictText(drawTexts, "OverFlow"));
    if (DrawService::getInstance()->MoneyDraw(drawCount)) waitForCards();
}

void DrawType::CardDraw() {
    const bool isLargest = drawKind == DrawCard::Normal && drawCount == LargestNormalDraw;
    const bool bringsMany = drawKind == DrawCard::Normal && !isLargest;
    // While a knight is free the server alone decides.
    const bool free = DrawService::getKnightWait() <= 0;
    if (!free && getOwned(paidWith) < VoucherCost * drawCount) return showMessage("LackCard");
    if (!DrawLayer::hasRoomFor(bringsMany ? drawCount : 1))
        return ErrorManage::showMsg(getDictText(drawTexts, "OverFlow"));
    const std::string voucher = isLargest ? "recruit_card_knight" : paidWith;
    if (!DrawService::getInstance()->CardDraw(baseInfo.gameUserInfo.text("user_id"), voucher, drawCount)) return;
    logEvent("draw", "card_" + paidWith + "_" + intToString(drawCount));
    waitForCards();
}

void DrawType::SpecialDraw(int payment, const std::string& cardId, int price) {
    constexpr const char* resources[] = {"recruit_card_special", "recruit_card_queen", "recruit_card_power"};
    begin(nullptr, price, DrawCard::Exchange, resources[payment]);
    if (getOwned(paidWith) < price) return showMessage("LackCard");
    if (!DrawLayer::hasRoomFor(1)) return showMessage("OverFlow");
    if (DrawService::getInstance()->SpecialDraw(payment, baseInfo.gameUserInfo.text("user_id"), cardId, price))
        waitForCards();
}

void DrawType::showMessage(const std::string& key) {
    addChild(new CustomMessageBox(getDictText(drawTexts, key)), 101);
}

void DrawType::waitForCards() {
    startCheckState(&DrawType::showCards, nullptr, DrawService::getInstance(), true);
}

void DrawType::showCards() {
    const int code = DrawService::errorCode;
    if (code > 0 && code != DrawnAlready) return ErrorManage::showErrorMsg(code);
    const FieldMapList cards = DrawService::vresult;
    if (cards.empty()) return;

    const std::string prefix = "recruit_";
    umeng::MobClickCpp::use(paidWith.starts_with(prefix) ? paidWith.substr(prefix.size()) : paidWith, 1, drawCount);
    StrokeLabel*& holding = paidWith == "recruit_card_power" ? powerHoldingLabel : holdingLabel;
    resetStrokeLabelText(holding, baseInfo.gameUserInfo.text(paidWith));
    if (popupKind == DrawLayer::Knight) startCountdown();
    CardSelect::addCards(cards);
    if (DrawLayer* screen = getScreen()) screen->changeNum();

    if (againCard) return againCard->changeCards(cards);
    auto* popup = new DrawCard(cards, drawKind == DrawCard::Exchange ? 1 : drawCount, drawKind, -168);
    popup->owner = this;
    addChild(popup, 100);
}
