#include "events/EventRule.h"

#include <climits>
#include <utility>

#include "data/StoryBase.h"
#include "events/EventService.h"
#include "events/RewardCycle.h"
#include "events/RewardRow.h"
#include "events/RowList.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"

namespace {

constexpr Rect Window{-410, -270, 860, 394};
/// The rule whose value is money.
constexpr int RechargeRule = 10;

}  // namespace

EventRule::EventRule(std::string eventId, std::string rewardCycle, int touchPriority)
    : eventId(std::move(eventId)), rewardCycle(std::move(rewardCycle)) {
    this->touchPriority = touchPriority;
}

void EventRule::onEnter() {
    enterPopup();
    eventTexts = Dictionary::fromFile("plist/event.plist");
    addImageSprite(this, "shop/spbg.png", {0, 0}, 0, false);
    addImageSprite(this, "event/ruletitle.png", {-246, 184}, 5, false);
    addPopupMenu(10)->addChild(createPngPressItem(this, "common/close", &EventRule::menuCallBack, {400, 220}));
    if (eventId == "invitation")
        addAlignedStrokeLabelAt(this, getDictText(eventTexts, "NewInvite"), BaseInfo::colorYellow2, 20, {120, 180},
                                {460, 48}, Align::Left, VerticalAlign::Center, 2)
            ->setAnchor({0.5f, 0.5f});
    getData();
    enterAction(this);
}

void EventRule::getData() {
    EventService* service = EventService::getInstance();
    if (service->getEventRule(eventId, EventService::Prizes))
        startCheckState(&EventRule::getDataOk, nullptr, service, true);
}

void EventRule::getDataOk() {
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    rules = EventService::vresult;
    const Size row = RewardRow::getSize();
    BarScrollView* list = createRowList(Window, {row.width, row.height * float(rules.size())}, touchPriority);
    addChild(list, 0);
    listContainer = list->getContainer();
    schedule(&EventRule::createRow, 0.02f);
}

void EventRule::createRow() {
    if (nextRow == int(rules.size())) return unschedule(&EventRule::createRow);
    const FieldMap& rule = rules[nextRow];
    RewardRow row(listContainer, nextRow++, int(rules.size()));
    addCondition(row.getSprite(), rule);
    addStrokeLabelAt(row.getSprite(), getDictText(eventTexts, "Reward"), BaseInfo::colorYellow, 24,
                     {30, row.getHeadingY()}, 0);
    if (RewardCardKind(rule.number("reward_card_type")) == RewardCardKind::Card)
        row.addCard(rule.text("reward_card_id"), "1", touchPriority, getStageWindow(Window));
    row.addAmounts(rule, {"reward_gold", "reward_money", "move", "reel", "card_exp", "normal", "knight", "king",
                          "special", "power", "queen"});
}

void EventRule::addCondition(Node* row, const FieldMap& rule) {
    const float y = RewardRow::getSize().height * 2 / 3;
    const int ruleType = rule.number("rule_type");
    std::string what = getDictText(eventTexts, "RuleType" + intToString(ruleType));
    std::string value = rule.text("value");
    switch (RewardCycle(stringToInt(rewardCycle))) {
        case RewardCycle::Places:
            value = describePlaces(rule.number("value"));
            break;
        case RewardCycle::Stories:
            what = getDictText(eventTexts, "RuleTypeStory");
            value = StoryBase().getLastStoryNameByStoryId(value);
            break;
        case RewardCycle::Points:
            what = "      " + what;  // room for the sign of the points
            addImageSprite(row, getRowPicture("user_integral"), {170, y}, 0, false);
            break;
        default:
            break;
    }

    int endX = 0;
    addThreeStrokeLabelsEndX(row, getDictText(eventTexts, "condition"), what, value, {30, y}, endX,
                             BaseInfo::colorYellow, Color::White, Color::White, 24);
    if (ruleType == RechargeRule) addImageSprite(row, getRowPicture("money"), {float(40 + endX), y}, 0, false);
}

/// The rules come in the order of their places: "1 - 3", "4", "5 - 10".
std::string EventRule::describePlaces(int lastRank) {
    const int firstRank = std::exchange(nextRank, lastRank < INT_MAX ? lastRank + 1 : lastRank);
    return (firstRank == lastRank ? "" : intToString(firstRank) + " - ") + intToString(lastRank);
}
