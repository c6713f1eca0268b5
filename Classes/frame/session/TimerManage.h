#pragma once

/// The game's days: a new one begins five minutes after midnight UTC, by this device's clock wherever the player is.
class TimerManage {
public:
    static TimerManage* getInstance();

    /// Seconds since 1970.
    long long getCurrentTime() const;
    /// Today's number.
    int getDay() const;
    /// The day that was today when the game last took note of it, with the login or a return from the background.
    int getCurrentDay() const { return currentDay; }
    int setCurrentDay();
    bool isNewDay() const { return getCurrentDay() != getDay(); }
    /// Seconds left until `interval` seconds after `start`, negative once that has passed.
    int getNextTime(long start, int interval) const;

private:
    TimerManage() { setCurrentDay(); }

    int currentDay;
};
