#pragma once

#include <cstdint>
#include <deque>
#include <set>
#include <string>

#include "frame/screens/BasicPopLayer.h"
#include "shop/OrderRecord.h"

class CustomMenu;
class NumberSprite;
class ProgressBar;
class StrokeLabel;

/// Sells premium money for real money.
///
/// The channel takes the payment while the game rests. Once it has been made, the server is asked every second whether
/// the order has arrived, with everything else locked. That ends after nine answers, or ten failures in a row, and the
/// player is told that the money will come later: a `LateOrder` waits for it. An order that the channel reports
/// meanwhile waits for its turn.
class RechargeValue : public BasicPopLayer {
public:
    RechargeValue();
    ~RechargeValue() override;

    /// Over the current scene.
    static RechargeValue* open();

    /// The one that is open, or null.
    inline static RechargeValue* m_this = nullptr;
    /// By id: what the channel has reported since the game was started.
    inline static std::set<std::string> paidOrders;

    /// The channel has taken the payment of `m_order`.
    void payOk();

    OrderItem m_order;
    std::string m_orderId;  ///< under which the server knows the payment
    bool m_enabled = true;  ///< the buttons take taps

    void onEnter() override;

private:
    void addMoneyAndVip();
    void addProgress();
    void showVipLevel();
    /// Also for an order whose answer came too late for its callback.
    void changeMoney();
    /// How much the player has to buy in all for the next VIP level; reaching one shows at once.
    int getNextMoney();

    void reChargeCallback();
    void addPackage(const FieldMap& package, int slot);
    void addBonus(Node* item, int64_t plain, int64_t given);
    void close();
    void showVip();

    void pay(Node* package);
    void payForgotten() { m_enabled = true; }
    void followOrder();
    void getDataByOrder();
    void getDataByOrderOk();
    void tryAgain();
    void waitGetData();
    void waitGetDataOk(int message);

    /// Answers to the question about the first open order so far.
    int m_pollCount = 0;
    int failedTries = 0;
    std::deque<std::string> openOrders;
    bool somethingIsLate = false;
    Node* m_waitLayer = nullptr;

    Node* background = nullptr;
    CustomMenu* menu = nullptr;
    StrokeLabel* moneyLabel = nullptr;
    Point vipPlace;
    NumberSprite* vipNumber = nullptr;
    ProgressBar* progressBar = nullptr;
    StrokeLabel* progressLabel = nullptr;
};
