/*
 * Lays out news rows as one-line labels on a scrolling layer. The layer and its scroll view are
 * built once, on entering the stage or with the first rows, whichever comes first, because placing
 * a row needs the measured line height. Each batch is split into rows that still fit on the first
 * page and rows for which the layer has to grow, and `lineCount` carries the fill level from one
 * batch to the next.
 */
#include "home/Anounce.h"

#include <algorithm>

#include "engine/draw/Sprite.h"
#include "engine/stage/Touch.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "home/AnounceReader.h"

namespace {

constexpr Size Page{380, 330};
constexpr int FontSize = 18;
constexpr Color NewsColor{255, 127, 0};
constexpr Rect Board{0, 0, 446, 433};
/// Whatever stands in the lower left corner can be tapped through the board.
constexpr Rect Corner{0, 0, 64, 64};

}  // namespace

Anounce* Anounce::getInstance() {
    static Anounce* board = new Anounce;
    return board;
}

Anounce::Anounce() {
    Sprite* background = Sprite::create("bg/z-1.png");
    background->setAnchor({0, 0});
    addChild(background);
}

void Anounce::build() {
    if (contentLayer) return;
    // This label is only measured and never added to the board.
    lineHeight = createStrokeLabel("calcLableHeight", Color::White, FontSize, 1)->getSize().height;
    linesPerPage = int(Page.height / lineHeight);
    contentSize = Page;
    contentLayer = Layer::create();
    contentLayer->setSize(contentSize);

    scrollView = BarScrollView::create(Page, contentLayer);
    scrollView->setDirection(BarScrollViewDirection::Vertical);
    scrollView->setDelegate(this);
    scrollView->setPosition(30, 70);
    addChild(scrollView, 10);
}

void Anounce::onEnter() {
    Layer::onEnter();
    registerTouch(-129, true);
    build();
}

void Anounce::onExit() {
    Layer::onExit();
    unregisterTouch();
}

void Anounce::showAnounce(const FieldMapList& rows) {
    build();
    const int count = int(rows.size());
    const int overflow = std::max(0, lineCount + count - linesPerPage);
    int onPage = overflow == 0 ? count : 0;
    if (overflow > 0 && bFirstPage) {
        onPage = count - overflow;
        bFirstPage = false;
    }
    for (int i = 0; i < onPage; ++i) addNewLabel(rows[i], Page.height - lineHeight * (float(lineCount++) + 0.5f));

    const int below = count - onPage;
    if (below == 0) return;
    const float room = float(below) * lineHeight;
    // The y axis points up, so the old lines rise by the height of the new ones, which then fill
    // the gap from its top: for 3 lines of 20 at y 50, 30 and 10.
    for (Node* line : contentLayer->getChildren()) line->setPosition(line->getPosition() + Point(0, room));
    for (int i = 0; i < below; ++i) addNewLabel(rows[onPage + i], room - lineHeight * (float(i) + 0.5f));
    lineCount += below;
    contentSize.height += room;
    scrollView->setContentSize(contentSize);
    scrollView->setContentOffset({0, 0}, false);
}

void Anounce::addNewLabel(const FieldMap& row, float y) {
    if (row.text("card_id").empty()) {
        addStrokeLabelAt(contentLayer, row.text("content"), NewsColor, FontSize, {0, y}, 0);
        return;
    }
    // A copy, since the caller's rows are constant. Rows that already carry a congratulation pass
    // through unchanged.
    FieldMap line = row;
    AnounceReader::congratulate(line);
    addStrokePair(contentLayer, line.text("Congratulation"), line.text("content"), {0, y}, Color::White,
                  baseInfo.colorYellow, FontSize);
}

void Anounce::reZero() {
    lineCount = 0;
    if (contentLayer) contentLayer->removeAllChildren();
}

/// The list takes its own touches; the rest of the board only hides what lies under it.
bool Anounce::onTouchBegan(Touch* touch) {
    Point point = toLocal(touch);
    return canBeTouched() && Board.contains(point) && !Corner.contains(point);
}
