#pragma once

#include <set>
#include <string>
#include <vector>

#include "arena/ArenaPage.h"
#include "frame/screens/CallBack.h"

class CustomMenuItem;
class StrokeLabel;

/// The shop where points of the arena buy equipment, one piece of each. It stands in four columns, each a ladder: a
/// piece is for sale once the player has the one above it.
class ArenaReward : public ArenaPage, public MsgBaseScene {
public:
    static constexpr int BuyTag = -10;

    explicit ArenaReward(int touchPriority) { this->touchPriority = touchPriority; }

    static bool bIsHaveEquipment(const std::string& equipmentId);
    /// The player has confirmed a purchase.
    void callMeBack() override { getEquipment(pendingId); }

    void onEnter() override;
    void onExit() override;

private:
    void close() override { removeFromParent(); }
    void getEquipments();
    Node* createRow(int row);
    void addCell(Node* row, int index, Point middle);
    void addOffer(Node* row, CustomMenu* menu, int index, Point point);
    bool isForSale(int index) const;
    void menuCallback(CustomMenuItem* button);
    void getEquipment(const std::string& equipmentId);
    void getEquipmentOK();
    void showPurchases();
    void showPurchase(const std::string& equipmentId);

    /// Equipment ids, row by row.
    std::vector<std::string> offers;
    /// Those of them that are shown as the player's.
    std::set<std::string> owned;
    /// Those that a purchase here has opened, wherever they stand.
    std::set<int> opened;
    std::string pendingId;
    RowList* list = nullptr;
    StrokeLabel* pointsLabel = nullptr;
};
