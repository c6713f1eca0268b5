#pragma once

#include "frame/UnbuiltScreen.h"

class CardGroupLayer : public UnbuiltScreen {
public:
    explicit CardGroupLayer(int touchPriority) : UnbuiltScreen("Card groups"), touchPriority(touchPriority) {}

    int touchPriority;
};
