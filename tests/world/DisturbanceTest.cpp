// What comes between: windows over the map, slow and thin replies, and a phone that was put away.

#include <algorithm>

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "cards/CardGoupInfo.h"
#include "cards/CardGroupLayer.h"
#include "engine/base/Clock.h"
#include "engine/stage/TimeScale.h"
#include "events/EventLayer.h"
#include "events/TaskLayer.h"
#include "login/PlayerInfo.h"
#include "shop/RechargeValue.h"
#include "shop/Shop.h"
#include "world/MapTest.h"

namespace {

class Disturbance : public MapTest {
protected:
    static constexpr Point Head{50, 590};
    static constexpr Point GroupButton{84, 521};

    Disturbance() { beAlone(); }

    /// In the moment between the tap on a demon and its battle.
    void interruptAttack(const std::function<void()>& interrupt) {
        // The battle starts some time after the tap, so interrupt is called at once, without a
        // wait between. Three seconds later no 11/1109 may have been sent, and the demon must be
        // alive and moving again. The interruption must not leave the zone, because the demon is
        // looked at afterwards through a plain pointer.
        enterZone();
        TouchTarget* demon = MapPlayer::getDemons().back();
        game.tap(demon);
        interrupt();
        game.wait(3);
        EXPECT_EQ(game.countRequests(11, 1109), 0);
        EXPECT_FALSE(demon->bDeath || demon->areActionsPaused());
    }
    void putPhoneAway() {
        // The weak reference becomes empty when the old map is destroyed. Without it the wait
        // could end on the old map, which may show the same button. The absence of 700 seconds is
        // just over ten minutes.
        const Weak<Map> before = MapPlayer::getMap();
        game.returnAfter(700);
        game.waitUntil("a fresh map", [&] { return !before && shows(Map::ZoneOpen); });
        game.wait(1);
    }
    void pressBack() {
        game.wait(1.5f);
        Director::get().pressBack();
        game.wait(1);
    }
    static int countArrows() { return stage::countPictures("world/arrow.png"); }
};

TEST_F(Disturbance, NoBattleBeginsUnderTheChat) {
    interruptAttack([this] { velma.press(Map::ChatButton); });
}

TEST_F(Disturbance, NoBattleBeginsUnderThePlayersSheet) {
    interruptAttack([this] { game.tap(Head); });
    EXPECT_TRUE(stage::shows<CardGoupInfo>());
}

TEST_F(Disturbance, NoDemonIsLostToARequestThatIsOnItsWay) {
    // The skill's request stays unanswered through all the checks, so what stops the battle is a
    // request under way and not its reply.
    interruptAttack([this] {
        game.server.hold(11, 1132);
        velma.press(Map::PowerButton);
    });
    game.server.release(11, 1132);
}

TEST_F(Disturbance, TheAdvisorKeepsHisErrorsToHimself) {
    baseInfo.gameUserInfo["level"] = "15";
    // All three of his requests are refused. Each refusal must be swallowed and let him go on to
    // the next, for the test waits until the third, 11/1117, has been sent.
    for (auto [service, command] : {std::pair(13, 1123), {11, 1120}, {11, 1117}})
        game.server.refuse(service, command, 9999);
    velma.comeFromTown();
    velma.press(Map::ChatButton);
    game.wait(130);
    EXPECT_EQ(game.countRequests(13, 1123), 0) << "he speaks to nobody's back";
    velma.closePopup();
    game.wait(130);
    EXPECT_GE(game.countRequests(11, 1117), 1) << "the last of the three";
    EXPECT_FALSE(stage::shows<CustomMessageBox>());
}

TEST_F(Disturbance, NothingIsTappedThroughAList) {
    // Each point lies over something on the map that opens a window. Exactly one layer after each
    // tap means that nothing opened beneath the list, and that the list itself did not close.
    auto tapAround = [this] {
        for (Point point : {GroupButton, Head, Point(308, 580)}) {
            game.tap(point);
            game.wait(1);
            ASSERT_EQ(stage::findAll<BasicPopLayer>().size(), 1u) << Game::getTexts();
        }
        velma.closePopup();
    };
    enterZone();
    velma.press(Map::AidButton);
    // An ASSERT inside the lambda leaves only the lambda, so its failure has to be caught here to
    // end the test.
    ASSERT_NO_FATAL_FAILURE(tapAround());
    velma.press(Map::ReturnButton);
    velma.visitBoss();
    velma.press(Map::RankButton);
    ASSERT_NO_FATAL_FAILURE(tapAround());
    // With the list gone the same point opens the group, which proves that the taps above were
    // aimed at a working button.
    game.tap(GroupButton);
    EXPECT_TRUE(stage::shows<CardGroupLayer>());
}

TEST_F(Disturbance, TheShopThatATaskLeadsToLiesOverTheMapsButtons) {
    enterZone();
    MapPlayer::getMap()->addChild(new TaskLayer(1), 1000);
    game.wait(1);
    const float x = stage::centerOf(stage::findText("Old Masters")).x;
    // The text is looked for first, because centerOf needs a node to measure. A height above 150
    // keeps the tap off the lower edge, where the row is not fully scrolled in.
    auto isInReach = [] { return Game::showsText("Shopping") && stage::centerOf(stage::findText("Shopping")).y > 150; };
    for (int drags = 0; drags < 20 && !isInReach(); ++drags) {
        stage::drag({x, 200}, {x, 300}, 30);
        game.wait(1);
    }
    game.tapText("Shopping");
    game.wait(1);
    velma.pressPicture("task/seek.png");
    ASSERT_TRUE(stage::shows<Shop>());
    EXPECT_GT(stage::find<Shop>()->getZ(), PlayerInfo::getInstance()->getZ());
}

TEST_F(Disturbance, TheRechargeThatAnEventLeadsToLiesOverTheMapsButtons) {
    baseInfo.gameUserInfo["first_pay"] = "0";
    enterZone();
    MapPlayer::getMap()->addChild(new EventLayer(true), 310);
    game.wait(1);
    game.tapText("Recharge");
    game.wait(1);
    ASSERT_TRUE(stage::shows<RechargeValue>());
    EXPECT_TRUE(stage::find<RechargeValue>()->isDrawnOver(PlayerInfo::getInstance()));
}

TEST_F(Disturbance, ARefusedBossFightMakesTheNextNoDearer) {
    // With 6 move and three fights behind him, the second press can send 11/1125 again only if the
    // refusal did not raise the price.
    changeWar([](War& war) { war.bossFights = 3; });
    velma.comeFromTown();
    velma.visitBoss();
    baseInfo.gameUserInfo["move"] = "6";
    for (int command : {1125, 1126}) game.server.refuse(11, command, 9999);
    for (int tries : {1, 2}) {
        velma.press(Map::ChallengeButton);
        EXPECT_EQ(game.countRequests(11, 1125), tries);
        game.closeMessage();
    }
}

TEST_F(Disturbance, WhatABattleDoesNotTellOfTheWarIsKeptOrAskedFor) {
    changeWar([](War& war) {
        war.theatres[1].fighters = 4;
        war.roaming = {1};
    });
    enterZone();
    velma.attackDemon();
    velma.leaveResult();
    velma.press(Map::ReturnButton);
    // The battle's reply says nothing of the theatres, so the map must still know by itself where
    // to draw its arrows.
    EXPECT_EQ(countArrows(), 2);

    velma.visitBoss();
    velma.press(Map::ChallengeButton);
    velma.watchBattle();
    MapPlayer::getMap()->zones.clear();  // as after a reply that names none
    velma.leaveResult();
    velma.press(Map::ReturnButton);
    velma.press(Map::ZoneOpen);
    EXPECT_TRUE(MapPlayer::getFigure());
}

TEST_F(Disturbance, TheBackKeyLeavesNoOrderBehind) {
    velma.comeFromTown();
    RechargeValue::open();
    game.tapPicture("shop/rechargeframe.png");
    game.server.refuse(23, 1901, 9999);
    game.answerChannel(true);
    pressBack();
    // While 23/1901 is refused, the back key must leave the recharge window standing. Only when
    // the request works again and the message is closed may the next press lead to the town.
    ASSERT_TRUE(RechargeValue::m_this);
    game.server.restore(23, 1901);
    game.closeMessage();

    pressBack();
    EXPECT_TRUE(FactorManage::isAt(NextScene::Main));
}

TEST_F(Disturbance, TheBackKeyBreaksOffNoRenewal) {
    velma.comeFromTown();
    baseInfo.gameUserInfo["sid"] = "stale";
    // Holding 1/99 keeps the renewal open while the back key is pressed. The new sid has to arrive
    // after the release all the same.
    game.server.hold(1, 99);
    game.returnAfter(4000);
    pressBack();
    game.server.release(1, 99);
    game.wait(1);
    EXPECT_NE(baseInfo.gameUserInfo.text("sid"), "stale");
}

TEST_F(Disturbance, AfterTenMinutesAwayTheWarGoesOnFromTheMap) {
    enterZone();
    game.tap(MapPlayer::getDemons().back());
    putPhoneAway();
    // The fresh map starts outside the zone, so no figure stands on it until the zone is opened
    // again.
    EXPECT_FALSE(MapPlayer::getFigure());

    velma.press(Map::ZoneOpen);
    game.tap(MapPlayer::getDemons().back());
    game.wait(4);
    ASSERT_TRUE(stage::shows<Fight>());
    putPhoneAway();
    // The battle is torn down before its end, and must leave neither its speed nor its music
    // behind.
    EXPECT_EQ(TimeScale::get(), 1);
    EXPECT_EQ(baseInfo.currentMusic, "audio/world/01.mp3");

    // The battle that was on its way is paid for, and holds up nothing.
    velma.press(Map::ZoneOpen);
    game.server.hold(11, 1109);
    game.tap(MapPlayer::getDemons().back());
    game.wait(1);
    game.returnAfter(700);
    game.closeMessage();
    game.server.release(11, 1109);
    velma.press(Map::ZoneOpen);
    // The answer came after the map had been replaced, yet the client's move must agree with the
    // server's. Otherwise the cost would have been taken on one side only.
    game.server.visit([](const World& world) { EXPECT_EQ(getOwn("move"), world.player.move()); });
    EXPECT_TRUE(stage::shows<PlayerInfo>());
    velma.attackDemon();
}

/// The map asks how long it rests still, and then for the skill.
TEST_F(Disturbance, TheGodSkillThatWasAskedForBeforeALongRestBegins) {
    enterZone();
    for (const int seconds : {700, 3700}) {
        SCOPED_TRACE(seconds);
        // Puts the skill back to unused and free, so that the second round starts like the first.
        changeWar([](War& war) {
            war.skillRuns = false;
            war.skillFreeAt = 0;
        });
        // Held until the game is in the background, the request cannot be answered while the old
        // map is still in front. The skill must run in the end without a second tap.
        game.server.hold(11, 1132);
        game.tap(MapPlayer::findButton(Map::PowerButton));
        game.wait(0.5f);
        game.application.onBackground();
        game.server.restore(11, 1132);
        const Weak<Map> before = MapPlayer::getMap();
        game.returnAfter(seconds);
        game.waitUntil("a fresh map", [&] { return !before && shows(Map::ZoneOpen); });
        EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
        changeWar([](War& war) { EXPECT_TRUE(war.skillRuns); });
        velma.press(Map::ZoneOpen);
    }
}

TEST_F(Disturbance, AnAssaultGoesOnAfterTenMinutesAway) {
    changeWar([](War& war) { war.roaming = {1}; });
    enterZone();
    velma.attackDemon();
    // Read before the assault starts. One less at the end shows that it was paid for once, and not
    // again on the return.
    const int assaults = getOwn("assault_count");
    const Weak<FightEnd> before = stage::find<FightEnd>();
    game.tapText("Fight on");
    // The result window has to be gone before the phone is put away, for only then is the assault
    // under way. Unlike a single battle, it is not replaced by a fresh map after 700 seconds but
    // watched to its end.
    game.waitUntil("the assault", [&] { return !before; });
    game.returnAfter(700);
    velma.watchBattle();
    EXPECT_EQ(getOwn("assault_count"), assaults - 1);
    velma.leaveResult();
    velma.attackDemon();
}

}  // namespace
