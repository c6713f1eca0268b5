/*
 * Runs the celebration in stages. On entering, the sprites are created but hidden; once the layer
 * has entered, two timers start, one for the show and a later one that lets a touch close it. The
 * show reveals the sprites, then the level and the values that were set beforehand, so the setters
 * have to be called before the layer is added. A touch ends the fireworks, closes the layer and,
 * for the player, lets the battle result go on.
 */
#include "training/LevelUp.h"

#include <vector>

#include "battle/FightEnd.h"
#include "engine/base/Clock.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/LabelHelpers.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/Effects.h"
#include "frame/widgets/FireParticle.h"
#include "frame/widgets/NumberSprite.h"
#include "platform/MobClickCpp.h"

LevelUp::LevelUp(float delay) : showDelay(delay) {
    touchPriority = -180;
}

void LevelUp::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
    // Every sprite starts hidden and waits for the show action that showLevelUp gives it.
    const auto add = [this](const char* picture, Point point, int z) {
        Sprite* sprite = Sprite::create(picture);
        sprite->setPosition(point);
        sprite->setVisible(false);
        addChild(sprite, z);
        return sprite;
    };
    lightSprite = add("levelup/light.png", {0, 70}, 5);
    lightSprite->setScale(2);
    light2Sprite = add("levelup/light2.png", {0, 90}, 10);
    light2Sprite->setScale(0.1f);
    equipmentSprite = add("levelup/equipment.png", {0, 70}, 15);
    equipmentSprite->setScale(1.1f);
    bgSprite = add("levelup/bg.png", {0, -130}, 20);
}

void LevelUp::onEntered() {
    BasicPopLayer::onEntered();
    scheduleOnce(&LevelUp::showLevelUp, showDelay);
    // With a delay of 1 the show begins after 1 second, and touches close it from 2.5 seconds on.
    scheduleOnce(&LevelUp::waitOk, showDelay + 1.5f);
}

void LevelUp::onExit() {
    RemoveShader();
    BasicPopLayer::onExit();
}

void LevelUp::showLevelUp() {
    CreateShader();
    auto* burst = new Effects;
    burst->initEffect("levelup", 0, 0);
    addChild(burst, 50);
    burst->RunActionByPoint(0);
    burst->runAction(Action::sequence({Action::wait(0.4f), Action::scaleBy(0.2f, 0.5f), Action::moveBy(1, {0, 2})}));

    // Made transparent before it is shown, or it would flash at full strength before fading in.
    lightSprite->setOpacity(0);
    lightSprite->runAction(Action::sequence({Action::show(), Action::fadeIn(0.1f)}));
    // An endless action would hold up whatever followed it in a sequence, so it runs beside the
    // fade as an action of its own.
    lightSprite->runAction(Action::forever(Action::rotateBy(8, 360)));
    light2Sprite->runAction(Action::sequence({Action::show(), Action::scaleTo(0.2f, 2)}));
    light2Sprite->runAction(Action::forever(Action::sequence({Action::fadeTo(1, 175), Action::fadeTo(1, 255)})));
    equipmentSprite->runAction(
        Action::sequence({Action::show(), Action::scaleTo(0.2f, 1.1f), Action::scaleTo(0.1f, 1)}));
    bgSprite->setOpacity(0);
    bgSprite->runAction(Action::sequence({Action::wait(1), Action::show(), Action::fadeIn(0.2f)}));

    // A value of -1 means that setLevel was not called.
    if (level.before >= 0) showLevel();
    // Only the player's level goes to the statistics, not an elf's.
    if (!bElves) umeng::MobClickCpp::setUserLevel(level.now);
    const Size size = bgSprite->getSize();
    addCenteredStrokeLabel(bgSprite, getDictText(baseInfo.textDict, bElves ? "ElvesUp" : "PlayerUp"),
                           BaseInfo::colorYellow, 36, {size.width / 2, size.height - 50});
    showValues();
}

void LevelUp::showLevel() {
    NumberSprite* number = NumberSprite::create();
    number->createByNum(level.before, "LV", "lv", 64, 12, false);
    number->addNum(level.now);
    number->setPosition(0, 80);
    addChild(number, 50);
    number->showBTS(0.5f, 4, 1);
}

/// The rows share the panel's height.
void LevelUp::showValues() {
    struct Row {
        const char* key;
        const char* font;
        Growth value;
    };
    std::vector<Row> rows{{"HpUp", "red2", hp}, {"AtkUp", "blue2", atk}, {"SpUp", "green2", sp}};
    // Values that were never set still have -1 and lose their row.
    std::erase_if(rows, [](const Row& row) { return row.value.before < 0; });
    // Without rows there is nothing to divide the height by, and no fireworks start either.
    if (rows.empty()) return;
    // Three rows are 53 apart, two are 80 apart. The first of three lies 72 + 53 - 26 = 99 below
    // the upper edge; a single row lies 152 below it, where the middle one of three would be.
    const int step = 160 / int(rows.size());
    float y = bgSprite->getSize().height - 72 - float(step) + float(step / 2);
    for (const Row& row : rows) {
        addValue(row.key, row.font, row.value, y);
        y -= float(step);
    }
    // One of each kind at once, then another every half second until a touch stops them.
    for (int i = 0; i < 3; ++i) showFireworks();
    schedule(&LevelUp::showFireworks, 0.5f);
}

void LevelUp::addValue(const char* key, const char* font, Growth value, float y) {
    StrokeLabel* caption =
        addStrokeLabelAt(bgSprite, getDictText(baseInfo.textDict, key), BaseInfo::colorYellow, 24, {66, y}, 0);
    NumberSprite* number = NumberSprite::create();
    number->createByNum(value.before, "", font, 64, 12, false);
    number->addNum(value.now);
    // Follows the real width of the caption, so a longer word pushes the number to the right: a
    // width of 50 gives 146.
    number->setPosition(66 + caption->getSize().width + 30, y);
    number->setScale(0.5f);
    bgSprite->addChild(number, 50);
    number->showLeft();
}

/// One somewhere in the sky.
void LevelUp::showFireworks() {
    constexpr const char* files[] = {"firework", "firework1", "firework2"};
    Particles* firework = FireParticle::create("particleplist/" + std::string(files[fireworkIndex]) + ".plist");
    // Moves on before the check below, so a file that cannot be loaded does not hold up the other
    // two.
    fireworkIndex = (fireworkIndex + 1) % 3;
    if (!firework) return;
    firework->setPosition(800 * randomFloat() - 400, 200 * randomFloat());
    firework->setScale(1 + randomFloat() / 0.8f);
    addChild(firework, 10);
    firework->runAction(Action::sequence({Action::wait(1), Action::removeSelf()}));
}

bool LevelUp::onTouchBegan(Touch*) {
    // The touch is claimed even when it does nothing. Checking closed keeps a second touch during
    // the exit from calling showTask again.
    if (bWaiting || closed) return true;
    unschedule(&LevelUp::showFireworks);
    exitAction(this);
    // On any parent other than a battle result the cast gives null and nothing more happens. The
    // parent is asked for after exitAction, so the layer must still be attached at that point.
    if (auto* result = bElves ? nullptr : dynamic_cast<FightEnd*>(getParent())) result->showTask(0);
    return true;
}
