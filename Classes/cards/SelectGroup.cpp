/*
 * Shows the player's card groups in eight rows and turns a tap on one into a request that it
 * fight, or into a move to it on the building screen. showCardGroup rebuilds both menus from
 * session data, on entry and again after a CardsNotice. A tap goes through okMenuItemCallback to
 * choose, which asks the server or leaves at once; after a request, closing is left to
 * followGroups. `selectedGroupId` and `choosing` carry the choice from the tap to that notice.
 * Buying room takes a second path, from the "+" button through askToBuy to ConsumeService.
 */
#include "cards/SelectGroup.h"

#include <utility>

#include "battle/FrontCard.h"
#include "cards/CardGroupLayer.h"
#include "cards/GroupService.h"
#include "engine/base/Notices.h"
#include "frame/dialogs/PriceQuestion.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/CustomMenu.h"
#include "home/ConsumeService.h"
#include "login/PlayerInfo.h"

namespace {

constexpr int RowCount = 8;
constexpr int MostPurchases = 2;
constexpr int TooManyPurchases = 607;
constexpr float Border = 20;
constexpr Color Closed{96, 96, 96};

const char* const Refused = "no";

}  // namespace

SelectGroup::SelectGroup(NextScene opener, std::string shownGroupId)
    : building(opener == NextScene::CardGroup), selectedGroupId(std::move(shownGroupId)) {
    // Must be set before onEnter, which registers the touch and creates both menus with it.
    touchPriority = -135;
}

void SelectGroup::onEnter() {
    BasicPopLayer::onEnter();
    registerTouch(touchPriority, true);
    panel = Sprite::create("common/groupcontain.png");
    panel->setPosition(0, 320);
    addChild(panel);
    for (CustomMenu** menu : {&groupMenu, &buyMenu}) {
        *menu = CustomMenu::create(touchPriority);
        (*menu)->setPosition(0, 0);
        panel->addChild(*menu, 2);
    }
    showCardGroup();
    // Comes last because followGroups may redraw, and that needs the panel and both menus.
    notices::observe(this, &SelectGroup::followGroups, CardsNotice);
}

void SelectGroup::onExit() {
    notices::stopObserving(this, CardsNotice);
    BasicPopLayer::onExit();
}

void SelectGroup::showCardGroup() {
    groupMenu->removeAllChildren();
    // The held button was one of the children just removed; addGroup sets the pointer again if the
    // marked group is still there.
    groupMenu->heldItem = nullptr;
    buyMenu->removeAllChildren();
    const bool hasRow = baseInfo.gameUserInfo.number("max_card_group") < RowCount;
    // The "+" needs both a free row and a purchase left: with room for 8 groups, or after 2
    // purchases, it is not drawn.
    if (hasRow && ConsumeService::getBought(Consumption::CardGroup) < MostPurchases) addPurchase();
    for (int row = 0; row < RowCount; ++row) addGroup(row);
}

Point SelectGroup::getRowPoint(int row) const {
    const Size size = panel->getSize();
    // Gives the middle of one of eight equal strips between the borders. On a panel 640 high, row
    // 0 lies at 600 * 0.5 / 8 + 20 = 57.5 and row 7 at 582.5.
    return {size.width / 2, (size.height - 2 * Border) * (float(row) + 0.5f) / RowCount + Border};
}

void SelectGroup::addGroup(int row) {
    const FieldMap& group = getCardGroup(row);
    if (group.empty() && !building) return;
    const FrontCard* leader = findGroupLeader(row);
    // Outside the building screen a group without a leader is drawn grey, and its `itemValue`
    // makes okMenuItemCallback ignore the tap.
    const bool refused = !leader && !building;
    const std::string caption = group.empty() ? getDictText(baseInfo.textDict, "NoGroup") : group.text("name");
    const Point point = getRowPoint(row);
    CustomMenuItem* button = createPngCaptionItem(this, "button/cardgroup", &SelectGroup::okMenuItemCallback, caption,
                                                  point, {0.5f, 0.5f}, refused ? Closed : Color::White);
    groupMenu->addChild(button);
    if (refused) {
        button->setColor(Closed);
        button->itemValue = Refused;
    }
    button->itemId = group.text("group_id");
    if (!leader) return;

    // Seen only while the button is pressed, in the same place beside the panel for all.
    auto* picture = new FrontCard(false, true);
    picture->cardId = leader->cardId;
    picture->cardScale = 1.3f;
    picture->initBody();
    picture->setFlippedX(false);
    picture->setAnchor({0, 0});
    picture->setPosition(Point(390, -30) - point);
    button->getSelectedPicture()->addChild(picture, 10);
    // Marks one button at most: the group selected here, or the current one as long as nothing is
    // selected.
    if (button->itemId != (selectedGroupId.empty() ? PlayerInfo::getGroupID() : selectedGroupId)) return;
    groupMenu->heldItem = button;
    button->select();
}

void SelectGroup::okMenuItemCallback(CustomMenuItem* button) {
    if (button->itemValue == Refused) return;
    groupMenu->heldItem = button;
    selectedGroupId = button->itemId;
    choosing = false;
    choose();
}

/// Once more when he has said whether to save the group on show, which makes way for another one.
void SelectGroup::choose() {
    auto* deck = building ? static_cast<CardGroupLayer*>(getParent()) : nullptr;
    // True only on the building screen, when the tapped row has a group and it is not the one on
    // show there. The cast above relies on the parent being a CardGroupLayer whenever `building`
    // is set.
    const bool isOther = deck && !selectedGroupId.empty() && selectedGroupId != deck->getGroupId();
    if (isOther && deck->asksToSave([this] { choose(); })) return;
    // While the game does not know which one fights, the server is told.
    const bool fights = selectedGroupId == PlayerInfo::getGroupID() && !baseInfo.isInDoubt();
    // An example: group 3 fights and 7 is tapped, so `choosing` is set and the server is asked. If
    // 3 is tapped while the building screen shows 7, nothing is asked and leaveToGroup runs at
    // once. A tap on a row without a group id does neither.
    choosing = !fights && !selectedGroupId.empty();
    if (choosing && deck) deck->awaitGroup(selectedGroupId);
    if (choosing)
        ask(Asker::Player, &SelectGroup::setDefaultCardGroupCallback, &GroupService::setDefaultCardGroup,
            baseInfo.gameUserInfo.text("user_id"), selectedGroupId, !FactorManage::isAt(NextScene::Arena));
    else if (isOther)
        leaveToGroup();
}

void SelectGroup::setDefaultCardGroupCallback() {
    // Does not close the panel: followGroups does that once PlayerInfo names the chosen group.
    ErrorManage::reportError(GroupService::errorCode);
}

/// Also when the answer to his choice was lost.
void SelectGroup::followGroups() {
    // A notice that comes before the chosen group is the current one only redraws the rows, with
    // the choice still marked.
    if (choosing && selectedGroupId == PlayerInfo::getGroupID()) return leaveToGroup();
    showCardGroup();
}

void SelectGroup::leaveToGroup() {
    PlayerInfo::setGroupID(selectedGroupId);
    // The parent has to be told before removeFromParent, which ends the link to it.
    if (building) static_cast<CardGroupLayer*>(getParent())->updateGroupIndex(selectedGroupId);
    removeFromParent();
}

// Room for one more

void SelectGroup::addPurchase() {
    // Rows count from 0, so `max_card_group` is itself the index of the first row not yet paid
    // for: with room for 5 groups, the button stands on row 5, the sixth.
    const Point point = getRowPoint(baseInfo.gameUserInfo.number("max_card_group")) + Point(150, 0);
    CustomMenuItem* button = createPngPressItem(this, "common/+", &SelectGroup::menuItemCallback, point);
    button->setScale(1.2f);
    buyMenu->addChild(button);
}

void SelectGroup::menuItemCallback() {
    // Checked again at the tap, because the count may have changed since the button was drawn.
    if (ConsumeService::getBought(Consumption::CardGroup) >= MostPurchases)
        return ErrorManage::showErrorMsg(TooManyPurchases);
    askToBuy(Consumption::CardGroup, {this, &SelectGroup::consumeCallMeBack});
}

void SelectGroup::consumeCallMeBack() {
    ask(Asker::Player, &SelectGroup::consumeMoneyCallback, &ConsumeService::consumeMoney, int(Consumption::CardGroup));
}

void SelectGroup::consumeMoneyCallback() {
    ErrorManage::reportError(ConsumeService::errorCode);
}
