/*
 * Shows a backdrop and an arrow button that moves without end; a tap on it writes a line to the
 * log and does nothing else.
 */
#include "world/FightingZone.h"

#include "engine/base/Log.h"
#include "engine/stage/Action.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/MenuHelpers.h"
#include "frame/widgets/CustomMenu.h"

void FightingZone::onEnter() {
    BasicPopLayer::onEnter();
    registerTouch(-100, true);
    addImageSprite(this, "common/bg1.jpg", {0, 0}, 0, false);
    addDemon();
}

void FightingZone::addDemon() {
    CustomMenu* menu = CustomMenu::create(-110);
    menu->setPosition(0, 0);
    addChild(menu);

    Node* arrow = createPngItemPair(this, "common/arrow", "common/arrow", &FightingZone::menuCallback, {368, 180});
    menu->addChild(arrow);
    constexpr Point swing{-310, -120};
    // The second step is the first negated, so the arrow returns from (58, 60) to (368, 180) every
    // four seconds and does not drift.
    arrow->runAction(Action::forever(Action::sequence({Action::moveBy(2, swing), Action::moveBy(2, -swing)})));
}

void FightingZone::menuCallback() {
    logLine("fighting demon");
}
