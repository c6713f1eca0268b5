/*
 * Lists the waiting rewards and lets the player take them. `getData` asks for them, and
 * `getRewardsCallback` copies the rows, sets the count and has the list build its rows through
 * `createRow`. Taking one reward stamps its row without asking for the list again, while taking
 * all closes the layer. Changes of the count go through `setPendingCount`, which keeps
 * `pendingCount`, the session's "reward_count" and the badge on the town in step.
 */
#include "events/Reward.h"

#include <algorithm>

#include "engine/base/Notices.h"
#include "events/RewardRow.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"
#include "frame/widgets/Stamp.h"
#include "home/MainLayer.h"
#include "home/MainService.h"

namespace {

constexpr int RowsAhead = 15;
constexpr float FlingRows = 7;

constexpr float ButtonX = 700;
// Where a heading has to end.
constexpr float BeforeButton = 625;
constexpr float BeforeCard = 440;

// Counts from the middle of the background: with a picture 1000 wide, the left edge is at 79 - 500
// = -421. The list and the cards in its rows share this window, so a card answers to touches where
// the list shows it.
Rect getWindow(const Node* background) {
    return {79 - background->getSize().width / 2, 31 - background->getSize().height / 2, 860, 394};
}

RewardCardKind getKind(const FieldMap& reward) {
    return RewardCardKind(reward.number("reward_card_type"));
}

}  // namespace

void Reward::onEnter() {
    // Set first, since the list and the cards in the rows take their priority from it.
    touchPriority = BeforePanel;
    enterPopup();
    eventTexts = Dictionary::fromFile("plist/event.plist");
    background = Sprite::create("shop/spbg.png");
    addChild(background);
    addImageSprite(this, "event/rewardword.png", {-288, 181}, 0, false);
    CustomMenu* topMenu = addPopupMenu(20);
    topMenu->addChild(createPngPressItem(this, "common/close", &Reward::cancelCallback, {400, 205}));
    topMenu->addChild(createPngPressItem(this, "event/allreceive", &Reward::receiveAllCallback, {252, 184}));
    list = RowList::create(getWindow(background), touchPriority);
    list->reach = RowsAhead;
    list->limitFling(FlingRows * RewardRow::getSize().height);
    addChild(list, 1);
    getData();
    // A late notice loads the list anew, possibly while a reward is being taken; `takenButton` is
    // weak for that reason.
    notices::observe(this, &Reward::getData, ServiceBase::LateNotice);
    enterAction(this);
}

// The list

void Reward::getData() {
    ask(Asker::Screen, &Reward::getRewardsCallback, &MainService::getRewards, baseInfo.gameUserInfo.text("user_id"));
}

void Reward::getRewardsCallback() {
    if (MainService::errorCode > 0) return ErrorManage::showErrorMsg(MainService::errorCode);
    // Has to precede `refresh`, as `createRow` reads `rows` by index. After an error both the rows
    // and the list stay as they were.
    rows = MainService::vresult;
    setPendingCount(int(rows.size()));
    list->refresh(RewardRow::getSize().height, pendingCount, [this](int index) { return createRow(index); });
}

// Needs a parent, so it must run while the layer is still attached. It only hides the badge and
// doesn't bring it back for a higher count.
void Reward::setPendingCount(int count) {
    baseInfo.tipCounts["reward_count"] = pendingCount = count;
    if (Node* badge = getParent()->getChildByTag(badgeTag); badge && count == 0) badge->setVisible(false);
}

Node* Reward::createRow(int index) {
    const FieldMap& reward = rows[index];
    const std::string& count = reward.text("reward_card_count");
    const RewardCardKind kind = getKind(reward);
    const bool hasExtra = stringToInt(count) > 0;
    const bool hasCard = hasExtra && kind == RewardCardKind::Card;

    RewardRow row;
    addHeading(row, reward, hasCard ? BeforeCard : BeforeButton);
    // The card goes in before the amounts, because `addAmounts` chooses the narrow columns only if
    // it knows of a card.
    if (hasCard) row.addCard(reward.text("reward_card_id"), count, touchPriority, getWindow(background));
    row.addAmounts(reward, {"reward_gold", "cardexp", "reward_money", "normal", "knight", "king", "special", "power",
                            "queen", "user_integral", "move", "reel"});
    // "reward_card_count" counts whatever "reward_card_type" names. A card has been added above; a
    // voucher gets its picture, and any other kind is named in words. These come last, so they
    // find no place if the amounts have filled the four columns.
    if (hasExtra && isVoucher(kind))
        row.addAmount(getVoucherPicture(kind), count);
    else if (hasExtra && !hasCard)
        row.addWords(getKindTitle(kind) + " +" + count);

    // With a picture 88 high, a row takes 100 and its heading is at 65, so y = (100 + 88) / 2 - 65
    // + 5 = 34.
    const float y = (RewardRow::getSize().height + row.getSprite()->getSize().height) / 2 - row.getHeadingY() + 5;
    CustomMenuItem* button = createPngPressItem(this, "event/receive", &Reward::receiveCallback, {ButtonX, y});
    // The button carries the reward's own id, so taking it doesn't depend on its index in a list
    // that may have been reloaded.
    button->itemId = reward.text("count_id");
    list->addRowMenu(row.getSprite())->addChild(button);
    return row.getSprite();
}

// The description starts 40 after the title and is shrunk to what is left before `end`. A title
// 150 wide puts it at 30 + 150 + 40 = 220, which leaves 220 beside a card and 405 without one.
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
    takenButton = button;
    ask(Asker::Player, &Reward::receiveRewardCallback, &MainService::receiveReward,
        baseInfo.gameUserInfo.text("user_id"), button->itemId, 0);
}

void Reward::receiveRewardCallback() {
    if (MainService::errorCode > 0) return ErrorManage::showErrorMsg(MainService::errorCode);
    // The button is gone if the list was rebuilt before the answer came. There is nothing to stamp
    // then, so the list and its count are fetched again.
    if (!takenButton) return getData();
    setPendingCount(pendingCount - 1);
    takenButton->setVisible(false);
    // The stamp hangs from the button's parent, so hiding the button doesn't hide it.
    dropStamp(takenButton->getParent(), "common/get.png", takenButton->getPosition() + Point(0, 20), 0.8f);
}

void Reward::receiveAllCallback() {
    ask(Asker::Player, &Reward::receiveAllRewardsCallback, &MainService::receiveAllRewards,
        baseInfo.gameUserInfo.text("user_id"));
}

void Reward::receiveAllRewardsCallback() {
    if (MainService::errorCode > 0) return ErrorManage::showErrorMsg(MainService::errorCode);
    // Comes before `exitAction`, because hiding the badge needs the parent.
    setPendingCount(0);
    // `mainLayer` may be null, and it is used only while the main scene is the current one.
    if (mainLayer && FactorManage::isAt(NextScene::Main)) mainLayer->getData();
    ErrorManage::showMsg(getDictText(baseInfo.textDict, "Received"));
    exitAction(this);
}
