#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/screens/CallBack.h"

/// Shows goods before they are bought. "Buy" calls `callMeBack(0)` on the opener, once.
class ShopConfirmBox : public BasicPopLayer {
public:
    /// The currency as the server numbers it: 1 money, 2 gold.
    ShopConfirmBox(std::string name, std::string count, std::string price, std::string description, std::string picture,
                   int currencyKind);

    Weak<Listener<int>> target;

    void onEnter() override;

    static const char* getCurrencyPicture(int currencyKind);

private:
    void addGoods(Node* background);
    void buy();
    void close() { exitAction(this); }

    std::string goodsName;
    std::string goodsCount;
    std::string goodsPrice;
    std::string goodsDescription;
    std::string goodsPicture;
    int currencyKind;
};
