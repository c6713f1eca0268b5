#pragma once

class StrokeLabel;

/// Seconds that run out by the device's clock: also under a battle, which is played faster, and while the game is in
/// the background.
struct Countdown {
    /// From now on.
    void start(int seconds);
    /// Below 0 once it is over, and never more than at the start.
    int getLeft() const;

    long long startedAt = 0;
    int seconds = 0;
};

/// Has a label tell the seconds as "1 : 01 : 01", no wider than its room. It is made anew only when its text changes.
void showTime(StrokeLabel*& label, int seconds, float room = 1136);
