/*
 * Builds the list of events and moves the choice within it. onEnter sets up the frame and the page
 * view, then asks for the events; getDataOk takes the answer, sorts it into listed events and
 * parts of others, and has the row list call createRow by index. A row is chosen by touch or as
 * the first choice, and both ways lead through choose, which moves the single selection mark and
 * has showContent fill the page. The page view therefore has to exist before the rows do.
 */
#include "events/EventLayer.h"

#include <algorithm>

#include "engine/text/Utf8.h"
#include "events/EventService.h"
#include "events/RewardCycle.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

namespace {

constexpr Rect ListWindow{-474, -240, 570, 450};
constexpr Rect PageWindow{119, -240, 364, 405};
constexpr Size RowPicture{568, 177};
constexpr Size RowSize{572, 180};
constexpr Point RowMiddle{RowSize.width / 2, 0};
/// "2026-10-01 08:00", without the seconds.
constexpr size_t DateLength = 16;

bool isOfKind(const FieldMap& event, RewardCycle kind) {
    return RewardCycle(event.number("reward_cycle")) == kind;
}

/// Cards are only stronger while their event is listed.
void dropEndedBoost(const FieldMapList& rows) {
    auto boosts = [](const FieldMap& event) { return isOfKind(event, RewardCycle::BoostedCards); };
    // Looks at the rows as they were received, before sortOut leaves some out of the list.
    if (baseInfo.eventCards.empty() || std::ranges::any_of(rows, boosts)) return;
    EventService::forgetEventCards();
}

}  // namespace

EventLayer::EventLayer(bool firstPayMode) : firstPayMode(firstPayMode) {
    touchPriority = BeforePanel;
}

void EventLayer::onEnter() {
    enterPopup();
    eventTexts = Dictionary::fromFile("plist/event.plist");
    if (Sprite* frame = addImageSprite(this, "common/bg.png", {0, 0}, 0, false)) frame->setScale(1.17f, 1.04f);
    addImageSprite(this, "event/bg.jpg", {0, 0}, 0, false);
    addImageSprite(this, "event/title.png", {0, 242}, 0, false);
    addLabelAt(this, getDictText(eventTexts, "Description"), {255, 249, 148}, 24, {298, 192}, 20)
        ->setAnchor({0.5f, 0.5f});
    addPopupMenu(20)->addChild(createPngPressItem(this, "common/close", &EventLayer::menuCallback, {495, 270}), 0,
                               Close);
    pageView = BarScrollView::create({PageWindow.width, PageWindow.height});
    pageView->setDirection(BarScrollViewDirection::Vertical);
    pageView->setTouchPriority(touchPriority - 2);
    pageView->setPosition(PageWindow.x, PageWindow.y);
    addChild(pageView, 0);
    enterAction(this);
    ask(Asker::Screen, &EventLayer::getDataOk, &EventService::getEvent);
}

void EventLayer::getDataOk() {
    // On an error no list is built; the pop-up stays open with its close button.
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    dropEndedBoost(EventService::vresult);
    sortOut(EventService::vresult);

    // Created before the list, because createRow can reach choose, which uses the mark at once.
    selectionMark = Sprite::create("events/select.png");
    selectionMark->setScale(2);
    selectionMark->setPosition(RowMiddle + Point(-2, 2));
    list = RowList::create(ListWindow, touchPriority);
    addChild(list, 5);
    list->show(RowSize.height, int(events.size()), [this](int index) { return createRow(index); });
    if (!firstPayMode) return;

    auto isFirstPay = [](const FieldMap& event) { return isOfKind(event, RewardCycle::FirstRecharge); };
    // Without such an event this is events.size(), which no row index equals, so no page opens by
    // itself.
    firstChoice = int(std::ranges::find_if(events, isFirstPay) - events.begin());
    const int rowsBelow = list->getCount() - 1 - firstChoice;
    // With 6 rows and the choice at index 2, 3 rows lie below it and the offset is (1.5 - 3) * 180
    // - 2 = -272. When nothing was found, rowsBelow is -1 and the list stays where it is.
    if (rowsBelow >= 0) list->scrollTo((1.5f - float(rowsBelow)) * RowSize.height - 2);
}

void EventLayer::sortOut(const FieldMapList& rows) {
    const bool hasPaid = baseInfo.gameUserInfo.text("first_pay") != "0";
    for (const FieldMap& event : rows) {
        // An event that names itself as its parent is listed. Others are kept under the parent's
        // id, where a later part of the same parent replaces an earlier one.
        if (event.text("fevent_id") != event.text("event_id"))
            childEvents[event.text("fevent_id")] = event;
        else if (!hasPaid || !isOfKind(event, RewardCycle::FirstRecharge))
            events.push_back(event);
    }
}

Node* EventLayer::createRow(int index) {
    const FieldMap& event = events[index];
    Node* row = Node::create();
    // An event that is newer than the game has no picture here, and can still be chosen.
    addImageSprite(row, "events/" + event.text("event_pic"), RowMiddle, 0, false);
    addDates(row, event);

    CustomMenuItem* button = createPngPressItem(this, "common/capacitybtn", &EventLayer::menuCallback, RowMiddle);
    button->setScale(RowPicture.width, RowPicture.height);
    // menuCallback reads this number back to find the row and its event.
    button->itemNumber = index;
    list->addRowMenu(row)->addChild(button, 0, Row);
    if (index == firstChoice) choose(row, index);
    return row;
}

/// Over the selection mark, whose edge would hide them.
void EventLayer::addDates(Node* row, const FieldMap& event) {
    if (event.text("end_time").empty()) return;
    // The corner is (286 - 284, 0 - 88.5) = (2, -88.5), so the first caption starts at (14,
    // -85.5).
    const Point rowCorner = RowMiddle - Point(RowPicture.width / 2, RowPicture.height / 2);
    auto add = [&](const std::string& text, float x) {
        addStrokeLabelAt(row, text, Color::White, 18, rowCorner + Point(x, 3), 21)->setAnchor({0, 0});
    };
    add(getDictText(eventTexts, "EventDateFrom"), 12);
    add(utf8::cut(event.text("start_time"), DateLength) + getDictText(eventTexts, "EventDateTo"), 92);
    add(utf8::cut(event.text("end_time"), DateLength), 262);
}

void EventLayer::choose(Node* row, int index) {
    // The mark's edge lies over the neighbours.
    if (Node* before = selectionMark->getParent()) before->setZ(0);
    row->setZ(1);
    // The Ref member keeps the mark alive while it has no parent.
    selectionMark->removeFromParent();
    row->addChild(selectionMark, 20);
    showContent(index);
}
