#include "training/LevelFail.h"

#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

static constexpr float SlideDelay = 0.8f;
static constexpr float SlideSeconds = 0.2f;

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
    setPosition(0, 640);
    runAction(Action::sequence({Action::wait(SlideDelay), Action::moveBy(SlideSeconds, {0, -320})}));
    scheduleOnce(&LevelFail::waitOk, SlideDelay + SlideSeconds);
}

void LevelFail::addFragments() {
    Sprite* panel = Sprite::create("bg/black.jpg", {0, 0, 780, 240});
    panel->setPosition(0, -370);
    panel->setOpacity(128);
    panel->setScale(0.01f);
    panel->setVisible(false);
    addChild(panel, 5);
    panel->runAction(Action::sequence({Action::show(), Action::wait(0.9f), Action::scaleTo(0.2f, 1)}));

    StrokeLabel* caption = createStrokeLabel(getPlistText("plist/train.plist", "FailGet"), Color::White, 36, 2);
    caption->setPosition(390, 60);
    panel->addChild(caption, 5);
    const bool queen = queenFragments > 0;
    if (Sprite* icon = addImageSprite(panel, queen ? "task/queen.png" : "task/power.png", {330, 160}, 5, false))
        icon->setScale(1.2f);
    StrokeLabel* count =
        createStrokeLabel("x " + intToString(queen ? queenFragments : powerFragments), BaseInfo::colorYellow2, 48, 2);
    count->setPosition(430, 160);
    panel->addChild(count, 5);
}

void LevelFail::onTouchEnded(Touch*) {
    if (!waiting) exitAction(this);
}
