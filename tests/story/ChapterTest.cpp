// A hero's story: the map, its levels, and what comes after a battle.

#include "StoryTest.h"
#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "battle/FightService.h"
#include "cards/GroupService.h"
#include "data/StoryBase.h"
#include "engine/base/Clock.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "protocol/message.pb.h"
#include "server/Battles.h"
#include "server/Cards.h"
#include "story/HeroInfo.h"
#include "story/HeroStory.h"
#include "story/HeroTrial.h"
#include "story/LevelData.h"
#include "story/SelectLevel.h"
#include "story/StoryLayer.h"
#include "story/StoryService.h"
#include "support/LostAnswer.h"
#include "support/Newcomer.h"
#include "tutorial/GuideLayer.h"

using enum GuideLayer::Lesson;

// Walks through the story scene and its map of levels. Progress lives in three places: the
// server's World, the phone's own copy behind StoryBase, and the pictures on the map. The tests
// change one of them and check that the others follow. Command 603 fetches the progress and 602
// fights a battle.
class ChapterTest : public StoryTest {
protected:
    void visitStory(const std::string& storyId = "1514001") {
        // The id has to be set before the scene is entered, since it decides which chapter is
        // shown. 1514001 is the first chapter and 1554001 the third.
        baseInfo.currentStoryId = storyId;
        game.goTo(NextScene::Story);
        game.waitUntil("a chapter", [] { return stage::find<HeroStory>() != nullptr; });
        game.wait(1);
    }
    void tapLevel(const std::string& name) {
        // The tap goes 45 beside the name in y, to the level that the name belongs to.
        game.tap(stage::centerOf(stage::findText(name)) + Point(0, 45));
        game.wait(0.6f);
    }
    /// As a battle does, without fighting one.
    void endBattle(bool won, int errorCode = 0) {
        // The code is static and outlives a battle, so it is set each time before the map is told;
        // the default 0 also clears what an earlier call left. A HeroStory must be on show, as the
        // result of the search is used unchecked.
        FightService::errorCode = errorCode;
        stage::find<HeroStory>()->endBattleCallBack(won);
        game.wait(0.5f);
    }
};

TEST_F(ChapterTest, ProgressIsFetchedOnlyWhenItMayHaveChanged) {
    visitStory();
    EXPECT_EQ(game.countRequests(6, 603), 1);
    EXPECT_EQ(StoryBase().getStoryCount("1001"), 22) << "21 levels won and one open";
    visitStory();
    EXPECT_EQ(game.countRequests(6, 603), 1);
    // The server's progress moves on without the phone, and only then may the next visit fetch
    // again.
    game.server.visit([](World& world) { ++world.levelsBehind; });
    visitStory();
    EXPECT_EQ(game.countRequests(6, 603), 2);

    // On another day too; what counts from the login's clock goes on.
    baseInfo.loginClockTime -= 86400;
    // The login now lies a day back, which makes the own copy a day old. Both values count from
    // the login, so the new start has to shift them: 1000 becomes 87400, and of the 90000 seconds
    // to wait 3600 remain. The 60 allow for the time the test takes.
    baseInfo.serverTimeAtLogin = 1000;
    baseInfo.knightDrawTime = 90000;
    visitStory();
    EXPECT_EQ(game.countRequests(6, 603), 3);
    EXPECT_NEAR(baseInfo.serverTimeAtLogin, 1000 + 86400, 60);
    EXPECT_NEAR(baseInfo.knightDrawTime, 90000 - 86400, 60);
}

TEST_F(ChapterTest, WhatThePhoneKnowsIsOnShowAtOnceAndFollowsTheServer) {
    visitStory();
    // With 607 unanswered the phone cannot know that the progress has changed, so the chapter must
    // come from its own copy, and without a sign of loading. After the release the count goes from
    // 22 to 23.
    game.server.hold(6, 607);
    game.server.visit([](World& world) { ++world.levelsBehind; });
    game.goTo(NextScene::Story);
    game.wait(0.5f);
    EXPECT_TRUE(stage::find<HeroStory>());
    EXPECT_FALSE(BaseLayer::isLoading());
    game.server.release(6, 607);
    game.wait(1);
    EXPECT_EQ(StoryBase().getStoryCount("1001"), 23);
}

TEST_F(ChapterTest, StarsWonOnAnotherPhoneArriveWithTheNextSignIn) {
    visitStory();
    // Stars alone are changed here. The visit that follows the new sign in has to bring them into
    // the phone's copy.
    game.server.visit([](World& world) { world.levelStars["15140010101"] = 3; });
    game.goTo(NextScene::Composite);
    game.tapText("Log in again");
    game.waitForScene(int(NextScene::Login));
    Newcomer(game).signInAgain();
    visitStory();
    EXPECT_EQ(StoryBase().getUserLevelByID("1001", "15140010101").text("star"), "3");
}

TEST_F(ChapterTest, WhoLeavesDuringHisFirstVisitMissesNothing) {
    // The first question stays unanswered until the end of the test, so the chapter that appears
    // after the return cannot come from its answer.
    game.server.hold(6, 603, 1);
    game.goTo(NextScene::Story);
    game.waitUntil("the question", [this] { return game.countRequests(6, 603) == 1; });
    game.returnAfter(700);
    game.waitForText("Salt Pans");
    EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
    game.server.release(6, 603);
}

TEST_F(ChapterTest, AStoryWhoseFirstAnswerIsLostComesAllTheSame) {
    // Used for both ways of losing the answer: the chapter is there, no second message covers it,
    // and the map reacts to a tap.
    const auto expectStory = [this](Caller = {}) {
        game.waitForText("Salt Pans");
        EXPECT_FALSE(stage::shows<CustomMessageBox>()) << "she has been told once";
        game.tapPicture("story/level.png");
        EXPECT_TRUE(stage::shows<HeroInfo>());
    };
    disconnect();
    game.goTo(NextScene::Story);
    game.closeMessage();
    // Long enough for further attempts to fail. They must stay silent, since the player has closed
    // one message already.
    game.wait(20);
    EXPECT_FALSE(stage::shows<CustomMessageBox>());
    reconnect(game);
    expectStory();

    // Makes the own copy old again, so that the visit has to ask the server; this time only the
    // first answer stays away while the connection holds.
    baseInfo.loginClockTime -= 86400;  // another day
    game.server.hold(6, 603, 1);
    game.goTo(NextScene::Story);
    game.closeMessage();
    expectStory();
}

TEST_F(ChapterTest, AFailedRequestLeavesTheOwnCopyAlone) {
    visitStory();
    game.server.refuse(6, 603, 9999);
    // A day later the copy has to be fetched anew, and that is refused. No chapter is shown, but
    // the 22 levels known before must not be wiped.
    baseInfo.loginClockTime -= 86400;
    game.goTo(NextScene::Story);
    game.wait(2);
    EXPECT_EQ(stage::find<HeroStory>(), nullptr);
    EXPECT_EQ(StoryBase().getStoryCount("1001"), 22);
}

TEST_F(ChapterTest, ArrowsLeadThroughAllChaptersReached) {
    visitStory();
    game.tapPicture("shop/leftarrow.png");
    game.wait(1);
    EXPECT_TRUE(game.showsText("Burning Mill")) << "there is nothing before the first";
    // The last name comes twice because the third tap is made on the last chapter and must lead
    // nowhere.
    for (const char* level : {"Toll House", "Salt Pans", "Salt Pans"}) {
        game.tapPicture("shop/rightarrow.png");
        game.wait(1);
        EXPECT_TRUE(game.showsText(level)) << level;
    }
    // The arrows change the chosen chapter itself, not only the picture of it.
    EXPECT_EQ(baseInfo.currentStoryId, "1554001");
    EXPECT_EQ(stage::countPictures("story/new.png"), 1);
    tapLevel("Rope Walk");
    EXPECT_TRUE(game.showsText("Win the level before this one first."));
}

TEST_F(ChapterTest, ALevelOfTheHeroBeforeCannotBeTappedAnyMore) {
    visitStory("1554001");
    // Measured while the old chapter is on show, since its names are gone afterwards. The tap
    // follows at once, without a wait, when the old level could still be under the finger.
    const Point level = stage::centerOf(stage::findText("The Lighthouse")) + Point(0, 45);
    stage::find<StoryLayer>()->callHeroBack("1514001");
    game.tap(level);
    EXPECT_FALSE(stage::shows<SelectLevel>());
}

TEST_F(ChapterTest, ALevelCanBeTappedOnceTheChapterBeforeHasSlidAway) {
    visitStory();
    game.tapPicture("shop/rightarrow.png");
    const Point covered = stage::centerOf(stage::findText("Toll House")) + Point(0, 45);
    // The first tap comes while the chapters are still sliding and must open nothing. The same
    // point has to work 0.6 seconds later, which shows that the lock is lifted again.
    game.tap(covered);
    EXPECT_FALSE(stage::shows<SelectLevel>());
    game.wait(0.6f);
    game.tap(covered);
    EXPECT_TRUE(stage::shows<SelectLevel>());
}

TEST_F(ChapterTest, AWinThatOpensTheNextChapterLightsTheArrow) {
    // So far behind, the first chapter is not finished and the right arrow stays on it. Winning
    // its last open level has to make the next one reachable without a new visit.
    game.server.visit([](World& world) { world.levelsBehind = 9; });
    visitStory();
    game.tapPicture("shop/rightarrow.png");
    game.wait(1);
    ASSERT_TRUE(game.showsText("Burning Mill")) << "there is no other chapter yet";
    Newcomer(game).fightLevel("The Bridge");
    EXPECT_TRUE(game.showsText("Burning Mill"));
    game.tapPicture("shop/rightarrow.png");
    game.wait(1);
    EXPECT_TRUE(game.showsText("Toll House"));
}

TEST_F(ChapterTest, AWinOpensTheNextLevelOnAFullPhoneToo) {
    game.server.visit([](World& world) { world.levelsBehind = 9; });
    visitStory();
    // Made after the first visit, so that the copy could still be written then; it stays in force
    // to the end of the test. The win must therefore be known without being stored, both on the
    // map that is open and in the one built by the next visit.
    const FullDisk full;
    Newcomer(game).fightLevel("The Bridge");
    game.tapPicture("shop/rightarrow.png");
    game.wait(1);
    EXPECT_TRUE(game.showsText("Toll House"));
    visitStory();
    game.tapPicture("shop/rightarrow.png");
    game.wait(1);
    EXPECT_TRUE(game.showsText("Toll House"));
}

TEST_F(ChapterTest, TheArenasTitleStaysThere) {
    for (const NextScene next : {NextScene::Story, NextScene::Demontower}) {
        game.goTo(NextScene::Arena);
        // Proves that the arena does show its own title, without which the check after it would
        // say nothing.
        ASSERT_TRUE(game.showsText("Duellist"));
        game.goTo(next);
        EXPECT_TRUE(game.showsText("Squire"));
    }
}

TEST_F(ChapterTest, AnOpenLevelIsToldBeforeItIsFought) {
    visitStory("1554001");
    tapLevel("The Lighthouse");
    // A level that was never won cannot be fought directly; the only way leads through its story.
    EXPECT_EQ(stage::findPicture("story/fight.png"), nullptr);
    game.tapPicture("story/story.png");
    game.waitForText("Duck!");
    game.wait(1);
    // The story has three lines. Two taps leave the reader on the last one, and the battle may not
    // have begun yet.
    for (int line = 1; line < 3; ++line) {
        game.tap(Point(300, 100));
        game.wait(0.7f);
    }
    ASSERT_EQ(stage::find<Fight>(), nullptr);
    // The first of these taps ends the story and asks for the battle. The second comes before the
    // battle is there, and may neither ask again nor leave the story open.
    game.tap(Point(300, 100));
    game.tap(Point(300, 100));
    game.wait(3);
    EXPECT_NE(stage::find<Fight>(), nullptr);
    EXPECT_EQ(stage::find<LevelData>(), nullptr);
    // A battle may be asked for with either command, so both are added up.
    EXPECT_EQ(game.countRequests(6, 602) + game.countRequests(6, 609), 1) << "the second tap starts no other battle";
}

TEST_F(ChapterTest, AStoryWhoseBattleCouldNotBeginIsNotReadAgain) {
    visitStory("1554001");
    const auto open = [this] {
        tapLevel("The Lighthouse");
        game.tapPicture("story/story.png");
        game.wait(1);
    };
    // Before each tap it makes sure that no battle has begun, so the story must be at least as
    // long as the number given. A failed check ends only this function, not the test.
    const auto read = [this](int lines) {
        for (int line = 0; line < lines; ++line) {
            ASSERT_FALSE(stage::shows<Fight>());
            game.tap(Point(300, 100));
            game.wait(0.7f);
        }
    };
    game.server.refuse(6, 602, 9999);
    open();
    // All three lines are read before the battle is refused. On the second visit one tap is enough
    // to get to the battle, since the story counts as read.
    read(3);
    game.closeMessage();
    game.waitUntil("the story's end", [] { return !stage::find<LevelData>(); });
    game.server.restore(6, 602);
    visitStory("1554001");
    open();
    read(1);
    EXPECT_TRUE(stage::shows<Fight>());
}

TEST_F(ChapterTest, ABattleThatTheServerCannotFightEndsNothingElse) {
    visitStory();
    const std::string nobody = "10930";
    // The first card becomes one that the server cannot fight with. The failure must stay with
    // this one battle: the same level is fought properly afterwards, with the card put back.
    game.server.visit([&](World& world) { world.cards[0].set_cardid(nobody); });
    tapLevel("Hound Pack");
    game.tapPicture("story/fight.png");
    game.waitForText("Something went wrong. Please try again.");
    game.closeMessage();
    game.server.visit([](World& world) { world.cards[0].set_cardid("15110"); });
    Newcomer(game).fightLevel("Hound Pack");
    // One battle costs 6 of the 8 reels. Had the failed one cost anything, there would not have
    // been enough for the second.
    EXPECT_EQ(baseInfo.gameUserInfo["reel"], "2");
}

TEST_F(ChapterTest, ABattleCostsItsReelsAndTooFewLeadToTheWorldMap) {
    visitStory();
    Newcomer(game).fightLevel("Hound Pack");
    EXPECT_EQ(baseInfo.gameUserInfo["reel"], "2") << "of eight";
    // Taken after the first battle. With 2 reels left and 6 needed the phone has to stop by
    // itself, so this number must not grow.
    const int requests = game.countRequests(6, 602);

    tapLevel("Hound Pack");
    game.tapPicture("story/fight.png");
    game.wait(1);
    EXPECT_EQ(stage::find<Fight>(), nullptr);
    EXPECT_EQ(game.countRequests(6, 602), requests);
    game.tapText("OK");
    game.waitForScene(int(NextScene::World));
}

TEST_F(ChapterTest, AGroupWhoseCardsAreAllGoneFightsNoBattle) {
    visitStory();
    // Only the server loses the cards; the phone still believes in its team and lets the player
    // tap.
    game.server.visit([](World& world) { world.cards.clear(); });
    tapLevel("Hound Pack");
    game.tapPicture("story/fight.png");
    game.waitForText("Something went wrong. Please try again.");
    game.wait(1);
    EXPECT_EQ(stage::find<Fight>(), nullptr);
}

TEST_F(ChapterTest, TheMapShowsWhatABattleHasChanged) {
    visitStory("1554001");
    tapLevel("The Lighthouse");
    game.tapPicture("common/close.png");
    game.wait(0.5f);
    // Counted after the choice has been closed, so that only the map's own stars are in the
    // number.
    const int stars = stage::countPictures("cards/area/4/star.png");
    // The win is written to the phone's copy as the end of a battle would do it. The level had no
    // stars on the map, so all three are new once the map is drawn again.
    StoryBase().updateStoryLevelStatus("1001", "15540010104", "1", "3");
    endBattle(true);
    EXPECT_EQ(stage::countPictures("cards/area/4/star.png"), stars + 3);
}

TEST_F(ChapterTest, ABattleBrokenOffIsNeitherWonNorLost) {
    visitStory();
    game.tapPicture("shop/rightarrow.png");
    game.wait(1);
    baseInfo.gameUserInfo["level"] = "9";
    // Opened again, so that the silence is not due to advice that was already given.
    baseInfo.guideSteps[ZoneAdvice] = 0;
    const int fetched = game.countRequests(6, 603);
    // The code 10000 marks a battle that was broken off. The phone cannot tell how it ended on the
    // server, so it fetches the progress once more instead of treating it as a loss.
    endBattle(false, 10000);
    EXPECT_FALSE(game.showsText("OK")) << "no advice";
    EXPECT_EQ(game.countRequests(6, 603), fetched + 1);
    game.wait(1);
    EXPECT_TRUE(game.showsText("Toll House")) << "the chapter stays";
}

TEST_F(ChapterTest, AnotherWinWithMoreStarsShowsOnTheMap) {
    game.server.visit([](World& world) {
        world.levelsBehind = 0;
        world.levelStars = {{"15140010101", 1}};
    });
    visitStory();
    ASSERT_EQ(stage::countPictures("cards/area/4/star.png"), 1);
    Newcomer(game).fightLevel("Burning Mill");
    // Three and not four: the better result takes the place of the old star and is not added to
    // it.
    EXPECT_EQ(stage::countPictures("cards/area/4/star.png"), 3);
}

TEST_F(ChapterTest, AWinThatIsNotHeardOfShowsOnTheMapAtOnce) {
    game.server.visit([](World& world) {
        world.levelsBehind = 0;
        world.levelStars = {{"15140010101", 1}};
    });
    visitStory();
    tapLevel("Burning Mill");
    game.tapPicture("story/fight.png");
    // The battle has to be under way before answers are damaged, or it would fail at its start and
    // there would be no win to miss.
    game.waitUntil("the battle", [this] { return stage::shows<Fight>() && game.countRequests(6, 602) == 1; });
    // Nine bytes are too few to be read as an answer. The server has counted the win all the same,
    // so the three stars have to come from asking for the progress.
    game.server.spoil(6, 602, [](std::string& reply) { reply.resize(9); });
    game.closeMessage();
    game.wait(1);
    EXPECT_FALSE(stage::shows<Fight>());
    EXPECT_EQ(stage::countPictures("cards/area/4/star.png"), 3);
}

TEST_F(ChapterTest, AnotherWinWithFewerStarsTakesNoneAway) {
    const std::string brokenWall = "15140010205";
    visitStory();
    // With a third of their health the cards still win, but only well enough for one star.
    game.server.visit([](World& world) {
        for (protocol::UserCard& card : world.cards) card.set_hp(card.hp() / 3);
    });
    // The parameters are static and have to be set before StoryFight() reads them. With
    // strongAutoStart one call carries the battle through to its result.
    FightService::fightParams.targetId = brokenWall;
    FightService::fightParams.strongAutoStart = true;
    FightService::getInstance()->StoryFight();
    game.waitUntil("the win", [] { return !FightService::bRun; });
    ASSERT_EQ(FightService::reward.text("star"), "1");
    // The server is asked, so that the check covers what it remembers and not just what the phone
    // has kept.
    StoryService::getInstance()->GetStoryLevels("1001");
    game.waitUntil("what the server remembers", [] { return !StoryService::bRun; });
    EXPECT_EQ(StoryBase().getUserLevelByID("1001", brokenWall).text("star"), "3");
}

TEST_F(ChapterTest, OnlyTheEndOfABattleChangesItsLevel) {
    visitStory();
    const auto getLevel = [] { return StoryBase().getUserLevelByID("1001", "15140010106"); };
    const FieldMap before = getLevel();
    // The level is won already, which gives the loss below something it could spoil.
    ASSERT_EQ(before.text("status"), "1");
    // The server names the level each time.
    game.server.answer(6, 602, [](World& world, const Request& request, Response& reply) {
        // Two weak cards of level 1 against a horde of level 50 make the loss certain. The status
        // goes only into the answer that ends the battle; the others name the level without one,
        // which reads as 0 and must not be stored.
        const bool over = fight(world, request, reply, [] {
            return Duel{makeSide("Velma", {"10112", "10112"}, 1), makeSide("Grim", getHordeCards(5), 50)};
        });
        reply.mutable_storylevel()->set_levelid(request.storylevel().levelid());
        if (over) reply.mutable_storylevel()->set_status(2);
    });
    tapLevel("Hound Pack");
    game.tapPicture("story/fight.png");
    game.waitUntil("the result", stage::shows<FightEnd>, 400);
    EXPECT_FALSE(stage::find<FightEnd>()->won);
    Newcomer(game).clearTheWay();
    EXPECT_EQ(game.lastRequest(6, 602).storylevel().levelid(), "15140010106");
    // The whole record is compared, so neither the answers in between nor the loss at the end may
    // touch the level.
    EXPECT_EQ(getLevel(), before);
}

TEST_F(ChapterTest, WithLuckAWonLevelGivesItsCardAgain) {
    visitStory();
    FightService::fightParams.targetId = "15140010103";
    FightService::fightParams.strongAutoStart = true;
    const size_t before = baseInfo.userCards.size();
    // Enough wins for chance to show both sides: more than one card must come, but fewer than
    // twelve, so not every win gives one.
    constexpr int Wins = 12;
    for (int win = 0; win < Wins; ++win) {
        FightService::getInstance()->StoryFight();
        game.waitUntil("the win", [] { return !FightService::bRun; });
    }
    EXPECT_GT(baseInfo.userCards.size(), before + 1);
    EXPECT_LT(baseInfo.userCards.size(), before + Wins);
}

TEST_F(ChapterTest, TheMapGetsTheStarsThatTheResultIsGradedWith) {
    visitStory();
    Newcomer player(game);
    // Three states of health in percent, so that the grade is checked for weak teams as well as
    // for a healthy one.
    for (int health : {12, 16, 100}) {
        game.server.visit([=](World& world) {
            for (protocol::UserCard& card : world.cards) {
                // The card is set up anew before it is scaled. Otherwise the rounds would
                // multiply, and 16 percent of 12 percent would leave less than 2.
                setCard(card, card.cardid(), card.level());
                card.set_hp(card.hp() * health / 100);
            }
        });
        tapLevel("Night Camp");
        game.tapPicture("story/fight.png");
        game.waitUntil("the result", stage::shows<FightEnd>, 400);
        // The picture of the result is named after the stars in the reward, so this fails when the
        // two are graded differently.
        EXPECT_TRUE(stage::findPicture("battle/win" + FightService::reward.text("star") + ".png")) << health;
        player.clearTheWay();
    }
}

TEST_F(ChapterTest, AWinCountsHoweverLateItsAnswer) {
    visitStory("1554001");
    const int stars = stage::countPictures("cards/area/4/star.png");
    game.server.answer(6, 602, [](World&, const Request& request, Response& reply) {
        protocol::StoryLevel& won = *reply.mutable_storylevel();
        won.set_levelid(request.storylevel().levelid());
        won.set_status(1);
        won.set_levelstar(3);
        // The next level, which this win opens.
        won.set_victorylevelid("15540010105");
    });
    game.server.hold(6, 602);
    FightService::fightParams.targetId = "15540010104";
    FightService::fightParams.done = 1;
    FightService::getInstance()->StoryFight();
    game.wait(1);
    // The phone gives the battle up while its request is still held by the server. The map is then
    // told of a battle broken off, and the stars must stay as they are until the answer comes.
    FightService::getInstance()->setRun(false);
    endBattle(false, 10000);
    game.wait(1);
    EXPECT_EQ(stage::countPictures("cards/area/4/star.png"), stars);
    game.server.release(6, 602);
    game.wait(1);
    EXPECT_EQ(stage::countPictures("cards/area/4/star.png"), stars + 3);
    // The level opened by the win is now the only one marked as new.
    EXPECT_EQ(stage::countPictures("story/new.png"), 1);
    tapLevel("Customs House");
    EXPECT_TRUE(stage::shows<SelectLevel>()) << "it is open now";
}

TEST_F(ChapterTest, AnOpenChoiceKeepsItsLevelWhenTheMapFollowsALateAnswer) {
    visitStory("1554001");
    game.server.hold(6, 602);
    FightService::fightParams.targetId = "15540010104";
    FightService::fightParams.done = 1;
    FightService::getInstance()->StoryFight();
    game.wait(1);
    FightService::getInstance()->setRun(false);
    tapLevel("The Lighthouse");
    // Counted with the choice already open, so that stars in it are part of both numbers and only
    // the map can add more.
    const int stars = stage::countPictures("cards/area/4/star.png");
    game.server.release(6, 602);
    game.waitUntil("the late win", [=] { return stage::countPictures("cards/area/4/star.png") > stars; });
    // The map was drawn anew underneath. The choice must still know its level, or there would be
    // no story to open.
    game.tapPicture("story/story.png");
    game.wait(1);
    EXPECT_TRUE(stage::shows<LevelData>());
}

TEST_F(ChapterTest, AnIntroThatIsAboutToCloseStillCoversTheMap) {
    game.server.hold(6, 602);
    visitStory("1554001");
    // Measured before anything covers the map, since the taps have to land exactly where the level
    // lies under the intro.
    const Point level = stage::centerOf(stage::findText("The Lighthouse")) + Point(0, 45);
    tapLevel("The Lighthouse");
    game.tapPicture("story/story.png");
    game.wait(1);
    // No battle comes to cover it.
    FightService::getInstance()->StoryFight();
    // Twice as many taps as the story has lines. The spare ones reach an intro that waits for its
    // battle, and it has to swallow them instead of letting the map open a level.
    for (int tap = 0; tap < 6; ++tap) game.tap(level);
    EXPECT_NE(stage::find<LevelData>(), nullptr);
    EXPECT_EQ(stage::find<SelectLevel>(), nullptr);
    game.server.release(6, 602);
}

TEST_F(ChapterTest, TrialsThatWereClosedUnansweredDoNotHoldTheStoryUp) {
    game.goTo(NextScene::Guild);
    game.server.hold(6, 610);
    auto* trials = new HeroTrial(-132);
    FactorManage::getScene()->addChild(trials, 200);
    game.wait(1);
    // The layer goes while its request is still held. The story has to load although that answer
    // is outstanding.
    trials->removeFromParent();
    visitStory();
    EXPECT_TRUE(game.showsText("Burning Mill"));
    game.server.release(6, 610);
}

TEST_F(ChapterTest, ALossBringsAdvice) {
    struct Case {
        const char* level;
        const char* story;
        std::vector<int> open;  ///< tutorial steps still to come
        const char* advice;
    };
    const std::vector<int> both{GroupAdvice, ZoneAdvice};
    // Level, chapter and open steps decide together. At level 10 the third chapter brings advice
    // about the team and the first chapter sends the player to the world map; at level 11 the
    // third chapter brings the offer. Level 3 is sent to train. In the last case nothing is said,
    // although four steps are open.
    const Case cases[] = {
        {"10", "1554001", both, "Your strongest cards are not in your team yet. Shall they join it?"},
        {"11", "1554001", both, "A first recharge brings you a strong ally. Would you like to see the offer?"},
        {"10", "1514001", both, "Battles on the world map bring gold and experience. Go there now?"},
        {"3", "1514001", {FourthCard, ZoneAdvice}, "Train your cards in town, and come back stronger. Go there now?"},
        {"11", "1514001", {FourthCard, FreeRecruitment, GroupAdvice, ZoneAdvice}, nullptr},
    };
    baseInfo.gameUserInfo["first_pay"] = "0";
    for (const Case& loss : cases) {
        SCOPED_TRACE(std::string(loss.level) + " " + loss.story);
        // All steps are closed first and then the case's own are opened, so that no case inherits
        // what the one before has left or used up.
        for (int step = 1; step < 40; ++step) baseInfo.guideSteps[step] = 2;
        for (int step : loss.open) baseInfo.guideSteps[step] = 0;
        baseInfo.gameUserInfo["level"] = loss.level;
        visitStory(loss.story);
        endBattle(false);
        EXPECT_EQ(game.showsText("OK"), loss.advice != nullptr);
        // The last case has no text, and a null pointer must not be passed on as one.
        if (loss.advice) {
            EXPECT_TRUE(game.showsText(loss.advice));
        }
    }
}

TEST_F(ChapterTest, TheStrongestCardsMakeATeamOnlyWhereThatIsStronger) {
    const std::string advice = "Your strongest cards are not in your team yet. Shall they join it?";
    const auto lose = [&] {
        // Advice is given once per step, so the step is opened again before each loss. Otherwise
        // silence would prove nothing about the team.
        baseInfo.guideSteps[GroupAdvice] = 0;
        endBattle(false);
    };
    const auto fightWith = [&](const std::string& groupId) {
        GroupService::getInstance()->setDefaultCardGroup("1001", groupId, true);
        // The change of team runs through the server; the battle's end must not be judged by the
        // old one.
        game.waitUntil("the other team", [] { return !GroupService::bRun; });
    };
    baseInfo.gameUserInfo["level"] = "8";
    fightWith("2");
    visitStory("1554001");
    lose();
    EXPECT_FALSE(game.showsText(advice)) << "the player has chosen better";

    fightWith("1");
    visitStory("1554001");
    const struct {
        int unlocked;
        // The seven places in order, with an empty text for a place without a card. With 3
        // unlocked five cards fit, and with 5 unlocked all seven places are filled.
        std::vector<std::string> team;
    } cases[] = {
        {3, {"5007", "5009", "5002", "5008", "", "5004", ""}},
        {5, {"5007", "5009", "5002", "5008", "5011", "5004", "5012"}},
    };
    for (const auto& [unlocked, team] : cases) {
        // More room makes a stronger team possible than the one just accepted, so the same advice
        // is due a second time.
        baseInfo.unlockedGroupCount = unlocked;
        lose();
        ASSERT_TRUE(game.showsText(advice)) << unlocked;
        game.tapText("OK");
        game.waitForText("Your strongest cards now fight for you. Train them, and they will win.");
        // The places are compared too, not only the choice of cards.
        EXPECT_EQ(baseInfo.groupCards[0], team);
        game.closeMessage();
    }
    lose();
    EXPECT_FALSE(game.showsText(advice)) << "they are in the team now";
}

TEST_F(ChapterTest, TheTrialsAreForgottenWhenTheServerRefuses) {
    StoryService* service = StoryService::getInstance();
    service->GetMoveLevels();
    game.waitUntil("the trials", [] { return !StoryService::bRun; });
    // The list has to be filled first, so that its being empty later shows that the refusal has
    // cleared it.
    EXPECT_EQ(StoryService::result.size(), 4u);
    game.server.refuse(6, 610, 9999);
    service->GetMoveLevels();
    game.waitUntil("the refusal", [] { return !StoryService::bRun; });
    EXPECT_EQ(StoryService::errorCode, 9999);
    EXPECT_TRUE(StoryService::result.empty());
}
