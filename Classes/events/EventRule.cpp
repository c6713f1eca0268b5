/*
 * Lists the rules of an event, each with its condition and its reward. The rules are requested on
 * entering, and getDataOk keeps them and has the row list build rows by index. createRow draws the
 * reward, while addCondition words the condition after the reward cycle that the caller passed in.
 * For places the text of a row depends on the rule before it, so the rules have to stay together
 * and in their order.
 */
#include "events/EventRule.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "data/StoryBase.h"
#include "events/EventService.h"
#include "events/RewardCycle.h"
#include "events/RewardRow.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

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
    // This one id gets an extra text beside the title.
    if (eventId == "invitation")
        addAlignedStrokeLabelAt(this, getDictText(eventTexts, "NewInvite"), BaseInfo::colorYellow2, 20, {120, 180},
                                {460, 48}, Align::Left, VerticalAlign::Center, 2)
            ->setAnchor({0.5f, 0.5f});
    ask(Asker::Screen, &EventRule::getDataOk, &EventService::getEventRule, eventId, EventService::Prizes);
    enterAction(this);
}

void EventRule::getDataOk() {
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    // Kept in a member because createRow reads the rules by index, apart from the service's own
    // result.
    rules = EventService::vresult;
    RowList* list = RowList::create(Window, touchPriority);
    addChild(list, 0);
    list->show(RewardRow::getSize().height, int(rules.size()), [this](int index) { return createRow(index); });
}

Node* EventRule::createRow(int index) const {
    const FieldMap& rule = rules[index];
    RewardRow row;
    addCondition(row.getSprite(), index);
    addStrokeLabelAt(row.getSprite(), getDictText(eventTexts, "Reward"), BaseInfo::colorYellow, 24,
                     {30, row.getHeadingY()}, 0);
    // Other kinds of reward card are not drawn; the amounts below are added either way.
    if (RewardCardKind(rule.number("reward_card_type")) == RewardCardKind::Card)
        row.addCard(rule.text("reward_card_id"), "1", touchPriority, Window);
    row.addAmounts(rule, {"reward_gold", "reward_money", "move", "reel", "card_exp", "normal", "knight", "king",
                          "special", "power", "queen"});
    return row.getSprite();
}

void EventRule::addCondition(Node* row, int index) const {
    const FieldMap& rule = rules[index];
    const float y = RewardRow::getSize().height * 2 / 3;
    const int ruleType = rule.number("rule_type");
    // The text is looked up by number: rule type 10 reads "RuleType10".
    std::string what = getDictText(eventTexts, "RuleType" + intToString(ruleType));
    std::string value = rule.text("value");
    // The cycle arrives as text and is turned into a number here. Kinds without a case show the
    // rule's text and value as they are.
    switch (RewardCycle(stringToInt(rewardCycle))) {
        case RewardCycle::Places:
            value = describePlaces(index);
            break;
        case RewardCycle::Stories:
            what = getDictText(eventTexts, "RuleTypeStory");
            // The rule's value is a story id here, and the player is shown a name in its place.
            value = StoryBase().getLastStoryNameByStoryId(value);
            break;
        case RewardCycle::Points:
            what = "      " + what;  // room for the sign of the points
            addImageSprite(row, getRowPicture("user_integral"), {170, y}, 0, false);
            break;
        default:
            break;
    }

    // Filled in by the next call and needed after it, to put the money picture behind the text.
    int endX = 0;
    addThreeStrokeLabelsEndX(row, getDictText(eventTexts, "condition"), what, value, {30, y}, endX,
                             BaseInfo::colorYellow, Color::White, Color::White, 24);
    if (ruleType == RechargeRule) addImageSprite(row, getRowPicture("money"), {float(40 + endX), y}, 0, false);
}

/// The rules come in the order of their places: "1 - 3", "4", "5 - 10".
std::string EventRule::describePlaces(int index) const {
    // Each value is the last place that its rule covers, so a rule begins one after the value
    // before it. Values 3, 4 and 10 give 1 to 3, then 4 to 4, written as a single number, then 5
    // to 10. The limit of INT_MAX - 1 keeps the added 1 from overflowing.
    const int firstRank = index == 0 ? 1 : std::min(rules[index - 1].number("value"), INT_MAX - 1) + 1;
    const int lastRank = rules[index].number("value");
    return (firstRank == lastRank ? "" : intToString(firstRank) + " - ") + intToString(lastRank);
}
