// Lightning, flashes and the cards that come out of them.

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/stage/TimeScale.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/widgets/Effects.h"
#include "recruit/DrawCard.h"

namespace {

constexpr Point Middle{568, 320};
constexpr int BorderTag = 88;
// At most this many cards are revealed one after another. Their borders take the tags from 88 to
// 97, one for each place in the queue.
constexpr size_t MostRevealed = 10;
constexpr float FastForward = 4;
/// Whoever taps twice a second has not paused.
constexpr float Pause = 0.6f;

Effects* addEffect(Node* parent, const char* name, int variant, Point point, int z, float delay) {
    auto* effect = new Effects;
    effect->initEffect(name, variant, point.x, point.y);
    parent->addChild(effect, z);
    effect->RunActionByPoint(delay);
    return effect;
}

/// The bolts of a corner fan out over its quarter of the screen; long ones keep to the edges.
float getBoltAngle(int corner, int bolt, int last, float scale) {
    // A bolt longer than 1.7 keeps within a few degrees of either edge of the quarter. With corner
    // 0, last 4, bolt 3, scale 1.8 and a random 0.5, the result is -6 + 4 * 0.5 = -4; bolt 1 would
    // get 84 - 2 = 82. Medium bolts spread a little wider, except the middle one, which falls
    // through to the even steps below.
    const int half = last / 2;
    const float turn = -90.0f * float(corner);
    const float fromEnd = float(last - bolt) * randomFloat();
    const float fromStart = float(bolt) * randomFloat();
    if (scale > 1.7f) return bolt > half ? turn - 6 + 4 * fromEnd : turn + 84 - 4 * fromStart;
    if (scale > 1.4f && bolt < half) return turn + 80 - 8 * fromStart;
    if (scale > 1.4f && bolt > half) return turn - 10 + 8 * fromEnd;
    // Short bolts stand at even steps: with last 4 they get 85, 65, 45, 25 and 5 degrees. The
    // division is between whole numbers, so last must not be 0; repeatEffects() passes 3 or more.
    return turn + 85 - float(bolt * (80 / last));
}

}  // namespace

bool DrawCard::onTouchBegan(Touch*) {
    if (!speedLocked) TimeScale::hold(this, FastForward);
    if (!buttons.front()->isVisible()) scheduleRealTime(&DrawCard::openButtons, Pause, 1);
    return true;
}

// The lock keeps later touches from holding the fast speed again.
void DrawCard::stopTimeScale() {
    TimeScale::release(this);
    speedLocked = true;
}

void DrawCard::playSound() {
    SoundManager::getInstance()->playSkillAudio("thunder/draw1");
}

/// Opens out of a line when the cards have come.
void DrawCard::springOpen(Node* node, float delay) {
    // The width is read first and kept through the whole spring. The height goes from almost
    // nothing to 1.2, back to 0.9 and ends at 1, whatever it was before.
    const float width = node->getScaleX();
    node->setScale(width, 0.0001f);
    node->runAction(Action::sequence({Action::wait(delay), Action::scaleTo(0.2f, width, 1.2f),
                                      Action::scaleTo(0.05f, width, 0.9f), Action::scaleTo(0.05f, width, 1)}));
}

// This and openButtons() wait for each other: a tap that is still counting its pause opens the
// buttons later, and openButtons() does nothing while this one is pending. Whichever comes last
// opens them.
void DrawCard::finishReveal() {
    if (!isScheduled(&DrawCard::openButtons)) openButtons();
}

/// Once he has seen the cards and does not tap any more: what opens beneath his finger would be pressed unread.
void DrawCard::openButtons() {
    if (isScheduled(&DrawCard::finishReveal)) return;
    for (FrontCard* card : shownCards) card->touchEnabled = true;
    for (Node* button : buttons) {
        button->setVisible(true);
        springOpen(button, 0);
    }
}

// Each call throws a smaller wave. Starting from 9, the waves have 8, 6 and 4 bolts at each
// corner, as bolts run from 0 up to and including boltWaves; at 3 the waves end and normal speed
// is due shortly after.
void DrawCard::repeatEffects() {
    if (boltWaves < 5) {
        unschedule(&DrawCard::repeatEffects);
        return scheduleOnce(&DrawCard::stopTimeScale, hasSeveral() ? 2 : 1);
    }
    boltWaves -= 2;
    for (int corner = 0; corner < 4; ++corner)
        for (int bolt = 0; bolt <= boltWaves; ++bolt) addBolt(corner, bolt, boltWaves);
}

void DrawCard::addBolt(int corner, int bolt, int last) {
    constexpr Point corners[] = {{618, 370}, {-618, 370}, {-618, -370}, {618, -370}};
    // One random number sets depth, length and angle together, so a longer bolt lies higher and
    // gets the angle meant for its length.
    const float random = randomFloat();
    // Every other corner fires in reverse order. With last 3 the delays are 0, 0.5, 1 and 1.5
    // seconds, counted from bolt 0 at even corners and from bolt 3 at odd ones.
    const int turn = corner % 2 == 0 ? bolt : last - bolt;
    Effects* thunder =
        addEffect(this, "thunder", 2, corners[corner], int(20 * random), 1.5f / float(last) * float(turn));
    thunder->setScale(1 + random);
    thunder->setRotation(getBoltAngle(corner, bolt, last, 1 + random));
}

// The parts are joined by their delays alone: the card fades in from 1.1 seconds, while the border
// is still growing and the flash is about to start. Changing one time means checking the others.
void DrawCard::revealOne(FrontCard* card) {
    card->setVisible(false);
    card->runAction(Action::sequence({Action::wait(1.1f), Action::show(), Action::fadeIn(0.2f)}));

    if (Sprite* border = addImageSprite(background, "cards/border1.jpg", Middle, 20, false)) {
        border->runAction(Action::sequence({Action::wait(1.4f), Action::fadeOut(0.4f)}));
        border->runAction(Action::scaleBy(1.4f, 2.143f));
        border->runAction(Action::rotateBy(1.2f, 720));
    }
    const bool precious = card->colorLevel > 2;
    Effects* flash = addEffect(background, "drawcard", 0, {566, 372}, 30, 1.2f);
    flash->runAction(precious ? Action::scaleBy(1.4f, 7.5f) : Action::scaleBy(1.4f, 2.15f, 2.2f));
    Sprite* light = precious ? addImageSprite(background, "effects/light.png", Middle, 0, false) : nullptr;
    if (!light) return;
    light->setScale(2);
    light->setVisible(false);
    light->runAction(Action::sequence({Action::wait(1.8f), Action::show(), Action::fadeIn(0.2f)}));
    // 5 degrees in 0.05 seconds make a full turn in 3.6 seconds. It turns while still hidden as
    // well.
    light->runAction(Action::forever(Action::rotateBy(0.05f, 5)));
}

/// The others lie open from the start.
void DrawCard::coverFirstCards() {
    // The queue keeps the order of shownCards, and showCard() walks it by revealIndex, which is
    // not reset here and must be 0 for the first card to get its turn.
    revealQueue.assign(shownCards.begin(), shownCards.begin() + std::min(shownCards.size(), MostRevealed));
    for (size_t i = 0; i < revealQueue.size(); ++i) {
        revealQueue[i]->setVisible(false);
        if (Sprite* border = addImageSprite(grid, "cards/border1.jpg", revealQueue[i]->getPosition(), 10, false))
            border->setTag(BorderTag + int(i));
    }
    schedule(&DrawCard::showCard, 0.2f);
}

// Takes one card per tick, so several are under way at once: a card appears 2.5 seconds after its
// tick, but the next one starts 0.2 seconds later. The border begins to fade 0.1 seconds before
// its card shows.
void DrawCard::showCard() {
    if (revealIndex >= revealQueue.size()) return unschedule(&DrawCard::showCard);
    FrontCard* card = revealQueue[revealIndex];
    addEffect(grid, "drawcard", 0, card->getPosition() + Point(0, 26), 100, 2);
    if (Node* border = grid->getChildByTag(BorderTag + int(revealIndex)))
        border->runAction(Action::sequence({Action::wait(2.4f), Action::fadeOut(0.4f)}));
    card->runAction(Action::sequence({Action::wait(2.5f), Action::show()}));
    ++revealIndex;
}
