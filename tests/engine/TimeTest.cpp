/*
 * Checks timers, actions and the director's clock, mostly with time passed by hand in frames of a
 * thirtieth of a second. A Counter in the scene records what its timers call, and actions are read
 * off its position, scale or colour. The scene carries the counter: what is scheduled or run on it
 * rests or ends when it leaves. The last tests on the clock call runFrame() instead, which
 * measures real time, so they sleep and allow for wide margins.
 */
#include "support/StageTest.h"

#include <chrono>
#include <cmath>
#include <thread>

#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Shapes.h"
#include "engine/stage/Action.h"
#include "engine/stage/TimeScale.h"

namespace {

/// Counts the calls of its timers.
class Counter : public Node {
public:
    void tick(float seconds) {
        ++ticks;
        ticked += seconds;
        // Called after counting, so that a test can schedule, unschedule or remove the counter
        // from within its own timer.
        if (inTick) inTick();
    }
    void tock() { ++tocks; }

    int ticks = 0;
    float ticked = 0;
    int tocks = 0;
    std::function<void()> inTick;
};

class TimeTest : public StageTest {
protected:
    TimeTest() { scene->addChild(counter); }
    // Starts ticks from zero for each call, while ticked and tocks go on adding up over a whole
    // test.
    int ticksWithin(float seconds) {
        counter->ticks = 0;
        stage::stepSeconds(seconds);
        return counter->ticks;
    }
    Counter* counter = make<Counter>();
};

TEST_F(TimeTest, TimersCarryTheirRemainderWithoutABacklog) {
    // A frame lasts 0.033, so the first call comes in the second frame with 0.017 left over, and
    // the third frame completes the next 0.05. That is two calls in three frames, 100 in 150;
    // without the remainder it would be one in two, 75.
    counter->schedule(&Counter::tick, 0.05f);
    EXPECT_EQ(ticksWithin(5), 100);
    EXPECT_NEAR(counter->ticked, 5, 0.01);

    // One frame of three seconds covers 60 intervals, but none of them may spill into the second
    // that is counted next.
    Director::get().step(3);
    EXPECT_EQ(ticksWithin(1), 20) << "missed calls are not made up for";

    counter->schedule(&Counter::tick, 0.001f);
    EXPECT_EQ(ticksWithin(1), 30) << "once a frame at most";
    counter->schedule(&Counter::tick);
    EXPECT_EQ(ticksWithin(1), 30) << "armed again: replaced, not doubled";
}

TEST_F(TimeTest, TimersEndByCountAndByThemselves) {
    // An interval of 1, ten calls in all and a first delay of 0.1: one call comes at once after
    // the delay, nine follow, and the timer is gone.
    counter->schedule(&Counter::tick, 1, 10, 0.1f);
    EXPECT_EQ(ticksWithin(0.1f), 1);
    EXPECT_EQ(ticksWithin(20), 9);
    EXPECT_FALSE(counter->isScheduled(&Counter::tick));

    counter->scheduleOnce(&Counter::tick, 0.5f);
    // A timer that fires once is taken off before its call; otherwise the new one armed here would
    // be lost or taken for the old.
    counter->inTick = [&] {
        EXPECT_FALSE(counter->isScheduled(&Counter::tick));
        if (counter->ticks < 3) counter->scheduleOnce(&Counter::tick, 0.5f);
    };
    EXPECT_EQ(ticksWithin(1), 2);
    EXPECT_EQ(ticksWithin(1), 2) << "the third armed nothing";

    counter->schedule(&Counter::tick);
    counter->inTick = [&] { counter->unschedule(&Counter::tick); };
    EXPECT_EQ(ticksWithin(1), 1);

    counter->schedule(&Counter::tick);
    counter->schedule(&Counter::tock);
    // tick comes first and removes the node, so tock must not be called even in that same frame.
    counter->inTick = [&] { counter->removeFromParent(); };
    // Keeps the counter alive once the scene has let go, as its counts are read afterwards.
    Ref<Counter> held = counter;
    EXPECT_EQ(ticksWithin(1), 1);
    EXPECT_EQ(counter->tocks, 0) << "a removed node's other timers end with it";
}

TEST_F(TimeTest, TimersRestWithTheirCarrier) {
    Ref<Counter> held = counter;
    counter->schedule(&Counter::tick);
    // With false the timers are kept and rest until the node is back; the plain removeChild()
    // further down ends them.
    scene->removeChild(counter, false);
    EXPECT_EQ(ticksWithin(1), 0);
    // Belongs to the director instead of the node, so it survives the second removal and reaches
    // 60 after two seconds.
    Director::get().schedule(counter, &Counter::tock);
    scene->addChild(counter);
    EXPECT_EQ(ticksWithin(1), 30);
    EXPECT_EQ(counter->tocks, 30);

    scene->removeChild(counter);
    scene->addChild(counter);
    EXPECT_EQ(ticksWithin(1), 0);
    EXPECT_EQ(counter->tocks, 60) << "the director's timers outlive the stage";

    // Carried by another; both the carrier's and the target's end stop it.
    Node* carrier = Node::create();
    scene->addChild(carrier);
    auto* target = new Counter;
    // The carrier decides when these timers run, the target only receives the calls. Releasing the
    // target must end the first one, or the next frame would call an object that is gone; removing
    // the carrier ends the second.
    carrier->scheduleFor(target, &Counter::tick);
    carrier->scheduleFor(counter, &Counter::tick);
    stage::stepFrames();
    EXPECT_EQ(target->ticks, 1);
    target->release();
    carrier->removeFromParent();
    EXPECT_EQ(ticksWithin(1), 0);
}

TEST_F(TimeTest, TheGamesTimeMayRunAtAnySpeed) {
    counter->schedule(&Counter::tick);
    counter->scheduleRealTime(&Counter::tock, 0.1f);
    counter->runAction(Action::moveBy(10, {100, 0}));
    // The addresses of these two serve as keys for who holds the time. Holding again with the same
    // key replaces the speed, so battle ends at 4 and not at 2 * 4. A holder of 0 stops the game's
    // time whatever the other asks for.
    int loading = 0, battle = 0;
    TimeScale::hold(&battle, 2);
    stage::stepSeconds(1);
    EXPECT_NEAR(counter->getPosition().x, 20, 0.01);

    TimeScale::hold(&loading, 0);
    TimeScale::hold(&battle, 4);
    EXPECT_EQ(ticksWithin(1), 0);
    EXPECT_NEAR(counter->getPosition().x, 20, 0.01);
    EXPECT_EQ(counter->tocks, 20) << "real time goes on";
    TimeScale::release(&loading);
    EXPECT_EQ(TimeScale::get(), 4);

    Director::get().pause();
    // Pauses are not counted: a single resume() ends both.
    Director::get().pause();
    EXPECT_EQ(ticksWithin(5), 0);
    EXPECT_EQ(counter->tocks, 20) << "paused, everything rests";
    Director::get().resume();
    stage::stepFrames();
    EXPECT_NEAR(counter->getPosition().x, 20 + 10 * 4 / 30.0, 0.01) << "the pause is not handed on";
}

TEST_F(TimeTest, MovesAddUpAndLeftoverTimeGoesOn) {
    // Three actions move the node at once and each adds its own share. After half a second the
    // goal {100, 50} has gained 10 across and 8 from the bob at its highest point, {110, 58}.
    // After eleven seconds the bob has finished eleven rounds and adds nothing.
    Action* bob = Action::sequence({Action::moveBy(0.5f, {0, 8}), Action::moveBy(0.5f, {0, -8})});
    counter->runAction(Action::forever(bob));
    counter->runAction(Action::moveTo(0.5f, {100, 50}));
    counter->runAction(Action::moveBy(0.5f, {10, 0}));
    stage::stepSeconds(0.5f);
    EXPECT_NEAR(counter->getPosition().distanceTo({110, 58}), 0, 0.01);
    stage::stepSeconds(10.5f);
    EXPECT_NEAR(counter->getPosition().distanceTo({110, 50}), 0, 0.01);

    // A round of 0.04 takes more than one frame. The time left over has to enter the next round:
    // 25 rounds of 8 degrees make 200. If each round began with a fresh frame, it would take two,
    // and 15 rounds would make 120.
    counter->runAction(Action::forever(Action::rotateBy(0.04f, 8)));
    stage::stepSeconds(1);
    EXPECT_NEAR(counter->getRotation(), 200, 0.1) << "although a frame is shorter than a round";
}

TEST_F(TimeTest, ActionsReachTheirGoals) {
    // The cases run in order on one node, and an action takes its start from the node when it
    // begins, not when it is made: "scale by" goes from 5 to 1 and passes 3. Turning to 720 a
    // second time starts from 0 again, as full turns are dropped from the start. Fading in starts
    // from 0 even where the node is opaque. Easing has done 31 of 32 at half time.
    struct Case {
        const char* name;
        Ref<Action> action;
        std::function<float()> value;
        float half, end;
    } cases[] = {
        {"scale", Action::scaleTo(1, 3, 5), [&] { return counter->getScaleY(); }, 3, 5},
        {"scale by", Action::scaleBy(1, 0.2f), [&] { return counter->getScaleY(); }, 3, 1},
        {"rotate to 720", Action::rotateTo(1, 720), [&] { return counter->getRotation(); }, 360, 720},
        {"and again", Action::rotateTo(1, 720), [&] { return counter->getRotation(); }, 360, 720},
        {"fade out", Action::fadeOut(1), [&] { return counter->getOpacity(); }, 128, 0},
        {"fade in", Action::fadeIn(1), [&] { return counter->getOpacity(); }, 128, 255},
        {"fade in again", Action::fadeIn(1), [&] { return counter->getOpacity(); }, 128, 255},
        {"tint", Action::tintTo(1, Color(55, 0, 0)), [&] { return counter->getColor().r; }, 155, 55},
        {"ease", Action::easeMoveTo(1, {32, 0}), [&] { return counter->getPosition().x; }, 31, 32},
        {"no time", Action::moveTo(-1, {0, 0}), [&] { return counter->getPosition().x; }, 0, 0},
    };
    // Actions run on a hidden node just as on a visible one.
    counter->setVisible(false);
    for (const Case& each : cases) {
        counter->runAction(each.action);
        stage::stepSeconds(0.5f);
        EXPECT_NEAR(each.value(), each.half, 0.01) << each.name;
        stage::stepSeconds(0.5f);
        EXPECT_NEAR(each.value(), each.end, 0.001) << each.name;
        EXPECT_EQ(counter->getActionCount(), 0) << each.name;
    }
}

TEST_F(TimeTest, ASequenceEndsWithItsNode) {
    int calls = 0;
    auto count = [&] { ++calls; };
    // A negative wait takes no time, so both calls come in one frame; removeSelf() then cuts off
    // the third.
    counter->runAction(Action::sequence({Action::call(counter, count), Action::wait(-3), Action::call(counter, count),
                                         Action::removeSelf(), Action::call(counter, count)}));
    Ref<Counter> held = counter;
    stage::stepFrames();
    EXPECT_EQ(calls, 2) << "steps without time share a frame, those after the removal never come";
    EXPECT_EQ(counter->getParent(), nullptr);

    // Given before the node enters, it starts with the entry; a target that is gone is not called.
    auto* mortal = new Counter;
    // The counter is off the stage here, so the second that passes before it is added does not use
    // up the wait.
    counter->runAction(Action::sequence(
        {Action::wait(0.1f), Action::call(counter, &Counter::tock), Action::call(mortal, &Counter::tock)}));
    mortal->release();
    stage::stepSeconds(1);
    EXPECT_EQ(counter->tocks, 0);
    scene->addChild(counter);
    stage::stepSeconds(0.1f);
    EXPECT_EQ(counter->tocks, 1);
}

TEST_F(TimeTest, AnActionMayReplaceItselfFromItsOwnEnd) {
    int rounds = 0;
    Ref<Action> walk;
    // Runs as a step of walk itself, so the engine has to bear that the action it is working on is
    // stopped and started anew. It refers to walk, which is set below, and the Ref keeps the
    // action alive while the node lets go of it. Ten rounds of three frames fill the second.
    auto again = [&] {
        ++rounds;
        counter->stopAllActions();
        counter->runAction(walk);
    };
    walk = Action::together({Action::moveBy(0.1f, {1, 0}),
                             Action::sequence({Action::wait(0.1f), Action::call(counter, again), Action::hide()})});
    counter->runAction(walk)->setTag(20);
    stage::stepSeconds(1);
    EXPECT_EQ(rounds, 10);
    EXPECT_TRUE(counter->isVisible()) << "what came after the call belonged to the old round";
    EXPECT_EQ(counter->getActionCount(), 1);
    EXPECT_EQ(counter->getActionByTag(20), walk);
    counter->stopActionByTag(20);
    EXPECT_FALSE(walk->isRunning());
    stage::stepSeconds(1);
    EXPECT_EQ(rounds, 10);

    counter->runAction(walk);
    // Pausing keeps the round that has just begun; after the resume it needs its full 0.1 seconds.
    counter->pauseActions();
    stage::stepSeconds(1);
    EXPECT_EQ(rounds, 10);
    counter->resumeActions();
    stage::stepSeconds(0.1f);
    EXPECT_EQ(rounds, 11);
    // The callback refers to locals of this test, so the action must not run on after it.
    counter->stopAllActions();
}

TEST_F(TimeTest, CustomActionsHearWhenTheyAreCutOff) {
    class Shake : public TimedAction {
    public:
        explicit Shake(std::string& log) : TimedAction(1), log(log) {}

    private:
        void start() override {
            TimedAction::start();
            log += "start ";
        }
        void update(float share) override {
            if (share == 1) log += "full ";
        }
        // Called after a full run as well as after a cut; "full" in the log tells them apart. The
        // node still has to be known at this time, even when its removal is the cause.
        void stop() override { log += getNode() ? "stop " : "lost "; }
        std::string& log;
    };
    counter->runAction(Action::sequence({make<Shake>(log)}));
    stage::stepSeconds(1);
    EXPECT_EQ(log, "start full stop ");
    log.clear();
    counter->runAction(make<Shake>(log));
    stage::stepFrames();
    counter->removeFromParent();
    EXPECT_EQ(log, "start stop ");
}

TEST_F(TimeTest, FramesKeepTheClock) {
    using namespace std::chrono;
    Director& director = Director::get();
    counter->schedule(&Counter::tick);
    director.runFrame();

    // Building a screen takes long; its opening is seen from the start all the same.
    std::this_thread::sleep_for(milliseconds(200));
    // Begun after the long wait, so its first frame counts as a thirtieth of a second: 300 / 30 =
    // 10. The timer was armed before and gets the full 0.2.
    counter->runAction(Action::moveBy(1, {300, 0}));
    director.runFrame();
    EXPECT_NEAR(counter->getPosition().x, 10, 0.1);
    EXPECT_GT(counter->ticked, 0.2f) << "what ran before gets all of the time";

    // Where every frame takes long, what begins keeps its time all the same.
    std::this_thread::sleep_for(milliseconds(200));
    director.runFrame();
    const float before = counter->getPosition().x;
    // The frame before was long too, so now the new action is given the real time: at least 300 *
    // 0.2 = 60, like the one that was running already.
    counter->runAction(Action::moveBy(1, {0, 300}));
    std::this_thread::sleep_for(milliseconds(200));
    director.runFrame();
    EXPECT_GE(counter->getPosition().x - before, 60);
    EXPECT_GE(counter->getPosition().y, 60);
    const int ticks = counter->ticks;

    // While frames are stopped, runFrame() calls no timers. Starting them again sets the clock
    // anew, so the 0.2 seconds asleep do not reach ticked.
    director.stopFrames();
    director.runFrame();
    EXPECT_EQ(counter->ticks, ticks);
    std::this_thread::sleep_for(milliseconds(200));
    director.startFrames();
    counter->ticked = 0;
    director.runFrame();
    EXPECT_LT(counter->ticked, 0.1f) << "the time in the background is not handed on";
}

TEST_F(TimeTest, AFrameThatWaitsForTheDisplayIsNotLate) {
    using namespace std::chrono;
    constexpr duration<double> Tick(1 / 60.0);
    auto framesOfASecond = [&] {
        const auto start = steady_clock::now();
        int frames = 0;
        for (; steady_clock::now() - start < seconds(1); ++frames) {
            Director::get().runFrame();
            // Plays a display of 60 pictures a second by sleeping until the next full tick: 20 ms
            // after the start is 1.2 ticks, rounded up to 2, which is 33.3 ms.
            std::this_thread::sleep_until(start + std::ceil((steady_clock::now() - start) / Tick) * Tick);
        }
        return frames;
    };
    // A busy machine loses frames now and then. A game that takes a wait for lateness loses them every second.
    int frames = 0;
    // Takes the best of up to 20 seconds and stops at 27, the least that the check below accepts.
    for (int second = 0; second < 20 && frames < 27; ++second) frames = std::max(frames, framesOfASecond());
    EXPECT_NEAR(frames, 30, 3);
}

TEST_F(TimeTest, PicturesFollowOneAnother) {
    std::vector<Ref<Texture>> frames;
    // The widths 1, 2 and 3 tell the pictures apart when the one shown is read back.
    for (int width : {1, 2, 3}) frames.push_back(Texture::fromPixels(width, 1, std::vector<uint8_t>(width * 4)));
    FrameAnimation* animation = FrameAnimation::create(frames, 0.1f);
    animation->setRestoresPicture(true);
    Sprite* sprite = Sprite::create(Texture::fromPixels(4, 4, std::vector<uint8_t>(64)), Rect(1, 1, 2, 2));
    scene->addChild(sprite);
    Texture* before = sprite->getTexture();

    sprite->runAction(Action::animate(animation, 2));
    std::string shown;
    for (int i = 0; i < 6; ++i) {
        // The first step is half a picture long, so that the checks fall into the middle of each
        // picture, at 0.05, 0.15 and so on, and not on a change. The last is at 0.55 of 0.6
        // seconds; the 0.1 after the loop ends the action and brings back the texture and its
        // part.
        Director::get().step(i == 0 ? 0.05f : 0.1f);
        shown += std::to_string(int(sprite->getTexture()->getSize().width));
        EXPECT_EQ(sprite->getSize(), Size(1, 1)) << "the sprite keeps its size";
    }
    EXPECT_EQ(shown, "123123");
    stage::stepSeconds(0.1f);
    EXPECT_EQ(sprite->getTexture(), before);
    EXPECT_EQ(sprite->getPart(), Rect(1, 1, 2, 2));
    EXPECT_EQ(sprite->getActionCount(), 0);

    ProgressBar* bar = ProgressBar::create(sprite);
    scene->addChild(bar);
    bar->runAction(Action::progress(1, 20, 70));
    stage::stepSeconds(0.5f);
    EXPECT_NEAR(bar->getPercentage(), 45, 0.01);
}

}  // namespace
