/*
 * Plays EffectShow films between two small line-ups and checks how long the battle waits and which
 * card the film appears on. makeFilm stores the skill's row in baseInfo before it creates the
 * film, and play starts it at time 1 with both line-ups. The returned time is compared with that
 * start, and the films are found by counting their end picture on a card.
 */
#include "battle/EffectShow.h"

#include "battle/CardTest.h"

/// A card on either side of the board.
class EffectShowTest : public CardTest {
protected:
    EffectShowTest() {
        // Place 3 stays empty on both sides, so that a case can aim at nobody.
        for (int place : {1, 2, 4, 5}) {
            own[place] = addToBoard(true, place);
            others[place] = addToBoard(false, place);
        }
    }
    FrontCard* addToBoard(bool left, int place) {
        FrontCard* card = addFighter("10112", left, place);
        card->boardPoint = Point(left ? -180 : 180, 50);
        return card;
    }
    /// Ten frames a second.
    EffectShow* makeFilm(FieldMap row) {
        // One frame lasts 0.1 seconds, so an "iend" of 6 takes 0.6.
        row["ispeed"] = "10";
        baseInfo.skillInfo[70] = row;
        auto* film = new EffectShow("70");
        own[1]->addChild(film);
        return film;
    }
    float play(EffectShow* film, int place = 1) { return film->initEffect(1, own, others, own[place], others[place]); }
    static int countFilms(Node* card) { return countPictures("effects/slash/end/00001.png", card); }

    // Sized beforehand, because the constructor writes to the places by index.
    Lineup own = Lineup(LineupSize);
    Lineup others = Lineup(LineupSize);
};

TEST_F(EffectShowTest, PhasesFollowOneAnotherOnlyWhereTheRowSaysSo) {
    const FieldMap phases{{"effect", "slash"}, {"smove", "nomove"}, {"bstart", "1"}, {"istart", "4"},
                          {"bmove", "1"},      {"imovetime", "3"},  {"bend", "1"},   {"iend", "6"}};
    // Without the bwait keys the phases still play, but the battle goes on at the start time.
    EXPECT_FLOAT_EQ(play(makeFilm(phases)), 1);
    FieldMap inTurn = phases;
    for (const char* key : {"bwaitstart", "bwaitmove", "bwaitend"}) inTurn[key] = "1";
    inTurn["iendtime"] = "2";
    EXPECT_FLOAT_EQ(play(makeFilm(inTurn)), 1 + 0.4f + 0.3f + 0.6f + 0.2f);
}

TEST_F(EffectShowTest, AFilmThatIsOnIsNotBegunAgain) {
    EffectShow* film = makeFilm({{"effect", "slash"}, {"bend", "1"}, {"iend", "6"}, {"bwaitend", "1"}});
    EXPECT_FLOAT_EQ(play(film), 1.6f);
    // While the film runs, a second call returns its start time and adds no picture. Once 1.8
    // seconds have carried it past its end at 1.6, it can be played again.
    EXPECT_FLOAT_EQ(play(film), 1);
    EXPECT_EQ(countFilms(others[1]), 1);
    stage::stepSeconds(1.8f);
    EXPECT_EQ(countFilms(others[1]), 0);
    EXPECT_FLOAT_EQ(play(film), 1.6f);
}

TEST_F(EffectShowTest, TheRuleChoosesWhomItWorksOn) {
    struct {
        const char* rule;
        int place;
        FrontCard* hit;
    } const cases[] = {{"0", 1, others[1]}, {"1", 1, own[1]},    {"2", 1, own[1]},
                       {"3", 1, others[1]}, {"0", 5, others[2]},  // the back row is hit in front
                       {"0", 3, others[2]}};                      // nobody there: the next one
    for (const auto& [rule, place, hit] : cases) {
        SCOPED_TRACE(std::string(rule) + " at " + std::to_string(place));
        play(makeFilm({{"effect", "slash"}, {"rule", rule}, {"bend", "1"}, {"iend", "6"}}), place);
        EXPECT_EQ(countFilms(hit), 1);
        // Two seconds outlast the film's 1.6. Several cases hit the same card, so a film left over
        // would be counted twice.
        stage::stepSeconds(2);
    }
}

TEST_F(EffectShowTest, AnUnknownSkillShowsNothing) {
    auto* film = new EffectShow("71");
    own[1]->addChild(film);
    // No row exists for 71, so the film keeps no skill id and returns the start time as it came.
    EXPECT_EQ(film->skillId, "");
    EXPECT_FLOAT_EQ(play(film), 1);
}
