#pragma once

#include <string>

#include "frame/screens/BaseLayer.h"

/// A paid order that has not arrived while the player waited. It goes with him from scene to scene and asks for itself
/// now and then, unseen, until his money is there. When he leaves the game, the next sign-in brings it.
class LateOrder : public BaseLayer {
public:
    static void follow(const std::string& orderId);
    ~LateOrder() override;

    void onEnter() override;

private:
    explicit LateOrder(std::string orderId);
    void look();
    void heard();

    std::string orderId;
    bool hasArrived = false;
};
