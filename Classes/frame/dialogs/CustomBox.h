#pragma once

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/Currency.h"

class StrokeLabel;

/// Asks how many: each costs the same, within a budget and up to a maximum. Opened over the pop-up that asks, three
/// touch priorities before it.
class CustomBox : public BasicPopLayer {
public:
    enum Button { Close, Confirm, Plus, Minus, Max };

    CustomBox(int maxCount, int unitPrice, int budget, int initialCount, Currency currency, int touchPriority);

    /// Hears the count when the player confirms it; 0 is possible.
    void setCallBack(Object* target, Method<int> selector) { answer = Callback<int>(target, selector); }
    int custboxcallback() const { return m_count; }
    /// A button is known by its tag.
    void menucallback(Node* button);

    void onEnter() override;
    void onEntered() override;

private:
    void createinterface();
    void addCost();
    void showShortfall() const;
    void setCount(int count);
    int getRemaining() const { return m_budget - m_count * m_unitPrice; }

    Callback<int> answer;
    Currency m_currency;
    int m_count;
    int m_maxCount;
    int m_unitPrice;
    int m_budget;
    StrokeLabel* m_countLabel = nullptr;
    StrokeLabel* m_costLabel = nullptr;
};
