#pragma once

#include <functional>
#include <mutex>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"
#include "engine/stage/Touch.h"

class Layer;
class Node;
class Scene;

/// Runs the show: one scene at a time, frame by frame, on the UI thread.
///
/// A frame is: the queue of other threads, timers and actions, scene changes, drawing, and the emptying of the pool.
/// While the director is paused timers and actions rest; the queue, touches, scene changes and drawing go on, and the
/// time of the pause is not handed on.
class Director {
public:
    static Director& get();

    /// The area that all screens are laid out in. It is shown whole, scaled evenly, with bars where the ratio differs.
    void setDesignSize(Size size);
    Size getDesignSize() const;
    /// The part of the design area's plane that the window shows, bars included.
    Rect getVisibleRect() const;
    void setFrameInterval(double seconds);
    double getFrameInterval() const;

    /// The first scene runs at once. A later one comes with the next frame and a fade through black: it enters as the
    /// fade starts; when it ends the old scene leaves, then the new one hears `onEntered`. Of two changes in one frame
    /// the last counts; one asked for during a fade waits for its end.
    void replaceScene(Scene* scene, float fadeSeconds = 0.5f);
    /// The new scene already during its fade.
    Scene* getRunningScene() const;
    bool isFading() const;

    void pause();
    void resume();
    bool isPaused() const;
    /// Stopped in the background: no frames at all until they start again.
    void stopFrames();
    void startFrames();
    /// Leaves the game after this frame.
    void end();
    bool isEnding() const;

    // Timers that outlive scenes, for targets that need not be on the stage. As in Node.
    void schedule(Object* target, Method<float> method, float interval = 0);
    void scheduleRealTime(Object* target, Method<float> method, float interval);
    void unschedule(Object* target, Method<float> method);
    bool isScheduled(Object* target, Method<float> method) const;

    /// From any thread: runs at the start of the next frame, in order, also while paused.
    void postToUiThread(std::function<void()> task);
    /// Held during a frame's tasks, timers, hooks and touches, not while it draws or waits.
    void setFrameLock(std::recursive_mutex* mutex);
    /// Takes it, if there is one, for whatever reaches the game from outside a frame.
    [[nodiscard]] std::unique_lock<std::recursive_mutex> lockFrame() const;

    TouchDispatcher& getTouches();
    /// The phone's back key.
    void pressBack();

    // For the program that runs the game, and for tests that step it.
    /// One frame in which `seconds` have passed. Draws only if there is a window.
    void step(float seconds);
    /// Steps by the clock and waits until the next frame is due. What the caller does between two frames, such as
    /// waiting for the display, is no delay as long as it fits in.
    void runFrame();
    /// Takes everything down, so that tests can start afresh and look for leaks.
    void clear();

private:
    friend class Layer;
    void takeBackKey(Layer* layer);
    void advance(float seconds, float longestFirst);
    void changeScene(float seconds);
    void finishFade();

    Director() = default;
    struct State;
    State& state() const;
};
