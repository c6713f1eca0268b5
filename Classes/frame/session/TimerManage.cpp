/*
 * Counts the game's days and the seconds left of an interval from the device clock, and remembers
 * the day last noted.
 */
#include "frame/session/TimerManage.h"

#include "engine/base/Clock.h"

TimerManage* TimerManage::getInstance() {
    static TimerManage* timer = new TimerManage;
    return timer;
}

long long TimerManage::getCurrentTime() const {
    return clockSeconds();
}

int TimerManage::getDay() const {
    // Second 86699 still gives day 0, and 86700 is the first of day 1.
    return static_cast<int>((getCurrentTime() - 300) / 86400);
}

int TimerManage::setCurrentDay() {
    return currentDay = getDay();
}

int TimerManage::getNextTime(long start, int interval) const {
    return static_cast<int>(start + interval - getCurrentTime());
}
