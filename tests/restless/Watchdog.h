#pragma once

/// Ends a run that has crashed or hangs, and tells the diary first.
namespace watchdog {

void start();
/// A frame begins; it must not take for ever.
void feed();
void stop();

}  // namespace watchdog
