/*
 * Gives the game its time and random numbers from one shared, locked store. Times come from the
 * device's clock, read once and carried on by the time since boot, unless setClock has put another
 * function in its place. Both random functions draw from one generator, so a seed fixes their
 * common sequence.
 */
#include "engine/base/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <mutex>
#include <random>
#include <thread>

namespace {

struct Sources {
    std::mutex mutex;
    std::function<double()> clock;
    std::mt19937 random{std::random_device{}()};
};

/// Never destroyed: workers may ask until the process is gone.
Sources& sources() {
    static auto& sources = *new Sources;
    return sources;
}

/// A clock that nobody can set, and that goes on while the phone sleeps.
double secondsSinceBoot() {
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

unsigned randomBits() {
    std::lock_guard lock(sources().mutex);
    return unsigned(sources().random());
}

}  // namespace

long long clockSeconds() {
    // Rounds down below zero too: -0.5 becomes -1, where a cast would give 0.
    return (long long)std::floor(clockTime());
}

double clockTime() {
    std::lock_guard lock(sources().mutex);
    // Runs with the mutex held, so a replacement clock must not call back into these functions.
    if (sources().clock) return sources().clock();
    using namespace std::chrono;
    // Set once. With 1000 on the device's clock and 400 since boot this is 600, and 50 seconds
    // later the result is 1050 whatever the device's clock says.
    static const double boot = duration<double>(system_clock::now().time_since_epoch()).count() - secondsSinceBoot();
    return boot + secondsSinceBoot();
}

float randomFloat() {
    // The 24 bits left fit a float exactly, so the largest result stays below 1; all 32 could
    // round up to it.
    return float(randomBits() >> 8) * 0x1p-24f;
}

int randomInt() {
    return int(randomBits() >> 1);
}

void clockWaitUntil(double time) {
    std::unique_lock lock(sources().mutex);
    const bool replaced = bool(sources().clock);
    // clockTime() takes the same mutex, which one thread cannot lock twice.
    lock.unlock();
    if (!replaced) return std::this_thread::sleep_for(std::chrono::duration<double>(time - clockTime()));
    while (clockTime() < time) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

void setClock(std::function<double()> clock) {
    std::lock_guard lock(sources().mutex);
    sources().clock = std::move(clock);
}

void seedRandom(unsigned seed) {
    std::lock_guard lock(sources().mutex);
    sources().random.seed(seed);
}
