#pragma once

#include <string>

#include "engine/stage/Layer.h"

/// The details of a piece of equipment; any touch closes them.
class EquipmentShow : public Layer {
public:
    EquipmentShow(std::string equipmentId, int touchPriority);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    std::string equipmentId;
    int touchPriority;
};
