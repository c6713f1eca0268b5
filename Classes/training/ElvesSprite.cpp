/*
 * Plays an elf that idles in a loop, circles on the spot and now and then performs its skill. The
 * pictures and the movement are separate actions that run side by side, so the skill replaces the
 * idle loop without stopping the circling. The skill always ends by starting the idle loop again.
 */
#include "training/ElvesSprite.h"

#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/widgets/FireParticle.h"
#include "training/ElvesShow.h"

namespace {

constexpr int WaitTag = 288;
constexpr float FrameSeconds = 0.09f;

}  // namespace

ElvesSprite* ElvesSprite::create(const std::string& elvesId, int touchPriority, int direction, bool showInfo) {
    auto* elf = make<ElvesSprite>();
    elf->elvesId = elvesId;
    elf->touchPriority = touchPriority;
    elf->direction = direction;
    elf->bShowInfo = showInfo;
    return elf;
}

void ElvesSprite::onEnter() {
    TapSprite::onEnter();
    setPicture("elves/1/wait/00001.png");
    setScale(elvesScale);
    waitAnimate = createAnimation("elves/1/wait", 8, FrameSeconds);
    skillAnimate = createAnimation("elves/1/skill", 18, FrameSeconds);
    wait(nullptr);
    // Several elves on one screen do not move in step.
    scheduleOnce(&ElvesSprite::run, randomFloat());
}

void ElvesSprite::wait(Node*) {
    runAction(Action::animate(waitAnimate, Forever)->setTag(WaitTag));
}

void ElvesSprite::skill(Node*) {
    // The idle loop has no end, so it is stopped by its tag; otherwise both animations would keep
    // setting the picture.
    stopActionByTag(WaitTag);
    runAction(Action::sequence({Action::animate(skillAnimate), Action::call(this, &ElvesSprite::wait)}));
}

void ElvesSprite::waitSkill(float delay) {
    runAction(Action::sequence({Action::wait(delay), Action::call(this, &ElvesSprite::skill)}));
}

void ElvesSprite::run() {
    std::vector<Ref<Action>> steps;
    // Twelve steps of 30 degrees add up to nothing, so the elf comes back to its start every 2.4
    // seconds and does not drift. With a step length of 18, step 0 goes 18 sideways and step 3
    // goes 18 straight up; direction only mirrors the sideways part.
    for (int i = 0; i < 12; ++i) {
        const float angle = float(i) * std::numbers::pi_v<float> / 6;
        steps.push_back(
            Action::moveBy(0.2f, {std::cos(angle) * float(direction) * stepLength, std::sin(angle) * stepLength}));
    }
    runAction(Action::forever(Action::sequence(steps)));
}

void ElvesSprite::showParticle() {
    Particles* light = FireParticle::create("particleplist/elves.plist");
    if (!light) return;
    light->startColor.g = 1;
    light->endColor = light->startColor;
    light->endColor.a = 1;
    light->setPosition(64, 64);
    light->setScale(0.9f);
    addChild(light, -5);
}

void ElvesSprite::tapped() {
    if (bShowInfo) showDetails(new ElvesShow(elvesId, infoHp, infoAtk, infoSp, infoLevel), ElvesShow::Tag);
}
