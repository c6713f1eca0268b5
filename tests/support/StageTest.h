#pragma once

#include <gtest/gtest.h>

#include <string>

#include "support/Stage.h"

/// An empty scene to put things on, with nothing drawn. After the test all is taken down, and no object may be left.
class StageTest : public testing::Test {
protected:
    StageTest() { Director::get().replaceScene(scene); }
    ~StageTest() override {
        scene = nullptr;
        Director::get().clear();
        EXPECT_EQ(countObjects(), objectsBefore);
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
    static void step(int frames = 1) { stage::stepFrames(frames); }

private:
    static int countObjects() {
        Object::emptyPool();
        return Object::getLiveCount();
    }
    int objectsBefore = countObjects();

protected:
    Ref<Scene> scene = Scene::create();
    /// What happened, in order.
    std::string log;
};
