/*
 * Shows the offers that the server sends and exchanges vouchers for the one the player picks.
 * `getOffers` asks for the list; the first answer with offers builds a card for each, and later
 * answers only renew the counts. A tap on an offer sets `chosen`, `LimitCondition` checks room and
 * vouchers, and `GetCard` sends the request, whose cards a `DrawCard` shows. That pop-up can come
 * back through `drawAgain`, which repeats `chosen`. `exchangeRows`, `timesLabels` and the button
 * tags share one index and must stay in step.
 */
#include "recruit/CardExchange.h"

#include <algorithm>

#include "battle/LargeCard.h"
#include "data/CardBase.h"
#include "engine/base/Notices.h"
#include "engine/draw/Sprite.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "recruit/DrawCard.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawService.h"

namespace {

constexpr size_t MostOffers = 3;
constexpr float OfferY = 15;
constexpr int NoRoom = -551;
constexpr int TooFewVouchers = -550;
constexpr const char* Vouchers = "recruit_card_normal";

// Two offers stand at -170 and 160, three at -270, 0 and 270; a single one stands in the middle.
float getOfferX(size_t index, size_t count) {
    if (count == 1) return 0;
    return count == 2 ? -170 + 330 * float(index) : -270 + 270 * float(index);
}

}  // namespace

void CardExchange::onEnter() {
    enterPopup();
    // `CreateInterface` and the cards built later take their captions from `drawTexts`, so it is
    // loaded first.
    drawTexts = Dictionary::fromFile("plist/draw.plist");
    CreateInterface();
    notices::observe(this, &CardExchange::showHoldings, ServiceBase::BookedNotice);
    notices::observe(this, &CardExchange::getOffers, ServiceBase::LateNotice);
    enterAction(this);
    getOffers();
}

void CardExchange::onExit() {
    notices::stopObserving(this, ServiceBase::BookedNotice);
    BasicPopLayer::onExit();
}

void CardExchange::CreateInterface() {
    Sprite* frame = Sprite::create("common/bg.png");
    addChild(frame);
    const float top = frame->getSize().height / 2;
    if (Sprite* band = addImageSprite(this, "draw/hide.png", {0, top - 8}, 0, false)) band->setAnchor({0.5f, 1});
    if (Sprite* title = addImageSprite(this, "draw/normaltitle.png", {0, top - 13}, 0, false))
        title->setAnchor({0.5f, 1});
    if (Sprite* icon = addImageSprite(this, "task/normal.png", {-370, 220}, 0, false)) icon->setScale(0.5f);
    normalLabel = addStrokeLabelAt(this, baseInfo.gameUserInfo.text(Vouchers), Color::White, 24, {-330, 220}, 0);
    addCenteredStrokeLabel(this, getDictText(drawTexts, "GetCard"), {0, 255, 0}, 24, {200, 220});
    countLabel = addText(DrawLayer::getCardCount(), {305, 220});
    addPopupMenu()->addChild(createPngPressItem(this, "common/close", &CardExchange::MenuCallBack, {420, 260}), 0,
                             Close);
}

StrokeLabel* CardExchange::addText(const std::string& text, Point point) {
    return addCenteredStrokeLabel(this, text, Color::White, 24, point, 1);
}

void CardExchange::getOffers() {
    ask(Asker::Screen, &CardExchange::GetInterfaceOK, &DrawService::WorldExchangeCardInterface);
}

/// Offers that stand there stay, whatever else the server has by now.
void CardExchange::GetInterfaceOK() {
    if (DrawService::errorCode > 0) return ErrorManage::showErrorMsg(DrawService::errorCode);
    // Replacing the rows here would have the buttons on the screen buy other offers than they
    // show. After an empty first answer the next one can still build the cards.
    if (!exchangeRows.empty()) return showTimes(DrawService::vresult);
    exchangeRows = DrawService::vresult;
    // The smaller of both sizes only cuts: five rows become three, two stay two.
    exchangeRows.resize(std::min(exchangeRows.size(), MostOffers));
    for (size_t i = 0; i < exchangeRows.size(); ++i) CreateCard(i, getOfferX(i, exchangeRows.size()));
}

// Type "c" shows the real card under its name, "a" and "b" a banner with a fixed title. Another
// type gets neither card nor banner and an empty title, but still its count, price and button.
void CardExchange::CreateCard(size_t index, float x) {
    const FieldMap& offer = exchangeRows[index];
    const std::string& type = offer.text("type");
    std::string title;
    if (type == "c") {
        FrontCard* card = createLargeCard(offer.text("card_id"), touchPriority - 1);
        card->setPosition(x, OfferY);
        card->setScale(0.48f);
        addChild(card);
        title = CardBase::getInstance()->getCardById(offer.text("card_id")).text("name");
    } else if (type == "a" || type == "b") {
        if (Sprite* banner = addImageSprite(this, "draw/redbg.png", {x, OfferY}, 0, false)) banner->setScale(1.2f);
        title = getDictText(drawTexts, type == "a" ? "HightA" : "HightB");
    }
    CommonCard(offer, x);
    addCenteredStrokeLabel(this, title, Color::White, 22, {x, OfferY + 157}, 1);

    CustomMenu* menu = CustomMenu::create(touchPriority - 2);
    menu->setPosition(0, 0);
    addChild(menu, 1);
    const Point place(x, OfferY - 235);
    // Tags run -99, -98, -97, next to `Close` at -100; `MenuCallBack` subtracts `FirstOffer` to
    // get the index back.
    menu->addChild(createPngPressItem(this, "draw/drawbtn", &CardExchange::MenuCallBack, place), 0,
                   FirstOffer + int(index));
    addText(getDictText(drawTexts, "Draw1"), place);
}

void CardExchange::CommonCard(const FieldMap& offer, float x) {
    addImageSprite(this, "draw/title.png", {x, OfferY + 153}, 0, false);
    addText(getDictText(drawTexts, "reservetimes"), {x - 15, OfferY - 120});
    timesLabels.push_back(addText(offer.text("itimes"), {x + 75, OfferY - 120}));
    if (Sprite* icon = addImageSprite(this, "task/normal.png", {x - 30, OfferY - 180}, 0, false)) icon->setScale(0.4f);
    addStrokeLabelAt(this, offer.text("normal_num"), Color::White, 24, {x + 10, OfferY - 180}, 0);
}

void CardExchange::MenuCallBack(Node* button) {
    if (button->getTag() == Close) return exitAction(this);
    chosen = size_t(button->getTag() - FirstOffer);
    // A tap on an offer opens a new `DrawCard`; only `drawAgain` sets a pop-up to be reused.
    againCard = nullptr;
    if (LimitCondition()) GetCard();
}

void CardExchange::drawAgain(DrawCard* cards) {
    againCard = cards;
    if (LimitCondition()) GetCard();
}

// Tells the player the reason itself, so callers just stop on false. Room comes before vouchers:
// with both lacking, only the missing room is reported.
bool CardExchange::LimitCondition() const {
    if (int(baseInfo.userCards.size()) == baseInfo.gameUserInfo.number("max_card")) {
        ErrorManage::showErrorMsg(NoRoom);
        return false;
    }
    if (baseInfo.gameUserInfo.number(Vouchers) >= exchangeRows[chosen].number("normal_num")) return true;
    ErrorManage::showErrorMsg(TooFewVouchers);
    return false;
}

void CardExchange::GetCard() {
    ask(Asker::Player, &CardExchange::GetCardOK, &DrawService::WorldExchangeCard, exchangeRows[chosen].number("id"));
}

void CardExchange::GetCardOK() {
    if (DrawService::errorCode > 0) return ErrorManage::showErrorMsg(DrawService::errorCode);
    // A copy, because `DrawService::vresult` is also where the list of offers arrives.
    const FieldMapList cards = DrawService::vresult;
    if (!DrawService::iresult.empty()) resetStrokeLabelText(timesLabels[chosen], DrawService::iresult.text("itimes"));
    // The count above is renewed even when no cards came.
    if (cards.empty()) return;
    if (againCard) return againCard->changeCards(cards);
    auto* popup = new DrawCard(cards, 1, DrawCard::WorldExchange, -168);
    popup->owner = this;
    addChild(popup, 100);
}

// Matches by id, not by position, as the new list may be ordered or cut differently from the rows
// kept. A row missing from it keeps its old count.
void CardExchange::showTimes(const FieldMapList& offers) {
    for (size_t i = 0; i < exchangeRows.size(); ++i)
        for (const FieldMap& offer : offers)
            if (offer.text("id") == exchangeRows[i].text("id"))
                resetStrokeLabelText(timesLabels[i], offer.text("itimes"));
}

void CardExchange::showHoldings() {
    resetStrokeLabelText(countLabel, DrawLayer::getCardCount());
    resetStrokeLabelText(normalLabel, baseInfo.gameUserInfo.text(Vouchers));
}
