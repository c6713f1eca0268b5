// Whatever goes wrong in a group, the player gets his game back.

#include <algorithm>
#include <ostream>
#include <tuple>

#include "battle/Fight.h"
#include "server/Cards.h"
#include "story/LevelData.h"
#include "support/LostAnswer.h"
#include "tutorial/TutorialTest.h"

namespace {

using enum GuideLayer::Lesson;

class NeverStuck : public TutorialTest {
protected:
    /// Reads what goes wrong, and follows whatever is left to follow.
    void muddleThrough() {
        // play() makes one move and tells whether there was anything to do. When there was not, a
        // message that is still open keeps the loop going until it is closed. The limit turns a
        // guide that never ends into a failed check instead of a test that hangs.
        for (int moves = 0; moves < 10000 && (player.play() || findMessage()); ++moves)
            if (findMessage()) closeMessages();
        game.wait(1);
    }
    /// The screen's own buttons answer again, and nothing of the opening hides them.
    void expectOwnWayToTown() {
        EXPECT_TRUE(isFree());
        EXPECT_FALSE(stage::findPicture("bg/firecity.jpg"));
        // Three taps are enough for a window above a screen above the town. A close button is
        // preferred, because it belongs to a window that covers the return button.
        for (int taps = 0; taps < 3 && !isAt(NextScene::Main); ++taps) {
            game.tapPicture(stage::findPicture("common/close.png") ? "common/close.png" : "common/return.png");
            game.wait(1);
        }
        EXPECT_TRUE(isAt(NextScene::Main));
    }
    // The server's world stays as it is, so the next sign-in finds what was saved and reported
    // before.
    void quitAndComeBack() {
        goTo(NextScene::Login);
        player.signInAgain();
    }
};

struct Fault {
    const char* name;
    int group;  ///< that it strikes in
    int service;
    int command;
};
void PrintTo(const Fault& fault, std::ostream* out) {
    *out << fault.name;
}

// The bool chooses the kind of failure: true holds the answer back for good, false refuses the
// command with an error.
class Faults : public NeverStuck, public testing::WithParamInterface<std::tuple<Fault, bool>> {};

TEST_P(Faults, EndTheGroup) {
    const auto [fault, silent] = GetParam();
    // The two names come from a structured binding, which some compilers do not let a lambda
    // capture directly, so they are copied under the same names.
    const auto strike = [&, fault = fault, silent = silent] {
        if (silent)
            game.server.hold(fault.service, fault.command);
        else
            game.server.refuse(fault.service, fault.command, 9999);
    };
    // The opening sends its requests as soon as the player has signed up, so its fault has to be
    // there before. For the other groups it comes after the sign-in, which is meant to succeed.
    if (fault.group == Prologue) {
        strike();
        player.signUp();
    } else {
        player.comeBack({fault.group}, [group = fault.group](World& world) {
            world.levelsBehind = 1;
            if (group != FirstStar) return;
            // FirstStar only gets as far as its request 4/401 with a leader at level 10 and a
            // second 15110, so the world is prepared for it.
            setCard(*std::ranges::find(world.cards, "15110", &protocol::UserCard::cardid), "15110", 10);
            addCard(world, "15110");
        });
        GuideLayer::offer(fault.group);
        // Some lessons start where the player stands when they are offered. The others need a
        // scene to be entered first.
        if (!Newcomer::findGuide()) goTo(fault.group == FirstStar ? NextScene::Main : NextScene::Story);
        strike();
    }
    baseInfo.battleSpeed = 3;
    muddleThrough();
    // Proves that the fault was met on the way. Without it the test would also pass if the group
    // never sent the command.
    EXPECT_FALSE(game.server.getRequests(fault.service, fault.command).empty());
    game.server.restore(fault.service, fault.command);
    expectOwnWayToTown();
}

const Fault faults[] = {
    {"Story", Prologue, 6, 603},          {"GreatBattle", Prologue, 9, 924}, {"Save", FirstGroup, 10, 1005},
    {"Battle", GroupBattle, 6, 602},      {"Report", GroupBattle, 9, 105},   {"Levels", LeaderTraining, 4, 418},
    {"Recruit", FreeRecruitment, 4, 408}, {"Star", FirstStar, 4, 401},
};
// Eight faults, each refused and silent, make 16 tests with names such as SaveRefused and
// SaveSilent.
INSTANTIATE_TEST_SUITE_P(Of, Faults, testing::Combine(testing::ValuesIn(faults), testing::Bool()),
                         [](const auto& info) {
                             return std::string(std::get<0>(info.param).name) +
                                    (std::get<1>(info.param) ? "Silent" : "Refused");
                         });

// Moment holds a pointer to a method of Moments, and Moments needs the whole of Moment for its
// base class, so one of them has to be declared ahead.
class Moments;

struct Moment {
    const char* name;
    /// His next taps lead to a question.
    void (Moments::*reach)();
    // The last group that must have been reported when the guide has nothing left. A loss at the
    // great battle, for example, must not keep the player from finishing GroupBattle.
    int lastGroup;
};
void PrintTo(const Moment& moment, std::ostream* out) {
    *out << moment.name;
}

// The methods are public because the table of moments takes their addresses from outside the
// class.
class Moments : public NeverStuck, public testing::WithParamInterface<Moment> {
public:
    void reachGreatBattle() {
        player.signUp();
        player.playUntilTarget(Prologue);
    }
    void reachFirstBattle() {
        player.signUp();
        // The great battle sends 9/924 twice, so the second request together with a vanished Fight
        // means that it is over.
        player.playUntil("the end of the great battle",
                         [this] { return game.countRequests(9, 924) == 2 && !stage::shows<Fight>(); });
    }
    void reachSave() {
        player.comeBack({FirstGroup});
        player.playUntilTarget(FirstGroup, 80);
    }
    void reachStar() {
        player.comeBack({FirstStar}, becomeStarTrainer);
        GuideLayer::offer(FirstStar);
        goTo(NextScene::Main);
        player.playUntilTarget(FirstStar, 70);
    }
};

TEST_P(Moments, WithoutALineEndNoGroup) {
    const auto& [name, reach, lastGroup] = GetParam();
    (this->*reach)();
    // Plays on until a request is under way and cuts the line at that point, so that the question
    // has to be asked again. Every group must then still reach its end.
    askWithoutLine(game, 1, [this] { player.playUntil("a question", BaseLayer::isLoading); });
    baseInfo.battleSpeed = 3;
    player.followGuide();
    EXPECT_GT(getReport(lastGroup), 0);
    EXPECT_TRUE(isFree());
}

const Moment moments[] = {
    {"AtTheGreatBattle", &Moments::reachGreatBattle, GroupBattle},
    {"AtTheFirstBattle", &Moments::reachFirstBattle, GroupBattle},
    {"AtTheSave", &Moments::reachSave, FirstGroup},
    {"AtTheStar", &Moments::reachStar, FirstStar},
};
INSTANTIATE_TEST_SUITE_P(Of, Moments, testing::ValuesIn(moments), testing::PrintToStringParamName());

// The number is how many answers to 6/603 are lost in a row.
class LostAnswers : public NeverStuck, public testing::WithParamInterface<int> {};

TEST_P(LostAnswers, LeaveHimTheTaleOfTheOpening) {
    game.server.lose(6, 603, GetParam());
    player.signUp();
    baseInfo.battleSpeed = 3;
    muddleThrough();
    // In contrast to a refusal, lost answers may cost the player none of the groups of the
    // opening.
    for (int group : {Prologue, FirstGroup, GroupBattle}) EXPECT_GT(getReport(group), 0) << group;
    EXPECT_EQ(game.countRequests(9, 924), 2) << "he has seen the great battle";
    EXPECT_TRUE(isFree());
}

INSTANTIATE_TEST_SUITE_P(InARow, LostAnswers, testing::Values(1, 2), testing::PrintToStringParamName());

TEST_F(NeverStuck, TheTaleIsToldToItsEndUnderAMessageThatNobodyReads) {
    game.server.lose(6, 603);
    player.signUp();
    game.waitUntil("the message", findMessage);
    // The message stays open on purpose. The tale has to run on beneath it, first with the
    // pictures of the opening and later with those of his own first battle.
    game.wait(20);
    EXPECT_TRUE(stage::findPicture("bg/firecity.jpg"));
    EXPECT_FALSE(stage::find<LevelData>());
    game.wait(30);
    EXPECT_TRUE(stage::find<LevelData>()) << "his first battle's own tale";
    closeMessages();
    baseInfo.battleSpeed = 3;
    player.followGuide();
    EXPECT_GT(getReport(GroupBattle), 0);
}

/// Between the great battle and his own first one, where the opening's pictures have gone.
TEST_F(NeverStuck, WhoIsAwayInTheOpeningIsNotLeftBeforeItsPicture) {
    player.signUp();
    // The first 9/924 marks the start of the great battle, and the second one its end.
    player.playUntil("the great battle", [&] { return game.countRequests(9, 924) == 1; });
    player.playUntil("its end", [] { return !stage::find<Fight>(); });
    game.returnAfter(700);
    game.wait(1);
    // Only the first element needs to be written as a pair, since it gives the type for the
    // second. With both commands refused the opening cannot go on, so it has to hand back the game
    // instead of waiting.
    for (const auto& [service, command] : {std::pair(9, 924), {6, 602}}) game.server.refuse(service, command, 9999);
    muddleThrough();
    expectOwnWayToTown();
}

TEST_F(NeverStuck, ALessonWaitsForNoReportAndTheServerHearsOfItAsSoonAsItListens) {
    player.comeBack({LeaderTraining});
    GuideLayer::offer(LeaderTraining);
    goTo(NextScene::Story);
    // Refused from here on, so the whole lesson is played without one report being accepted.
    game.server.refuse(9, 105, 9999);
    player.playUntilTarget(LeaderTraining, 110);
    player.followGuide();
    EXPECT_TRUE(isFree());
    EXPECT_EQ(getReport(LeaderTraining), 0);
    game.server.restore(9, 105);
    // The change of scene gives the game an occasion to send what is still unreported, and the
    // server then has the last step at once.
    goTo(NextScene::Main);
    EXPECT_EQ(getReport(LeaderTraining), 2);
}

TEST_F(NeverStuck, ABattleWithoutReelsEndsTheGroup) {
    player.comeBack({GroupBattle}, [](World& world) {
        world.levelsBehind = 1;
        // A battle costs reels, so without them the group stops at the advice window instead of
        // the battle.
        world.player.set_reel(0);
    });
    player.playUntil("advice", [] { return Game::showsText("OK"); });
    game.wait(1);
    game.tapPicture("common/close.png");
    game.wait(4);
    // The group has been broken off, not learnt, so nothing may be reported.
    EXPECT_EQ(getReport(GroupBattle), 0);
    expectOwnWayToTown();
}

TEST_F(NeverStuck, ATrainingWithoutExperienceOrMaterialEndsTheGroup) {
    player.comeBack({LeaderTraining, FirstStar, Knighthood}, [](World& world) {
        // Without experience no card can be trained, so the lessons get as far as the training
        // screen and no further.
        world.player.set_cardexp(0);
        setCard(*std::ranges::find(world.cards, "10110", &protocol::UserCard::cardid), "15110", 10);
    });
    // For the last there is not even the card.
    for (int group : {LeaderTraining, FirstStar, Knighthood}) {
        SCOPED_TRACE(group);
        GuideLayer::offer(group);
        goTo(NextScene::Story);
        muddleThrough();
        EXPECT_TRUE(isAt(NextScene::Train));
        EXPECT_EQ(getReport(group), 0);
        expectOwnWayToTown();
    }
    // The game must see for itself that something is lacking and end the lesson before it asks the
    // server.
    EXPECT_TRUE(game.server.getRequests(4, 418).empty());
    EXPECT_TRUE(game.server.getRequests(4, 401).empty());
}

TEST_F(NeverStuck, AWayBackThatIsCoveredIsGivenUp) {
    player.comeBack({FirstStar});
    GuideLayer::offer(FirstStar);
    goTo(NextScene::Story);
    auto* cover = new BasicPopLayer;
    stage::findTag(BasicScene::ScreenTag)->addChild(cover, 50);
    // The cover takes the touches meant for the buttons of the screen, so the tap that the guide
    // asks for has no effect. The guide must give up after a while and not hold the player there.
    cover->registerTouch(GuideLayer::Priority + 1, true);
    player.followGuide();
    EXPECT_TRUE(isAt(NextScene::Story));
    EXPECT_TRUE(isFree());
}

TEST_F(NeverStuck, WhoQuitsInTheOpeningGoesOnWithTheGroupHeLeft) {
    player.signUp();
    baseInfo.battleSpeed = 3;
    // Command 6/602 belongs to the battle, so he quits after the great battle but before he has a
    // group of his own.
    player.playUntil("the first battle", [&] { return !game.server.getRequests(6, 602).empty(); });
    quitAndComeBack();
    baseInfo.battleSpeed = 3;
    EXPECT_TRUE(isAt(NextScene::Story));
    player.playUntilTarget(FirstGroup, 70);

    quitAndComeBack();
    EXPECT_TRUE(isAt(NextScene::Main));
    // The second sign-in starts FirstGroup again from its first step, as he left before it was
    // finished. After the third one it is done, and only GroupBattle starts over.
    player.playUntilTarget(FirstGroup, 0);
    player.playUntilTarget(GroupBattle, 20);

    quitAndComeBack();
    baseInfo.battleSpeed = 3;
    player.playUntilTarget(GroupBattle, 0);
    player.followGuide();
    EXPECT_EQ(getPlaced(0), "15110/0");
    EXPECT_TRUE(hasWon("15140010102"));
    for (int group : {Prologue, FirstGroup, GroupBattle}) EXPECT_GT(getReport(group), 0) << group;

    quitAndComeBack();
    EXPECT_NE(baseInfo.guideStep, Prologue) << "the server has kept what earlier runs reported";
}

TEST_F(NeverStuck, WhoLosesTheOpeningToAnErrorIsShownHisGroupAfterTheFirstBattleOfHisOwn) {
    player.signUp();
    baseInfo.battleSpeed = 3;
    // The battle's answer is lost, which ends the opening early. He is then free, but without the
    // group that the opening would have given him.
    game.server.lose(6, 602);
    muddleThrough();
    EXPECT_TRUE(isFree());
    goTo(NextScene::Main);
    EXPECT_NE(baseInfo.guideStep, FirstGroup) << "what would he fight with it?";
    player.followGuide();

    goTo(NextScene::Story);
    // This victory is his own and makes up for the one in the opening, so the next visit to the
    // town can bring FirstGroup.
    player.fightLevel("Burning Mill");
    goTo(NextScene::Main);
    player.followGuide();
    EXPECT_EQ(getPlaced(0), "15110/0");
    EXPECT_TRUE(hasWon("15140010102"));
    quitAndComeBack();
    EXPECT_TRUE(isAt(NextScene::Main)) << "the opening does not begin again";
}

TEST_F(NeverStuck, ALessonThatAVictoryShouldHaveBroughtComesWithTheNextWhenItsAnswerIsLost) {
    player.comeBack({LeaderTraining}, [](World& world) { world.levelsBehind = 6; });
    goTo(NextScene::Story);
    // The steps are taken one by one here, because the answer has to be lost while the battle is
    // already running.
    game.tap(stage::centerOf(stage::findText("The Old Road")) + Point(0, 45));
    game.wait(0.6f);
    game.tapPicture("story/story.png");
    player.playUntil("the battle", stage::shows<Fight>);
    game.server.lose(6, 602);
    muddleThrough();
    // The server has counted the victory although the game was not told. The lesson missed its
    // moment and has to come with the next victory, at "Watch Tower".
    EXPECT_TRUE(hasWon("15140010107"));
    player.fightLevel("Watch Tower");
    follow(LeaderTraining);
    EXPECT_EQ(getPlaced(0), "15110/10");
}

TEST_F(NeverStuck, ALessonWhoseGroupWasNotSavedIsStillToLearn) {
    player.comeBack({FirstGroup, NewHealer});
    game.server.refuse(10, 1005, 9999);
    for (int group : {FirstGroup, NewHealer}) {
        SCOPED_TRACE(group);
        GuideLayer::offer(group);
        // FirstGroup starts where he stands when it is offered, while NewHealer belongs to the
        // story.
        if (group == NewHealer) goTo(NextScene::Story);
        muddleThrough();
        EXPECT_EQ(getReport(group), 0);
    }
    // One attempt for each group: a refused save ends the lesson and is not repeated.
    EXPECT_EQ(game.countRequests(10, 1005), 2);
    game.server.restore(10, 1005);
    quitAndComeBack();
    follow(FirstGroup);
    EXPECT_EQ(getReport(FirstGroup), 1);
}

TEST_F(NeverStuck, ALessonWhoseGroupWasSavedUnheardIsLearnt) {
    player.signUp();
    baseInfo.battleSpeed = 3;
    // The server saves the group and only its answer is lost, so game and server disagree until
    // the game has asked again.
    game.server.lose(10, 1005);
    muddleThrough();
    EXPECT_EQ(getPlaced(0), "15110/0");
    game.wait(10);  // until the game knows, too
    goTo(NextScene::Main);
    // Once the game knows of the saved group, the lesson counts as learnt and is reported without
    // being shown a second time.
    EXPECT_NE(baseInfo.guideStep, FirstGroup);
    game.wait(1);
    EXPECT_EQ(getReport(FirstGroup), 1);
}

TEST_F(NeverStuck, WhoHasAGroupAlreadyKeepsIt) {
    player.comeBack({FirstGroup});
    follow(FirstGroup);
    // The group is still saved once, as in the usual lesson, but with the cards in the places they
    // had.
    EXPECT_EQ(game.countRequests(10, 1005), 1);
    EXPECT_EQ(getPlaced(0), "15110/0");
    EXPECT_EQ(getPlaced(1), "10910/0");
}

TEST_F(NeverStuck, WhoQuitsInALessonComesBackToAFreeTown) {
    player.comeBack({LeaderTraining, FirstStar});
    GuideLayer::offer(LeaderTraining);
    goTo(NextScene::Story);
    player.playUntilTarget(LeaderTraining, 50);
    // A second lesson is due while the first is still running. Quitting must drop both, so that
    // neither holds the town after the next sign-in.
    GuideLayer::offer(FirstStar);
    quitAndComeBack();
    EXPECT_TRUE(isAt(NextScene::Main));
    EXPECT_TRUE(isFree());
}

}  // namespace
