/*
 * Builds the shop popup and takes a purchase from the tap to the arrival of the money. Entering
 * draws balance, VIP level and progress, then asks for the packages, which turn into buttons once
 * the reply is in. A tap hands the price to the channel; `payOk` queues the order id in
 * `openOrders`, and the id at the front is polled until `waitGetDataOk` drops it and goes on to
 * the next. `m_enabled` is the shared lock: `pay` and `followOrder` close it, and the buttons
 * ignore taps meanwhile.
 */
#include "shop/RechargeValue.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/base/Notices.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/NumberSprite.h"
#include "login/BaseSdk.h"
#include "login/PlayerInfo.h"
#include "platform/MobClickCpp.h"
#include "shop/LateOrder.h"
#include "shop/ShopService.h"
#include "shop/VipShow.h"
#include "shop/WaitForPayResultLayer.h"

namespace {

constexpr int ForSale = 1;
constexpr int MoneyForOne = 10;
constexpr int GreatBonus = 100;

// Passed to `ErrorManage::showErrorMsg` as message codes; `waitGetDataOk` also tells the two
// outcomes apart by them.
constexpr int HasArrived = -500;
constexpr int StillOnItsWay = -501;
constexpr int MostAnswers = 9;
constexpr int MostFailures = 10;
constexpr float AskAgainAfter = 1;
/// The game's own time, which does not pass while the channel's screen is open.
constexpr float ForgetPaymentAfter = 5;

}  // namespace

RechargeValue::RechargeValue() {
    touchPriority = -240;
    m_this = this;
    m_order.order_type = 3;
    m_order.user_id = baseInfo.gameUserInfo.text("user_id");
    m_order.user_name = baseInfo.gameUserInfo.text("user_name");
    m_order.create_time = m_order.update_time = OrderRecord::getCurrentTime();
    m_order.state = 4;
}

/// One that closes may outlive the opening of the next.
RechargeValue::~RechargeValue() {
    if (m_this == this) m_this = nullptr;
}

RechargeValue* RechargeValue::open() {
    BasicScene* scene = FactorManage::getScene();
    if (!scene) return nullptr;
    auto* recharge = new RechargeValue;
    recharge->setPosition(568, 320);
    scene->addChild(recharge, 500);
    return recharge;
}

void RechargeValue::onEnter() {
    touchPriority = -240;
    enterPopup();
    background = Sprite::create("shop/spbg.jpg");
    addChild(background);
    // `addProgress` places the bar by the width of `vipNumber`, which `addMoneyAndVip` creates, so
    // these two cannot change places.
    addMoneyAndVip();
    addProgress();

    menu = addStageMenu(10);
    menu->addChild(createPngPressItem(this, "common/return", &RechargeValue::close, {1088, 592}));
    menu->addChild(createPngPressItem(this, "shop/vipbtn", &RechargeValue::showVip, {960, 536}));
    enterAction(this);

    // `changeMoney` writes to the labels and the bar without a null check, so the notice is
    // observed only after they exist. The menu too has to be there before the reply adds packages
    // to it.
    notices::observe(this, &RechargeValue::changeMoney, ServiceBase::BookedNotice);
    ask(Asker::Screen, &RechargeValue::reChargeCallback, &ShopService::reCharge);
}

void RechargeValue::addMoneyAndVip() {
    constexpr float top = 540;
    float x = 178;
    if (Sprite* icon = addImageSprite(background, "task/money.png", {x, top}, 0, false)) {
        icon->setAnchor({0, 0.5f});
        icon->setScale(0.4f);
        x += icon->getSize().width * 0.4f + 6;
    }
    moneyLabel = addStrokeLabelAt(background, baseInfo.gameUserInfo.text("game_money"), Color::White, 24, {x, top}, 0);

    vipPlace = {338, top};
    if (Sprite* badge = addImageSprite(background, "shop/vip.png", {338, top - 4}, 0, true)) {
        badge->setAnchor({0, 0.5f});
        vipPlace.x += badge->getSize().width + 18;
    }
    showVipLevel();
}

void RechargeValue::showVipLevel() {
    if (vipNumber) vipNumber->removeFromParent();
    vipNumber = NumberSprite::create();
    vipNumber->createByNum(baseInfo.vipLevel, "", "lv", 64, 12, false);
    vipNumber->setScale(0.6f);
    vipNumber->showLeft();
    vipNumber->setPosition(vipPlace);
    background->addChild(vipNumber);
}

void RechargeValue::addProgress() {
    const Point middle(vipPlace.x + vipNumber->getContentSize().width + 150, 536);
    if (Sprite* frame = addImageSprite(background, "shop/progressbg.png", middle, 0, true)) frame->setScale(0.8f, 1);
    progressBar = ProgressBar::create("shop/progress.png");
    progressBar->setScale(0.8f, 1);
    progressBar->setPosition(middle);
    background->addChild(progressBar, 5);
    progressLabel = addCenteredStrokeLabel(background, "", Color::White, 20, middle, 10);
    changeMoney();
}

void RechargeValue::changeMoney() {
    resetStrokeLabelText(moneyLabel, baseInfo.gameUserInfo.text("game_money"));
    const int next = getNextMoney();
    // Multiplied in 64 bits so that a large sum does not overflow, then divided as integers: 399
    // of 1000 shows 39 percent.
    progressBar->setPercentage(float(int64_t(baseInfo.buyMoney) * 100 / next));
    resetStrokeLabelText(progressLabel, intToString(baseInfo.buyMoney) + "/" + intToString(next));
    // Comes after `getNextMoney`, which may have raised `baseInfo.vipLevel`; earlier it would draw
    // the old level.
    showVipLevel();
}

int RechargeValue::getNextMoney() {
    const int level = ShopService::getEarnedVipLevel();
    // The level only rises here: a lower earned level leaves `baseInfo.vipLevel` alone.
    if (baseInfo.vipLevel < level) {
        baseInfo.vipLevel = level;
        if (PlayerInfo::pRet) PlayerInfo::pRet->addVip();
    }
    // From the top level on, the last entry of the table stays the goal, so a high level cannot
    // index beyond it.
    return ShopService::VipMoney[std::min(level, int(std::size(ShopService::VipMoney)) - 1)];
}

void RechargeValue::reChargeCallback() {
    if (ShopService::errorCode > 0) return ErrorManage::showErrorMsg(ShopService::errorCode);
    int slot = 0;
    bool skipped = false;
    for (const FieldMap& package : ShopService::vresult) {
        if (package.number("type") == ForSale)
            addPackage(package, skipped ? slot - 1 : slot);
        else
            skipped = true;
        ++slot;
    }
}

void RechargeValue::addPackage(const FieldMap& package, int slot) {
    const int64_t plain = int64_t(package.number("money")) * MoneyForOne;
    const int64_t given = package.number("gamemoney");
    // Percent on top of the plain amount: money 30 makes 300 plain, so 360 given is 20 and 600
    // given is 100, which is great. A price of 0 is never great and is not divided by.
    const bool great = plain > 0 && given * 100 / plain - 100 >= GreatBonus;

    // Four to a row, filling downwards: slot 5 lands at 508 + 145 = 653 and 355 - 192 = 163.
    CustomMenuItem* item = createPngPressItem(this, "shop/rechargeframe", &RechargeValue::pay,
                                              {508.0f + float(slot % 4) * 145, 355.0f - float(slot / 4) * 192});
    item->itemId = package.text("name");
    item->itemValue = package.text("money");
    menu->addChild(item, great ? 5 : 2);

    if (Sprite* plate = addImageSprite(item, "shop/gold.png", {65, 23}, 0, false)) {
        addCenteredStrokeLabel(plate, std::to_string(plain), Color::White, 24, {48, 48});
        const std::string price = package.text("money") + " " + getDictText(baseInfo.textDict, "RMB");
        Label* cost = createLabel(price, Color::White, 22);
        cost->setPosition(48, 17);
        plate->addChild(cost);
    }
    if (Sprite* gems = addImageSprite(item, "task/money.png", {65, 98}, 0, false)) gems->setScale(0.67f);
    addBonus(item, plain, given);
}

void RechargeValue::addBonus(Node* item, int64_t plain, int64_t given) {
    Sprite* ribbon = addImageSprite(item, "shop/give.png", {65, 145}, 0, false);
    if (!ribbon) return;
    // Rounded down, so less than one percent counts as nothing: 302 given for 300 is 100 - 100 = 0
    // and gets the `NoGive` caption.
    const int64_t bonus = plain > 0 ? given * 100 / plain - 100 : 0;
    const std::string more = std::to_string(given - plain);
    auto caption = [](const char* key) { return getDictText(baseInfo.textDict, key); };
    constexpr Point place(68, 18);
    if (bonus <= 0) {
        addCenteredStrokeLabel(ribbon, caption("NoGive"), Color::White, 24, place);
    } else if (bonus < GreatBonus) {
        addCenteredStrokeLabel(ribbon, caption("Give") + more, baseInfo.colorGold, 24, place);
    } else {
        addCenteredStrokeLabel(ribbon, caption("OneGive") + more, baseInfo.colorOrange, 32, place)
            ->runAction(Action::forever(Action::sequence({Action::scaleTo(1, 0.75f), Action::scaleTo(1, 1)})));
    }
}

void RechargeValue::close() {
    if (m_enabled) exitAction(this);
}

void RechargeValue::showVip() {
    if (!m_enabled) return;
    logEvent("money", "vipshow");
    addChild(new VipShow(touchPriority - 2), 100);
}

/// The channel answers through BaseSdk: with `payOk`, or by letting the buttons work again.
void RechargeValue::pay(Node* package) {
    if (!m_enabled) return;
    // Locks paying, closing and the VIP page until the channel answers, the timer runs out or the
    // order is settled.
    m_enabled = false;
    // Should the game go on without an answer, the player is not locked in here.
    scheduleOnce(&RechargeValue::payForgotten, ForgetPaymentAfter);

    m_order.create_time = m_order.update_time = OrderRecord::getCurrentTime();
    m_order.notify_url = "http://" + baseInfo.loginServerHost + ":8080/admin/pay/quova";
    // The sender is the item made in `addPackage`, whose `itemValue` is the price as text.
    const int price = stringToInt(static_cast<CustomMenuItem*>(package)->itemValue);
    BaseSdk::paySDK(false, float(price), 0, m_order.user_id, m_order.user_name, baseInfo.gameUserInfo.text("level"),
                    m_order.user_id + "," + baseInfo.gameServerHost, m_order.notify_url, "10");
}

void RechargeValue::payOk() {
    if (!m_orderId.empty()) paidOrders.insert(m_orderId);
    // Otherwise the timer set in `pay` could unlock the buttons in the middle of the polling.
    unschedule(&RechargeValue::payForgotten);
    OrderRecord::saveOrderToDB(m_order);
    umeng::MobClickCpp::pay(1, 23, m_order.amount);
    openOrders.push_back(m_orderId);
    // An order is being polled already; `waitGetDataOk` starts this one when it reaches the front.
    if (openOrders.size() > 1) return;
    // An answer that settles the order within a tenth of a second cancels this, and the waiting
    // layer is never made.
    scheduleOnce(&RechargeValue::waitGetData, 0.1f);
    followOrder();
}

void RechargeValue::followOrder() {
    // Locked again, as `payForgotten` may have opened the buttons before the channel reported.
    m_enabled = false;
    m_pollCount = 0;
    failedTries = 0;
    getDataByOrder();
}

void RechargeValue::getDataByOrder() {
    ask(Asker::Player, &RechargeValue::getDataByOrderOk, &ShopService::getDataByOrder, openOrders.front());
}

void RechargeValue::getDataByOrderOk() {
    if (ShopService::errorCode != 0) return tryAgain();
    // Failures count only in a row, while `m_pollCount` goes on adding up across them: eight
    // answers, a failure and one more answer end the polling.
    failedTries = 0;
    ++m_pollCount;
    if (ShopService::nResult != 0) {
        waitGetDataOk(HasArrived);
    } else if (m_pollCount == MostAnswers) {
        waitGetDataOk(StillOnItsWay);
    } else {
        scheduleOnce(&RechargeValue::getDataByOrder, AskAgainAfter);
    }
}

void RechargeValue::tryAgain() {
    if (++failedTries == MostFailures)
        waitGetDataOk(StillOnItsWay);
    else
        scheduleOnce(&RechargeValue::getDataByOrder, AskAgainAfter);
}

void RechargeValue::waitGetData() {
    m_waitLayer = new WaitForPayResultLayer("");
    addChild(m_waitLayer, 200);
}

void RechargeValue::waitGetDataOk(int message) {
    if (message == StillOnItsWay) {
        // Kept until the queue is empty: if the first of two orders is late and the second
        // arrives, the one message is still `StillOnItsWay`.
        somethingIsLate = true;
        // Has to come before the pop, which takes the id from the front.
        LateOrder::follow(openOrders.front());
    }
    openOrders.pop_front();
    if (!openOrders.empty()) return followOrder();

    // One word for all that were paid.
    ErrorManage::showErrorMsg(std::exchange(somethingIsLate, false) ? StillOnItsWay : HasArrived);
    m_enabled = true;
    // The answer can come before the waiting layer does; without this the layer would appear
    // afterwards and stay.
    unschedule(&RechargeValue::waitGetData);
    if (m_waitLayer) m_waitLayer->removeFromParent();
    m_waitLayer = nullptr;
}
