/*
 * Opens the ladder of titles and the rankings with made-up answers from the server and checks
 * which rows, tabs and titles appear. The fixture prepares an answer before the window opens,
 * since the window asks as soon as it is there. Rows are built over some time, so several tests
 * switch tabs or change shared data in the middle of it, and then look for rows of the wrong
 * ranking or for missing ones. Counting the requests shows when a tab is filled from what has been
 * kept and when it is fetched again.
 */
#include "engine/ui/Menu.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "home/RankList.h"
#include "home/RankService.h"
#include "home/TotalRank.h"
#include "support/ScreenTest.h"

/// A player who looks up to the best.
class RanksTest : public ScreenTest {
protected:
    enum {
        Arena = TotalRank::TOTARANK_ARENA,
        Exploit = TotalRank::TOTARANK_EXPLOIT,
        Power = TotalRank::TOTARANK_POWER
    };

    template <class PopUp>
    PopUp* open(PopUp* popUp) {
        screen->addChild(popUp, 100);
        // Long enough for the answer and for the rows, which are built bit by bit. Tests that want
        // to interfere meanwhile add the window themselves.
        game.wait(3);
        return popUp;
    }
    void tapTab(int tab) {
        game.tap(stage::findTag(tab));
        game.wait(3);
    }
    static int countRows() { return stage::countPictures("worldrank/row.png"); }
    static bool isPressed(int tab) { return static_cast<MenuItem*>(stage::findTag(tab))->isSelected(); }

    /// A ranking of so many players, each with the kind of the ranking in his name.
    void answerRanking(int count) {
        game.server.answer(9, 929, [count](World&, const Request& request, Response& reply) {
            // The name tells which ranking a row came from: "Hero 3-5" is the fifth of kind 3, the
            // arena. Exploit is kind 1 and power kind 2.
            const std::string name = "Hero " + std::to_string(request.ranktype()) + "-";
            for (int place = 1; place <= count; ++place) {
                protocol::GameUserNum* row = reply.add_usedgameusernum();
                row->set_username(name + std::to_string(place));
                row->set_num(place);
            }
            // The player's own title and guild, apart from the rows.
            reply.mutable_gameusernum()->set_exploittitle("Knight");
            reply.mutable_gameusernum()->set_guildname("Sunward");
        });
    }
    /// A ladder of so many titles, of which the player has earned one.
    void answerLadder(int count, int points, int place) {
        game.server.answer(9, 936, [=](World&, const Request&, Response& reply) {
            const int places[] = {1000, 500, 200, 100, 50, 10, 1};
            for (int i = 0; i < count; ++i) {
                protocol::UserTitle* row = reply.add_usedusertitle();
                row->set_titlename("Title " + std::to_string(i + 1));
                // The first six titles begin at 0, 1000 and so on to 5000 points, the later ones
                // at 100000.
                row->set_value(i < 6 ? i * 1000 : 100000);
                // From the eighth title on a place is needed as well: 1000 for the eighth, 500 for
                // the ninth, 1 for the fourteenth. Any further titles keep the 1.
                row->set_rank(i < 7 ? 0 : places[std::min(i - 7, 6)]);
            }
            reply.mutable_usertitle()->set_value(points);
            reply.mutable_usertitle()->set_rank(place);
        });
    }
};

TEST_F(RanksTest, LadderLightsUpTheTitleOfThePlayer) {
    // Points must exceed a title's value, so 1000 still gives row 1 and 1001 row 2. A place has
    // only to reach its limit: 501 gives row 8 and 500 row 9. The place counts only with enough
    // points, so the first place with 0 points stays in row 1.
    const struct {
        int titles, points, place, row;
    } cases[] = {
        {14, 0, 1, 1},
        {14, 1, 900, 1},
        {14, 1000, 900, 1},
        {14, 1001, 900, 2},
        {14, 99999, 900, 6},
        {14, 150000, 2000, 7},
        {14, 150000, 1000, 8},
        {14, 150000, 501, 8},
        {14, 150000, 500, 9},
        {14, 150000, 2, 13},
        {14, 150000, 1, 14},
        {20, 150000, 1, 14},
        // Shorter ladders end with their last title.
        {5, 150000, 1, 5},
        {5, 150000, 2000, 5},
        {5, 2500, 900, 3},
        {0, 2500, 900, 0},
    };
    for (const auto& [titles, points, place, row] : cases) {
        answerLadder(titles, points, place);
        RankList* ladder = open(new RankList);
        EXPECT_EQ(ladder->meposition(), row) << points << " points, place " << place << " of " << titles;
        EXPECT_EQ(stage::countPictures("ranklist/meposition.jpg"), row > 0);
        // At most 14 rows are shown, one of them the player's. 14 and 20 titles both leave 13
        // others, 5 leave 4, and an empty ladder none.
        EXPECT_EQ(stage::countPictures("ranklist/others.jpg"), std::clamp(titles - 1, 0, 13));
        const auto* view = stage::find<BarScrollView>();
        // The view must open scrolled to his row without running past either end. If the rows are
        // taller than the view, the offset lies between this negative value and 0; if they are
        // shorter, both bounds are the same and it must match exactly.
        const float top = view->minContainerOffset().y;
        EXPECT_GE(view->getContentOffset().y, top) << "row " << row;
        EXPECT_LE(view->getContentOffset().y, std::max(top, 0.f)) << "row " << row;
        game.tapPicture("common/close.png");
        game.wait(1);
        EXPECT_TRUE(screen->getChildren().empty());
    }
}

TEST_F(RanksTest, LadderTellsWhatEachTitleTakes) {
    answerLadder(14, 0, 0);
    RankList* ladder = new RankList;
    screen->addChild(ladder);
    game.waitForText("Title 1");
    // Somebody else asks for rankings while the rows are built.
    RankService::m_ranktitle.clear();
    game.wait(1);
    // The upper bounds come from the neighbouring title: 5000 ends at the next value, 100000.
    // Places run the other way, so the title for 1000 begins one behind the next limit, 500, at
    // 501.
    for (const char* text : {"0 ~ 1000", "5000 ~ 100000", "100000+", "1000+", "501 ~ 1000", "2 ~ 10", "1", "Title 14"})
        EXPECT_TRUE(game.showsText(text)) << text;
}

TEST_F(RanksTest, TabsAskOnceAndStayPressed) {
    answerRanking(5);
    open(new TotalRank(-132, true));
    EXPECT_TRUE(isPressed(Exploit));
    EXPECT_TRUE(game.showsText("Hero 1-1"));
    tapTab(Power);
    EXPECT_TRUE(isPressed(Power));
    EXPECT_FALSE(isPressed(Exploit));
    EXPECT_TRUE(game.showsText("Hero 2-5"));
    EXPECT_TRUE(game.showsText("Sunward"));
    // A title that 0 points have earned is none.
    tapTab(Exploit);
    EXPECT_FALSE(game.showsText("Knight"));
    EXPECT_TRUE(game.showsText("Hero 1-5"));
    EXPECT_EQ(countRows(), 5);
    // One request for each of the two tabs; going back to the first was served from what it had
    // kept.
    EXPECT_EQ(game.countRequests(9, 929), 2);
}

TEST_F(RanksTest, TabLeftWhileItsRowsAreBuiltStartsAfresh) {
    answerRanking(60);
    screen->addChild(new TotalRank(-132, true));
    // 20 of 60 rows are built when the tab is left, and the arena is left in the same state below.
    game.waitForText("Hero 1-20");
    game.tap(stage::findTag(Arena));
    game.waitForText("Hero 3-20");
    EXPECT_FALSE(game.showsText("Hero 1-1"));
    tapTab(Exploit);
    EXPECT_EQ(countRows(), 60);
    EXPECT_FALSE(game.showsText("Hero 3-1"));
    tapTab(Arena);
    EXPECT_EQ(countRows(), 60);
    // Both tabs were left unfinished and are each fetched a second time, 2 + 2 = 4. What was cut
    // short must not pass for a complete ranking.
    EXPECT_EQ(game.countRequests(9, 929), 4);
}

TEST_F(RanksTest, TabAskedForTwiceIsNeverLeftCutShort) {
    answerRanking(40);
    screen->addChild(new TotalRank(-132, true));
    game.waitForText("Hero 1-30");
    // The tab is tapped again while its first rows are still being built, and any new answer is
    // kept back until that has gone on for a while.
    game.server.hold(9, 929);
    game.tap(stage::findTag(Exploit));
    game.wait(0.6f);
    game.server.release(9, 929);
    game.wait(0.3f);
    tapTab(Arena);
    tapTab(Exploit);
    // The full 40, although the tab was left shortly after the release, when its rows may have
    // been half built again.
    EXPECT_EQ(countRows(), 40);
}

TEST_F(RanksTest, LateReplyStaysOffTheOtherTabs) {
    answerRanking(5);
    game.server.hold(9, 929);
    auto* ranks = open(new TotalRank(-132, true));
    // Called directly, so that the change of tab doesn't depend on a touch getting through while
    // the first answer is outstanding.
    ranks->menuCallback(stage::findTag(Arena));
    game.server.release(9, 929);
    game.waitForText("Hero 3-5");
    // The exploit ranking was asked for first and is answered after the change, so its rows must
    // not land in the arena's list.
    EXPECT_FALSE(game.showsText("Hero 1-1"));
    EXPECT_EQ(countRows(), 5);
    tapTab(Exploit);
    EXPECT_TRUE(game.showsText("Hero 1-5"));
}

TEST_F(RanksTest, RefusedTabCanBeAskedAgain) {
    game.server.refuse(9, 929, 602);
    open(new TotalRank(-132, true));
    game.waitForText("You cannot buy any more of these today.");
    Node* message = stage::find<CustomMessageBox>();
    // Looked for within the message, so that no other close button is hit.
    game.tap(stage::findPicture("common/close.png", message));
    game.wait(1);
    answerRanking(0);
    tapTab(Exploit);
    EXPECT_EQ(countRows(), 0);
    // A ranking without players is a valid answer: no rows, but the heading stays.
    EXPECT_TRUE(game.showsText("Place"));
}

TEST_F(RanksTest, ATabWhoseAnswerIsLostShowsNothingOfTheOneBefore) {
    answerRanking(5);
    open(new TotalRank(-132, true));
    game.server.lose(9, 929);
    tapTab(Power);
    game.closeMessage();
    EXPECT_TRUE(isPressed(Power));
    // The tab has changed although its answer was lost, so the old rows must be gone and not stand
    // under the new heading.
    EXPECT_FALSE(game.showsText("Hero 1-1"));
    // Nothing is tapped after the message is closed, so the window has to ask again by itself.
    game.waitForText("Hero 2-5");
    EXPECT_TRUE(game.showsText("Sunward"));
}

TEST_F(RanksTest, EventsShowTheArenaAlone) {
    answerRanking(1);
    open(new TotalRank(-135, false));
    EXPECT_TRUE(game.showsText("Hero 3-1"));
    // The window opens on the arena, kind 3, without the tabs that lead to the other rankings.
    for (int tab : {Exploit, Arena, Power}) EXPECT_FALSE(stage::findTag(tab));
}
