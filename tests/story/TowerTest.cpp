// The hero trials and the demon tower.

#include <algorithm>
#include <array>

#include "StoryTest.h"
#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "engine/base/Clock.h"
#include "engine/draw/Sprite.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ErrorCodes.h"
#include "frame/widgets/CustomMenuItem.h"
#include "protocol/message.pb.h"
#include "shop/RechargeValue.h"
#include "story/DemonHeroCard.h"
#include "story/DemontowerLayer.h"
#include "story/DemontowerService.h"
#include "story/HeroTrial.h"
#include "story/TowerRoundInfo.h"
#include "support/LostAnswer.h"
#include "support/Newcomer.h"
#include "training/ElvesFeedLayer.h"
#include "training/ElvesFeedService.h"
#include "world/People.h"

/// She has three floors behind her, and is too young for the fourth.
class TowerTest : public StoryTest {
protected:
    // The base constructor has already signed in when this runs, so the world changes behind a
    // running game. The game learns of the three floors only when it asks for the tower again.
    TowerTest() {
        game.server.visit([](World& world) { world.floorsBehind = 3; });
    }

    // The floor list is static and may still hold floors from an earlier visit, so on a second
    // entry the condition can be true at once. The fixed four seconds then give the new answer,
    // and the figure that climbs the tower, time to arrive.
    void enterTower() {
        game.goTo(NextScene::Demontower);
        game.waitUntil("the floors", [] { return !DemontowerService::towerList.empty(); });
        game.wait(4);
    }
    /// As a player with the VIP level for that.
    void enterTowerThatResets() {
        // The level is set on both sides because the player is signed in already: the server
        // judges by its own player, the game by its copy in baseInfo.
        game.server.visit([](World& world) { world.player.set_viplevel(10); });
        baseInfo.vipLevel = 10;
        enterTower();
    }
    // Sends the reset but does not wait for its answer, so a test can hold or lose that answer
    // first. The pause gives the question with its OK button time to open.
    void beginAnew() {
        game.tapText("Reset");
        game.wait(0.6f);
        game.tapText("OK");
    }
    void buyTry() {
        // The plus is looked up inside the tower's layer, so that the same picture elsewhere on
        // the stage is not tapped instead.
        game.tap(stage::findPicture("common/+.png", stage::find<DemontowerLayer>()));
        game.wait(0.6f);
        game.tapPicture("common/sure.png");
    }
    void buyTryIntoSilence() {
        askIntoSilence(game, 22, 1800, [this] { buyTry(); });
    }
    void fightNextFloor() {
        // Floors are tagged from 0, so the number of passed floors is also the tag of the next
        // one: with three passed, floors 0 to 2 are done and tag 3 is the one to fight.
        tapFloor(getShownStanding()[0]);
        game.waitForPicture("demontower/challengenormal.png");
        game.wait(0.6f);
        game.tapPicture("demontower/challengenormal.png");
        game.wait(1);
    }
    /// The request that a battle ends with.
    void endFight() {
        // Sends the closing request directly, without playing the battle on the screen. The target
        // floor must be in fightParams by then: tests that open no battle set targetId themselves.
        FightService::fightParams.done = 1;
        FightService::getInstance()->DemoTowerFight();
    }
    /// Floors passed, tries left and resets left, as the server knows them and as the game does.
    std::array<int, 3> getStanding() {
        // The array is filled through the reference while the world is visited, in the same order
        // as in getShownStanding(), so the two can be compared as a whole.
        std::array<int, 3> standing;
        game.server.visit([&](World& world) { standing = {world.floorsBehind, world.towerTries, world.towerResets}; });
        return standing;
    }
    static std::array<int, 3> getShownStanding() {
        // The game keeps no number of passed floors that could be read here, so the floors with
        // that status are counted. The count ignores their order.
        const auto passed = std::ranges::count(DemontowerService::towerList, int(MyTower::Passed), &MyTower::status);
        return {int(passed), DemontowerService::resurrectionTimes, DemontowerService::resetTimes};
    }
    void tapFloor(int floor) {
        // The tag alone is not enough, since other nodes may carry the same small number; only a
        // menu item with that tag is a floor.
        game.tap(stage::find(
            [floor](Node* node) { return node->getTag() == floor && dynamic_cast<CustomMenuItem*>(node); }));
    }
};

TEST_F(TowerTest, VelmasNextFloorIsOpenToHer) {
    // Puts back the value of a freshly built World in place of the fixture's 3, so the test
    // follows that default even if it changes.
    game.server.visit([](World& world) { world.floorsBehind = World().floorsBehind; });
    enterTower();
    tapFloor(getShownStanding()[0]);
    game.waitUntil("the floor", stage::shows<DemonHeroCard>);
    EXPECT_TRUE(stage::findPicture("demontower/challengenormal.png")) << Game::getTexts();
}

TEST_F(TowerTest, AFloorIsReachedAndFoughtFor) {
    enterTower();
    EXPECT_EQ(DemontowerService::getNextTowerInfo().levelId, DemontowerService::getLevelId(3));
    // Three floors are passed, so tag 3 is the next floor and tag 4 lies one above it. Three
    // seconds must go by without a card before the lock counts as proven.
    tapFloor(4);
    game.wait(3);
    EXPECT_EQ(stage::find<DemonHeroCard>(), nullptr) << "the floor below is still locked";
    tapFloor(3);
    game.waitUntil("the floor", [] { return stage::find<DemonHeroCard>() != nullptr; });
    game.wait(0.6f);
    EXPECT_TRUE(game.showsText("Level 15 is needed"));
    game.tapPicture("common/close.png");
    game.wait(0.6f);

    // Only the game's copy of the level is raised, not the server's player. That is enough for the
    // challenge button to appear and for the battle to send its first request with this floor's
    // id.
    baseInfo.gameUserInfo["level"] = "15";
    tapFloor(3);
    game.waitForPicture("demontower/challengenormal.png");
    game.wait(0.6f);
    game.tapPicture("demontower/challengenormal.png");
    game.wait(1);
    ASSERT_NE(stage::find<Fight>(), nullptr);
    EXPECT_EQ(game.lastRequest(24, 2100).demontowerlevel().levelid(), DemontowerService::getLevelId(3));
}

TEST_F(TowerTest, TheFigureClimbsInSightHoweverSoonAFloorIsTapped) {
    game.server.visit([](World& world) { world.floorsBehind = 6; });
    // With six floors behind her, 6 is the next floor and 5 is one that is already passed, so both
    // kinds of target are tried.
    for (const int floor : {6, 5}) {
        Point stand;
        // The patient pass must come first: it records where the figure ends up, and the hasty
        // pass has to end at the same point. In the first pass the comparison is with itself and
        // proves nothing.
        for (const bool waits : {true, false}) {
            SCOPED_TRACE(testing::Message() << floor << waits);
            game.goTo(NextScene::Demontower);
            game.wait(waits ? 4 : 1);
            // Makes sure that the two passes really differ: after four seconds the figure is on
            // the stage, after one second it is not there yet.
            ASSERT_EQ(stage::shows<People>(), waits);
            tapFloor(floor);
            game.waitUntil("the floor", stage::shows<DemonHeroCard>);
            game.wait(4);
            ASSERT_TRUE(stage::shows<People>());
            if (waits) stand = stage::centerOf(stage::find<People>());
            EXPECT_EQ(stage::centerOf(stage::find<People>()), stand);
        }
    }
}

TEST_F(TowerTest, AFingerThatScrollsTheTowerOrStopsItSendsHerNowhere) {
    enterTower();
    // The point is computed anew at each use because the lock moves along with the scrolled tower.
    // It lies 60 to the right of the lock's centre, on the floor itself.
    const auto getFloor = [] { return stage::centerOf(stage::findPicture("demontower/lock.png")) + Point(60, 0); };
    stage::drag(getFloor(), getFloor() + Point(0, 60));
    game.step(3);
    // Comes only three steps after the drag, while the tower still glides, so this tap stops the
    // scrolling and must not count as a choice of floor.
    game.tap(getFloor());
    game.wait(4);
    EXPECT_FALSE(stage::shows<DemonHeroCard>());
    // A finger that slips by 15 still taps, unlike the drag by 60 above. The limit between a tap
    // and a scroll has to stay between these two.
    stage::drag(getFloor(), getFloor() + Point(0, 15));
    game.waitUntil("the floor", stage::shows<DemonHeroCard>);
}

TEST_F(TowerTest, AFloorThatOpensBeneathTheDeckWaitsForIt) {
    // Level 20 is above the 15 that this floor asks for, so the challenge button would work if the
    // tap below reached it. Without this the missing battle would prove nothing.
    baseInfo.gameUserInfo["level"] = "20";
    enterTower();
    tapFloor(3);
    // The pause is short enough for the deck to open before the floor's card does, which is the
    // order that this test is about.
    game.wait(0.4f);
    game.tapText("First group");
    game.waitUntil("the floor", [] { return stage::find<DemonHeroCard>() != nullptr; });
    game.wait(1);
    const Point elfOverChallenge{818, 130};
    // At this point an elf of the deck lies above the card's challenge button. The tap has to go
    // to the upper one: the feeding layer opens and no battle begins.
    game.tap(elfOverChallenge);
    game.wait(1);
    EXPECT_EQ(stage::find<Fight>(), nullptr);
    EXPECT_TRUE(stage::find<ElvesFeedLayer>());
}

TEST_F(TowerTest, ATryIsBoughtWhileTheFigureClimbs) {
    enterTower();
    // The gems are set on both sides so that the price can be checked: 560 before and 510 after,
    // which makes 50 for one try.
    game.server.visit([](World& world) { world.player.set_gamemoney(560); });
    baseInfo.gameUserInfo["game_money"] = "560";
    // Holding the answer fixes the order: the floor is tapped, the try is paid for, and the
    // purchase is confirmed only four seconds later. Neither may undo the other, so both the card
    // and the fourth try are expected.
    game.server.hold(22, 1800);
    tapFloor(3);
    game.tap(stage::findPicture("common/+.png", stage::find<DemontowerLayer>()));
    game.wait(0.6f);
    game.tapPicture("common/sure.png");
    game.wait(4);
    game.server.release(22, 1800);
    game.waitForText("4");
    EXPECT_TRUE(stage::shows<DemonHeroCard>());
    EXPECT_EQ(DemontowerService::resurrectionTimes, 4);
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "510");
    EXPECT_EQ(baseInfo.consumeLimits["tower_num"], "1");
}

/// The tower is asked again, unseen, while he uses it.
TEST_F(TowerTest, ABoughtTryStaysThoughAnOlderAnswerComesAfterIt) {
    enterTower();
    // This answer is asked for before the purchase and let go after it. Taken at its word, it
    // would put the tries back from 4 to 3.
    game.server.hold(24, 2000, 1);
    ASSERT_TRUE(DemontowerService::getInstance()->getMyTower());
    buyTry();
    game.waitForText("4");
    game.server.release(24, 2000);
    game.waitUntil("the tower", [] { return !DemontowerService::bRun; });
    EXPECT_EQ(getShownStanding(), (std::array{3, 4, 2}));
}

TEST_F(TowerTest, ATowerThatNamesNoTriesAndNoResetsHasNoneLeft) {
    enterTower();
    EXPECT_EQ(getShownStanding(), getStanding());
    // The reply names one floor and leaves tries and resets unset, which protobuf reads as 0. The
    // game has to take these zeros over instead of keeping the 3 and 2 from the first visit.
    game.server.answer(24, 2000, [](World&, const Request&, Response& reply) {
        reply.add_usedusertowerlevel()->set_levelid("2400101");
    });
    enterTower();
    EXPECT_EQ(getShownStanding(), (std::array{0, 0, 0}));
}

TEST_F(TowerTest, ABattleCostsATryOnlyWhenItIsLost) {
    struct Case {
        bool won;
        int errorCode;
        int tries;
        int status;
    };
    // Starting from three tries, a lost battle leaves 2, a refused one leaves 3 and the floor
    // open, and a won one leaves 3 and the floor passed.
    for (Case battle : {Case{false, 0, 2, MyTower::Failed}, Case{false, 10000, 3, MyTower::Open},
                        Case{true, 0, 3, MyTower::Passed}}) {
        enterTower();
        baseInfo.gameUserInfo["level"] = "50";
        fightNextFloor();
        // The record is copied as the lambda is made, before the closing request goes out, so the
        // reply repeats the same battle with only its outcome changed. The world is left alone,
        // and so each case starts again from three floors and three tries.
        game.server.answer(24, 2100, [=, record = FightService::battle](World&, const Request&, Response& reply) {
            *reply.mutable_battle() = record;
            reply.mutable_battle()->set_ishero1win(battle.won);
            if (battle.errorCode) refuse(reply, battle.errorCode);
        });
        endFight();
        game.waitUntil("the result", [] { return !FightService::bRun; });
        EXPECT_EQ(DemontowerService::resurrectionTimes, battle.tries) << "however long the result is looked at";
        // The tries are checked before and after this call, because a layer that took the try once
        // more on closing the battle would bring a loss from 2 down to 1.
        stage::find<DemontowerLayer>()->callBack(battle.won);
        game.wait(1);
        EXPECT_EQ(DemontowerService::resurrectionTimes, battle.tries);
        EXPECT_EQ(DemontowerService::towerList[3].status, battle.status);
        // The next case opens its battle with the same request and needs the server's real answer
        // for it.
        game.server.restore(24, 2100);
    }
}

TEST_F(TowerTest, WithoutATryNobodyFightsUntilOneIsBought) {
    game.server.visit([](World& world) {
        world.towerTries = 1;
        // With one point of attack and health each, her cards are sure to lose, and the defeat
        // takes the only try.
        for (protocol::UserCard& card : world.cards) card.set_atk(1), card.set_hp(1);
    });
    enterTower();
    baseInfo.gameUserInfo["level"] = "50";
    fightNextFloor();
    game.waitUntil("the defeat", stage::shows<FightEnd>, 60);
    stage::find<Fight>()->endBattle();
    game.wait(2);
    EXPECT_EQ(getShownStanding(), (std::array{3, 0, 2}));

    fightNextFloor();
    game.waitForText("You have no tries left today.");
    game.closeMessage();
    EXPECT_FALSE(stage::shows<Fight>());
    // The refused battle may cost nothing on either side: the server still has three floors, no
    // tries and two resets, and the game shows the same.
    EXPECT_EQ(getStanding(), (std::array{3, 0, 2}));
    EXPECT_EQ(getShownStanding(), getStanding());

    game.tap(stage::findPicture("common/+.png", stage::find<DemontowerLayer>()));
    game.wait(0.6f);
    game.tapPicture("common/sure.png");
    game.wait(1);
    EXPECT_TRUE(stage::findText("1", stage::find<DemontowerLayer>())) << "tries left";
    fightNextFloor();
    game.waitUntil("the battle", stage::shows<Fight>);
    // The battle has only begun, so the bought try is still there. It is the lost result that
    // takes a try, not the start.
    EXPECT_EQ(getStanding(), (std::array{3, 1, 2}));
}

TEST_F(TowerTest, AWinCountsThoughTheSessionIsLostBeforeTheBattleEnds) {
    game.server.visit([](World& world) {
        // An attack this high makes the win certain, so the standing at the end can be given
        // exactly.
        for (protocol::UserCard& card : world.cards) card.set_atk(5000);
    });
    enterTower();
    // He has been away, and the network woke later than he did.
    game.server.refuse(9, 922, errors::NoReply);
    game.returnAfter(700);
    game.closeMessage();
    game.server.restore(9, 922);
    baseInfo.gameUserInfo["level"] = "50";
    tapFloor(3);
    game.waitForPicture("demontower/challengenormal.png");
    game.wait(0.6f);
    game.tapPicture("demontower/challengenormal.png");
    game.waitForPicture("battle/fightleft.png");
    game.wait(0.1f);
    // The session goes after the battle has been opened and before its result is sent, so it is
    // the closing request that meets the loss.
    game.server.dropSession();
    game.tapPicture("battle/fightright2.png");
    game.waitUntil("the result", stage::shows<FightEnd>, 60);
    // One request opens the battle, and the closing one goes out twice because the session is gone
    // the first time. A win costs no try, hence 4 floors and still 3 tries.
    EXPECT_EQ(game.countRequests(24, 2100), 3);
    stage::find<Fight>()->endBattle();
    game.wait(3);
    EXPECT_EQ(getStanding(), (std::array{4, 3, 2}));
    EXPECT_EQ(getShownStanding(), getStanding());
}

TEST_F(TowerTest, ABattleGoesOnAfterALongRestAndCounts) {
    game.server.visit([](World& world) {
        for (protocol::UserCard& card : world.cards) card.set_atk(5000);
    });
    enterTower();
    baseInfo.gameUserInfo["level"] = "50";
    fightNextFloor();
    game.waitForPicture("battle/fightleft.png");
    // The rest falls into the middle of the battle, which has to go on afterwards and still report
    // its result.
    game.returnAfter(700);
    game.waitUntil("the result", stage::shows<FightEnd>, 60);
    stage::find<Fight>()->endBattle();
    game.wait(3);
    EXPECT_EQ(getStanding(), (std::array{4, 3, 2}));
    EXPECT_EQ(getShownStanding(), getStanding());
    // Floor 4 was locked while only three were passed. That it opens now shows that the win has
    // reached the tower's own menu and not just the numbers.
    tapFloor(4);
    game.waitUntil("the next floor", stage::shows<DemonHeroCard>);
}

TEST_F(TowerTest, AWinOnASlowLineCountsThoughTheSessionIsLostAndAPurchaseIsOwed) {
    game.server.visit([](World& world) {
        for (protocol::UserCard& card : world.cards) card.set_atk(5000);
        // The level is raised on the server too, so that player data fetched anew after the lost
        // session would not bring the game back below the level that the floor needs.
        world.player.set_level(50);
    });
    baseInfo.gameUserInfo["level"] = "50";
    enterTower();
    game.server.slowDown(2);
    // The server sells the try, but its answer never arrives. The game goes into the battle
    // without knowing whether it has paid.
    game.server.lose(22, 1800);
    game.tap(stage::findPicture("common/+.png", stage::find<DemontowerLayer>()));
    game.wait(0.6f);
    game.tapPicture("common/sure.png");
    game.closeMessage();
    game.waitUntilFree();
    fightNextFloor();
    game.waitForPicture("battle/fightright2.png");
    game.server.dropSession();
    game.tapPicture("battle/fightright2.png");
    game.waitUntil("the result", stage::shows<FightEnd>, 60);
    stage::find<Fight>()->endBattle();
    // The line is slow and the purchase is still to be settled, so this wait is long. Both must be
    // counted then: three floors and one won, three tries and one bought.
    game.wait(30);
    EXPECT_EQ(getStanding(), (std::array{4, 4, 2}));
    EXPECT_EQ(getShownStanding(), getStanding());
}

TEST_F(TowerTest, AFloorCountsAsItsResultSaysThoughTheRecordIsSentOnce) {
    for (auto [wins, endsNow] : {std::pair(true, false), {false, false}, {true, true}}) {
        SCOPED_TRACE(testing::Message() << wins << endsNow);
        game.server.visit([wins = wins](World& world) {
            for (protocol::UserCard& card : world.cards) card.set_atk(wins ? 5000 : 1);
        });
        enterTower();
        baseInfo.gameUserInfo["level"] = "50";
        fightNextFloor();
        // The opening request has already brought the record; from here on replies are empty. The
        // result must therefore come from the record that the game holds, whether the battle is
        // played out or cut short.
        game.server.answer(24, 2100, [](World&, const Request&, Response&) {});
        if (endsNow) game.tapPicture("battle/fightright2.png");
        game.waitUntil("the result", stage::shows<FightEnd>, 400);
        EXPECT_EQ(stage::find<FightEnd>()->won, wins);
        stage::find<Fight>()->endBattle();
        game.wait(3);
        // Only the game's side is compared, because the replaced answer never touches the world.
        // Entering the tower again brings the game back to three floors for the next case.
        EXPECT_EQ(getShownStanding(), wins ? (std::array{4, 3, 2}) : (std::array{3, 2, 2}));
        game.server.restore(24, 2100);
    }
}

TEST_F(TowerTest, AFloorsFruitComesAlsoToWhoHasNone) {
    game.server.visit([](World& world) {
        world.items.clear();
        for (protocol::UserCard& card : world.cards) card.set_atk(5000);
    });
    game.goTo(NextScene::Login);
    // The items were cleared on the server only; signing in again gives the game the same empty
    // store. The assertion below makes sure of it before the prize is counted.
    Newcomer(game).signInAgain();
    ASSERT_EQ(ElvesFeedService::getFruit(0).count, 0);
    enterTower();
    FightService::fightParams.targetId = DemontowerService::getLevelId(3);
    endFight();
    game.waitUntil("the result", [] { return !FightService::bRun; });
    ASSERT_TRUE(FightService::battle.ishero1win());
    EXPECT_EQ(ElvesFeedService::getFruit(0).count, 2);

    // Feeding both fruits is the proof that the server has them as well: it accepts the meal
    // without an error, and the count goes from 2 to 0.
    ASSERT_TRUE(ElvesFeedService::getInstance()->feed(baseInfo.userElves.begin()->first, 0, 2));
    game.waitUntil("the meal", [] { return !ElvesFeedService::bRun; });
    EXPECT_EQ(ElvesFeedService::errorCode, 0);
    EXPECT_EQ(ElvesFeedService::getFruit(0).count, 0);
}

TEST_F(TowerTest, AFightCountsHoweverLateItsAnswer) {
    enterTower();
    FightService::fightParams.targetId = DemontowerService::getLevelId(3);
    game.server.hold(24, 2100);
    endFight();
    game.wait(1);
    // These lines imitate a request that the game has given up: it no longer runs, carries an
    // error, and the layer is told of a defeat. The true answer is released only after that and
    // has to win.
    FightService::getInstance()->setRun(false);
    FightService::errorCode = 10000;
    stage::find<DemontowerLayer>()->callBack(false);
    game.wait(2);
    game.server.release(24, 2100);
    game.wait(2);
    const auto [floors, tries, resets] = getStanding();
    // Her cards are left as they are, so either outcome is accepted: a win makes four floors, a
    // loss leaves two tries. Only a standing that did not change at all would fail.
    EXPECT_TRUE(floors == 4 || tries == 2) << "it was fought";
    EXPECT_EQ(getShownStanding(), getStanding());
    // Locks hang on the floors above the next one, so each passed floor removes one: none passed
    // shows 9, three passed 6, four passed 5.
    EXPECT_EQ(stage::countPictures("demontower/lock.png"), 9 - floors);
}

TEST_F(TowerTest, TheBadgeKnowsWhetherThereIsAnythingToFight) {
    using Floors = std::vector<MyTower>;
    struct Case {
        Floors floors;
        int tries, resets, vipLevel;
        bool expected;
    };
    const MyTower passed{"1", MyTower::Passed};
    const MyTower failed{"2", MyTower::Failed};
    // In order: no floors, nothing to fight; a try and an unpassed floor; every floor passed,
    // where tries and resets do not help; no try but a reset, which counts from VIP level 8 and
    // not at 7.
    const Case cases[] = {
        {{}, 3, 3, 9, false},       {{passed, failed}, 1, 0, 0, true}, {{passed, passed}, 1, 1, 9, false},
        {{failed}, 0, 1, 7, false}, {{failed}, 0, 1, 8, true},
    };
    for (const Case& now : cases) {
        DemontowerService::towerList = now.floors;
        DemontowerService::resurrectionTimes = now.tries;
        DemontowerService::resetTimes = now.resets;
        baseInfo.vipLevel = now.vipLevel;
        EXPECT_EQ(DemontowerService::hasChallengeCount(), now.expected);
    }
}

TEST_F(TowerTest, AFailedRequestLeavesNoOldFloorBehind) {
    DemontowerService* service = DemontowerService::getInstance();
    const auto ask = [&] {
        // An ASSERT in a lambda leaves only the lambda, not the test, so the lines after ask()
        // still run when this one fails.
        ASSERT_TRUE(service->getRoundInfo("2400104"));
        EXPECT_FALSE(service->getMyTower()) << "one request at a time";
        game.waitUntil("the floor", [] { return !DemontowerService::bRun; });
    };
    ask();
    EXPECT_FALSE(DemontowerService::roundInfo.storyCards.empty());
    // The round info is static and outlives each request. The refused one has to empty what the
    // first brought, or the old floor's cards would pass for the new one's.
    game.server.refuse(24, 2200, 9999);
    ask();
    EXPECT_TRUE(DemontowerService::roundInfo.storyCards.empty());
}

TEST_F(TowerTest, VipPlayersMayBeginAgainBelow) {
    enterTower();
    EXPECT_FALSE(game.showsText("Reset"));
    // The button depends on the game's copy of the VIP level and is looked for again after a new
    // entry, since the layer on the stage was built for the old level.
    baseInfo.vipLevel = 10;
    enterTower();
    beginAnew();
    game.wait(2);
    EXPECT_EQ(DemontowerService::getNextTowerInfo().levelId, DemontowerService::getLevelId(0));
    EXPECT_EQ(getShownStanding(), (std::array{0, 3, 1}));

    // The first reset has taken the world back to no floors, so three are put back. With no resets
    // left, the refusal must leave floors and tries as they are.
    game.server.visit([](World& world) {
        world.floorsBehind = 3;
        world.towerResets = 0;
    });
    enterTower();
    beginAnew();
    game.waitForText("You have no resets left today.");
    game.closeMessage();
    EXPECT_EQ(getStanding(), (std::array{3, 3, 0}));
    EXPECT_EQ(getShownStanding(), getStanding());
}

TEST_F(TowerTest, WhoPaysForTheLevelInTheTowerMayBeginAgainAtOnce) {
    game.server.visit([](World& world) {
        world.player.set_viplevel(9);
        // The total stands just short of the next VIP level, so that a single small purchase
        // crosses it. Level 9 does not show the button, and the new level does.
        world.boughtMoney = 9999;
    });
    baseInfo.vipLevel = 9;
    baseInfo.buyMoney = 9999;
    enterTower();
    EXPECT_FALSE(game.showsText("Reset"));
    RechargeValue::open();
    game.tapText("6 CNY");
    game.answerChannel(true);
    game.waitForText("Thank you! Your gems have arrived.");
    game.closeMessage();
    game.tap({1088, 592});
    game.wait(1);
    // The tower has not been entered again since the purchase, so the layer that is already open
    // must have added its resets by itself.
    EXPECT_TRUE(stage::findText("2", stage::find<DemontowerLayer>())) << "resets left";
    beginAnew();
    game.wait(2);
    EXPECT_EQ(getShownStanding(), (std::array{0, 3, 1}));
}

TEST_F(TowerTest, AResetCountsHoweverLateItsAnswer) {
    enterTowerThatResets();
    game.server.hold(24, 2300);
    beginAnew();
    game.waitUntil("it to be given up", [] { return !DemontowerService::bRun; });
    game.closeMessage();
    // The game believes that the reset failed, and she opens the fourth floor as before. When the
    // late answer arrives, this card must close, because the next floor is now the first.
    tapFloor(3);
    game.waitUntil("the floor", stage::shows<DemonHeroCard>);
    game.server.release(24, 2300);
    game.wait(3);
    EXPECT_EQ(getShownStanding(), (std::array{0, 3, 1}));
    EXPECT_FALSE(stage::shows<DemonHeroCard>()) << "its button would begin the battle for the first floor";
    EXPECT_EQ(stage::countPictures("demontower/lock.png"), 9);
    EXPECT_EQ(stage::countPictures("demontower/currentlevel.png"), 0);
    EXPECT_TRUE(stage::findText("1", stage::find<DemontowerLayer>())) << "resets left";

    // The tower has told of it since.
    game.server.visit([](World& world) { world.floorsBehind = 2; });
    enterTower();
    game.server.hold(24, 2300);
    beginAnew();
    game.waitUntil("it to be given up", [] { return !DemontowerService::bRun; });
    enterTower();
    // The world has taken the second reset too, and this fresh look at the tower already shows it.
    // The late answer that follows speaks of the same reset and must not be counted once more.
    EXPECT_EQ(getShownStanding(), (std::array{0, 3, 0}));
    game.server.release(24, 2300);
    game.wait(3);
    EXPECT_EQ(getShownStanding(), (std::array{0, 3, 0}));
    EXPECT_EQ(stage::countPictures("demontower/lock.png"), 9);
    EXPECT_EQ(stage::countPictures("demontower/currentlevel.png"), 0);
}

TEST_F(TowerTest, WhatIsDoneUnheardShowsThoughTheTowersOwnAnswerIsLostToo) {
    enterTowerThatResets();
    // Gives the game time to find out by itself, closes whatever messages have come, and then
    // compares four things: the server, the game's numbers, the locks and the texts on the layer.
    const auto expectNews = [this](std::array<int, 3> standing) {
        game.wait(45);
        while (stage::shows<CustomMessageBox>()) game.closeMessage();
        EXPECT_EQ(getStanding(), standing);
        EXPECT_EQ(getShownStanding(), standing);
        EXPECT_EQ(stage::countPictures("demontower/lock.png"), 9 - standing[0]);
        for (const int left : {standing[1], standing[2]})
            EXPECT_TRUE(stage::findText(std::to_string(left), stage::find<DemontowerLayer>())) << left;
    };
    game.server.lose(22, 1800);
    game.server.lose(24, 2000);
    game.tap(stage::findPicture("common/+.png", stage::find<DemontowerLayer>()));
    game.wait(0.6f);
    game.tapPicture("common/sure.png");
    expectNews({3, 4, 2});

    game.server.lose(24, 2300);
    // Goes on from the first half: the bought fourth try outlives the reset, which takes the three
    // floors and one of the two resets.
    game.server.lose(24, 2000);
    beginAnew();
    expectNews({0, 4, 1});
}

/// Seconds for which the line has been back as he agrees to the next.
class LostReset : public TowerTest, public testing::WithParamInterface<int> {};

TEST_P(LostReset, IsNotSpentTwice) {
    enterTowerThatResets();
    const auto openReset = [this] {
        game.tapText("Reset");
        game.wait(0.6f);
    };
    payAgainAfterSilence(
        game, 24, 2300, openReset, [this] { game.tapText("OK"); }, float(GetParam()));
    game.wait(2);
    // She agreed twice but only one reset may be gone, so one of two is left. The deliberate reset
    // further down then spends the last, which shows that a truly new one is not swallowed.
    EXPECT_EQ(getStanding(), (std::array{0, 3, 1}));
    EXPECT_EQ(getShownStanding(), getStanding());
    EXPECT_EQ(stage::countPictures("demontower/lock.png"), 9);
    beginAnew();
    game.wait(2);
    EXPECT_EQ(getStanding(), (std::array{0, 3, 0}));
}

INSTANTIATE_TEST_SUITE_P(Seconds, LostReset, testing::Values(0, 8));

/// While the question stands, the tower behind it stays as it was.
TEST_F(TowerTest, WhoThinksLongAboutAnotherResetIsToldOfTheOneThatHeDidNotHearOf) {
    enterTowerThatResets();
    game.server.slowDown(1);
    askUnheard(game, 24, 2300, [this] { beginAnew(); });
    game.tapText("Reset");
    // The question stays open long enough for the game to learn about the first reset behind it.
    // Agreeing then brings the news of that one instead of spending another.
    game.wait(20);
    game.tapText("OK");
    game.waitForText(Settled, 1);
}

TEST_F(TowerTest, ABattleWaitsUntilTheGameKnowsWhatWasPaidAndIsFoughtThen) {
    game.server.visit([](World& world) {
        for (protocol::UserCard& card : world.cards) card.set_atk(5000);
        world.player.set_level(50);
    });
    baseInfo.gameUserInfo["level"] = "50";
    enterTower();
    buyTryIntoSilence();
    game.server.hold(9, 928);
    reconnect(game);
    fightNextFloor();
    // While the answer about the purchase is held, no battle request may leave, and the loading
    // cover shows that the tap was taken.
    EXPECT_EQ(game.countRequests(24, 2100), 0);
    EXPECT_TRUE(BaseLayer::isLoading());
    game.server.restore(9, 928);
    // She does not tap the floor again: the battle that was waiting begins by itself once the
    // answer is let through.
    game.tapPicture("battle/fightright2.png");
    game.waitUntil("the result", stage::shows<FightEnd>, 60);
    stage::find<Fight>()->endBattle();
    game.wait(10);
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
    EXPECT_EQ(getStanding(), (std::array{4, 4, 2}));
    EXPECT_EQ(getShownStanding(), getStanding());
}

TEST_F(TowerTest, ABattleThatDidNotBeginForWantOfAnAnswerBeginsAtTheNextTap) {
    game.server.visit([](World& world) { world.player.set_level(50); });
    baseInfo.gameUserInfo["level"] = "50";
    enterTower();
    repeatAfterSilence(game, 24, 2100, [this] { fightNextFloor(); });
    game.waitUntil("the result", stage::shows<FightEnd>, 120);
}

TEST_F(TowerTest, AFloorThatSheLooksAtStaysAndTheTowerIsTrueAfterIt) {
    enterTower();
    buyTryIntoSilence();
    reconnect(game);
    tapFloor(3);
    game.waitUntil("the floor", stage::shows<DemonHeroCard>);
    // News of the bought try may arrive while the card is open, but it must not close it. The
    // tower behind is checked for the fourth try only after she has closed the card herself.
    game.wait(15);
    ASSERT_TRUE(stage::shows<DemonHeroCard>());
    game.tap(stage::findPicture("common/close.png", stage::find<DemonHeroCard>()));
    game.waitUntil("the tries that are left", [] { return stage::findText("4", stage::find<DemontowerLayer>()); });
}

TEST_F(TowerTest, SheGetsToTheFloorThatSheHasTappedWhateverIsLearntMeanwhile) {
    enterTower();
    game.server.hold(9, 928);
    askUnheard(game, 22, 1800, [this] { buyTry(); });
    // Scrolls the tower so that its lowest floor can be tapped. The held answer is let through
    // half a second after that tap, while she is still on her way.
    stage::drag({500, 200}, {500, 560});
    game.wait(2);
    tapFloor(0);
    game.wait(0.5f);
    game.server.restore(9, 928);
    game.waitUntil("the floor", stage::shows<DemonHeroCard>);
    EXPECT_TRUE(stage::findText("4", stage::find<DemontowerLayer>())) << "tries";
}

TEST_F(TowerTest, AResetTakesTheFloorThatWasReachedBeforeIt) {
    baseInfo.vipLevel = 10;
    // Both orders are tried: the card is open before she agrees to the reset, or the reset's
    // answer is held until she has had time to arrive. In either case no card may remain.
    for (const bool arrivesFirst : {true, false}) {
        SCOPED_TRACE(arrivesFirst);
        // The first pass ends with a reset, so the floors are put back. The two resets that the
        // world grants are just enough for both passes.
        game.server.visit([](World& world) { world.floorsBehind = 3; });
        enterTower();
        if (!arrivesFirst) game.server.hold(24, 2300);
        tapFloor(3);
        game.tapText("Reset");
        game.wait(arrivesFirst ? 3 : 0.6f);
        EXPECT_EQ(stage::shows<DemonHeroCard>(), arrivesFirst);
        game.tapText("OK");
        game.wait(2);
        game.server.release(24, 2300);
        game.wait(2);
        EXPECT_EQ(stage::countPictures("demontower/lock.png"), 9);
        EXPECT_FALSE(stage::shows<DemonHeroCard>());
    }
}

TEST_F(TowerTest, TheFloorsComeAsSoonAsTheLoginHasItsOwnAnswer) {
    game.server.hold(24, 2000, 1);
    // This look at the tower is still under way when the scene opens. Since the service runs one
    // request at a time, the layer has to make do with the answer to this one.
    ASSERT_TRUE(DemontowerService::getInstance()->getMyTower()) << "as the login does";
    game.goTo(NextScene::Demontower);
    // Tapped before the true standing is known. The floors that come later must not lead this
    // early tap to a card.
    tapFloor(0);
    game.wait(1);
    game.server.release(24, 2000);
    game.wait(4);
    EXPECT_FALSE(stage::shows<DemonHeroCard>()) << "its button would begin the battle for the fourth floor";
    EXPECT_TRUE(stage::find<People>());
    EXPECT_EQ(stage::countPictures("demontower/lock.png"), 6);
    EXPECT_TRUE(stage::findText("3", stage::find<DemontowerLayer>())) << "tries left";
}

TEST_F(TowerTest, TheFloorsComeThoughTheLoginsOwnLookIsLost) {
    game.server.lose(24, 2000);
    ASSERT_TRUE(DemontowerService::getInstance()->getMyTower());
    game.goTo(NextScene::Demontower);
    // The limit of three seconds is part of the test: the layer has to ask again soon after the
    // login's answer is lost.
    game.waitUntil(
        "the floors", [] { return stage::countPictures("demontower/lock.png") == 6; }, 3);
}

TEST_F(TowerTest, ATowerWhoseAnswerIsLostComesAllTheSameAndSellsNothingBefore) {
    const auto tapPlus = [this] {
        game.tap(stage::findPicture("common/+.png", stage::find<DemontowerLayer>()));
        game.wait(1);
    };
    game.server.hold(24, 2000);
    game.goTo(NextScene::Demontower);
    game.closeMessage();
    // The plus is tapped once before the tower is known and once after; only the second tap may
    // open the box with the price.
    tapPlus();
    EXPECT_FALSE(stage::shows<CustomConfirmBoxMoney>()) << "nobody knows how many tries she has";
    game.server.restore(24, 2000);
    game.waitUntil("the floors", [] { return stage::countPictures("demontower/lock.png") == 6; });
    EXPECT_TRUE(stage::findText("3", stage::find<DemontowerLayer>())) << "tries left";
    game.wait(4);
    while (stage::shows<CustomMessageBox>()) game.closeMessage();
    tapPlus();
    EXPECT_TRUE(stage::shows<CustomConfirmBoxMoney>());
}

TEST_F(TowerTest, WhoLeavesWhileTheFigureClimbsTakesNoCoverAlong) {
    enterTower();
    tapFloor(3);
    // Long enough for her to have set out and too short for her to arrive, so she leaves in the
    // middle of the climb.
    game.wait(1.1f);
    game.server.hold(24, 2200);
    game.tapPicture("common/return.png");
    game.waitForScene(int(NextScene::Main));
    game.wait(2);
    EXPECT_FALSE(BaseLayer::isLoading());
    // The request for the floor's details may not go out at all: once the tower is left, the end
    // of the climb must not happen any more.
    EXPECT_EQ(game.countRequests(24, 2200), 0);
}

TEST_F(TowerTest, TriesAreBackTheNextDay) {
    game.server.visit([](World& world) { world.towerTries = world.towerResets = 0; });
    enterTower();
    ASSERT_EQ(getShownStanding(), (std::array{3, 0, 0}));
    // Moves the server's clock one day ahead, 86400 seconds. Tries and resets are filled up to 3
    // and 2 again, while the passed floors stay.
    game.server.visit([](World& world) { world.war.clock = [] { return clockSeconds() + 86400; }; });
    enterTower();
    EXPECT_EQ(getShownStanding(), (std::array{3, 3, 2}));
}

TEST_F(TowerTest, WhoFindsNoTrialsIsToldWhy) {
    game.goTo(NextScene::Main);
    game.wait(1);
    game.server.hold(6, 610);
    FactorManage::getScene()->addChild(new HeroTrial(-132), 200);
    game.closeMessage();
    game.tapPicture("common/close.png");
    game.wait(1);
    EXPECT_FALSE(stage::shows<HeroTrial>());
}

TEST_F(TowerTest, TrialsAskForExploitsAndForANewDay) {
    // The values fit the three trials: 5000 exploits are too few for the third, which wants 10000,
    // the stars mark the first as passed, and the second is left to be fought.
    baseInfo.gameUserInfo["exploit_point"] = "5000";
    game.server.visit([](World& world) { world.levelStars["19990010101"] = 3; });
    game.goTo(NextScene::Main);
    game.wait(1);
    auto* town = FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag);
    const auto openTrials = [&] {
        town->addChild(new HeroTrial(-132), 200);
        game.waitForText("Wits");
        game.wait(0.6f);
    };
    openTrials();
    game.tapPicture("bg/image/trial3.png");
    game.waitForText("This master only sees players with 10000 exploits.", 1);
    game.tapPicture("bg/image/trial1.png");
    game.waitForText("You have passed this trial already.", 1);
    stage::find<CustomMessageBox>()->okMenuItemCallback();
    game.wait(0.6f);
    game.tapPicture("bg/image/trial2.png");
    game.wait(1);
    EXPECT_EQ(stage::find<HeroTrial>(), nullptr);
    // It goes on after a long rest.
    game.returnAfter(700);
    game.waitUntil("the result", stage::shows<FightEnd>, 120);
    // Opening and ending the trial's battle account for the two requests. The long rest in between
    // must not add a third.
    EXPECT_EQ(game.countRequests(6, 609), 2);
}
