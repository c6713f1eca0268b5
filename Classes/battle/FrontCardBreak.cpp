/*
 * Shows a card's clothes tearing. showBreak switches the card to its broken picture and, where the
 * scene is wanted, playBreakScene lays a veil, figures, tears and sounds over the board on one
 * timeline. Scene times are written at full length and multiplied by Pace, the delay included. The
 * game is slowed in this card's name until endSlowMotion, which onExit also calls in case the card
 * leaves early.
 */
#include "battle/FrontCard.h"
#include "engine/stage/Action.h"
#include "engine/stage/TimeScale.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/Effects.h"

namespace {

/// The whole scene is told at this pace, and the game runs at it meanwhile.
constexpr float Pace = 0.5f;
constexpr float Length = 4.4f;

// The delay must be scaled by the caller; only the frame time is scaled here.
void addTear(Node* board, const char* name, float delay, int z) {
    auto* tear = new Effects;
    tear->initEffect(name, 0, 0);
    tear->frameDelay = 0.08f * Pace;
    board->addChild(tear, z);
    tear->RunActionByPoint(delay);
}

}  // namespace

float FrontCard::showBreak(float delay) {
    const std::string whole = getCardBodyPath(cardId, false);
    const std::string broken = getCardBodyPath(cardId, true);
    // A card already broken, or one whose two pictures are the same, has nothing to show and takes
    // no time.
    if (clothBroken || broken == whole) return delay;
    clothBroken = true;
    if (Node* body = getBody()) {
        // The old body goes first because the new one gets the same tag, by which getBody finds
        // it.
        removeChild(body);
        addBody(broken);
    }
    // The details of a card show the scene whatever the player has chosen for battles: there the card is still hidden.
    if (!baseInfo.showBreak && getOpacity() != 0) return delay + 0.1f;
    if (getBoard()) playBreakScene(whole, broken, delay);
    // With a delay of 1 this is (1 + 4.4) * 0.5 = 2.7.
    return (delay + Length) * Pace;
}

void FrontCard::playBreakScene(const std::string& whole, const std::string& broken, float delay) {
    Node* board = getBoard();
    // Counts from the start of the scene, so it opens a sequence at a point on the timeline; the
    // plain waits further on are lengths.
    const auto wait = [=](float time) { return Action::wait((delay + time) * Pace); };
    const auto addFigure = [&](const std::string& path, float y, int z, float scale) {
        Sprite* figure = Sprite::create(path);
        figure->setPosition(0, y);
        figure->setScale(scale);
        figure->setFlippedX(!ownSide);
        board->addChild(figure, z);
        return figure;
    };

    Sprite* veil = Sprite::create("effects/white.png");
    veil->setScale(17.75f, 10);
    veil->setColor(Color::Black);
    veil->setOpacity(0);
    board->addChild(veil, 1000);
    // On the timeline the veil darkens from 1 to 1.32, hides until 2.32, stays until 3.82 and is
    // gone at 4.02.
    veil->runAction(Action::sequence({wait(1), Action::fadeTo(0.32f * Pace, 150), Action::hide(), Action::wait(Pace),
                                      Action::show(), Action::wait(1.5f * Pace), Action::fadeTo(0.2f * Pace, 0),
                                      Action::removeSelf()}));

    addFigure(whole, -640, 1000, 1.5f)
        ->runAction(Action::sequence(
            {wait(0), Action::moveTo(0.3f * Pace, {0, -40}), Action::wait(2 * Pace), Action::removeSelf()}));

    // Appears at 2.5, just after the whole figure went at 2.3. From 4.2 it grows and fades at
    // once, which takes a second action since a sequence runs one step after another.
    Sprite* torn = addFigure(broken, -40, 1000, 1.4f);
    torn->setVisible(false);
    torn->runAction(Action::sequence({wait(2.5f), Action::show(), Action::wait(1.7f * Pace),
                                      Action::scaleTo(0.3f * Pace, 3), Action::removeSelf()}));
    torn->runAction(Action::sequence({wait(4.2f), Action::fadeOut(0.3f * Pace)}));

    // A half-transparent copy in front, which swells and shrinks back between 2.4 and 2.8.
    Sprite* echo = addFigure(broken, -40, 1001, 1.4f);
    echo->setVisible(false);
    echo->setOpacity(128);
    echo->runAction(Action::sequence({wait(2.4f), Action::show(), Action::scaleTo(0.2f * Pace, 1.8f),
                                      Action::scaleTo(0.2f * Pace, 1.4f), Action::removeSelf()}));

    addTear(board, "breakcloth1", (delay + 1.32f) * Pace, 1002);
    addTear(board, "breakcloth2", (delay + 2.52f) * Pace, 998);
    scheduleOnce(&FrontCard::playClothBreakStart, (delay + 1.8f) * Pace);
    scheduleOnce(&FrontCard::playClothBreakEnd, (delay + 2.5f) * Pace);

    TimeScale::hold(this, baseInfo.battleSpeed * Pace);
    scheduleOnce(&FrontCard::endSlowMotion, (delay + Length) * Pace);
}

void FrontCard::playClothBreakStart(float) {
    SoundManager::getInstance()->playAudio("audio/effect/breakcloth/start.mp3");
}

void FrontCard::playClothBreakEnd(float) {
    SoundManager::getInstance()->playAudio("audio/effect/breakcloth/end.mp3");
}

void FrontCard::endSlowMotion() {
    TimeScale::release(this);
}
