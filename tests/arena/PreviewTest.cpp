// Looks at an opponent, and the two places where the player rearranges her group.

#include <climits>

#include "arena/ArenaInfo.h"
#include "arena/ArenaSee.h"
#include "arena/ArenaService.h"
#include "arena/ArenaTest.h"
#include "battle/FrontCard.h"
#include "cards/CardInfo.h"
#include "cards/GroupService.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/session/PlayerCards.h"
#include "support/LostAnswer.h"

// The opponent's places run from 1 to 6. One that has not been seen carries a marker, and these
// helpers find and tap the place by it.
class PreviewTest : public ArenaTest {
protected:
    // Works only for a look that is not paid for yet: after that no question comes, and confirm
    // finds no button.
    void open() {
        pressLook(1);
        confirm();
        ASSERT_TRUE(find<ArenaSee>());
    }
    /// The places that are marked as hidden: "1356".
    static std::string getHidden() {
        std::string places;
        for (int place = 1; place <= 6; ++place)
            if (stage::findTag(ArenaSee::MarkerTag + place, find<ArenaSee>())) places += intToString(place);
        return places;
    }
    void tapMarker(int place) { tap(stage::centerOf(stage::findTag(ArenaSee::MarkerTag + place, find<ArenaSee>()))); }
    void drag(Point from, Point to) {
        stage::drag(from, to);
        game.wait(1);
    }
    int countSaves() const { return game.countRequests(10, 1005); }
};

TEST_F(PreviewTest, EachCardCostsTwiceTheLastAndASecondLookNothing) {
    enter();
    open();
    EXPECT_EQ(getHidden(), "1356");
    // Each card doubles the price: 1000, 2000 and 4000, with 2000 for the look itself, make the
    // 9000 below.
    for (auto [place, price] : {std::pair{3, "1000"}, {6, "2000"}, {1, "4000"}}) {
        tapMarker(place);
        EXPECT_TRUE(stage::findText(price, find<CustomConfirmBoxMoney>()));
        confirm();
        EXPECT_EQ(last(OneCard).arenapkuser().position(), place);
    }
    EXPECT_EQ(getHidden(), "5") << "an empty place is seen, too";
    EXPECT_EQ(has("game_gold"), 25400 - 9000);
    tap({717, 315});
    ASSERT_TRUE(find<CardInfo>());
    find<CardInfo>()->removeFromParent();
    tap({1068, 585});

    pressLook(1);
    EXPECT_EQ(getHidden(), "5");
    EXPECT_EQ(has("game_gold"), 25400 - 9000);
    // One price for each marker tapped; opening the preview again has asked for none.
    EXPECT_EQ(count(CardPrice), 3);
}

TEST_F(PreviewTest, ALookThatFailedIsAskedAboutAgain) {
    enter();
    game.server.refuse(16, SeenCards, 9999);
    open();
    expectError(9999);
    tap({1068, 585});
    game.server.restore(16, SeenCards);
    pressLook(1);
    EXPECT_TRUE(find<CustomConfirmBoxMoney>());
    // This is the refused request alone: the second look waits for her consent before it asks the
    // server.
    EXPECT_EQ(count(SeenCards), 1);
}

TEST_F(PreviewTest, ATapOnAHiddenCardRepeatsALookThatFailed) {
    enter();
    game.server.refuse(16, SeenCards, 9999);
    open();
    expectError(9999);
    const Point hiddenCard(677, 470);
    // The tap repeats the whole look that she has agreed to, not the sale of one card. It opens no
    // question, and the refused tries have cost nothing.
    tap(hiddenCard);
    expectError(9999);
    game.server.restore(16, SeenCards);
    tap(hiddenCard);
    EXPECT_EQ(getHidden(), "1356");
    EXPECT_EQ(has("game_gold"), 25400 - 2000);
    EXPECT_EQ(count(CardPrice), 0) << "she has agreed to two cards, not to one for 1000";
}

TEST_F(PreviewTest, ALookThatIsPaidForWaitsItsTurnAndCannotBeLeft) {
    enter();
    game.server.hold(16, CardPrice);
    // The held price request keeps the service busy, so the look has to queue behind it.
    ArenaService::getInstance()->getViewNum(2);
    open();
    // The way out, tapped while the paid look is still queued; the preview has to stay.
    game.tap(Point(1068, 585));
    EXPECT_EQ(count(SeenCards), 0);
    game.server.release(16, CardPrice);
    game.wait(1);
    EXPECT_EQ(getHidden(), "1356");
    EXPECT_EQ(has("game_gold"), 25400 - 2000);
}

TEST_F(PreviewTest, TheLastCoinIsBookedHoweverLate) {
    // 3000 pay for the look at 2000 and one card at 1000, so the last coin goes with that card.
    arrange([](World& world) { world.player.set_gamegold(3000); });
    enter();
    open();
    game.server.answer(16, OneCard, [](World& world, const Request&, Response& reply) {
        world.player.set_gamegold(0);
        // A copy of the last card with an id of its own, by which userCards can be asked for it.
        world.cards.push_back(world.cards.back());
        world.cards.back().set_id("prize");
        reply.set_gold(0);
        protocol::GetUcard& prize = *reply.add_usedgetucard();
        prize.set_cardid(world.cards.back().cardid());
        prize.set_ucardid("prize");
    });
    game.server.hold(16, OneCard);
    tapMarker(1);
    confirm();
    // Nine seconds are longer than the game waits, so the message comes before the answer does.
    game.wait(9);
    expectError(10000);
    game.server.release(16, OneCard);
    game.wait(1);
    EXPECT_EQ(has("game_gold"), 0);
    EXPECT_TRUE(baseInfo.userCards.contains("prize")) << "of a task that the look has finished";
    // With no gold left the next card ends in error 600 instead of a question.
    tapMarker(3);
    expectError(600);
}

TEST_F(PreviewTest, APaidLookWhoseAnswerCameTooLateIsNotAskedAboutAgain) {
    enter();
    game.server.hold(16, SeenCards);
    open();
    game.wait(9);
    game.server.release(16, SeenCards);
    expectError(10000);
    tap({1068, 585});
    game.wait(1);
    // The answer came after the game had given up, yet the look counts as paid and opens without a
    // question.
    pressLook(1);
    EXPECT_FALSE(find<CustomConfirmBoxMoney>());
    EXPECT_EQ(getHidden(), "1356");
}

TEST_F(PreviewTest, TheFirstLookInARoundIsAskedAboutHoweverLittleIsHeardOfTheRound) {
    arrange([](World& world) { world.arena.roundEnd = world.war.clock() + 20; });
    enter();
    // Since open confirms a question, each call also proves that the look was still to be paid
    // for. It returns the gold that is left afterwards.
    const auto lookAgain = [this] {
        open();
        tap({1068, 585});
        game.wait(1);
        return has("game_gold");
    };
    const int gold = lookAgain();
    game.server.lose(16, Opponents);
    // The round of 20 seconds is over after this, and with it the look that was paid for, although
    // the news of the next round was lost.
    game.wait(20);
    EXPECT_EQ(lookAgain(), gold - 2000);

    arrange([](World& world) {
        // Makes sure of the win, as only a win brings new opponents.
        for (protocol::UserCard& card : world.cards) card.set_atk(99999);
    });
    game.server.lose(16, FightOpponent);
    game.server.lose(16, Opponents, 2);
    pressFight(1);
    game.closeMessage();
    game.wait(10);
    while (find<CustomMessageBox>()) game.closeMessage();
    pressLook(1);
    EXPECT_TRUE(find<CustomConfirmBoxMoney>()) << "she has won, and meets another one";
}

TEST_F(PreviewTest, APaidCardWhoseAnswerCameTooLateIsShownWithoutAnotherQuestion) {
    enter();
    open();
    game.server.hold(16, OneCard);
    tapMarker(3);
    confirm();
    game.wait(9);
    expectError(10000);
    // The card shows while its own answer is still held. When that comes it must not charge again:
    // 2000 and 1000 are gone, and the next card costs 2000 as the second one.
    tapMarker(3);
    EXPECT_FALSE(find<CustomConfirmBoxMoney>());
    EXPECT_EQ(getHidden(), "156");
    game.server.release(16, OneCard);
    game.wait(1);
    EXPECT_EQ(has("game_gold"), 25400 - 3000);
    tapMarker(6);
    EXPECT_TRUE(stage::findText("2000", find<CustomConfirmBoxMoney>()));
}

/// Seconds for which she thinks about it.
class NextCard : public PreviewTest, public testing::WithParamInterface<int> {};

TEST_P(NextCard, IsSoldAtThePriceThatSheHasReadThoughTheLastOneWasNotHeardOf) {
    enter();
    open();
    game.server.lose(16, OneCard);
    tapMarker(3);
    confirm();
    game.closeMessage();
    // 2000 for the look, 1000 for the card whose answer was lost and 2000 for this one make 5000.
    // If the lost card were not counted, the question would say 1000.
    payOnceTold(game, [this] {
        tapMarker(6);
        ASSERT_TRUE(stage::findText("2000", find<CustomConfirmBoxMoney>()));
        game.wait(float(GetParam()));
        confirm();
    });
    game.wait(8);
    EXPECT_FALSE(find<CustomMessageBox>()) << Game::getTexts();
    EXPECT_EQ(has("game_gold"), 25400 - 5000);
    EXPECT_EQ(getHidden(), "15");
}

// Once she confirms immediately, and once after eight seconds.
INSTANTIATE_TEST_SUITE_P(Seconds, NextCard, testing::Values(0, 8));

TEST_F(PreviewTest, WhatSheHasPaidForUnheardShowsAsSoonAsItIsLearnt) {
    enter();
    game.server.lose(16, SeenCards);
    open();
    // Nothing is tapped in between: the cards have to appear by themselves once the game has
    // learnt of the payment.
    game.wait(25);
    expectError(10000);
    EXPECT_EQ(getHidden(), "1356");
    EXPECT_EQ(has("game_gold"), 25400 - 2000);

    game.server.lose(16, OneCard);
    tapMarker(3);
    confirm();
    game.wait(25);
    expectError(10000);
    EXPECT_EQ(getHidden(), "156");
    EXPECT_EQ(has("game_gold"), 25400 - 3000);

    const int looks = count(SeenCards);
    game.server.lose(16, OneCard);
    // Now the look that would tell is lost as well. In two minutes it may be tried only once.
    game.server.lose(16, SeenCards, 99);
    tapMarker(6);
    confirm();
    game.wait(120);
    EXPECT_EQ(count(SeenCards), looks + 1) << "nobody waits for a silent server again and again";
}

TEST_F(PreviewTest, WhatHungWhenSheLeftIsTold) {
    enter();
    game.server.hold(16, SeenCards);
    open();
    // She is away for 700 seconds with the answer still due; the message has to come after her
    // return.
    game.returnAfter(700);
    game.wait(9);
    game.server.restore(16, SeenCards);
    expectError(10000);

    // This look is paid for already, so there is nothing to confirm. The drag then sends the save
    // that hangs.
    pressLook(1);
    game.server.hold(10, 1005);
    drag({442, 425}, {402, 315});
    game.returnAfter(700);
    game.wait(9);
    expectError(10000);
}

TEST_F(PreviewTest, NonsenseShowsWhatItCan) {
    game.server.answer(16, SeenCards, [](World&, const Request&, Response& reply) {
        for (int i = 0; i < 200; ++i) {
            protocol::UserCard& card = *reply.add_usedusercard();
            // Only place 2 exists; the others are negative or beyond 6. It comes 67 times and must
            // be shown once, which makes one card beside the seven of her own group.
            card.set_position(i % 3 == 0 ? 2 : i % 3 == 1 ? -i : 7 + i);
            card.set_cardid(i == 0 ? "x" : "10410");
            card.set_star(INT_MAX);
        }
        reply.mutable_arenapkuser()->set_card1(2);
        reply.mutable_arenapkuser()->set_card2(7);
        reply.mutable_arenapkuser()->set_card3(INT_MIN);
    });
    game.server.answer(16, CardPrice, [](World&, const Request&, Response& reply) {
        // No price can be doubled this often within an int, so the tap has to end in error 600
        // with the gold untouched.
        reply.mutable_arenapkuser()->set_viewnum(INT_MAX);
    });
    enter();
    open();
    EXPECT_EQ(getHidden(), "13456");
    EXPECT_EQ(stage::findAll<FrontCard>(find<ArenaSee>()).size(), 7u + 1);
    EXPECT_EQ(has("game_gold"), 25400);
    tapMarker(1);
    expectError(600);
}

TEST_F(PreviewTest, MovesAreSavedAlsoWhenTheServiceWasBusy) {
    arrange([](World& world) { world.groups[1].mutable_usedusercard()->RemoveLast(); });
    enter();
    baseInfo.unlockedGroupCount = 0;
    open();
    std::vector<std::string> cards = getGroupCards(1);
    // The first drag ends close to where it began and the second at no place of the group, so
    // neither is a move to save.
    drag({442, 425}, {460, 440});
    drag({442, 425}, {300, 560});
    EXPECT_EQ(countSaves(), 0);

    game.server.hold(9, 921);
    GroupService::getInstance()->setDefaultCardGroup("1001", "2", false);
    // Swaps the leader with the empty last place while the held request keeps the service busy;
    // the save waits for the release. With nothing at index 0 there is no head card either.
    drag({97, 320}, {247, 190});
    EXPECT_EQ(countSaves(), 0);
    game.server.release(9, 921);
    game.wait(1);
    std::swap(cards[0], cards[6]);
    EXPECT_EQ(getGroupCards(1), cards);
    EXPECT_EQ(baseInfo.arenaHeadCardId, "");

    game.server.refuse(10, 1005, 9999);
    // Tries to bring the leader back. As the save is refused, the board has to return to the group
    // as it was last saved.
    drag({247, 180}, {97, 330});
    expectError(9999);
    EXPECT_EQ(find<GroupBoard>()->getCardIds(), cards) << "as it will fight";
    EXPECT_EQ(getGroupCards(1), cards);
    EXPECT_EQ(baseInfo.arenaHeadCardId, "");
}

TEST_F(PreviewTest, TheSheetReckonsTheGroupAnewAndATapClosesIt) {
    arrange([](World& world) { world.groups[1].mutable_usedusercard()->DeleteSubrange(1, 6); });
    enter();
    FrontCard* leader = findGroupLeader(1);
    // Set by hand before the sheet is made, so that the sums below do not hang on the card's own
    // data.
    leader->hp = 1000, leader->atk = 101, leader->sp = 10, leader->colorLevel = 3, leader->star = 2;
    auto* sheet = new ArenaInfo;
    find<ArenaLayer>()->addChild(sheet, 200);
    sheet->getData("Duellist", "310", "77777", "63%");
    game.wait(1);
    EXPECT_TRUE(shows("2224") && shows("Second group")) << Game::getTexts();
    drag({268, 320}, {476, 320});
    EXPECT_TRUE(shows("1408"));
    // At index 5 the leader adds only its hp: the power is 1000 and the attack 0.
    drag({476, 320}, {60, 320});
    EXPECT_EQ(sheet->calcGroup().fightingPower, 1000);
    EXPECT_EQ(sheet->calcGroup().atk, 0);
    EXPECT_EQ(getGroupCards(1)[5], leader->ucardId);
    // The finger lands on the card but does not move, so this is a tap: it closes the sheet and
    // adds no save to those of the two drags.
    tap({60, 320});
    EXPECT_FALSE(find<ArenaInfo>());
    EXPECT_EQ(countSaves(), 2);
}
