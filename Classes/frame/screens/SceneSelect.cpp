/*
 * Registers one shared sheet for touches at priority -100 for as long as it is on the stage.
 */
#include "frame/screens/SceneSelect.h"

SceneSelect* SceneSelect::getInstance() {
    static SceneSelect* shared = new SceneSelect;
    return shared;
}

void SceneSelect::onEnter() {
    Layer::onEnter();
    registerTouch(-100, false);
}

void SceneSelect::onExit() {
    Layer::onExit();
    unregisterTouch();
}
