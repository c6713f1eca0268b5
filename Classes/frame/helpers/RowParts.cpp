/*
 * Puts texts, coins and card heads into the rows of lists. The text helpers first create their
 * labels at full size through LabelHelpers, then shrink them to the room given, so the width is
 * known before it is limited.
 */
#include "frame/helpers/RowParts.h"

#include "battle/FrontCard.h"
#include "frame/helpers/ImageHelpers.h"

namespace rowParts {

StrokeLabel* addText(Node* row, const std::string& text, Color color, Point point, float room) {
    StrokeLabel* label = addStrokeLabelAt(row, text, color, TextSize, point, 1);
    shrinkToWidth(label, room);
    return label;
}

void addName(Node* row, const std::string& text, Point point, float room) {
    shrinkToWidth(addCenteredStrokeLabel(row, text, Color::White, TextSize, point, 2), room);
}

void addValue(Node* row, const std::string& caption, const std::string& value, Point point, Color captionColor,
              Color valueColor, float room) {
    StrokeLabel* label = addStrokePairValue(row, caption, value, point, captionColor, valueColor, TextSize);
    // The label is the value alone, and the caption has used part of the room. With the point at
    // 100, a room of 200 and the value starting at 180, 120 is left.
    shrinkToWidth(label, point.x + room - label->getPosition().x);
}

void addThree(Node* row, const std::string (&texts)[3], const Color (&colors)[3], Point point, float room) {
    // The three labels go on a node of their own, so that they shrink as one and keep their
    // spacing.
    Node* line = Node::create();
    int width = 0;
    addThreeStrokeLabelsEndX(line, texts[0], texts[1], texts[2], {0, 0}, width, colors[0], colors[1], colors[2],
                             TextSize);
    // The row starts at 0, so its end is its width. shrinkToWidth needs this size, and the anchor
    // at the left keeps the start on the point.
    line->setSize({float(width), 0});
    line->setAnchor({0, 0});
    line->setPosition(point);
    shrinkToWidth(line, room);
    row->addChild(line, 1);
}

void addCoins(Node* row, const std::string& picture, int amount, Color color, Point point, float room) {
    Sprite* coin = addImageSprite(row, picture, point, 0, false);
    // The room counts from the amount, 30 points right of the coin's point, not from the coin.
    if (amount != 0)
        addText(row, intToString(amount), color, point + Point(30, 0), room);
    else if (coin)
        coin->setOpacity(120);
}

float getRight(const Node* text) {
    return text->getBoundingBox().right();
}

FrontCard* createHead(const std::string& cardId) {
    auto* card = new FrontCard(false, true);
    // Must come before initShowCard, which is not given the id.
    card->cardId = cardId;
    card->initShowCard(true, 0, false);
    return card;
}

FrontCard* addHead(Node* row, const std::string& cardId, Point point, Point anchor) {
    FrontCard* card = createHead(cardId);
    card->setAnchor(anchor);
    card->setPosition(point);
    row->addChild(card);
    return card;
}

void addPlainHead(Node* row, const std::string& cardId, Point point) {
    // The fourth character picks the frame: "1234" gets "headborder4". A shorter or empty id gets
    // frame 1 without a head.
    const bool isCard = cardId.size() >= 4;
    Sprite* frame =
        addImageSprite(row, std::string("cards/headborder") + (isCard ? cardId[3] : '1') + ".png", point, 0, false);
    if (frame && isCard) addImageSprite(frame, getCardHeadPath(cardId, false), {48, 48}, -1, false);
}

}  // namespace rowParts
