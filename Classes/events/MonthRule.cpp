/*
 * Draws the sign-in calendar from the rows that `EventService::getMonth` leaves in `vresult`.
 * `getDataOk` copies them, finds the latest signed day, sets the glow and schedules `addNextCell`,
 * which adds one cell a call. Two counters run side by side: `nextCell` over the cells, and
 * `nextDay` over the rows, which have to come in ascending order of "value".
 */
#include "events/MonthRule.h"

#include "engine/stage/Action.h"
#include "events/EventService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/RewardKinds.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "home/MainLayer.h"

namespace {

constexpr int Cells = 25;
constexpr int CellsInRow = 5;
constexpr float CellSide = 80;
// From a cell's middle.
constexpr Point NumberPlace{-28, 26};
constexpr Point TextPlace{-31, -19};

// Cells count from 0, left to right and then down. Cell 7 is in column 7 % 5 = 2 and row 7 / 5 =
// 1, so it stands at x = 107 + 160 = 267 and y = 424 - 80 = 344.
Point getCellPlace(int cell) {
    return {107 + CellSide * float(cell % CellsInRow), 424 - CellSide * float(cell / CellsInRow)};
}

bool isSigned(const FieldMap& day) {
    return day.text("state") == "1";
}

}  // namespace

MonthRule::MonthRule(bool animateLatestStamp) : animateLatestStamp(animateLatestStamp) {
    touchPriority -= 110;
}

void MonthRule::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    background = Sprite::create("event/month.png");
    addChild(background);
    enterAction(this);
    ask(Asker::Screen, &MonthRule::getDataOk, &EventService::getMonth);
}

void MonthRule::onTouchEnded(Touch*) {
    if (closed) return;
    exitAction(this);
    // The parent is asked for after `exitAction`, so this relies on the layer still being attached
    // then; without a parent the cast gives null and the events aren't shown.
    auto* town = dynamic_cast<MainLayer*>(getParent());
    if (animateLatestStamp && town) town->showEvent(0);
}

void MonthRule::getDataOk() {
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    // The server counts the day as seen.
    baseInfo.gameUserInfo["sign_state"] = "0";
    if (auto* town = dynamic_cast<MainLayer*>(getParent())) town->showSignBadge();
    // A copy, because the cells are drawn over several calls and another request may refill
    // `vresult` meanwhile.
    days = EventService::vresult;
    // The last signed row wins; with none signed, `latestDay` stays 0.
    for (size_t day = 0; day < days.size() && day < Cells; ++day)
        if (isSigned(days[day])) latestDay = day;
    addGlow();
    // `addNextCell` has no limit of its own; the count given here is what stops it after the last
    // cell.
    schedule(&MonthRule::addNextCell, 0, Cells);
}

void MonthRule::addGlow() {
    Sprite* glow = addImageSprite(background, "common/smallshine.png", getCellPlace(int(latestDay)), 100, false);
    if (!glow) return;
    glow->setScale(1.6f, 1.85f);
    glow->setColor({0, 0, 255});
    glow->runAction(Action::forever(
        Action::sequence({Action::scaleTo(0.5f, 0.568f, 0.656f), Action::scaleTo(0.5f, 0.71f, 0.82f)})));
}

/// A day that the server leaves out only has its number.
void MonthRule::addNextCell() {
    const Point place = getCellPlace(nextCell);
    // The place is taken from the count before this step and the number from after it: cell 6
    // shows 7.
    const int number = ++nextCell;
    addCenteredStrokeLabel(background, intToString(number), Color::White, 18, place + NumberPlace, 1);
    // A row waits until its cell comes. With rows for days 1, 2 and 4, cell 3 gets its number
    // only, and the third row is used for cell 4. A row out of order or with a repeated day would
    // never match, and would hold back all that follow.
    if (nextDay == days.size() || days[nextDay].number("value") != number) return;
    addReward(days[nextDay], place);
    if (isSigned(days[nextDay])) addStamp(place, animateLatestStamp && nextDay == latestDay);
    ++nextDay;
}

void MonthRule::addReward(const FieldMap& day, Point place) {
    // One reward is shown for a day: gold before money, and the cards or vouchers only if both are
    // 0.
    const char* key = day.number("reward_gold") != 0    ? "reward_gold"
                      : day.number("reward_money") != 0 ? "reward_money"
                                                        : nullptr;
    const auto kind = RewardCardKind(day.number("reward_card_type"));
    std::string picture;
    std::string text = "x" + day.text(key ? key : "card_count");
    if (key) {
        picture = getRowPicture(key);
    } else if (day.number("card_count") == 0) {
        return;
    } else if (isVoucher(kind) && kind != RewardCardKind::SpecialVoucher) {
        picture = getVoucherPicture(kind);
        text = getPlistText("plist/draw.plist", "Type" + intToString(int(kind))) + text;
    }
    if (Sprite* sprite = picture.empty() ? nullptr : addImageSprite(background, picture, place, 0, false))
        sprite->setScale(1.3f);
    shrinkToWidth(addStrokeLabelAt(background, text, BaseInfo::colorYellow, 18, place + TextPlace, 1), CellSide - 6);
}

void MonthRule::addStamp(Point place, bool comesDown) {
    Sprite* stamp = addImageSprite(background, "common/signin.png", place, 5, false);
    if (!stamp) return;
    stamp->setRotation(-30);
    // The latest stamp shrinks from 4 to 0.5, swells to 0.6 and settles at 0.5, the scale at which
    // the others stand from the start.
    stamp->setScale(comesDown ? 4 : 0.5f);
    if (comesDown)
        stamp->runAction(
            Action::sequence({Action::scaleTo(0.2f, 0.5f), Action::scaleTo(0.1f, 0.6f), Action::scaleTo(0.1f, 0.5f)}));
}
