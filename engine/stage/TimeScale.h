#pragma once

/// How fast the game's time runs for actions and timers: 1 unless somebody holds it otherwise, 0 stands still.
///
/// Whoever wants another speed holds it under a key of his own (mostly `this`). The latest holder counts, and when it
/// lets go the one before does. A scene change drops all holders.
class TimeScale {
public:
    static float get();
    /// A holder that calls again changes its value and keeps its place.
    static void hold(const void* holder, float scale);
    static void release(const void* holder);
    static void reset();
};
