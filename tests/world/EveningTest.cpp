// Whole evenings on the world map.

#include <algorithm>

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "engine/base/Clock.h"
#include "events/ChestShow.h"
#include "events/EventLayer.h"
#include "events/RewardShow.h"
#include "events/SevenDay.h"
#include "events/TaskLayer.h"
#include "events/WorldNotice.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "home/ChatWith.h"
#include "recruit/CardExchange.h"
#include "world/ExactSearch.h"
#include "world/Helper.h"
#include "world/MapTest.h"
#include "world/Ranking.h"
#include "world/Situsation.h"
#include "world/Team.h"
#include "world/ZoneRewardInfo.h"

namespace {

// Sends a simulated player through the world map by taps and compares what is shown, what she owns
// and what the server was asked. In the first test the step methods share one running game, so
// each starts with the map, purse and demons that the step before has left, and their order
// matters. The other two tests begin with a fresh game and steer the demons, her stamina and the
// server's answers themselves.
class Evening : public MapTest {
protected:
    template <class PopUp>
    void lookInto(Map::Button button) {
        // The second check makes sure the pop-up has really gone, since one left standing would
        // disturb the presses that follow.
        velma.press(button);
        ASSERT_TRUE(stage::shows<PopUp>()) << button;
        velma.closePopup();
        ASSERT_FALSE(stage::shows<PopUp>()) << button;
    }
    void tapAway() {
        game.tap(Point(568, 620));
        game.wait(1);
    }
    // Call it only while the result stands, before leaveResult, because the found node is used
    // without a test for null.
    static bool hasWon() { return stage::find<FightEnd>()->won; }
    void findDemons() {
        while (MapPlayer::getDemons().empty()) velma.walkOverEdge();
    }
    /// Without stamina her figure runs into no further ones.
    void setStamina(int move) {
        // The server's world and the client's copy below are both changed, so that the two agree
        // before the next answer arrives.
        game.server.visit([=](World& world) {
            world.player.set_maxmove(0);  // it does not grow
            world.player.set_move(move);
        });
        baseInfo.gameUserInfo["move"] = std::to_string(move);
    }
    // The order counts: the walk is done on what stamina is left, and the single point comes only
    // when a demon is there, so it is spent on this fight.
    void fightOneDemon() {
        findDemons();
        setStamina(1);
        velma.attackDemon();
    }

    void lookAround();
    void winAndLose();
    void helpOthers();
    void useGodSkill();
    void tryEverything();
    void fightBoss();
};

void Evening::lookAround() {
    velma.comeFromTown();
    ASSERT_TRUE(stage::shows<WorldNotice>());
    velma.closePopup();
    velma.press(Map::NextButton);
    EXPECT_TRUE(stage::findPicture("world/map2.jpg"));
    velma.press(Map::PreviousButton);
    game.waitForText("Marshal Edric");
    lookInto<CardExchange>(Map::ExchangeButton);
    velma.press(Map::ChatButton);
    EXPECT_TRUE(stage::shows<ChatWith>());
    // Looked up inside the chat itself, so that a close picture elsewhere in the scene cannot be
    // hit instead.
    game.tap(stage::findPicture("common/close.png", ChatWith::getInstance()));
    game.wait(1);
}

void Evening::winAndLose() {
    velma.press(Map::ZoneOpen);
    const int reels = getOwn("reel");
    // She runs at one until it is near enough.
    for (int taps = 0; taps < 20 && !stage::shows<Fight>(); ++taps) {
        // The demon's place is read anew for each tap, as it may have moved since the last one.
        const Point demon = stage::centerOf(MapPlayer::getDemons().front());
        game.tap(demon - Point(0, 79));
        stage::stepUntil([] { return stage::shows<Fight>(); }, 4);
    }
    velma.watchBattle();
    ASSERT_TRUE(hasWon());
    velma.leaveResult();
    EXPECT_EQ(getOwn("reel"), reels + 2);

    const int gold = getOwn("game_gold");
    // The chest is there after this one win because the test has set chestEvery to 1. Opening it
    // pays 800 once and takes the button away.
    velma.press(Map::ChestButton);
    EXPECT_TRUE(stage::shows<ChestShow>());
    EXPECT_EQ(getOwn("game_gold"), gold + 800);
    tapAway();
    EXPECT_FALSE(shows(Map::ChestButton));

    // With 5 roaming she loses, and the call for help needs a lost battle. The list goes back to 1
    // afterwards, so that the later steps do not meet this demon.
    changeWar([](War& war) { war.roaming = {5}; });
    velma.attackDemon();
    ASSERT_FALSE(hasWon());
    // The button belongs to the result of the lost battle, so it is pressed before leaveResult.
    velma.pressPicture("battle/worldhelp.png");
    EXPECT_EQ(game.countRequests(11, 1118), 1);
    velma.leaveResult();
    changeWar([](War& war) { war.roaming = {1}; });

    velma.press(Map::MyDemonsButton);
    velma.pressPicture("world/fight.png");
    velma.watchBattle();
    EXPECT_GT(baseInfo.worldHelpEndTime, 0) << "whom she has called she need not call again";
    velma.leaveResult();
    EXPECT_EQ(game.countRequests(11, 1122), 1);
}

void Evening::helpOthers() {
    velma.press(Map::AidButton);
    velma.pressPicture("world/fight.png");
    velma.watchBattle();
    ASSERT_TRUE(hasWon());
    velma.leaveResult();

    // Read after the battle is left, so that only the reward for helping can raise it.
    const int gold = getOwn("game_gold");
    velma.press(Map::AidButton);
    velma.pressPicture("world/reward.png");
    EXPECT_TRUE(stage::shows<RewardShow>());
    EXPECT_GT(getOwn("game_gold"), gold);
    tapAway();
    velma.pressPicture("world/team.png");
    EXPECT_TRUE(stage::findText("Velma", stage::find<Team>()));
    // The team lies over the list of calls: the first closing uncovers the list, the second
    // removes it.
    velma.closePopup();
    velma.closePopup();
    ASSERT_FALSE(stage::shows<Helper>());
}

void Evening::useGodSkill() {
    velma.press(Map::PowerButton);
    // Ten minutes are counted down. Either reading is right, depending on whether a second has
    // passed since the press.
    EXPECT_TRUE(says("0 : 09 : 59") || says("0 : 10 : 00"));
    velma.attackDemon();
    velma.leaveResult();

    // Taken after the first use and the fight, so that the difference of 10 is the price of the
    // second use alone, paid once she has said yes.
    const int money = getOwn("game_money");
    velma.press(Map::PowerButton);
    velma.pressPicture("common/sure.png");
    EXPECT_EQ(getOwn("game_money"), money - 10);
    EXPECT_TRUE(stage::findPicture("world/powerdown.png"));
}

void Evening::tryEverything() {
    velma.press(Map::SituationButton);
    velma.pressPicture("worldrank/rule.png");
    EXPECT_TRUE(stage::shows<ZoneRewardInfo>());
    // The rules were opened from the situation and lie over it, hence two closings.
    velma.closePopup();
    velma.closePopup();
    ASSERT_FALSE(stage::shows<Situsation>());
    lookInto<TaskLayer>(Map::TaskButton);
    lookInto<EventLayer>(Map::EventButton);

    const int money = getOwn("game_money");
    velma.press(Map::SearchButton);
    velma.pressPicture("world/str2.png");
    velma.pressPicture("common/sure.png");
    velma.watchBattle();
    velma.leaveResult();
    EXPECT_EQ(game.countRequests(11, 1111), 1);
    EXPECT_EQ(getOwn("game_money"), money - 5);
}

void Evening::fightBoss() {
    velma.visitBoss();
    EXPECT_TRUE(Game::showsText("Malgrim"));
    lookInto<Ranking>(Map::RankButton);
    const int move = getOwn("move");
    velma.press(Map::ChallengeButton);
    velma.watchBattle();
    velma.leaveResult();
    EXPECT_EQ(getOwn("move"), move - 1);
    // The search is kept to the parent of "Costs", as a 2 may stand elsewhere on the screen. The
    // first challenge took 1 stamina, the next would take 2.
    EXPECT_TRUE(stage::findText("2", stage::findText("Costs")->getParent()));
    velma.press(Map::ReturnButton);
}

TEST_F(Evening, APlayerDoesAllThereIsToDoByTapsAlone) {
    // Has to be set before she enters the map: lookAround expects the notice on arrival, whereas
    // enterZone in the other tests has none to close.
    runEventWithPoster();
    baseInfo.vipLevel = 4;
    game.server.visit([](World& world) {
        world.player.set_viplevel(4);
        world.war.chestEvery = 1;
    });
    beAlone();
    // An ASSERT inside a step only leaves that step. The wrapper ends the whole test, since the
    // next step could not start from a half-finished one.
    ASSERT_NO_FATAL_FAILURE(lookAround());
    ASSERT_NO_FATAL_FAILURE(winAndLose());
    ASSERT_NO_FATAL_FAILURE(helpOthers());
    ASSERT_NO_FATAL_FAILURE(useGodSkill());
    velma.walkOverEdge();
    EXPECT_TRUE(stage::findPicture("world/bg/firebg2.jpg"));
    ASSERT_NO_FATAL_FAILURE(tryEverything());
    velma.press(Map::ReturnButton);
    ASSERT_NO_FATAL_FAILURE(fightBoss());

    // Sooner or later the advisor tells of those who call for help.
    for (int taps = 0; taps < 60 && !says("in trouble"); ++taps) velma.press(Map::AdvisorButton);
    game.tapText("Go");
    game.wait(1);
    EXPECT_TRUE(stage::shows<Helper>());
    velma.closePopup();
    velma.press(Map::HomeButton);
    game.waitForScene(int(NextScene::Main));
    EXPECT_FALSE(stage::shows<CustomMessageBox>());
}

TEST_F(Evening, WhatTheDayHasPromisedIsPaid) {
    changeWar([](War& war) { war.roaming = {5}; });
    beAlone();
    // Set before the zone is entered, so that no fight starts by itself and alters the exploits
    // read below.
    setStamina(0);
    enterZone();
    const int exploits = getOwn("exploit_point");
    fightOneDemon();
    ASSERT_FALSE(hasWon());
    EXPECT_TRUE(stage::findText("0", stage::find<FightEnd>())) << "nobody is honoured for a defeat";
    velma.leaveResult();
    EXPECT_EQ(getOwn("exploit_point"), exploits);

    changeWar([](War& war) { war.roaming = {3}; });
    for (int wins = 0; wins < 2; ++wins) {
        fightOneDemon();
        ASSERT_TRUE(hasWon());
        velma.leaveResult();
    }

    // 86400 seconds are a full day, so the date has changed whatever the hour at which the test
    // began.
    game.returnAfter(86400);
    game.goTo(NextScene::Main);
    game.wait(1);
    while (stage::find<SevenDay>()) velma.closePopup();
    game.tapPicture("mainscene/001.png");
    game.wait(3);
    // Unlike a look at the screen, collect also finds rows that are scrolled out of sight.
    for (const char* reward : {"Place 57 of the day", "For exploits against Malgrim", "For kills against Malgrim"})
        EXPECT_FALSE(stage::collect(stage::isText(reward)).empty()) << reward;
    // Exactly one: none would mean that the reward is missing, two that it is given twice.
    EXPECT_EQ(stage::collect(stage::isText("500")).size(), 1u) << "for a hundred points of the harvest hunt";
}

TEST_F(Evening, AnHourInAZoneLeavesNothingBehind) {
    changeWar([](War& war) { war.roaming = {1}; });
    enterZone();
    const int commands[] = {1109, 1129, 1132};
    const long long start = clockSeconds();
    std::vector<int> objects;
    // Each round waits for at least 241.5 seconds of game time, so an hour holds 15 rounds at
    // most, about five of each kind.
    for (int round = 0; clockSeconds() - start < 3600; ++round) {
        // The server answers, refuses, or sends nothing. What the map asks by itself it would repeat at once then.
        for (int command : commands) {
            // Restoring first keeps one round's trouble out of the next. Round 0 is answered,
            // round 1 has all three commands refused, and round 2 gets an empty reply to 1109
            // alone.
            game.server.restore(11, command);
            if (round % 3 == 1) game.server.refuse(11, command, 9999);
        }
        if (round % 3 == 2) game.server.spoil(11, 1109, [](std::string& reply) { reply.clear(); });
        findDemons();
        game.tap(MapPlayer::getDemons().back());
        game.wait(1.5f);
        if (round % 3 == 0) {
            velma.watchBattle();
            velma.leaveResult();
        } else {
            // Refused or empty, the answer has to end in a message, which must be closed before
            // the map can go on.
            ASSERT_TRUE(stage::shows<CustomMessageBox>()) << "round " << round;
            game.closeMessage();
        }
        game.wait(240);
        // Her dash may have ended next to more demons.
        while (stage::shows<CustomMessageBox>() || stage::shows<Fight>()) {
            // The message is closed first, because it may lie over a fight.
            if (stage::shows<CustomMessageBox>())
                game.closeMessage();
            else
                velma.leaveResult();
            game.wait(30);
        }

        ASSERT_TRUE(MapPlayer::getMap()->bControl);
        for (People* figure : stage::findAll<People>()) {
            // Apart from her own figure, nobody may be left of x 1500 by now; whoever is has not
            // walked off.
            if (figure->getPosition().x < 1500 && figure != MapPlayer::getFigure())
                ADD_FAILURE() << "a walker is stuck";
            EXPECT_EQ(figure->getDefenceStatus(), STATUS_WAIT);
        }
        // A tap stills a demon. After a refusal or an empty reply it has to move again, so it
        // needs actions, and they must not be paused.
        for (TouchTarget* demon : MapPlayer::getDemons()) EXPECT_GT(demon->getActionCount(), 0);
        for (TouchTarget* demon : MapPlayer::getDemons()) EXPECT_FALSE(demon->areActionsPaused());
        for (int command : commands) game.server.restore(11, command);
        velma.walkOverEdge();
        // Counted at the same point of each round. Below, the smallest of the last four counts is
        // held against the largest of the second to fifth, plus 20, so steady growth shows while a
        // single large wave does not.
        objects.push_back(Object::getLiveCount());
    }
    // Waves differ in size.
    EXPECT_LT(*std::min_element(objects.end() - 4, objects.end()), *std::max_element(&objects[1], &objects[5]) + 20);
    // About one request a minute makes 60 in the hour. Many more would mean that a refusal is
    // repeated at once, far fewer that the asking has stopped after one.
    EXPECT_LE(game.countRequests(11, 1129), 65);
    EXPECT_GE(game.countRequests(11, 1129), 45);
    EXPECT_LE(game.countRequests(11, 1132), 10) << "as she comes, and after each lost battle";
    // This list and the textures below are kept outside the map, so they would grow with each
    // round if nothing took entries out.
    EXPECT_LE(FightService::mnpcs.size(), 8u);
    EXPECT_LE(baseInfo.releaseTextures.size(), 20u);
}

}  // namespace
