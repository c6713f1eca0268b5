#pragma once

#include "frame/screens/UnbuiltPopup.h"

/// A reward for every day of the month.
class MonthRule : public UnbuiltPopup {
public:
    explicit MonthRule(bool) : UnbuiltPopup("Sign-in calendar", -135) {}
};
