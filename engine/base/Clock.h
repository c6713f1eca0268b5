#pragma once

#include <functional>

/// Whole seconds since 1970; from any thread. The device's clock at the first call, which then goes on by itself: a
/// player or a network that sets it changes no span of time.
long long clockSeconds();
/// The same with fractions, for measuring.
double clockTime();
/// Holds this thread until the clock has come so far.
void clockWaitUntil(double time);

/// Evenly spread in [0, 1); from any thread.
float randomFloat();
/// Evenly spread in [0, 2^31).
int randomInt();

// For tests: a clock of their own (null brings this one back), and random numbers that repeat.
void setClock(std::function<double()> clock);
void seedRandom(unsigned seed);
