/*
 * Plays the shop from the player's side: goods are put into the server's world, a Shop is laid
 * over the screen, and taps on names and pictures lead to a purchase, which is command 1610 of
 * group 20. The checks then compare what is on show, how many requests went out and what baseInfo
 * holds. A test sets up the goods and the server's behaviour before the step that sends the
 * request, because an answer may come during the waits. Several tests hold or lose the answer to
 * see that the stock still ends up right. The last tests call ShopService directly and read its
 * static results.
 */
#include "data/UserCardInfo.h"
#include "frame/session/PlayerCards.h"
#include "shop/Shop.h"
#include "shop/ShopConfirmBox.h"
#include "shop/ShopService.h"
#include "support/LostAnswer.h"
#include "support/ScreenTest.h"
#include "training/ElvesSprite.h"

/// A player who looks at what is for sale.
class ShopTest : public ScreenTest {
protected:
    // With 900 in money one purchase at 80 is affordable, and level 1 lies below the level 4 that
    // some goods here ask for.
    ShopTest() {
        baseInfo.gameUserInfo["game_money"] = "900";
        baseInfo.vipLevel = 1;
    }

    // The argument left is the number that may still be bought: 0 is sold out and -1 means no
    // limit. The id is made from the name, so "Voucher" becomes "c-Voucher", which is what the
    // request is compared with.
    static protocol::Mall makeGoods(const std::string& name, int left = 1, int vip = 0) {
        protocol::Mall goods;
        goods.set_countid("c-" + name);
        goods.set_propname(name);
        goods.set_cardtype(1);
        goods.set_price(80);
        goods.set_count(1);
        goods.set_buynum(left);
        goods.set_buytype(1);
        goods.set_viplevel(vip);
        return goods;
    }
    void offer(const std::vector<protocol::Mall>& goods) {
        game.server.visit([&](World& world) { world.goods = goods; });
    }
    // The wait gives the list time to arrive; without it select() would look for names that are
    // not there yet.
    Shop* open() {
        auto* shop = new Shop(nullptr);
        screen->addChild(shop, 100);
        game.wait(1.5f);
        return shop;
    }
    void select(const std::string& name) {
        game.tap(stage::findText(name));
        game.wait(0.8f);
    }
    /// Until the player has given the answer up.
    void buyLastOneUnheard() {
        // The answer has to be held before the tap, or it could arrive at once. Whoever calls this
        // must release 1610 later; until then the server has the purchase and the phone does not
        // know of it.
        offer({makeGoods("Last one")});
        open();
        select("Last one");
        game.server.hold(20, 1610);
        game.tapPicture("shop/buy.png");
        game.closeMessage();
    }
    /// For the town, which has none yet.
    void chooseElf() {
        // The elf is taken from both the server and baseInfo, so that neither can give the town
        // one again. After the change of scene, screen has to be looked up anew, since open() adds
        // the shop to it and the old node belonged to the scene before. The one sprite that is not
        // white is the town's empty place.
        protocol::Mall elf = makeGoods("Elf");
        elf.set_cardtype(9);
        offer({elf});
        game.server.visit([](World& world) { world.elf.Clear(); });
        baseInfo.userElves.clear();
        for (int step = 1; step < 40; ++step) baseInfo.guideSteps[step] = 2;  // the tutorial has an elf of its own
        FactorManage::switchScene(NextScene::Main);
        game.waitForScene(int(NextScene::Main));
        screen = FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag);
        EXPECT_EQ(countElves(false), 1);
        open();
        select("Elf");
    }
    // White sprites count as bright and those of every other colour as not bright, so the two
    // calls together cover all elves on show.
    static int countElves(bool bright) {
        return int(std::ranges::count(stage::findAll<ElvesSprite>(), bright,
                                      [](ElvesSprite* elf) { return elf->getColor() == Color::White; }));
    }
    static Point placeOf(const std::string& name) { return stage::centerOf(stage::findText(name)); }
    // The picture must be on show, as the result of the search is used without a check. Only this
    // exact grey counts.
    static bool isGrey(const std::string& picture) {
        return stage::findPicture(picture)->getColor() == Color(96, 96, 96);
    }
};

TEST_F(ShopTest, BuysWhatThePlayerAgreesTo) {
    offer({makeGoods("Voucher", 2)});
    // The money in the reply is a total, 900 - 80 = 820, and stays 820 after the second purchase.
    // The number of the item is what was bought, 3, and is added to what the player has.
    game.server.answer(20, 1610, [](World&, const Request&, Response& reply) {
        reply.mutable_userdata()->set_money(820);
        reply.add_usedgetucard()->set_cardid("15230");
        reply.mutable_usedgetucard(0)->set_ucardid("u-9");
        reply.mutable_userwarehouse()->set_userequipmentid("e-1");
        reply.mutable_userwarehouse()->set_num(3);
    });
    baseInfo.userEquipments["e-1"] = {{"strEId", "501"}, {"nCount", "4"}, {"nType", "2"}};
    open();
    select("Voucher");
    Node* box = stage::find<ShopConfirmBox>();
    // Closing the box instead of agreeing must leave no request behind.
    game.tap(stage::findPicture("common/close.png", box));
    game.wait(1);
    EXPECT_FALSE(stage::findPicture("shop/buy.png"));
    EXPECT_EQ(game.countRequests(20, 1610), 0);
    screen->removeAllChildren();

    // Each round taps twice but may send one request only, so the count equals i. Clearing the
    // screen keeps the next round from finding the names and pictures of the shop before.
    for (int i = 1; i <= 2; ++i) {
        open();
        select("Voucher");
        game.tapPicture("shop/buy.png");
        game.tapPicture("shop/buy.png");
        game.wait(1);
        EXPECT_EQ(game.countRequests(20, 1610), i);
        screen->removeAllChildren();
    }
    EXPECT_EQ(game.lastRequest(20, 1610).mall().countid(), "c-Voucher");
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "820");
    // It began with 4, and two purchases of 3 each make 10.
    EXPECT_EQ(baseInfo.userEquipments["e-1"]["nCount"], "10");
    EXPECT_EQ(UserCardInfo::getInstance()->findItem("u-9").card_id, 15230);
}

TEST_F(ShopTest, AGiftIsThePlayersBeforeItsCodeIsEnded) {
    // These two get empty answers; the gold and the card come with 940 alone.
    for (int command : {938, 939}) game.server.answer(9, command, [](World&, const Request&, Response&) {});
    game.server.answer(9, 940, [](World&, const Request&, Response& reply) {
        reply.mutable_userdata()->set_gold(777);
        reply.add_usedgetucard()->set_cardid("15230");
        reply.mutable_usedgetucard(0)->set_ucardid("u-9");
    });
    baseInfo.loginServerHost = game.server.getAddress();
    // As 939 stays unanswered until the end, the card can only arrive if the gift does not wait
    // for that answer.
    game.server.hold(9, 939);
    ASSERT_TRUE(ShopService::getInstance()->getNewGift("0123456789", 1));
    game.waitUntil("the card", [] { return findUserCard("u-9") != nullptr; });
    EXPECT_EQ(baseInfo.gameUserInfo["game_gold"], "777");
    game.server.release(9, 939);
}

TEST_F(ShopTest, AnElfFliesToTheTown) {
    chooseElf();
    game.tapPicture("shop/buy.png");
    game.wait(2);
    EXPECT_EQ(baseInfo.userElves.size(), 1u);
    // During the flight there is one bright sprite more than the town keeps; ten seconds after the
    // tap only the town's own is left.
    EXPECT_EQ(countElves(true), 2);
    game.wait(8);
    EXPECT_EQ(countElves(true), 1);
}

TEST_F(ShopTest, AnElfThatIsHeardOfLateIsAtHomeInTheTown) {
    chooseElf();
    game.server.hold(20, 1610);
    game.tapPicture("shop/buy.png");
    game.closeMessage();
    // The player has closed the message, and the town's place is still dim because no answer has
    // come.
    EXPECT_EQ(countElves(false), 1);
    game.server.release(20, 1610);
    game.wait(0.5f);
    // Half a second after the release there is exactly one bright elf, so a late answer lights the
    // place without a second sprite in flight.
    EXPECT_EQ(countElves(true), 1);
}

TEST_F(ShopTest, ShowsButDoesNotSellWhatAHigherLevelMayBuy) {
    // Level 4 against the player's 1: the goods can be chosen and even the buy picture is there,
    // but the tap ends in a message.
    offer({makeGoods("Bells", 1, 4)});
    open();
    select("Bells");
    game.tapPicture("shop/buy.png");
    game.waitForText("Your VIP level is too low for this.");
}

TEST_F(ShopTest, SellsNothingThatIsSoldOut) {
    offer({makeGoods("Last one"), makeGoods("Gone", 0)});
    open();
    select("Gone");
    EXPECT_FALSE(stage::findPicture("shop/buy.png"));

    // Checked before the purchase, so that the grey found afterwards is known to come from it.
    EXPECT_FALSE(isGrey("equipment/6/201.png"));
    select("Last one");
    game.tapPicture("shop/buy.png");
    game.wait(1);
    EXPECT_TRUE(isGrey("equipment/6/201.png"));
    select("Last one");
    EXPECT_FALSE(stage::findPicture("shop/buy.png"));
    EXPECT_EQ(game.countRequests(20, 1610), 1);
}

TEST_F(ShopTest, GoodsWithoutALimitAreNeverSoldOut) {
    offer({makeGoods("Voucher", -1)});
    open();
    for (int bought = 1; bought <= 2; ++bought) {
        select("Voucher");
        game.tapPicture("shop/buy.png");
        game.wait(1);
        EXPECT_EQ(game.countRequests(20, 1610), bought);
        EXPECT_FALSE(isGrey("equipment/6/201.png"));
    }
}

TEST_F(ShopTest, APurchaseWhoseAnswerIsLostLeavesOneLess) {
    offer({makeGoods("Last one")});
    open();
    select("Last one");
    // The server carries the purchase out but its answer never arrives, so the stock can only fall
    // from 1 to 0 by another way than that answer.
    game.server.lose(20, 1610);
    game.tapPicture("shop/buy.png");
    game.closeMessage();
    game.waitUntil("what is left", [] { return isGrey("equipment/6/201.png"); });
    select("Last one");
    EXPECT_FALSE(stage::findPicture("shop/buy.png"));
}

TEST_F(ShopTest, APurchaseThatIsHeardOfLateLeavesOneLess) {
    buyLastOneUnheard();
    EXPECT_FALSE(isGrey("equipment/6/201.png"));
    game.server.release(20, 1610);
    game.wait(0.5f);
    EXPECT_TRUE(isGrey("equipment/6/201.png"));
    select("Last one");
    EXPECT_FALSE(stage::findPicture("shop/buy.png"));
}

// The shop that is opened again gets a list in which the purchase is already counted. The late
// answer must not take one off again: 0 would become -1, which stands for goods without a limit,
// and the sold out goods could be bought again.
TEST_F(ShopTest, APurchaseThatTheListKnowsOfCountsOnce) {
    buyLastOneUnheard();
    screen->removeAllChildren();
    open();
    EXPECT_TRUE(isGrey("equipment/6/201.png"));
    game.server.release(20, 1610);
    game.wait(0.5f);
    select("Last one");
    EXPECT_FALSE(stage::findPicture("shop/buy.png"));
}

TEST_F(ShopTest, ARefusedPurchaseChangesNothing) {
    game.server.refuse(20, 1610, 601);
    offer({makeGoods("Voucher")});
    open();
    select("Voucher");
    game.tapPicture("shop/buy.png");
    game.waitForText("You do not have enough gems.");
    EXPECT_FALSE(isGrey("equipment/6/201.png"));
}

TEST_F(ShopTest, TurnsPagesOfSix) {
    std::vector<protocol::Mall> goods;
    for (int i = 1; i <= 7; ++i) goods.push_back(makeGoods("No " + std::to_string(i)));
    offer(goods);
    open();
    EXPECT_TRUE(isGrey("shop/leftarrow.png"));
    EXPECT_FALSE(isGrey("shop/rightarrow.png"));
    const Point first = placeOf("No 1");
    // The seventh is already laid out, to the right of the page on show.
    EXPECT_GT(placeOf("No 7").x, 1136);
    // The second tap comes on the last page and must not move it any further, so the seventh stays
    // where the first one was.
    for (int i = 0; i < 2; ++i) {
        game.tapPicture("shop/rightarrow.png");
        game.wait(0.5f);
        EXPECT_NEAR(placeOf("No 7").x, first.x, 1);
    }
    EXPECT_TRUE(isGrey("shop/rightarrow.png"));
    EXPECT_FALSE(isGrey("shop/leftarrow.png"));
    game.tapPicture("shop/leftarrow.png");
    game.wait(0.5f);
    EXPECT_NEAR(placeOf("No 1").x, first.x, 1);
}

TEST_F(ShopTest, EndsTheListAtGoodsForMuchHigherVipLevels) {
    // For a player of level 1 the goods of level 4 are still listed and those of level 5 are not.
    // The list stops there, so D is missing too, although it asks for no level.
    offer({makeGoods("A", 1, 0), makeGoods("B", 1, 4), makeGoods("C", 1, 5), makeGoods("D", 1, 0)});
    open();
    EXPECT_TRUE(game.showsText("B"));
    EXPECT_FALSE(game.showsText("C"));
    EXPECT_FALSE(game.showsText("D"));
}

TEST_F(ShopTest, AsksAgainForAListThatDidNotCome) {
    game.server.refuse(20, 1600, 9999);
    Shop* shop = open();
    game.waitForText("Something went wrong. Please try again.");
    game.server.restore(20, 1600);
    offer({makeGoods("Voucher")});
    // The tab is reached through the close button, which has the same parent, and its callback is
    // called directly. That has to send the question for the list again.
    shop->menuCallback(stage::find([](Node* node) { return node->getTag() == Shop::CloseButton; })
                           ->getParent()
                           ->getChildByTag(Shop::NormalTab));
    game.waitForText("Voucher");
}

TEST_F(ShopTest, GoodsWhoseAnswerIsLostAreNotBoughtTwice) {
    // Nine are left, so that a second purchase could not be prevented by goods that have run out.
    offer({makeGoods("Lamp", 9)});
    open();
    for (float seconds : {0.f, 8.f})
        payAgainAfterSilence(
            game, 20, 1610, [this] { select("Lamp"); }, [this] { game.tapPicture("shop/buy.png"); }, seconds);
}

/// What the other screens ask of the same service.
TEST_F(ShopTest, TheLuckyDrawIsFreeOnlyWhenTheServerSaysSo) {
    ShopService* service = ShopService::getInstance();
    // The service works in the background and clears bRun when it is done; its static results may
    // be read only after that.
    auto finish = [&] { game.waitUntil("the reply", [] { return !ShopService::bRun; }); };
    game.server.answer(9, 934, [](World&, const Request&, Response& reply) {
        reply.set_roulettestate(1);
        reply.set_roulettenum(7);
        reply.add_usedgift()->set_gold(100);
        reply.add_usedgift()->set_reel(2);
    });
    EXPECT_TRUE(service->getLuckdraw());
    // The first request still runs, so the second is turned down at once with false.
    EXPECT_FALSE(service->getChest()) << "one request at a time";
    finish();
    EXPECT_EQ(ShopService::freeluck, 1);
    EXPECT_EQ(ShopService::ilucknum, 7);
    ASSERT_EQ(ShopService::viresult.size(), 2u);
    EXPECT_EQ(ShopService::viresult[1]["reel"], 2);

    game.server.refuse(9, 935, 624);
    service->getPrize("Velma", 10);
    finish();
    // A refusal sets freeluck to 3 in place of the 1 from before, while the two gifts of the
    // earlier draw stay in viresult.
    EXPECT_EQ(ShopService::freeluck, 3);
    EXPECT_EQ(ShopService::errorCode, 624);
    EXPECT_EQ(ShopService::viresult.size(), 2u);
}
