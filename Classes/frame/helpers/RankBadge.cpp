/*
 * Draws the parts that ranking pop-ups share: the sheet with its title, the panel for the player's
 * own figures, and the places at the left of a row. addRankBand works out which places a reward
 * rule covers and has addRankBadge draw the first of them; whether that gives back a number or
 * null decides if a range follows.
 */
#include "frame/helpers/RankBadge.h"

#include <algorithm>
#include <climits>

#include "battle/FrontCard.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/RowParts.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/NumberSprite.h"

namespace {

constexpr const char* Sheet = "rank/spbg.png";
constexpr int Medals = 3;
constexpr float Room = 96;

}  // namespace

void addRankSheet(Node* popup) {
    Sprite* sheet = Sprite::create(Sheet);
    sheet->setScale(0.9f, 1);
    popup->addChild(sheet);
    // The title is a child of the sheet, so its place counts in the sheet's unscaled size and it
    // is narrowed along with it.
    const Size size = sheet->getSize();
    addImageSprite(sheet, "rank/wordrank.png", {size.width / 2 - 174, size.height / 2 + 245}, 0, false);
}

Node* addOwnRankPanel(Node* popup) {
    Node* panel = Node::create();
    panel->setPosition(-438, -295);
    popup->addChild(panel, 10);
    const Size size = textures::getSize(Sheet);
    rowParts::addHead(panel, baseInfo.headCardId, {size.width / 2 - 358, size.height / 2 + 174})->setScale(1.2f);
    return panel;
}

NumberSprite* addRankBadge(Node* row, int rank, Point medalPoint, Point numberPoint) {
    constexpr const char* medals[] = {"worldrank/first.png", "worldrank/second.png", "worldrank/third.png"};
    if (rank >= 1 && rank <= Medals) {
        addImageSprite(row, medals[rank - 1], medalPoint, 0, false);
        return nullptr;
    }
    NumberSprite* number = NumberSprite::create();
    number->createNum(rank, "blue2", false);
    number->showNormal();
    // Only the width is squeezed. Rank 1500 gets at most 0.5, and less if it would still exceed
    // the room: at 240 wide, 96 / 240 gives 0.4.
    const float squeeze = rank > 999 ? 0.5f : rank > 99 ? 0.66f : rank > 19 ? 0.9f : 1;
    number->setScale(std::min(squeeze, Room / number->getContentSize().width), 1);
    number->setPosition(numberPoint);
    row->addChild(number);
    return number;
}

void addRankBand(Node* row, const FieldMapList& rules, int index, const char* key, float height) {
    // The lower bound makes the fourth rule begin at place 4 or later, the upper one keeps the + 1
    // below from overflowing. Index -1 gives 0, so the first rule begins at place 1.
    const auto getLast = [&](int rule) {
        return rule < Medals ? rule + 1 : std::clamp(rules[rule].number(key), Medals, INT_MAX - 1);
    };
    // If rule 3 names 20 and rule 4 names 100, index 4 covers 21 to 100.
    const int first = getLast(index - 1) + 1;
    const int last = getLast(index);
    constexpr float left = 48;
    NumberSprite* from = addRankBadge(row, first, {75, height / 2}, {left, height / 2});
    // A medal stands for a single place, so no range follows.
    if (!from) return;
    from->showLeft();

    // Its minus is the dash.
    NumberSprite* to = NumberSprite::create();
    to->createNum(-last, "blue2", true);
    to->showLeft();
    to->setScale(0.5f);
    to->setPosition(left + from->getContentSize().width, height * 3 / 4 - 10);
    row->addChild(to);
}
