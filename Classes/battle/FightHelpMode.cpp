/*
 * Draws a hint over the battle and keeps a hold on the pace of time while the layer is on the
 * stage. Entering takes the hold from TimeScale and builds the strip, the texts and, for some
 * modes, a pulsing frame; leaving gives the hold back. In between, letTimeGo keeps checking
 * whether touches still reach the hint, and lets time run while they do not.
 */
#include "battle/FightHelpMode.h"

#include "engine/draw/Sprite.h"
#include "engine/stage/Action.h"
#include "engine/stage/Director.h"
#include "engine/stage/TimeScale.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"

namespace {

/// At this pace 0.005 seconds of an action take one.
constexpr float Slow = 0.005f;

}  // namespace

// A mode outside 1 to 7 becomes 4. Otherwise 0 would count as one of the first three in onEnter
// and read colors[-1].
FightHelpMode::FightHelpMode(int mode, Point point) : mode(mode >= 1 && mode <= 7 ? mode : 4), point(point) {
    touchPriority = -255;
}

void FightHelpMode::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, mode != 4);
    holdTime();
    // Checked in real time, because mode 7 holds the pace at 0 and a check on the battle's time
    // would not come round.
    scheduleRealTime(&FightHelpMode::letTimeGo, 0);

    // Modes 5 and 6 sit 104 lower: their title is at -204 instead of -100.
    const float lower = mode == 5 || mode == 6 ? -104 : 0;
    if (Sprite* strip = addImageSprite(this, "effects/white.png", {0, mode < 4 ? -240 : lower - 138}, 0, false)) {
        strip->setScale(17.75f, 2.5f);
        strip->setColor(Color::Black);
        strip->setOpacity(mode == 4 || mode == 7 ? 150 : 255);  // it hides the heads and buttons that it lies on
    }
    const std::string key = "Help" + std::to_string(mode);
    if (mode < 4) {
        const Color colors[] = {BaseInfo::colorPink, BaseInfo::colorSkyBlue, BaseInfo::colorGold};
        addLine(key, -200, 32, colors[mode - 1]);
        addLine(key + "Content", -260, 32, colors[mode - 1]);
    } else {
        addLine(key, lower - 100, 32, BaseInfo::colorGold);
        addLine(key + "Content1", lower - 150, 32, BaseInfo::colorSkyBlue);
        addLine(key + "Content2", lower - 190, 22, BaseInfo::colorPink);
    }
    if (mode == 2 || mode == 5 || mode == 6) addFrame(1.1f);
    if (mode == 3) addFrame(0.9f);
}

void FightHelpMode::onExit() {
    BasicPopLayer::onExit();
    // Without this the battle would keep crawling after the hint has gone.
    TimeScale::release(this);
}

void FightHelpMode::holdTime() {
    TimeScale::hold(this, mode == 7 ? 0 : Slow);
}

/// While something lies over the hint, the details of a card or an error: else that could neither open nor go again.
void FightHelpMode::letTimeGo() {
    constexpr float closingSeconds = 0.4f;
    if (Director::get().getTouches().canReach(this)) return;
    TimeScale::release(this);
    scheduleOnce(&FightHelpMode::holdTime, closingSeconds);
}

void FightHelpMode::addLine(const std::string& key, float y, int size, Color color) {
    addCenteredStrokeLabel(this, getPlistText("plist/fight.plist", key), color, size, {0, y}, 1);
}

void FightHelpMode::addFrame(float pulse) {
    Sprite* frame = addImageSprite(this, "common/selectcard.png", point, 100, false);
    if (!frame) return;
    frame->runAction(Action::forever(Action::sequence({Action::scaleTo(Slow, pulse), Action::scaleTo(Slow, 1)})));
}
