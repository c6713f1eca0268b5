// The player recruits in the recruit hall.

#include <set>

#include "battle/FrontCard.h"
#include "cards/CardInfo.h"
#include "engine/stage/TimeScale.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "login/LoginService.h"
#include "recruit/DrawCard.h"
#include "recruit/DrawLayer.h"
#include "recruit/DrawService.h"
#include "recruit/DrawType.h"
#include "recruit/RecruitTest.h"
#include "server/Cards.h"
#include "shop/ShopService.h"
#include "support/LostAnswer.h"
#include "training/NeedInfo.h"

// Plays the recruit hall through its buttons against a scripted server and checks the outcome on
// the screen, in baseInfo and in the requests that the server has counted. The usual path is
// open() for a page, a tap on a DrawType button, waitForCards() for the DrawCard, and then its
// Again, Sell or Close. The server's world and baseInfo are separate stores, so a test that needs
// both to know an amount sets it twice. Server rules such as spoil, hold and refuse stay in force
// until they are restored, so their place among the taps decides which request they hit.
class DrawTest : public RecruitTest {
protected:
    void visit() {
        game.goTo(NextScene::Draw);
        game.wait(0.5f);
    }
    void open(int kind) {
        visit();
        game.tap(button(kind));
        game.wait(0.7f);
    }
    static Node* hall() { return FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag); }
    // Looks only beneath the hall's screen node, so an equal tag elsewhere in the scene is not
    // found. The hall has to be the running scene, so visit() comes first.
    static Node* button(int tag) { return stage::findTag(tag, hall()); }
    static DrawCard* drawn() { return stage::find<DrawCard>(); }
    /// Until the buttons under the new cards can be pressed.
    void waitForCards() {
        game.waitUntil("new cards", [] { return drawn() != nullptr; });
        // The DrawCard is there as soon as the reveal begins, and these seconds let it run out.
        // Tests about taps during the reveal wait for the node alone.
        game.wait(4);
    }
    // Makes the free knight due on the server and lets a new login carry that to the game. A page
    // should be opened only after this, when bRun has fallen and the login is over. A failed
    // ASSERT_TRUE leaves this method but not the test that called it.
    void renewWithAFreeKnight() {
        game.server.visit([](World& world) { world.knightWait = 0; });
        ASSERT_TRUE(LoginService::getInstance()->renewLogin());
        game.waitUntil("the session", [] { return !LoginService::bRun; });
    }
    // Fits only a choice that brings up the question. Plain cards are sold without one, and this
    // would wait for the text in vain.
    void sellChosen() {
        game.tapText("Sell");
        game.waitForText("There are valuable or trained cards among these. Go on all the same?");
        game.wait(0.5f);
        game.tapText("OK");
    }
    /// All that is new, in the picker. What it promises for them.
    int chooseForSale() {
        // The total is read before Sell is tapped, so that callers can hold the sale's result
        // against it. The hall is entered again in between because the sale button belongs to the
        // hall and not to the new cards.
        open(DrawLayer::Normal);
        game.tap(button(DrawType::NormalFirst));
        waitForCards();
        visit();
        game.tap(button(DrawLayer::Sell));
        game.wait(1);
        game.tapPicture("common/selectborder.png");
        return CardSelect::getInstance(CardSelect::Sale)->goldTotal;
    }
    void waitForSale(int price) { game.waitForText("Sold for " + std::to_string(price) + " card experience."); }
    void confirm() {
        game.tapPicture("common/sure.png");
        game.step();
    }
};

TEST_F(DrawTest, TenCardsForMoneyAndTenMore) {
    // Exactly two draws at 1800: the first leaves 3600 - 1800 = 1800, the second 0. The player
    // starts with 7 cards, so the counts go to 17 and then 27.
    game.server.visit([](World& world) { world.player.set_gamemoney(3600); });
    baseInfo.gameUserInfo["game_money"] = "3600";
    open(DrawLayer::Money);
    game.tap(button(DrawType::MoneyTenTimes));
    game.waitForText("1800");
    game.wait(0.6f);
    confirm();
    waitForCards();
    EXPECT_EQ(game.lastRequest(4, 406).gameuser().drawcount(), 10);
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "1800");
    EXPECT_EQ(baseInfo.userCards.size(), 17u);
    EXPECT_TRUE(game.showsText("17 / 120"));

    DrawCard* first = drawn();
    game.tapText("Again");
    game.wait(0.6f);
    confirm();
    game.wait(4);
    EXPECT_EQ(game.countRequests(4, 406), 2);
    // Again has to refill the DrawCard that is open. A second one laid over it would be another
    // node.
    EXPECT_EQ(drawn(), first);
    EXPECT_TRUE(game.showsText("27 / 120"));
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "0");

    game.tapText("Close");
    game.wait(0.6f);
    EXPECT_FALSE(drawn());
}

/// The server has done it, and the line dies before the game hears of it.
TEST_F(DrawTest, CardsWhoseAnswerIsLostComeAtOnce) {
    // The reply is spoiled only just before the confirmation and restored after the message, so
    // other draws in this test are answered as usual.
    const auto drawUnheard = [this] {
        game.tap(button(DrawType::MoneyTenTimes));
        game.wait(0.6f);
        game.server.spoil(4, 406, [](std::string& reply) { reply.clear(); });
        confirm();
        game.closeMessage();
        game.server.restore(4, 406);
    };
    game.server.visit([](World& world) { world.player.set_gamemoney(3600); });
    baseInfo.gameUserInfo["game_money"] = "3600";
    open(DrawLayer::Money);
    drawUnheard();
    // The draw's own reply was emptied, so the ten new cards can only have come with something
    // that the game asked for afterwards.
    EXPECT_EQ(baseInfo.userCards.size(), 17u);

    // A card that comes while the list is on its way.
    game.server.hold(4, 410);
    drawUnheard();
    // The held request is the card list that the second lost answer has led to. It was asked for
    // before the normal draw below.
    ASSERT_EQ(game.server.getHeldCount(), 1);
    visit();
    game.tap(button(DrawLayer::Normal));
    game.wait(0.7f);
    game.waitUntilFree();
    game.tap(button(DrawType::NormalFirst));
    waitForCards();
    const size_t before = baseInfo.userCards.size();
    game.server.release(4, 410);
    game.wait(1);
    // The late list is older than the cards just drawn. Taking it over as it stands could drop
    // them, so the count must not move when it arrives.
    EXPECT_EQ(baseInfo.userCards.size(), before);
    game.server.restore(4, 410);
    game.wait(20);
    // With 410 answered again, the game has to fetch a fresh list by itself. The ten are those of
    // the second unheard draw.
    EXPECT_EQ(baseInfo.userCards.size(), before + 10);
}

TEST_F(DrawTest, WhoHasHadTheTimeToLookDrawsOnUntold) {
    const auto draw = [this] { game.tap(button(DrawType::NormalFirst)); };
    game.server.visit([](World& world) { world.player.set_recruitcardnormal(200); });
    own("normal", 200);
    open(DrawLayer::Normal);
    askUnheard(game, 4, 407, draw);
    // After this pause the next tap must draw directly. If the game stopped to tell him about the
    // earlier request first, waitForCards() would find no cards.
    game.wait(20);
    draw();
    waitForCards();
}

TEST_F(DrawTest, CardsThatCameUnheardComeThoughHeGoesOnDrawingOnASlowLine) {
    // Room has to outlast the loop below: 7 cards at the start, ten for money, ten from the first
    // normal draw and at most 25 times ten make 277, well under 500.
    game.server.visit([](World& world) {
        world.player.set_recruitcardnormal(20000);
        world.player.set_maxcard(500);
    });
    own("normal", 20000);
    baseInfo.gameUserInfo["max_card"] = "500";
    open(DrawLayer::Money);
    askIntoSilence(game, 4, 406, [this] {
        game.tap(button(DrawType::MoneyTenTimes));
        game.wait(0.6f);
        confirm();
    });
    game.server.slowDown(3);
    reconnect(game);
    open(DrawLayer::Normal);
    game.tap(button(DrawType::NormalFirst));
    game.waitUntil("new cards", [] { return drawn() != nullptr; });
    // Compares the count on the screen with the server's own, so it stays false as long as the
    // game lacks a single card that the server has given.
    const auto hasAll = [this] {
        size_t cards = 0;
        game.server.visit([&](const World& world) { cards = world.cards.size(); });
        return game.showsText(std::to_string(cards) + " / 500");
    };
    // He goes on drawing because the missing cards must turn up in spite of it, not once he rests.
    // The loop ends when the counts agree, and 25 bounds it if they do not.
    for (int draws = 0; draws < 25 && !hasAll(); ++draws) {
        game.wait(0.5f);  // until the button stands
        game.tapText("Again");
        game.waitUntilFree();
    }
    EXPECT_TRUE(hasAll()) << Game::getTexts();
}

TEST_F(DrawTest, NewCardsCanBeSoldAtOnce) {
    game.server.visit([](World& world) { world.tasks.paid.erase(TaskState::Recruit); });
    open(DrawLayer::Normal);
    game.tap(button(DrawType::NormalFirst));
    waitForCards();
    EXPECT_EQ(game.countRequests(4, 407), 1);
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_normal"], "0");
    game.tapText("Sell");
    game.wait(0.5f);
    EXPECT_EQ(game.countRequests(4, 1013), 0) << "nothing is chosen";
    game.tapPicture("common/selectborder.png");
    // Only the first sale is refused. The cards are not chosen again before the second
    // sellChosen(), so the choice has to survive the refusal.
    game.server.refuse(4, 1013, 9999);
    sellChosen();
    game.closeMessage();
    game.server.restore(4, 1013);
    sellChosen();
    // The plain ones make 8 * 30 = 240, which leaves 2160 for the two better ones.
    game.waitForText("Sold for 2400 card experience.");  // eight plain ones at 30, and two better ones
    EXPECT_EQ(game.lastRequest(4, 1013).usedusercard_size(), 10);
    EXPECT_EQ(baseInfo.userCards.size(), 7u);
    EXPECT_TRUE(game.showsText("7 / 120"));
    game.waitForText("Recruit a card.");
}

TEST_F(DrawTest, AHeroOfANewerGameIsSoldOnlyAfterAQuestion) {
    // Each round draws a plain 10910 and a second card. Another 10910 is sold at once, while 17110
    // has to raise the question.
    for (const auto& [cardId, asks] : {std::pair("10910", false), {"17110", true}}) {
        SCOPED_TRACE(cardId);
        game.server.answer(4, 407, [cardId](World& world, const Request&, Response& reply) {
            for (const char* drawn : {"10910", cardId}) *reply.add_usedusercard() = addCard(world, drawn);
        });
        open(DrawLayer::Normal);
        own("normal", 100);
        game.tap(button(DrawType::NormalFirst));
        waitForCards();
        game.tapPicture("common/selectborder.png");
        game.tapText("Sell");
        game.wait(1);
        // This counts over both rounds. The first sale goes out and makes it one; the second stops
        // at the question and leaves it at one.
        EXPECT_EQ(game.countRequests(4, 1013), 1);
        EXPECT_EQ(game.showsText("There are valuable or trained cards among these. Go on all the same?"), asks);
    }
}

TEST_F(DrawTest, CardsThatMayBeSoldAreNotOfferedAgain) {
    open(DrawLayer::Normal);
    game.tap(button(DrawType::NormalFirst));
    waitForCards();
    game.tapPicture("common/selectborder.png");
    // The sale reaches the server but its answer comes back empty. The ten cards may be gone, so
    // the game closes the DrawCard and counts them out: 17 - 10 = 7.
    game.server.spoil(4, 1013, [](std::string& reply) { reply.clear(); });
    sellChosen();
    game.closeMessage();
    EXPECT_FALSE(drawn());
    EXPECT_EQ(baseInfo.userCards.size(), 7u);
}

TEST_F(DrawTest, ASaleBringsWhatThePickerSays) {
    const int promised = chooseForSale();
    const int before = baseInfo.gameUserInfo.number("exp");
    game.tapText("Sell");
    waitForSale(promised);
    EXPECT_EQ(baseInfo.gameUserInfo.number("exp"), before + promised);
}

TEST_F(DrawTest, ChosenCardsAreSoldThoughTheLineIsMissingForAMoment) {
    const int promised = chooseForSale();
    askWithoutLine(game, 1, [this] { game.tapText("Sell"); });
    waitForSale(promised);
    EXPECT_EQ(game.countRequests(4, 1013), 1);
}

TEST_F(DrawTest, ADrawBringsWhatItsPageSays) {
    game.server.visit([](World& world) {
        world.player.set_recruitcardnormal(20000);
        world.player.set_recruitcardknight(20000);
        world.player.set_recruitcardking(20000);
    });
    for (const char* voucher : {"normal", "knight", "king"}) own(voucher, 20000);
    // Numbered like colorLevel so that the two compare directly: B is 1 and SS is 4.
    enum Grade { B = 1, A, S, SS };
    const struct {
        int kind, button;
        Grade lowest, highest;
    } draws[] = {{DrawLayer::Normal, DrawType::NormalFirst, B, A},  {DrawLayer::Normal, DrawType::NormalThird, A, S},
                 {DrawLayer::Knight, DrawType::KnightFirst, A, S},  {DrawLayer::Knight, DrawType::KnightSecond, A, S},
                 {DrawLayer::Knight, DrawType::KnightThird, S, S},  {DrawLayer::King, DrawType::KingFirst, S, S},
                 {DrawLayer::King, DrawType::KingSecond, S, SS},    {DrawLayer::King, DrawType::KingThird, SS, SS},
                 {DrawLayer::Money, DrawType::MoneyTenTimes, A, SS}};
    for (const auto& draw : draws) {
        SCOPED_TRACE(draw.button);
        open(draw.kind);
        game.tap(button(draw.button));
        if (draw.kind == DrawLayer::Money) {
            game.wait(0.6f);
            confirm();
        }
        waitForCards();
        std::set<int> grades;
        // One card shows one grade, so a draw that brings a single card is repeated. Three rounds
        // of NormalThird must between them show both A and S. A draw of several cards has to show
        // both ends at once and leaves the loop after the first round.
        for (int round = 0; round < 3; ++round) {
            for (const FieldMap& card : DrawService::vresult)
                grades.insert(baseInfo.userCards.at(card.text("ucard_id"))->colorLevel);
            if (DrawService::vresult.size() > 1) break;
            game.tapText("Again");
            game.wait(4);
        }
        ASSERT_FALSE(grades.empty());
        EXPECT_EQ(*grades.begin(), draw.lowest);
        EXPECT_EQ(*grades.rbegin(), draw.highest);
    }
}

TEST_F(DrawTest, WhatTheGameChecksBeforeItAsks) {
    // price and cards are the least with which a draw must work. Each case is tried with one
    // voucher too few, then with one place too few, and then with exactly enough.
    struct Case {
        int kind, button, command;
        const char* resource;
        int price, cards;
        const char* lack = "You do not have enough vouchers.";
    };
    game.server.visit([](World& world) {
        world.player.set_recruitcardnormal(9000);
        world.player.set_recruitcardknight(9000);
    });
    const Case cases[] = {
        {DrawLayer::Normal, DrawType::NormalSecond, 407, "recruit_card_normal", 500, 50},
        {DrawLayer::Normal, DrawType::NormalThird, 408, "recruit_card_normal", 5000, 1},
        {DrawLayer::Knight, DrawType::KnightThird, 408, "recruit_card_knight", 2000, 1},
        {DrawLayer::King, DrawType::KingSecond, 409, "recruit_card_king", 50, 1},
        {DrawLayer::Chips, DrawType::PowerCard, 414, "recruit_card_power", 100, 1, "You do not have enough fragments."},
    };
    for (const Case& draw : cases) {
        SCOPED_TRACE(draw.button);
        // 408 serves two of the cases, so requests are counted from where the previous case left
        // them.
        const int before = game.countRequests(4, draw.command);
        // One place less than the draw needs. NormalSecond starts from 7 cards, so 7 + 50 - 1 = 56
        // stops it and 57 lets it through.
        const std::string owned = std::to_string(baseInfo.userCards.size() + draw.cards - 1);
        // Ample room, so that only the missing voucher can stop the first tap.
        baseInfo.gameUserInfo["max_card"] = "500";
        baseInfo.gameUserInfo[draw.resource] = std::to_string(draw.price - 1);
        open(draw.kind);
        game.tap(button(draw.button));
        game.waitForText(draw.lack);
        game.wait(0.5f);

        baseInfo.gameUserInfo[draw.resource] = std::to_string(draw.price);
        baseInfo.gameUserInfo["max_card"] = owned;
        open(draw.kind);
        game.tap(button(draw.button));
        game.waitForText(getPlistText("plist/draw.plist", "OverFlow"));
        EXPECT_EQ(game.countRequests(4, draw.command), before);

        baseInfo.gameUserInfo["max_card"] = std::to_string(baseInfo.userCards.size() + draw.cards);
        game.wait(2);
        open(draw.kind);
        game.tap(button(draw.button));
        waitForCards();
        EXPECT_EQ(game.countRequests(4, draw.command), before + 1);
    }
}

TEST_F(DrawTest, AFreeKnightComesOnceADay) {
    constexpr int Passed = 3590;
    // Both clocks go back by the same amount, as if the login were nearly an hour old. The free
    // knight is then not there yet, but comes within the twelve seconds waited for below.
    baseInfo.loginClockTime -= Passed;
    game.server.visit([](World& world) {
        world.signedInAt -= Passed;
        world.player.set_recruitcardking(0);
        world.player.set_recruitcardknight(600);
    });
    open(DrawLayer::Knight);
    EXPECT_FALSE(game.showsText("Free now"));
    game.waitForText("Free now", 12);

    open(DrawLayer::King);
    // Only the server was told that there are no king vouchers. The game still believes it has
    // enough and sends the request, which is why 409 is counted once.
    game.tap(button(DrawType::KingThird));
    game.waitForText("You do not have enough vouchers.");  // the server's word
    EXPECT_EQ(game.countRequests(4, 409), 1);

    open(DrawLayer::Knight);
    game.tap(button(DrawType::KnightSecond));
    waitForCards();
    EXPECT_EQ(drawn()->drawKind, int(DrawCard::Knight));
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_knight"], "600");
    game.tapText("Close");
    game.wait(0.6f);
    EXPECT_FALSE(game.showsText("Free now"));
    // A day is 24 * 3600 = 86400 seconds, and the margin covers the time since the draw. The draw
    // after this one is paid for: 600 - 500 = 100.
    EXPECT_NEAR(DrawService::getKnightWait(), 86400, 30);

    game.tap(button(DrawType::KnightSecond));
    waitForCards();
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_knight"], "100");
}

TEST_F(DrawTest, AfterAFreeKnightHeReadsWhatTheNextOneCosts) {
    game.server.visit([](World& world) { world.player.set_recruitcardknight(1200); });
    own("knight", 1200);
    renewWithAFreeKnight();
    open(DrawLayer::Knight);
    game.waitForText("Free now", 2);
    game.tap(button(DrawType::KnightSecond));
    waitForCards();
    // Asks for another draw and answers the question with a picture: close.png declines,
    // drawbtn.png agrees. The search is limited to the box, so an equal picture on the page is not
    // tapped.
    const auto answer = [this](const char* picture) {
        game.tapText("Again");
        game.waitForText("The next one costs 500 vouchers. Go on?");
        game.wait(0.5f);
        game.tap(stage::findPicture(picture, stage::find<CustomConfirmBox>()));
        game.wait(4);
    };
    answer("common/close.png");
    EXPECT_EQ(game.countRequests(4, 408), 1);
    answer("draw/drawbtn.png");
    EXPECT_EQ(game.countRequests(4, 408), 2);
    // The free draw and the declined one cost nothing, so 1200 - 500 = 700. One more leaves 200,
    // which is too little for another.
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_knight"], "700");

    // He knows it now.
    game.tapText("Again");
    game.wait(4);
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_knight"], "200");
    game.tapText("Again");
    game.waitForText("You do not have enough vouchers.");
}

TEST_F(DrawTest, TheAmountsFollowWhateverChangesThem) {
    open(DrawLayer::Money);
    game.server.answer(23, 1901,
                       [](World&, const Request&, Response& reply) { reply.mutable_order()->set_ordermoney(2400); });
    // The page is already open when this order's answer brings the new total, so it has to refresh
    // itself.
    ASSERT_TRUE(ShopService::getInstance()->getDataByOrder("order-1"));
    game.waitForText("2400", 1);
}

TEST_F(DrawTest, AFreeKnightWhoseAnswerIsLostIsNotFreeAgain) {
    game.server.visit([](World& world) { world.player.set_recruitcardknight(600); });
    own("knight", 600);
    renewWithAFreeKnight();
    open(DrawLayer::Knight);
    game.waitForText("Free now", 2);
    // Half a reply cannot be read, though the server has given the knight away. The game must take
    // the free one as used and count a whole day from here.
    game.server.spoil(4, 408, [](std::string& reply) { reply.resize(reply.size() / 2); });
    game.tap(button(DrawType::KnightSecond));
    game.closeMessage();
    EXPECT_FALSE(game.showsText("Free now")) << "the next costs 500 vouchers";
    EXPECT_NEAR(DrawService::getKnightWait(), 86400, 30);

    // Another draw's answer says nothing of him, a login does.
    renewWithAFreeKnight();
    game.waitForText("Free now", 2);
    // The spoiling of 408 is still in force. This is not the free draw, so losing its answer must
    // leave "Free now" standing.
    game.tap(button(DrawType::KnightFirst));
    game.closeMessage();
    EXPECT_TRUE(game.showsText("Free now"));
}

TEST_F(DrawTest, AFreeKnightIsNotFreeAgainThoughTheNextRequestsFailToo) {
    renewWithAFreeKnight();
    open(DrawLayer::Knight);
    game.waitForText("Free now", 2);
    game.server.spoil(4, 408, [](std::string& reply) { reply.clear(); });
    game.server.refuse(1, 99, errors::NoReply);
    game.server.refuse(9, 928, errors::NoReply);
    for (int tries = 0; tries < 2; ++tries) {
        game.tap(button(DrawType::KnightSecond));
        game.closeMessage();
    }
    // Two taps but one draw: the second has to end in its message without sending another 408.
    EXPECT_EQ(game.countRequests(4, 408), 1);
}

TEST_F(DrawTest, AFreeKnightStaysWhereThereIsNoConnection) {
    renewWithAFreeKnight();
    open(DrawLayer::Knight);
    game.waitForText("Free now", 2);
    // Without a connection the draw cannot have reached the server, so the free knight stays.
    // After a lost answer he would not.
    disconnect();
    game.tap(button(DrawType::KnightSecond));
    game.closeMessage();
    EXPECT_TRUE(game.showsText("Free now"));
}

TEST_F(DrawTest, TheNextFreeKnightComesWhenTheServerSaysHoweverLateItDoes) {
    constexpr int HalfADay = 43200;
    renewWithAFreeKnight();
    open(DrawLayer::Knight);
    game.waitForText("Free now", 2);
    // The reply counts in milliseconds and knightWait in seconds: 1000 * 43200 = 43200000, which
    // still fits an int.
    game.server.answer(4, 408, [](World& world, const Request&, Response& reply) {
        world.knightWait = HalfADay;
        reply.set_knighttime(1000 * HalfADay);
    });
    game.server.hold(4, 408);
    game.tap(button(DrawType::KnightSecond));
    game.closeMessage();
    game.server.release(4, 408);
    game.wait(1);
    EXPECT_FALSE(game.showsText("Free now"));
    // While the answer was missing, a whole day had to be assumed. The server's 43200 must replace
    // that even though the wait was given up before it came.
    EXPECT_NEAR(DrawService::getKnightWait(), HalfADay, 30);
}

TEST_F(DrawTest, EventCardsAreAskedForOnce) {
    baseInfo.hasEventCard = true;
    open(DrawLayer::EventCards);
    game.tap(button(DrawType::EventCard - 1));
    waitForCards();
    EXPECT_EQ(game.lastRequest(4, 411).cardspecial().cardid(), "10730");
    EXPECT_EQ(game.lastRequest(4, 411).cardspecial().cardnum(), 10);
    EXPECT_FALSE(game.showsText("Again"));
    open(DrawLayer::EventCards);
    EXPECT_TRUE(button(DrawType::EventCard));
    // The page was opened twice, but what 412 brought the first time is kept.
    EXPECT_EQ(game.countRequests(4, 412), 1);
}

TEST_F(DrawTest, AStarTearIsFoundWhereTheTrainingSendsHim) {
    game.goTo(NextScene::Guild);
    Layer* training = Layer::create();
    training->setPosition(568, 320);
    FactorManage::getScene()->addChild(training);
    training->addChild(new NeedInfo(-140, "15142", false));
    game.waitForText("Trade fragments for it under \"Chips\".", 1);
    EXPECT_TRUE(game.showsText("Recruit it with king vouchers.")) << "the same card, SS";
    game.wait(0.5f);
    game.tapText("Recruit");
    game.waitForScene(int(NextScene::Draw));
    own("queen", 99);
    game.tap(button(DrawLayer::Chips));
    game.waitForText("Fallen Star Tear", 1);
    game.wait(0.5f);
    game.tap(button(DrawType::QueenCard));
    game.waitForText("You do not have enough fragments.");
}

TEST_F(DrawTest, OtherScreensLeadToAKindOfDraw) {
    // Zero stands for an action that opens no page. The other values name a button that must be on
    // the page the action leads to.
    const std::pair<int, int> actions[] = {{701, DrawType::NormalFirst}, {702, DrawType::KnightFirst},
                                           {703, DrawType::KingFirst},   {704, 0},
                                           {705, DrawType::QueenCard},   {706, DrawType::QueenCard}};
    for (const auto& [action, shown] : actions) {
        SCOPED_TRACE(action);
        baseInfo.nextSceneAction = action;
        visit();
        // The hall uses the action up. Left in place, it would open the same page again on the
        // next visit.
        EXPECT_EQ(baseInfo.nextSceneAction, -1);
        const bool opened = stage::find<DrawType>() != nullptr;
        EXPECT_EQ(opened, shown != 0);
        EXPECT_TRUE(!shown || button(shown));
    }
}

TEST_F(DrawTest, RoomForCardsIsSoldTwice) {
    visit();
    // Only the game's amount is set, so that it differs from the server's. It can go from 560 to
    // 1700 only by taking over the server's figure.
    baseInfo.gameUserInfo["game_money"] = "560";
    game.tap(button(DrawLayer::MoreRoom));
    game.wait(0.6f);
    confirm();
    game.waitForText("7 / 130");
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "1700") << "as the server says";
    baseInfo.consumeLimits["max_card_num"] = "2";
    game.tap(button(DrawLayer::MoreRoom));
    game.waitForText("You cannot make any more room for cards.");
}

TEST_F(DrawTest, ATapHurriesTheReveal) {
    open(DrawLayer::King);
    game.tap(button(DrawType::KingFirst));
    game.waitUntil("new cards", [] { return drawn() != nullptr; });
    game.wait(0.1f);
    game.tap(Point(100, 320));
    EXPECT_EQ(TimeScale::get(), 4);
    game.wait(2);
    EXPECT_EQ(TimeScale::get(), 1);
    game.tap(Point(100, 320));
    EXPECT_EQ(TimeScale::get(), 1);
    game.tapText("Again");
    game.wait(0.2f);
    game.tap(Point(100, 220));
    EXPECT_EQ(TimeScale::get(), 4);
    // Leaves in the middle of a hurried reveal. The time scale is not tied to the scene, so unless
    // it is set back the next screen would run four times too fast.
    FactorManage::switchScene(NextScene::Main);
    game.wait(1);
    EXPECT_EQ(TimeScale::get(), 1);
}

/// Taps hurry the reveal, and the finger does not stop by itself.
TEST_F(DrawTest, TheButtonsOpenBeneathNoFingerThatGoesOnTapping) {
    game.server.visit([](World& world) {
        world.player.set_recruitcardnormal(20000);
        world.player.set_recruitcardking(20000);
        world.player.set_maxcard(500);
    });
    for (const char* voucher : {"normal", "king"}) own(voucher, 20000);
    baseInfo.gameUserInfo["max_card"] = "500";
    const struct {
        int kind, button, command;
        Point again;
        float seconds;  ///< for whoever only watches
    } reveals[] = {{DrawLayer::King, DrawType::KingFirst, 409, {468, 40}, 2},
                   {DrawLayer::Normal, DrawType::NormalFirst, 407, {773, 40}, 2.8f}};
    for (const auto& reveal : reveals)
        for (const float pace : {0.f, 0.15f, 0.3f, 0.5f}) {
            SCOPED_TRACE(testing::Message() << reveal.command << " every " << pace);
            open(reveal.kind);
            // The draw about to be made is included, so a tap that pressed Again too early would
            // push the count past this.
            int draws = game.countRequests(4, reveal.command) + 1;
            game.tap(button(reveal.button));
            game.waitUntil("new cards", [] { return drawn() != nullptr; });
            // Pace 0 is the player who only watches, and it skips the loop. At 0.5 ten taps fill
            // the five seconds, longer than either reveal lasts, and Again must still stay shut.
            for (float passed = 0; pace > 0 && passed < 5; passed += pace) {
                game.tap(reveal.again);
                game.wait(pace);
            }
            EXPECT_EQ(game.countRequests(4, reveal.command), draws);
            game.waitForText("Again", pace > 0 ? 0.7f : reveal.seconds + 0.1f);

            // What he sees can be pressed, also right after a tap beside it.
            game.wait(0.1f);
            game.tap(Point(100, 20));
            game.tap(reveal.again);
            game.waitUntilFree();
            EXPECT_EQ(game.countRequests(4, reveal.command), draws + 1);
        }
}

TEST_F(DrawTest, ANewCardOpensNoDetailsBeneathAFingerThatHurriesIt) {
    const Point middle(568, 320);
    const auto showsDetails = [] { return FactorManage::getScene()->getChildByTag(CardInfo::Tag) != nullptr; };
    open(DrawLayer::King);
    game.tap(button(DrawType::KingFirst));
    game.waitUntil("the card", [] { return drawn() != nullptr; });
    // Ten taps at 0.3 seconds last about three seconds, all on the spot where the card lies. The
    // same tap opens the details once Again is there.
    for (int taps = 0; taps < 10; ++taps) {
        game.tap(middle);
        game.wait(0.3f);
        ASSERT_FALSE(showsDetails()) << "after " << taps;
    }
    game.waitForText("Again", 0.7f);
    game.tap(middle);
    EXPECT_TRUE(showsDetails());
}

TEST_F(DrawTest, ARefusedDrawChangesNothing) {
    // A refusal tells the game that nothing was drawn, so the vouchers stay at 100 and the cards
    // at 7.
    game.server.refuse(4, 409, 9999);
    open(DrawLayer::King);
    game.tap(button(DrawType::KingFirst));
    game.waitForText("Something went wrong. Please try again.");
    EXPECT_FALSE(drawn());
    EXPECT_EQ(baseInfo.userCards.size(), 7u);
    EXPECT_EQ(baseInfo.gameUserInfo["recruit_card_king"], "100");
}
