#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/Currency.h"

/// Asks before the player pays. Who lacks the gold is told so at once, and no box opens; who lacks the money may
/// recharge instead of confirming. Most screens open it by way of PriceQuestion.h.
class CustomConfirmBoxMoney : public BasicPopLayer {
public:
    /// The price follows the text.
    CustomConfirmBoxMoney(std::string title, std::string text, int price, Currency currency, int touchPriority);

    /// Called with the box when the player confirms.
    void setConsumeCallback(Object* target, Method<Node*> selector) { consume = Callback<Node*>(target, selector); }
    void setConsumeCallback(Callback<Node*> callback) { consume = callback; }

    void onEnter() override;
    void okMenuItemCallback(Node* button);
    /// Opens the recharge pop-up over this one.
    void addMenuItemCallback();

private:
    bool canPay() const;
    void addContent();

    std::string m_title;
    std::string m_text;
    int m_price;
    Currency m_currency;
    Callback<Node*> consume;
};
