/*
 * Measures remaining time from a stored start instead of counting down, so nothing has to be
 * updated in between.
 */
#include "frame/helpers/Countdown.h"

#include <algorithm>
#include <string>

#include "engine/base/Clock.h"
#include "frame/helpers/LabelHelpers.h"

void Countdown::start(int seconds) {
    startedAt = clockSeconds();
    this->seconds = std::max(seconds, 0);
}

int Countdown::getLeft() const {
    // Started with 10, it gives 6 after 4 seconds and -1 after 30; a clock set back still gives
    // 10.
    return int(std::clamp<long long>(seconds - (clockSeconds() - startedAt), -1, seconds));
}

void showTime(StrokeLabel*& label, int seconds, float room) {
    const std::string text = formatTime(seconds);
    if (text == label->getText()) return;
    resetStrokeLabelText(label, text);
    shrinkToWidth(label, room);
}
