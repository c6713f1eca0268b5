// The player comes back to the game after a while.

#include <gtest/gtest.h>

#include <atomic>
#include <random>
#include <thread>

#include "battle/Fight.h"
#include "battle/FightEnd.h"
#include "data/SetupBase.h"
#include "data/SqliteHelper.h"
#include "engine/text/Keyboard.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ErrorCodes.h"
#include "frame/screens/ErrorManage.h"
#include "frame/screens/LoadingLayer.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "home/Mail.h"
#include "login/LoginService.h"
#include "login/SessionLayer.h"
#include "protocol/message.pb.h"
#include "shop/RechargeValue.h"
#include "story/DemontowerLayer.h"
#include "support/Game.h"
#include "tutorial/GuideLayer.h"

class ReturnTest : public testing::Test {
protected:
    // Each test starts on the tower's screen with its requests done. The day is set last, so that
    // only a rest that passes midnight finds a new one.
    ReturnTest() {
        game.launch();
        game.signIn();
        FactorManage::switchScene(NextScene::Demontower);
        game.waitForScene(int(NextScene::Demontower));
        game.wait(1);  // a request of the screen would count as the last one
        screen = findScreen();
        TimerManage::getInstance()->setCurrentDay();
    }

    // A refresh replaces this node, so the tests tell a fresh screen from the old one by comparing
    // pointers.
    static Node* findScreen() { return FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag); }
    // Includes the request that goes out every ten minutes by itself, not just those that a return
    // causes.
    int countRefreshes() const { return game.countRequests(9, 922); }
    // Counts the texts on the stage, so a message told twice gives 2 even if one covers the other.
    static int countGoodbyes() {
        return int(stage::collect(stage::isText("Your session is over. Please sign in again.")).size());
    }

    /// After an hour, with a network that wakes a moment later than the player.
    void failToRenew() {
        // The login gets no reply while the session is gone, so the renewal fails and leaves a
        // message. Once that is closed the login works again, and the renewal is still owed.
        game.server.refuse(1, 99, errors::NoReply);
        game.server.dropSession();
        game.returnAfter(3700);
        game.closeMessage();
        game.server.restore(1, 99);
    }

    /// The gold that a win against one of the arena's opponents brings.
    static constexpr const char* Opponent = "2000";

    Game game;
    // Holds on to the old screen, whose address could otherwise be used again for the new one and
    // make the two look the same.
    Ref<Node> screen;
};

// The line lies at 600 seconds: 580 leave the screen and the count alone, 620 replace the screen.
TEST_F(ReturnTest, AfterTenMinutesTheScreenIsFresh) {
    const int before = countRefreshes();
    game.returnAfter(580);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before);
    EXPECT_EQ(findScreen(), screen);

    game.returnAfter(620);
    game.wait(1);
    EXPECT_EQ(countRefreshes(), before + 2) << "one of them as every ten minutes";
    EXPECT_NE(findScreen(), screen);
}

TEST_F(ReturnTest, WhatAFullPhoneCouldNotKeepIsWrittenAsHeGoes) {
    // Reads the file itself beside the game's open database, to see what has really been written.
    // It is detached at the end, or the second call could not attach it under the same name.
    const auto readFile = [] {
        const FieldMap row = SqliteHelper::selectRow("ATTACH '" + baseInfo.writablePath + "setup.db' AS file; " +
                                                     "SELECT name FROM file.ts_setup WHERE id = 'music'; DETACH file");
        return row.text("name");
    };
    {
        // The disk is full just within this block. The setting fails to reach the file, which
        // still says 1, and there is room again when he leaves.
        const FullDisk full;
        SetupBase().setSetup("music", "0");
    }
    ASSERT_EQ(readFile(), "1");
    game.returnAfter(1);
    EXPECT_EQ(readFile(), "0");
}

TEST_F(ReturnTest, NothingCanBeBegunOnTheOldScreen) {
    game.server.hold(9, 922);
    game.returnAfter(700);
    game.wait(13);  // longer than a cover stands by itself
    // The way back on the old screen must be dead while the refresh is held, however long that
    // takes.
    game.tapPicture("common/return.png");
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);

    game.server.release(9, 922);
    game.wait(1);
    EXPECT_NE(findScreen(), screen);
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(ReturnTest, ARefreshThatFailsIsTriedAgainNextTime) {
    // The failure is told and the cover lifted, so the old screen can be used. The refresh stays
    // owed, which is why a rest of five seconds is enough to bring it later.
    game.server.refuse(9, 922, 602);
    game.returnAfter(700);
    game.wait(1);
    EXPECT_TRUE(stage::find<CustomMessageBox>());
    EXPECT_FALSE(stage::find<LoadingLayer>());
    EXPECT_EQ(findScreen(), screen);

    game.server.restore(9, 922);
    game.wait(20);  // meanwhile the game asks for news
    game.returnAfter(5);
    game.wait(1);
    EXPECT_NE(findScreen(), screen);
}

TEST_F(ReturnTest, ANewDayRefreshesAtOnce) {
    // Stands for something of yesterday, which the new day must clear.
    baseInfo.heroTrials["1"] = "won";
    game.returnAfter(86400);
    game.wait(1);
    EXPECT_NE(findScreen(), screen);
    EXPECT_TRUE(baseInfo.heroTrials.empty());
    EXPECT_EQ(TimerManage::getInstance()->getCurrentDay(), TimerManage::getInstance()->getDay());
}

TEST_F(ReturnTest, ASessionThatIsGoneInTheMorningIsRenewedUnderCover) {
    baseInfo.heroTrials["1"] = "won";
    // Yesterday's tries are used up, and the tower is entered again so that it shows the 0. That
    // entry makes a new screen, so the one to compare with is taken afterwards.
    game.server.visit([](World& world) { world.towerTries = 0; });
    game.goTo(NextScene::Demontower);
    // Searches within the tower's layer alone, since a bare digit could stand elsewhere on the
    // stage.
    const auto showsTries = [](const char* tries) {
        return [=] { return stage::findText(tries, stage::find<DemontowerLayer>()) != nullptr; };
    };
    game.waitUntil("yesterday's tries", showsTries("0"));
    screen = findScreen();
    game.server.dropSession();
    // The login is free to pass, and the renewal then hangs at 928. Until that is answered the way
    // back must not work.
    game.server.hold(9, 928);
    game.returnAfter(20 * 3600);
    game.wait(1);
    game.tapPicture("common/return.png");
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);

    game.server.release(9, 928);
    game.waitUntil("today's tries", showsTries("3"));
    EXPECT_TRUE(baseInfo.heroTrials.empty());
    EXPECT_EQ(TimerManage::getInstance()->getCurrentDay(), TimerManage::getInstance()->getDay());
}

TEST_F(ReturnTest, AfterAnHourTheSessionIsRenewedFirst) {
    // Both steps are held and let go one after the other, to show that the cover lasts through the
    // two. The old screen may go only after 928.
    game.server.hold(1, 99);
    game.server.hold(9, 928);
    // A mark that the renewal must overwrite with the new session's id.
    baseInfo.gameUserInfo["sid"] = "stale";
    game.returnAfter(3600);
    game.wait(7);
    game.server.release(1, 99);
    game.wait(7);  // together longer than a cover stands by itself
    game.tapPicture("common/return.png");
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);

    game.server.release(9, 928);
    game.wait(1);
    EXPECT_NE(baseInfo.gameUserInfo.text("sid"), "stale");
    EXPECT_NE(findScreen(), screen);
}

TEST_F(ReturnTest, ARenewalThatFailsLeavesTheOldScreenToUse) {
    // The login succeeds and the step after it is refused. That must end like a failed refresh: a
    // message, no cover, and the old screen.
    game.server.refuse(9, 928, 602);
    game.returnAfter(3600);
    game.wait(1);
    EXPECT_TRUE(stage::find<CustomMessageBox>());
    EXPECT_FALSE(stage::find<LoadingLayer>());
    EXPECT_EQ(findScreen(), screen);
}

TEST_F(ReturnTest, ARenewalThatFailsIsMadeUpForBeforeThePlayerMissesIt) {
    failToRenew();
    // No second rest is needed here: the game makes up for the renewal by itself within these 20
    // seconds, and the arena then fills at once.
    game.wait(20);
    EXPECT_NE(findScreen(), screen);
    game.goTo(NextScene::Arena);
    game.waitForText(Opponent, 1);
}

// Unlike the test before, he goes on at once after the failure, so the new screen has to get its
// session first and is given five seconds to fill. Each round fails anew.
TEST_F(ReturnTest, ANetworkThatWakesLaterThanThePlayerFindsHimWhereverHeGoes) {
    const std::pair<NextScene, const char*> cases[] = {
        {NextScene::Arena, Opponent}, {NextScene::Story, "The Corsair"}, {NextScene::Guild, "Members 7"}};
    for (const auto& [scene, text] : cases) {
        failToRenew();
        game.goTo(scene);
        game.waitForText(text, 5);
    }
}

TEST_F(ReturnTest, ARestThatIsMadeUpForIsForgotten) {
    game.server.refuse(9, 922, errors::NoReply);
    game.returnAfter(700);
    game.closeMessage();
    game.server.restore(9, 922);
    // Long enough for the owed refresh to be made up for. The short rest that follows must then
    // find nothing owed and leave the screen alone.
    game.wait(20 * 60);
    screen = findScreen();  // where he writes a letter, or fights
    game.returnAfter(3);
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);
}

/// The network wakes later than the player, who plays on.
TEST_F(ReturnTest, WhatIsBegunAfterItHasFailedIsNotTakenAway) {
    // Both ways open something over the current screen and return it as their common base, so the
    // loop can treat a battle and a letter alike.
    const auto fight = [] {
        auto* battle = new Fight;
        battle->openOverScene(findScreen())->Start(Fight::Arena, "2000", protocol::FIGHT_TYPE_1, 0);
        return static_cast<BasicPopLayer*>(battle);
    };
    const auto write = [] {
        auto* letter = new Mail(true, "Edda");
        findScreen()->addChild(letter, 100);
        return static_cast<BasicPopLayer*>(letter);
    };
    for (const std::function<BasicPopLayer*()>& begin : {std::function<BasicPopLayer*()>(fight), {write}}) {
        game.server.refuse(9, 922, errors::NoReply);
        game.returnAfter(700);
        game.closeMessage();
        screen = findScreen();
        // The weak pointer does not keep the layer alive, so it tells below whether the game has
        // taken it away.
        const Weak<BasicPopLayer> begun = begin();
        game.server.restore(9, 922);
        game.wait(40);  // meanwhile the game asks for news
        game.returnAfter(3);
        game.wait(1);
        ASSERT_TRUE(begun);
        EXPECT_EQ(findScreen(), screen);

        // As soon as nothing is open any more, the refresh that had been put off must come,
        // without another rest.
        begun->removeFromParent();
        game.wait(20);
        EXPECT_NE(findScreen(), screen) << "it is still owed";
    }
}

TEST_F(ReturnTest, ALetterThatIsWrittenWhileTheSessionIsRenewedStays) {
    failToRenew();
    findScreen()->addChild(new Mail(true, "Edda"), 100);
    // Reports the loss of the session while the letter is open. The renewal this sets off must not
    // replace the screen beneath it.
    ErrorManage::showErrorMsg(errors::SessionLost);  // as it is sent
    game.wait(40);
    EXPECT_EQ(findScreen(), screen);
}

/// He comes back to a payment, which keeps the old screen, and then plays on.
TEST_F(ReturnTest, ALetterThatIsWrittenAfterAPaymentStays) {
    RechargeValue::open();
    game.returnAfter(20 * 3600);
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);
    // Closes the payment, as the check of m_this confirms. The letter is opened right after it,
    // before the owed refresh could use the gap.
    game.tap(Point(1088, 592));
    findScreen()->addChild(new Mail(true, "Edda"), 100);
    game.wait(40);
    EXPECT_FALSE(RechargeValue::m_this);
    EXPECT_EQ(findScreen(), screen);
}

TEST_F(ReturnTest, ASilentLoginServerDoesNotKeepHimFromPlaying) {
    game.server.refuse(1, 99, errors::NoReply);
    game.returnAfter(3700);
    game.closeMessage();
    game.wait(60);
    // No third attempt within the minute: a login server that says nothing is not asked over and
    // over, and he gets his fresh screen all the same.
    EXPECT_EQ(game.countRequests(1, 99), 2) << "at the title, and as he came back";
    EXPECT_NE(findScreen(), screen);
}

/// He pays, and the phone rings before the answer.
TEST_F(ReturnTest, WhatHungWhenHeLeftIsToldAndLeavesTheNewScreenFree) {
    // Waits for the price before agreeing to it, so a question that shows another one fails here.
    const auto buyMove = [this](const char* price) {
        game.tap(stage::findTag(-15));
        game.wait(0.6f);
        game.waitForText(price, 1);
        game.tapPicture("common/sure.png");
        game.wait(0.6f);
    };
    game.goTo(NextScene::Main);
    game.wait(1);
    // The purchase hangs as he leaves. After the rest it must be told as a message, and its late
    // answer must not block the second purchase, which now costs 40 instead of 20.
    game.server.hold(22, 1800);
    buyMove("20");
    screen = findScreen();
    game.returnAfter(3700);
    game.waitUntil("the new screen", [this] { return findScreen() != screen; });
    game.closeMessage();
    game.server.release(22, 1800);
    game.server.restore(22, 1800);
    game.wait(1);
    buyMove("40");
    EXPECT_EQ(game.countRequests(22, 1800), 2);
}

/// What comes unseen after a rest makes way for what he taps.
TEST_F(ReturnTest, AListThatIsLostHoldsNoPurchaseUp) {
    game.goTo(NextScene::Main);
    for (const auto& [service, command] : {std::pair(4, 410), {18, 1403}, {10, 1011}}) {
        SCOPED_TRACE(command);
        // This answer will not come. The purchase is made while the list is still awaited, and
        // must go out at once instead of queueing behind it.
        game.server.lose(service, command);
        game.returnAfter(2 * 3600);
        game.waitUntil("the list", [&] { return game.server.getHeldCount() > 0; });
        // Taken once the list has been asked for, so the lost request is already in asked, and the
        // one more expected at the end is its repetition.
        const int before = game.countRequests(22, 1800), asked = game.countRequests(service, command);
        game.tap(stage::findTag(-15));
        game.wait(0.6f);
        game.tapPicture("common/sure.png");
        game.wait(0.6f);
        EXPECT_EQ(game.countRequests(22, 1800), before + 1);
        EXPECT_FALSE(BaseLayer::isLoading());
        game.wait(12);
        EXPECT_EQ(game.countRequests(service, command), asked + 1) << "it is asked for again";
        // Nothing may be left marked as unknown once the repeated list has arrived.
        EXPECT_TRUE(baseInfo.unknown.empty());
    }
}

/// The answer is a moment later than he is.
TEST_F(ReturnTest, WhatHeWaitsForIsShownBeforeTheScreenIsFresh) {
    // 700 seconds call for a refresh, 3700 for a renewal as well. In both cases the answer he
    // waits for goes first.
    for (const auto& [rest, code] : {std::pair(700, "ABCDEFGHIJ"), {3700, "KLMNOPQRST"}}) {
        SCOPED_TRACE(rest);
        game.goTo(NextScene::Composite);
        game.tapText("Gift code");
        game.wait(0.8f);
        game.tap(Point(568, 350));
        keyboard::type(code);
        // Held before OK is tapped, so the request is under way as he leaves and is answered a
        // second after his return.
        game.server.hold(9, 938, 1);
        game.tapText("OK");
        game.returnAfter(rest);
        game.wait(1);
        game.server.release(9, 938);
        game.waitForText("x50", 1);
        game.wait(20);
        EXPECT_TRUE(game.showsText("x50")) << "he is still looking at it";
        EXPECT_FALSE(stage::find<CustomMessageBox>());

        game.tap(Point(568, 320));
        game.wait(0.6f);
        // Taken just before he closes what he looks at, since that is what lets the owed refresh
        // replace it.
        screen = findScreen();
        game.tapPicture("common/close.png");
        game.wait(20);
        EXPECT_NE(findScreen(), screen) << "it is still owed";
    }
}

/// The session has run out, and is not renewed yet as the phone rings.
TEST_F(ReturnTest, WhatWaitsForASessionAsHeLeavesIsDoneOnce) {
    const auto buyMove = [this] {
        game.goTo(NextScene::Main);
        game.wait(1);
        game.tap(stage::findTag(-15));
        game.wait(0.6f);
        // Dropped right before the tap that sends the purchase, so that very request finds no
        // session and has to wait for a new one.
        game.server.dropSession();
        game.tapPicture("common/sure.png");
    };
    const auto endFight = [this] {
        (new Fight)->openOverScene(findScreen())->Start(Fight::Story, "15140010106", protocol::FIGHT_TYPE_1, 0);
        game.waitForPicture("battle/fightleft.png");
        game.wait(0.1f);
        // The same for the battle: its session goes just before the tap that ends it.
        game.server.dropSession();
        game.tapPicture("battle/fightright2.png");
    };
    const struct {
        const char* name;
        std::function<void()> ask;
        std::function<bool()> isDone;
        // The rows share one game and build on each other: the battle leaves 560 gems, the
        // purchase takes 20 of them. If it were done twice, fewer than 540 would remain.
        int reels, gems;  ///< that the server knows of then
    } cases[] = {
        {"a battle's end", endFight, stage::shows<FightEnd>, 2, 560},
        {"a purchase", buyMove, [this] { return game.showsText("540"); }, 2, 540},
    };
    for (const auto& [name, ask, isDone, reels, gems] : cases) {
        SCOPED_TRACE(name);
        // Keeps the renewal hanging, so that he leaves with the request still waiting for it.
        game.server.hold(1, 99);
        ask();
        game.wait(1);
        game.returnAfter(700);
        game.server.release(1, 99);
        game.waitUntil(name, isDone, 60);
        game.wait(1);
        // Asks the server's world rather than the screen, as a thing done twice would show there
        // whatever the game displays.
        game.server.visit([reels = reels, gems = gems](World& world) {
            EXPECT_EQ(world.player.reel(), reels);
            EXPECT_EQ(world.player.gamemoney(), gems);
        });
        EXPECT_FALSE(stage::shows<CustomMessageBox>()) << Game::getTexts();
    }
}

TEST_F(ReturnTest, WhatWasAskedBeforeARestDoesNotMakeUpForIt) {
    // 700 seconds make the refresh hang, 3700 the renewal.
    const struct { int service, command, firstRest; } cases[] = {{9, 922, 700}, {9, 928, 3700}};
    for (const auto& [service, command, firstRest] : cases) {
        SCOPED_TRACE(command);
        game.goTo(NextScene::Arena);
        game.waitForText(Opponent);
        game.server.hold(service, command);
        game.returnAfter(firstRest);
        game.wait(0.5f);
        // He leaves again while the first request is unanswered, and the session is lost during
        // the second rest. If the old request counted for the new rest, the arena would stay
        // without a session and without its opponents.
        game.application.onBackground();
        game.server.restore(service, command);
        game.server.dropSession();
        game.returnAfter(3700);
        game.wait(2);
        EXPECT_TRUE(game.showsText(Opponent));
        EXPECT_FALSE(stage::find<CustomMessageBox>());
    }
}

TEST_F(ReturnTest, ANewScreenWaitsForWhatTheOldOneHasAsked) {
    // Enters the same scene twice while its request is held, so the screen that asked is gone when
    // the answer comes. The second one must still fill within two seconds of the release.
    const auto comeTwice = [this](NextScene scene, int service, int command) {
        game.server.hold(service, command, 1);
        game.goTo(scene);
        game.goTo(scene);
        game.server.release(service, command);
    };
    comeTwice(NextScene::Arena, 16, 1305);
    game.waitForText(Opponent, 2);
    comeTwice(NextScene::Guild, 2, 208);
    game.waitForText("Members 7", 2);
    comeTwice(NextScene::Main, 9, 933);
    game.waitForPicture("mainscene/001.png", 2);  // where his rewards are
}

TEST_F(ReturnTest, ARenewalBringsTheTownItsNewDay) {
    game.playOverMidnight();
    const int before = game.countRequests(9, 928);
    FactorManage::switchScene(NextScene::Main);
    // Comes while the town is still being entered, so the new day and the renewal both have cause
    // to ask for 928. One request must serve the two, and neither cover may be left behind.
    ErrorManage::showErrorMsg(errors::SessionLost);
    game.waitForScene(int(NextScene::Main));
    game.wait(2);
    EXPECT_EQ(game.countRequests(9, 928), before + 1);
    EXPECT_FALSE(stage::find<LoadingLayer>());
    EXPECT_FALSE(stage::find<SessionLayer>());
}

TEST_F(ReturnTest, WhatFailsAgainAndAgainIsToldOnce) {
    // One row for each step that can fail: the refresh, the renewal, and the login before it.
    const struct {
        int service, command, code, rest;
    } cases[] = {{9, 922, 602, 700}, {9, 928, 602, 3700}, {1, 99, errors::NoReply, 3700}};
    for (const auto& [service, command, code, rest] : cases) {
        SCOPED_TRACE(command);
        game.server.dropSession();
        game.server.refuse(service, command, code);
        game.returnAfter(rest);
        game.closeMessage();
        // The game goes on trying meanwhile, but the message he has closed must not come back.
        game.wait(40);
        EXPECT_FALSE(stage::find<CustomMessageBox>());
        game.server.restore(service, command);
        // Lets what is owed be made up for before the next row begins with a failure of its own.
        game.wait(20);
    }
}

TEST_F(ReturnTest, WhomTheChannelKnowsNoMoreIsToldSoWhereHeCanSignIn) {
    game.server.dropSession();
    // An answer with a code, not a silence: this login will not succeed by trying again, so he is
    // led to the title and told there, once.
    game.server.refuse(1, 99, 7);
    game.returnAfter(20 * 3600);
    game.waitForScene(int(NextScene::Login));
    EXPECT_TRUE(game.showsText("Your sign-in has expired. Please sign in again."));
    game.closeMessage();
    game.wait(40);
    EXPECT_FALSE(stage::find<CustomMessageBox>());

    game.server.restore(1, 99);
    // After the failure the whole way in must work again: the channel's sign-in, its answer, and
    // the start into the town.
    game.tap(Point(568, 320));
    game.answerChannel(true);
    game.wait(1);
    game.tapText("Start");
    game.waitForScene(int(NextScene::Main));
}

TEST_F(ReturnTest, ARefusedRenewalEndsTheSession) {
    // A refusal with this code ends at the title, whereas 602 in the tests above leaves him on the
    // old screen.
    game.server.refuse(9, 928, 3);
    game.returnAfter(4000);
    game.waitForScene(int(NextScene::Login));
    EXPECT_EQ(baseInfo.gameUserInfo.text("sid"), "") << "or the title would begin anew with each refusal of it";
}

TEST_F(ReturnTest, WhoIsSignedOutBeforeHisMoveComesFindsTheTitleFree) {
    // The refresh is never answered here, so its cover has to go with the session and not with the
    // answer.
    game.server.hold(9, 922);
    game.server.refuse(12, 1203, errors::SessionOver);
    game.returnAfter(20 * 3600);
    game.waitForScene(int(NextScene::Login));
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(ReturnTest, WhoIsSignedOutDuringTheRenewalFindsTheTitleFree) {
    // As above, but it is the login that hangs when the session is declared over.
    game.server.hold(1, 99);
    game.server.refuse(12, 1203, errors::SessionOver);
    game.returnAfter(4000);
    game.waitForScene(int(NextScene::Login));
    EXPECT_FALSE(stage::find<LoadingLayer>());
}

TEST_F(ReturnTest, ASessionThatIsOverIsToldThoughNobodyHasAsked) {
    // He does nothing here: the refused request is one that the game sends by itself.
    game.server.refuse(12, 1203, errors::SessionOver);
    game.waitForScene(int(NextScene::Login));
    game.wait(1);
    EXPECT_EQ(countGoodbyes(), 1);
}

TEST_F(ReturnTest, ASessionThatIsOverIsToldOnceToWhomeverAsks) {
    // The refusal meets a request of the screen that is just opening, and must still give a single
    // message.
    game.server.refuse(16, 1305, errors::SessionOver);
    FactorManage::switchScene(NextScene::Arena);
    game.waitForScene(int(NextScene::Login));
    game.wait(1);
    EXPECT_EQ(countGoodbyes(), 1);
}

TEST_F(ReturnTest, ABattleThatIsTakenAwayTakesItsMusicAlong) {
    (new Fight)->openOverScene(screen)->Start(Fight::Zone, "1", protocol::FIGHT_TYPE_1, 4);
    game.waitUntil("the battle's music", [] { return baseInfo.currentMusic.starts_with("audio/battle/"); });
    game.returnAfter(700);
    game.wait(1);
    // The refresh removes the battle without its usual end, so the music must change back all the
    // same.
    EXPECT_EQ(baseInfo.currentMusic, "audio/world/01.mp3");
}

TEST_F(ReturnTest, WaitsForAWorkerThatIsPublishing) {
    std::atomic<bool> holds = false;
    std::atomic<bool> published = false;
    // Declared after the two flags, so it is joined before they are destroyed. It sets published
    // while it still has the lock.
    std::jthread worker([&] {
        std::lock_guard lock(baseInfo.mutex);
        holds = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        published = true;
    });
    while (!holds) std::this_thread::yield();
    // The loop above makes sure that the worker has the mutex by now. The call must block on it,
    // so published is true when it returns; without the lock it would be back long before the 100
    // milliseconds are over.
    game.application.onForeground();
    EXPECT_TRUE(published);
}

TEST_F(ReturnTest, OnTheTitleNothingHappens) {
    FactorManage::switchScene(NextScene::Login);
    game.waitForScene(int(NextScene::Login));
    const int before = countRefreshes();
    game.returnAfter(700);
    game.wait(1);
    game.returnAfter(4000);
    game.wait(1);
    // One for each rest. On the title there is no session to renew, so even 4000 seconds must not
    // start a renewal.
    EXPECT_EQ(countRefreshes(), before + 2) << "as every ten minutes";
    EXPECT_FALSE(stage::find<SessionLayer>());
}

/// Whatever becomes of the network and of the session, and wherever the player goes meanwhile.
class AnyReturn : public ReturnTest, public testing::WithParamInterface<unsigned> {};

// Forty random steps mix rests, changes of scene, lost sessions and a failing network. Nothing is
// checked on the way, just that the game recovers once the server answers again.
TEST_P(AnyReturn, EndsWell) {
    constexpr std::pair<int, int> Commands[] = {{9, 922}, {9, 928}, {1, 99}, {12, 1203}, {9, 105}};
    constexpr NextScene Places[] = {NextScene::Arena, NextScene::Main, NextScene::Demontower, NextScene::Story};
    constexpr int Rests[] = {3, 60, 700, 3700, 20000, 86400};
    constexpr float Pauses[] = {0, 0.1f, 0.5f, 2, 16};
    // Seeded with the parameter and used through a plain remainder, so a failing seed gives the
    // same steps on each run and platform.
    std::mt19937 dice(GetParam());
    const auto choose = [&](const auto& list) { return list[dice() % std::size(list)]; };

    for (int i = 0; i < 40; ++i) {
        // Drawn in every round, also where the step does not use it. A change here shifts the
        // steps that each seed stands for.
        const auto [service, command] = choose(Commands);
        switch (dice() % 8) {
            // Two cases of eight, so a rest comes up twice as often as any other step.
            case 0:
            case 1:
                game.returnAfter(choose(Rests));
                break;
            case 2:
                FactorManage::switchScene(choose(Places));
                break;
            case 3:
                game.server.dropSession();
                break;
            case 4:
                game.server.hold(service, command);
                break;
            case 5:
                game.server.refuse(service, command, errors::NoReply);
                break;
            case 6:
                game.server.restore(service, command);
                break;
            case 7:
                LoginService::getInstance()->setStep(GuideLayer::GroupAdvice, GuideLayer::Done);
                break;
        }
        game.wait(choose(Pauses));
    }

    // Lifts whatever holds and refusals the steps have left. After 40 seconds no cover may remain,
    // and the arena must fill within one.
    for (const auto& [service, command] : Commands) game.server.restore(service, command);
    game.wait(40);
    EXPECT_FALSE(stage::find<LoadingLayer>());
    game.goTo(NextScene::Arena);
    game.waitForText(Opponent, 1);
    game.wait(20);  // in the town, a page that opens by itself may have held up what was owed
    screen = findScreen();
    // Too short to call for a refresh of its own, so a new screen here would mean that something
    // was still owed.
    game.returnAfter(3);
    game.wait(1);
    EXPECT_EQ(findScreen(), screen);
    EXPECT_FALSE(stage::find<CustomMessageBox>());
}

// Range leaves out its end, so the seeds are 1 to 16.
INSTANTIATE_TEST_SUITE_P(ByChance, AnyReturn, testing::Range(1u, 17u));
