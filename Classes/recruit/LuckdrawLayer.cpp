/*
 * Runs the lucky draw from loading the wheel to showing the prize. getData fetches the state, from
 * which createRewardOk fills the ring and offers the free draw. A tap goes through
 * luckmenuCallBack, which checks draws and money, to checkluckdraw, which asks for the prizes;
 * getluckdrawOk then either sends the light round or shows the result at once. Two locks hold back
 * the next draw: buttonsEnabled is off while the light runs, and drawMenu stays hidden until
 * openButtons has seen a pause.
 */
#include "recruit/LuckdrawLayer.h"

#include <algorithm>

#include "engine/base/Notices.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/Currency.h"
#include "frame/widgets/CustomMenu.h"
#include "shop/Discount.h"
#include "shop/ShopService.h"

namespace {

// The ring is filled only by a reply with exactly this many prizes, which belong to the places in
// `slots` by index.
constexpr int SlotCount = 14;
constexpr int OnePrice = 30;
constexpr int TenPrice = 270;
// Both are shown through ErrorManage like the codes of a reply, but are found here, before
// anything is asked.
constexpr int NoDrawsLeft = 624;
constexpr int NoMoney = 601;
/// Whoever taps twice a second has not paused, and for half a second after a prize has closed his taps are not heard.
constexpr float Pause = 0.9f;

/// Clockwise from the upper left corner.
constexpr Point slots[SlotCount] = {
    {-78, 202}, {38, 202},  {154, 202}, {270, 202}, {386, 202}, {386, 102}, {386, 2},
    {386, -98}, {270, -97}, {154, -97}, {38, -97},  {-78, -97}, {-78, 3},   {-78, 103},
};

}  // namespace

// The texts come first because the interface reads them, and the interface comes before the
// notices because showAmounts writes into its labels.
void LuckdrawLayer::onEnter() {
    enterPopup();
    drawTexts = Dictionary::fromFile("plist/draw.plist");
    luckdrawterface();
    notices::observe(this, &LuckdrawLayer::showAmounts, ServiceBase::BookedNotice);
    notices::observe(this, &LuckdrawLayer::getData, ServiceBase::LateNotice);
    enterAction(this);
    getData();
}

Sprite* LuckdrawLayer::addIcon(const char* picture, Point point, float scale) {
    Sprite* icon = addImageSprite(this, picture, point, -1, false);
    if (icon) icon->setScale(scale);
    return icon;
}

StrokeLabel* LuckdrawLayer::addNumber(const std::string& text, Point point) {
    return addCenteredStrokeLabel(this, text, Color::White, 30, point);
}

CustomMenuItem* LuckdrawLayer::addButton(Node* menu, const char* picture, Point point, Button tag) {
    CustomMenuItem* item = createPngPressItem(this, picture, &LuckdrawLayer::luckmenuCallBack, point);
    menu->addChild(item, 0, tag);
    return item;
}

void LuckdrawLayer::luckdrawterface() {
    if (Sprite* frame = addIcon("common/bg.png", {0, 0}, 1)) frame->setScale(1.13f, 1.08f);
    addIcon("luckdraw/luckdraw.jpg", {0, 0}, 1);
    addIcon("luckdraw/middle.png", {155, 0}, 1);

    const std::string vip = getDictText(drawTexts, "LuckdrawVip1") + intToString(baseInfo.vipLevel) +
                            getDictText(drawTexts, "LuckdrawVip2");
    StrokeLabel* caption = addStrokeLabelAt(this, vip, Color::White, 20, {6, 0}, 0);
    // Empty until the state has come, since the number of draws is not known before. It begins 5
    // beyond the measured end of the caption, whose width varies with the VIP level.
    luckNumLabel = addStrokeLabelAt(this, "", {0, 255, 0}, 20, {6 + caption->getSize().width + 5, 0}, 0);
    addPrices();

    addButton(addPopupMenu(10), "common/close", {480, 280}, Close);
    drawMenu = addPopupMenu(10);
    oneItem = addButton(drawMenu, "luckdraw/one", {80, -230}, OneDraw);
    addButton(drawMenu, "luckdraw/ten", {300, -230}, TenDraws);
    // Lies exactly on the button for one draw; offerFreeDraw sees to it that only one of the two
    // is visible.
    freeItem = addButton(drawMenu, "luckdraw/freeluckdraw", {80, -230}, FreeDraw);
    freeItem->setVisible(false);
}

void LuckdrawLayer::addPrices() {
    addIcon("task/money.png", {-430, 240}, 0.6f);
    moneyLabel = addNumber(intToString(getOwned(Currency::Money)), {-350, 240});
    oneCostIcon = addIcon("task/money.png", {60, -165}, 0.4f);
    oneCostLabel = addNumber(intToString(OnePrice), {110, -165});
    addIcon("task/money.png", {280, -165}, 0.4f);
    addNumber(intToString(TenPrice), {330, -165});
    // 270 * 100 / (10 * 30) = 90, which the ribbon shows as 9 tenths.
    addDiscount(this, TenPrice * 100 / (10 * OnePrice), {424, -214}, 30, 10);
}

void LuckdrawLayer::getData() {
    ask(Asker::Screen, &LuckdrawLayer::createRewardOk, &ShopService::getLuckdraw);
}

// May run more than once, as getData is called on entering, on a late notice and by a tap before
// the state is there. Amounts and free draw are renewed each time, but the ring is built only
// once.
void LuckdrawLayer::createRewardOk() {
    if (ShopService::errorCode > 0) return ErrorManage::showErrorMsg(ShopService::errorCode);
    // Has to be set before showAmounts, which otherwise leaves out the number of draws.
    stateLoaded = true;
    showAmounts();
    offerFreeDraw(ShopService::freeluck == 1);
    if (!slotPrizes.empty() || ShopService::viresult.size() != SlotCount) return;
    for (const RewardMap& prize : ShopService::viresult) {
        // A prize that shows nothing still takes its entry, so that an index in slotPrizes is also
        // one in `slots`.
        slotPrizes.emplace_back(prize);
        slotPrizes.back().addTo(this, slots[slotPrizes.size() - 1], true);
    }
}

void LuckdrawLayer::showAmounts() {
    if (stateLoaded) resetStrokeLabelText(luckNumLabel, intToString(ShopService::ilucknum));
    resetStrokeLabelText(moneyLabel, intToString(getOwned(Currency::Money)));
}

void LuckdrawLayer::offerFreeDraw(bool free) {
    freeItem->setVisible(free);
    oneItem->setVisible(!free);
    oneCostLabel->setVisible(!free);
    if (oneCostIcon) oneCostIcon->setVisible(!free);
    // Made on the first call and from then on only shown or hidden.
    if (!freeLabel) freeLabel = addNumber(getDictText(drawTexts, "Luckdrawfree"), {75, -165});
    freeLabel->setVisible(free);
}

void LuckdrawLayer::luckmenuCallBack(Node* button) {
    // While the light runs this holds for Close too, so the wheel cannot be left before the prize
    // is shown.
    if (!buttonsEnabled) return;
    const auto mode = Button(button->getTag());
    if (mode == Close) return exitAction(this);
    // Without the state a tap only asks for it again; the draw itself needs another tap.
    if (!stateLoaded) return getData();
    // Ten draws need 10 left and 270 money, a single one 1 and 30. The free draw skips both
    // checks.
    if (mode != FreeDraw) {
        if (ShopService::ilucknum < (mode == TenDraws ? 10 : 1)) return ErrorManage::showErrorMsg(NoDrawsLeft);
        if (getOwned(Currency::Money) < (mode == TenDraws ? TenPrice : OnePrice))
            return ErrorManage::showErrorMsg(NoMoney);
    }
    checkluckdraw(mode);
}

void LuckdrawLayer::checkluckdraw(Button mode) {
    // Kept for getluckdrawOk, since the request has the same arguments for a free draw as for a
    // paid single one.
    drawMode = mode;
    ask(Asker::Player, &LuckdrawLayer::getluckdrawOk, &ShopService::getPrize, baseInfo.gameUserInfo.text("user_name"),
        mode == TenDraws ? 10 : 1);
}

void LuckdrawLayer::getluckdrawOk() {
    const int code = ShopService::errorCode;
    // The server may have made it without an answer; the next would not be free.
    if (drawMode == FreeDraw && (code == 0 || baseInfo.isInDoubt())) offerFreeDraw(false);
    if (code > 0) return ErrorManage::showErrorMsg(code);
    wonPrizes = ShopService::viresult;
    if (wonPrizes.empty()) return;
    // From here the menu comes back only through openButtons, so both ways of showing the prize
    // rely on it.
    drawMenu->setVisible(false);
    schedule(&LuckdrawLayer::openButtons);
    const int slot = drawMode == TenDraws ? -1 : findSlot();
    if (slot < 0)
        showResult();
    else
        rotationLuck(slot);
}

void LuckdrawLayer::showResult() {
    auto* result = new Luckdraw;
    result->previousPopup = this;
    result->prizes = wonPrizes;
    getParent()->addChild(result, 100);
    // Ends the lock of the light but does not bring the buttons back: openButtons starts to count
    // only when touches can reach the wheel again.
    buttonsEnabled = true;
}

/// A finger that goes on tapping, through the light and its prize, would pay for the next draw.
void LuckdrawLayer::openButtons(float seconds) {
    const bool free = buttonsEnabled && Director::get().getTouches().canReach(this);
    // Only an unbroken stretch counts. After 0.8 seconds of quiet, a single step in which the
    // wheel is covered starts it again from 0.
    quietSeconds = free ? quietSeconds + seconds : 0;
    if (quietSeconds < Pause) return;
    unschedule(&LuckdrawLayer::openButtons);
    drawMenu->setVisible(true);
}

bool LuckdrawLayer::onTouchBegan(Touch*) {
    quietSeconds = 0;
    return true;
}

/// The first that shows the prize or, of several kinds at once, holds as much of it; -1 when none does.
int LuckdrawLayer::findSlot() const {
    if (wonPrizes.size() != 1) return -1;
    const LuckPrize won(wonPrizes.front());
    const auto slot = std::ranges::find_if(slotPrizes, [&](const LuckPrize& prize) {
        if (!won.cardId.empty()) return prize.cardId == won.cardId;
        // Compared with all amounts of the slot and not with what it displays: 2 knights match a
        // slot of 100 money and 2 knights, though that one shows money. The check for nothing
        // keeps an empty kind from being looked up.
        return !won.isNothing() && getReward(prize.amounts, won.kind) == won.amount;
    });
    return slot == slotPrizes.end() ? -1 : int(slot - slotPrizes.begin());
}

void LuckdrawLayer::rotationLuck(int slot) {
    if (!selectSprite) {
        selectSprite = Sprite::create("luckdraw/select.png");
        selectSprite->setPosition(slots[0]);
        addChild(selectSprite);
    }
    // Keeps the light where the last draw left it and drops the finished rounds. Left at step 31
    // it stands on 3; for slot 5 it then stops at 5 + 28 = 33, after 30 moves, and 33 % 14 is 5
    // again. As `step` is below 14 here, there is at least one full round.
    step %= SlotCount;
    stopStep = slot + 2 * SlotCount;
    buttonsEnabled = false;
    stepDelay = 0.55f;
    luckaction();
}

/// Faster and faster, and slower again over the last moves.
void LuckdrawLayer::luckaction() {
    if (step + 10 > stopStep)
        stepDelay += 0.05f;
    else if (stepDelay > 0.06f)
        stepDelay -= 0.05f;
    if (step >= stopStep) return scheduleOnce(&LuckdrawLayer::showResult, 0.5f);
    selectSprite->runAction(
        Action::sequence({Action::wait(stepDelay), Action::call(this, &LuckdrawLayer::callfunccallback)}));
}

void LuckdrawLayer::callfunccallback() {
    ++step;
    selectSprite->setPosition(slots[step % SlotCount]);
    luckaction();
}
