// The ranking, a zone's situation and its reward rules, the big map, and what all pop-ups of the map have to stand.

#include <algorithm>
#include <climits>

#include "PopupTest.h"
#include "engine/base/Log.h"
#include "frame/helpers/TextHelpers.h"
#include "world/FightingZone.h"
#include "world/Helper.h"
#include "world/Information.h"
#include "world/LittleMap.h"
#include "world/Ranking.h"
#include "world/Situsation.h"
#include "world/Team.h"
#include "world/WorldRank.h"
#include "world/ZoneRewardInfo.h"

namespace {

// Opens the ranking pop-ups over the world map with answers made up for the test, then checks the
// marked row, the texts and the last request. The ranking and the situation both ask by command
// 11, 1120, so one made-up answer serves either.
class StandingsTest : public PopupTest {
protected:
    /// Row i is "Player i" and has 1000 + i exploits.
    void answerRanking(int ownRank, int rows) {
        // The answer is given later, whenever a pop-up asks, so the numbers are captured by value.
        // It is the same for each page, kind and zone asked for.
        game.server.answer(11, 1120, [=](World&, const Request&, Response& reply) {
            reply.mutable_gameuser()->set_rank(ownRank);
            for (int i = 0; i < rows; ++i) {
                protocol::GameUser& player = *reply.add_usedgameuser();
                // Places count from 1 and rows from 0: place 50 is row 49.
                player.set_rank(i + 1);
                player.set_username("Player " + std::to_string(i));
                player.set_exploitpoint(1000 + i);
            }
        });
    }
    protocol::ZoneUser getWish() { return game.lastRequest(11, 1120).zoneuser(); }
    /// Of the rows made so far; -1 when none is marked.
    static int findMarkedRow(Node* popup) {
        // A marked row is one whose colour is not white. Rows not made yet are null and are passed
        // over, so wait for them before relying on -1.
        for (int index = 0; index < 200; ++index)
            if (Node* row = getRow(popup, index); row && row->getColor() != Color::White) return index;
        return -1;
    }
};

TEST_F(StandingsTest, TheRankingOpensOnThePlayersRow) {
    struct Case {
        int rank, rows, marked;
    };
    // Place 50 is found in row 49. Place 777 is not among the 120 rows, and row 50 is marked. With
    // place 30 and only five rows none is marked, and the last row has to be in sight instead.
    for (const Case& list : {Case{1, 20, 0}, Case{50, 100, 49}, Case{777, 120, 50}, Case{30, 5, -1}}) {
        answerRanking(list.rank, list.rows);
        Ranking* ranking = open(new Ranking);
        EXPECT_EQ(findMarkedRow(ranking), list.marked) << list.rank;
        EXPECT_TRUE(getRow(ranking, list.marked < 0 ? list.rows - 1 : list.marked)->isVisible()) << list.rank;
        // Rows are made little by little. After the wait all are there, but no more than 100: of
        // 120 sent, row 99 exists and row 100 does not.
        game.wait(5);
        EXPECT_TRUE(getRow(ranking, std::min(list.rows, 100) - 1));
        EXPECT_FALSE(getRow(ranking, 100));
        tapIn(ranking, "common/close.png");
    }
}

TEST_F(StandingsTest, EachRankingIsFetchedOnceUnlessItFails) {
    game.server.refuse(11, 1120, 9999);
    Ranking* ranking = open(new Ranking);
    game.closeMessage();
    answerRanking(40, 60);
    // The refused page was not kept, so choosing it again sends a new request. Page -1 asks for
    // the part around her own place, page 0 for the top.
    tapTextIn(ranking, "Me");
    EXPECT_EQ(getWish().page(), -1);
    EXPECT_EQ(getWish().ranktype(), 5);
    tapTextIn(ranking, "Top");
    EXPECT_EQ(getWish().page(), 0);
    EXPECT_TRUE(game.showsText("Player 0"));
    tapTextIn(ranking, "Me");
    EXPECT_TRUE(game.showsText("Player 39"));
    EXPECT_FALSE(game.showsText("Player 0"));
    tapTextIn(ranking, "Top");
    // The refused request, its repetition and the first look at the top make three. Going back and
    // forth afterwards uses what has been kept.
    EXPECT_EQ(game.countRequests(11, 1120), 3);
    tapIn(ranking, "common/close.png");

    // Only the top page gets a row, so the page of her own place comes back empty.
    game.server.answer(11, 1120, [](World&, const Request& request, Response& reply) {
        if (request.zoneuser().page() == 0) reply.add_usedgameuser()->set_username("Player 0");
    });
    ranking = open(new Ranking);
    EXPECT_TRUE(game.showsText("Player 0")) << "who has no place is shown the best";
    tapTextIn(ranking, "Me");
    EXPECT_FALSE(game.showsText("Player 0"));
}

TEST_F(StandingsTest, TheRankingThatSheHasChosenStays) {
    answerRanking(40, 60);
    Ranking* ranking = open(new Ranking);
    game.server.spoil(11, 1120, [](std::string& reply) { reply.clear(); });
    tapTextIn(ranking, "Top");
    game.closeMessage();
    tapTextIn(ranking, "Me");
    // From here on a repeated request for the top would succeed. Its answer must not push aside
    // the page she has gone back to.
    game.server.restore(11, 1120);
    game.wait(8);
    EXPECT_TRUE(game.showsText("Player 39")) << "the best come only when she asks for them";
}

TEST_F(StandingsTest, TheSituationKeepsKindAndPeriodAndGoesRoundTheZones) {
    // With no current zone the left arrow leads to 3, just as it would from zone 1.
    baseInfo.currentZoneId = 0;
    Situsation* situation = open(new Situsation);
    struct Step {
        const char* picture;
        const char* text;
        int zone, kind, period, page;
    };
    // A step with an empty picture taps its text instead. Kind and period outlive a change of
    // zone, but the page goes back to -1: from the top of zone 3 the right arrow wraps to zone 1
    // and asks for her own place there.
    for (const Step& step :
         {Step{"worldrank/leftarrow.png", "", 3, 1, 0, -1}, Step{"worldrank/guild.png", "", 3, 2, 0, -1},
          Step{"", "Top", 3, 2, 0, 0}, Step{"", "Past", 3, 2, -1, 0},
          Step{"worldrank/rightarrow.png", "", 1, 2, -1, -1}, Step{"", "Top", 1, 2, -1, 0},
          Step{"", "Me", 1, 2, -1, -1}, Step{"", "Now", 1, 2, 0, -1}}) {
        SCOPED_TRACE(std::string(step.picture) + step.text);
        *step.picture ? tapIn(situation, step.picture) : tapTextIn(situation, step.text);
        const protocol::ZoneUser wish = getWish();
        EXPECT_EQ(wish.zonenum(), step.zone);
        EXPECT_EQ(wish.ranktype(), step.kind);
        EXPECT_EQ(wish.period(), step.period);
        EXPECT_EQ(wish.page(), step.page);
    }
    // Pressing the tab that is already chosen must not ask again.
    const int asked = game.countRequests(11, 1120);
    tapIn(situation, "worldrank/guilddown.png");
    EXPECT_EQ(game.countRequests(11, 1120), asked);
}

TEST_F(StandingsTest, AZoneWhoseAnswerIsLostIsNotShownUnderTheNameBefore) {
    baseInfo.currentZoneId = 1;
    Situsation* situation = open(new Situsation);
    const auto names = [=](int zone) {
        return stage::findText(getPlistText("plist/world.plist", "EZone" + std::to_string(zone)), situation) != nullptr;
    };
    ASSERT_TRUE(names(1));
    // Lost only after zone 1 has been shown, so that its name and rows are there to be left behind
    // by mistake.
    game.server.lose(11, 1120);
    tapIn(situation, "worldrank/rightarrow.png");
    game.closeMessage();
    EXPECT_TRUE(names(2) && !names(1)) << Game::getTexts();
    // Nobody taps again, so rows that stand after this wait come from a request the pop-up has
    // repeated by itself.
    game.wait(10);
    EXPECT_TRUE(names(2) && getRow(situation, 0));
}

TEST_F(StandingsTest, VelmasPastAndHerGuildHaveTheirPlaces) {
    baseInfo.currentZoneId = 1;
    game.server.visit([](World& world) {
        // The day has to turn first, or there would be no day before in which she could have a
        // place.
        world.beginDay();
        world.player.set_guildid("8");
        world.player.set_guildname("Night Ferry");
    });
    Situsation* situation = open(new Situsation);
    tapTextIn(situation, "Past");
    EXPECT_GE(findMarkedRow(situation), 0);
    // "Past" stays chosen, so this is the guild's place on the day before.
    tapIn(situation, "worldrank/guild.png");
    EXPECT_GE(findMarkedRow(situation), 0);
}

TEST_F(StandingsTest, ThePlayersValueIsThatOfHisRowOnHisPage) {
    // With ten rows to a page, place 25 is row (25 - 1) % 10 = 4, whose value is 1000 + 4 = 1004.
    answerRanking(25, 10);
    Situsation* situation = open(new Situsation);
    EXPECT_EQ(findMarkedRow(situation), 4);
    const auto values = stage::collect(
        [](Node* node) { return stage::isA<StrokeLabel>(node) && stage::textOf(node) == "1004"; }, situation);
    // Once in the row and once in the line about herself.
    EXPECT_EQ(values.size(), 2u);
    // Row 0 of this answer carries rank 1, but the picture belongs to the top page and not to
    // hers.
    EXPECT_TRUE(findPictures("worldrank/first.png", situation).empty());

    answerRanking(0, 10);
    tapTextIn(situation, "Top");
    EXPECT_EQ(findMarkedRow(situation), -1);
    EXPECT_TRUE(stage::findPicture("worldrank/first.png"));
    EXPECT_TRUE(stage::findText("25", situation)) << "the top page does not tell his place";
    // On her own page a place of 0 does count and means that she has none, while on the top page
    // it was ignored and 25 stayed.
    tapTextIn(situation, "Me");
    EXPECT_TRUE(game.showsText("none yet"));
}

TEST_F(StandingsTest, TheRewardOfThePlaceLeadsToItsBand) {
    baseInfo.currentZoneId = 1;
    game.server.answer(11, 1120, [](World&, const Request&, Response& reply) {
        reply.mutable_gameuser()->set_rank(150);
        protocol::EventUserReward& reward = *reply.add_usedeventuserreward();
        reward.set_zonenum(1);
        reward.set_rewardmoney(70);
        reward.set_rewardcardtype(3);
        reward.set_cardcount(3);
    });
    Situsation* situation = open(new Situsation);
    EXPECT_NEAR(stage::centerOf(stage::findPicture("common/001.png", situation)).x, 769, 1);
    EXPECT_NEAR(stage::centerOf(stage::findPicture("task/king.png", situation)).x, 849, 1);
    tapIn(situation, "task/king.png");
    ZoneRewardInfo* rules = stage::find<ZoneRewardInfo>();
    ASSERT_TRUE(rules);
    // Place 150 belongs to band 6, which is row 5. The list is scrolled by five rows, so row 4 is
    // out of sight.
    EXPECT_EQ(findMarkedRow(rules), 5);
    EXPECT_FALSE(getRow(rules, 4)->isVisible());

    tapIn(rules, "shop/leftarrow.png");
    EXPECT_EQ(game.lastRequest(13, 1123).zonerewardrule().ruletype(), 4);
    // Her place belongs to the kind she came with, so the rules of another kind mark nothing.
    // Coming back marks the band again.
    EXPECT_EQ(findMarkedRow(rules), -1);
    tapIn(rules, "shop/rightarrow.png");
    EXPECT_EQ(findMarkedRow(rules), 5);
    game.server.refuse(13, 1123, 9999);
    tapIn(rules, "shop/rightarrow.png");
    game.closeMessage();
    EXPECT_FALSE(getRow(rules, 0)) << "the players' rules are not the guilds'";
    tapIn(rules, "common/close.png");
    // The rules are closed, but the situation still stands, so the map must not take taps yet.
    EXPECT_FALSE(map->bControl);

    // The answer still carries a reward, but for zone 1, so it must not be shown under zone 2.
    tapIn(situation, "worldrank/rightarrow.png");
    EXPECT_FALSE(stage::findPicture("task/king.png", situation) || stage::findText("70", situation));
}

TEST(ZoneRewardBands, EndWithTheirLastPlace) {
    struct Case {
        int rank, band, scroll;
    };
    // A band includes its last place: 20 is in band 4 and 21 in band 5. Places below 1 count as 1.
    // The scroll is one less than the band until it stops at 6, so bands 8 and 9 share it.
    for (const Case& place : {Case{-4, 1, 0}, Case{1, 1, 0}, Case{3, 3, 2}, Case{4, 4, 3}, Case{20, 4, 3},
                              Case{21, 5, 4}, Case{200, 6, 5}, Case{1000, 8, 6}, Case{1001, 9, 6}}) {
        EXPECT_EQ(ZoneRewardInfo::getLevel(place.rank), place.band) << place.rank;
        EXPECT_EQ(ZoneRewardInfo::getOffset(place.rank), place.scroll) << place.rank;
    }
}

TEST_F(StandingsTest, TheBigMapLeadsToATheatreOnceAndGivesTheMapBack) {
    const int asked = game.countRequests(11, 1132);
    LittleMap* bigMap = open(new LittleMap);
    EXPECT_FALSE(map->bControl);
    // Kept as a point, because the first tap may take the marker away before the second one lands.
    const Point marker = stage::centerOf(stage::findTag(2, bigMap));
    stage::tap(marker);
    stage::tap(marker);
    settle();
    EXPECT_FALSE(stage::find<LittleMap>());
    EXPECT_TRUE(map->bControl);
    // Two taps without a frame between them must send her only once.
    ASSERT_EQ(game.countRequests(11, 1132), asked + 1);
    EXPECT_EQ(game.lastRequest(11, 1132).zone().zonenum(), 2);

    game.tap(stage::findTag(LittleMap::Boss, open(new LittleMap)));
    settle();
    EXPECT_EQ(game.countRequests(11, 1116), 1);
}

TEST_F(StandingsTest, TheRankMenuHoldsOneTabAndTheArrowSwings) {
    WorldRank* menu = open(new WorldRank);
    tapIn(menu, "worldrank/guild.png");
    tapIn(menu, "worldrank/kill.png");
    // The chosen tab is pressed again and has to stay chosen, with no other beside it.
    tapIn(menu, "worldrank/killdown.png");
    EXPECT_TRUE(stage::findPicture("worldrank/killdown.png"));
    EXPECT_FALSE(stage::findPicture("worldrank/guilddown.png"));
    tapIn(menu, "common/close.png");
    EXPECT_FALSE(stage::find<WorldRank>());

    FightingZone* zone = open(FightingZone::create());
    Node* arrow = stage::findPicture("common/arrow.png", zone);
    game.wait(0.8f);
    EXPECT_LT(stage::centerOf(arrow).distanceTo({568 + 58, 320 + 60}), 8);
    std::vector<std::string> lines;
    setLogOutput([&](const std::string& line) { lines.push_back(line); });
    stage::tap(arrow);
    // The output writes into a local list by reference, so it is taken back before that list ends.
    setLogOutput(nullptr);
    EXPECT_EQ(lines, std::vector<std::string>{"fighting demon"});
}

// Every list, against a server that refuses, is silent, has nothing or talks nonsense.

struct Asker {
    const char* name;
    int service, command;
    // A plain function pointer, so the lambdas in the list below capture nothing. Each call makes
    // a new pop-up, as one test opens and closes several.
    BasicPopLayer* (*create)();
};

// GoogleTest finds this by the argument's type. Without it a failing case would be named by the
// bytes of the struct.
void PrintTo(const Asker& asker, std::ostream* out) {
    *out << asker.name;
}

class BadServerTest : public PopupTest, public testing::WithParamInterface<Asker> {
protected:
    // Any kind of pop-up counts, so one left behind underneath is noticed too. Leaving must also
    // give control back to the map.
    void expectToLeave(Node* popup) {
        tapIn(popup, "common/close.png");
        EXPECT_FALSE(stage::find<BasicPopLayer>());
        EXPECT_TRUE(map->bControl);
    }
};

void talkNonsense(int number, Response& reply) {
    // The large number comes with a name far too wide for its row and with format marks that have
    // to stay plain text. The small one comes with a byte that is not valid UTF-8.
    const std::string text = number > 0 ? std::string(3000, 'W') + "%s%n" : "\xff";
    reply.mutable_gameuser()->set_rank(number);
    // For INT_MIN today against INT_MAX yesterday, the difference does not fit into an int.
    reply.mutable_gameuser()->set_yesterdayrank(number > 0 ? 1 : INT_MAX);
    protocol::EventUserReward& reward = *reply.add_usedeventuserreward();
    reward.set_zonenum(1);
    reward.set_rewardgold(number);
    reward.set_cardcount(number);
    reward.set_rewardcardtype(5);
    reward.set_rewardcardid("7");
    // All lists are filled at once, so the same reply serves each pop-up. Twelve rows make 11 the
    // last index, which the test looks for.
    for (int i = 0; i < 12; ++i) {
        protocol::GameUser& player = *reply.add_usedgameuser();
        player.set_rank(number);
        player.set_username(text);
        player.set_cardid("x");
        protocol::ZoneHelpUser& call = *reply.add_usedzonehelpuser();
        call.set_username(text);
        call.set_jointimes(number);
        call.set_residuehp(number);
        // One point of full strength against a huge or negative rest gives a share far outside 0
        // to 1.
        call.set_hp(1);
        // Too large for 32 bits, though it fits into 64.
        call.set_expiretime("99999999999999");
        protocol::ZoneFight& demon = *reply.add_usedzonefight();
        demon.set_fightcount(number);
        demon.set_residuehp(number);
        demon.set_zonenum(number);
        demon.set_level(number);
        demon.set_expiretime(std::to_string(number));
        protocol::ZoneRewardRule& rule = *reply.add_usedzonerewardrule();
        rule.set_value(number);
        rule.set_cardcount(number);
        rule.set_rewardcardtype(i % 2 ? 5 : number);
    }
}

TEST_P(BadServerTest, LeavesAPopupThatCanBeClosed) {
    const auto [name, service, command, create] = GetParam();
    baseInfo.currentZoneId = 1;
    game.server.refuse(service, command, 9999);
    Node* popup = open(create());
    // The message lies over the pop-up and has to go before its close button can be tapped.
    game.closeMessage();
    expectToLeave(popup);

    game.server.answer(service, command, [](World&, const Request&, Response&) {});
    expectToLeave(open(create()));
    for (int number : {INT_MAX, INT_MIN}) {
        game.server.answer(service, command,
                           [=](World&, const Request&, Response& reply) { talkNonsense(number, reply); });
        popup = open(create());
        EXPECT_TRUE(getRow(popup, 11));
        expectToLeave(popup);
    }

    game.server.hold(service, command);
    popup = open(create());
    // Long enough for the pop-up to give up waiting and say so.
    game.wait(9);
    game.closeMessage();
    expectToLeave(popup);
    // Released only after the pop-up is closed, so the late answer arrives when there is nobody
    // left to take it.
    game.server.release(service, command);
}

// Each entry becomes a test with a game of its own. Ranking and Situation share a command but draw
// its answer differently, so both are listed.
INSTANTIATE_TEST_SUITE_P(, BadServerTest,
                         testing::Values(Asker{"Calls", 11, 1117, []() -> BasicPopLayer* { return new Helper; }},
                                         Asker{"Demons", 11, 1115, []() -> BasicPopLayer* { return new Information; }},
                                         Asker{"Fighters", 11, 1121, []() -> BasicPopLayer* { return new Team("h1"); }},
                                         Asker{"Ranking", 11, 1120, []() -> BasicPopLayer* { return new Ranking; }},
                                         Asker{"Situation", 11, 1120,
                                               []() -> BasicPopLayer* { return new Situsation; }},
                                         Asker{"Rules", 13, 1123, []() -> BasicPopLayer* {
                                                   return new ZoneRewardInfo(1, RankKind::Kill, 5000);
                                               }}));

}  // namespace
