/*
 * Checks who is asked for a touch, in what order, and who is passed over. The catchers of a test
 * write into one shared log, so a single string shows the course of a tap across them. A tap
 * clears that log, sends the touch through the stage and returns what was written. A place whose
 * content has just changed turns taps away for half a second, which is why one helper waits before
 * it taps and the other does not.
 */
#include "support/StageTest.h"

namespace {

/// Claims every touch unless told otherwise, and writes down "name+" began, "name>" moved, "name-" ended, "namex"
/// cancelled.
class Catcher : public Node {
public:
    Catcher(std::string name, std::string& log) : name(std::move(name)), log(log) {}

    bool onTouchBegan(Touch* touch) override {
        log += name + "+ ";
        if (inBegan) inBegan(touch);
        return claims;
    }
    void onTouchMoved(Touch*) override { log += name + "> "; }
    void onTouchEnded(Touch* touch) override {
        log += name + "- ";
        if (inEnded) inEnded(touch);
    }
    void onTouchCancelled(Touch*) override { log += name + "x "; }

    // With false the catcher is asked but hears nothing more of that touch, so "c+" stands without
    // a "c-", and it does not swallow either.
    bool claims = true;
    std::function<void(Touch*)> inBegan;
    std::function<void(Touch*)> inEnded;

private:
    std::string name;
    std::string& log;
};

class TouchTest : public StageTest {
protected:
    Catcher* add(const std::string& name, int priority, bool swallows = false) {
        Catcher* catcher = make<Catcher>(name, log);
        scene->addChild(catcher);
        catcher->registerTouch(priority, swallows);
        return catcher;
    }
    Catcher* addCover(const std::string& name, int priority, int z, bool waits = false) {
        // Both flags are set in the constructor of a derived class, so they hold before the node
        // enters the scene or registers.
        struct Cover : Catcher {
            Cover(std::string name, std::string& log, bool waits) : Catcher(std::move(name), log) {
                coversStage = true;
                onlyWaits = waits;
            }
        };
        Cover* cover = make<Cover>(name, log, waits);
        scene->addChild(cover, z);
        cover->registerTouch(priority, true);
        return cover;
    }
    /// When he has seen what the last one has changed.
    std::string tap() {
        // Half a second is the time for which a changed place refuses taps, so this tap meets what
        // is registered now.
        stage::stepSeconds(0.5f);
        return tapAtOnce();
    }
    std::string tapAtOnce(Point point = {100, 100}) {
        log.clear();
        stage::tap(point);
        return log;
    }
    TouchDispatcher& touches = Director::get().getTouches();
};

TEST_F(TouchTest, LowestPriorityThenYoungestIsAskedFirst) {
    add("a", 0);
    Catcher* b = add("b", 0);
    add("c", -5)->claims = false;
    EXPECT_EQ(tap(), "c+ b+ a+ b- a- ");

    // Hiding b does not take it out of the queue: "b+" stands in both later logs. Here it is d at
    // -3 that keeps the touch from b and a at 0.
    b->setVisible(false);
    add("d", -3, true);
    EXPECT_EQ(tap(), "c+ d+ d- ") << "nobody after one that swallows";

    // Away and back keeps the age among equals.
    b->changeTouchPriority(9);
    b->changeTouchPriority(0);
    Catcher* e = add("e", 0);
    e->changeTouchPriority(-9);
    // Index 3 is d, the fourth child added. With it gone nobody swallows, and the others are asked
    // in turn: e at -9, c at -5, then b before a.
    scene->getChildren()[3]->unregisterTouch();
    EXPECT_EQ(tap(), "e+ c+ b+ a+ e- b- a- ");
    e->unregisterTouch();
    e->unregisterTouch();
    e->changeTouchPriority(-20);
    EXPECT_EQ(tap(), "c+ b+ a+ b- a- ");
}

TEST_F(TouchTest, HandlersMayComeAndGoInsideADispatch) {
    add("last", 5);
    Catcher* victim = add("victim", 1);
    Catcher* first = add("first", 0);
    // The dispatcher is in the middle of its handlers here. It must skip victim, keep new at 3 for
    // the next touch although last at 5 still gets this one, and send first no end, since it is no
    // longer registered.
    first->inBegan = [&](Touch*) {
        victim->removeFromParent();
        victim->unregisterTouch();
        add("new", 3);
        first->removeFromParent();
        first->unregisterTouch();
    };
    EXPECT_EQ(tap(), "first+ last+ last- ");
    EXPECT_EQ(tap(), "new+ last+ new- last- ");

    // One that dies at once, not only with the frame, while the touch is on its way to it.
    auto* mortal = new Catcher("mortal", log);
    mortal->registerTouch(0, false);
    add("killer", -1)->inEnded = [&](Touch*) {
        // By now mortal has claimed the touch, so the dispatcher must go on to new and last
        // without it. The pointer is cleared first, so a second run would release nothing.
        if (mortal) std::exchange(mortal, nullptr)->release();
    };
    EXPECT_EQ(tap(), "killer+ mortal+ new+ last+ killer- new- last- ");
}

TEST_F(TouchTest, ATouchMadeByHandMayBeSentFromInsideAnother) {
    // A guide lies over the screen, catches the tap and hands it on to what lies below.
    add("below", 0, true);
    Catcher* guide = add("guide", -10, true);
    Catcher* opened = nullptr;
    guide->inEnded = [&](Touch* touch) {
        // At 100 the guide stands behind below, which swallows at 0, so the second touch does not
        // come back to it. Both touches have the same id, and the first is still being dispatched.
        guide->changeTouchPriority(100);
        Touch* again = Touch::create(touch->getId(), touch->getLocation());
        touches.began(again);
        touches.moved(again);
        // story comes between began and ended, so it has no part in this touch. At the next tap it
        // shares -10 with the guide, but is the younger and swallows.
        if (!opened) opened = add("story", -10, true);
        touches.ended(again);
        guide->changeTouchPriority(-10);
    };
    EXPECT_EQ(tap(), "guide+ guide- below+ below> below- ");
    EXPECT_EQ(tap(), "story+ story- ") << "opened by that tap, it stays ahead of the older guide";
}

TEST_F(TouchTest, EachFingerIsATouchOfItsOwn) {
    Catcher* catcher = add("a", 0);
    Ref<Touch> left = Touch::create(1, {});
    Ref<Touch> right = Touch::create(2, {});
    touches.began(left);
    // Claims are kept for each touch: right is refused, while left, begun before, goes on. Once
    // cancelled, left gets no end.
    catcher->claims = false;
    touches.began(right);
    log.clear();
    touches.moved(right);
    touches.moved(left);
    touches.cancelled(left);
    touches.ended(left);
    EXPECT_EQ(log, "a> ax ");
}

TEST_F(TouchTest, WhatAPopUpLiesOverIsNotAsked) {
    add("screen", -100, true);
    // Both lower at -200 and screen at -100 would come before upper at -10, but they lie under it
    // and are left out.
    Catcher* lower = addCover("lower", -200, 1);
    Catcher* upper = addCover("upper", -10, 2);
    EXPECT_EQ(tap(), "upper+ upper- ") << "however late it is asked";

    Catcher* button = make<Catcher>("button", log);
    upper->addChild(button, -1);
    button->registerTouch(-9, false);
    Catcher* badge = add("badge", -20);
    badge->setZ(3);
    // Without a claim upper does not swallow, so button is asked as well, by priority: -20, -10,
    // -9. screen and lower are still kept out.
    upper->claims = false;
    EXPECT_EQ(tap(), "badge+ upper+ button+ badge- button- ") << "what it holds, and what lies over it";

    // A closed upper covers nothing, so lower covers in its place. badge lies higher, but lower is
    // asked first and swallows.
    upper->setClosedToTouches(true);
    EXPECT_EQ(tap(), "lower+ lower- ") << "it closes";
    lower->unregisterTouch();
    upper->setClosedToTouches(false);
    upper->changeTouchPriority(0);
    EXPECT_EQ(tap(), "screen+ screen- ") << "it comes after the screens";
}

TEST_F(TouchTest, OfTwoQuickTapsTheSecondIsNotForWhatHasComeMeanwhile) {
    add("screen", 0);
    EXPECT_EQ(tapAtOnce(), "screen+ screen- ");
    EXPECT_EQ(tapAtOnce(), "screen+ screen- ") << "nothing has changed";

    Catcher* popup = addCover("popup", -10, 1);
    // The last tap went to screen, and popup would answer now. A tap 34 away passes; the one at
    // (110, 90), about 14 away, is refused even after that.
    EXPECT_EQ(tapAtOnce(), "");
    EXPECT_EQ(tapAtOnce({134, 100}), "popup+ popup- ") << "elsewhere";
    stage::stepSeconds(0.4f);
    EXPECT_EQ(tapAtOnce({110, 90}), "") << "nor is a third";
    stage::stepSeconds(0.1f);
    EXPECT_EQ(tapAtOnce(), "popup+ popup- ") << "but no longer than half a second";

    popup->unregisterTouch();
    EXPECT_EQ(tapAtOnce(), "");
    Director::get().pause();
    EXPECT_EQ(tap(), "screen+ screen- ") << "also while the game is paused";
    Director::get().resume();

    popup->registerTouch(-10, true);
    EXPECT_EQ(tapAtOnce(), "");
    // What counts is whether the place differs from what the last accepted tap met, not how many
    // changes lay between.
    popup->unregisterTouch();
    EXPECT_EQ(tapAtOnce(), "screen+ screen- ") << "it has come and gone";

    scene = Scene::create();
    Director::get().replaceScene(scene, 0.1f);
    stage::stepSeconds(0.2f);
    add("next", 0);
    EXPECT_EQ(tapAtOnce(), "");
    EXPECT_EQ(tap(), "next+ next- ");
}

TEST_F(TouchTest, WhileTheGameWaitsHeSeesOnlyWhatOpens) {
    add("screen", 0);
    Catcher* popup = addCover("popup", -10, 1);
    const auto wait = [&] {
        Catcher* wheel = addCover("wheel", -20, 2, true);
        stage::stepSeconds(1);
        wheel->removeFromParent();
        wheel->unregisterTouch();
    };
    EXPECT_EQ(tap(), "popup+ popup- ");
    popup->unregisterTouch();
    // The second under the wheel does not count for what has closed, so the half second starts
    // when the wheel goes.
    wait();
    EXPECT_EQ(tapAtOnce(), "") << "the pop-up has closed, and its answer come just now";
    EXPECT_EQ(tap(), "screen+ screen- ");
    wait();
    EXPECT_EQ(tapAtOnce(), "screen+ screen- ") << "the same lies there";
    popup->registerTouch(-10, true);
    wait();
    EXPECT_EQ(tapAtOnce(), "popup+ popup- ") << "it opened before the wait";

    // No handler comes or goes here; this call alone makes the place count as changed.
    touches.changeMeaning();
    EXPECT_EQ(tapAtOnce(), "");
    EXPECT_EQ(tap(), "popup+ popup- ");
}

TEST_F(TouchTest, ATapThatIsHandedOnIsNoSecondOne) {
    add("below", 0);
    Catcher* popup = addCover("popup", -5, 0);
    Catcher* guide = add("guide", -10, true);
    guide->inEnded = [&](Touch*) {
        guide->unregisterTouch();
        // This tap comes from inside the end of another touch, at a place where popup has just
        // closed. Taken for a quick second tap it would be refused, and below would hear nothing.
        stage::tap(Point(100, 100));
    };
    const Ref<Touch> finger = Touch::create(0, {100, 100});
    touches.began(finger);
    popup->unregisterTouch();
    log.clear();
    touches.ended(finger);
    EXPECT_EQ(log, "guide- below+ below- ");
}

TEST_F(TouchTest, NothingIsTouchableUnderAHiddenClosedOrAbsentAncestor) {
    Layer* window = Layer::create();
    Node* button = Node::create();
    window->addChild(button);
    EXPECT_FALSE(button->canBeTouched());
    scene->addChild(window);
    EXPECT_TRUE(button->canBeTouched());
    window->setVisible(false);
    EXPECT_FALSE(button->canBeTouched());
    window->setVisible(true);
    window->setClosedToTouches(true);
    EXPECT_FALSE(button->canBeTouched());
}

}  // namespace
