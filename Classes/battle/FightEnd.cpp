#include "battle/FightEnd.h"

#include "battle/Fight.h"
#include "frame/ImageHelpers.h"

FightEnd::FightEnd(const std::string& fightId, int stars)
    : helpMode(!fightId.empty()), stars(stars), fightId(fightId) {
    touchPriority = -175;
}

void FightEnd::setTaskList(const FieldMapList& tasks, const FieldMapList& newCards) {
    taskList = tasks;
    this->newCards = newCards;
}

void FightEnd::Show() {
    const std::string picture = won ? "battle/win" : "battle/fail";
    if (Sprite* sign = addImageSprite(this, picture + ".png", {0, 80}, 5, false))
        addImageSprite(sign, picture + std::to_string(stars) + ".png", {265, 165}, 100, false);
}

void FightEnd::onEnter() {
    BaseLayer::onEnter();
    registerTouch(touchPriority, true);
}

void FightEnd::onEntered() { BasicPopLayer::onEntered(); }
void FightEnd::onExit() { BasicPopLayer::onExit(); }
void FightEnd::CreateShader() {}
void FightEnd::onTouchEnded(Touch*) { noWaitFinish(); }

void FightEnd::noWaitFinish(float) {
    if (fight) fight->endBattle();
}
