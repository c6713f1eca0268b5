#include "frame/helpers/RankBadge.h"

#include <algorithm>

#include "frame/helpers/ImageHelpers.h"
#include "frame/widgets/NumberSprite.h"

namespace {

constexpr float Room = 96;

}  // namespace

NumberSprite* addRankBadge(Node* row, int rank, Point medalPoint, Point numberPoint) {
    constexpr const char* medals[] = {"worldrank/first.png", "worldrank/second.png", "worldrank/third.png"};
    if (rank >= 1 && rank <= 3) {
        addImageSprite(row, medals[rank - 1], medalPoint, 0, false);
        return nullptr;
    }
    NumberSprite* number = NumberSprite::create();
    number->createNum(rank, "blue2", false);
    number->showNormal();
    const float squeeze = rank > 999 ? 0.5f : rank > 99 ? 0.66f : rank > 19 ? 0.9f : 1;
    number->setScale(std::min(squeeze, Room / number->getContentSize().width), 1);
    number->setPosition(numberPoint);
    row->addChild(number);
    return number;
}

void addRankBand(Node* row, int first, int last, float height) {
    constexpr float left = 48;
    NumberSprite* from = addRankBadge(row, first, {75, height / 2}, {left, height / 2});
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
