#pragma once

#include <map>
#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"
#include "frame/widgets/BarScrollView.h"

class CustomMenu;
class CustomMenuItem;
class MainLayer;

/// Sells goods for gold and money, six on a page. The server decides what there is, what it costs and who may buy it.
///
/// Normal and limited goods are two lists, each asked for when it is first shown. The tabs that lead to them are
/// hidden: there is nothing on the limited list yet.
class Shop : public BasicPopLayer, public Listener<int> {
public:
    /// Tags of its buttons.
    enum SHOP_ENUM_ {
        CloseButton = -10,
        NormalTab = -11,
        LimitTab = -12,
        LeftArrow = -13,
        RightArrow = -14,
        GoodsCell = -17,
    };

    /// From the town, or from nowhere.
    explicit Shop(MainLayer*);

    void onEnter() override;
    void menuCallback(Node* button);
    /// The player has agreed to buy what is selected.
    void callMeBack(int choice) override;

private:
    /// A list of goods. Its pages lie side by side in one layer.
    struct List {
        int kind = 0;
        bool loaded = false;
        FieldMapList goods;
        size_t built = 0;
        int pageCount = 0;
        int page = 1;
        Ref<Layer> layer;
        CustomMenu* menu = nullptr;
    };

    void addFrame();
    void addMenuItem();
    void showList(List& list);
    void getData();
    void getShopOk();
    void createCells();
    void endList();
    void changePage(int page);
    void showArrow();

    void addCell(const FieldMap& goods, Point point);
    void addCellTexts(const FieldMap& goods, Point point, bool soldOut);
    FieldMap getLook(const FieldMap& goods) const;

    void selectGoods(CustomMenuItem* cell);
    void buyGoodsOk();
    /// Also after a purchase whose answer came too late for its callback.
    void showSoldOut();
    void welcomeElf();

    List normal;
    List limited;
    List* shown = nullptr;
    CustomMenu* mainMenu = nullptr;
    BarScrollView* scrollView = nullptr;
    Ref<Node> highlight;
    std::map<std::string, FieldMap> shopInfo;
    /// Of the cell that was tapped last.
    FieldMap* selectedGoods = nullptr;
};
