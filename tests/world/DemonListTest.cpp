// The calls for help, who has fought a demon, the player's own demons, and the exact search.

#include "PopupTest.h"
#include "battle/Fight.h"
#include "battle/FightService.h"
#include "events/RewardShow.h"
#include "frame/dialogs/CustomConfirmBoxMoney.h"
#include "frame/helpers/TextHelpers.h"
#include "world/ExactSearch.h"
#include "world/Helper.h"
#include "world/Information.h"
#include "world/Team.h"

namespace {

// One row of the reply to 11/1117. A helpType of 0 belongs to the guild's tab and 1 to the
// world's; the defaults give a demon that is alive, at half its health and with ten minutes left.
struct Call {
    std::string caller;
    int helpType = 1;
    int attacks = 0;
    int health = 50;
    int seconds = 600;
};

class DemonListTest : public PopupTest {
protected:
    // Sets the reply for later requests, so it has to be called before the list asks. The calls
    // are copied into the handler, because it runs after the caller's list is gone. Full health is
    // fixed at 100, which makes Call::health a percentage, and the fight's id is built from the
    // caller's name so that a test can recognise it in an attack.
    void answerCalls(const std::vector<Call>& calls) {
        game.server.answer(11, 1117, [calls](World&, const Request&, Response& reply) {
            for (const Call& call : calls) {
                protocol::ZoneHelpUser& row = *reply.add_usedzonehelpuser();
                row.set_username(call.caller);
                row.set_fightid("fight of " + call.caller);
                row.set_helptype(call.helpType);
                row.set_jointimes(call.attacks);
                row.set_hp(100);
                row.set_residuehp(call.health);
                row.set_expiretime(std::to_string(call.seconds));
            }
        });
    }
    /// For a share in the first demon, which is dead.
    void leaveReward() {
        game.server.visit([](World& world) {
            world.war.goOn();
            world.war.demons.resize(2);
            world.war.demons[0].fight.set_residuehp(0);
            world.war.demons[0].fight.set_fightcount(1);
        });
    }
    /// One of the player's own that has beaten him.
    void meetDemon() {
        game.server.visit([](World& world) {
            world.war.goOn();
            world.war.addDemon(4, 1).fight.set_fightcount(1);
        });
    }
};

// The world's tab gets three rows in the order of the reply: Aldric can be attacked, Dorian has no
// health left and is beaten, Cedany has no time left and has escaped. Brunhild alone is on the
// guild's tab. Both tabs come from a single request.
TEST_F(DemonListTest, OneReplyFillsBothTabs) {
    answerCalls({{"Aldric", 1}, {"Brunhild", 0}, {"Dorian", 1, 0, 0}, {"Cedany", 1, 0, 19, 0}});
    Helper* helper = open(new Helper);
    EXPECT_FALSE(map->bControl);
    EXPECT_TRUE(game.showsText("Brunhild"));
    EXPECT_FALSE(game.showsText("Aldric"));

    tapIn(helper, "world/worldhelp.png");
    EXPECT_FALSE(game.showsText("Brunhild"));
    EXPECT_TRUE(stage::findText("Beaten", getRow(helper, 1)));
    EXPECT_TRUE(stage::findText("Escaped", getRow(helper, 2)));
    EXPECT_EQ(static_cast<StrokeLabel*>(stage::findText("19", getRow(helper, 2)))->textColor, Color(255, 0, 0));
    // Only Aldric's row may have the button, since the other two fights are over.
    EXPECT_EQ(findPictures("world/fight.png", helper).size(), 2u) << "one button, and its pressed look";
    EXPECT_FALSE(stage::findPicture("world/reward.png"));
    EXPECT_EQ(game.countRequests(11, 1117), 1);

    tapIn(helper, "common/close.png");
    EXPECT_FALSE(stage::find<Helper>());
    EXPECT_TRUE(map->bControl);

    helper = open(new Helper);
    game.tap(stage::findPicture("common/close.png", helper));
    // Four frames are too few for the first window to finish closing, so the second opens while it
    // is still there. The late end of the first must not give the map its control back under the
    // second.
    game.step(4);
    Information* next = open(new Information);
    EXPECT_FALSE(map->bControl) << "the next was open before the first had gone";
    tapIn(next, "common/close.png");
    EXPECT_TRUE(map->bControl);
}

TEST_F(DemonListTest, AGuildWithoutLivingDemonsOpensOnTheWorldAndNoCallsAreAskedForAgain) {
    answerCalls({});
    Helper* helper = open(new Helper);
    EXPECT_TRUE(game.showsText("Nobody is calling for help."));
    EXPECT_TRUE(stage::findPicture("world/worldhelpdown.png"));
    // With no time left, this demon is not a living one, so a fresh opening would turn to the
    // world's tab again. Tapping the guild's tab must stay there all the same, and must fetch the
    // new reply because the last one was empty.
    answerCalls({{"Brunhild", 0, 0, 50, 0}});
    tapIn(helper, "world/guildhelp.png");
    EXPECT_TRUE(game.showsText("Brunhild")) << "only the first showing turns away";
    EXPECT_FALSE(game.showsText("Nobody is calling for help."));
    tapIn(helper, "common/close.png");

    // Without a guild the tab's button is not made at all.
    baseInfo.gameUserInfo["guild_id"] = "";
    EXPECT_TRUE(findPictures("world/guildhelp.png", open(new Helper)).empty());
}

TEST_F(DemonListTest, AListWhoseAnswerIsLostFillsAsSoonAsOneComes) {
    answerCalls({{"Aldric", 0}});
    // Both lists get an empty reply until the spoiling is lifted with an empty function. Nothing
    // is tapped after that, so the rows can only come from the list asking again by itself.
    for (int command : {1117, 1121}) game.server.spoil(11, command, [](std::string& reply) { reply.clear(); });
    Helper* helper = open(new Helper);
    game.closeMessage();
    EXPECT_FALSE(game.showsText("Aldric"));
    game.server.spoil(11, 1117, {});
    game.waitForText("Aldric", 6);

    tapIn(helper, "world/team.png");
    game.closeMessage();
    game.server.answer(11, 1121, [](World&, const Request&, Response& reply) {
        reply.add_usedzonehelpuser()->set_username("Brunhild");
    });
    game.server.spoil(11, 1121, {});
    // Long enough for the list to ask more than once if it did not stop at the first good answer.
    // A second Brunhild would show that rows are added to the old ones.
    game.wait(12);
    EXPECT_EQ(stage::collect(stage::isText("Brunhild"), stage::find<Team>()).size(), 1u);
}

TEST_F(DemonListTest, CountdownsGoOnBehindTheOtherTabAndStopAtTheLastSecond) {
    answerCalls({{"Aldric", 1, 0, 50, 90}, {"Brunhild", 0, 0, 50, 5}});
    Helper* helper = open(new Helper);
    // Brunhild's 5 seconds are long over and her countdown rests at 1 instead of reaching 0.
    // Aldric's 90 have run on unseen: 29 seconds of waiting leave 61, and opening and tapping take
    // the two or three that lead to 59 or 58.
    game.wait(29);
    EXPECT_TRUE(game.showsText(formatTime(1)));
    tapIn(helper, "world/worldhelp.png");
    EXPECT_TRUE(game.showsText(formatTime(59)) || game.showsText(formatTime(58))) << Game::getTexts();
}

TEST_F(DemonListTest, AnAttackCostsMoveAndADearOneIsAskedAbout) {
    struct Case {
        int attacks, move;
        bool refused, asked;
        int cost;
    };
    // The cost is twice the attacks already made, and at least 1: 0 costs 1, 2 cost 4, 3 cost 6. A
    // cost of 6 is asked about and one of 4 is not, while 5 move do not pay for 6. Twice
    // 2000000000 no longer fits into an int, and must be refused instead of turning into a cheap
    // or negative cost.
    for (const Case& attack : {Case{3, 5, true, false, 6}, Case{3, 6, false, true, 6}, Case{2, 4, false, false, 4},
                               Case{0, 1, false, false, 1}, Case{2000000000, 99, true, false, 0}}) {
        SCOPED_TRACE(attack.attacks);
        answerCalls({{"Aldric", 0, attack.attacks}});
        baseInfo.gameUserInfo["move"] = std::to_string(attack.move);
        // The refusal is held back so that the battle window can be examined first. It then ends
        // the battle without a fight being played, which puts the next case back on the map.
        game.server.refuse(11, 1122, 1303);
        game.server.hold(11, 1122);
        Helper* helper = open(new Helper);
        tapIn(helper, "world/fight.png");
        if (attack.refused) {
            EXPECT_FALSE(stage::find<Fight>());
            game.closeMessage();
            tapIn(helper, "common/close.png");
            continue;
        }
        ASSERT_EQ(game.showsText("This attack costs 6 stamina. Spend 6 stamina?"), attack.asked);
        if (attack.asked) tapTextIn(stage::find<CustomConfirmBox>(), "OK");
        ASSERT_TRUE(stage::find<Fight>());
        EXPECT_EQ(stage::find<Fight>()->attackCount, attack.cost);
        EXPECT_EQ(game.lastRequest(11, 1122).zonefight().fightid(), "fight of Aldric");
        EXPECT_FALSE(stage::find<Helper>());
        EXPECT_FALSE(map->bControl) << "the battle has it now";
        game.server.release(11, 1122);
        game.waitUntil("the refusal", [] { return stage::find<CustomMessageBox>() != nullptr; });
        settle();
        game.closeMessage();
        EXPECT_TRUE(map->bControl);
    }
    // The two cases refused for want of move must not have reached the server.
    EXPECT_EQ(game.countRequests(11, 1122), 3);
}

TEST_F(DemonListTest, ALongListIsMadeRowByRowAndNeitherADragNorAHiddenButtonAttacks) {
    answerCalls(std::vector<Call>(200, {"Aldric", 0}));
    Helper* helper = open(new Helper);
    // Row 3 is there at once and row 60 is not yet, which shows that the 200 rows are spread over
    // several frames. Row 199 is looked for only after the long wait below.
    EXPECT_TRUE(getRow(helper, 3));
    EXPECT_FALSE(getRow(helper, 60));
    const Point button = stage::centerOf(stage::findPicture("world/fight.png"));
    // The drag starts on a button, and must scroll the list without pressing it.
    stage::drag(button, button + Point(0, 120), 20);
    game.wait(8);
    // Rows that were scrolled out keep their buttons. Those with their centre between 410 and 490
    // are tapped where they lie, and must not answer.
    for (Node* hidden : findPictures("world/fight.png", helper))
        if (const Point point = stage::centerOf(hidden); point.y > 410 && point.y < 490) game.tap(point);
    settle();
    EXPECT_EQ(game.countRequests(11, 1122), 0);
    ASSERT_TRUE(getRow(helper, 199));
    EXPECT_FALSE(getRow(helper, 199)->isVisible());
}

TEST_F(DemonListTest, AHelpersRewardIsCollectedOnce) {
    leaveReward();
    const int gold = baseInfo.gameUserInfo.number("game_gold");
    Helper* helper = open(new Helper);
    tapIn(helper, "world/worldhelp.png");
    // A refused collection must leave the button in place, so that the second try can succeed and
    // bring the 60 gold.
    game.server.refuse(3, 312, 9999);
    tapIn(helper, "world/reward.png");
    game.closeMessage();

    game.server.restore(3, 312);
    tapIn(helper, "world/reward.png");
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), gold + 60);
    ASSERT_TRUE(stage::find<RewardShow>());
    game.tap(Point(568, 320));
    settle();
    EXPECT_FALSE(stage::findPicture("world/reward.png"));
    // Turning to the other tab and back shows the rows anew, and the collected reward must not
    // return with them.
    tapIn(helper, "world/guildhelp.png");
    tapIn(helper, "world/worldhelp.png");
    EXPECT_TRUE(game.showsText("Beaten"));
    EXPECT_FALSE(stage::findPicture("world/reward.png"));
}

TEST_F(DemonListTest, ARewardThatCameLateIsOffTheListToo) {
    leaveReward();
    Helper* helper = open(new Helper);
    tapIn(helper, "world/worldhelp.png");
    // The reply is held until the client gives up with a message. The button stays for the time
    // being, but the late answer still counts and turns the row into a beaten one.
    game.server.hold(3, 312);
    tapIn(helper, "world/reward.png");
    game.closeMessage();
    EXPECT_TRUE(stage::findPicture("world/reward.png"));
    game.server.release(3, 312);
    settle();
    EXPECT_TRUE(game.showsText("Beaten"));
    EXPECT_FALSE(stage::findPicture("world/reward.png"));
}

TEST_F(DemonListTest, FightersStandInTheOrderOfTheirDeeds) {
    game.server.answer(11, 1121, [](World&, const Request&, Response& reply) {
        // The finder is marked as killer too, so his place at the top shows that finding ranks
        // above killing. The first and the second are equal in rank and keep the order of the
        // reply, and whoever made no attack comes last.
        for (std::string name : {"idle", "first", "killer", "second", "finder"}) {
            protocol::ZoneHelpUser& fighter = *reply.add_usedzonehelpuser();
            fighter.set_username(name);
            fighter.set_jointimes(name != "idle");
            fighter.set_iskill(name == "killer" || name == "finder");
            fighter.set_isfind(name == "finder");
        }
    });
    Helper* helper = open(new Helper);
    tapIn(helper, "world/team.png");
    Team* team = stage::find<Team>();
    ASSERT_TRUE(team);
    EXPECT_FALSE(helper->isVisible());
    int index = 0;
    for (const char* name : {"finder", "killer", "first", "second", "idle"}) {
        Node* row = getRow(team, index++);
        // A row outside the window may be hidden, so it is shown before its text is looked for.
        row->setVisible(true);
        EXPECT_TRUE(stage::findText(name, row)) << name;
    }
    EXPECT_FALSE(getRow(team, index));

    tapIn(team, "common/close.png");
    EXPECT_TRUE(helper->isVisible());
    // Closing the team leads back to the list it was opened from, so the map has to wait for that
    // one as well.
    EXPECT_FALSE(map->bControl);
}

TEST_F(DemonListTest, ThePlayerCallsForHelpAgainstHisOwnDemon) {
    // This first opening comes before he has met the demon. The next one must show it, so the list
    // may not rest on what it was told the first time.
    tapIn(open(new Information), "common/close.png");
    meetDemon();
    tapIn(open(new Information), "world/sos.png");
    game.wait(2);
    game.tapPicture("battle/worldhelp.png");
    game.waitUntil("the map", [] { return !stage::find<Information>(); });
    EXPECT_TRUE(map->bControl);

    Information* list = open(new Information);
    EXPECT_TRUE(game.showsText("Help is called"));
    EXPECT_FALSE(stage::findPicture("world/sos.png"));
    tapIn(list, "world/fight.png");
    // One attack was already made in meetDemon, and twice 1 is 2.
    EXPECT_EQ(stage::find<Fight>()->attackCount, 2);
    EXPECT_EQ(game.countRequests(11, 1122), 1);
}

TEST_F(DemonListTest, HelpIsOfferedWhileSomebodyMayBeCalled) {
    struct Case {
        int worldWait, guildWait;
        const char* guild;
        bool offered;
    };
    // A wait of 0 means that this side can be called now. The world's side is enough by itself,
    // while the guild's counts only for a member: with waits of 9 and 0, guild 7 gets the button
    // and no guild gets none.
    for (const Case& state :
         {Case{0, 9, "", true}, Case{9, 0, "7", true}, Case{9, 0, "", false}, Case{9, 9, "7", false}}) {
        baseInfo.gameUserInfo["guild_id"] = state.guild;
        game.server.answer(11, 1115, [state](World& world, const Request&, Response& reply) {
            reply.mutable_demon()->set_worldendtime(state.worldWait);
            reply.mutable_demon()->set_guildendtime(state.guildWait);
            *reply.add_usedzonefight() = world.war.addDemon(1, 1).fight;
        });
        Information* list = open(new Information);
        EXPECT_EQ(stage::findPicture("world/sos.png") != nullptr, state.offered) << state.worldWait << state.guild;
        tapIn(list, "common/close.png");
    }
}

TEST_F(DemonListTest, AListWaitsItsTurnWhileTheServiceIsBusy) {
    // The unanswered 11/1129 keeps the service busy, so both lists have to queue. The Helper is
    // closed while it waits and must drop out, and after the release only Information may ask.
    game.server.hold(11, 1129);
    ASSERT_TRUE(FightService::getInstance()->getIsZoneHelp());
    tapIn(open(new Helper), "common/close.png");
    open(new Information);
    game.server.release(11, 1129);
    game.waitForText("You have met no demon yet.");
    EXPECT_EQ(game.countRequests(11, 1117), 0) << "that one was closed before its turn";
}

TEST_F(DemonListTest, ASearchIsChosenWhereTheFingerEndsAndNeedsMove) {
    ExactSearch* search = open(new ExactSearch("2"));
    for (Point beside : {Point(440, 200), Point(214, 200), Point(300, 77), Point(300, 430)}) game.tap(beside);
    EXPECT_FALSE(stage::find<CustomConfirmBoxMoney>());

    baseInfo.gameUserInfo["move"] = "0";
    // The finger goes down on one choice and comes up on another, and the one beneath its end is
    // taken. The lack of move is told only after the question is confirmed, and the search window
    // stays open for another try.
    stage::drag({300, 200}, {800, 200});
    settle();
    EXPECT_TRUE(game.showsText("Search: Mighty demon"));
    tapIn(stage::find<CustomConfirmBoxMoney>(), "common/sure.png");
    EXPECT_TRUE(game.showsText("You have no stamina left for a search."));
    game.closeMessage();
    ASSERT_EQ(stage::find<ExactSearch>(), search);

    baseInfo.gameUserInfo["move"] = "5";
    const int money = baseInfo.gameUserInfo.number("game_money");
    game.tap(Point(560, 200));
    settle();
    tapIn(stage::find<CustomConfirmBoxMoney>(), "common/sure.png");
    EXPECT_FALSE(stage::find<ExactSearch>());
    ASSERT_EQ(game.countRequests(11, 1111), 1);
    // The zone is the one given to the constructor, and the search is paid with 5 of game_money.
    EXPECT_EQ(game.server.getRequests(11, 1111)[0].zone().zoneid(), "2");
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_money"), money - 5);
}

}  // namespace
