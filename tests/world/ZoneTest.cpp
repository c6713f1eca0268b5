// Inside a zone: the figure, the demons and the other players, chests, the god skill and the tutorial's triggers.

#include <algorithm>
#include <functional>
#include <ostream>

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "data/SetupBase.h"
#include "events/ChestShow.h"
#include "events/WorldNotice.h"
#include "frame/helpers/ImageHelpers.h"
#include "home/ConsumeService.h"
#include "support/LostAnswer.h"
#include "tutorial/GuideLayer.h"
#include "world/ExactSearch.h"
#include "world/Information.h"
#include "world/MapTest.h"

namespace {

using enum GuideLayer::Lesson;

// Ends the lesson that is running, without playing it. std::exchange hands over the old step as
// the index and sets guideStep to 0 at once, so the right entry is marked 2, the mark that the
// tests expect of a lesson she no longer needs. Call it only while a lesson runs, or entry 0 is
// marked instead.
void dropGuide() {
    baseInfo.guideSteps[std::exchange(baseInfo.guideStep, 0)] = 2;
    MapPlayer::getMap()->removeChildByTag(GuideLayer::Tag);
}

/// By 8 points. Her figure runs there, to the right edge.
void tapBesideLastButton(Game& game) {
    const Node* button = MapPlayer::findButton(WorldLayer::AidButton);
    // From the centre, half the height reaches the upper edge and 8 more lead past it: a button 60
    // high is tapped 38 above its centre.
    game.tap(stage::centerOf(button) + Point(0, button->getBoundingBox().height / 2 + 8));
}

// What the chest tests share. The helpers build on one another: winChest() ends with win(), so it
// leaves her in the zone with the result closed and the chest on the ground.
class Zone : public MapTest {
protected:
    // Sets the level to 1 first, which she beats. It leaves chestEvery alone, so after winChest()
    // a further win() can bring another chest.
    void win() {
        changeWar([](War& war) { war.roaming = {1}; });
        velma.attackDemon();
        velma.leaveResult();
    }
    /// In a zone where each won battle leaves one.
    void winChest() {
        beAlone();
        changeWar([](War& war) { war.chestEvery = 1; });
        enterZone();
        win();
    }
    // The server still empties the chest, but its answer never arrives. A message is then on the
    // screen, and the caller has to close it.
    void openChestUnheard() {
        game.server.lose(11, 2500);
        velma.press(Map::ChestButton);
    }
    /// As the result on the screen names it.
    static int getAssaultCost() {
        // The cost has no name of its own. It is read two children after its caption, so this
        // depends on the order in which the result adds them.
        const auto& parts = stage::findText("Next assault")->getParent()->getChildren();
        const auto caption = std::ranges::find_if(parts, stage::isText("Next assault"));
        return std::stoi(stage::textOf(caption[2]));
    }
};

TEST_F(Zone, TheFigureRunsWhereThePlayerTapsOrDrags) {
    baseInfo.gameUserInfo["move"] = "0";  // no battle comes in between
    enterZone();
    EXPECT_EQ(SetupBase().getSetup("zone"), "1");
    EXPECT_FALSE(shows(Map::SearchButton)) << "that is for VIP 4";
    // Further left than any demon hovers.
    game.tap(Point(208, 120));
    // The middle of the screen is the map's origin: 208 - 568 = -360 and 120 - 320 = -200. The
    // figure stands 78.75 above the tapped point, and the marker lies 68 below the figure's
    // position.
    EXPECT_EQ(stage::findPicture("people/target/00001.png")->getPosition(), Point(-360, -200 + 78.75f - 68));
    game.wait(2);
    EXPECT_EQ(MapPlayer::getFigure()->getPosition(), Point(-360, -200 + 78.75f));
    // Where the drag ends is what counts: 188 - 568 = -380 and 220 - 320 = -100.
    stage::drag({208, 120}, {188, 220}, 20);
    game.wait(2);
    EXPECT_EQ(MapPlayer::getFigure()->getPosition(), Point(-380, -100 + 78.75f));

    // She leaves while her figure walks over the edge.
    game.tap(Point(100, 220));
    // Long enough for her to be under way, too short to arrive, so the zone is left in the middle
    // of a run. The run must not take her anywhere afterwards.
    game.wait(0.7f);
    velma.press(Map::ReturnButton);
    game.wait(2);
    EXPECT_FALSE(MapPlayer::getFigure());
    EXPECT_TRUE(shows(Map::ZoneOpen) && shows(Map::HomeButton));
}

TEST_F(Zone, OtherPlayersBeatDemonsAndWalkOn) {
    enterZone();
    // Her own figure is one of the People, so two mean that somebody else is there. Who comes
    // along differs from visit to visit, hence the walk in and out until it happens.
    while (stage::findAll<People>().size() < 2) {
        velma.press(Map::ReturnButton);
        velma.press(Map::ZoneOpen);
    }
    const size_t before = MapPlayer::getDemons().size();
    game.waitUntil(
        "a demon to fall", [=] { return MapPlayer::getDemons().size() < before; }, 120);
    // Request 1109 is sent for her own battles. With none sent, the demon can only have fallen to
    // another player.
    EXPECT_EQ(game.countRequests(11, 1109), 0);
}

TEST_F(Zone, ATapThatLeadsToNoBattleLetsTheDemonGo) {
    beAlone();
    enterZone();
    TouchTarget* demon = MapPlayer::getDemons().back();
    // Only the client's stamina is set to 0, so it turns the battle down by itself. The demon was
    // paused by the tap and has to move again once the message is closed.
    baseInfo.gameUserInfo["move"] = "0";
    game.tap(demon);
    game.waitForText("You do not have enough stamina.");
    game.closeMessage();
    EXPECT_FALSE(demon->areActionsPaused());

    baseInfo.gameUserInfo["move"] = "9";
    game.tap(demon);
    // The pop-up opens while she is still running to the demon. Her arrival must then release the
    // demon instead of starting the battle.
    velma.press(Map::TaskButton);
    game.wait(5);
    EXPECT_FALSE(demon->areActionsPaused());
    EXPECT_EQ(game.countRequests(11, 1109), 0) << "no battle begins under a pop-up";
}

TEST_F(Zone, TwoQuickTapsOnADemonAreOneAttack) {
    beAlone();
    enterZone();
    // The place is taken once, so that both taps land on the same spot, 0.15 seconds apart.
    const Point demon = stage::centerOf(MapPlayer::getDemons().back());
    for (int tap = 0; tap < 2; ++tap) {
        game.tap(demon);
        game.wait(0.15f);
    }
    EXPECT_TRUE(MapPlayer::getFigure()->isAttacking()) << "she runs on, and into the next one after the battle";
}

TEST_F(Zone, AWonBattleBringsWhatItsResultPromises) {
    beAlone();
    // Level 1 brings 450 gold and 2 reels, level 4 brings 1800 gold and 5 reels. The attack of
    // 5000 lets her win both in one battle, as all the rewards are counted together.
    for (int level : {1, 4}) {
        game.server.visit([level](World& world) {
            world.war.roaming = {level};
            for (protocol::UserCard& card : world.cards) card.set_atk(5000);
        });
        enterZone();
        // Read after the zone is entered, so that only the battle can make the difference.
        const int gold = getOwn("game_gold"), reels = getOwn("reel");
        velma.attackDemon();
        EXPECT_EQ(getOwn("game_gold"), gold + 450 * level) << "as finder, hero and slayer";
        EXPECT_EQ(getOwn("reel"), reels + 1 + level) << "as finder and slayer";
        game.goTo(NextScene::Main);
    }
}

TEST_F(Zone, AnAssaultCostsWhatTheResultBeforeItSays) {
    beAlone();
    game.server.visit([](World& world) {
        world.war.roaming = {4};
        for (protocol::UserCard& card : world.cards) card.set_atk(5000);
    });
    enterZone();
    velma.attackDemon();
    for (int assaults = 1; assaults <= 2; ++assaults) {
        // Both are read from before the assault, since the next result shows a new price. The
        // second round thus checks that price too, and the count goes from 50 to 49 and then 48.
        const int move = getOwn("move"), cost = getAssaultCost();
        // The old result has to be gone before the battle is watched. Otherwise it could be taken
        // for the result of the assault.
        const Weak<FightEnd> before = stage::find<FightEnd>();
        game.tapText("Fight on");
        game.waitUntil("the assault", [&] { return !before; });
        velma.watchBattle();
        EXPECT_EQ(getOwn("move"), move - cost);
        EXPECT_EQ(getOwn("assault_count"), 50 - assaults);
    }
}

TEST_F(Zone, WhoHasHitBackWithoutAnAnswerLearnsTheNextPriceFromHerList) {
    beAlone();
    // Level 5 is more than she can beat, so the demon is still there to be hit again.
    changeWar([](War& war) { war.roaming = {5}; });
    enterZone();
    velma.attackDemon();
    // The server counts this assault though she never hears of it. The price she knew is therefore
    // out of date, and the list has to tell her the new one, 4.
    game.server.lose(11, 1122);
    game.tapText("Hit back");
    game.closeMessage();
    const int move = getOwn("move");
    payOnceTold(game, [this] {
        velma.press(Map::MyDemonsButton);
        ASSERT_TRUE(stage::shows<Information>()) << Game::getTexts();
        EXPECT_TRUE(stage::findText("4", stage::find<Information>()));
        velma.pressPicture("world/fight.png");
    });
    velma.watchBattle();
    EXPECT_EQ(getOwn("move"), move - 4);
}

TEST_F(Zone, WhoHasHelpedWithoutAnAnswerReadsTheNextPriceAndFightsOn) {
    beAlone();
    enterZone();
    game.server.visit([](World& world) {
        for (protocol::UserCard& card : world.cards) card.set_hp(1);
    });
    // The same two presses are needed twice: once for the fight whose answer is lost, and once
    // inside payOnceTold(), where the new price comes up.
    const auto help = [this] {
        velma.press(Map::AidButton);
        velma.pressPicture("world/fight.png");
    };
    game.server.lose(11, 1122);
    help();
    game.closeMessage();
    // Read after the lost fight, so the 2 below are the price of the second one alone.
    const int move = getOwn("move");
    payOnceTold(game, help);
    velma.watchBattle();
    EXPECT_EQ(getOwn("move"), move - 2);
}

TEST_F(Zone, ASearchWhoseAnswerIsLostIsPaidForOnce) {
    // The search needs VIP 4 on both sides: the server checks its own player, while the button
    // follows the client's baseInfo, which does not hear of a change made here.
    game.server.visit([](World& world) { world.player.set_viplevel(4); });
    baseInfo.vipLevel = 4;
    enterZone();
    const int gems = getOwn("game_money");
    const auto choose = [this] {
        velma.press(Map::SearchButton);
        game.tap(Point(560, 200));
        game.wait(0.6f);
    };
    // The order is sent a second time after the silence, yet only 5 gems may go in all. The battle
    // afterwards shows that she can go on as usual.
    payAgainAfterSilence(game, 11, 1111, choose, [this] { game.tapPicture("common/sure.png"); });
    EXPECT_EQ(getOwn("game_money"), gems - 5);
    velma.attackDemon();
}

TEST_F(Zone, OneChestLiesAtATimeAndStaysUntilItIsOpened) {
    winChest();
    const Point place = stage::centerOf(MapPlayer::findButton(Map::ChestButton));
    win();
    // The second battle is won while the first chest still lies there. It is reported with 0 as
    // its end, and the button stays where it was.
    EXPECT_EQ(game.lastRequest(11, 1109).end(), 0);
    EXPECT_EQ(stage::centerOf(MapPlayer::findButton(Map::ChestButton)), place);

    game.server.refuse(11, 2500, 9999);
    velma.press(Map::ChestButton);
    game.closeMessage();
    game.server.restore(11, 2500);
    velma.press(Map::ChestButton);
    // These taps hit the spot where the chest has just been opened. Only two requests may be
    // counted: the refused one and the one that worked.
    for (int taps = 0; taps < 2; ++taps) game.tap(place);
    game.wait(1);
    EXPECT_EQ(game.countRequests(11, 2500), 2);

    // The chest is gone by now, so one that shows up after this battle could only come from the
    // battle that was refused.
    game.server.refuse(11, 1109, 9999);
    game.tap(MapPlayer::getDemons().back());
    game.closeMessage();
    EXPECT_FALSE(shows(Map::ChestButton)) << "a refused battle leaves none";
}

TEST_F(Zone, AChestThatIsHeardOfLateIsGone) {
    winChest();
    // The answer is kept back, not lost. Until it comes nobody knows whether the chest is empty,
    // so the button stays, and it goes when the answer is released.
    game.server.hold(11, 2500);
    velma.press(Map::ChestButton);
    game.closeMessage();
    EXPECT_TRUE(shows(Map::ChestButton));
    game.server.release(11, 2500);
    game.wait(2);
    EXPECT_FALSE(shows(Map::ChestButton));
}

TEST_F(Zone, AChestWhoseAnswerIsLostIsGoneAndWhatWasInItIsHers) {
    winChest();
    const int gold = getOwn("game_gold");
    openChestUnheard();
    game.closeMessage();
    // Time for the game to find out by itself what became of the chest. The 800 gold must arrive
    // once, and without a message.
    game.wait(15);
    EXPECT_EQ(getOwn("game_gold"), gold + 800);
    EXPECT_FALSE(shows(Map::ChestButton));
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();

    // One that she has not got is opened after all.
    win();
    openChestUnheard();
    // Puts the chest back on the server, as if the request had never reached it. Asking again then
    // really opens it, and its contents are shown.
    changeWar([](War& war) { war.chestLies = true; });
    game.closeMessage();
    game.wait(15);
    EXPECT_TRUE(stage::shows<ChestShow>());
    EXPECT_FALSE(shows(Map::ChestButton));
}

TEST_F(Zone, AChestThatSheHasEmptiedUnheardIsNobodyElses) {
    winChest();
    const int gold = getOwn("game_gold");
    // Two answers are lost this time, so two messages have to be closed. Her later press may find
    // the chest empty, but it must not complain or pay the 800 gold twice.
    game.server.lose(11, 2500, 2);
    velma.press(Map::ChestButton);
    game.closeMessage();
    game.closeMessage();
    game.wait(15);
    velma.press(Map::ChestButton);
    game.wait(2);
    EXPECT_EQ(getOwn("game_gold"), gold + 800);
    EXPECT_FALSE(shows(Map::ChestButton));
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
}

TEST_F(Zone, AChestThatNobodyAnswersForDoesNotCoverTheZoneAgainAndAgain) {
    winChest();
    // More lost answers than the game asks for aloud. After the two messages it may go on asking,
    // but no second of the next 40 may show the loading cover.
    game.server.lose(11, 2500, 9);
    velma.press(Map::ChestButton);
    game.closeMessage();
    game.closeMessage();
    for (int second = 0; second < 40; ++second) {
        game.wait(1);
        EXPECT_FALSE(BaseLayer::isLoading());
    }
    velma.press(Map::ReturnButton);
    velma.press(Map::ZoneOpen);
    EXPECT_TRUE(shows(Map::ChestButton)) << "it may still be full";
}

TEST_F(Zone, AChestWaitsForHerAfterOneWhoseAnswerWasLost) {
    winChest();
    openChestUnheard();
    game.closeMessage();
    velma.press(Map::ReturnButton);
    // The first chest is settled while she is out of the zone, before the second one is won.
    game.wait(15);
    velma.press(Map::ZoneOpen);
    win();
    // Another lost answer, this time the god skill's. What the game does to recover from it must
    // not take the new chest away.
    game.server.lose(9, 926);
    velma.press(Map::PowerButton);
    game.closeMessage();
    game.wait(15);
    EXPECT_TRUE(shows(Map::ChestButton));
}

TEST_F(Zone, AWonChestIsThereHoweverLateItsBattleIsHeardOf) {
    beAlone();
    for (const bool fightsOn : {false, true}) {
        SCOPED_TRACE(fightsOn);
        changeWar([](War& war) {
            war.chestEvery = 1;
            war.roaming = {1, 5};  // she beats the first, and no other
            // The second round has to begin with the level 1 demon again.
            war.met = 0;
        });
        enterZone();
        // Holds one battle only. The second demon's request gets through, so the first answer can
        // arrive in the middle of the next battle.
        game.server.hold(11, 1109, 1);
        game.tap(MapPlayer::getDemons().back());
        game.closeMessage();
        if (fightsOn) {
            game.tap(MapPlayer::getDemons().back());
            game.waitUntil("the next battle", stage::shows<Fight>);
            game.wait(3);
        }
        game.server.release(11, 1109);
        game.wait(1);
        if (fightsOn) {
            velma.watchBattle();
            velma.leaveResult();
        }
        velma.press(Map::ChestButton);
        EXPECT_TRUE(stage::shows<ChestShow>());
        game.goTo(NextScene::Main);
    }
}

// Runs one chest after another through the ways an opening can end. The same refusal, 4711, means
// two things: on a first press the chest stays, but after an unheard press it goes, since she may
// well have emptied it herself.
TEST_F(Zone, AChestGoesOnceSheHasHadItAndStaysBehindWhenItIsRefused) {
    struct Case {
        const char* name;
        bool isUnheard;
        int refusal;
        bool opens, liesOn;
    };
    beAlone();
    changeWar([](War& war) { war.chestEvery = 1; });
    for (const Case& chest : {Case{"honest", false, 0, true, false},
                              {"refused", false, 4711, false, true},
                              {"unheard, and still full", true, 0, true, false},
                              {"unheard, and empty", true, 1304, false, false},
                              {"unheard, and empty in another server's words", true, 4711, false, false},
                              {"honest after all that", false, 0, true, false}}) {
        SCOPED_TRACE(chest.name);
        game.goTo(NextScene::World);
        velma.press(Map::ZoneOpen);
        // This holds even after the refused case, whose chest was still lying there when she left.
        EXPECT_FALSE(shows(Map::ChestButton)) << "the one before";
        win();
        ASSERT_TRUE(shows(Map::ChestButton));

        // The order matters. The first request is lost, then the chest is put back, then the
        // refusal is set, and only then is the message closed, which lets the game ask again. A
        // refusal set earlier would meet the first request instead.
        if (chest.isUnheard) {
            openChestUnheard();
            changeWar([](War& war) { war.chestLies = true; });
        }
        if (chest.refusal != 0) game.server.refuse(11, 2500, chest.refusal);
        if (!chest.isUnheard) velma.press(Map::ChestButton);
        if (chest.isUnheard || chest.refusal != 0) game.closeMessage();
        game.wait(15);
        EXPECT_EQ(stage::shows<ChestShow>(), chest.opens);
        EXPECT_EQ(shows(Map::ChestButton), chest.liesOn);
        EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
        // Without this the next case would be refused as well.
        game.server.restore(11, 2500);
    }
}

TEST_F(Zone, NoChestOpensOverABattle) {
    winChest();
    openChestUnheard();
    changeWar([](War& war) { war.chestLies = true; });
    game.closeMessage();
    // The battle begins while the game still has to ask about the chest. The chest is full, but it
    // has to wait for her own press once the result is closed.
    velma.attackDemon();
    game.wait(15);
    EXPECT_FALSE(stage::shows<ChestShow>());
    velma.leaveResult();
    velma.press(Map::ChestButton);
    EXPECT_TRUE(stage::shows<ChestShow>());
}

TEST_F(Zone, AChestThatIsEmptyAlreadyMakesRoomForTheNext) {
    winChest();
    // The server has no chest any more, while the button still shows one. Her press is answered
    // with a message, and after that the place must be free for the next win.
    changeWar([](War& war) { war.chestLies = false; });
    velma.press(Map::ChestButton);
    game.closeMessage();
    game.wait(2);
    EXPECT_FALSE(shows(Map::ChestButton));
    win();
    EXPECT_TRUE(shows(Map::ChestButton));
}

/// How she leaves a zone, with or without meaning to.
struct WayOut {
    const char* name;
    // Called in the zone with a chest on the ground. It may end in another zone, on the map or in
    // the town; the test finds its own way back from each.
    std::function<void(Game&, MapPlayer&)> go;
};
// GoogleTest finds this through the type's namespace and uses it to name each case. The names must
// therefore be unique and hold only letters and digits.
void PrintTo(const WayOut& way, std::ostream* out) {
    *out << way.name;
}

// The first way changes nothing and serves as the measure for the others.
const WayOut waysOut[] = {
    {"Never", [](Game&, MapPlayer&) {}},
    {"ByATapBesideAButton",
     [](Game& game, MapPlayer&) {
         // The figure goes with its zone, so the emptied weak pointer tells that the next zone has
         // come.
         const Weak<People> before = MapPlayer::getFigure();
         tapBesideLastButton(game);
         game.waitUntil("the next zone", [&] { return !before; });
     }},
    {"WithALesson",
     [](Game& game, MapPlayer&) {
         baseInfo.guideSteps[FirstStar] = 0;
         GuideLayer::offer(FirstStar);
         MapPlayer::getMap()->resetTaskAlert();
         // The target is an optional that is empty until the pointer is placed, and the tap below
         // reads it unchecked.
         game.waitUntil("its pointer", [] { return stage::find<GuideLayer>()->getTarget().has_value(); });
         game.tap(*stage::find<GuideLayer>()->getTarget());
         dropGuide();
     }},
    {"OnTheNextDay",
     [](Game& game, MapPlayer& velma) {
         // One day in seconds. The poster that greets her has to be closed, or it would cover the
         // chest.
         game.returnAfter(86400);
         game.waitUntil("the event's poster", stage::shows<WorldNotice>);
         velma.closePopup();
     }},
    {"ForTheMap", [](Game&, MapPlayer& velma) { velma.press(WorldLayer::ReturnButton); }},
    {"ForTheTown", [](Game& game, MapPlayer&) { game.goTo(NextScene::Main); }},
};

class Chest : public Zone, public testing::WithParamInterface<WayOut> {};

TEST_P(Chest, LiesInTheZoneThatSheComesToNext) {
    winChest();
    baseInfo.gameUserInfo["move"] = "0";  // no battle comes in between
    GetParam().go(game, velma);
    game.wait(1);
    // Two steps, as the ways end in different places: from the town she first comes to the map,
    // and from the map she enters a zone. If she is in a zone already, neither is needed.
    if (FactorManage::isAt(NextScene::Main)) velma.comeFromTown();
    if (!MapPlayer::getFigure()) velma.press(Map::ZoneOpen);
    ASSERT_TRUE(shows(Map::ChestButton));
    const int gold = getOwn("game_gold");
    velma.press(Map::ChestButton);
    EXPECT_EQ(getOwn("game_gold"), gold + 800);
    EXPECT_FALSE(shows(Map::ChestButton));
}

// The parts are read together, as in ThatSheLeft/Chest.LiesInTheZoneThatSheComesToNext/ForTheTown.
INSTANTIATE_TEST_SUITE_P(ThatSheLeft, Chest, testing::ValuesIn(waysOut), testing::PrintToStringParamName());

TEST_F(Zone, TheChestOfABattleThatSheLeftWaitsForHer) {
    beAlone();
    changeWar([](War& war) {
        war.chestEvery = 1;
        war.roaming = {1};
    });
    enterZone();
    velma.attackDemon();
    // She goes with the result still open, so the chest has never been on the ground before she
    // comes back.
    game.goTo(NextScene::Main);
    enterZone();
    velma.press(Map::ChestButton);
    EXPECT_TRUE(stage::shows<ChestShow>());
}

TEST_F(Zone, AChestThatSheHasEmptiedUnheardIsNobodyElsesInTheNextZoneEither) {
    winChest();
    openChestUnheard();
    game.closeMessage();
    game.goTo(NextScene::Main);
    // The time passes in the town, where there is no chest button to remove. Back in the zone, one
    // press has to clear it without a message.
    game.wait(15);
    enterZone();
    velma.press(Map::ChestButton);
    EXPECT_FALSE(shows(Map::ChestButton));
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
}

TEST_F(Zone, WhatSheOpensMeanwhileHoldsHerFigureBackFromTheEdge) {
    beAlone();
    enterZone();
    baseInfo.gameUserInfo["move"] = "0";  // no battle comes in between
    // Stays set as long as this very figure lives, so it tells whether she is still in the same
    // zone.
    const Weak<People> before = MapPlayer::getFigure();
    tapBesideLastButton(game);
    // The list opens while she is running to the edge. Neither the 5 seconds under it nor the 5
    // after it may take her out; only a new tap does.
    velma.press(Map::AidButton);
    game.wait(5);
    velma.closePopup();
    game.wait(5);
    ASSERT_TRUE(before) << "she has only missed the button";
    tapBesideLastButton(game);
    game.waitUntil("the next zone", [&] { return !before; });
}

TEST_F(Zone, AZoneThatHasClosedSendsThePlayerBackToTheMap) {
    enterZone();
    // Changed behind the client's back after she has entered. She learns of it only when she
    // attacks.
    changeWar([](War& war) { war.theatres[1].openSeconds = 1200; });
    game.tap(MapPlayer::getDemons().back());
    // The map is checked first, as there may be none for a moment while the scenes change.
    game.waitUntil("the map", [] { return MapPlayer::getMap() && shows(Map::ZoneNotOpen); });
}

TEST_F(Zone, CallsForHelpShowOnTheButtonAndNeverHoldUpABattle) {
    beAlone();
    enterZone();
    auto hasBadge = [] { return MapPlayer::findButton(Map::AidButton)->getChildByTag(MarkTag) != nullptr; };
    EXPECT_TRUE(hasBadge());
    velma.press(Map::AidButton);
    velma.closePopup();
    // A little over a minute, so that the next look at the calls falls within it. The badge goes
    // once she has seen the list, and comes back with a new call.
    game.wait(61);
    EXPECT_FALSE(hasBadge());
    changeWar([](War& war) { war.nextCallAt = 0; });
    game.wait(61);
    EXPECT_TRUE(hasBadge());

    // Keeps one of these looks unanswered, so that the battle starts while it is still pending.
    game.server.hold(11, 1129);
    game.waitUntil(
        "the next look", [this] { return game.server.getHeldCount() > 0; }, 61);
    velma.attackDemon();
    game.server.release(11, 1129);
}

TEST_F(Zone, TheGodSkillRunsRestsAndIsBoughtBack) {
    beAlone();
    enterZone();
    auto glows = [] { return MapPlayer::getFigure()->getChildByTag(100) != nullptr; };
    velma.press(Map::PowerButton);
    EXPECT_TRUE(glows());
    velma.press(Map::PowerButton);
    EXPECT_TRUE(says("with you already"));
    game.closeMessage();
    velma.press(Map::ReturnButton);
    EXPECT_TRUE(stage::findPicture("world/map1.jpg") && shows(Map::ZoneOpen));
    velma.press(Map::ZoneOpen);
    EXPECT_TRUE(glows());
    // The skill outlasts leaving the zone, but not a battle.
    win();
    EXPECT_FALSE(glows());
    // Or she may run into the next demon.
    velma.press(Map::ReturnButton);
    velma.press(Map::ZoneOpen);

    // The refusal at VIP 1 must come from the client, so the number of 1132 requests may not grow.
    const int asked = game.countRequests(11, 1132);
    baseInfo.vipLevel = 1;
    velma.press(Map::PowerButton);
    EXPECT_TRUE(says("is resting"));
    EXPECT_EQ(game.countRequests(11, 1132), asked);

    baseInfo.vipLevel = 2;
    // The purchase is refused, so neither the glow nor the price may change anything: the gems
    // stay at 560.
    game.server.refuse(22, 1800, 601);
    velma.press(Map::PowerButton);
    velma.pressPicture("common/sure.png");
    game.closeMessage();
    EXPECT_FALSE(glows());
    EXPECT_EQ(getOwn("game_money"), 560);
    game.waitForText("0 : 00 : 00", 600);
    // The price rises at the full minute: 59 still costs 1, and 60 costs 2.
    EXPECT_EQ(Map::getCostByTimes(59), 1);
    EXPECT_EQ(Map::getCostByTimes(60), 2);
}

TEST_F(Zone, TheGodSkillCostsNothingOnceItsRestIsOverThoughItsPriceIsOnShow) {
    beAlone();
    enterZone();
    velma.press(Map::PowerButton);
    changeWar([](War& war) { war.skillRuns = false; });  // as after a fight
    baseInfo.vipLevel = 2;
    velma.press(Map::PowerButton);
    // The offer stays open until the rest has run out under it. Agreeing then must start the skill
    // and leave the gems alone.
    game.waitForText("0 : 00 : 00", 610);
    const int gems = getOwn("game_money");
    velma.pressPicture("common/sure.png");
    EXPECT_EQ(getOwn("game_money"), gems);
    EXPECT_TRUE(MapPlayer::getFigure()->getChildByTag(100)) << "it has begun";
}

TEST_F(Zone, TheSearchIsThereAsSoonAsItIsPaidFor) {
    enterZone();
    const Point events = MapPlayer::findButton(Map::EventButton)->getPosition();
    ASSERT_FALSE(shows(Map::SearchButton));
    // Paying is what raises the VIP level here, and the new level comes with the answer. The
    // button has to follow without the zone being entered again.
    game.server.answer(22, 1800,
                       [](World&, const Request&, Response& reply) { reply.mutable_userdata()->set_viplevel(4); });
    ConsumeService::getInstance()->consumeMoney(int(Consumption::Move));
    game.wait(1);
    ASSERT_TRUE(shows(Map::SearchButton));
    // The search takes the place of the events, which move 100 to the left.
    EXPECT_EQ(MapPlayer::findButton(Map::SearchButton)->getPosition(), events);
    EXPECT_EQ(MapPlayer::findButton(Map::EventButton)->getPosition(), events - Point(100, 0));
    velma.press(Map::SearchButton);
    EXPECT_TRUE(stage::shows<ExactSearch>());
}

TEST_F(Zone, TwoQuickTapsOnTheGodSkillAreOne) {
    beAlone();
    enterZone();
    const Point power = stage::centerOf(MapPlayer::findButton(Map::PowerButton));
    for (int tap = 0; tap < 2; ++tap) {
        game.tap(power);
        game.wait(0.2f);
    }
    game.wait(1);
    EXPECT_TRUE(stage::findPicture("world/powerdown.png"));
    // A second tap that counted would bring the message that the skill is with her already.
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
}

TEST_F(Zone, AGodSkillThatIsNotHeardOfIsNotOfferedTooCheaply) {
    beAlone();
    enterZone();
    // The server grants the skill, but its reply arrives empty. The client must assume a full
    // rest, with its price of 10, and not a lower one.
    game.server.spoil(9, 926, [](std::string& reply) { reply.clear(); });
    velma.press(Map::PowerButton);
    game.closeMessage();
    changeWar([](War& war) { war.skillRuns = false; });  // as after a fight
    velma.press(Map::PowerButton);
    EXPECT_TRUE(game.showsText("10")) << Game::getTexts();
}

TEST_F(Zone, TheGodSkillShowsWhenItsAnswerIsLost) {
    beAlone();
    enterZone();
    game.server.lose(9, 926);
    velma.press(Map::PowerButton);
    game.closeMessage();
    game.wait(15);
    // Of 600 seconds about 15 are gone, which leaves some 9 : 45. The seconds are left out, as
    // closing the message takes time too.
    EXPECT_TRUE(says("0 : 09 : ")) << Game::getTexts();
    EXPECT_TRUE(stage::findPicture("world/powerdown.png"));
    EXPECT_TRUE(MapPlayer::getFigure()->getChildByTag(100));
}

TEST_F(Zone, TheGodSkillShowsHoweverLateTheServerGrantsIt) {
    beAlone();
    enterZone();
    game.server.hold(9, 926);
    velma.press(Map::PowerButton);
    game.closeMessage();
    // Nothing is shown on a mere guess: the skill appears only when the server's word has come.
    EXPECT_FALSE(stage::findPicture("world/powerdown.png"));
    game.server.release(9, 926);
    game.wait(2);
    EXPECT_TRUE(stage::findPicture("world/powerdown.png"));
    EXPECT_TRUE(MapPlayer::getFigure()->getChildByTag(100));
}

TEST_F(Zone, BattlesStartTheirGuidesButErrorsDoNot) {
    beAlone();
    // 0 stands for a lesson she has not had, so each of these may start.
    for (int step : {MapTasks, ZoneDefeat, Situation, NextTheatre}) baseInfo.guideSteps[step] = 0;
    enterZone();
    EXPECT_EQ(baseInfo.guideSteps[NextTheatre], 2) << "she has found another theatre by herself";
    game.server.refuse(11, 1109, 9999);
    game.tap(MapPlayer::getDemons().back());
    game.closeMessage();
    EXPECT_EQ(baseInfo.guideStep, 0);
    game.server.restore(11, 1109);

    // Not even one on the result: the battle was fought.
    for (int command : {1122, 1130}) game.server.refuse(11, command, 9999);
    // The order counts. The first victory starts MapTasks, and as dropGuide() marks that as done,
    // the second starts Situation. Level 5 beats her, which brings ZoneDefeat.
    for (auto [level, step] : {std::pair(1, MapTasks), {1, Situation}, {5, ZoneDefeat}}) {
        velma.press(Map::ReturnButton);
        velma.press(Map::ZoneOpen);
        changeWar([level = level](War& war) { war.roaming = {level}; });
        velma.attackDemon();
        // Presses a button on the result, whose request is refused above. The error must not keep
        // the lesson from starting afterwards.
        game.tap(Point(866, 136));
        game.closeMessage();
        velma.leaveResult();
        EXPECT_EQ(baseInfo.guideStep, step);
        EXPECT_TRUE(stage::shows<GuideLayer>());
        dropGuide();
    }
}

TEST_F(Zone, ANewcomerIsLedIntoTheFirstZoneAndLaterOutOfIt) {
    baseInfo.currentZoneId = 0;
    baseInfo.gameUserInfo["level"] = "5";
    for (int step : {FirstZone, NextTheatre}) baseInfo.guideSteps[step] = 0;
    velma.comeFromTown();
    ASSERT_EQ(baseInfo.guideStep, FirstZone);
    EXPECT_EQ(stage::find<GuideLayer>()->buttonPoint, Point(368, 310));
    dropGuide();
    // At level 6 nothing starts yet, so she goes back and enters again at level 7, where
    // NextTheatre begins.
    for (auto [level, step] : {std::pair("6", 0), {"7", NextTheatre}}) {
        baseInfo.gameUserInfo["level"] = level;
        velma.press(Map::ZoneOpen);
        EXPECT_FALSE(shows(Map::SituationButton));
        EXPECT_EQ(baseInfo.guideStep, step);
        if (step == 0) velma.press(Map::ReturnButton);
    }
}

}  // namespace
