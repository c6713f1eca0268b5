#pragma once

#include <string>

#include "frame/session/FieldMap.h"
#include "frame/widgets/TapSprite.h"

/// The icon of a piece of equipment of the catalogue. A tap opens the details, if it is told so.
class EquipmentSprite : public TapSprite {
public:
    static EquipmentSprite* create(const std::string& equipmentId, int touchPriority, bool);

    std::string equipmentId;
    std::string userEquipmentId;  ///< for the screen that shows it
    bool showDetail = false;
    FieldMap equipmentInfo;

    void onEnter() override;

protected:
    void tapped() override;
};
