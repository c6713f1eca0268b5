/*
 * Gives a test its own running scene and moves touches and time by hand. land() comes first and
 * returns the touch that drag() and lift() need; step() passes thirtieths of a second.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"

/// An empty scene to put things on, with nothing drawn. All is taken down after the test.
class StageTest : public testing::Test {
protected:
    StageTest() { Director::get().replaceScene(scene); }
    ~StageTest() override {
        // The fixture lets go first, so that its own Ref does not keep the scene alive past
        // clear().
        scene = nullptr;
        Director::get().clear();
    }

    static Touch* land(Point at) {
        Touch* touch = Touch::create(0, at);
        Director::get().getTouches().began(touch);
        return touch;
    }
    static void drag(Touch* touch, Point to) {
        touch->moveTo(to);
        Director::get().getTouches().moved(touch);
    }
    static void lift(Touch* touch) { Director::get().getTouches().ended(touch); }
    static void tap(Point at) { lift(land(at)); }
    static void step(int frames = 1) {
        for (int i = 0; i < frames; ++i) Director::get().step(1 / 30.f);
    }

    Ref<Scene> scene = Scene::create();
};
