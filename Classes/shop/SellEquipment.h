#pragma once

#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"

class StrokeLabel;

/// Sells some of an item for gold. It stands on the store, which then shows what is left.
class SellEquipment : public BasicPopLayer {
public:
    /// Tags of its buttons.
    enum Button { Sell = 0, Close = 1, Max = 2, Minus = 3, Plus = 4 };

    SellEquipment(std::string userEquipmentId, std::string equipmentId, std::string ownedCount, std::string itemType,
                  int touchPriority);

    void onEnter() override;
    void menuCallback(Node* button);

private:
    void addMenuItem();
    void init_SE();
    void sell_num();
    /// A caption, a coin and an amount.
    StrokeLabel* addGold(const char* caption, float y);
    void setCount(int count);
    void closeWhenOutdated();
    void sell();
    void sellCallback();

    std::string userEquipmentId;
    std::string equipmentId;
    std::string ownedCount;
    std::string itemType;
    Ref<Dictionary> texts;
    int sellCount = 1;
    int unitPrice = 0;
    Node* popFrame = nullptr;
    Point middle;
    StrokeLabel* countLabel = nullptr;
    StrokeLabel* totalLabel = nullptr;
};
