#pragma once

#include "frame/UnbuiltPopup.h"

/// All cards that there are.
class CheckCard : public UnbuiltPopup {
public:
    CheckCard() : UnbuiltPopup("Card handbook", -135) {}
};
