#include "engine/stage/TimerRunner.h"

#include <algorithm>
#include <cmath>

#include "engine/stage/Node.h"

TimerRunner& TimerRunner::get() {
    static TimerRunner& runner = *new TimerRunner;
    return runner;
}

void TimerRunner::arm(Node* carrier, Object* target, Method<float> method, float interval, int calls, float delay,
                      bool realTime) {
    disarm(carrier, target, method);
    timers.push_back({carrier, target, method, interval, delay > 0 ? delay : interval, 0, calls, realTime, true});
}

void TimerRunner::disarm(const Node* carrier, const Object* target, Method<float> method) {
    for (Timer& timer : timers)
        if (timer.carrier == carrier && timer.target == target && timer.method == method) timer.calls = 0;
}

void TimerRunner::disarmAll(const Node* carrier) {
    for (Timer& timer : timers)
        if (timer.carrier == carrier) timer.calls = 0;
}

bool TimerRunner::isArmed(const Node* carrier, const Object* target, Method<float> method) const {
    return std::ranges::any_of(timers, [&](const Timer& timer) {
        return timer.calls && timer.carrier == carrier && timer.target == target && timer.method == method;
    });
}

void TimerRunner::advance(int count, float seconds, float realSeconds, float longestFirst) {
    for (int i = 0; i < count; ++i) {
        Timer& timer = timers[i];
        if (!timer.target) timer.calls = 0;
        if (!timer.calls || (timer.carrier && !timer.carrier->isRunning())) continue;
        float passed = timer.realTime ? realSeconds : seconds;
        if (std::exchange(timer.isNew, false)) passed = std::min(passed, longestFirst);
        if (passed <= 0) continue;

        timer.sinceCall += passed;
        timer.untilCall -= passed;
        // A frame is no exact number of seconds: thirty of them are a second all the same.
        if (timer.untilCall > 1e-5) continue;
        // The remainder counts for the next call, whole intervals that were missed do not.
        timer.untilCall = timer.interval > 0 ? timer.interval - std::fmod(-timer.untilCall, timer.interval) : 0;
        if (timer.calls > 0) --timer.calls;

        Ref<Object> target = timer.target.get();
        Ref<Node> carrier = timer.carrier;
        Method<float> method = timer.method;
        method(target, float(std::exchange(timer.sinceCall, 0)));
    }
    std::erase_if(timers, [](const Timer& timer) { return !timer.calls; });
}
