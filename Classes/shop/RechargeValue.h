#pragma once

#include <string>

#include "frame/UnbuiltPopup.h"
#include "shop/OrderRecord.h"

/// Sells premium money.
class RechargeValue : public UnbuiltPopup {
public:
    RechargeValue() : UnbuiltPopup("Recharge", -135) {}

    /// The one that is open, or null.
    inline static RechargeValue* m_this = nullptr;

    /// The channel has taken the payment of `m_order`.
    void payOk() {}

    OrderItem m_order;
    std::string m_orderId;  ///< under which the server knows the payment
    bool m_enabled = true;  ///< the buttons take taps
};
