#include "engine/stage/Layer.h"

#include "engine/stage/Director.h"

Layer* Layer::create() {
    Layer* layer = new Layer;
    layer->autorelease();
    return layer;
}

Layer::Layer() {
    placedByOrigin = true;
    fadesChildren = true;
}

void Layer::takeBackKey() {
    Director::get().takeBackKey(this);
}

Scene* Scene::create() {
    Scene* scene = new Scene;
    scene->autorelease();
    return scene;
}

Scene::Scene() {
    placedByOrigin = true;
    setSize(Director::get().getDesignSize());
}
