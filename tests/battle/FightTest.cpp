/*
 * Plays whole battles on the battle screen against a test server and checks what is asked, what
 * the bars show and what the caller gets back. A test shapes the shared record that the server's
 * answers hand out, so a change made while a battle is running reaches the screen only with the
 * next answer. A story is asked for twice, first for its record and then, with the battle's id,
 * for its outcome, while a zone fight is settled by its single reply. Taps need the buttons or the
 * power to be there first, and a battle is removed before the next one opens in the same test.
 */
#include "battle/FightTest.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "battle/FightHelpMode.h"
#include "battle/FrontCard.h"
#include "cards/CardInfo.h"
#include "cards/SkillShow.h"
#include "cards/SkillSprite.h"
#include "data/StoryBase.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "server/Duel.h"
#include "shop/EquipmentShow.h"
#include "shop/EquipmentSprite.h"
#include "support/LostAnswer.h"
#include "training/ElvesShow.h"
#include "training/ElvesSprite.h"

namespace {

enum Service { Stories = 6, WorldMap = 11, Tower = 24 };
// The last two go on from ZoneHelp, so Assault is 1130 and BigSkill 1131.
enum Command { StoryFight = 602, Trial = 609, TowerFight = 2100, ZoneFight = 1109, ZoneHelp = 1129, Assault, BigSkill };

constexpr Point Middle{568, 320};
constexpr Point RightButton = Middle + Point(492, -270);
constexpr Point LeftButton = Middle + Point(-492, -270);
// The buttons are 140 apart with lane 2 in the middle. Lane 1 is at 568 + 140 - 280 = 428, and all
// of them are at a height of 320 - 270 = 50.
Point skillButton(int lane) {
    return Middle + Point(140.0f * float(lane) - 280, -270);
}

constexpr int BattleGone = 902;

/// On the board, where the opponent's cards go by "R" and their place.
FrontCard* findFighter(const std::string& ucardId) {
    // The plain cast is enough, as the search lets nothing through but a FrontCard.
    return static_cast<FrontCard*>(stage::find([&](Node* node) {
        auto* card = dynamic_cast<FrontCard*>(node);
        return card && card->ucardId == ucardId;
    }));
}

/// What the bar of a side says is left.
int readBar(bool left) {
    // The labels of the bars have no name, so they are known by their place alone. A battle must
    // be on the screen when this is called.
    const Node* label = stage::find([left](Node* node) {
        return dynamic_cast<Label*>(node) && node->getPosition() == Point(left ? -320 : 320, 290);
    });
    // The text is like "4820/5000"; the conversion stops at the slash and gives the health that is
    // left.
    return std::stoi(static_cast<const Label*>(label)->getText());
}

}  // namespace

TEST_F(FightTest, AStoryBattleIsWatchedToItsEndAndThenSettled) {
    const std::string levelId = "15140010101";
    // The level must be in the player's own table, not yet won, so that the two stars and the
    // opened next level can be seen to come from the reply.
    StoryBase().insertUserStory({{"user_id", "1001"}, {"level_id", levelId}, {"status", "0"}, {"star", "0"}});
    level.set_levelid(levelId);
    level.set_status(1);
    level.set_levelstar(2);
    level.set_victorylevelid("15140010102");
    open(Fight::Story, levelId);
    waitForEnd();
    const std::vector<Request> requests = game.server.getRequests(Stories, StoryFight);
    ASSERT_EQ(requests.size(), 2u);
    // The first request has no battle to name yet. The second names the one that was watched and
    // says that it is done, and only then is the level settled.
    EXPECT_EQ(requests[0].battle().battleid(), "");
    EXPECT_EQ(requests[0].battle().done(), 0);
    EXPECT_EQ(requests[1].battle().battleid(), "b-1");
    EXPECT_EQ(requests[1].battle().done(), 1);
    EXPECT_EQ(requests[1].storylevel().levelid(), levelId);
    EXPECT_TRUE(getEnd()->won);
    EXPECT_EQ(StoryBase().getUserLevelByID("1001", levelId).text("star"), "2");
    EXPECT_EQ(StoryBase().getUserLevelByID("1001", "15140010102").text("status"), "0");
    getFight()->endBattle();
    // A second call while the battle is already leaving must change nothing.
    getFight()->endBattle();
    waitUntilGone();
}

TEST_F(FightTest, AZoneFightGivesTheMapWhatItsReplyTold) {
    // The zone comes in the same reply as the record, and the map has to be given it when the
    // battle is over.
    game.server.answer(WorldMap, ZoneFight, [this](World&, const Request&, Response& reply) {
        *reply.mutable_battle() = record;
        reply.add_usedzone()->set_zonenum(7);
    });
    record.mutable_round(0)->mutable_card(3)->set_strongattackcount(2);
    open(Fight::Zone);
    EXPECT_FALSE(caller->bControl);
    // The map goes on asking for calls for help.
    game.waitForPicture("battle/fightright.png");
    // This answer comes through the same service while the battle is on, so the fight cannot rely
    // on the service still holding its own reply at the end.
    FightService::getInstance()->getIsZoneHelp();
    // Two big skills that the server has fired.
    game.waitForPicture("battle/110.png", 60);
    waitForEnd();
    EXPECT_EQ(game.countRequests(WorldMap, ZoneFight), 1);
    ASSERT_TRUE(caller->zones.contains(7));
    getFight()->endBattle();
    // Control and the result are given back at once, before the battle has left the screen. The
    // last check makes sure that leaving does not report the result again.
    EXPECT_TRUE(caller->bControl);
    EXPECT_EQ(caller->results, std::vector<bool>{true});
    EXPECT_TRUE(caller->couldAct);
    waitUntilGone();
    EXPECT_EQ(caller->results.size(), 1u);
}

TEST_F(FightTest, AnotherFightTakesTheMapOverFromTheOneBefore) {
    open(Fight::Zone);
    waitForButtons();
    game.tap(RightButton);
    waitForEnd(3);
    FightEnd* end = getEnd();
    // Puts the end of the first battle into the state in which it has started another and waits
    // for it.
    end->busy = true;
    const auto fightAgain = [&] {
        auto* next = new Fight;
        next->callerLayer = caller;
        next->fightEndLayer = end;
        caller->addChild(next, 400);
        next->Start(Fight::Demon, "f-1", protocol::FIGHT_TYPE_1, 4);
        game.step();
    };
    // Without moves the new fight cannot begin. The old end must then be usable again, and the map
    // stays locked because that end still lies over it.
    baseInfo.gameUserInfo["move"] = "0";
    fightAgain();
    EXPECT_FALSE(end->busy);
    EXPECT_FALSE(caller->bControl);
    baseInfo.gameUserInfo["move"] = "10";
    fightAgain();
    game.waitUntil("the battle before to go", [] { return getEnd() == nullptr; });
    EXPECT_FALSE(caller->bControl);
    // The battle before goes without a word to the map, since control now belongs to the new one.
    // If it reported here, the map would be unlocked under a running fight.
    EXPECT_TRUE(caller->results.empty());
    waitForEnd();
}

TEST_F(FightTest, ARecordedDuelNeedsNoServer) {
    // A duel takes its record from the service's static battle, so this must be set before the
    // fight is made.
    FightService::battle = record;
    auto* replay = new Fight(Fight::Duel);
    replay->setPosition(Middle);
    FactorManage::getScene()->addChild(replay, 1);
    waitForEnd();
    EXPECT_EQ(game.countRequests(WorldMap, ZoneFight), 0);
    getFight()->endBattle();
    waitUntilGone();
}

TEST_F(FightTest, WhatCannotBeginSaysWhyAndGivesControlBack) {
    // Each case spoils one thing before the battle opens, and the message is the key of the text
    // that the player must then read.
    struct {
        const char* what;
        std::function<void()> spoil;
        std::string message;
    } const cases[] = {
        {"no leader", [] { baseInfo.headCardId.clear(); }, "1402"},
        {"no move", [] { baseInfo.gameUserInfo["move"] = "0"; }, "1202"},
        {"refused", [this] { game.server.refuse(WorldMap, ZoneFight, 902); }, "902"},
        {"nobody to fight", [this] { record.mutable_hero2()->clear_card(); }, "-300"},
        {"no own cards", [this] { record.mutable_hero1()->clear_card(); }, "9999"},
    };
    // The first case clears the leader, so he is kept here and put back before each case, along
    // with the moves and the record.
    const std::string leader = baseInfo.headCardId;
    for (const auto& [what, spoil, message] : cases) {
        SCOPED_TRACE(what);
        baseInfo.headCardId = leader;
        baseInfo.gameUserInfo["move"] = "40";
        record = makeRecord(1);
        caller->results.clear();
        spoil();
        open(Fight::Zone);
        game.waitUntil("the battle to go", [] { return getFight() == nullptr; });
        EXPECT_EQ(caller->results, std::vector<bool>{false});
        EXPECT_FALSE(caller->couldAct) << "it would start the lesson after a defeat";
        EXPECT_TRUE(caller->bControl);
        EXPECT_EQ(TimeScale::get(), 1);
        const std::string text = getPlistText("plist/error.plist", message);
        EXPECT_FALSE(text.empty());
        EXPECT_TRUE(Game::showsText(text)) << Game::getTexts();
        // Nothing of this message may stay, or its text could be taken for the message of the next
        // case.
        FactorManage::getScene()->removeChildByTag(2000);
        while (Node* box = stage::find<CustomMessageBox>()) box->removeFromParent();
        // Undoes the refusal, which would otherwise hold for the cases that follow.
        game.server.answer(WorldMap, ZoneFight, answerRecord());
    }
}

TEST_F(FightTest, ABattleBeginsAsSoonAsTheServiceIsFree) {
    // The service does one thing at a time. As long as this answer is held, the battle may show
    // that it is loading but must not send its request.
    game.server.hold(WorldMap, ZoneHelp);
    FightService::getInstance()->getIsZoneHelp();
    open(Fight::Zone);
    game.wait(1);
    EXPECT_TRUE(BaseLayer::isLoading());
    EXPECT_EQ(game.countRequests(WorldMap, ZoneFight), 0);
    game.server.release(WorldMap, ZoneHelp);
    waitForButtons();
    EXPECT_EQ(game.countRequests(WorldMap, ZoneFight), 1);
}

TEST_F(FightTest, BigSkillsFiredQuicklyStrikeTogether) {
    for (const bool withTwoThumbs : {false, true}) {
        SCOPED_TRACE(withTwoThumbs);
        fillPower(record = makeRecord(1), {1, 2});
        open(Fight::Story);
        waitForPower();
        EXPECT_TRUE(record.round(0).card_size() > 4);
        // The battle has its record already, so this mark reaches it only in the answer to the
        // skills. Index 2 is the turn after the two that will have been seen.
        record.mutable_round(0)->mutable_card(2)->set_strongattackcount(2);
        if (withTwoThumbs) {
            TouchDispatcher& touches = Director::get().getTouches();
            const Ref<Touch> thumbs[] = {Touch::create(0, skillButton(1)), Touch::create(1, skillButton(2))};
            // Both thumbs are down before either is lifted, so the second touch must not be lost
            // because of the first.
            for (Touch* thumb : thumbs) touches.began(thumb);
            game.step(2);
            for (Touch* thumb : thumbs) touches.ended(thumb);
        } else {
            game.tap(skillButton(1));
            // A second later is still soon enough: the battle gathers skills for a moment before
            // it asks the server.
            game.wait(1);
            game.tap(skillButton(2));
        }
        // This lane has no power. Its tap must add neither a request nor a third position.
        game.tap(skillButton(3));
        game.waitForPicture("battle/110.png", 4);
        // Requests are counted over both passes: one after the first, two after the second.
        ASSERT_EQ(game.countRequests(WorldMap, BigSkill), withTwoThumbs ? 2 : 1);
        const protocol::Battle asked = game.lastRequest(WorldMap, BigSkill).battle();
        EXPECT_EQ(asked.battleid(), "b-1");
        EXPECT_EQ(asked.strongstartround(), 1);
        EXPECT_EQ(asked.strongstartcardround(), 2);
        ASSERT_EQ(asked.strongstartcardposition_size(), 2);
        EXPECT_EQ(asked.strongstartcardposition(0), 1);
        EXPECT_EQ(asked.strongstartcardposition(1), 2);
        waitForEnd();
        getFight()->removeFromParent();
    }
}

TEST_F(FightTest, ASkillFiredWhileAnotherIsOnIsShownOnceToo) {
    // An answer to the second skill may still have the first in the record or leave it out. The
    // bars must come to the same in both cases.
    for (bool keepsEarlier : {true, false}) {
        fillPower(record = makeRecord(1), {1, 2});
        game.server.answer(WorldMap, BigSkill, [&](World&, const Request& request, Response& reply) {
            const int lane = request.battle().strongstartcardposition(0);
            const int next = request.battle().strongstartcardround();
            auto& turns = *record.mutable_round(0)->mutable_card();
            // The earlier skill sits at the turn from which the second is asked for, so it is this
            // one turn that goes.
            if (lane == 2 && !keepsEarlier) turns.DeleteSubrange(next, 1);
            addTurn(*record.mutable_round(0), true, lane, 400 * lane).set_strongattackcount(1);
            // The new turn was added at the end and is moved to where the skill strikes. With next
            // at 2, the turns a b c d X become a b X c d.
            std::rotate(turns.pointer_begin() + next, turns.pointer_end() - 1, turns.pointer_end());
            *reply.mutable_battle() = record;
        });
        open(Fight::Story);
        waitForPower();
        game.tap(skillButton(1));
        game.waitForPicture("battle/damage.png", 3);
        game.tap(skillButton(2));
        // Holding back the outcome stops the battle after its last blow, which leaves the bars at
        // the sums of the turns and not at the server's final numbers.
        game.server.hold(Stories, StoryFight);
        game.waitUntil(
            "the last blow", [this] { return game.server.getHeldCount() == 1; }, 60);
        const std::vector<Request> fired = game.server.getRequests(WorldMap, BigSkill);
        EXPECT_EQ(fired.back().battle().strongstartcardround(), fired.front().battle().strongstartcardround());
        // The usual turns take 920, and the two skills 400 for each step of their lane, 400 and
        // 800. That leaves 2880; a skill shown twice or not at all would give another number.
        EXPECT_EQ(readBar(false), 5000 - 20 - 3 * 300 - 400 - 800);
        EXPECT_EQ(readBar(true), 5000 - 3 * 60);
        game.server.release(Stories, StoryFight);
        waitForEnd();
        getFight()->removeFromParent();
    }
}

/// With spells, answers, ice, healing, poison and big skills on both sides.
TEST_F(FightTest, TheBarsEndWhereTheRecordDoes) {
    baseInfo.skillInfo = EffectBase().getSkills();
    baseInfo.battleSpeed = 3;
    Duel duel{makeSide("Velma", {"15632", "10832", "10732", "10632", "19132", "19630", "19332"}, 25),
              makeSide("Grim", {"16332", "12432", "12731", "12531", "19731", "19822", "19730"}, 25)};
    duel.automaticFrom = {1, 0};
    record = duel.fight();
    ASSERT_GT(record.round_size(), 2);
    // Cures and poison are changed without touching the health that the record says is left. Bars
    // that merely jumped to that number would miss the 7 and the 5.
    protocol::Round_End& firstEnd = *record.mutable_round(0)->mutable_end();
    firstEnd.set_curehp1(firstEnd.curehp1() + 7);
    firstEnd.set_damagepoison2(firstEnd.damagepoison2() + 5);
    open(Fight::Story);
    // As a story is asked for its end only then, the bars stand still for a look.
    game.server.hold(Stories, StoryFight);
    game.waitUntil(
        "the last blow", [this] { return game.server.getHeldCount() == 1; }, 600);
    game.wait(2);
    // A side with nothing left stays at 0. Otherwise the change is still to be seen: 1200 left
    // reads 1207 for hero 1 or 1195 for hero 2.
    const auto expected = [](int left, int change) { return left == 0 ? 0 : left + change; };
    EXPECT_EQ(readBar(true), expected(record.hero1().lefthp(), 7));
    EXPECT_EQ(readBar(false), expected(record.hero2().lefthp(), -5));
    game.server.release(Stories, StoryFight);
    waitForEnd();
}

TEST_F(FightTest, ASkillThatOpensTheBattleIsNamedAtItsCard) {
    baseInfo.skillInfo = EffectBase().getSkills();
    // The cards get skills that show as the battle opens, at place 1 of the left side and place 3
    // of the right, which are L1 and R3 on the board.
    record.mutable_hero1()->mutable_card(1)->set_id("10412");
    record.mutable_hero2()->mutable_card(3)->set_id("12432");
    open(Fight::Story);
    for (const auto& [name, card] : {std::pair("Stone Stance", "L1"), {"Obsidian Hide", "R3"}}) {
        game.waitForText(name);
        const Point way = stage::centerOf(stage::findText(name)) - stage::centerOf(findFighter(card));
        // The name must be close to its own card, within 50 of its centre, and not just anywhere
        // on the screen.
        EXPECT_LT(std::hypot(way.x, way.y), 50) << name;
    }
}

TEST_F(FightTest, HeldCardsAndShakenLanesStayWhereTheyStand) {
    record = makeRecord(4);
    record.mutable_hero2()->set_maxhp(500'000'000);
    // A float cannot hold this number and would make it 250000000, so the text shows whether
    // health is kept as a whole number.
    record.mutable_hero2()->set_curhp(250'000'001);
    for (protocol::Round& round : *record.mutable_round()) {
        round.mutable_card(1)->set_frontnomove(true);
        // Two big skills hit the same lane a moment apart.
        protocol::Round_Card& strong = addTurn(round, true, 1, 900);
        strong.set_strongattackcount(2);
        // Comes from lane 2, but its damage is turned to lane 1, so that this lane is shaken again
        // while the first shake is still on.
        addTurn(round, true, 2, 900).mutable_damage(0)->set_cardposition(1);
    }
    open(Fight::Zone);
    waitForButtons();
    EXPECT_TRUE(Game::showsText("250000001/500000000"));
    const FrontCard* held = findFighter("R1");
    const Point lane = held->getParent()->getPosition();
    waitForEnd(200);
    EXPECT_LT(held->getPosition().y, 25) << "it only bobs";
    // Must be exactly equal. If the second shake took the shifted place for the place of rest, the
    // lane would end up beside it.
    EXPECT_EQ(held->getParent()->getPosition(), lane);
}

TEST_F(FightTest, NoAnswerToABigSkillHoldsTheBattleUp) {
    // Four useless answers: an error, an empty reply, a record without the skill and a record
    // without rounds. The battle must go on with what it has after each of them.
    const std::function<void()> answers[] = {
        [this] { game.server.refuse(WorldMap, BigSkill, 9999); },
        [this] { game.server.spoil(WorldMap, BigSkill, [](std::string& reply) { reply.clear(); }); },
        [] {},  // no turn is marked as strong
        [this] { record.clear_round(); },
    };
    for (const auto& spoil : answers) {
        fillPower(record = makeRecord(1), {1});
        open(Fight::Story);
        waitForPower();
        // Only now, with the battle loaded, so that the answer to the skill is spoilt and not the
        // one that opens the battle.
        spoil();
        game.tap(skillButton(1));
        waitForEnd();
        getFight()->removeFromParent();
        // Takes the refusal or the empty reply away and lets the server hand out the record again
        // for the next pass.
        game.server.restore(WorldMap, BigSkill);
        game.server.answer(WorldMap, BigSkill, answerRecord());
    }
}

TEST_F(FightTest, ABigSkillStrikesOnceThoughTheLineIsMissingAsItIsFired) {
    fillPower(record, {1});
    open(Fight::Story);
    waitForPower();
    record.mutable_round(0)->mutable_card(2)->set_strongattackcount(1);
    // The tap alone sends nothing yet. The wait belongs to the action so that the request really
    // is made while there is no line.
    const auto fire = [this] {
        game.tap(skillButton(1));
        game.wait(1.2f);  // others may strike with it
    };
    askWithoutLine(game, 0.5f, fire);
    game.waitForPicture("battle/80.png", 3);
    waitForEnd();
    EXPECT_EQ(game.countRequests(WorldMap, BigSkill), 1);
}

/// Nothing is asked between the two.
TEST_F(FightTest, ABattleWaitsForItsEndThoughABigSkillHasWaitedInVain) {
    fillPower(record = makeRecord(2), {1});
    open(Fight::Story);
    waitForPower();
    disconnect();
    game.tap(skillButton(1));
    game.closeMessage();
    reconnect(game);
    // The question for the outcome is the next request after the one that failed. It must be asked
    // again by itself when the line returns, without another message to close.
    askWithoutLine(game, 0.5f, [this] { game.waitUntil("the question how it ends", BaseLayer::isLoading, 90); });
    waitForEnd();
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
}

TEST_F(FightTest, TheOutcomeIsTheServersAlsoWhenNoAnswerToABigSkillCame) {
    fillPower(record, {1});
    // The record says lost until the skill's late answer has been released, and says won only
    // after that. So a victory at the end can come only from the answer to the last question.
    record.set_ishero1win(0);
    open(Fight::Story);
    waitForPower();
    game.server.hold(WorldMap, BigSkill);
    game.tap(skillButton(1));
    game.closeMessage();
    game.server.release(WorldMap, BigSkill);
    record.set_ishero1win(1);
    waitForEnd();
    EXPECT_TRUE(getEnd()->won);
}

TEST_F(FightTest, ABattleThatTheServerHasForgottenCloses) {
    fillPower(record, {1});
    baseInfo.battleSpeed = 1.5f;
    open(Fight::Story);
    waitForPower();
    EXPECT_EQ(TimeScale::get(), 1.5f);
    game.server.refuse(WorldMap, BigSkill, BattleGone);
    game.tap(skillButton(1));
    // Nothing is tapped here: with the battle gone from the server there is no outcome to ask for,
    // so the screen has to close by itself and bring the map's music back.
    waitUntilGone(5);
    EXPECT_EQ(baseInfo.currentMusic, "audio/world/01.mp3");
}

TEST_F(FightTest, WhatGoesWrongIsToldAtOnceThoughSheLooksAtACard) {
    // After 9999 the battle goes on without the skill, while after 902 it is over.
    for (const int errorCode : {9999, BattleGone}) {
        SCOPED_TRACE(errorCode);
        fillPower(record = makeRecord(1), {1});
        open(Fight::Story);
        waitForPower();
        game.server.refuse(WorldMap, BigSkill, errorCode);
        // Refused and held at once, so that the error arrives only after the details of the card
        // have been opened.
        game.server.hold(WorldMap, BigSkill);
        game.tap(skillButton(1));
        // Long enough for the gathered skill to be sent. Once the details are open, time nearly
        // stands still.
        game.wait(1.5f);
        game.tap(findFighter("R2"));
        game.wait(1);
        ASSERT_LT(TimeScale::get(), 0.01f);
        game.tap(stage::find<SkillSprite>(stage::find<CardInfo>()));
        ASSERT_TRUE(stage::shows<SkillShow>());
        game.server.release(WorldMap, BigSkill);
        // One second must do although the battle's time is almost stopped. The message has to set
        // time going again and close what lies over the battle.
        game.waitUntil("the message", stage::shows<CustomMessageBox>, 1);
        EXPECT_FALSE(stage::shows<SkillShow>());
        game.wait(0.6f);
        EXPECT_EQ(stage::find<CustomMessageBox>()->getScale(), 1);
        EXPECT_EQ(TimeScale::get(), 1);
        game.closeMessage();
        // The battle is closing by itself, so there is no end to wait for. This is the last pass,
        // and nothing needs to be put back.
        if (errorCode == BattleGone) continue;
        waitForEnd();
        getFight()->removeFromParent();
        game.server.restore(WorldMap, BigSkill);
    }
}

TEST_F(FightTest, AMessageOpensOverACardThatHoldsTheTime) {
    open(Fight::Story);
    waitForButtons();
    game.tap(findFighter("R2"));
    game.wait(1);
    const float pace = TimeScale::get();
    ASSERT_LT(pace, 0.01f);
    // Refuses what the game asks when it comes back after a long absence, which brings up a
    // message from outside the battle.
    game.server.refuse(9, 922, errors::NoReply);
    game.returnAfter(700);
    game.waitUntil("the message", stage::shows<CustomMessageBox>);
    game.wait(0.6f);
    EXPECT_EQ(stage::find<CustomMessageBox>()->getScale(), 1);
    game.closeMessage();
    EXPECT_FALSE(stage::shows<CustomMessageBox>());
    // Closing the message gives back the pace that the card had set and not full speed, because
    // the card is still open.
    EXPECT_EQ(TimeScale::get(), pace);
}

TEST_F(FightTest, ASessionThatCannotBeKeptHoldsNoBattleUp) {
    open(Fight::Story);
    // The battle has opened already. The question for its outcome is refused, put once more and
    // refused again, which makes three requests with the opening.
    game.server.refuse(Stories, StoryFight, errors::SessionLost);
    waitUntilGone();
    EXPECT_EQ(game.countRequests(Stories, StoryFight), 3) << "it was asked again";
    EXPECT_EQ(baseInfo.currentMusic, "audio/world/01.mp3");
}

TEST_F(FightTest, ABattleThatAnErrorBreaksOffIsNoDefeatToExplain) {
    game.server.answer(WorldMap, Assault, answerRecord());
    open(Fight::Assault);
    game.server.refuse(WorldMap, Assault, 9999);
    waitUntilGone();
    EXPECT_EQ(caller->results, std::vector<bool>{false});
    // A battle broken off counts as not won, but the map must not take it for a defeat that calls
    // for advice.
    EXPECT_FALSE(caller->couldAct);
    EXPECT_TRUE(caller->bControl);
}

TEST_F(FightTest, ThePlayerLeavesTheRestToTheServerAndThenSkipsIt) {
    record = makeRecord(3);
    open(Fight::Story);
    game.wait(12);
    // The map has the service's ear for a while.
    game.server.hold(WorldMap, ZoneHelp);
    FightService::getInstance()->getIsZoneHelp();
    game.tap(RightButton);
    game.wait(1);
    EXPECT_EQ(game.countRequests(Stories, StoryFight), 1);
    game.server.release(WorldMap, ZoneHelp);
    game.wait(2);
    ASSERT_EQ(game.countRequests(Stories, StoryFight), 2);
    const protocol::Battle asked = game.lastRequest(Stories, StoryFight).battle();
    // Leaving the rest to the server is not the question for the outcome: the battle is not done,
    // and the server fights on from the round that is on the screen.
    EXPECT_EQ(asked.strongautostart(), 1);
    EXPECT_EQ(asked.done(), 0);
    EXPECT_EQ(asked.strongstartround(), 1);
    EXPECT_FALSE(getEnd());
    game.tap(RightButton);
    waitForEnd(1);
    // The answer with the rest has settled the battle too, so skipping it asks nothing more.
    EXPECT_EQ(game.countRequests(Stories, StoryFight), 2);
}

/// Who leaves the rest to the server. From there on the enemy fires a big skill at the end of every round.
class RestTest : public FightTest {
protected:
    // A battle is running when the body of a test starts. The passes of a test call begin again
    // for a fresh record and another battle.
    RestTest() { begin(); }

    void begin() {
        record = makeRecord(2);
        fillPower(record, {1});
        for (protocol::Round& round : *record.mutable_round()) round.mutable_end()->set_curehp1(50);
        game.server.restore(Stories, StoryFight);
        game.server.answer(Stories, StoryFight, [this](World&, const Request& request, Response& reply) {
            const protocol::Battle& asked = request.battle();
            // Only rounds from the asked one onwards are changed. With two rounds and a start in
            // round 2, the first keeps its turns, as the player has seen them already.
            if (asked.strongautostart())
                for (int i = asked.strongstartround() - 1; i < record.round_size(); ++i)
                    addTurn(*record.mutable_round(i), false, 1, 100).set_strongattackcount(1);
            *reply.mutable_battle() = record;
        });
        open(Fight::Story);
        waitForButtons();
    }
    // The health on the bar serves as a clock: each value that the tests wait for stands for one
    // moment of the battle.
    void waitForHealth(int left) {
        game.waitUntil(
            "a health of " + std::to_string(left), [=] { return readBar(true) == left; }, 60);
    }
    /// What is left to the player when he has seen every turn once.
    int countHealth() const {
        // Counts the record as it is now, with the turns that the server has added for the rest.
        // Blows of the player's own side do not matter for his health.
        int health = record.hero1().curhp();
        for (const protocol::Round& round : record.round()) {
            health += round.end().curehp1();
            for (const protocol::Round_Card& turn : round.card())
                for (const protocol::Round_Damage& hit : turn.damage())
                    if (!turn.ishero1()) health -= hit.damagephysical();
        }
        return health;
    }
};

TEST_F(RestTest, BeginsWhereThePlayerStopsWatching) {
    // In a round the enemy hits three times for 60 and the end gives back 50. So the bar goes from
    // 5000 by 4940 to 4820, is cured to 4870, falls to 4690 and ends at 4740.
    const struct {
        const char* when;
        int health;
        int round, turn;  ///< 0: nothing is left to fight
    } cases[] = {{"before the first round", 5000, 1, 1},      {"in a turn", 4940, 1, 2},
                 {"in the last turn of a round", 4820, 1, 6}, {"between two rounds", 4870, 2, 1},
                 {"in the last turn of all", 4690, 2, 6},     {"after it", 4740, 0, 0}};
    for (const auto& [when, health, round, turn] : cases) {
        SCOPED_TRACE(when);
        // The count runs on over all cases, so each one looks at the difference.
        const int before = game.countRequests(Stories, StoryFight);
        waitForHealth(health);
        game.tap(RightButton);
        waitForEnd();
        EXPECT_EQ(game.countRequests(Stories, StoryFight), before + 1);
        const protocol::Battle asked = game.lastRequest(Stories, StoryFight).battle();
        // With fighting left the rest is asked for; after the last cure only the outcome is. Round
        // and turn are never sent below 1, even when there is nothing left.
        EXPECT_EQ(asked.strongautostart(), round > 0);
        EXPECT_EQ(asked.done(), round == 0);
        EXPECT_EQ(asked.strongstartround(), std::max(round, 1));
        EXPECT_EQ(asked.strongstartcardround(), std::max(turn, 1));
        // A turn shown twice, a missed cure or a skipped blow of the rest would each leave another
        // number on the bar.
        EXPECT_EQ(readBar(true), countHealth());
        getFight()->removeFromParent();
        begin();
    }
}

/// Seconds until the server's answers to the skill and to the rest have come. The strike takes less than five.
TEST_F(RestTest, IsWaitedForWhileABigSkillStrikesInTheLastTurnOfARound) {
    for (const auto& [skill, rest] : {std::pair(0.f, 0.f), {0.f, 6.f}, {1.f, 0.f}, {1.f, 6.f}}) {
        SCOPED_TRACE(testing::Message() << skill << " and " << rest);
        waitForHealth(4820);
        // All six turns of the round have been seen at 4820, so the skill is added as the seventh
        // and the cure of the round is still to come.
        addTurn(*record.mutable_round(0), true, 1, 400).set_strongattackcount(1);
        // The two answers are told apart by the flag for the rest, so each can be early or late on
        // its own.
        game.server.slowDown([=](const Request& request) { return request.battle().strongautostart() ? rest : skill; });
        game.tap(skillButton(1));
        // Lets the skill be sent before the rest is asked for, so that both are under way
        // together.
        game.wait(1.5f);
        game.tap(RightButton);
        waitForEnd();
        EXPECT_EQ(readBar(true), countHealth());
        getFight()->removeFromParent();
        game.server.slowDown(0);
        begin();
    }
}

TEST_F(RestTest, HoldsNoBattleUpThoughItNeverComes) {
    const std::function<void()> answers[] = {[this] { game.server.refuse(Stories, StoryFight, 9999); },
                                             [this] { game.server.lose(Stories, StoryFight); }};
    for (const auto& spoil : answers) {
        waitForHealth(4820);
        addTurn(*record.mutable_round(0), true, 1, 400).set_strongattackcount(1);
        game.tap(skillButton(1));
        // The strike is on the screen by now, so its answer has come and the spoilt one is that
        // for the rest.
        game.waitForPicture("battle/damage.png", 3);
        spoil();
        game.tap(RightButton);
        // Without an answer there is no outcome to show, so the battle has to leave instead of
        // waiting on.
        waitUntilGone(10);
        game.closeMessage();
        begin();
    }
}

TEST_F(FightTest, OnceTheRestIsTheServersNoBigSkillIsFired) {
    fillPower(record, {1, 2});
    open(Fight::Story);
    waitForPower();
    game.tap(RightButton);
    // Long enough for the request for the rest to go out. A skill fired after it would change
    // turns that the server is already fighting.
    game.wait(0.3f);
    ASSERT_EQ(game.countRequests(Stories, StoryFight), 2);
    game.tap(skillButton(1));
    waitForEnd();
    EXPECT_EQ(game.countRequests(WorldMap, BigSkill), 0);
}

TEST_F(FightTest, WhoHasSeenEnoughWaitsForNoBigSkillAnyMore) {
    fillPower(record = makeRecord(2), {1});
    open(Fight::Story);
    waitForPower();
    // The answer is lost for good. The tap on the right button must end the wait for it, without a
    // message about a skill that no longer matters.
    game.server.lose(WorldMap, BigSkill);
    game.tap(skillButton(1));
    game.wait(1.5f);
    game.tap(RightButton);
    EXPECT_TRUE(BaseLayer::isLoading());
    waitForEnd();
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
    EXPECT_EQ(game.countRequests(Stories, StoryFight), 2);
}

struct LastBlow {
    const char* name;
    int kind;
    const char* target;
    int service, command;
    /// He does not wait for it.
    bool endsNow = false;
};
// The test framework finds this by the type and makes the name of each test from it, so the names
// must differ and hold only letters, digits or underscores.
void PrintTo(const LastBlow& blow, std::ostream* out) {
    *out << blow.name;
}

/// Against the server's own enemies.
class LastBlows : public FightTest, public testing::WithParamInterface<LastBlow> {};

TEST_P(LastBlows, CountOnceThoughTheLineIsMissingJustThen) {
    const auto& [name, kind, target, service, command, endsNow] = GetParam();
    // Takes away the prepared answer, so that the server fights and settles the battle itself.
    game.server.restore(Stories, StoryFight);
    int gold = 0;
    std::string demon;
    game.server.visit([&](World& world) {
        // Strong enough to win every one of these fights, since the gold at the end is the sign
        // that the battle was settled.
        for (protocol::UserCard& card : world.cards) card.set_atk(5000);
        gold = world.player.gamegold();
        demon = world.war.addDemon(1, 1).fight.fightid();
    });
    // An assault needs a demon that is in this world, and its id is known only after it has been
    // added.
    open(kind, kind == Fight::Assault ? demon : target);
    waitForButtons();
    // The flag is copied by name, because not every compiler lets a lambda capture a structured
    // binding by reference.
    askWithoutLine(game, 0.5f, [&, endsNow = endsNow] {
        if (endsNow) game.tap(RightButton);
        game.waitUntil("the question how it ends", BaseLayer::isLoading);
    });
    waitForEnd();
    EXPECT_TRUE(getEnd()->won);
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
    // Either kind of request settles a battle. Repeating it after the line has failed must not
    // reach the server as a second one.
    const auto ends = [](const Request& request) {
        return request.battle().done() || request.battle().strongautostart();
    };
    EXPECT_EQ(std::ranges::count_if(game.server.getRequests(service, command), ends), 1);
    game.server.visit([&](World& world) { EXPECT_GT(world.player.gamegold(), gold); });
}

INSTANTIATE_TEST_SUITE_P(Of, LastBlows,
                         testing::Values(LastBlow{"ATower", Fight::Tower, "2400103", Tower, TowerFight},
                                         LastBlow{"AStory", Fight::Story, "15140010101", Stories, StoryFight},
                                         LastBlow{"AStoryEndedNow", Fight::Story, "15140010101", Stories, StoryFight,
                                                  true},
                                         LastBlow{"ATrial", Fight::Trial, "19990010102", Stories, Trial},
                                         LastBlow{"AnAssault", Fight::Assault, "its demon", WorldMap, Assault}),
                         testing::PrintToStringParamName());

TEST_F(FightTest, TheSpeedHoldsForTheBattleAndForTheNext) {
    open(Fight::Story);
    waitForButtons();
    // Each tap changes between 1 and 1.5, so three taps end at 1.5. The time goes back to 1 with
    // the battle, while the chosen speed is kept for the next.
    game.tap(LeftButton);
    EXPECT_EQ(TimeScale::get(), 1.5f);
    game.tap(LeftButton);
    EXPECT_EQ(TimeScale::get(), 1);
    game.tap(LeftButton);
    waitForEnd();
    EXPECT_EQ(TimeScale::get(), 1);
    EXPECT_EQ(baseInfo.battleSpeed, 1.5f);
}

TEST_F(FightTest, TornClothesHoldTheBattleUntilThePlayerHasSeenEnough) {
    baseInfo.showBreak = true;
    record.mutable_hero2()->mutable_card(1)->set_id("15142");
    // The first blow takes 451, enough to tear the clothes of this card and start the slow motion.
    record.mutable_round(0)->mutable_card(0)->mutable_damage(0)->set_damagephysical(451);
    open(Fight::Story);
    game.waitUntil(
        "slow motion", [] { return TimeScale::get() == 0.5f; }, 60);
    game.tap(RightButton);
    EXPECT_EQ(TimeScale::get(), 1);
    // This tap only ends the slow motion. It must not leave the rest to the server as well, so no
    // second request is sent.
    EXPECT_EQ(game.countRequests(Stories, StoryFight), 1);
    waitForEnd();
}

TEST_F(FightTest, ClothesThatTearTogetherAreExplainedOnce) {
    baseInfo.showBreak = true;
    // At 0 the explanation has not been seen yet, so it will be shown.
    baseInfo.guideSteps[GuideLayer::TornClothes] = 0;
    record.mutable_round(0)->clear_card();
    for (int place : {1, 2}) {
        record.mutable_hero2()->mutable_card(place)->set_id("15142");
        // Both blows are marked as two that strike together, so the two cards tear at the same
        // moment and each could ask for the explanation.
        addTurn(*record.mutable_round(0), true, place, 451).set_strongattackcount(2);
    }
    open(Fight::Zone);
    game.waitForText(getPlistText("plist/fight.plist", "Help7"), 60);
    EXPECT_EQ(stage::findAll<FightHelpMode>().size(), 1u);
}

TEST_F(FightTest, TheDetailsOfACardAreThoseOfItsPlace) {
    open(Fight::Zone);
    waitForButtons();
    for (auto [card, strikes] : {std::pair("R2", true), {"R5", false}}) {
        game.tap(findFighter(card));
        game.waitForText("Attack");
        EXPECT_EQ(game.showsText("Own 200 / Leader 200"), strikes) << card << game.getTexts();
        // The details must have finished opening before a tap can close them.
        game.wait(1);
        game.tap(Middle);
        game.wait(0.5f);
    }
}

TEST_F(FightTest, NoDetailsLieOverTheResult) {
    record.mutable_hero2()->mutable_userelves()->set_id("1");
    record.mutable_hero2()->mutable_equipment()->set_id(601);
    int frames = 0;
    // Plays one battle through to count its frames. The same record takes the same time again, so
    // the count tells when the next battle ends.
    for (open(Fight::Zone); !getEnd(); ++frames) game.step();
    getFight()->removeFromParent();
    const struct {
        const char* name;
        std::function<Node*()> find;
        std::function<bool()> areOpen;
    } things[] = {{"a card", [] { return findFighter("R2"); }, stage::shows<CardInfo>},
                  {"an elf", [] { return stage::find<ElvesSprite>(); }, stage::shows<ElvesShow>},
                  {"gear", [] { return stage::find<EquipmentSprite>(); }, stage::shows<EquipmentShow>}};
    for (const auto& thing : things) {
        SCOPED_TRACE(thing.name);
        open(Fight::Zone);
        // Stops eight frames before the end, leaving just time to open the details. The result
        // must then close them.
        game.step(frames - 8);
        game.tap(thing.find());
        ASSERT_TRUE(thing.areOpen() && !getEnd());
        waitForEnd(1);
        EXPECT_FALSE(thing.areOpen());
        getFight()->removeFromParent();
    }
}

TEST_F(FightTest, TheWinnersHealthGradesTheOutcome) {
    struct {
        bool won;
        int left;
        const char* sign;
    } const cases[] = {{true, 999, "battle/win1.png"},   {true, 1000, "battle/win2.png"},
                       {true, 4000, "battle/win2.png"},  {true, 4001, "battle/win3.png"},
                       {false, 999, "battle/fail1.png"}, {false, 4001, "battle/fail3.png"}};
    for (const auto& [won, left, sign] : cases) {
        record.set_ishero1win(won);
        record.mutable_hero1()->set_lefthp(won ? left : 0);
        record.mutable_hero2()->set_lefthp(won ? 0 : left);
        open(Fight::Zone);
        waitForButtons();
        // The turns of the record do not lead to these numbers. Skipping to the end must put the
        // bars at what the record says is left.
        game.tap(RightButton);
        game.waitForPicture(sign, 3);
        EXPECT_TRUE(Game::showsText(std::to_string(left) + "/5000")) << Game::getTexts();
        getFight()->removeFromParent();
    }
}

TEST_F(FightTest, ARecordFullOfNonsensePlaysToItsEnd) {
    for (protocol::Hero* side : {record.mutable_hero1(), record.mutable_hero2()}) {
        side->set_maxhp(0);
        side->set_curhp(INT_MAX);
        side->set_lefthp(INT_MIN);
        // Leaves a gap on the board, so that later turns name a place where nobody stands.
        side->mutable_card()->erase(side->mutable_card()->begin() + 2);
        // Places that are not on the board, below it and above it. Such cards must not be used as
        // an index into the lanes.
        for (int place : {-1, 7, 1 << 30}) {
            protocol::Hero_Card& card = *side->add_card();
            card.set_id("10112");
            card.set_position(place);
        }
        side->add_card()->set_id("99");
    }
    // Each turn names everything that a record can name, in places that are there and others that are not.
    const auto addSkills = [](auto* skills) {
        // Ten skills at six places make sixty effects for each list, among them ids that no table
        // is likely to know.
        for (int skillId : {40, 41, 44, 8, 6, 25, 1, 36, -5, 777777})
            for (int place : {-3, 0, 2, 5, 7, INT_MAX}) {
                protocol::Round_SkillEffect& skill = *skills->Add();
                skill.set_skillid(skillId);
                skill.set_cardposition(place);
                skill.set_restrictenemy(3);
                skill.set_skillcontinue(1);
            }
    };
    const auto addDamages = [&](auto* damages) {
        for (int place : {-1, 0, 2, 6, 7}) {
            protocol::Round_Damage& damage = *damages->Add();
            damage.set_cardposition(place);
            // Taken together these leave the range of an int, since INT_MAX counted twice does not
            // fit. The bars must be reckoned so that this does no harm.
            damage.set_damagephysical(INT_MAX);
            damage.set_damagemagic(INT_MIN);
            damage.set_suckhp(INT_MAX);
            damage.set_reflectphysical(INT_MAX);
            addSkills(damage.mutable_enemyfrontskill());
        }
    };
    protocol::Round& round = *record.mutable_round(0);
    round.clear_card();
    // Only 2 and 0 strike for the player's side. The remainder of -1 is -1 and not 0, so it goes
    // to the enemy like the odd places.
    for (int place : {INT_MAX, 2, 0, 5, 7, -1, 1}) {
        protocol::Round_Card& turn = addTurn(round, place % 2 == 0, place, 10);
        turn.set_strongattackcount(INT_MAX);
        addSkills(turn.mutable_frontskill());
        addSkills(turn.mutable_backskill());
        addDamages(turn.mutable_damage());
    }
    addSkills(round.mutable_begin()->mutable_heroskill());
    addDamages(round.mutable_begin()->mutable_damage1());
    addSkills(round.mutable_end()->mutable_validskill());
    round.mutable_end()->set_curehp1(INT_MIN);
    round.mutable_end()->set_damagepoison2(INT_MAX);
    baseInfo.skillInfo = EffectBase().getSkills();
    // A story asks for its outcome at the end and a zone fight does not, so the nonsense goes
    // through both ways of ending.
    for (int kind : {Fight::Story, Fight::Zone}) {
        open(kind);
        waitForEnd(600);
        getFight()->removeFromParent();
    }
}

TEST_F(FightTest, AHintStopsTheBattleUntilItIsTouched) {
    baseInfo.guideSteps[GuideLayer::BigSkill] = 0;
    fillPower(record, {1});
    open(Fight::Story);
    game.waitForText(getPlistText("plist/fight.plist", "Help4"));
    EXPECT_LT(TimeScale::get(), 0.01f);
    // A message over the hint, opened and closed again, must not set the time going, as the hint
    // still waits for its touch.
    ErrorManage::showErrorMsg(errors::NoReply);
    game.wait(1);
    game.tapPicture("common/close.png");
    game.wait(1);
    EXPECT_FALSE(stage::find<CustomMessageBox>());
    EXPECT_LT(TimeScale::get(), 0.01f);
    // The same touch fires the skill that the hint is about.
    game.tap(skillButton(1));
    EXPECT_EQ(TimeScale::get(), 1);
    game.wait(2);
    EXPECT_EQ(game.countRequests(WorldMap, BigSkill), 1);
    // The hint is marked as seen, so it will not stop another battle.
    EXPECT_EQ(baseInfo.guideSteps[GuideLayer::BigSkill], 1);
    waitForEnd();
}
