#include "events/Reward.h"

#include <algorithm>

#include "engine/stage/Action.h"
#include "events/RewardRow.h"
#include "events/RowList.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/MainLayer.h"
#include "home/MainService.h"

namespace {

constexpr int FirstRows = 15;
constexpr int MoreRows = 10;
/// A fling ends before it can leave the rows that are built.
constexpr float FlingRows = 7;

constexpr float ButtonX = 700;
// Where a heading has to end.
constexpr float BeforeButton = 625;
constexpr float BeforeCard = 440;

Rect getWindow(const Node* background) {
    return {79 - background->getSize().width / 2, 31 - background->getSize().height / 2, 860, 394};
}

RewardCardKind getKind(const FieldMap& reward) {
    return RewardCardKind(reward.number("reward_card_type"));
}

}  // namespace

void Reward::onEnter() {
    touchPriority = -132;  // before the player's panel and its button
    enterPopup();
    eventTexts = Dictionary::fromFile("plist/event.plist");
    background = Sprite::create("shop/spbg.png");
    addChild(background);
    addImageSprite(this, "event/rewardword.png", {-288, 181}, 0, false);
    CustomMenu* topMenu = addPopupMenu(20);
    topMenu->addChild(createPngPressItem(this, "common/close", &Reward::cancelCallback, {400, 205}));
    topMenu->addChild(createPngPressItem(this, "event/allreceive", &Reward::receiveAllCallback, {252, 184}));
    getData();
    enterAction(this);
}

bool Reward::onTouchBegan(Touch*) {
    if (scrollView && loadThreshold - scrollView->getContentOffset().y < FlingRows * rowSize.height)
        addDownData(MoreRows);
    return true;
}

// The list

void Reward::getData() {
    MainService* service = MainService::getInstance();
    if (service->getRewards(baseInfo.gameUserInfo.text("user_id")))
        startCheckState(&Reward::getRewardsCallback, nullptr, service, true);
    else
        scheduleOnce(&Reward::getData, 0.2f);  // the town is still asking for its badges
}

void Reward::getRewardsCallback() {
    if (MainService::errorCode > 0) return ErrorManage::showErrorMsg(MainService::errorCode);
    rows = MainService::vresult;
    pendingCount = int(rows.size());
    rowSize = RewardRow::getSize();

    scrollView =
        createRowList(getWindow(background), {rowSize.width, rowSize.height * float(pendingCount)}, touchPriority);
    scrollView->flingLimit = FlingRows * rowSize.height;
    scrollView->limitFling = true;
    addChild(scrollView, 1);
    // The pop-up has to see a drag that begins on a button too.
    rowMenu = CustomMenu::create(false, touchPriority - 1);
    rowMenu->clipRect = getStageWindow(getWindow(background));
    rowMenu->dragCheckY = true;
    rowMenu->setPosition(0, 0);
    scrollView->getContainer()->addChild(rowMenu, 20);

    loadThreshold = scrollView->getContentOffset().y;
    addDownData(FirstRows);
}

void Reward::addDownData(int count) {
    loadedCount = std::min(loadedCount + count, int(rows.size()));
    loadThreshold += MoreRows * rowSize.height;
    schedule(&Reward::createNextRow);
}

void Reward::createNextRow() {
    if (builtCount == loadedCount) return unschedule(&Reward::createNextRow);
    createRow(builtCount++);
}

void Reward::createRow(int index) {
    const FieldMap& reward = rows[index];
    const std::string& count = reward.text("reward_card_count");
    const RewardCardKind kind = getKind(reward);
    const bool hasExtra = stringToInt(count) > 0;
    const bool hasCard = hasExtra && kind == RewardCardKind::Card;

    RewardRow row(scrollView->getContainer(), index, int(rows.size()));
    addHeading(row, reward, hasCard ? BeforeCard : BeforeButton);
    if (hasCard) row.addCard(reward.text("reward_card_id"), count, touchPriority, rowMenu->clipRect);
    row.addAmounts(reward, {"reward_gold", "cardexp", "reward_money", "normal", "knight", "king", "special", "power",
                            "queen", "user_integral", "move", "reel"});
    if (hasExtra && isVoucher(kind))
        row.addAmount(getVoucherPicture(kind), count);
    else if (hasExtra && !hasCard)
        row.addWords(getDictText(eventTexts, "Type" + intToString(int(kind))) + " +" + count);

    const float top = float(int(rows.size()) - index) * rowSize.height;
    CustomMenuItem* button =
        createPngPressItem(this, "event/receive", &Reward::receiveCallback, {ButtonX, top - row.getHeadingY() + 5});
    button->itemId = reward.text("count_id");
    rowMenu->addChild(button);
}

void Reward::addHeading(const RewardRow& row, const FieldMap& reward, float end) {
    Point place(30, row.getHeadingY());
    const std::string title = getDictText(eventTexts, "Reward" + reward.text("rule_num"));
    place.x += addStrokeLabelAt(row.getSprite(), title, BaseInfo::colorYellow, 24, place, 0)->getSize().width + 40;
    if (reward.text("description").empty()) return;
    shrinkToWidth(addStrokeLabelAt(row.getSprite(), reward.text("description"), Color::White, 24, place, 0),
                  end - place.x);
}

// Taking

void Reward::receiveCallback(CustomMenuItem* button) {
    if (MainService::getInstance()->receiveReward(baseInfo.gameUserInfo.text("user_id"), button->itemId, 0))
        startCheckState(&Reward::receiveRewardCallback, button, MainService::getInstance(), true);
}

void Reward::receiveRewardCallback(CustomMenuItem* button) {
    if (MainService::errorCode > 0) return ErrorManage::showErrorMsg(MainService::errorCode);
    baseInfo.tipCounts["reward_count"] = --pendingCount;
    if (Node* badge = getParent()->getChildByTag(badgeTag); badge && pendingCount == 0) badge->setVisible(false);
    button->setVisible(false);
    addStamp(button->getPosition() + Point(0, 20));
}

void Reward::addStamp(Point point) {
    Sprite* stamp = addImageSprite(scrollView->getContainer(), "common/get.png", point, 200, false);
    if (!stamp) return;
    stamp->setRotation(-30);
    stamp->setScale(2);
    stamp->runAction(
        Action::sequence({Action::scaleTo(0.1f, 0.8f), Action::scaleTo(0.04f, 0.85f), Action::scaleTo(0.04f, 0.8f)}));
}

void Reward::receiveAllCallback() {
    if (!receiveAllEnabled || !MainService::getInstance()->receiveAllRewards(baseInfo.gameUserInfo.text("user_id")))
        return;
    receiveAllEnabled = false;
    unschedule(&Reward::getData);
    startCheckState(&Reward::receiveAllRewardsCallback, nullptr, MainService::getInstance(), true);
}

void Reward::receiveAllRewardsCallback() {
    receiveAllEnabled = MainService::errorCode > 0;
    if (receiveAllEnabled) return ErrorManage::showErrorMsg(MainService::errorCode);
    if (rowMenu) rowMenu->setClosedToTouches(true);
    if (mainLayer && FactorManage::isAt(NextScene::Main)) mainLayer->getData();
    ErrorManage::showMsg(getDictText(baseInfo.textDict, "Received"));
    scheduleOnce(&Reward::cancelCallback, 1);
}
