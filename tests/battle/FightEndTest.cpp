// What follows a battle: its result, what the player may do next, and the way back.

#include "battle/FightTest.h"
#include "data/UserCardInfo.h"
#include "events/TaskFinish.h"
#include "frame/widgets/TapSprite.h"
#include "support/BattleResult.h"

namespace {

enum Service { Stories = 6, WorldMap = 11 };
// Each command number starts with that of its service: 602 belongs to 6, and 1118 to 11.
enum Command { StoryFight = 602, WorldHelp = 1118, GuildHelp = 1119, KnownDemon = 1122, AssaultFight = 1130 };

// Middle lies well above the buttons, so a tap there is meant for the result itself.
constexpr Point Middle{568, 320};
constexpr Point AgainButton{866, 136};
constexpr Point ReturnButton{1000, 136};
constexpr Point WorldHelpButton{468, 158};
constexpr Point GuildHelpButton{718, 158};

// The rewards of a zone battle. Its fight_id is what the requests for the next battle or for help
// must carry, so several tests look for "7001" on the server.
const FieldMap demon{{"fight_id", "7001"}, {"demon_level", "2"}, {"assault_count", "3"}};

}  // namespace

class FightEndTest : public FightTest {
protected:
    /// Until the player may leave it.
    FightEnd* show(int kind, bool won, const FieldMap& rewards = {}) {
        // The list is static and outlives a battle, so it is emptied to keep earlier entries out
        // of this result.
        FightService::vmapUserLevelList.clear();
        FightEnd* end = showBattleResult(kind, won, 2, rewards, caller);
        game.wait(2.5f);
        return end;
    }
};

TEST_F(FightEndTest, ATapLeavesWhereThereAreNoButtons) {
    const struct {
        int kind;
        bool won;
        bool leaves;
    } cases[] = {
        {Fight::Zone, true, false},    {Fight::Zone, false, false},   {Fight::Demon, true, true},
        {Fight::Demon, false, false},  {Fight::Boss, true, true},     {Fight::Boss, false, true},
        {Fight::Arena, true, true},    {Fight::Tower, false, true},   {Fight::Duel, true, true},
        {Fight::Assault, true, false}, {Fight::Assault, false, true}, {Fight::Trial, true, true},
        {Fight::Story, false, true},   {Fight::Demo, true, true},
    };
    for (const auto& [kind, won, leaves] : cases) {
        FightEnd* end = showBattleResult(kind, won, 2, demon, caller);
        game.wait(0.9f);
        game.tap(Middle);
        // A result ignores taps at first: at 0.9 seconds nothing may close, at 2.5 the tap counts.
        // That second figure is also the wait in show.
        EXPECT_FALSE(end->closed) << "too early, kind " << kind;
        game.wait(1.6f);
        game.tap(Middle);
        EXPECT_EQ(end->closed, leaves) << "kind " << kind << (won ? " won" : " lost");
        // Takes the finished battle off the screen, including results that stayed open, before the
        // next case puts up its own.
        end->fight->removeFromParent();
    }
}

TEST_F(FightEndTest, ATapTooManyIsNotForWhatTheResultStillHid) {
    struct House : TapSprite {
        void tapped() override { ++visits; }
        int visits = 0;
    };
    House* house = make<House>();
    // The house lies under the battle and would take any tap that gets through.
    house->touchPriority = -1;
    house->setPicture("common/close.png");
    screen->addChild(house);
    open(Fight::Story);
    waitForEnd();
    game.wait(4);
    // One of these taps closes the result, and those after it come only 0.3 seconds apart. They
    // must be swallowed, not passed on to the house.
    for (int taps = 0; taps < 3; ++taps) {
        game.tap(Middle);
        game.wait(0.3f);
    }
    EXPECT_FALSE(getFight());
    EXPECT_EQ(house->visits, 0);
    game.wait(0.3f);
    game.tap(Middle);
    // Shows that the house can be hit at this point, so the zero above was not just a miss.
    EXPECT_EQ(house->visits, 1);
}

TEST_F(FightEndTest, FightingOnCostsMoveAndTheBattleStaysUntilTheNextOneStands) {
    FightEnd* end = show(Fight::Zone, false, demon);
    end->fight->attackCount = 4;
    // With an attackCount of 4, a move of 6 is refused with message 1202 while 7 is enough. The
    // refusal happens without a request, and busy stays false so that the button can be used
    // again.
    baseInfo.gameUserInfo["move"] = "6";
    game.tap(AgainButton);
    game.waitForText(getPlistText("plist/error.plist", "1202"));
    EXPECT_FALSE(end->busy);
    game.closeMessage();

    game.server.refuse(WorldMap, KnownDemon, 105);
    // Holding the answer keeps the result busy for as long as the test needs. Without it the
    // refusal could arrive before Return is tapped.
    game.server.hold(WorldMap, KnownDemon);
    baseInfo.gameUserInfo["move"] = "7";
    game.tap(AgainButton);
    EXPECT_TRUE(end->busy);
    game.tap(ReturnButton);
    EXPECT_FALSE(end->closed) << "the next battle is on its way";
    game.server.release(WorldMap, KnownDemon);
    // A refused battle must clear busy, or the player could neither try again nor leave.
    game.waitUntil("the refusal", [end] { return !end->busy; });
    EXPECT_EQ(game.lastRequest(WorldMap, KnownDemon).zonefight().fightid(), "7001");
    game.closeMessage();
    game.tap(ReturnButton);
    EXPECT_TRUE(end->closed);
}

TEST_F(FightEndTest, AnAssaultMayTakeTheLastMove) {
    baseInfo.guideSteps[GuideLayer::Assault] = 1;
    FightEnd* end = show(Fight::Zone, true, demon);
    // A move of 3 is enough for an assault, although fighting on after a defeat was refused with
    // 6.
    baseInfo.gameUserInfo["move"] = "3";
    game.server.hold(WorldMap, AssaultFight);
    game.tap(AgainButton);
    // The second tap comes while the first request is still held and must not send another. The
    // count is read only once a request has reached the server.
    game.tap(AgainButton);
    EXPECT_TRUE(end->busy);
    game.waitUntil("the request", [this] { return game.server.getHeldCount() == 1; });
    EXPECT_EQ(game.countRequests(WorldMap, AssaultFight), 1);
    game.server.release(WorldMap, AssaultFight);
}

TEST_F(FightEndTest, AFinishedTaskIsToldBeforeSheFightsOn) {
    game.server.answer(WorldMap, AssaultFight, answerRecord());
    ServiceBase::vmapTasklist = {{{"task_id", "101"}}};
    showBattleResult(Fight::Zone, true, 2, demon, caller);
    // Shorter than the wait in show, so that Again is tapped while the notice of the finished task
    // is still to come. The notice has to appear even though the server has a next battle ready.
    game.wait(1.1f);
    game.tap(AgainButton);
    game.waitUntil("the notice", stage::shows<TaskFinish>, 3);
}

TEST_F(FightEndTest, NobodyIsCalledWhileTheNextBattleOpens) {
    FightEnd* end = show(Fight::Zone, false, demon);
    game.server.answer(WorldMap, KnownDemon, answerRecord());
    game.tap(AgainButton);
    game.wait(0.3f);
    // The tap for help proves something only while the next battle is opening, so the test stops
    // here if it is not.
    ASSERT_TRUE(end->busy);
    game.tap(WorldHelpButton);
    game.wait(1);
    EXPECT_EQ(game.countRequests(WorldMap, WorldHelp), 0);
    EXPECT_FALSE(caller->bControl);
}

TEST_F(FightEndTest, HelpIsCalledOnceAndFromWhomItCanCome) {
    // An empty id means no guild: the button for guild help then sends nothing.
    baseInfo.gameUserInfo["guild_id"] = "";
    game.server.refuse(WorldMap, WorldHelp, 105);
    FightEnd* end = show(Fight::Zone, false, demon);
    game.tap(GuildHelpButton);
    game.wait(0.5f);
    EXPECT_EQ(game.countRequests(WorldMap, GuildHelp), 0) << "the player has no guild";
    game.tap(WorldHelpButton);
    game.waitForText(getPlistText("plist/error.plist", "105"));
    EXPECT_EQ(game.lastRequest(WorldMap, WorldHelp).zonefight().fightid(), "7001");
    game.closeMessage();
    game.tap(WorldHelpButton);
    game.wait(0.5f);
    // The call is used up even though the server refused it, so the second tap leaves the count at
    // 1.
    EXPECT_EQ(game.countRequests(WorldMap, WorldHelp), 1);
    end->fight->removeFromParent();
}

TEST_F(FightEndTest, TheListOfDemonsClosesWithItsCallForHelp) {
    baseInfo.gameUserInfo["guild_id"] = "7";
    // An empty handler accepts the call and leaves the response as it is.
    game.server.answer(WorldMap, GuildHelp, [](World&, const Request&, Response&) {});
    auto* list = new BasicPopLayer;
    list->setPosition(Middle);
    FactorManage::getScene()->addChild(list, 100);
    // Built from a fight id and a level, without a battle before it, and placed on the list. Its
    // call for help therefore has to carry "7002".
    auto* question = new FightEnd("7002", 2);
    list->addChild(question, 100);
    question->Show();
    game.wait(0.6f);
    game.tap(Middle);
    EXPECT_FALSE(question->closed);
    game.tap(GuildHelpButton);
    // The parent list must close as well, not only the question on top of it.
    game.waitUntil("the list to close", [list] { return list->closed; });
    EXPECT_EQ(game.lastRequest(WorldMap, GuildHelp).zonefight().fightid(), "7002");
}

TEST_F(FightEndTest, ANewLevelIsCelebratedBeforeThePlayerMayLeave) {
    winLevel(13, 5, 900);
    FightEnd* end = showBattleResult(Fight::Arena, true, 2, {}, caller);
    game.wait(4);
    game.waitForText(getDictText(baseInfo.textDict, "PlayerUp"));
    // The new level is already stored while the celebration is still showing.
    EXPECT_EQ(baseInfo.gameUserInfo.text("level"), "13");
    game.tap(Middle);
    EXPECT_FALSE(end->closed) << "the tap was for the celebration";
    // The first tap only ends the celebration. The result needs a moment before it takes the next
    // one.
    game.wait(1);
    game.tap(Middle);
    EXPECT_TRUE(end->closed);
}

TEST_F(FightEndTest, WhatANewLevelOpensBeginsWithTheNextBattle) {
    for (const int before : {9, 10})
        for (const bool won : {true, false}) {
            baseInfo.gameUserInfo["level"] = std::to_string(before);
            winLevel(before + 1, 5, 900);
            FightEnd* end = showBattleResult(Fight::Zone, won, 2, demon, caller);
            game.wait(2);
            // The button goes by the level before the battle: rising from 9 to 10 does not show it
            // yet, while rising from 10 to 11 does. Its text depends on the outcome, "Fight on"
            // after a win and "Hit back" after a defeat.
            EXPECT_EQ(game.showsText(won ? "Fight on" : "Hit back"), before == 10) << "from level " << before;
            end->fight->removeFromParent();
        }
}

/// All of it, as the small server fights it.
TEST_F(FightEndTest, AWonStoryGivesItsCardAndLeadsBack) {
    const std::string level = "15140010103";
    // This battle is really fought by the server, not answered with a prepared record, hence the
    // high speed and the long limit for its end.
    game.server.restore(Stories, StoryFight);
    baseInfo.battleSpeed = 3;
    open(Fight::Story, level);
    waitForEnd(400);
    FightEnd* end = getEnd();
    ASSERT_TRUE(end->won);
    // A copy, because the ids are still needed after the tap that leaves the battle.
    const FieldMap rewards = end->fight->rewardInfo;
    EXPECT_EQ(rewards.text("reward_card_id"), "10710");
    game.wait(3);
    game.tap(Middle);
    game.wait(1);
    // ucard_id names the player's own copy of the card, while card_id is its kind. Finding 10710
    // under it shows that the reward has reached the player's collection.
    EXPECT_EQ(UserCardInfo::getInstance()->findItem(rewards.text("ucard_id")).card_id, 10710);
    game.wait(2);
    game.tapText("Close");
    waitUntilGone();
}

TEST_F(FightEndTest, AWatchOnTheWallDoesNotWaitForThePlayer) {
    baseInfo.defenceControl = true;
    open(Fight::Zone);
    waitForEnd();
    // Nothing is tapped here: with defenceControl set, the result has to go away by itself within
    // the limit.
    waitUntilGone(8);
    // The caller must be told exactly once, and that the battle was won.
    EXPECT_EQ(caller->results, std::vector<bool>{true});
}
