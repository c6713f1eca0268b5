/*
 * Checks the life of scenes and nodes: the order of hooks, the change from one scene to the next,
 * touches and the back key, the order of children, coordinates, and tasks for the UI thread.
 * Listeners and small local layers write into one log, and takeLog() empties it, so each expected
 * text covers what has happened since the last look. Scene changes and posted tasks are only
 * requested at first and take effect when the stage steps.
 */
#include "support/StageTest.h"

#include <future>

#include "engine/stage/TimeScale.h"

namespace {

/// Writes down what it hears: "+name" entering, "!name" entered, "-name" leaving.
class Listener : public Layer {
public:
    Listener(std::string name, std::string& log) : name(std::move(name)), log(log) {}

    void onEnter() override {
        // The base class lets the children enter first, so their marks stand before this one. The
        // hook runs last, after the mark is written.
        Layer::onEnter();
        log += "+" + name + " ";
        if (inEnter) inEnter();
    }
    void onEntered() override {
        Layer::onEntered();
        log += "!" + name + " ";
        if (inEntered) inEntered();
    }
    void onExit() override {
        Layer::onExit();
        log += "-" + name + " ";
    }

    std::function<void()> inEnter;
    std::function<void()> inEntered;

private:
    std::string name;
    std::string& log;
};

class SceneTest : public StageTest {
protected:
    Listener* listener(const std::string& name) { return make<Listener>(name, log); }
    std::string takeLog() { return std::exchange(log, ""); }
    Director& director = Director::get();
};

TEST_F(SceneTest, EachHookComesOncePerEntry) {
    Listener* parent = listener("parent");
    Listener* early = listener("early");
    Listener* late = listener("late");
    parent->addChild(early);
    parent->inEnter = [&] { parent->addChild(late); };
    scene->addChild(parent);
    // late joins while parent is entering and gets both its hooks at once. When parent then passes
    // "entered" on to its children, only early still lacks it.
    EXPECT_EQ(takeLog(), "+early +parent +late !late !early !parent ");

    scene->removeChild(parent, false);
    EXPECT_EQ(takeLog(), "-early -late -parent ");
    parent->inEnter = nullptr;
    scene->addChild(parent);
    EXPECT_EQ(takeLog(), "+early +late +parent !early !late !parent ");
}

TEST_F(SceneTest, FadeHandsTheStageOverInOrder) {
    Ref<Listener> shared = listener("shared");
    scene->addChild(listener("old"));
    scene->addChild(shared);
    takeLog();

    Scene* next = Scene::create();
    Listener* fresh = listener("new");
    fresh->inEnter = [&] { fresh->addChild(listener("inside")); };
    next->addChild(fresh);
    director.replaceScene(Scene::create());
    // Two requests in one frame: the later one wins.
    director.replaceScene(next);
    EXPECT_EQ(director.getRunningScene(), scene) << "the old one runs on until the next frame";

    // The fade goes on while the game is paused.
    director.pause();
    stage::stepFrames();
    // Both have entered, but their "!" marks wait for the end of the fade.
    EXPECT_EQ(takeLog(), "+new +inside ");
    EXPECT_TRUE(director.isFading());
    EXPECT_EQ(director.getRunningScene(), next);
    next->addChild(listener("during"));
    // Moves shared out of the old scene, which is still running: it leaves there before it enters
    // here.
    next->addChild(shared);
    scene->addChild(listener("last"));
    EXPECT_EQ(takeLog(), "+during -shared +shared +last !last ");

    Scene* third = Scene::create();
    director.replaceScene(third);
    fresh->inEntered = [&] { fresh->addChild(listener("after")); };
    stage::stepSeconds(0.4f);
    EXPECT_EQ(takeLog(), "");
    stage::stepSeconds(0.1f);
    // The old scene leaves first, then the new one hears that it has entered, children before
    // parents. after is added in the middle of this and gets both hooks at once.
    EXPECT_EQ(takeLog(), "-old -last !inside !new +after !after !during !shared ");
    EXPECT_EQ(director.getRunningScene(), third) << "the one that had to wait";
}

TEST_F(SceneTest, FadeCancelsTouchesAndDropsTheTimeScale) {
    struct Plate : Layer {
        explicit Plate(std::string& log) : log(log) { registerTouch(0, true); }
        bool onTouchBegan(Touch*) override {
            log += "began ";
            return true;
        }
        void onTouchEnded(Touch*) override { log += "ended "; }
        void onTouchCancelled(Touch*) override { log += "cancelled "; }
        std::string& log;
    };
    scene->addChild(make<Plate>(log));
    TimeScale::hold(this, 0);
    Ref<Touch> held = Touch::create(0, {});
    director.getTouches().began(held);
    director.replaceScene(Scene::create());
    stage::tap(Point());
    EXPECT_EQ(takeLog(), "began ") << "the old scene is asked no more";

    stage::stepFrames();
    // The touch was cancelled when the scene changed, so neither its end nor a new tap reaches the
    // plate.
    director.getTouches().ended(held);
    stage::tap(Point());
    EXPECT_EQ(takeLog(), "cancelled ");
    EXPECT_EQ(TimeScale::get(), 1);
}

TEST_F(SceneTest, AnotherFingerPressesNothingOnceTheSceneIsToChange) {
    struct Door : Layer {
        Door(Point place, std::string& log) : place(place), log(log) { registerTouch(0, true); }
        bool onTouchBegan(Touch* touch) override { return touch->getLocation() == place; }
        void onTouchEnded(Touch*) override {
            log += "opened ";
            Director::get().replaceScene(next);
        }
        void onTouchCancelled(Touch*) override { log += "cancelled "; }
        Point place;
        Ref<Scene> next = Scene::create();
        std::string& log;
    };
    const Point places[] = {{100, 100}, {500, 100}};
    for (const Point place : places) scene->addChild(make<Door>(place, log));
    Touch* fingers[] = {land(places[0]), land(places[1])};
    for (Touch* finger : fingers) lift(finger);
    // Lifting the first finger asks for another scene, which cancels the second before it can open
    // its door.
    EXPECT_EQ(takeLog(), "opened cancelled ");

    // One that is asked for again stays, and is open to touches.
    director.replaceScene(scene);
    stage::stepFrames();
    tap(places[0]);
    EXPECT_EQ(takeLog(), "opened ");
}

TEST_F(SceneTest, ANodeThatRemovesItselfWhileEnteringStaysValid) {
    Listener* shy = listener("shy");
    shy->inEnter = [&] { shy->removeFromParent(); };
    scene->addChild(shy);
    EXPECT_EQ(takeLog(), "+shy -shy ");
    EXPECT_EQ(shy->getParent(), nullptr);
    // The pointer is still used after the parent has let go: removal within a hook must not
    // destroy the node at once.
    shy->setTag(5);

    Listener* brief = listener("brief");
    brief->inEntered = [&] { brief->removeFromParent(); };
    scene->addChild(brief);
    EXPECT_EQ(takeLog(), "+brief !brief -brief ");
}

TEST_F(SceneTest, ChildrenKeepTheOrderOfAddingAmongEquals) {
    Node* nodes[4];
    // Tags 0, 2 and 3 get z 0 and tag 1 gets z 1. Tag 4, added last with z -1, still comes first:
    // 4, then 0 2 3, then 1.
    for (int i = 0; i < 4; ++i) scene->addChild(nodes[i] = Node::create(), i == 1 ? 1 : 0, i);
    scene->addChild(Node::create(), -1, 4);
    auto order = [&] {
        std::string tags;
        for (Node* child : scene->getChildren()) tags += std::to_string(child->getTag());
        return tags;
    };
    EXPECT_EQ(order(), "40231");
    // Back among its equals, 1 stands between 0 and 2 by its time of adding, not behind 3. Then 0
    // moves to the end.
    nodes[1]->setZ(0);
    nodes[0]->setZ(7);
    EXPECT_EQ(order(), "41230");
    EXPECT_EQ(scene->getChildByTag(9), nullptr);
    EXPECT_EQ(Node::create()->getChildByTag(0), nullptr);
}

TEST_F(SceneTest, ADyingParentLetsGoOfWhatOthersHold) {
    Ref<Listener> held = listener("held");
    Node* parent = Node::create();
    parent->addChild(held);
    // Destroys parent, which has no other owner. held lives on through its Ref and must not keep a
    // pointer to the dead parent.
    Object::emptyPool();
    EXPECT_EQ(held->getParent(), nullptr);
    held->removeFromParent();
    scene->addChild(held);
    EXPECT_TRUE(held->isRunning());
}

TEST_F(SceneTest, PlacesCountFromAnchorOrOrigin) {
    Node* plate = Node::create();
    plate->setSize({100, 50});
    plate->setPosition(300, 200);
    scene->addChild(plate);
    EXPECT_EQ(plate->toWorld({0, 0}), Point(250, 175));
    plate->setRotation(90);
    // The corner lies at -50, -25 from the middle; a clockwise quarter turn makes this -25, 50,
    // hence 275, 250.
    Point corner = plate->toWorld({0, 0});
    EXPECT_NEAR(corner.x, 275, 0.01);
    EXPECT_NEAR(corner.y, 250, 0.01) << "clockwise: the lower left corner goes up";
    Point back = plate->toLocalFromAnchor({300, 200});
    EXPECT_NEAR(back.length(), 0, 0.01);

    Layer* layer = Layer::create();
    layer->setPosition(568, 320);
    layer->setScale(0.5f);
    scene->addChild(layer);
    EXPECT_EQ(layer->toWorld({10, 10}), Point(573, 325)) << "grows about its own origin";
    layer->setSize({200, 100});
    // The middle is at 568 + 100, 320 + 50 and does not move with the scale. Half of 200 by 100
    // around it gives the box that starts at 618, 345.
    EXPECT_EQ(layer->toWorld({100, 50}), Point(668, 370)) << "with a size, about its middle";
    EXPECT_EQ(layer->getBoundingBox(), Rect(618, 345, 100, 50));
}

TEST_F(SceneTest, TheBackKeyGoesToWhoAskedLast) {
    struct Page : Layer {
        Page(std::string name, std::string& log) : name(std::move(name)), log(log) { takeBackKey(); }
        void onBackKey() override { log += name; }
        std::string name;
        std::string& log;
    };
    Page* below = make<Page>("below ", log);
    Page* above = make<Page>("above ", log);
    scene->addChild(below);
    scene->addChild(above);
    // One press reaches one page, the last to ask. Once that has gone, the next press goes to the
    // one before it.
    director.pressBack();
    above->removeFromParent();
    director.pressBack();
    EXPECT_EQ(takeLog(), "above below ");
}

TEST_F(SceneTest, TasksOfOtherThreadsRunInOrderAlsoWhilePaused) {
    std::recursive_mutex session;
    director.setFrameLock(&session);
    director.pause();
    // Tries from another thread, since a recursive mutex would let its own holder lock it again.
    auto isLocked = [&] {
        return !std::async(std::launch::async, [&] {
                    bool free = session.try_lock();
                    if (free) session.unlock();
                    return free;
                }).get();
    };
    director.postToUiThread([&] {
        log += isLocked() ? "1 " : "unlocked ";
        // Posted from within a task, so it waits for the next frame instead of running in this
        // one.
        director.postToUiThread([&] { log += "3 "; });
    });
    director.postToUiThread([&] {
        log += "2 ";
        director.resume();
    });
    stage::stepFrames();
    EXPECT_EQ(takeLog(), "1 2 ");
    EXPECT_FALSE(isLocked());
    EXPECT_FALSE(director.isPaused());
    stage::stepFrames();
    EXPECT_EQ(takeLog(), "3 ");
    // The director outlives this test, but session does not.
    director.setFrameLock(nullptr);
}

}  // namespace
