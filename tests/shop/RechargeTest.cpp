/*
 * Drives the RechargeValue popup through payments, with ChannelDialog asking for the channel and
 * the test server answering. Request 21/1700 brings the packages and 23/1901 asks about an order;
 * the constructor scripts both, and restoring them brings back the server's own answers. A payment
 * goes from a tap on a package through the channel's answer to repeated questions about the order,
 * until it is paid or the popup gives up; late orders are then asked for in the background.
 * Counting these questions is how many tests see what the client does.
 */
#include "data/SqliteHelper.h"
#include "events/EventLayer.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/widgets/StrokeLabel.h"
#include "home/ConsumeService.h"
#include "home/MoneyService.h"
#include "home/RoutineService.h"
#include "login/BaseSdk.h"
#include "platform/ChannelDialog.h"
#include "shop/RechargeValue.h"
#include "shop/ShopService.h"
#include "support/Newcomer.h"
#include "support/ScreenTest.h"

/// A player who buys money for money.
class RechargeTest : public ScreenTest {
protected:
    // The values are sent as the order's status just as they are, so Unpaid has to stay 0 and Paid
    // 1.
    enum Order { Unpaid, Paid };

    RechargeTest() {
        baseInfo.gameUserInfo["game_money"] = "100";
        baseInfo.vipLevel = baseInfo.buyMoney = 0;  // she has never paid
        answerOrders(Unpaid);
        offer({{6, 120, 1}, {30, 300, 1}});
    }

    struct Package {
        int price, money, type;
    };
    void offer(std::vector<Package> packages) {
        // The packages are captured by value, since this runs when the request comes, after offer
        // has returned.
        game.server.answer(21, 1700, [packages](World&, const Request&, Response& reply) {
            for (const auto& [price, money, type] : packages) {
                protocol::Recharge& package = *reply.add_usedrecharge();
                package.set_rmb(price);
                package.set_gamemoney(money);
                package.set_type(type);
            }
        });
    }
    void answerOrders(Order state, int buyMoney = 6) {
        game.server.answer(23, 1901, [=](World&, const Request&, Response& reply) {
            reply.mutable_order()->set_status(state);
            // The reply carries the whole balance and not the gain: it stays 100 while unpaid and
            // becomes 220 once paid.
            reply.mutable_order()->set_ordermoney(state == Paid ? 220 : 100);
            reply.set_buymoney(buyMoney);
        });
    }
    RechargeValue* open() {
        auto* popup = new RechargeValue;
        screen->addChild(popup, 500);
        game.wait(1);
        return popup;
    }
    void pay(bool yes) {
        game.tapPicture("shop/rechargeframe.png");
        game.waitUntil("the channel asks", [] { return ChannelDialog::getOpen() != nullptr; });
        ChannelDialog::getOpen()->answer(yes);
        game.waitUntil("the game goes on", [] { return !Director::get().isPaused(); });
    }
    /// Whether the buttons can be used.
    bool canClose() {
        // When this succeeds the popup is gone, so a test that goes on has to open another and
        // must not use the old pointer.
        game.tapPicture("common/return.png");
        game.wait(1);
        return RechargeValue::m_this == nullptr;
    }
    int countOrders() { return game.countRequests(23, 1901); }
    int countOrders(const std::string& id) {
        return int(std::ranges::count(game.server.getRequests(23, 1901), id,
                                      [](const Request& request) { return request.order().orderid(); }));
    }

    const std::string arrived = "Thank you! Your gems have arrived.";
    const std::string onItsWay = "Your payment is still on its way. The gems will come as soon as it has arrived.";
};

TEST_F(RechargeTest, FollowsAPaymentUntilTheMoneyIsThere) {
    open();
    pay(true);
    game.wait(2.5f);
    EXPECT_TRUE(stage::findPicture("common/loading.png"));
    game.tap({1088, 592});
    game.wait(1);
    EXPECT_TRUE(RechargeValue::m_this) << "leaves before the order is settled";

    answerOrders(Paid, 12);
    game.waitForText(arrived);
    EXPECT_TRUE(game.showsText("220"));
    // The progress follows the bought money in the reply: 12 has passed the first step at 10,
    // which makes level 1, and the next step is 100.
    EXPECT_TRUE(game.showsText("12/100"));
    EXPECT_EQ(baseInfo.vipLevel, 1);
    const int asked = countOrders();
    game.wait(3);
    EXPECT_EQ(countOrders(), asked);

    const FieldMap order = SqliteHelper::selectRow("SELECT * FROM gs_order");
    EXPECT_EQ(order.text("order_id"), game.lastRequest(23, 1901).order().orderid());
    EXPECT_EQ(order.text("user_name"), "Velma");
    // This is the price of the package that was tapped, not the 12 that the reply gave as bought
    // money.
    EXPECT_EQ(order.text("amount"), "30");
    EXPECT_EQ(order.text("state"), "4");
    game.tapPicture("common/close.png");
    game.wait(1);
    EXPECT_TRUE(canClose());
}

TEST_F(RechargeTest, APaymentBringsWhatItsPackagePromises) {
    game.server.restore(21, 1700);
    game.server.restore(23, 1901);
    // With the server's own answers back, its balance counts and has to begin with the same 100 as
    // the client's.
    game.server.visit([](World& world) {
        world.player.set_gamemoney(100);
        world.boughtMoney = 0;
    });
    open();
    // The bonus is what exceeds 10 gems for each CNY: 3280 and 520 more make 3800, and with the
    // 100 she had that is 3900.
    ASSERT_TRUE(game.showsText("+520"));
    game.tapText("328 CNY");
    game.answerChannel(true);
    game.waitForText(arrived);
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "3900");
    EXPECT_TRUE(game.showsText("328/500"));
}

TEST_F(RechargeTest, OnlyTheFirstPaymentBringsAStrongAlly) {
    game.server.restore(21, 1700);
    game.server.restore(23, 1901);
    game.server.visit([](World& world) {
        world.player.set_firstpay(0);
        world.boughtMoney = 0;
        world.rewards.clear();
    });
    const auto signInAgain = [this] {
        game.goTo(NextScene::Login);
        Newcomer(game).signInAgain();
        changeScreen(NextScene::Guild);
    };
    const auto isOffered = [this] {
        auto* events = new EventLayer(true);
        screen->addChild(events);
        game.wait(1);
        const bool offered = game.showsText("Recharge");
        events->exitAction(events);
        game.wait(1);
        return offered;
    };
    signInAgain();
    for (bool pays : {false, true, true}) {
        // She declines once and then pays twice. A declined payment asks no question, so the offer
        // stands in the first two rounds and is gone in the third.
        EXPECT_EQ(isOffered(), countOrders() == 0);
        open();
        game.tapText("6 CNY");
        game.answerChannel(pays);
        if (pays) {
            game.waitForText(arrived);
            game.closeMessage();
        }
        EXPECT_TRUE(canClose());
    }
    signInAgain();
    EXPECT_FALSE(isOffered());
    const size_t cards = baseInfo.userCards.size();
    game.goTo(NextScene::Main);
    game.tapPicture("mainscene/001.png");
    game.waitForText("A strong ally for your first recharge");
    // The older rewards were cleared at the start, so a single button after two payments shows
    // that the ally is given once.
    EXPECT_EQ(stage::countPictures("event/receive.png"), 1);
    game.wait(1);
    game.tapPicture("event/receive.png");
    game.waitUntil("the ally", [=] { return baseInfo.userCards.size() > cards; });
}

TEST_F(RechargeTest, WhoLeavesTheGameAtOnceFindsHisGemsWhenHeComesBack) {
    game.server.restore(21, 1700);
    game.server.restore(23, 1901);
    open();
    game.tapText("6 CNY");
    game.answerChannel(true);
    game.waitUntil("the first question", [this] { return countOrders() == 1; });
    game.goTo(NextScene::Login);
    Newcomer(game).signInAgain();
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "680");
    // An order that was still being followed would have time here to add the gems a second time.
    game.wait(20);
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "680");
}

TEST_F(RechargeTest, FollowsTwoPaymentsOneAfterTheOther) {
    open();
    // These replies name no order, so they settle nothing and must leave the balance alone.
    game.server.answer(23, 1901, [](World&, const Request&, Response&) {});
    for (const char* order : {"A", "B"}) {
        RechargeValue::m_this->m_orderId = order;
        RechargeValue::m_this->payOk();
        game.wait(2);
    }
    // B was paid for while A was still open, so it waits its turn; the questions move on to B once
    // A is settled.
    EXPECT_EQ(game.lastRequest(23, 1901).order().orderid(), "A");
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "100") << "no reply has named it";

    answerOrders(Paid);
    game.waitForText(arrived);
    EXPECT_EQ(game.lastRequest(23, 1901).order().orderid(), "B");
    game.tapPicture("common/close.png");
    game.wait(1);
    EXPECT_TRUE(canClose());
}

TEST_F(RechargeTest, GivesUpAfterNineAnswersOrTenFailures) {
    RechargeValue* popup = open();
    pay(true);
    game.waitForText(onItsWay);
    // Unpaid answers and failed requests have different limits, 9 and 10. The popup's m_orderId
    // names the newest order, so the questions of the first payment do not count in the second
    // half.
    EXPECT_EQ(countOrders(popup->m_orderId), 9);
    EXPECT_TRUE(popup->m_enabled);
    game.tapPicture("common/close.png");
    game.wait(1);

    game.server.refuse(23, 1901, 9999);
    pay(true);
    game.waitForText(onItsWay, 40);
    EXPECT_EQ(countOrders(popup->m_orderId), 10);
    EXPECT_FALSE(stage::findPicture("common/loading.png"));
    game.tapPicture("common/close.png");
    game.wait(1);
    EXPECT_TRUE(canClose());
}

TEST_F(RechargeTest, GemsThatAreLateComeWhereverThePlayerIs) {
    const auto credit = [this](const std::set<std::string>& orders) {
        // An order is paid when it is in the set, and each one adds 120 to the 100: B alone makes
        // 220, both make 340.
        game.server.answer(23, 1901, [orders](World&, const Request& request, Response& reply) {
            reply.mutable_order()->set_status(orders.contains(request.order().orderid()));
            reply.mutable_order()->set_ordermoney(100 + 120 * int(orders.size()));
        });
    };
    credit({});
    open();
    for (const char* order : {"A", "B"}) {
        RechargeValue::m_this->m_orderId = order;
        RechargeValue::m_this->payOk();
    }
    game.waitForText(onItsWay, 40);
    game.closeMessage();
    EXPECT_TRUE(canClose());

    game.goTo(NextScene::Main);
    game.returnAfter(700);
    // A is still open, so a late order must not have to wait for the one before it.
    credit({"B"});
    game.waitForText("220", 30);
    game.goTo(NextScene::Arena);
    credit({"A", "B"});
    game.waitForText("340", 30);
    game.wait(30);
    EXPECT_TRUE(stage::findAll<CustomMessageBox>().empty()) << "nobody has asked";
    const int asked = countOrders();
    // The popup asked nine times for each of the two orders, which makes 18; fewer than 20 more
    // may follow in the background.
    EXPECT_LT(asked, 18 + 20) << "now and then is enough";
    game.wait(30);
    EXPECT_EQ(countOrders(), asked);
}

TEST_F(RechargeTest, WhatSheSpendsWhileALateOrderIsAskedForStaysSpent) {
    open();
    pay(true);
    game.waitForText(onItsWay, 40);
    game.closeMessage();
    EXPECT_TRUE(canClose());

    const auto tellMoney = [this](Order state) {
        // The balance is the server's at the moment it answers, so it can be outdated by the time
        // the client reads it.
        game.server.answer(23, 1901, [state](World& world, const Request&, Response& reply) {
            reply.mutable_order()->set_status(state);
            reply.mutable_order()->set_ordermoney(world.player.gamemoney());
        });
    };
    const auto getMoney = [] { return baseInfo.gameUserInfo.text("game_money"); };
    game.server.visit([](World& world) { world.player.set_gamemoney(400); });
    tellMoney(Unpaid);
    game.waitUntil("the new balance", [&] { return getMoney() == "400"; });

    // A purchase stays unanswered for 15 seconds while the late order may be asked for. Whatever
    // balance those questions bring, 400 less the 100 for this purchase has to remain.
    game.server.hold(9, 925);
    MoneyService::getInstance()->moneyToMove("1001");
    game.wait(15);
    game.server.release(9, 925);
    game.wait(1);
    EXPECT_EQ(getMoney(), "300");

    tellMoney(Paid);
    const int asked = countOrders();
    // Now the question is the one that waits: she spends 20 while its answer is held, and that
    // answer must not undo it.
    game.server.hold(23, 1901, 1);
    game.waitUntil("a question", [&] { return countOrders() > asked; });
    ConsumeService::getInstance()->consumeMoney(int(Consumption::Move));
    game.wait(1);
    ASSERT_EQ(getMoney(), "280");
    game.server.release(23, 1901);
    game.wait(1);
    EXPECT_EQ(getMoney(), "280");
    game.wait(30);
    // The held question is one and a single repetition the other. Its answer crossed a purchase,
    // so the order is asked for again before it is settled.
    EXPECT_EQ(countOrders(), asked + 2) << "once more, to be certain";
    EXPECT_EQ(baseInfo.gameUserInfo.text("first_pay"), "1");
}

TEST_F(RechargeTest, AnOrderThatNobodyAnswersHoldsNothingUpAndEndsWithThePlayer) {
    game.server.refuse(23, 1901, 9999);
    open();
    pay(true);
    game.waitForText(onItsWay, 40);
    game.closeMessage();
    EXPECT_TRUE(canClose());

    game.server.lose(23, 1901, 100);
    const int asked = countOrders();
    const int learnt = game.countRequests(9, 928);
    game.wait(60);
    EXPECT_GT(countOrders(), asked + 2);
    EXPECT_EQ(game.countRequests(9, 928), learnt) << "a question changes nothing";

    game.goTo(NextScene::Login);
    Newcomer(game).signInAgain();
    // Signing in drops the late order, so the count has to stand still from here on, although the
    // replies are still being lost.
    const int askedBefore = countOrders();
    game.wait(60);
    EXPECT_EQ(countOrders(), askedBefore) << "a sign-in tells her gems";
}

TEST_F(RechargeTest, APaymentIsFollowedAsSoonAsTheServiceIsFree) {
    open();
    game.server.hold(9, 934);
    ShopService::getInstance()->getLuckdraw();
    pay(true);
    game.wait(3);
    // The held 9/934 keeps ShopService busy, and the order is asked for through the same service,
    // so the payment has to wait without being forgotten.
    EXPECT_EQ(countOrders(), 0);
    answerOrders(Paid);
    game.server.release(9, 934);
    game.waitForText(arrived);
}

TEST_F(RechargeTest, ThePackagesComeAsSoonAsTheServiceIsFree) {
    // The service has to be busy before the popup opens, so that the popup cannot fetch its
    // packages at once and has to catch up later.
    game.server.hold(9, 934);
    ShopService::getInstance()->getLuckdraw();
    open();
    EXPECT_FALSE(stage::findPicture("shop/rechargeframe.png"));
    game.server.release(9, 934);
    game.waitForPicture("shop/rechargeframe.png");
}

TEST_F(RechargeTest, PaysOnceForTwoTaps) {
    open();
    const Point package = stage::centerOf(stage::findPicture("shop/rechargeframe.png"));
    game.tap(package);
    ChannelDialog* question = ChannelDialog::getOpen();
    ASSERT_TRUE(question);
    // The dialog stays open but no longer takes touches, so the second tap reaches the package
    // below it.
    question->setVisible(false);
    question->unregisterTouch();
    game.tap(package);
    EXPECT_EQ(ChannelDialog::getOpen(), question);
    question->answer(false);
    game.waitUntil("the game goes on", [] { return !Director::get().isPaused(); });
    EXPECT_EQ(countOrders(), 0);
    EXPECT_TRUE(canClose());
}

TEST_F(RechargeTest, HearsOfAPaymentOnlyOnce) {
    RechargeValue* popup = open();
    answerOrders(Paid);
    for (int i = 0; i < 2; ++i) {
        BaseSdk::paySDKOk(0, "order-1", 6, 1, "card");
        game.wait(1.5f);
    }
    EXPECT_EQ(countOrders(), 1);
    EXPECT_EQ(SqliteHelper::select("SELECT * FROM gs_order").size(), 1u);
    EXPECT_TRUE(popup->m_enabled);

    game.closeMessage();
    EXPECT_TRUE(canClose());
    // No popup is open now, and a payment that is already known must neither open one nor add a
    // row.
    BaseSdk::paySDKOk(0, "order-1", 6, 1, "card");
    game.wait(1.5f);
    EXPECT_FALSE(RechargeValue::m_this) << "thanks her once more";
    EXPECT_EQ(SqliteHelper::select("SELECT * FROM gs_order").size(), 1u);
}

/// The phone brings the game back, but the channel says nothing.
TEST_F(RechargeTest, LocksNobodyInWhenTheChannelForgetsToAnswer) {
    RechargeValue* popup = open();
    game.tapPicture("shop/rechargeframe.png");
    // The dialog stays unanswered, so the return to the foreground has to free the buttons. They
    // are still locked after 2 seconds and free after 6.
    ChannelDialog::getOpen()->unregisterTouch();
    game.application.onForeground();
    game.wait(2);
    EXPECT_FALSE(popup->m_enabled);
    game.wait(4);
    EXPECT_TRUE(popup->m_enabled);
    EXPECT_TRUE(canClose());

    // It has taken the money all the same.
    answerOrders(Paid);
    ChannelDialog::getOpen()->answer(true);
    game.waitForText(arrived);
    EXPECT_EQ(SqliteHelper::selectRow("SELECT * FROM gs_order").text("user_name"), "Velma");
}

TEST_F(RechargeTest, AClosingPopUpLeavesTheNextOneInPlace) {
    RechargeValue* first = open();
    // The first popup is still on its way out when the second takes over m_this, and its end must
    // not clear a pointer that is no longer its own.
    first->exitAction(first);
    auto* second = new RechargeValue;
    screen->addChild(second, 500);
    game.wait(1);
    EXPECT_EQ(RechargeValue::m_this, second);
}

TEST_F(RechargeTest, LaysOutWhatIsForSale) {
    offer({{0, 50, 1}, {6, 60, 2}, {6, 66, 1}, {3000000, 100000000, 1}, {6, 120, 1}, {1, 10, 1}, {2, 20, 1}});
    open();
    std::vector<Point> places;
    // Returning false keeps the search going, so it collects the place of each frame instead of
    // stopping at the first.
    stage::find([&](Node* node) {
        auto* sprite = dynamic_cast<Sprite*>(node);
        if (sprite && sprite->getPath() == "shop/rechargeframe.png") places.push_back(stage::centerOf(sprite));
        return false;
    });
    ASSERT_EQ(places.size(), 6u);
    const auto stands = [&](float x, float y) {
        return std::ranges::any_of(places, [=](Point p) { return std::abs(p.x - x) < 1 && std::abs(p.y - y) < 1; });
    };
    // The place after the one that is not for sale closes up.
    EXPECT_TRUE(stands(508, 355) && stands(653, 355) && stands(798, 355) && stands(943, 355));
    // Frames stand 145 apart, four to a row; the fifth begins the next row at 508 again, 192
    // lower.
    EXPECT_TRUE(stands(508, 163) && stands(653, 163));
    // Only what exceeds 10 gems for each CNY counts as a bonus: for 6 CNY, 66 gems give +6 and 120
    // give +60, while 10 gems for 1 CNY give none.
    EXPECT_TRUE(game.showsText("No bonus"));
    EXPECT_TRUE(game.showsText("+6"));
    EXPECT_TRUE(game.showsText("+60"));
    EXPECT_TRUE(game.showsText("+70000000"));
}

TEST_F(RechargeTest, KnowsTheVipLevels) {
    // Opening the popup works out the level from the bought money. It can rise but is not lowered:
    // with 10 bought, level 5 stays 5, while the progress goes by the money alone and shows
    // 10/100. From 150000 on, the level and the goal stay at the last step.
    const struct {
        int bought, vipBefore, vipLevel;
        const char* progress;
    } cases[] = {
        {9, 0, 0, "9/10"},
        {10, 0, 1, "10/100"},
        {79999, 0, 13, "79999/80000"},
        {10, 5, 5, "10/100"},
        {149999, 0, 14, "149999/150000"},
        {150000, 0, 15, "150000/150000"},
        {2000000000, 0, 15, "2000000000/150000"},
    };
    for (const auto& [bought, vipBefore, vipLevel, progress] : cases) {
        baseInfo.buyMoney = bought;
        baseInfo.vipLevel = vipBefore;
        RechargeValue* popup = open();
        EXPECT_EQ(baseInfo.vipLevel, vipLevel) << bought;
        EXPECT_TRUE(game.showsText(progress)) << game.getTexts();
        // The next case could otherwise find its text in this popup.
        popup->exitAction(popup);
        game.wait(1);
    }
}

TEST_F(RechargeTest, ShowsWhatEachVipLevelBrings) {
    baseInfo.vipLevel = 14;
    open();
    game.tapPicture("shop/vipbtn.png");
    // The pages begin with the level after hers. 15 is the last, so the right arrow changes
    // nothing and the left one leads back to 14.
    game.waitForText("VIP 15 privileges");
    game.tapPicture("shop/rightarrow.png");
    EXPECT_TRUE(game.showsText("VIP 15 privileges"));
    game.tapPicture("shop/leftarrow.png");
    EXPECT_TRUE(game.showsText("VIP 14 privileges"));
    game.tapPicture("common/close.png");
    game.wait(1);
    EXPECT_FALSE(game.showsText("VIP 14 privileges"));
}

TEST_F(RechargeTest, RenewsASessionThatRanOutBeforeItFollowsThePayment) {
    open();
    // Just the client's copy of the session is spoilt. The scripted reply refuses it with 20 and
    // pays for another one, so the thanks can come only after a renewal.
    baseInfo.gameUserInfo["sid"] = "old";
    game.server.answer(23, 1901, [](World&, const Request& request, Response& reply) {
        if (request.sid() == "old") return refuse(reply, 20);
        reply.mutable_order()->set_status(Paid);
        reply.mutable_order()->set_ordermoney(860);
    });
    pay(true);
    game.waitForText(arrived);
    EXPECT_EQ(game.countRequests(9, 928), 2);
    EXPECT_TRUE(game.showsText("860"));
}

TEST_F(RechargeTest, OpensOverNoTitle) {
    open();
    // The refusal sends her back to the login scene, and a payment reported there must not open
    // the popup.
    game.server.refuse(9, 922, 3);
    ASSERT_TRUE(RoutineService::getInstance()->getMove());
    game.waitForScene(int(NextScene::Login));
    BaseSdk::paySDKOk(0, "order-1", 6, 1, "card");
    game.wait(1);
    EXPECT_FALSE(RechargeValue::m_this);
}
