#pragma once

#include <map>
#include <string>

#include "engine/base/PropertyList.h"
#include "frame/screens/BasicPopLayer.h"
#include "frame/widgets/BarScrollView.h"

class CustomMenu;
class CustomMenuItem;
class StrokeLabel;

/// What the player has in store: equipment, fruit for the elf and vouchers to recruit with. A tap shows an item on the
/// left, with what can be done with it.
///
/// Of each class of equipment only the best piece is listed. Vouchers are always there, also when none is left.
class Store : public BasicPopLayer {
public:
    /// What a tab shows. These are the tabs' tags, too.
    enum STORE_ENUM_ { AllItems = 4, Vouchers = 5, Fruit = 6, Equipment = 7 };
    enum ButtonTag { UseButton = 1, SellButton = 2, ItemCell = 8 };

    explicit Store(bool selectMode);
    /// Chooses equipment for the card group on the parent, which hears of it by `CardGroupLayer::selectEquipment`. The
    /// item is the one it carries now, a key of `baseInfo.userEquipments`, or "".
    Store(std::string itemKey, bool selectMode, int touchPriority);

    /// Shows what a sale, a meal or a purchase has changed, however late its answer comes.
    void updateGold();
    /// The elf has eaten.
    void reviewShow();
    void callMyParent() override { reviewShow(); }

    void onEnter() override;

private:
    // Store.cpp: the frame, and what the buttons do.
    void initStore();
    StrokeLabel* addAmount(Node* background, const std::string& icon, const std::string& amount, float x);
    void addMenuItem();
    void addTabItem();
    void createScrollView();
    void close() { exitAction(this); }
    void showTab(Node* tab);
    void selectItem(Node* cell);
    void markCell(const Node* cell);
    void showButtons();
    void useItem();
    void feed();
    void sellItem();

    // StoreList.cpp
    void showGoods(STORE_ENUM_ tab);
    void setCurEquipmentItem(STORE_ENUM_ tab);
    static void setExchangeItem(std::map<std::string, FieldMap>& items);
    /// All that the player has, vouchers too.
    static std::map<std::string, FieldMap> getItems();
    void createRow();
    void addCell(const std::string& key, const FieldMap& item, Point point);

    // StorePanel.cpp: the item on the left.
    void equipInfoShow(const std::string& equipmentId);
    void addEquipmentInfo(Node* panel, const FieldMap& item);
    void addStockInfo(Node* panel, const FieldMap& item, const std::string& count, const char* source);

    /// How many of a voucher, 701 to 706, the player has.
    static std::string getVoucherCount(int equipmentId);

    bool selectMode;
    std::string openItemId;
    Ref<Dictionary> storeTexts;

    STORE_ENUM_ currentTab = AllItems;
    /// What `getItems` told when the list was made.
    std::map<std::string, FieldMap> knownItems;
    std::map<std::string, FieldMap> itemList;
    std::map<std::string, FieldMap>::const_iterator rowCursor;
    float rowY = 0;

    /// The item that was tapped last, and its row.
    std::string selectedKey;
    FieldMap selected;
    /// Until he turns to another tab.
    bool isMarked = false;

    BarScrollView* scrollView = nullptr;
    Node* contentLayer = nullptr;
    CustomMenu* rowMenu = nullptr;
    CustomMenu* tabMenu = nullptr;
    CustomMenuItem* sellButton = nullptr;
    CustomMenuItem* useButton = nullptr;
    StrokeLabel* useCaption = nullptr;
    StrokeLabel* goldLabel = nullptr;
    StrokeLabel* moneyLabel = nullptr;
    Node* infoPanel = nullptr;
    Ref<Node> shine;
};
