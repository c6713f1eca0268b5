#pragma once

#include <benchmark/benchmark.h>
#include <time.h>

#include <cstdio>

inline constexpr double FrameMilliseconds = 33;

/// Milliseconds of this thread's own work, whatever else the machine does.
inline double getWorkTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

/// Ends the benchmark's line with the figure that it is about and the bar that this has to stay under.
inline void report(benchmark::State& state, const char* name, double figure, double bar) {
    char label[100];
    std::snprintf(label, sizeof label, "| %s %.2f, %s %g", name, figure, figure < bar ? "under" : "OVER", bar);
    state.SetLabel(label);
}
