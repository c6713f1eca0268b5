/*
 * Shows the login rewards as a column for each day and lets the player take a day that is ready.
 * onEnter builds the frame and asks for the days; the reply fills `days`, refreshes the buttons
 * that already stand and schedules addNextDay, which builds one column per call until there is one
 * for each day. A press on a ready day goes through menuCallBack and getReward to the service, and
 * getRewardOk then marks the button kept in `takenDay`. The state of a day travels in its button's
 * `itemId`, its index in `itemNumber`.
 */
#include "events/SevenDay.h"

#include <algorithm>
#include <utility>

#include "engine/base/Notices.h"
#include "events/EventService.h"
#include "events/RewardStrip.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/widgets/CustomMenu.h"

namespace {

enum Tag { Take = 0, Close = 1, FirstStateLabel = 100 };
/// A day's "event_state"; any other has been taken.
constexpr const char* Ready = "1";
constexpr const char* NotYet = "2";

constexpr float DayStep = 134;
// From the middle of the first column to that of the seventh there are six steps: 6 * 134 = 804.
constexpr float DaysWidth = 6 * DayStep;
constexpr float BaseY = -55;
constexpr float RewardStep = 130;
// A float, because addRewards passes it to std::max beside another float and divides it to get a
// scale.
constexpr float RewardsInColumn = 2;
constexpr Color Grey{96, 96, 96};

}  // namespace

SevenDay::SevenDay(std::string eventId, int touchPriority) : eventId(std::move(eventId)) {
    this->touchPriority = touchPriority;
}

void SevenDay::onEnter() {
    enterPopup();
    eventTexts = Dictionary::fromFile("plist/event.plist");
    if (Sprite* frame = addImageSprite(this, "common/bg.png", {0, 0}, 0, false)) frame->setScale(1.15f, 1.03f);
    addImageSprite(this, "events/sevenday/bg.jpg", {0, 0}, 1, false);
    menu = addPopupMenu(10);
    menu->addChild(createPngPressItem(this, "common/close", &SevenDay::menuCallBack, {488, 268}), 0, Close);
    getData();
    notices::observe(this, &SevenDay::getData, ServiceBase::LateNotice);
    enterAction(this);
}

void SevenDay::getData() {
    ask(Asker::Screen, &SevenDay::getDataOk, &EventService::getEventRule, eventId, EventService::LoginDays);
}

void SevenDay::getDataOk() {
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    days = EventService::vresult;
    // The reply can come more than once, as a late notice asks again. Columns that stand get only
    // their state anew; their rewards stay as they were built.
    for (Node* button : menu->getChildren())
        if (button->getTag() == Take) showDay(static_cast<CustomMenuItem*>(button));
    schedule(&SevenDay::addNextDay);
}

void SevenDay::addNextDay() {
    // This also ends the schedule that a repeated reply starts when all columns are there already.
    if (builtDays >= int(days.size())) return unschedule(&SevenDay::addNextDay);
    const int index = builtDays++;
    // Index 0 lies at -402, index 3 at 0 and index 6 at 402.
    const float x = -DaysWidth / 2 + float(index) * DayStep;
    addImageSprite(this, "events/sevenday/day.png", {x, BaseY + 155}, 5, false);
    addImageSprite(this, "events/sevenday/item.png", {x, BaseY}, 5, false);
    const std::string name = getDictText(eventTexts, "Day1") + intToString(index + 1) + getDictText(eventTexts, "Day2");
    addCenteredStrokeLabel(this, name, Color::White, 22, {x, BaseY + 155}, 15);
    addRewards(days[index], x);

    CustomMenuItem* button = createPngMenuItem(this, "draw/drawbtn", &SevenDay::menuCallBack, {x, BaseY - 170});
    button->itemNumber = index;
    button->setScale(0.6f, 0.8f);
    menu->addChild(button, 0, Take);
    // Needs `itemNumber` and the position set above: the first finds the day, the second places
    // the state label.
    showDay(button);
}

void SevenDay::showDay(CustomMenuItem* button) {
    // A later reply may hold fewer days than there are columns; such a button keeps its last
    // state.
    if (button->itemNumber >= int(days.size())) return;
    button->itemId = days[button->itemNumber].text("event_state");
    if (button->itemId == Ready)
        showState(button, "GetReward", Color::White);
    else
        showState(button, button->itemId == NotYet ? "NoGet" : "GetOk", Grey);
}

void SevenDay::addRewards(const FieldMap& day, float x) {
    std::vector<RewardEntry> entries = listAmounts(
        day, {"reward_gold", "reward_money", "move", "reel", "normal", "knight", "king", "special", "power"});
    // Goods come before the queen: her amount is shown only when `card_count` is 0.
    const bool hasGoods = day.number("card_count") != 0;
    if (hasGoods) {
        const auto kind = RewardCardKind(day.number("reward_card_type"));
        // Equipment brings a picture and a card brings its id, which addRewardCard draws below.
        // Any other kind leaves both empty and shows just the amount.
        entries.push_back({kind == RewardCardKind::Equipment ? getEquipmentPicture(day.number("reward_card_id")) : "",
                           day.number("card_count"), kind == RewardCardKind::Card ? day.text("reward_card_id") : ""});
    } else if (day.number("queen") > 0) {
        entries.push_back({getStripPicture("queen"), day.number("queen"), ""});
    }

    // Counted from the column's upper end, about which more rewards than it has room for shrink.
    Layer* column = Layer::create();
    column->setPosition(x, BaseY + RewardStep);
    // One or two entries keep scale 1. Four give 2 / 4 = 0.5, so their 4 * 130 units take the same
    // 260 as two at full size.
    column->setScale(RewardsInColumn / std::max(RewardsInColumn, float(entries.size())));
    addChild(column, 6);
    float y = -60;
    for (const RewardEntry& entry : entries) {
        // The goods were pushed last, so comparing addresses finds their entry, which gets the
        // larger figures.
        const int size = hasGoods && &entry == &entries.back() ? 28 : 24;
        shrinkToWidth(
            addCenteredStrokeLabel(column, "x" + intToString(entry.amount), Color::White, size, {0, y - 50}, 10),
            DayStep - 20);
        if (!entry.picture.empty()) addImageSprite(column, entry.picture, {0, y}, 0, false);
        if (!entry.cardId.empty()) addRewardCard(column, entry.cardId, {0, y}, touchPriority);
        y -= RewardStep;
    }
}

void SevenDay::showState(CustomMenuItem* button, const char* key, Color color) {
    button->setColor(color);
    // Each day has a tag of its own, 103 for index 3, so that its former label is removed before
    // the new one is added.
    const int tag = FirstStateLabel + button->itemNumber;
    removeChildByTag(tag);
    addCenteredStrokeLabel(this, getDictText(eventTexts, key), color, 24, button->getPosition(), 15)->setTag(tag);
}

void SevenDay::menuCallBack(CustomMenuItem* button) {
    if (button->getTag() == Close) return exitAction(this);
    if (button->itemId == Ready) getReward(button);
}

void SevenDay::getReward(CustomMenuItem* button) {
    takenDay = button;
    // Buttons count from 0 but the service is given days from 1, so the first column asks for day
    // 1.
    ask(Asker::Player, &SevenDay::getRewardOk, &EventService::getSevenDayReward, eventId, button->itemNumber + 1);
}

void SevenDay::getRewardOk() {
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    // `days` still holds the states from before this reward. If one of them is yet to come, the
    // message is the ordinary one, otherwise that for the last day.
    const bool more = std::ranges::any_of(days, [](const FieldMap& day) { return day.text("event_state") == NotYet; });
    // A sibling rather than a child, so its z must exceed this pop-up's: at z 50 it gets 110, at z
    // 200 it gets 201.
    getParent()->addChild(
        new CustomMessageBox(getDictText(eventTexts, more ? "GetRewardOk" : "GetLastOk"), touchPriority - 3),
        std::max(110, getZ() + 1));
    showState(takenDay, "GetOk", Grey);
}
