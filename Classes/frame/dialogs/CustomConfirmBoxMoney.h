#pragma once

#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "frame/session/Currency.h"

/// Asks before the player pays. Who lacks the gold is told so at once, and no box opens; who lacks the money may
/// recharge instead of confirming. Mostly opened at priority -173.
///
///     auto* box = new CustomConfirmBoxMoney(title, text, 20, Currency::Money, -173);
///     box->setPosition(568, 320);
///     FactorManage::getScene()->addChild(box, 1);
///     box->setConsumeCallback(this, &ArenaLayer::consumeCallMeBack);
class CustomConfirmBoxMoney : public BasicPopLayer {
public:
    /// The price follows the text.
    CustomConfirmBoxMoney(std::string title, std::string text, int price, Currency currency, int touchPriority);

    /// Called with the box when the player confirms.
    void setConsumeCallback(Object* target, Method<Node*> selector) { consume = Callback<Node*>(target, selector); }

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
