/*
 * Shows a popup with a scrolling list of titles, one row each. Entering draws the frame, measures
 * a row and asks RankService for the list; the reply is copied, the player's row is worked out and
 * the view is scrolled to it. Only then does a schedule build the rows, one per call, with nextRow
 * as its counter. Rows count from 1 at the top, while the titles are stored from 0, and getTitle
 * bridges the two.
 */
#include "home/RankList.h"

#include <algorithm>

#include "engine/draw/Sprite.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "home/RankService.h"

namespace {

constexpr int MostRows = 14;
/// The last title that points alone earn.
constexpr int LastByPoints = 6;
// From this many points on, meposition goes by rank instead of points.
constexpr int RankedPoints = 100000;
// Ranks beyond this one get row 7, the first that goes by places.
constexpr int RankedPlaces = 1000;

constexpr const char* Texts = "plist/draw.plist";
constexpr Point ListPlace{-320, -195};
constexpr Size ListSize{640, 358};
constexpr float UpperLine = 25;
constexpr float LowerLine = -23;

constexpr Color PayColor{128, 255, 128};
constexpr Color PlaceColor{24, 194, 231};

float getRightEnd(const Node* text) {
    // Holds only for text whose position is its left edge.
    return text->getPosition().x + text->getSize().width;
}

}  // namespace

void RankList::onEnter() {
    enterPopup();
    ranklistinterface();
    enterAction(this);
}

void RankList::ranklistinterface() {
    if (Sprite* frame = addImageSprite(this, "common/bg.png", {0, 0}, -1, false)) frame->setScale(0.82f, 0.8f);
    addImageSprite(this, "ranklist/middlebg.jpg", {0, 0}, -1, false);
    addPopupMenu(10)->addChild(createPngPressItem(this, "common/close", &RankList::cmcallback, {352, 203}));
    // The row size comes from the background picture, with a gap of 2 between rows. It is set
    // before the request because the reply's layout multiplies by it.
    Size row = Sprite::create("ranklist/others.jpg")->getSize();
    rowWidth = row.width;
    rowHeight = row.height + 2;
    ask(Asker::Screen, &RankList::getpthreadinfoOK, &RankService::getRankList);
}

void RankList::getpthreadinfoOK() {
    if (ErrorManage::reportError(RankService::errorCode)) return;
    titles = RankService::m_ranktitle;
    myValue = RankService::m_ranklist.number("Values");
    myRank = RankService::m_ranklist.number("Ranks");
    // Reads titles, myValue and myRank, so these have to be set first.
    myPosition = meposition();

    container = Layer::create();
    container->setSize({rowWidth, float(titles.size()) * rowHeight});
    BarScrollView* view = BarScrollView::create(ListSize, container);
    view->setDelegate(this);
    view->setDirection(BarScrollViewDirection::Vertical);
    view->setTouchPriority(touchPriority - 2);
    view->setPosition(ListPlace);
    addChild(view, 2);
    // With 14 titles and position 7 this is -(14 - 7 - 2.5) = -4.5 rows. Position 14 would give
    // +2.5 rows, past the end of the list, which is why the value goes through keepWithinEnds.
    const float offset = -rowHeight * (float(titles.size()) - float(myPosition) - 2.5f);
    view->setContentOffset(view->keepWithinEnds({0, offset}), false);
    // The callback builds a row before it checks for the end, so it must not start on an empty
    // list.
    if (getRowCount() > 0) schedule(&RankList::schcallback_ranklistcreaterow, 0.01f);
}

int RankList::getRowCount() const {
    return std::min(int(titles.size()), MostRows);
}

int RankList::meposition() const {
    const int last = getRowCount();
    if (myValue == 0) return std::min(1, last);
    // Comes before the check of points, so the first in the ranking has the top title even below
    // 100000 points.
    if (myRank == 1) return last;
    if (myValue < RankedPoints) {
        // The lower bound is exclusive and the upper one inclusive: with Values of 100 and 500 in
        // rows 2 and 3, 500 points still give row 2 and 501 go on to row 3. Stopping before the
        // last row keeps row + 1 in range.
        for (int row = 1; row < last; ++row)
            if (getTitle(row).number("Values") < myValue && myValue <= getTitle(row + 1).number("Values")) return row;
        return 0;
    }
    if (myRank > RankedPlaces) return std::min(LastByPoints + 1, last);
    // Ranks fall as rows rise, so the comparison is turned round. With Ranks of 500 and 100 in
    // rows 8 and 9, place 101 gives row 8 and place 100 gives row 9.
    for (int row = LastByPoints; row < last; ++row)
        if (getTitle(row + 1).number("Ranks") < myRank && myRank <= getTitle(row).number("Ranks")) return row;
    return 0;
}

void RankList::schcallback_ranklistcreaterow() {
    const int row = nextRow;
    // Heights grow upward, so row 1 gets the greatest: of 14 titles it stands at 13 rows + 44, and
    // row 14 at 44.
    const float y = float(titles.size()) * rowHeight + 44 - rowHeight * float(row);
    const float middle = rowWidth / 2;
    addImageSprite(container, row == myPosition ? "ranklist/meposition.jpg" : "ranklist/others.jpg", {middle, y}, -1,
                   false);
    Sprite* emblem = addImageSprite(container, "ranklist/" + intToString(row) + ".png", {middle - 260, y}, -1, false);
    // Without an emblem picture the name starts at 50.
    float nameX = (emblem ? emblem->getSize().width : 0) + 50;
    addStrokeLabelAt(container, getTitle(row).text("titleName"), {255, 255, 0}, 24, {nameX, y}, 0);
    addRange(row, y + UpperLine);
    addPay(row, y + LowerLine);

    // After the last of 14 rows the counter reaches 15 and the schedule ends.
    if (++nextRow <= getRowCount()) return;
    nextRow = 0;
    unschedule(&RankList::schcallback_ranklistcreaterow);
}

/// What a title takes: points, and from the seventh on a place in the ranking.
void RankList::addRange(int row, float y) {
    const float middle = rowWidth / 2;
    const std::string andMore = getPlistText(Texts, "ranklist2");
    const FieldMap& title = getTitle(row);
    // On the last row this is the title itself, which keeps getTitle in range.
    const FieldMap& next = getTitle(std::min(row + 1, getRowCount()));
    const bool last = row == getRowCount();

    addIcon("task/exploit.png", {middle - 50, y});
    std::string points = row <= LastByPoints && !last ? title.text("Values") + " ~ " + next.text("Values")
                                                      : next.text("Values") + andMore;
    addText(points, Color::White, {middle - 20, y});
    if (row <= LastByPoints) return;

    // The last row shows its own Ranks as they are. Between row 7 and the last the range starts
    // one behind the next title: Ranks of 500 here and 100 in the next row give "101 ~ 500", the
    // same bounds as in meposition.
    std::string places = title.text("Ranks");
    if (row == LastByPoints + 1)
        places = next.text("Ranks") + andMore;
    else if (!last)
        places = std::to_string(next.number("Ranks") + 1LL) + " ~ " + places;
    StrokeLabel* caption = addText(getPlistText(Texts, "ranklist"), PlaceColor, {middle + 150, y});
    addText(places, Color::White, {getRightEnd(caption) + 4, y});
}

/// What a title brings.
void RankList::addPay(int row, float y) {
    const float middle = rowWidth / 2;
    StrokeLabel* caption = addText(getPlistText(Texts, "ranklist3"), PayColor, {middle - 76, y});
    // Measured from the caption, so the icon and the amount move along when its text is longer.
    float goldX = getRightEnd(caption) + 30;
    addIcon("task/gold.png", {goldX, y});
    addText(getTitle(row).text("Gold"), Color::White, {goldX + 24, y});
    addIcon("task/money.png", {middle + 210, y});
    addText(getTitle(row).text("Money"), Color::White, {middle + 234, y});
}

void RankList::addIcon(const std::string& picture, Point point) {
    if (Sprite* icon = addImageSprite(container, picture, point, -1, false)) icon->setScale(0.4f);
}

StrokeLabel* RankList::addText(const std::string& text, Color color, Point point) {
    return addStrokeLabelAt(container, text, color, 22, point, 0);
}
