/*
 * Shows the player's belongings in a Store and checks what is listed, what can be sold or used,
 * and how the page follows news from the server. The belongings are text fields in
 * baseInfo.userEquipments, which the fixture fills before each test and the store reads. A sale
 * goes out as command 1404 of group 18, and its answer changes both baseInfo and the page. Where
 * an answer is to come late, it is held before the step that asks for it and released once the
 * page is open. The last test puts the store into a card group, where it chooses equipment instead
 * of selling.
 */
#include "cards/CardGroupLayer.h"
#include "frame/widgets/CustomMenuItem.h"
#include "recruit/DrawType.h"
#include "shop/SelectEquipment.h"
#include "shop/ShopService.h"
#include "shop/Store.h"
#include "support/ScreenTest.h"

/// A player who looks through what she owns.
class StoreTest : public ScreenTest {
protected:
    // The set covers the cases of the list: fruit that is there (501) and fruit that is used up
    // (502), equipment of differing ids, a pair with the same id (12 and 13), and one of which
    // none is left (14). The sale's answer always names 1200 gold, which fits the sale of two at
    // 100 each.
    StoreTest() {
        baseInfo.userEquipments.clear();
        baseInfo.userElves.clear();
        baseInfo.gameUserInfo["game_gold"] = "1000";
        baseInfo.gameUserInfo["recruit_card_king"] = "3";
        baseInfo.gameUserInfo["recruit_card_normal"] = "0";
        own("1000", 501, 2, 5);
        own("11", 601, 1, 1);
        own("12", 1001, 1, 1);
        own("13", 1001, 1, 1);
        own("14", 602, 1, 0);
        own("15", 605, 1, 1);
        own("16", 502, 2, 0);
        game.server.answer(18, 1404,
                           [](World&, const Request&, Response& reply) { reply.mutable_userdata()->set_gold(1200); });
    }

    // All values are kept as text, and an entry under the same key is replaced as a whole.
    static void own(const std::string& key, int id, int type, int count) {
        baseInfo.userEquipments[key] = {
            {"strEId", std::to_string(id)}, {"nType", std::to_string(type)}, {"nCount", std::to_string(count)}};
    }
    // Gives the popup back with its own type, so that a test can call its methods after it has
    // been added.
    template <class PopUp>
    PopUp* open(PopUp* popup) {
        screen->addChild(popup, 100);
        game.wait(0.5f);
        return popup;
    }
    /// Fourteen for kings, as the game learns with the release of the answer.
    void buyVouchersUnheard() {
        game.server.answer(20, 1610,
                           [](World&, const Request&, Response& reply) { reply.mutable_userdata()->set_king(14); });
        // Held before the purchase is asked for, so that the fourteen cannot arrive before the
        // test lets them.
        game.server.hold(20, 1610);
        ShopService::getInstance()->buyGoods("1");
    }
    /// The keys of the cells, in their order.
    static std::vector<std::string> getListed() {
        std::vector<std::string> keys;
        // The function never reports a match, so the search goes on through all nodes and the keys
        // are gathered on the way. Returning true would end it at the first cell.
        stage::find([&](Node* node) {
            auto* cell = dynamic_cast<CustomMenuItem*>(node);
            if (cell && cell->getTag() == Store::ItemCell) keys.push_back(cell->itemId);
            return false;
        });
        return keys;
    }
    void select(const std::string& name) {
        // The tap goes 85 beside the name in y, as the name does not lie in the middle of its
        // cell.
        game.tap(stage::centerOf(stage::findText(name)) + Point(0, 85));
        game.wait(0.1f);
    }
    void showTab(const std::string& name) {
        game.tapPicture("store/" + name + ".png");
        game.wait(0.5f);
    }

    using Keys = std::vector<std::string>;
};

TEST_F(StoreTest, ListsTheBestOfEachClassAndEverythingElse) {
    open(new Store(false));
    // Of the equipment only 12 is listed: its twin 13, the lower ids and the one with count 0 are
    // left out. The six vouchers 701 to 706 are listed although userEquipments has no entry for
    // them.
    EXPECT_EQ(getListed(), Keys({"1000", "12", "701", "702", "703", "704", "705", "706"}));
    showTab("equip");
    EXPECT_EQ(getListed(), Keys({"12"}));
    showTab("sprite");
    EXPECT_EQ(getListed(), Keys({"1000"}));
    showTab("exc");
    EXPECT_EQ(getListed().size(), 6u);
    // Seven entries were put in by the fixture. The vouchers on show must not be written into
    // them.
    EXPECT_EQ(baseInfo.userEquipments.size(), 7u) << "looking adds nothing";
}

TEST_F(StoreTest, SellsFruitUntilNoneIsLeft) {
    open(new Store(false));
    select("Moon Berry");
    game.tapText("Sell");
    game.wait(0.8f);
    // The page starts at one, so minus has no effect and plus leads to two: 2 x 100 = 200, and 5 -
    // 2 = 3 remain.
    game.tapPicture("store/minus.png");
    game.tapPicture("store/plus.png");
    EXPECT_TRUE(game.showsText("200"));
    game.tapPicture("store/btn2.png");
    game.wait(1.5f);
    EXPECT_EQ(game.lastRequest(18, 1404).userwarehouse().num(), 2);
    EXPECT_EQ(baseInfo.userEquipments["1000"]["nCount"], "3");
    EXPECT_TRUE(game.showsText("1200"));

    game.tapText("Sell");
    game.wait(0.8f);
    // This takes all three that remain. The second tap on the button must not send another sale,
    // so there are two requests in all.
    game.tapPicture("store/max.png");
    game.tapPicture("store/btn2.png");
    game.tapPicture("store/btn2.png");
    game.wait(1.5f);
    EXPECT_EQ(game.countRequests(18, 1404), 2);
    // With none left the fruit leaves the list, and its buttons go with it.
    EXPECT_FALSE(game.showsText("Moon Berry"));
    EXPECT_FALSE(game.showsText("Sell"));
    EXPECT_FALSE(game.showsText("Use"));
}

TEST_F(StoreTest, ASaleThatIsHeardOfLateShows) {
    // The fixture's fixed answer is taken away, so the server's own world reckons the sale. It is
    // therefore given the same gold and the same five fruits as the phone.
    game.server.restore(18, 1404);
    game.server.visit([](World& world) {
        world.player.set_gamegold(1000);
        world.items.resize(1);
        world.items[0].set_userequipmentid("1000");
        world.items[0].set_num(5);
    });
    game.server.hold(18, 1403);  // or she would learn of it before
    open(new Store(false));
    select("Moon Berry");
    game.server.hold(18, 1404);
    game.tapText("Sell");
    game.wait(0.8f);
    game.tapPicture("store/btn2.png");
    game.closeMessage();
    game.tapText("Sell");
    game.wait(0.8f);
    // The phone has not heard of the sale and still counts five, so the page is opened on an old
    // number.
    EXPECT_TRUE(game.showsText("/ 5"));
    game.server.release(18, 1404);
    game.wait(1);
    EXPECT_FALSE(game.showsText("/ 5")) << "the page offered one too many";
    // One fruit was sold for 100, hence 1000 + 100, and four are left.
    EXPECT_TRUE(game.showsText("1100"));
    game.tapText("Sell");
    game.wait(0.8f);
    EXPECT_TRUE(game.showsText("/ 4"));
}

TEST_F(StoreTest, VouchersThatAreHeardOfLateShow) {
    buyVouchersUnheard();
    open(new Store(false));
    showTab("exc");
    select("King Voucher");
    // The fixture gave three vouchers for kings. The new number has to appear in the page that is
    // already open, with the choice kept.
    EXPECT_FALSE(game.showsText("14"));
    game.server.release(20, 1610);
    game.wait(0.5f);
    EXPECT_TRUE(game.showsText("14"));
    EXPECT_TRUE(game.showsText("Use"));
}

TEST_F(StoreTest, NewsLeaveTheListWhereSheHasScrolledItAndHerChoiceMarked) {
    buyVouchersUnheard();
    open(new Store(false));
    // The list is moved first and comes to rest during the wait, so that a jump back to its start
    // would show as another place of the mark.
    stage::drag({700, 100}, {700, 450}, 10);
    game.wait(1);
    select("Event Voucher");
    const auto findMark = [] { return stage::findPicture("common/smallshine.png"); };
    const Point place = stage::centerOf(findMark());
    game.server.release(20, 1610);
    game.waitForText("14");
    // Time for a rebuilt list to settle before the mark is measured again.
    game.wait(0.5f);
    ASSERT_TRUE(findMark());
    EXPECT_EQ(stage::centerOf(findMark()), place);
    showTab("exc");
    EXPECT_FALSE(findMark()) << "another list";
}

TEST_F(StoreTest, ARefusedSaleKeepsTheFruit) {
    game.server.refuse(18, 1404, 9999);
    open(new Store(false));
    select("Moon Berry");
    game.tapText("Sell");
    game.wait(0.8f);
    game.tapPicture("store/btn2.png");
    game.waitForText("Something went wrong. Please try again.");
    // Neither the number nor the gold may be changed before the server has agreed.
    EXPECT_EQ(baseInfo.userEquipments["1000"]["nCount"], "5");
    EXPECT_EQ(baseInfo.gameUserInfo["game_gold"], "1000");
}

TEST_F(StoreTest, OffersWhatCanBeDone) {
    open(new Store(false));
    select("Moon Berry");
    EXPECT_TRUE(game.showsText("Sell"));
    // The fixture has no elves, so using the fruit ends in a hint.
    game.tapText("Use");
    game.waitForText("You have no elf to feed. One is for sale in the shop.");
    game.tapPicture("common/close.png");
    game.wait(1);

    select("Elderwood Shield");
    EXPECT_FALSE(game.showsText("Sell"));
    EXPECT_FALSE(game.showsText("Use"));

    showTab("exc");
    // This voucher can be used although the fixture set its number to 0; it leads to the guild,
    // the king's to the draw.
    select("Normal Voucher");
    game.tapText("Use");
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Guild));
    select("King Voucher");
    game.tapText("Use");
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Draw));
    game.wait(1);
    EXPECT_TRUE(stage::find<DrawType>()) << "the king's page";
}

TEST_F(StoreTest, ShowsLessFruitAfterTheElfHasEaten) {
    Store* store = open(new Store(false));
    select("Moon Berry");
    // The number is changed behind the page's back, as feeding does. The open store has to read it
    // anew when it is told to, and at 0 the fruit's buttons go.
    baseInfo.userEquipments["1000"]["nCount"] = "2";
    store->reviewShow();
    game.tapText("Sell");
    game.wait(0.8f);
    EXPECT_TRUE(game.showsText("/ 2"));
    game.tapPicture("common/close.png");
    game.wait(1);
    baseInfo.userEquipments["1000"]["nCount"] = "0";
    store->reviewShow();
    EXPECT_FALSE(game.showsText("Sell"));
}

TEST_F(StoreTest, ChoosesEquipmentForACardGroup) {
    auto* deck = open(new CardGroupLayer(-100));
    // Equipment 11 is the one in use. It is named on the page but is no cell of the list, which
    // leaves 12 as the only choice.
    deck->addChild(new Store("11", true, -140), 200);
    game.wait(0.5f);
    EXPECT_TRUE(game.showsText("Oak Buckler"));
    EXPECT_EQ(getListed(), Keys({"12"}));
    // The button appears only once something other than the equipment in use has been chosen.
    EXPECT_FALSE(game.showsText("Select"));
    select("Elderwood Shield");
    game.tapText("Select");
    EXPECT_EQ(deck->getEquipmentId(), "12");
    EXPECT_FALSE(game.showsText("Select"));

    auto* chooser = new SelectEquipment("11", -129);
    deck->addChild(chooser, 200);
    game.wait(0.5f);
    EXPECT_TRUE(game.showsText("In use"));
    game.tap(stage::findPicture("common/itemfront.png", chooser));
    game.wait(0.1f);
    EXPECT_TRUE(game.showsText("Stars"));
    // A tap far from the item closes its details, and the chooser itself stays open for the next
    // step.
    game.tap({5, 5});
    EXPECT_FALSE(game.showsText("Stars"));
    game.tapText("Select");
    EXPECT_EQ(deck->getEquipmentId(), "12");
    EXPECT_FALSE(game.showsText("Select"));
}
