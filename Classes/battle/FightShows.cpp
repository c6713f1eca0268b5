/*
 * Plays the timed effects of the battle: round numbers, banners, the hp bars of both sides, the
 * values of an elf and the hp that flies out of the cards. An effect is set up at once and then
 * waits for its moment inside its own action sequence. For most that moment is stepDelay, which
 * they also move on, so the order of calls sets the order on screen. changeBar() and upShow() are
 * given their delay and leave stepDelay alone.
 */
#include "battle/Fight.h"

#include <algorithm>

#include "battle/FrontCard.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "engine/text/Label.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/helpers/SoundManager.h"
#include "frame/widgets/FireParticle.h"
#include "frame/widgets/NumberSprite.h"
#include "training/ElvesSprite.h"

/// Several calls of one method may wait at the same time.
void Fight::callAfter(float delay, void (Fight::*method)()) {
    runAction(Action::sequence({Action::wait(delay), Action::call(this, [this, method] { (this->*method)(); })}));
}

void Fight::addRoundNumber() {
    if (roundLabel) {
        roundLabel->removeAllChildren();
    } else {
        if (Sprite* caption = addImageSprite(this, "battle/round.png", {0, 282}, baseZOrder + 40, false)) {
            caption->setVisible(false);
            caption->runAction(Action::sequence({Action::wait(stepDelay), Action::show(), Action::scaleTo(0.2f, 2),
                                                 Action::wait(0.3f), Action::scaleTo(0.1f, 1)}));
        }
        // The caption takes 0.2 + 0.3 + 0.1 seconds, so the first number appears when it has
        // settled. Later rounds skip both.
        stepDelay += 0.6f;
        roundLabel = Layer::create();
        addChild(roundLabel, baseZOrder + 41);
    }
    ++roundNumber;
    NumberSprite* number = NumberSprite::create();
    number->createNum(roundNumber, "lv", false);
    number->setPosition(0, 242);
    roundLabel->addChild(number);
    number->showBTS(stepDelay, 2.4f, 0.8f);
}

void Fight::addBanner(const std::string& picture) {
    Sprite* banner = addImageSprite(this, picture, {0, 160}, baseZOrder + 50, false);
    if (banner) {
        banner->setScale(8);
        banner->setVisible(false);
        banner->runAction(Action::sequence({Action::wait(stepDelay), Action::show(), Action::scaleTo(0.2f, 1.2f),
                                            Action::wait(0.5f), Action::moveBy(1.2f, {0, 30}), Action::removeSelf()}));
    }
    // Moved on even without a picture, so that the timing of what follows does not depend on the
    // image.
    stepDelay += 0.4f;
    // Runs beside the first sequence: counted from the banner's appearance, the fade lasts from
    // 0.4 to 1.4 seconds and the removal comes at 1.9.
    if (banner) banner->runAction(Action::sequence({Action::wait(stepDelay), Action::fadeOut(1)}));
}

// Takes the gathered loss off one side's hp, sets it to 0 so that it counts once, and lets the bar
// follow after the delay. The first argument is not used. With 500 of 1000 hp and a loss of 250
// the bar runs from 50 to 25 and turns yellow.
void Fight::changeBar(int, bool left, float delay) {
    long long& hp = left ? leftHp : rightHp;
    long long& loss = left ? leftHpLoss : rightHpLoss;
    const long long most = left ? leftHpMax : rightHpMax;
    // Reads hp by reference, so the second call sees the new value. A maximum of 0 gives a share
    // of 0 instead of a division by it.
    const auto getShare = [&] { return most > 0 ? float(hp) / float(most) * 100 : 0; };
    const float before = getShare();
    hp -= loss;
    loss = 0;
    const float share = getShare();
    (left ? leftBarLabel : rightBarLabel)->setText(std::to_string(std::max(hp, 0LL)) + "/" + std::to_string(most));
    ProgressBar* bar = (left ? leftBars : rightBars)[0];
    // Exactly 30 is already yellow and exactly 10 red. The colour changes at once, before the
    // delay.
    bar->setColor(share > 30 ? Color(0, 255, 0) : share > 10 ? Color(255, 255, 0) : Color(255, 0, 0));
    bar->runAction(Action::sequence({Action::wait(delay), Action::progress(2 * frameDelay, before, share)}));
}

/// The three values of an elf pop up, spread into a column and fly to the leader one after the other.
void Fight::showElvesAttr(int hp, int atk, int sp, Point at) {
    Layer* sheet = Layer::create();
    addChild(sheet, baseZOrder + 205);
    const struct {
        const char* icon;
        const char* font;
        int value;
    } rows[] = {{"common/hp.png", "red2", hp}, {"common/at.png", "blue", atk}, {"common/sp.png", "green", sp}};
    for (int i = 0; i < 3; ++i) {
        const float row = float(i);
        if (Sprite* icon = addImageSprite(sheet, rows[i].icon, at, 0, false)) {
            icon->setScale(0.1f);
            icon->setVisible(false);
            NumberSprite* number = NumberSprite::create();
            number->createNum(rows[i].value, rows[i].font, true);
            number->showLeft();
            number->setPosition(60, 20);
            number->setScale(0.65f);
            icon->addChild(number);
            // Each row appears 0.1 seconds after the one before but waits 0.1 less, so all three
            // leave 1.6 seconds after the first has appeared. Flights of 0.3, 0.25 and 0.2 seconds
            // bring the last row in first.
            icon->runAction(Action::sequence({Action::wait(stepDelay), Action::show(), Action::scaleTo(0.2f, 1.5f),
                                              Action::wait(1.4f - 0.1f * row),
                                              Action::moveTo(0.3f - 0.05f * row, {-410, 100}), Action::removeSelf()}));
            // Runs beside the scaling and is over after 0.6 seconds, before the flight begins. The
            // rows settle at y offsets of -60, -140 and -220.
            icon->runAction(Action::sequence({Action::wait(stepDelay), Action::moveBy(0.4f, {-60, -80 * row - 120}),
                                              Action::moveBy(0.2f, {0, 60})}));
        }
        stepDelay += 0.1f;
    }
}

void Fight::upShow(Point at, float delay) {
    if (Particles* light = FireParticle::create("particleplist/uplight.plist")) {
        light->setPosition(at.x, at.y - 80);
        light->setScale(2, 1.5f);
        light->setVisible(false);
        addChild(light, baseZOrder + 10);
        light->runAction(Action::sequence({Action::wait(delay), Action::show(), Action::fadeIn(0.2f), Action::wait(2),
                                           Action::fadeOut(1), Action::removeSelf()}));
    }
    if (Sprite* sign = addImageSprite(this, "battle/up.png", at, baseZOrder + 11, false)) {
        sign->setScale(8);
        sign->setVisible(false);
        sign->runAction(Action::sequence({Action::wait(delay), Action::show(), Action::scaleTo(0.2f, 1.2f),
                                          Action::wait(0.5f), Action::moveBy(1.2f, {0, 50}), Action::removeSelf()}));
        sign->runAction(Action::sequence({Action::wait(delay + 0.7f), Action::fadeOut(1)}));
    }
}

/// Flies from the card into the bar of its side. Empty places keep the rhythm.
void Fight::createHp(int dir, FrontCard* card) {
    stepDelay += 0.2f;
    if (!card) return;
    Layer* sheet = Layer::create();
    // A card at a leader's place is positioned itself; for the others the parent holds the
    // position.
    sheet->setPosition((isLeaderPlace(card->position) ? card : card->getParent())->getPosition());
    addChild(sheet, baseZOrder + 100);
    if (Sprite* icon = addImageSprite(sheet, "common/hp.png", {-27, 0}, 0, false)) icon->setScale(1.5f);
    addStrokeLabelAt(sheet, std::to_string(card->hp), {255, 0, 0}, 60, {0, 0}, 0);
    sheet->setVisible(false);
    // Lower positions hang longer: position 1 waits 0.6 seconds, position 5 only 0.2.
    sheet->runAction(
        Action::sequence({Action::wait(stepDelay), Action::show(), Action::wait(0.1f * float(7 - card->position)),
                          Action::moveTo(1, {float(dir) * 408, 270}), Action::removeSelf()}));
}

void Fight::createHps() {
    stepDelay = 0;
    for (bool left : {true, false}) {
        for (FrontCard* card : left ? leftCards : rightCards) createHp(left ? -1 : 1, card);
        stepDelay += 0.4f;
        (left ? leftHpLoss : rightHpLoss) = -(left ? leftHpMax : rightHpMax);
        // The loss has to be set first, and a negative one adds: from 0 with a maximum of 900, 0 -
        // (-900) fills the bar to 900.
        changeBar(0, left, stepDelay);
    }
}

void Fight::elvesSkill() {
    leftElves->skill(nullptr);
}

void Fight::playElvesEffect() {
    SoundManager::getInstance()->playAudio("audio/effect/inspire/start.mp3");
}

void Fight::playJoinEffect() {
    SoundManager::getInstance()->playAudio("audio/effect/join/start.mp3");
}
