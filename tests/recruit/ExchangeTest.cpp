// Vouchers for cards on the world map, and the lucky draw.

#include "battle/FrontCard.h"
#include "recruit/CardExchange.h"
#include "recruit/DrawCard.h"
#include "recruit/DrawService.h"
#include "recruit/LuckdrawLayer.h"
#include "recruit/RecruitTest.h"
#include "support/LostAnswer.h"

// Drives two popups, the voucher exchange and the lucky wheel, each alone in an emptied guild
// scene. A test opens the popup, taps its buttons by tag and then compares the screen, baseInfo
// and the server's request counts. Trades go through DrawService and show a DrawCard, while the
// wheel is loaded with 934, drawn with 935 and shows its prizes in a Luckdraw. Many cases delay,
// empty or refuse a reply to see that nothing is paid twice, lost or given away free again.
class ExchangeTest : public RecruitTest {
protected:
    // Empties the scene first, so that searches through the whole scene find this popup and what
    // it opens. The scene keeps the popup alive after addChild(), so the returned pointer is good
    // only while the popup stays there.
    template <class PopUp>
    PopUp* open(PopUp* popup) {
        game.goTo(NextScene::Guild);
        FactorManage::getScene()->removeAllChildren();
        popup->setPosition(568, 320);
        FactorManage::getScene()->addChild(popup);
        game.wait(1);
        return popup;
    }
    static Node* button(int tag) { return stage::findTag(tag); }
    // Call it only while the light's picture is on the wheel. After ten draws there is none to
    // take a position from.
    static Point light() { return stage::findPicture("luckdraw/select.png")->getPosition(); }
};

TEST_F(ExchangeTest, VouchersBuyTheSameCardAgainAndAgain) {
    // Pays for two trades at 100 and leaves 250 - 200 = 50. The third is stopped in the game
    // itself, so 1015 is counted twice and not three times.
    game.server.visit([](World& world) { world.player.set_recruitcardnormal(250); });
    own("normal", 250);
    open(new CardExchange);
    ASSERT_TRUE(game.showsText("A or better"));
    game.tap(button(CardExchange::FirstOffer));
    game.wait(4);
    DrawCard* cards = stage::find<DrawCard>();
    ASSERT_TRUE(cards);
    EXPECT_EQ(game.lastRequest(4, 1015).end(), 31);
    // Level 2 is grade A, the least that the offer promises.
    EXPECT_GE(baseInfo.userCards.at(DrawService::vresult[0].text("ucard_id"))->colorLevel, 2);
    EXPECT_TRUE(game.showsText("8 / 120"));

    game.tapText("Again");
    game.wait(4);
    EXPECT_EQ(stage::find<DrawCard>(), cards);
    EXPECT_TRUE(game.showsText("9 / 120"));
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_normal"], "50");
    game.tapText("Again");
    game.waitForText("You do not have enough vouchers.");
    EXPECT_EQ(game.countRequests(4, 1015), 2);
}

TEST_F(ExchangeTest, ATradeWaitsItsTurnAndCanBeTriedAgainOnceItIsRefused) {
    open(new CardExchange);
    // With 412 held, getSpecialEvent() keeps the service busy. The trade has to wait behind it and
    // reaches the server only after the release.
    game.server.hold(4, 412);
    ASSERT_TRUE(DrawService::getInstance()->getSpecialEvent());
    game.tap(button(CardExchange::FirstOffer));
    game.wait(1);
    EXPECT_EQ(game.countRequests(4, 1015), 0);
    game.server.refuse(4, 1015, 9999);
    game.server.release(4, 412);
    game.waitForText("Something went wrong. Please try again.");
    game.closeMessage();
    game.server.restore(4, 1015);
    // He owns 7 cards, so a limit of 7 leaves no room and 8 leaves room for exactly the one that
    // the trade brings.
    baseInfo.gameUserInfo["max_card"] = "7";
    game.tap(button(CardExchange::FirstOffer));
    game.waitForText("You have no room for more cards.");
    game.closeMessage();
    baseInfo.gameUserInfo["max_card"] = "8";
    game.tap(button(CardExchange::FirstOffer));
    game.waitUntil("the card", [] { return stage::find<DrawCard>() != nullptr; });
}

TEST_F(ExchangeTest, TheCountsFollowATradeWhoseAnswerCameTooLate) {
    game.server.visit([](World& world) { world.player.set_recruitcardnormal(400); });
    own("normal", 400);
    open(new CardExchange);
    game.server.hold(4, 1015);
    game.tap(button(CardExchange::FirstOffer + 2));
    game.closeMessage();
    // Nothing may change before the answer is there. The check for "3" also makes sure that the
    // wait for it below is not met by a text that was there all along.
    EXPECT_TRUE(game.showsText("7 / 120"));
    EXPECT_FALSE(game.showsText("3"));
    game.server.release(4, 1015);
    game.waitForText("8 / 120", 1);
    game.waitForText("3", 1);
}

TEST_F(ExchangeTest, ACardThatComesAfterTheWaitWasGivenUpIsThePlayers) {
    open(new CardExchange);
    game.server.hold(4, 1015);
    game.tap(button(CardExchange::FirstOffer + 1));
    game.waitUntil("the end of the wait", [] { return !DrawService::bRun; });
    // The popup is gone before the answer comes, so card and vouchers must reach baseInfo without
    // its help.
    FactorManage::getScene()->removeAllChildren();
    game.server.release(4, 1015);
    game.waitUntil("the card", [] { return baseInfo.userCards.size() == 8; });
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_normal"], "0");
}

TEST_F(ExchangeTest, AReplyWithoutACardBringsNone) {
    for (int command : {409, 414, 1015}) game.server.answer(4, command, [](World&, const Request&, Response&) {});
    open(new CardExchange);
    game.tap(button(CardExchange::FirstOffer));
    game.wait(1);
    EXPECT_EQ(game.countRequests(4, 1015), 1);
    EXPECT_FALSE(stage::find<DrawCard>());

    // These two are asked of the service directly, since no button of this popup leads to them.
    // The request itself must be accepted; only its empty reply leaves vresult without cards.
    ASSERT_TRUE(DrawService::getInstance()->CardDraw("1001", "recruit_card_king", 1));
    game.wait(1);
    EXPECT_TRUE(DrawService::vresult.empty());
    ASSERT_TRUE(DrawService::getInstance()->SpecialDraw(DrawService::QueenChips, "1001", "10030", 100));
    game.wait(1);
    EXPECT_TRUE(DrawService::vresult.empty());
    EXPECT_EQ(baseInfo.userCards.size(), 7u);
}

TEST_F(ExchangeTest, TheLightStopsOnThePrize) {
    open(new LuckdrawLayer(-140));
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.waitUntil("the prize", [] { return stage::find<Luckdraw>() != nullptr; });
    // The free draw leaves the money alone. The single draw after it costs 30: 1800 - 30 = 1770.
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "1800");
    EXPECT_TRUE(stage::findText("x10", stage::find<Luckdraw>())) << "kings, on the fourth place";
    game.wait(1.2f);
    game.tap(Point(568, 320));
    game.wait(1);
    ASSERT_FALSE(stage::find<Luckdraw>());
    EXPECT_EQ(light(), Point(270, 202));

    // The next prize is a card.
    EXPECT_FALSE(button(LuckdrawLayer::FreeDraw));
    game.tap(button(LuckdrawLayer::OneDraw));
    game.waitUntil("the card", [] { return stage::find<Luckdraw>() != nullptr; });
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "1770");
    EXPECT_EQ(baseInfo.userCards.size(), 8u);
}

TEST_F(ExchangeTest, AWheelThatTheServerDidNotAnswerTurnsOnceItDoes) {
    game.server.spoil(9, 934, [](std::string& reply) { reply.clear(); });
    open(new LuckdrawLayer(-140));
    game.closeMessage();
    // Nothing is tapped after this, so the open popup has to ask for the wheel again by itself.
    game.server.restore(9, 934);
    game.waitForText("x10");
    EXPECT_TRUE(game.showsText("12")) << "draws left";
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.waitUntil("the prize", [] { return stage::find<Luckdraw>() != nullptr; });
}

TEST_F(ExchangeTest, AWheelThatWasRefusedOnceIsAskedForWithTheNextTap) {
    game.server.refuse(9, 934, 9999);
    open(new LuckdrawLayer(-140));
    game.closeMessage();
    // Without a wheel a tap asks for the wheel and does not draw. The first tap is refused again,
    // the second brings the prizes on show, and only the third draws.
    game.tap(button(LuckdrawLayer::TenDraws));
    game.closeMessage();
    game.server.restore(9, 934);
    game.tap(button(LuckdrawLayer::TenDraws));
    game.waitForText("x10");
    game.tap(button(LuckdrawLayer::TenDraws));
    game.waitUntil("the prizes", [] { return stage::find<Luckdraw>() != nullptr; });
}

TEST_F(ExchangeTest, ADrawThatNamesNoPrizeShowsNone) {
    open(new LuckdrawLayer(-140));
    game.server.answer(9, 935, [](World&, const Request&, Response&) {});
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.wait(1);
    EXPECT_EQ(game.countRequests(9, 935), 1);
    EXPECT_FALSE(stage::find<Luckdraw>());
    // After a draw without a prize the popup must not stay locked, so Close has to work.
    game.tap(button(LuckdrawLayer::Close));
    game.wait(1);
    EXPECT_FALSE(stage::find<LuckdrawLayer>());
}

TEST_F(ExchangeTest, TenPrizesOrOneThatIsNotOnTheWheelAreShownAtOnce) {
    open(new LuckdrawLayer(-140));
    game.tap(button(LuckdrawLayer::TenDraws));
    game.wait(1.5f);
    ASSERT_TRUE(stage::find<Luckdraw>());
    EXPECT_FALSE(stage::findPicture("luckdraw/select.png"));
    game.tap(Point(568, 320));
    game.wait(1);
    // Of 12 draws ten are used, so 2 are left and another ten are turned down.
    game.tap(button(LuckdrawLayer::TenDraws));
    game.waitForText("You do not have that many draws left today.");
    game.closeMessage();

    game.server.answer(9, 935, [](World&, const Request&, Response& reply) {
        // Seven of money is no prize on the wheel, so there is no place for the light to stop. The
        // prize must come up all the same.
        reply.add_usedgift()->set_money(7);
        reply.set_roulettenum(1);
    });
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.waitForText("x7", 2);
    game.wait(1.2f);
    game.tap(Point(568, 320));
    game.wait(1);
    game.tap(button(LuckdrawLayer::Close));
    game.wait(1);
    EXPECT_FALSE(stage::find<LuckdrawLayer>());
}

TEST_F(ExchangeTest, AWheelThatNamesNoDrawsHasNoneLeft) {
    open(new LuckdrawLayer(-140));
    // roulettenum stays unset here and reads as zero, so the single draw afterwards finds nothing
    // left.
    game.server.answer(9, 935, [](World&, const Request&, Response& reply) { reply.add_usedgift()->set_money(7); });
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.waitForText("x7", 2);
    game.wait(1.2f);
    game.tap(Point(568, 320));
    game.wait(1);
    game.tap(button(LuckdrawLayer::OneDraw));
    game.waitForText("You do not have that many draws left today.", 2);
}

TEST_F(ExchangeTest, AFreeDrawStaysUntilItIsMade) {
    open(new LuckdrawLayer(-140));
    game.server.refuse(9, 935, 9999);
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.closeMessage();
    EXPECT_TRUE(button(LuckdrawLayer::FreeDraw));
    game.server.restore(9, 935);

    disconnect();
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.closeMessage();
    EXPECT_TRUE(button(LuckdrawLayer::FreeDraw));
    reconnect(game);

    game.server.dropSession();
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.waitUntil("the prize", [] { return stage::find<Luckdraw>() != nullptr; });
    // The refusal and the missing connection have not used up the free draw. Money still at 1800
    // shows that the one that finally succeeds is free as well.
    EXPECT_EQ(game.countRequests(9, 935), 3);
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "1800");
    game.wait(1.2f);
    game.tap(Point(568, 320));
    game.wait(1);
    EXPECT_TRUE(button(LuckdrawLayer::OneDraw));
}

TEST_F(ExchangeTest, AFreeDrawWhoseAnswerIsLostIsNotFreeAgain) {
    open(new LuckdrawLayer(-140));
    game.server.spoil(9, 935, [](std::string& reply) { reply.clear(); });
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.closeMessage();
    EXPECT_FALSE(button(LuckdrawLayer::FreeDraw)) << "the next costs 30 gems";
}

TEST_F(ExchangeTest, TheWheelCountsDrawsWhoseAnswerIsLost) {
    open(new LuckdrawLayer(-140));
    // Counted before the draw, so that bringing the wheel up to date afterwards cannot leave extra
    // pictures behind. The number left falls from 12 to 2, and the free draw stays because ten
    // draws do not use it.
    const int pictures = stage::countPictures("task/tp.png");
    game.server.lose(9, 935);
    game.tap(button(LuckdrawLayer::TenDraws));
    game.closeMessage();
    game.waitForText("2");
    EXPECT_EQ(stage::countPictures("task/tp.png"), pictures);
    EXPECT_TRUE(button(LuckdrawLayer::FreeDraw));
}

TEST_F(ExchangeTest, ADrawWaitsForAnOverdueOneAndBringsItsOwnPrize) {
    open(new LuckdrawLayer(-140));
    game.server.hold(9, 935, 1);
    game.tap(button(LuckdrawLayer::TenDraws));
    game.closeMessage();
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.wait(2);
    // The free draw is not sent while the ten are unsettled. It is not made up for after the
    // release either: he is told first and has to tap again.
    EXPECT_EQ(game.countRequests(9, 935), 1);
    game.server.release(9, 935);
    game.waitForText("Your last request has been settled meanwhile. Please have another look before you go on.");
    game.closeMessage();
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.waitUntil("the prize", [] { return stage::find<Luckdraw>() != nullptr; });
    EXPECT_TRUE(stage::findText("x10", stage::find<Luckdraw>()));
    EXPECT_FALSE(stage::findText("x600", stage::find<Luckdraw>())) << "that is on the wheel";
}

/// On the button that he has pressed, while the light runs, and on what it has brought.
TEST_F(ExchangeTest, WhoGoesOnTappingPaysForOneDraw) {
    // Enough for all six rounds: three single draws and three times ten use 33 of the 100. They
    // cost 3 * 30 + 3 * 270 = 900.
    game.server.visit([](World& world) {
        world.freeLuckyDraw = false;
        world.luckyDraws = 100;
    });
    open(new LuckdrawLayer(-140));
    for (const int draw : {LuckdrawLayer::OneDraw, LuckdrawLayer::TenDraws})
        for (const float pace : {0.15f, 0.3f, 0.5f}) {
            SCOPED_TRACE(testing::Message() << draw << " every " << pace);
            const int draws = game.countRequests(9, 935) + 1;
            // Taken once before the tapping, because the finger stays on this spot whatever opens
            // over the button.
            const Point point = stage::centerOf(button(draw));
            for (float passed = 0; passed < 15; passed += pace) {
                game.tap(point);
                game.wait(pace);
            }
            EXPECT_EQ(game.countRequests(9, 935), draws);
            game.wait(1);
        }
}

TEST_F(ExchangeTest, ADrawThatIsHeardOfLateIsNotFreeAgain) {
    open(new LuckdrawLayer(-140));
    game.server.hold(9, 935);
    game.tap(button(LuckdrawLayer::FreeDraw));
    game.closeMessage();
    EXPECT_FALSE(button(LuckdrawLayer::FreeDraw));
    game.server.restore(9, 935);
    // The late answer arrives in this second and must not bring the free button back.
    game.wait(1);
    EXPECT_FALSE(button(LuckdrawLayer::FreeDraw));
    payOnceTold(game, [this] { game.tap(button(LuckdrawLayer::TenDraws)); });
    game.waitUntil("the prizes", [] { return stage::find<Luckdraw>() != nullptr; });
    // The sum is 1800 + 80 - 270 = 1610. The 2 draws left are 12 - 10, so the free draw has taken
    // none of them.
    EXPECT_TRUE(game.showsText("1610")) << "270 less, and 80 won";
    EXPECT_TRUE(game.showsText("2")) << "draws left";
}
