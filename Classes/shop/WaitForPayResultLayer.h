#pragma once

#include <string>

#include "frame/screens/LoadingLayer.h"

/// Covers the recharge pop-up, and all that lies under it, until its owner knows what has become of a payment.
class WaitForPayResultLayer : public NoTouchLayer {
public:
    explicit WaitForPayResultLayer(std::string message);

    void onEntered() override;

private:
    std::string message;
};
