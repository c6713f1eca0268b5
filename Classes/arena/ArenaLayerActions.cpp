// What the buttons of the arena do.

#include <utility>

#include "arena/ArenaChallenge.h"
#include "arena/ArenaLayer.h"
#include "arena/ArenaRank.h"
#include "arena/ArenaReplay.h"
#include "arena/ArenaReward.h"
#include "arena/ArenaRows.h"
#include "arena/ArenaSee.h"
#include "arena/ArenaService.h"
#include "battle/Fight.h"
#include "data/ConsumeBase.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/PriceQuestion.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenuItem.h"
#include "frame/widgets/StrokeLabel.h"
#include "home/ConsumeService.h"
#include "protocol/message.pb.h"

namespace {

/// For each minute of rest that has begun.
constexpr int MinutePrice = 10;

}  // namespace

void ArenaLayer::menuCallBack(CustomMenuItem* button) {
    // Kept beyond the tap, because reviewInfo names the opponent in its log entry by this tag.
    lastTag = button->getTag();
    switch (lastTag) {
        case Home:
            return FactorManage::switchScene(NextScene::Main);
        case Challenges:
            return openPage(new ArenaChallenge, "challenge");
        case Replays:
            return openPage(new ArenaReplay, "replay");
        case Ranking:
            return openPage(new ArenaRank, "rank");
        case PointShop:
            return openPage(new ArenaReward(BasicPopLayer::BeforePanel), "reward");
        case Look:
            isNeedTips(button->itemNumber);
            return logEvent("arena", "see_" + intToString(button->itemNumber));
        case BuyFight:
            return buyFight();
        case ClearCoolDown:
            return buyRest();
        case Rules:
            return showRule();
        default:
            // Only the tags 1 to 3 of the challenge buttons get here, and the tag is the level: 2
            // starts a fight against "2".
            fightStart(intToString(lastTag));
            logEvent("arena", "battle" + intToString(lastTag));
    }
}

void ArenaLayer::openPage(Node* page, const char* label) {
    addChild(page, 100);
    logEvent("arena", label);
}

void ArenaLayer::fightStart(const std::string& level) {
    (new Fight)->openOverScene(this)->Start(Fight::Arena, level, protocol::FIGHT_TYPE_1, 0);
}

void ArenaLayer::showRule() {
    FactorManage::showRule(getArenaText("RuleTitle"), getArenaText("RuleContent"));
    logEvent("arena", "rule");
}

// Looks at an opponent

void ArenaLayer::isNeedTips(int number) {
    // The number runs from 1 to 3, the array from 0. As long as the counts still hold, they decide
    // at once whether the look is paid for; otherwise the server is asked, and getViewNumCallback
    // decides by the places already seen.
    const FieldMap& looks = viewCounts[number - 1];
    if (looks.empty()) return getOpponents();  // the arena is still bare
    // Remembered before any question or request, since neither brings the number back to
    // seeCallback.
    selectedOpponent = number;
    // A new round or a won fight may have made all looks new.
    if (needsNews() || baseInfo.unknown.contains(Belonging::Arena))
        return ask(Asker::Player, &ArenaLayer::getViewNumCallback, &ArenaService::getViewNum, number);
    offerLook(looks.number("viewNum") != 0);
}

void ArenaLayer::getViewNumCallback() {
    if (!ErrorManage::reportError(ArenaService::errorCode)) offerLook(!ArenaSee::getSeenPlaces().empty());
}

void ArenaLayer::offerLook(bool isPaid) {
    // A look that is paid for opens directly; a first one opens when the price has been confirmed.
    isPaid ? seeCallback() : askForGold(getCost(), this, &ArenaLayer::seeCallback);
}

void ArenaLayer::askForGold(int price, Object* target, Method<Node*> confirmed) {
    askToPay(getArenaText("SeeCardTips"), price, Currency::Gold, {target, confirmed});
}

void ArenaLayer::seeCallback() {
    addChild(new ArenaSee(intToString(selectedOpponent), this), 150);
}

void ArenaLayer::reviewTiplLabel(int number) {
    // The number serves as an index below, so anything outside 1 to 3 is dropped.
    if (number < 1 || number > OpponentCount) return;
    // The tap on the look button had left its own tag, 14, here. With the opponent's number in its
    // place, a fight begun from the look is logged under the right opponent.
    lastTag = number;
    // Only a count of 0 is raised; a higher one told by the server is kept.
    if (FieldMap& looks = viewCounts[number - 1]; looks.number("viewNum") == 0) looks["viewNum"] = "1";
}

// What money buys

void ArenaLayer::buyFight() {
    if (isBare()) return getOpponents();
    // Both purchases share consumeCallMeBack, which learns from this what to order.
    buyKind = Consumption::ArenaFights;
    askToBuy(buyKind, {this, &ArenaLayer::consumeCallMeBack});
}

void ArenaLayer::buyRest() {
    if (isBare()) return getOpponents();
    if (coldLeft <= 0) return ErrorManage::showMsg(getDictText(baseInfo.textDict, "ZeroColdTime"));
    buyKind = Consumption::ArenaCoolDown;
    // The division drops the seconds and 1 is added for the minute that is running: 59 seconds
    // cost 10, 119 cost 20, and 120 already cost 30.
    askToPay(ConsumeBase().getData(int(buyKind), "1").text("description"), (coldLeft / 60 + 1) * MinutePrice,
             Currency::Money, {this, &ArenaLayer::consumeCallMeBack});
}

// If the rest has run out, going back to buyRest shows the message for that case and orders
// nothing. A purchase of fights is not held up by this check.
void ArenaLayer::consumeCallMeBack() {
    // The rest may have ended while the player made up his mind.
    if (buyKind == Consumption::ArenaCoolDown && coldLeft <= 0) return buyRest();
    ask(Asker::Player, &ArenaLayer::consumeMoneyCallback, &ConsumeService::consumeMoney, int(buyKind));
}

void ArenaLayer::consumeMoneyCallback() {
    // Nothing on the strip is changed here, because showPurchases does that when the booking is
    // announced.
    if (!ErrorManage::reportError(ConsumeService::errorCode)) logEvent("arena", "money");
}

/// Also for a purchase whose answer came too late for its callback.
void ArenaLayer::showPurchases() {
    addVipButtons();
    showFightTimes();
    const int bought = baseInfo.consumeLimits.number("jjc_time_num");
    // The new count is stored and the old one compared with it. Going from 1 to 2 means that a
    // rest was bought and ends it; after a purchase of fights the count is unchanged and the rest
    // runs on.
    if (std::exchange(restsBought, bought) < bought) endRest();
}
