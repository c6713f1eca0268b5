/*
 * Shows the failure panel, which waits above the screen, slides down and only then accepts the
 * touch that closes it. The slide, the shade and the permission to close are tied together by the
 * two slide constants. The fragments appear on a panel of their own, if there are any.
 */
#include "training/LevelFail.h"

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

static constexpr float SlideDelay = 0.8f;
static constexpr float SlideSeconds = 0.2f;
/// Its origin comes to rest on the upper edge of the screen.
static constexpr float Height = 320;

LevelFail::LevelFail(int queenFragments, int powerFragments)
    : queenFragments(queenFragments), powerFragments(powerFragments) {
    touchPriority = -255;
}

void LevelFail::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    if (Sprite* light = addImageSprite(this, "levelup/loselight.png", {0, 0}, 1, false)) {
        light->setScale(2.5f);
        light->setOpacity(100);
        light->runAction(Action::forever(Action::rotateBy(10, 360)));
    }
    addImageSprite(this, "levelup/lose.png", {0, -120}, 1, false);
    if (queenFragments + powerFragments > 0) addFragments();
    // It starts at 640 and moves down by 320 after the delay, so it rests at 320.
    setPosition(0, 2 * Height);
    runAction(Action::sequence({Action::wait(SlideDelay), Action::moveBy(SlideSeconds, {0, -Height})}));
    // Comes at 0.8 + 0.2 = 1 second, when the slide ends.
    scheduleOnce(&LevelFail::waitOk, SlideDelay + SlideSeconds);
}

void LevelFail::addFragments() {
    Sprite* panel = Sprite::create("bg/black.jpg", {0, 0, 780, 240});
    panel->setPosition(0, -370);
    panel->setOpacity(235);
    panel->setScale(0.01f);
    panel->setVisible(false);
    addChild(panel, 5);
    // Grows to full size at 0.9 + 0.2 = 1.1 seconds, just after the slide has ended.
    panel->runAction(Action::sequence({Action::show(), Action::wait(0.9f), Action::scaleTo(0.2f, 1)}));

    addCenteredStrokeLabel(panel, getPlistText("plist/train.plist", "FailGet"), Color::White, 36, {390, 60}, 5);
    // One kind is shown, queen fragments first: 0 and 3 give the power picture with "x 3".
    const bool queen = queenFragments > 0;
    if (Sprite* icon = addImageSprite(panel, queen ? "task/queen.png" : "task/power.png", {330, 160}, 5, false))
        icon->setScale(1.2f);
    addStrokeLabelAt(panel, "x " + intToString(queen ? queenFragments : powerFragments), BaseInfo::colorYellow2, 48,
                     {400, 160}, 5);
}

void LevelFail::waitOk() {
    waiting = false;
    CreateShader();
    // Makes up for the layer's own resting place at 320.
    shade->setPosition(0, -Height);
}

void LevelFail::onTouchEnded(Touch*) {
    if (!waiting) exitAction(this);
}
