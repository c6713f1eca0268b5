#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"

/// The details of a piece of equipment; any touch closes them.
class EquipmentShow : public Layer {
public:
    static constexpr int Tag = 178;  ///< on the scene

    explicit EquipmentShow(std::string equipmentId, int touchPriority = BasicPopLayer::PagePriority);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }
    void onTouchEnded(Touch*) override { removeFromParent(); }

private:
    std::string equipmentId;
    int touchPriority;
};
