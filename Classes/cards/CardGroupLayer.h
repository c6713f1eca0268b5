#pragma once

#include <string>

#include "frame/UnbuiltScreen.h"

class CardGroupLayer : public UnbuiltScreen {
public:
    explicit CardGroupLayer(int touchPriority) : UnbuiltScreen("Card groups"), touchPriority(touchPriority) {}

    /// For the card group on show; a key of `baseInfo.userEquipments`.
    void selectEquipment(std::string equipmentId) { m_equipmentId = std::move(equipmentId); }

    int touchPriority;
    std::string m_equipmentId;
};
