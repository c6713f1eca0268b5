// The finger on the town, and what is said to players who do nothing.

#include <algorithm>
#include <cmath>

#include "data/HelpBase.h"
#include "engine/stage/Action.h"
#include "engine/stage/Touch.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "home/MainLayer.h"

namespace {

// The near strip moves by the whole offset, from -568 to 568. The middle one goes at most about
// 369 either way and the far one about 114, which gives the town its depth.
constexpr float Edge = 568;
constexpr float MiddleSpeed = 0.65f;
constexpr float FarSpeed = 0.2f;
/// Fingers tremble: less than this is no move.
constexpr float Tremble = 5;
// Measured between two handled moves of the finger, whereas ShortestSwipe is the way from the
// swipe's start to the release.
constexpr float FastMove = 30;
constexpr float ShortestSwipe = 50;
/// A finger that has stood still for so long swipes no more.
constexpr float RestSeconds = 0.1f;

constexpr float IdleSeconds = 20;
constexpr float LineSeconds = 4;
constexpr float BubbleFade = 0.3f;
// The sixth line in a row is the impatient one, after which the count starts again.
constexpr int PatientLines = 5;

}  // namespace

void MainLayer::moveScene(float seconds) {
    // The one place where the offset is bounded; callers may add to it freely and then call this.
    baseInfo.mainSceneOffsetX = std::clamp(baseInfo.mainSceneOffsetX, -Edge, Edge);
    // A glide still running would go on pulling the strips away from their new place.
    for (Layer* strip : {nearStrip, middleStrip, farStrip}) strip->stopAllActions();
    if (seconds == 0) return placeStrips();
    auto glide = [=](Layer* strip, float speed) {
        strip->runAction(Action::moveTo(seconds, {baseInfo.mainSceneOffsetX * speed, strip->getPosition().y}));
    };
    // The ways differ but the time is the same, so the strips arrive together.
    glide(nearStrip, 1);
    glide(middleStrip, MiddleSpeed);
    glide(farStrip, FarSpeed);
}

void MainLayer::placeStrips() {
    const float x = baseInfo.mainSceneOffsetX;
    nearStrip->setPosition(x, nearStrip->getPosition().y);
    middleStrip->setPosition(x * MiddleSpeed, middleStrip->getPosition().y);
    farStrip->setPosition(x * FarSpeed, farStrip->getPosition().y);
}

bool MainLayer::onTouchBegan(Touch* touch) {
    waitForIdleness();
    // Has to come before the lines below: they end the glide and overwrite swipeStartX, from which
    // getGlideStep takes its speed.
    touch->landOnList(isScheduled(&MainLayer::moveBg) ? getGlideStep() : 0, {1, 0});
    // A second finger is refused while the first one still leads the town.
    if (touching) return false;
    touching = true;
    fastSwipe = false;
    unschedule(&MainLayer::moveBg);
    lastTouchX = swipeStartX = touch->getLocation().x;
    return true;
}

void MainLayer::onTouchMoved(Touch* touch) {
    const float x = touch->getLocation().x;
    const float way = x - lastTouchX;
    // lastTouchX stays as it is here, so slow movement adds up. Two moves of 3 points are ignored
    // once and then count as 6.
    if (std::abs(way) <= Tremble) return;
    lastTouchX = x;
    baseInfo.mainSceneOffsetX += way;
    moveScene(0);

    const bool fast = std::abs(way) > FastMove;
    // A swipe is measured from the end of its first fast move. Three moves of 40 points give a way
    // of 80, enough to glide.
    if (fast && !fastSwipe) swipeStartX = x;
    fastSwipe = fast;
    scheduleOnce(&MainLayer::endSwipe, RestSeconds);
}

void MainLayer::endSwipe() {
    fastSwipe = false;
}

void MainLayer::onTouchEnded(Touch* touch) {
    touching = false;
    const float way = touch->getLocation().x - swipeStartX;
    if (!fastSwipe || std::abs(way) <= ShortestSwipe) return;
    // From here on it holds the remaining way, which moveBg uses up.
    swipeStartX = way;
    schedule(&MainLayer::moveBg);
}

void MainLayer::onTouchCancelled(Touch*) {
    touching = false;
}

/// Ten points while there is far to go, then ever fewer.
float MainLayer::getGlideStep() const {
    // 250 gives a step of 10, 87 gives 8 and -35 gives -3.
    return std::trunc(std::clamp(swipeStartX / 10, -10.f, 10.f));
}

/// One frame of the glide.
void MainLayer::moveBg() {
    const float left = std::abs(swipeStartX);
    if (left < 20) return unschedule(&MainLayer::moveBg);
    const float step = getGlideStep();
    baseInfo.mainSceneOffsetX += step;
    swipeStartX -= step;
    // Shortens long glides. From 200 the first frame leaves 190 and then 142.5, the second 132.5
    // and then about 99; after that only the steps count down.
    if (left > 100) swipeStartX *= 0.75f;
    // Has to be asked before moveScene, which brings the offset back to the edge itself, where
    // this test would no longer hold.
    if (std::abs(baseInfo.mainSceneOffsetX) > Edge) unschedule(&MainLayer::moveBg);
    moveScene(0);
}

void MainLayer::waitForIdleness() {
    idleLineCount = 0;
    interRuptByClicked();
    schedule(&MainLayer::Update, IdleSeconds);
}

/// Says something. Who still does nothing after some lines hears other ones.
void MainLayer::Update() {
    if (baseInfo.guideStep > 0) return;  // the elf has the word
    const bool impatient = ++idleLineCount > PatientLines;
    if (impatient) idleLineCount = 0;
    if (speechLabel) speechLabel->removeFromParent();
    speechLabel = createAlignedStrokeLabel(HelpBase().getDialogContent(impatient ? 1 : 0), {255, 255, 0}, 24,
                                           {370, 100}, Align::Left, VerticalAlign::Center);
    speechLabel->setAnchor({0, 0});
    speechLabel->setPosition(30, 42);
    speechBubble->addChild(speechLabel);
    speechBubble->stopAllActions();
    speechBubble->runAction(Action::fadeTo(BubbleFade, 255));
    scheduleOnce(&MainLayer::interRuptByClicked, LineSeconds);
}

void MainLayer::interRuptByClicked() {
    // This is also the timer's own callback. Dropping the timer keeps one set for an earlier line
    // from cutting a later line short.
    unschedule(&MainLayer::interRuptByClicked);
    if (!speechLabel) return;
    speechLabel->removeFromParent();
    speechLabel = nullptr;
    speechBubble->stopAllActions();
    speechBubble->runAction(Action::fadeTo(BubbleFade, 0));
}
