/*
 * Lays out a row that tells of a player: rank, head, name, captioned values and icon figures go as
 * children onto one background picture. The constructor creates that picture and takes the heights
 * of the text lines from it, so the adding methods can follow in the order a screen likes.
 * createButton instead returns its item without a parent, and the caller has to put it into a
 * menu.
 */
#include "arena/ArenaRows.h"

#include <algorithm>

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/helpers/RankBadge.h"
#include "frame/helpers/RowParts.h"

namespace {

/// A name may grow to the left, under the rank; on the right the lower line begins.
constexpr float NameRoom = 170;
constexpr float NameReach = 66;

}  // namespace

std::string getArenaText(const std::string& key) {
    return getPlistText("plist/arena.plist", key);
}

PlayerRow::PlayerRow()
    : picture(Sprite::create("guild/row.png")),
      middle(picture->getSize().height / 2),
      upperLine(middle + 20),
      lowerLine(middle - 30) {}

void PlayerRow::addRank(int rank) const {
    addRankBadge(picture, rank, {76, middle}, {54, middle + 4});
}

void PlayerRow::addPlayer(const std::string& cardId, const std::string& name, float x, float nameY) const {
    rowParts::addHead(picture, cardId, {x, middle});
    // The shift depends on the final width, so the name is shrunk first. With `x` at 300, a name
    // 120 wide stays centred there, while one 170 wide moves to 281 and still ends at 366.
    StrokeLabel* label = addCenteredStrokeLabel(picture, name, Color::White, 24, {x, nameY}, 2);
    shrinkToWidth(label, NameRoom);
    label->setPosition(std::min(x, x + NameReach - label->getBoundingBox().width / 2), nameY);
}

void PlayerRow::addField(const std::string& key, const std::string& value, Color color, Point point, float room,
                         Color captionColor) const {
    rowParts::addValue(picture, getArenaText(key), value, point, captionColor, color, room);
}

// `room` counts from the icon's left edge: with an icon 30 wide, a gap of 5 and a room of 120, the
// number starts 35 further right and has 85 left.
void PlayerRow::addFigure(const std::string& icon, const std::string& value, Point point, float gap, float room) const {
    Sprite* sprite = Sprite::create(icon);
    sprite->setAnchor({0, 0.5f});
    sprite->setPosition(point);
    picture->addChild(sprite);
    const float indent = sprite->getSize().width + gap;
    rowParts::addText(picture, value, rowParts::ValueGreen, point + Point(indent, 0), room - indent);
}

CustomMenuItem* PlayerRow::createButton(Object* target, const std::string& base, Method<Node*> selector,
                                        float x) const {
    CustomMenuItem* button = createPngPressItem(target, base, selector, {x, middle});
    button->setOpacity(0);
    button->runAction(Action::sequence({Action::wait(0.15f), Action::fadeIn(0.3f)}));
    return button;
}
