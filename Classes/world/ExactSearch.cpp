/*
 * Lets the player pick one of three strengths by touch and pay for a fight at that strength. One
 * table of touch areas places the cards and the frame and also serves the hit test, so the three
 * agree. Lifting the finger over a card opens the question about the price, and a yes to it leads
 * to the checks on moves and money before the owner starts the fight.
 */
#include "world/ExactSearch.h"

#include <utility>

#include "engine/stage/Touch.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/dialogs/PriceQuestion.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/screens/BasicScene.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/CustomMenu.h"
#include "world/WorldLayer.h"

namespace {

struct Offer {
    int price;
    /// Its touch area on the stage, without the edges. Card and frame stand around it.
    float left, right;

    // Moves the middle of the touch area from stage coordinates into those of this layer: the
    // first card, 214 to 425, has its middle at 319.5 and so stands at x = -248.5.
    Point getPoint() const { return {(left + right) / 2 - 568, -71}; }
};
constexpr int Strongest = 3;

// Takes 1 to 3 only. The 0 of getStrengthAt would read before the table, so callers sort it out
// first.
const Offer& getOffer(int strength) {
    static constexpr Offer offers[Strongest] = {{1, 214, 425}, {5, 452, 666}, {20, 692, 905}};
    return offers[strength - 1];
}

/// 0 beside the cards.
int getStrengthAt(Point location) {
    // The borders themselves do not count, nor do the gaps between cards: x = 440 lies between 425
    // and 452 and gives 0.
    if (location.y <= 77 || location.y >= 430) return 0;
    for (int strength = 1; strength <= Strongest; ++strength)
        if (location.x > getOffer(strength).left && location.x < getOffer(strength).right) return strength;
    return 0;
}

}  // namespace

ExactSearch::ExactSearch(std::string zoneId) : WorldPopLayer(-140, Over::Map), zoneId(std::move(zoneId)) {}

void ExactSearch::onEnter() {
    WorldPopLayer::onEnter();
    if (!owner) owner = getMap();
    Sprite* background = addSheet({0, 0}, "world/exaceserach.png");
    background->setScale(0.86f, 0.94f);
    addPopupMenu()->addChild(
        createPngPressItem(this, "common/close", &ExactSearch::cancelMenuItemCallback, {345, 190}));

    for (int strength = 1; strength <= Strongest; ++strength) addCard(strength);

    highlight = Sprite::create("world/exterlight.png");
    highlight->setVisible(false);
    addChild(highlight, 10);
    enterAction(this);
}

void ExactSearch::addCard(int strength) {
    Sprite* card = Sprite::create("draw/cardbg.png");
    card->setPosition(getOffer(strength).getPoint());
    addChild(card, 1);
    const std::string number = intToString(strength);
    addImageSprite(card, "common/001.png", {84, 42.5f}, 0, false);
    addStrokeLabelAt(card, intToString(getOffer(strength).price), Color::White, 24, {144, 42.5f}, 2);
    addImageSprite(card, "world/str" + number + ".png", {114, 172.5f}, 0, false);
    addCenteredStrokeLabel(card, getText("Strength" + number), Color::White, 24, {114, 287.5f}, 3);
}

// Takes the touch even beside the cards, so that a finger sliding onto one later still moves the
// frame.
bool ExactSearch::onTouchBegan(Touch* touch) {
    resetFramePos(touch->getLocation());
    return true;
}

void ExactSearch::onTouchMoved(Touch* touch) {
    resetFramePos(touch->getLocation());
}

void ExactSearch::onTouchEnded(Touch* touch) {
    // What counts is where the finger lifts, not where the frame stands: the frame stays on the
    // last card, but lifting beside it asks nothing.
    if (const int strength = getStrengthAt(touch->getLocation())) okMenuItemCallback(strength);
}

/// The frame follows the finger from card to card, and stays on the last.
void ExactSearch::resetFramePos(Point location) {
    const int strength = getStrengthAt(location);
    if (strength == 0) return;
    highlight->setPosition(getOffer(strength).getPoint());
    highlight->setVisible(true);
}

void ExactSearch::okMenuItemCallback(int strength) {
    // Must be set before the question, because the answer comes back without an argument and reads
    // the strength from here.
    level = strength;
    askToPay(getText("Search") + getText("Strength" + intToString(level)), getOffer(level).price, Currency::Money,
             {this, &ExactSearch::consumeCallMeBack});
}

void ExactSearch::consumeCallMeBack() {
    // A yes that arrives once the layer is closed starts no fight.
    if (closed) return;
    const int price = getOffer(level).price;
    if (baseInfo.gameUserInfo.number("move") < 1) return addChild(new CustomMessageBox(getText("NoMove")), 101);
    if (getOwned(Currency::Money) < price) return addChild(new CustomMessageBox(getText("NoMoney")), 101);

    // The label carries the price, not the strength: strength 3 is logged as exactsearch_20.
    logEvent("zone", "exactsearch_" + intToString(price));
    if (owner) owner->exactFight(zoneId, level);
    leaveForBattle();
}
