// What the tutorial puts on show: the elf, her speech bubbles, the opening words and the buildings of the town.

#include <algorithm>
#include <cmath>

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/PlayerCards.h"
#include "frame/widgets/Effects.h"
#include "home/MainLayer.h"
#include "training/ElvesSprite.h"
#include "tutorial/GuideLayer.h"

namespace {

// Twice this is the stage's size, 1136 by 640. The elf's positions count from this point, those of
// the pointer and the bubbles from the lower left corner.
constexpr Point Middle{568, 320};
constexpr int ElfTag = 256;
constexpr int BubbleTag = 257;
constexpr int FlightTag = 1;
constexpr Size TextBox{375, 130};
constexpr Color dialogTextColor = BaseInfo::colorOrange;
/// An elf further from the pointer than this has lost the player's attention.
constexpr float ElfReach = 120;

// Opacity goes to 0 at once, so the node stays unseen during the wait.
void fadeInAfter(Node* node, float delay) {
    node->setOpacity(0);
    node->runAction(Action::sequence({Action::wait(delay), Action::fadeIn(0.3f)}));
}

std::optional<Point> readTownPoint(const std::string& key) {
    return getDictPoint(Dictionary::fromFile("plist/mainscene.plist"), key);
}

}  // namespace

void GuideLayer::createShader() {
    shade = addImageSprite(this, "effects/white.png", {0, 0}, -1, false);
    if (!shade) return;
    shade->setScale(17.75f, 10);
    shade->setColor(Color::Black);
    shade->setOpacity(50);
}

// The elf

ElvesSprite* GuideLayer::showHero() {
    // The old elf goes first, so a repeated call leaves one on the stage.
    if (elf) elf->removeFromParent();
    ElvesSprite* sprite = ElvesSprite::create("1", 0, -1, false);
    sprite->stepLength = 6;
    sprite->elvesScale = 1.2f;
    sprite->setPosition(-568, -30);
    addChild(sprite, 2, ElfTag);
    sprite->showParticle();
    elf = sprite;
    // Lets sendElfToPointer send her off; it takes this back once she has left.
    elfReady = true;
    return sprite;
}

// She starts at x -568 from the middle, so `by.x` is also her final x counted from the stage's
// left edge. That is why it can be compared with the bubble's x: the bubble stays unflipped when
// she ends to the right of its left edge.
ElvesSprite* GuideLayer::elvesFly(Point by, Point dialogPoint, const std::string& key) {
    ElvesSprite* sprite = showHero();
    sprite->runAction(Action::moveBy(1.5f, by)->setTag(FlightTag));
    showDialog(key, dialogPoint, by.x > dialogPoint.x);
    return sprite;
}

void GuideLayer::moveElf(Point to, float seconds, float delay) {
    if (!elf) return;
    elf->stopActionByTag(FlightTag);
    // The tag sits on the whole sequence, so a later call also cancels a flight that is still in
    // its delay.
    elf->runAction(Action::sequence({Action::wait(delay), Action::moveTo(seconds, to)})->setTag(FlightTag));
}

/// She has said her piece, and waits beside the target, on the side of the screen's middle.
void GuideLayer::sendElfToPointer() {
    if (!elfReady || !elf || !clickEffect->isVisible()) return;
    // Into the elf's coordinates: a pointer at {900, 70} becomes {332, -250}.
    const Point pointer = clickEffect->getPosition() - Middle;
    const Point way = pointer - elf->getPosition();
    if (std::hypot(way.x, way.y) <= ElfReach) return;
    clear();
    elfReady = false;
    scheduleOnce(&GuideLayer::waitFly, 1);
    // A pointer at x 332 brings her to 232, one at -332 to -232. The gap of 100 is less than
    // ElfReach, so once there she counts as near.
    moveElf(pointer + Point(pointer.x > 0 ? -100 : 100, 0), 1, 0);
}

// Words

void GuideLayer::showDialog(const std::string& key, Point point, bool plain) {
    // A flipped bubble needs the wider text margin, 80 instead of 40. The fade begins at 1.1
    // seconds and takes 0.3, so it is done just before the flight of 1.5 seconds ends.
    addBubble("mainscene/dialog.png", key, point, plain ? 40 : 80, 1.1f)->setFlippedX(!plain);
}

void GuideLayer::showDialog2(const std::string& key, Point point) {
    addBubble("mainscene/dialog2.png", key, point, 40, 0.9f);
}

// Returns the picture and not the whole bubble, so that showDialog can mirror it without mirroring
// the words, which are its sibling.
Sprite* GuideLayer::addBubble(const std::string& picture, const std::string& key, Point point, float textX,
                              float delay) {
    Sprite* sprite = Sprite::create(picture);
    Layer* bubble = Layer::create();
    // One that belongs to a building may reach over the screen's edge.
    bubble->setPosition(std::min(point.x, 2 * Middle.x - sprite->getSize().width), point.y);
    dialogLayer->addChild(bubble, 1, BubbleTag);
    // The point thus means the middle of the left edge, on which the limit above relies: a picture
    // 400 wide starts at x 736 at most.
    sprite->setAnchor({0, 0.5f});
    bubble->addChild(sprite);
    fadeInAfter(sprite, delay);

    StrokeLabel* label = addAlignedStrokeLabelAt(bubble, getDictText(guideTexts, key), dialogTextColor, 24, {textX, 0},
                                                 TextBox, Align::Left, VerticalAlign::Center, 1);
    label->setVisible(false);
    // The words appear in one step, 0.1 seconds into the picture's fade.
    label->runAction(Action::sequence({Action::wait(delay + 0.1f), Action::show()}));
    return sprite;
}

/// A heading and five lines, which climb up the screen.
void GuideLayer::showOpeningWords() {
    Layer* words = Layer::create();
    words->setPosition(-400, -20);
    dialogLayer->addChild(words, 20);
    int number = 0;
    for (float y : {0.f, -210.f, -260.f, -310.f, -360.f, -410.f})
        addStrokeLabelAt(words, getDictText(guideTexts, "StoryStart" + intToString(++number)), Color::White, 24,
                         {568, y}, 0);
    // The heading climbs from y -20 to 704, past the top at 640, at about 48 points a second.
    words->runAction(Action::moveTo(15, {-400, 704}));
    storyTextLayer = words;
}

void GuideLayer::removeOpening() {
    // The pointer doubles as the mark that the opening is still up, so a second call does nothing.
    if (!storyTextLayer) return;
    storyTextLayer->removeFromParent();
    storyTextLayer = nullptr;
    getParent()->removeChildByTag(OpeningPictureTag);
}

// Takes away bubbles and highlighted buildings alike. The elf is a child of the guide itself and
// stays.
void GuideLayer::clear() {
    dialogLayer->removeAllChildren();
}

// Places

void GuideLayer::highlight(int building, Point point) {
    // Under the bubble, which may reach over the roof.
    const auto add = [this](const std::string& name, Point at) {
        if (Sprite* sprite = addImageSprite(dialogLayer, "mainscene/build/" + name + ".png", at, 0, false))
            fadeInAfter(sprite, 0.9f);
    };
    const std::string picture = "p" + intToString(building);
    const std::string plate = "t" + intToString(building);
    add(picture + "down", point);
    // Keeps the plate where it stands relative to its building in the town. With the building at
    // {100, 50} and the plate at {120, 90}, it lands at `point` plus {20, 40}.
    add(plate, point + readTownPoint(plate).value_or(Point()) - readTownPoint(picture).value_or(Point()));
}

void GuideLayer::moveToBuild(int offsetX) {
    // getBuildPoint reads this offset, so scroll first and ask for a building's point afterwards.
    baseInfo.mainSceneOffsetX = float(offsetX);
    if (auto* town = dynamic_cast<MainLayer*>(getParent())) town->moveScene(1);
}

Point GuideLayer::getBuildPoint(int building) {
    const std::optional<Point> point = readTownPoint("p" + intToString(building));
    // The plist counts from the middle of the stage: {300, 40} with an offset of -200 gives {668,
    // 360}.
    return point ? Middle + *point + Point(baseInfo.mainSceneOffsetX, 0) : Middle;
}

Point GuideLayer::getGroupPoint(int place) {
    const float i = float(place);
    if (isLeaderPlace(place)) return {128, 246};
    // A place further on is 170 lower and 20 further left. At 3 the second formula gives y 550, as
    // the first does at 0, so the back column repeats the front's heights three places later.
    return isFrontPlace(place) ? Point(518 - 20 * i, 550 - 170 * i) : Point(448 - 20 * i, 1060 - 170 * i);
}
