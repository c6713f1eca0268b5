/*
 * Runs each service round after round on a detached thread, with one record per thread that tells
 * by the clock whether it is busy.
 */
#include "frame/network/UtilThread.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <mutex>
#include <system_error>
#include <thread>

#include "engine/base/Clock.h"

namespace {

struct Rounds {
    BaseService* service;
    /// When the next one begins, or when the one that is under way began.
    std::atomic<double> start = 0;

    // An integer division: an interval of 2500 gives a pause of 2 seconds, 999 none.
    void rest() { start = clockTime() + service->interval / 1000; }
};

struct Threads {
    std::mutex mutex;
    std::list<Rounds> rounds;
};
/// Never destroyed, as the threads have no end.
Threads& threads = *new Threads;

}  // namespace

int UtilThread::threadStart() {
    std::lock_guard lock(threads.mutex);
    // The thread keeps this reference for good, which a list allows: its elements stay in place as
    // others are added.
    Rounds& rounds = threads.rounds.emplace_back(service);
    rounds.rest();
    try {
        std::thread([&rounds] {
            while (true) {
                clockWaitUntil(rounds.start);
                rounds.service->run();
                rounds.rest();
            }
        }).detach();
    } catch (const std::system_error& problem) {
        // The lock is still held, so the last record is the one added above.
        threads.rounds.pop_back();
        return problem.code().value();
    }
    return 0;
}

int UtilThread::getBusyCount() {
    std::lock_guard lock(threads.mutex);
    // During a round `start` stays in the past, so it counts until `rest` moves it on.
    return int(std::ranges::count_if(threads.rounds,
                                     [now = clockTime()](const Rounds& rounds) { return rounds.start <= now; }));
}
