#pragma once

#include <map>
#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class BarScrollView;
class CustomMenu;

/// Lists all of the player's equipment, to choose some for the card group on the parent. No screen opens it so far.
class SelectEquipment : public BasicPopLayer {
public:
    explicit SelectEquipment(int touchPriority) : SelectEquipment("", touchPriority) {}
    /// The first is what the card group carries now, a key of `baseInfo.userEquipments`.
    SelectEquipment(std::string currentUserEquipmentId, int touchPriority);

    void onEnter() override;

private:
    void getEquipments();
    void createRow();
    void addCell(const std::string& userEquipmentId, const FieldMap& item, Point point);
    void close() { removeFromParent(); }
    void select(Node* button);

    std::string currentUserEquipmentId;
    Ref<Dictionary> texts;
    std::map<std::string, FieldMap> equipment;
    std::map<std::string, FieldMap>::const_iterator rowIterator;
    float rowY = 0;
    Node* background = nullptr;
    Node* listContainer = nullptr;
    CustomMenu* listMenu = nullptr;
};
