// The lists of the arena: challenges, replays, ranking, rewards and the point shop.

#include <climits>
#include <set>

#include "arena/ArenaChallenge.h"
#include "arena/ArenaRank.h"
#include "arena/ArenaReplay.h"
#include "arena/ArenaReward.h"
#include "arena/ArenaRewardRuler.h"
#include "arena/ArenaTest.h"
#include "engine/text/Keyboard.h"
#include "frame/widgets/CustomMenuItem.h"
#include "shop/EquipmentShow.h"
#include "support/LostAnswer.h"

// The helpers read the uppermost list without a check for null, so a test has to open one first.
class ListTest : public ArenaTest {
protected:
    static int countRows() { return find<RowList>()->getCount(); }
    static bool isInSight(const std::string& text) {
        // The middle of the row decides; a row that is cut off at its edge still counts.
        return find<RowList>()->getStageBox().contains(stage::centerOf(findRow(text)));
    }
    /// Equipment ids of the shop's buttons.
    static std::string getOffers() {
        // The set drops repeated ids and sorts them as text, not by number: 1001 comes before 803.
        // Every id is followed by a space, the last one too.
        std::set<std::string> ids;
        for (CustomMenuItem* button : stage::findAll<CustomMenuItem>(find<RowList>())) ids.insert(button->itemId);
        std::string all;
        for (const std::string& id : ids) all += id + " ";
        return all;
    }
    void pressOffer(const std::string& id) {
        for (CustomMenuItem* button : stage::findAll<CustomMenuItem>(find<RowList>()))
            if (button->itemId == id) return tap(stage::centerOf(button));
        FAIL() << id;
    }
};

// A refused request counts as well: the first is refused, the second brings the six rows, and the
// second tap on the guild asks nothing. After a search the guild is fetched again, which makes the
// third.
TEST_F(ListTest, TheGuildIsAskedForUntilItHasComeAndEverySearchAnew) {
    enter();
    game.server.refuse(16, GuildMates, 9999);
    press("arena/fight");
    expectError(9999);
    game.server.restore(16, GuildMates);
    const Point guild(933, 547);
    tap(guild);
    tap(guild);
    EXPECT_EQ(count(GuildMates), 2);
    EXPECT_EQ(countRows(), 6);

    pressText("Search");
    EXPECT_EQ(count(Search), 0) << "without a name";
    tap({506, 547});
    keyboard::type("Nobody");
    pressText("Search");
    pressText("Search");
    EXPECT_EQ(count(Search), 2);
    EXPECT_EQ(countRows(), 0);
    tap(guild);
    EXPECT_EQ(count(GuildMates), 3);
}

// The search is still without an answer when she turns to the guild. In the eight seconds that
// follow, nothing that comes of it may replace the guild's six rows.
TEST_F(ListTest, ALostSearchLeavesTheGuildAloneThatSheHasTurnedTo) {
    enter();
    press("arena/fight");
    tap({506, 547});
    keyboard::type("Ysolt Ree");
    game.server.lose(16, Search);
    pressText("Search");
    game.closeMessage();
    tap({933, 547});
    game.wait(8);
    EXPECT_EQ(countRows(), 6);
}

TEST_F(ListTest, AFingerThatScrollsByAButtonBeginsNoBattle) {
    enter();
    for (const bool replays : {false, true}) {
        SCOPED_TRACE(replays);
        press(replays ? "arena/playback" : "arena/fight");
        if (replays) press("arena/bechallenger");
        const Point button = stage::centerOf(stage::findPicture("arena/pk.png", find<RowList>()));
        // The thumb lies 300 points left of the button. The Ref keeps this one touch alive from
        // began to cancelled, across both drags.
        const Ref<Touch> thumb = Touch::create(1, button - Point(300, 0));
        for (const bool rests : {false, true}) {
            if (rests) Director::get().getTouches().began(thumb);
            // A way of 25 points up or down has to be taken as a scroll, although the finger
            // starts on the button.
            for (const float way : {25.f, -25.f}) {
                stage::drag(button, button + Point(0, way));
                game.wait(1);
                EXPECT_FALSE(find<Fight>()) << (rests ? "beside a thumb" : "");
            }
        }
        // Takes the thumb away before the list is left, or it would still be down when the next
        // list is tried.
        Director::get().getTouches().cancelled(thumb);
        goBack();
    }
}

TEST_F(ListTest, EachRowKeepsItsOwnScore) {
    enter();
    press("arena/fight");
    // The refusal keeps a battle from starting; callMeBack then hands the dialog the result that a
    // battle would have brought, for the row pressed last.
    game.server.refuse(16, Challenge, Arena::NoSuchPlayer);
    for (auto [name, won] : {std::pair{"Edda", true}, {"Bran", false}, {"Edda", false}}) {
        press("arena/pk", findRow(name));
        expectError(Arena::NoSuchPlayer);
        find<ArenaChallenge>()->callMeBack(won);
    }
    tap({933, 547});
    // A win raises both numbers, a loss only the second: Edda goes from 1 / 3 over 2 / 4 to 2 / 5,
    // and Bran gets there from 2 / 4 with one loss.
    EXPECT_TRUE(stage::findText("2 / 5", findRow("Edda")));
    EXPECT_TRUE(stage::findText("2 / 5", findRow("Bran")));

    find<RowList>()->scrollTo(find<RowList>()->getOffset() + 90);
    ASSERT_FALSE(isInSight("Edda"));
    // The button still has a position in the scrolled list, but a tap there must not reach it. The
    // count stays at the three refused challenges.
    press("arena/pk", findRow("Edda"));
    EXPECT_EQ(count(Challenge), 3) << "a button behind the search band";
}

TEST_F(ListTest, WithoutAGuildOnlyTheSearchIsLeft) {
    arrange([](World& world) { world.player.clear_guildid(); });
    enter();
    press("arena/fight");
    EXPECT_EQ(count(GuildMates), 0);
    EXPECT_FALSE(shows("Guild"));
}

TEST_F(ListTest, AReplayThatIsGoneOrEmptyLeavesTheList) {
    enter();
    press("arena/playback");
    EXPECT_EQ(countRows(), 0);
    press("arena/bechallenger");
    EXPECT_EQ(countRows(), 3);
    game.server.refuse(16, Replays, 9999);
    // The other tab cannot be fetched, so the three rows on show have to stay.
    press("arena/challenger");
    expectError(9999);
    EXPECT_EQ(countRows(), 3);

    // 14 and 708 fetch the record of a battle. First it is refused, then the answer comes without
    // a battle in it; both end in a message instead of a fight.
    game.server.refuse(14, 708, Arena::NoSuchBattle);
    press("arena/replay");
    expectError(Arena::NoSuchBattle);
    game.server.answer(14, 708, [](World&, const Request&, Response&) {});
    press("arena/replay");
    game.wait(2);
    ASSERT_FALSE(find<Fight>());
    press("common/close", find<CustomMessageBox>());
    goBack();
    EXPECT_FALSE(find<ArenaReplay>());
}

TEST_F(ListTest, ADefenceIsWatchedFromThePlayersSide) {
    enter();
    baseInfo.battleSpeed = 3;
    press("arena/playback");
    press("arena/bechallenger");
    for (const auto& [attacker, won] : {std::pair{"Griselda Ash", false}, {"Maelis Vale", true}}) {
        SCOPED_TRACE(attacker);
        EXPECT_EQ(stage::findPicture("arena/win.png", findRow(attacker)) != nullptr, won);
        press("arena/replay", findRow(attacker));
        game.waitUntil("the battle's result", find<FightEnd>, 400);
        EXPECT_EQ(find<FightEnd>()->won, won);
        // A reference into the Fight, so it has to be read before watchBattle closes that.
        const protocol::Battle& record = *find<Fight>()->battle;
        // The player is hero1 although the other one attacked, and won is her result, too:
        // Griselda's attack succeeded, Maelis's failed.
        EXPECT_EQ(record.hero1().card(0).ucardid(), baseInfo.groupCards[1][0]);
        EXPECT_EQ(record.hero2().name(), attacker);
        watchBattle();
    }
}

TEST_F(ListTest, TheRankingOpensOnThePlayerOrOnTheTop) {
    enter();
    press("arena/rank");
    EXPECT_TRUE(isInSight("Velma"));
    EXPECT_FALSE(isInSight("Ysolt Flint")) << "the one before her";
    pressText("Top");
    EXPECT_TRUE(stage::findPicture("worldrank/second.png", findRow("Edda")));
    pressText("Me");
    EXPECT_TRUE(isInSight("Velma"));
    // One request for each tab; going back to the first one asks nothing.
    EXPECT_EQ(count(Ranking), 2);
    goBack();

    // Without points she has no place to open on, so the list starts at its top.
    arrange([](World& world) { world.player.set_arenapoint(0); });
    press("arena/rank");
    EXPECT_TRUE(isInSight("Edda"));
    pressText("Me");
    for (int i = 0; i < 3; ++i) scrollDown();
    EXPECT_EQ(countRows(), 10) << "further pages belong to the other tab";
}

TEST_F(ListTest, WhatTheRankingDidNotGetCanBeAskedForAgain) {
    enter();
    game.server.refuse(16, Ranking, 9999);
    press("arena/rank");
    expectError(9999);
    pressText("Top");
    expectError(9999);
    game.server.restore(16, Ranking);
    pressText("Top");
    ASSERT_EQ(countRows(), 10);

    game.server.refuse(16, Ranking, 9999);
    // One scroll may stop short of the point where the next page is asked for; a second is made
    // only if no message has come.
    scrollDown();
    if (!find<CustomMessageBox>()) scrollDown();
    expectError(9999);
    game.server.restore(16, Ranking);
    // A nudge of 20 points is enough to ask again, and for the same page 2 rather than for page 3.
    stage::drag({500, 200}, {500, 220});
    game.wait(1);
    EXPECT_EQ(last(Ranking).zoneuser().page(), 2);
    EXPECT_EQ(countRows(), 20);

    game.server.answer(16, Ranking, [](World&, const Request&, Response&) {});
    const int before = count(Ranking);
    // Six scrolls make a single request, because an answer without rows ends the list.
    for (int i = 0; i < 6; ++i) scrollDown();
    EXPECT_EQ(count(Ranking), before + 1) << "an empty page is the last";
}

TEST_F(ListTest, TwoHundredRowsOfNonsenseAreMadeAsTheyComeIntoSight) {
    // One answer holds the rows of every list at once: guild members, ranked players, battles and
    // reward rules.
    const GameServer::Answer nonsense = [](World&, const Request&, Response& reply) {
        reply.mutable_gameuser()->set_rank(INT_MAX);
        for (int i = 0; i < 200; ++i) {
            // Even rows carry the least int and odd ones the greatest. The card id grows from
            // nothing to five digits: row 3 has 999, row 6 is empty again.
            const int number = i % 2 ? INT_MAX : INT_MIN;
            const std::string name = "Row " + intToString(i), cardId = std::string("99999").substr(0, i % 6);
            protocol::GuildMember& mate = *reply.add_usedguildmember();
            mate.set_username(name), mate.set_cardid(cardId), mate.set_arenarank(number), mate.set_count(number);
            protocol::GameUser& ranked = *reply.add_usedgameuser();
            ranked.set_username(name), ranked.set_cardid(cardId), ranked.set_winratio(number);
            protocol::BattlePlayBack& battle = *reply.add_usedbattleplayback();
            battle.set_name(name), battle.set_cardid(cardId), battle.set_userid("1001");
            protocol::EventRewardRule& rule = *reply.add_usedeventrewardrule();
            rule.set_value(number), rule.set_cardcount(i), rule.set_rewardcardtype(i % 13), rule.set_rewardgold(i);
        }
    };
    enter();
    for (int command : {GuildMates, Replays, Ranking}) game.server.answer(16, command, nonsense);
    game.server.answer(3, 318, nonsense);
    const auto expectRows = [&](const char* door, const std::string& lastText) {
        press(door);
        RowList* list = find<RowList>();
        EXPECT_EQ(list->getCount(), 200) << door;
        // Fewer than 150 labels for 200 rows is less than one each, so some rows have not been
        // made yet.
        EXPECT_LT(stage::collect(stage::isA<StrokeLabel>, list).size(), 150u) << door;
        // Offset 0 is the end of the list, where the last row has to appear.
        list->scrollTo(0);
        game.step(5);  // a row a frame
        EXPECT_TRUE(isInSight(lastText)) << door;
    };
    for (const char* door : {"arena/fight", "arena/playback"}) {
        expectRows(door, "Row 199");
        goBack();
    }
    // The rewards open from within the ranking, so there is no goBack between these two.
    expectRows("arena/rank", "Row 199");
    expectRows("arena/reward", "199");
}

TEST_F(ListTest, TheShopSellsUpItsLadders) {
    arrange([](World& world) { world.player.set_arenausablepoint(1100); });
    enter();
    press("arena/change");
    // Pieces that share their last digit form a ladder, and only the next step is on offer: after
    // 803 comes 903, after that 1003.
    EXPECT_EQ(getOffers(), "1001 803 902 904 ") << "she has 801, 802 and 901";
    tap(stage::centerOf(stage::findPicture("common/itemfront.png", find<RowList>())));
    ASSERT_TRUE(find<EquipmentShow>());
    find<EquipmentShow>()->removeFromParent();

    game.server.refuse(18, 1402, Arena::TooFewPoints);
    pressOffer("803");
    pressText("OK");
    expectError(Arena::TooFewPoints);
    EXPECT_TRUE(stage::findText("1100", find<ArenaReward>()));
    game.server.restore(18, 1402);
    // These two pieces together use up the 1100 points exactly.
    for (const char* id : {"803", "903"}) {
        pressOffer(id);
        pressText("OK");
    }
    EXPECT_EQ(getOffers(), "1001 1003 902 904 ");
    EXPECT_EQ(has("arena_usable_point"), 0);
    game.wait(1);
    pressOffer("902");
    EXPECT_TRUE(shows("You do not have enough points."));
    // One refused and two paid; the 902 that she cannot afford is turned down without asking the
    // server.
    EXPECT_EQ(game.countRequests(18, 1402), 3);
}

TEST_F(ListTest, APieceWhoseAnswerIsLostIsPaidForOnce) {
    arrange([](World& world) { world.player.set_arenausablepoint(5000); });
    enter();
    press("arena/change");
    // Choosing and agreeing are handed over apart, so that the helper can call each in its own
    // time. The id is captured by value, since the inner lambda outlives this call.
    const auto choose = [this](const char* id) { return [=, this] { pressOffer(id); }; };
    const auto agree = [this] { pressText("OK"); };
    const auto buy = [&](const char* id) {
        pressOffer(id);
        agree();
    };
    const auto expectOffers = [this](const char* offers) {
        // An answer may come late, so the offers get five seconds to change. After that the
        // session's points have to agree with the server's.
        game.waitUntil(
            offers, [=] { return getOffers() == offers; }, 5);
        arrange([](World& world) { EXPECT_EQ(has("arena_usable_point"), world.player.arenausablepoint()); });
    };
    askUnheard(game, 18, 1402, [&] { buy("902"); });
    expectOffers("1001 1002 803 904 ");
    payAgainAfterSilence(game, 18, 1402, choose("803"), agree);
    expectOffers("1001 1002 903 904 ");
    payAgainAfterSilence(game, 18, 1402, choose("903"), agree, 8);
    expectOffers("1001 1002 1003 904 ");
    buy("904");
    expectOffers("1001 1002 1003 1004 ");
}
