/*
 * Makes a scene tagged with the screen's number and hands it to the director.
 */
#include "frame/FactorManage.h"

#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"

void FactorManage::switchScene(NextScene next) {
    scene = Scene::create();
    scene->setTag(static_cast<int>(next));
    Director::get().replaceScene(scene);
}
