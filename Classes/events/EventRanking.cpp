/*
 * Shows the ranking of one event on two tabs, which share one request with different modes. The
 * tab around the player opens first and its answer also brings her rank, which the top list later
 * needs to find her row. showTab asks for a list that is not loaded yet; the callback passes the
 * answer to fill, which keeps the rows and draws them through fillRow. If there are no places
 * around the player, the top tab opens instead.
 */
#include "events/EventRanking.h"

#include <algorithm>
#include <utility>

#include "events/EventService.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/RowParts.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "frame/widgets/RowList.h"

using namespace rowParts;

namespace {

constexpr const char* RowPicture = "worldrank/row.png";
constexpr size_t MostRows = 100;
/// The server begins the list around the player so many places before hers.
constexpr int RowsBeforeOwn = 50;
constexpr float RowGap = 3;

std::string getMedal(int place) {
    // Places 1 to 3 share the first medal, 4 to 19 the second, 20 to 99 the third, and from 100 on
    // the fourth is used.
    return "common/rank" + intToString(place <= 3 ? 1 : place < 20 ? 2 : place < 100 ? 3 : 4) + ".png";
}

}  // namespace

EventRanking::EventRanking(std::string eventId) : eventId(std::move(eventId)) {
    touchPriority = -140;
}

void EventRanking::onEnter() {
    enterPopup();
    worldTexts = Dictionary::fromFile("plist/world.plist");
    addRankSheet(this);

    CustomMenu* menu = CustomMenu::create(touchPriority - 2);
    // The pop-up's origin is its middle; with this shift the menu counts from the lower left
    // corner, so the close button at (938, 538) lies at (370, 218) from the middle.
    menu->setPosition(-568, -320);
    addChild(menu, 20);
    menu->addChild(createPngPressItem(this, "common/close", &EventRanking::cancelCallback, {938, 538}));
    auto addTab = [&](const char* key, float y, Tab tab) {
        menu->addChild(createPngIconCaptionItem(this, "worldrank/myrank", &EventRanking::menuCallback,
                                                getDictText(worldTexts, key), {1028, y}, 24),
                       0, tab);
    };
    addTab("Top", 200, TopTab);
    addTab("MyRank", 100, MyTab);

    // Both views are made before showTab runs, because showList sets the visibility of both
    // whichever tab is open.
    for (List* list : {&myList, &topList}) {
        list->view = RowList::create(RankWindow, touchPriority);
        addChild(list->view, 2);
    }
    enterAction(this);
    showTab(MyTab);
}

void EventRanking::showTab(Tab tab) {
    topMode = tab == TopTab;
    // A list counts as loaded only after an answer without error, so after a failure the next
    // touch on the tab asks again.
    if (topMode && !topList.loaded) getTopData();
    if (!topMode && !myList.loaded) getRankData();
    showList();
}

void EventRanking::showList() {
    topList.view->setVisible(topMode);
    myList.view->setVisible(!topMode);
    scrollToPlace(topMode ? topList : myList);
}

/// The places around the player's own begin there.
void EventRanking::scrollToPlace(const List& list) {
    // Which list it is gets decided by address, so callers have to pass the members themselves and
    // not copies.
    if (&list == &myList && list.ownIndex >= 0)
        list.view->scrollRowIntoView(list.ownIndex);
    else
        list.view->scrollRowToTop(0);
}

void EventRanking::getRankData() {
    ask(Asker::Screen, &EventRanking::getEventRankCallback, &EventService::getEventRank, eventId,
        EventService::AroundPlayer, baseInfo.gameUserInfo.text("user_id"));
}

void EventRanking::getTopData() {
    ask(Asker::Screen, &EventRanking::getEventRankTopCallback, &EventService::getEventRank, eventId, EventService::Top,
        baseInfo.gameUserInfo.text("user_id"));
}

void EventRanking::getEventRankCallback() {
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    // Set before the check for an empty answer, so that coming back to this tab neither asks again
    // nor adds a second player panel.
    myList.loaded = true;
    showPlayerInfo();
    if (EventService::vresult.empty()) return showTab(TopTab);
    myRank = std::max(EventService::nRank, 0);
    // At rank 200 her row is min(199, 50) = 50, as the list starts 50 places before her; at rank 8
    // it starts at the top and her row is 7. Without a rank the result is -1, no row.
    fill(myList, std::min(myRank - 1, RowsBeforeOwn));
}

void EventRanking::getEventRankTopCallback() {
    if (EventService::errorCode > 0) return ErrorManage::showErrorMsg(EventService::errorCode);
    // This list starts at place 1, so rank 8 is row 7. Rank 200 gives 199, which lies beyond the
    // rows, and fill turns it into -1.
    fill(topList, myRank - 1);
}

void EventRanking::fill(List& list, int ownIndex) {
    list.loaded = true;
    // Copied, because the other tab's answer arrives in the same vresult, while rows are drawn
    // from this list.
    list.rows = EventService::vresult;
    list.rows.resize(std::min(list.rows.size(), MostRows));
    // Settled before the view is shown, since the row callback compares each index with it. The
    // callback holds the list by reference, which works because both lists are members.
    list.ownIndex = ownIndex < int(list.rows.size()) ? ownIndex : -1;
    list.view->show(RowPicture, RowGap, int(list.rows.size()), [this, &list](Sprite* row, int index) {
        if (index == list.ownIndex) row->setColor(OwnRow);
        fillRow(row, list.rows[index]);
    });
    scrollToPlace(list);
}

void EventRanking::fillRow(Sprite* row, const FieldMap& player) {
    const float middle = row->getSize().height / 2;
    const int place = player.number("rank");
    addImageSprite(row, getMedal(place), {60, middle + 8}, 0, false);
    StrokeLabel* number = createFormatStrokeLabel("NO . %i", place);
    number->setAnchor({0, 0});
    number->setPosition(30, 10);
    shrinkToWidth(number, 100);
    row->addChild(number);
    addPlainHead(row, player.text("card_id"), {205, middle});
    addName(row, player.text("username"), {205, 15}, 150);
    addCaption(row, "GuildName", player.text("guildname"), {288, middle + 20}, Lime, 196);
    addCaption(row, "Title", player.text("exploittitle"), {288, middle - 30}, {255, 83, 7}, 430);
    addCaption(row, "ExploitInfo", player.text("exploit_val"), {490, middle + 20}, ValueGreen, 235);
}

void EventRanking::addCaption(Node* parent, const char* key, const std::string& value, Point point, Color color,
                              float room) {
    addValue(parent, getDictText(worldTexts, key), value, point, Color::White, color, room);
}

void EventRanking::showPlayerInfo() {
    Node* panel = addOwnRankPanel(this);
    const FieldMap& player = baseInfo.gameUserInfo;
    // Rank and points come from the answer just received, so this has to run before another
    // request changes them.
    const int points = EventService::activeExploit;
    addCaption(panel, "NickName", player.text("user_name"), {213, 481}, BaseInfo::colorYellow, 250);
    addCaption(panel, "Rank", intToString(EventService::nRank), {472, 481}, Lime, 250);
    // A player without points in this event is shown without a title.
    addCaption(panel, "Title", points != 0 ? player.text("exploit_title") : "", {472, 442}, BaseInfo::colorYellow, 330);
    Sprite* icon = Sprite::create("common/005.png");
    icon->setScale(0.8f);
    layoutPair(panel, {210, 442}, icon, createStrokeLabel(intToString(points), ValueGreen, 24, 2), 6);
}
