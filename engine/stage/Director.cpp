#include "engine/stage/Director.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>
#include <vector>

#include "engine/base/PropertyList.h"
#include "engine/base/Sound.h"
#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/stage/ActionRunner.h"
#include "engine/stage/Layer.h"
#include "engine/stage/TimeScale.h"
#include "engine/stage/TimerRunner.h"

namespace {

using SteadyClock = std::chrono::steady_clock;

/// Darkens the old scene, while the new one gets its pictures, and then brightens the new one.
class SceneFade : public Node {
public:
    SceneFade(Scene* from, Scene* to, float seconds) : from(from), to(to), seconds(seconds) {}

    const Ref<Scene> from;
    const Ref<Scene> to;

    bool isOver() const { return passed >= seconds - 1e-5f; }
    bool showsNext() const { return passed >= seconds / 2; }
    void advance(float elapsed) { passed += elapsed; }

    void draw(Painter& painter) override {
        float share = std::min(passed / seconds, 1.0f);
        if (!showsNext()) painter.prepare(*to);
        (showsNext() ? to : from)->visit(painter);
        float darkness = 1 - std::abs(1 - 2 * share);
        painter.opacity = darkness;
        painter.drawRect(Director::get().getVisibleRect(), Color::Black);
        painter.opacity = 1;
    }

private:
    float seconds;
    float passed = 0;
};

}  // namespace

struct Director::State {
    Size designSize{1136, 640};
    double frameInterval = 1 / 30.0;
    SteadyClock::time_point lastFrame;
    /// How long the last frame took.
    SteadyClock::duration lastSpan{};
    SteadyClock::time_point nextFrameDue;

    Ref<Scene> scene;
    Ref<SceneFade> fade;
    bool fadeIsNew = false;
    Ref<Scene> nextScene;
    float nextFadeSeconds = 0;

    bool paused = false;
    bool framesStopped = false;
    bool ending = false;

    std::mutex taskMutex;
    std::vector<std::function<void()>> tasks;
    std::recursive_mutex* frameLock = nullptr;

    TouchDispatcher touches;
    std::vector<Weak<Layer>> backKeyLayers;
};

Director& Director::get() {
    static Director& director = *new Director;
    return director;
}

Director::State& Director::state() const {
    static State& state = *new State;
    return state;
}

void Director::setDesignSize(Size size) {
    state().designSize = size;
}
Size Director::getDesignSize() const {
    return state().designSize;
}

Rect Director::getVisibleRect() const {
    Size design = getDesignSize();
    if (!screen::isOpen()) return {{}, design};
    // The design area lies in the middle of the window.
    Point corner = screen::toDesign(0, 0);
    return {corner.x, design.height - corner.y, design.width - 2 * corner.x, 2 * corner.y - design.height};
}

void Director::setFrameInterval(double seconds) {
    state().frameInterval = seconds;
}
double Director::getFrameInterval() const {
    return state().frameInterval;
}

// Scenes

void Director::replaceScene(Scene* scene, float fadeSeconds) {
    if (!scene) return;
    if (state().scene) {
        state().nextScene = scene;
        state().nextFadeSeconds = fadeSeconds;
        state().touches.setClosed(true);
        return;
    }
    auto lock = lockFrame();
    state().scene = scene;
    scene->enter();
    scene->finishEntering();
}

Scene* Director::getRunningScene() const {
    return state().scene;
}
bool Director::isFading() const {
    return state().fade;
}

void Director::changeScene(float seconds) {
    if (state().fade) state().fade->advance(seconds);
    if (state().fade && state().fade->showsNext()) state().touches.changeMeaning();
    if (state().fade && state().fade->isOver()) finishFade();
    if (state().fade || !state().nextScene) return;

    Ref<Scene> next = std::exchange(state().nextScene, nullptr);
    if (next == state().scene) return state().touches.setClosed(false);
    TimeScale::reset();
    state().touches.setClosed(true);
    state().touches.cancelAll();
    state().fade = make<SceneFade>(state().scene, next, state().nextFadeSeconds);
    state().fadeIsNew = true;
    state().scene = next;
    next->enter();
    if (state().fade->isOver()) finishFade();
}

void Director::finishFade() {
    Ref<SceneFade> fade = state().fade;
    // Still fading for whoever the old scene hands over to the new one.
    fade->from->leave();
    fade->from->cleanup();
    state().fade = nullptr;
    state().touches.setClosed(false);
    state().touches.changeMeaning();
    fade->to->finishEntering();
}

// The course of time

void Director::pause() {
    state().paused = true;
}
void Director::resume() {
    state().paused = false;
}
bool Director::isPaused() const {
    return state().paused;
}

void Director::stopFrames() {
    state().framesStopped = true;
}
void Director::startFrames() {
    state().framesStopped = false;
    state().lastFrame = {};
}

void Director::end() {
    state().ending = true;
}
bool Director::isEnding() const {
    return state().ending;
}

void Director::schedule(Object* target, Method<float> method, float interval) {
    TimerRunner::get().arm(nullptr, target, method, interval, Node::Forever, 0, false);
}

void Director::scheduleRealTime(Object* target, Method<float> method, float interval) {
    TimerRunner::get().arm(nullptr, target, method, interval, Node::Forever, 0, true);
}

void Director::unschedule(Object* target, Method<float> method) {
    TimerRunner::get().disarm(nullptr, target, method);
}

bool Director::isScheduled(Object* target, Method<float> method) const {
    return TimerRunner::get().isArmed(nullptr, target, method);
}

void Director::postToUiThread(std::function<void()> task) {
    std::lock_guard lock(state().taskMutex);
    state().tasks.push_back(std::move(task));
}

void Director::setFrameLock(std::recursive_mutex* mutex) {
    state().frameLock = mutex;
}

std::unique_lock<std::recursive_mutex> Director::lockFrame() const {
    return state().frameLock ? std::unique_lock(*state().frameLock) : std::unique_lock<std::recursive_mutex>();
}

// Touches and keys

TouchDispatcher& Director::getTouches() {
    return state().touches;
}

void Director::takeBackKey(Layer* layer) {
    std::erase_if(state().backKeyLayers, [&](const Weak<Layer>& each) { return !each || each == layer; });
    state().backKeyLayers.push_back(layer);
}

void Director::pressBack() {
    if (isFading()) return;
    auto lock = lockFrame();
    auto& layers = state().backKeyLayers;
    auto layer = std::find_if(layers.rbegin(), layers.rend(), [](Layer* layer) { return layer && layer->isRunning(); });
    if (layer != layers.rend()) Ref<Layer>(layer->get())->onBackKey();
}

// Frames

void Director::step(float seconds) {
    advance(seconds, seconds);
}

void Director::runFrame() {
    using Seconds = std::chrono::duration<float>;
    const SteadyClock::time_point start = SteadyClock::now();
    const auto interval = std::chrono::duration_cast<SteadyClock::duration>(Seconds(getFrameInterval()));
    if (!state().framesStopped) {
        // The first frame of all, and the first after a rest, are as long as any other.
        const bool rested = state().lastFrame == SteadyClock::time_point();
        const SteadyClock::duration passed = rested ? interval : start - state().lastFrame;
        const SteadyClock::duration longestFirst = std::max(interval, std::exchange(state().lastSpan, passed));
        state().lastFrame = start;
        advance(Seconds(passed).count(), Seconds(longestFirst).count());
    }
    state().nextFrameDue = std::max(state().nextFrameDue + interval, start);
    std::this_thread::sleep_until(state().nextFrameDue);
}

/// What began since the last frame takes at most `longestFirst` seconds as its first step: building a screen may take
/// long, and its opening would else be over before it is seen. On a phone where every frame is long, that is no limit.
void Director::advance(float seconds, float longestFirst) {
    sound::beginFrame();
    {
        auto lock = lockFrame();
        state().touches.passTime(std::min(seconds, longestFirst));
        std::vector<std::function<void()>> tasks;
        {
            std::lock_guard taskLock(state().taskMutex);
            tasks.swap(state().tasks);
        }
        for (const std::function<void()>& task : tasks) task();

        if (!isPaused()) {
            float scale = TimeScale::get();
            int timers = TimerRunner::get().getCount();
            ActionRunner::get().advance(seconds * scale, std::min(seconds, longestFirst) * scale);
            TimerRunner::get().advance(timers, seconds * scale, seconds, longestFirst);
        }
        changeScene(std::exchange(state().fadeIsNew, false) ? std::min(seconds, longestFirst) : seconds);
    }
    Node* root = state().fade ? static_cast<Node*>(state().fade) : state().scene;
    if (root && screen::isOpen()) screen::draw(root);
    auto lock = lockFrame();
    Object::emptyPool();
}

void Director::clear() {
    auto lock = lockFrame();
    state().nextScene = nullptr;
    state().touches.setClosed(true);
    state().touches.cancelAll();
    if (state().fade) {
        state().fade->from->leave();
        state().fade->from->cleanup();
        state().fade = nullptr;
    }
    if (state().scene) {
        state().scene->leave();
        state().scene->cleanup();
        state().scene = nullptr;
    }
    TimerRunner::get().disarmAll(nullptr);
    TimeScale::reset();
    state().backKeyLayers.clear();
    {
        std::lock_guard taskLock(state().taskMutex);
        state().tasks.clear();
    }
    Dictionary::forgetFiles();
    FrameAnimation::forgetAll();
    textures::removeAll();
    Object::emptyPool();
    state().touches.setClosed(false);
    state().paused = state().framesStopped = state().ending = false;
    state().lastFrame = {};
}
