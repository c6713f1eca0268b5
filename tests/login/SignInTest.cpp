// The way from the title into the game, as players go it.

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <utility>

#include "cards/GroupService.h"
#include "data/MailBase.h"
#include "data/SetupBase.h"
#include "data/SqliteHelper.h"
#include "data/UserCardInfo.h"
#include "engine/base/Log.h"
#include "engine/text/EditBox.h"
#include "frame/app/FactorManage.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "frame/session/TimerManage.h"
#include "home/RoutineService.h"
#include "login/BaseSdk.h"
#include "login/LoginService.h"
#include "login/SessionLayer.h"
#include "platform/ChannelDialog.h"
#include "story/DemontowerService.h"
#include "support/Game.h"
#include "tutorial/GuideLayer.h"

namespace {

// Plays the sign-in from the title to the town or the story, with a test server that can hold,
// lose, spoil or refuse single answers. The usual path is a touch on the title, the server list
// (1, 104), the channel's dialog, the channel login (1, 99), the game login (9, 928), and then the
// loads of the player's data. The first sign-in of a run goes on by itself; later ones wait for
// Start. Tests disturb one step, check what the player is told, and mostly let the way be finished
// afterwards. Other tests sign in twice, to see what one account, character or server leaves for
// the next.
const char* const NoReply = "The server does not answer. Please check your connection and try again.";

// Begins each test at the title of a launched game and collects the log in a string. The output is
// redirected before the launch, so the lines written by the launch are included.
class SignIn : public testing::Test {
protected:
    SignIn() {
        setLogOutput([this](const std::string& line) { log += line + "\n"; });
        game.launch();
    }
    // Runs before the members are destroyed. The log output refers to this object and must be gone
    // by then.
    ~SignIn() override { setLogOutput(nullptr); }

    // Leaves the channel's dialog open; the test decides with answerChannel whether the player
    // signs in or cancels.
    void touchTitle() { game.tap(Point(568, 320)); }
    /// Only the first sign-in of a run goes on without Start.
    void signInAgain() {
        game.waitForScene(int(NextScene::Login));
        touchTitle();
        game.answerChannel(true);
        game.wait(1);
        game.tapText("Start");
    }
    // Signs in again on another server, starting from a running game. The name in from must be the
    // one now shown on the title.
    void moveToServer(const std::string& from, const std::string& to) {
        game.goTo(NextScene::Composite);
        game.tapText("Log in again");
        game.waitForScene(int(NextScene::Login));
        touchTitle();
        game.answerChannel(true);
        // The first tap opens the list through the button that bears the present server's name,
        // and the second chooses the row.
        for (const std::string& name : {from, to}) {
            game.wait(1);
            game.tapText(name);
        }
        game.wait(1);
        game.tapText("Start");
        game.waitForScene(int(NextScene::Main));
    }
    // Finds a box by the text it shows, which may be the hint or a name already filled in. Gives
    // null if there is no such text or if it does not belong to a box.
    EditBox* findBox(const std::string& placeholder) {
        Node* text = stage::findText(placeholder);
        return text ? dynamic_cast<EditBox*>(text->getParent()) : nullptr;
    }

    std::string log;
    Game game;
};

TEST_F(SignIn, TheSecondTimeOneTouchLeadsHomeWithAllThatThePlayerOwns) {
    EXPECT_TRUE(game.showsText("Tap to begin"));
    game.signIn();
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Main));

    EXPECT_EQ(baseInfo.gameUserInfo.text("user_name"), "Velma");
    EXPECT_EQ(baseInfo.gameServerHost, game.server.getAddress());
    // This field holds the server's name, not its number.
    EXPECT_EQ(baseInfo.serverId, "Aldermoor");
    EXPECT_EQ(SetupBase().getSetup("service"), game.server.getAddress());
    EXPECT_EQ(baseInfo.userCards.size(), World::makeCards().size());
    EXPECT_EQ(baseInfo.groupCards.at(0).at(0), "5000");
    EXPECT_EQ(baseInfo.headCardId, "15110");
    EXPECT_EQ(baseInfo.arenaHeadCardId, "15132");
    EXPECT_EQ(baseInfo.unlockedGroupCount, 5);
    EXPECT_EQ(baseInfo.population, 48210);
    EXPECT_TRUE(baseInfo.eventCards.contains("10722"));
    EXPECT_FALSE(baseInfo.userElves.empty());
    EXPECT_FALSE(baseInfo.skillInfo.empty());
    EXPECT_FALSE(baseInfo.showHelpButton) << "level 12 needs no help";
    EXPECT_EQ(baseInfo.lastNoticeLook, TimerManage::getInstance()->getCurrentDay()) << "the town has been looked at";
    EXPECT_EQ(game.countRequests(24, 2000), 1) << "the demon tower is open from level 11 on";

    const Request login = game.server.getRequests(9, 928).at(0);
    EXPECT_EQ(login.token(), "token-of-1001");
    EXPECT_EQ(login.user().channelcode(), "velmora");
    // The game login identifies the player by token alone. The session comes with its answer, and
    // the requests after it carry that session.
    EXPECT_FALSE(login.has_sid());
    EXPECT_EQ(game.server.getRequests(4, 410).at(0).sid(), "session-of-1001");
}

// Not a test of the fixture, because that one launches the game in its constructor, before the
// disk could be filled.
TEST(FullPhone, AFirstStartWithoutRoomLeadsToAWholeGame) {
    // Declared before the game, so the disk is full from the launch on and stays full until the
    // game is gone.
    const FullDisk full;
    Game game;
    game.launch();
    game.signIn();
    // The card tables and skills must be complete even though there was no room for them on the
    // disk.
    EXPECT_GT(UserCardInfo::getInstance()->findItem("5000").max_grade, 0);
    EXPECT_FALSE(baseInfo.skillInfo.empty());
    game.goTo(NextScene::Story);
    game.waitForText("Salt Pans");
}

TEST_F(SignIn, NoSecretReachesTheLogOrTheDisk) {
    game.signIn();
    const std::string channel = BaseSdk::tovinUser.getToken();
    // Without a token there would be nothing to search for below.
    ASSERT_FALSE(channel.empty());
    std::string written = log;
    // Reads all files below the writable folder as raw bytes, so that a secret inside a database
    // would be found as well.
    for (const auto& file : std::filesystem::recursive_directory_iterator(baseInfo.writablePath)) {
        std::ostringstream content;
        content << std::ifstream(file.path(), std::ios::binary).rdbuf();
        written += content.str();
    }
    // The counter-check: the address is meant to be stored, so finding it shows that the search
    // really sees what was written.
    EXPECT_NE(written.find(game.server.getAddress()), std::string::npos) << "the server of next time";
    for (const std::string& secret : {channel, std::string("token-of-1001"), std::string("session-of-1001")})
        EXPECT_EQ(written.find(secret), std::string::npos) << secret;
}

TEST_F(SignIn, NewPlayersChooseANameAndBeginTheStory) {
    game.server.visit([](World& world) {
        world.player.Clear();
        // Six characters of three bytes each make 18 bytes. The box takes 12, which is exactly the
        // first four.
        world.account.set_username("李小龙陈子明");
        world.account.set_inviteid("DRAGON8");
    });
    touchTitle();
    game.answerChannel(true);
    game.waitForText("Create");
    EXPECT_FALSE(game.showsText("Start"));
    EXPECT_TRUE(game.showsText("李小龙陈")) << "12 bytes, and no half character";

    // The server decides that a name is missing; the game merely turns its code 1207 into the
    // text.
    game.server.refuse(9, 900, 1207);
    game.tapText("Create");
    game.waitForText("Please type a name.");
    game.closeMessage();

    game.server.restore(9, 900);
    // Quotes, an apostrophe and letters beyond ASCII have to survive the request and the records,
    // and must be escaped in the JSON of the log.
    findBox("李小龙陈")->setText("Zoë \"龙\" O'Neill");
    game.tapText("Woman");
    game.tapText("Create");
    game.waitForScene(int(NextScene::Story));
    // Request 0 is the one that was refused above.
    const Request created = game.server.getRequests(9, 900).at(1);
    EXPECT_EQ(created.gameuser().username(), "Zoë \"龙\" O'Neill");
    EXPECT_EQ(created.gameuser().sex(), "1");
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_name"), "Zoë \"龙\" O'Neill");
    EXPECT_EQ(baseInfo.gameUserInfo.text("invite_id"), "DRAGON8") << "for friends to join with";
    EXPECT_EQ(baseInfo.guideStep, GuideLayer::Prologue);
    EXPECT_EQ(baseInfo.unlockedGroupCount, 2);
    EXPECT_NE(log.find("\"roleName\":\"Zoë \\\"龙\\\" O'Neill\""), std::string::npos) << log;
}

TEST_F(SignIn, WhoeverCancelsTheNewCharacterMaySignInAnew) {
    game.server.visit([](World& world) { world.player.Clear(); });
    touchTitle();
    game.answerChannel(true);
    game.tapText("Cancel");
    // Cancelling the new character also signs the player out of the channel, which is why Start
    // has to ask the channel again.
    EXPECT_FALSE(BaseSdk::tovinUser.getLoginState());
    EXPECT_EQ(BaseSdk::tovinUser.getToken(), "");

    game.server.visit([](World& world) { world.player = World::makePlayer(); });
    game.tapText("Start");
    game.answerChannel(true);
    game.waitUntil("the channel login", [&] { return game.countRequests(1, 99) == 2; });
    game.wait(3);
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Login)) << "only the first sign-in goes on by itself";
    game.tapText("Start");
    game.waitForScene(int(NextScene::Main));
}

TEST_F(SignIn, WithTheLoginServerAwayEachTouchOfStartTriesAgain) {
    baseInfo.loginServerHost = "127.0.0.2";  // nobody listens there
    touchTitle();
    // This first message is about the server list. The next one, after the channel's answer, is
    // about the login.
    game.waitForText(NoReply);
    game.closeMessage();
    game.answerChannel(true);
    game.waitForText(NoReply);
    game.closeMessage();
    game.tapText("Start");
    game.answerChannel(true);
    game.waitForText(NoReply);
    game.closeMessage();

    baseInfo.loginServerHost = game.server.getAddress();
    game.tapText("Start");
    game.answerChannel(true);
    game.waitForScene(int(NextScene::Main));
    // The earlier tries went to the other address and do not show in this server's count.
    EXPECT_EQ(game.countRequests(1, 104), 1) << "Start asked for the servers, too";
}

TEST_F(SignIn, AServerListThatIsLostOnceIsNoWordWorthOnTheWayIn) {
    bool lost = false;
    // exchange returns the old value, so the first answer is emptied and later ones pass
    // unchanged.
    game.server.spoil(1, 104, [&](std::string& reply) {
        if (!std::exchange(lost, true)) reply.clear();
    });
    // Both logins are held, to give a late message about the list time to appear while each of
    // them is on its way.
    for (const auto& [service, command] : {std::pair(1, 99), {9, 928}}) game.server.hold(service, command);
    touchTitle();
    game.waitForText(NoReply);
    game.answerChannel(true);
    // The order matters: the game login is sent after the channel login has been answered, so each
    // has to be released before the next can be awaited.
    for (const auto& [service, command] : {std::pair(1, 99), {9, 928}}) {
        game.waitUntil("the login", [&] { return game.countRequests(service, command) == 1; });
        game.wait(1);
        EXPECT_FALSE(game.showsText(NoReply)) << command;
        game.server.release(service, command);
    }
    game.waitForScene(int(NextScene::Main));
}

TEST_F(SignIn, NothingIsSaidOfAServerListThatIsLostWhenTheSignInGoesOnByItself) {
    game.server.lose(1, 104);
    touchTitle();
    game.answerChannel(true);
    // Looks at the stage again and again instead of once at the end, so a message that came and
    // went would be noticed too. False means that it never appeared in that time.
    EXPECT_FALSE(stage::stepUntil([this] { return game.showsText(NoReply); }, 9));
    game.waitForScene(int(NextScene::Main));
}

TEST_F(SignIn, ASlowServerListHoldsNothingUp) {
    game.server.hold(1, 104);
    touchTitle();
    game.answerChannel(true);
    game.wait(3);
    // The channel has answered, but its login is not sent before the server list is there.
    EXPECT_TRUE(game.server.getRequests(1, 99).empty());
    game.server.release(1, 104);
    game.waitForScene(int(NextScene::Main));
}

TEST_F(SignIn, WhenNoServerIsOpenThePlayerIsTold) {
    game.server.visit([](World& world) { world.servers.clear(); });
    touchTitle();
    game.answerChannel(true);
    game.waitForText("No server is open right now. Please try again in a moment.");
    game.closeMessage();
    game.server.visit([](World& world) { world.servers = World::makeServers(); });
    // The channel is not asked again: the player is still signed in there, and a new touch of
    // Start fetches the list once more.
    game.tapText("Start");
    game.waitForScene(int(NextScene::Main));
}

TEST_F(SignIn, AnOldGameIsSentToItsUpdate) {
    game.server.visit([](World& world) { world.updateOption = "force"; });
    touchTitle();
    game.waitForText("There is a new version of the game. Please update it to play on.");
    // Closing this message ends the game, as there is nothing to play without the update.
    game.tapPicture("common/close.png");
    EXPECT_TRUE(Director::get().isEnding());
}

TEST_F(SignIn, NothingLeadsPastTheUpdate) {
    game.server.visit([](World& world) { world.updateOption = "data"; });
    // A server remembered from an earlier run could be used without the list, which makes this the
    // way most likely to slip past the update.
    SetupBase().setSetup("service", game.server.getAddress());
    // The list is held until the channel has answered, so the sign-in is ready to go on at the
    // moment when the update becomes known.
    game.server.hold(1, 104);
    touchTitle();
    game.answerChannel(true);
    game.server.release(1, 104);
    game.waitForText("There is a new version of the game. Please update it to play on.");
    game.wait(3);
    EXPECT_TRUE(game.server.getRequests(1, 99).empty());
    EXPECT_TRUE(game.server.getRequests(9, 928).empty());
    // Another error on top of the update must not open a way back to the title: closing it still
    // ends the game.
    ErrorManage::showErrorMsg(9999);
    game.wait(1);
    game.tapPicture("common/close.png");
    EXPECT_TRUE(Director::get().isEnding());
}

TEST_F(SignIn, WhoPressesStartBeforeTheFireballSignsInOnce) {
    touchTitle();
    // Start can be touched once the pictures are loaded. The short wait after that ends before the
    // game asks the channel by itself.
    game.waitUntil("the pictures", [] { return baseInfo.imagesLoaded != 0; });
    game.wait(0.1f);
    game.tapText("Start");
    ChannelDialog* asked = ChannelDialog::getOpen();
    ASSERT_TRUE(asked);
    // Leaving the game and coming back, and then the time that passes, must not open a second
    // dialog over the one that is waiting.
    game.application.onBackground();
    game.application.onForeground();
    game.wait(2);
    // The same object as before, not merely some open dialog.
    EXPECT_EQ(ChannelDialog::getOpen(), asked);
    game.answerChannel(true);
    game.waitForScene(int(NextScene::Main));
    EXPECT_EQ(game.countRequests(1, 99), 1);
}

TEST_F(SignIn, AFingerThatRestsOnStartAsksForNoSecondSignIn) {
    touchTitle();
    game.waitUntil("the pictures", [] { return baseInfo.imagesLoaded != 0; });
    game.wait(0.2f);
    // The Ref keeps the touch alive until it ends, because the same finger has to be reported for
    // its beginning and its end.
    Ref<Touch> finger = Touch::create(0, stage::centerOf(stage::findText("Start")));
    Director::get().getTouches().began(finger);
    // The dialog opens by itself while the finger is still down. Lifting it afterwards would
    // normally count as a tap on Start.
    game.waitUntil("the channel", [] { return ChannelDialog::getOpen() != nullptr; });
    Director::get().getTouches().ended(finger);
    game.wait(0.5f);
    game.answerChannel(true);
    game.waitForScene(int(NextScene::Main));
    EXPECT_EQ(game.countRequests(1, 99), 1);
}

TEST_F(SignIn, TheTokenOfThePlayerBeforeOpensNothing) {
    game.signIn();
    FactorManage::switchScene(NextScene::Composite);
    game.waitForScene(int(NextScene::Composite));
    game.tapText("Log in again");
    // From here on the server hands out tokens for 2002, so a login with token-of-1001 could come
    // only from the player before.
    game.server.visit([](World& world) { world.account.set_userid("2002"); });
    game.waitForScene(int(NextScene::Login));
    touchTitle();
    game.answerChannel(false);
    game.wait(1);
    // A success without a token, followed one step later by the token itself. Start must not fall
    // back on the old token in between.
    BaseSdk::loginSDKOk(0, "");  // and the channel has not closed its window yet
    game.step();
    BaseSdk::tovinUser.setToken("of the new account");
    for (int tap = 0; tap < 2; ++tap) {
        game.tapText("Start");
        game.wait(0.5f);
    }
    EXPECT_EQ(game.lastRequest(9, 928).token(), "token-of-2002");
}

TEST_F(SignIn, ADoubleTapOnTheServerChoosesNone) {
    game.server.visit([](World& world) {
        // The leading zeros must not get lost on the way to the log, which is checked at the end.
        world.servers.front().set_serverid("007");
        for (const char* address : {"127.0.0.2", "127.0.0.3", "127.0.0.4"})
            world.servers.emplace_back().set_address(address);
    });
    touchTitle();
    game.answerChannel(false);
    game.wait(1);
    // Remembered before the list opens. The second tap goes to the same point, where a row may lie
    // by then.
    const Point button = stage::centerOf(stage::findText("Aldermoor"));
    game.tap(button);
    // A few steps lie between the taps, as with a real double tap; the list is still opening.
    game.step(4);
    game.tap(button);
    game.wait(1);
    EXPECT_EQ(baseInfo.gameServerHost, game.server.getAddress());

    // A tap beside the list closes it without a choice.
    game.tap(Point(100, 100));
    game.wait(1);
    game.tapText("Start");
    game.answerChannel(true);
    game.waitForScene(int(NextScene::Main));
    // This id is logged as a string, while an ordinary one such as 1 is logged as a number.
    EXPECT_NE(log.find("\"zoneId\":\"007\""), std::string::npos) << "no JSON number begins with a zero";
}

TEST_F(SignIn, WhateverFailsOnTheWayIsSaidAndStartWorksAgain) {
    // The rows follow the order of the way in. The flag tells whether the failure costs the player
    // his sign-in, so that the next round has to ask the channel again. Command 1403 appears
    // twice: an unknown code gets the general text, and 1301 one of its own.
    struct {
        int service, command, code;
        const char* text;
        bool signsInAnew;
    } const steps[] = {
        {1, 99, 9999, "Something went wrong. Please try again.", true},
        {9, 928, 7, "Your sign-in has expired. Please sign in again.", true},
        {9, 928, 3, "Your session is over. Please sign in again.", true},
        {9, 928, 0, NoReply, false},
        {9, 923, 9999, "Something went wrong. Please try again.", false},
        {4, 410, 9999, "Something went wrong. Please try again.", false},
        {10, 1011, 9999, "Something went wrong. Please try again.", false},
        {18, 1403, 9999, "Something went wrong. Please try again.", false},
        {18, 1403, 1301, "The battle for this land is over.", false},
        {3, 301, 9999, "Something went wrong. Please try again.", false},
        {3, 302, 9999, "Something went wrong. Please try again.", false},
    };
    // Takes away the going on by itself, so that each step waits for Start.
    baseInfo.firstLogin = false;
    touchTitle();
    game.answerChannel(false);
    bool signedIn = false;
    for (const auto& step : steps) {
        SCOPED_TRACE(step.command);
        game.server.refuse(step.service, step.command, step.code);
        game.tapText("Start");
        if (!signedIn) {
            game.answerChannel(true);
            game.wait(1);
            // A refused channel login shows its message right after the dialog. The game login is
            // sent with another touch of Start, so a failure there needs this second tap.
            if (!game.showsText(step.text)) game.tapText("Start");
        }
        game.waitForText(step.text);
        game.closeMessage();
        // After the row with code 0 the player stays signed in, and the remaining rows need one
        // tap each.
        signedIn = !step.signsInAnew;
        game.server.restore(step.service, step.command);
    }
    game.tapText("Start");
    game.waitForScene(int(NextScene::Main));
}

TEST_F(SignIn, NonsenseFromTheServerCountsAsNoAnswer) {
    touchTitle();
    for (const auto& [service, command] : {std::pair(1, 99), std::pair(4, 410)}) {
        // Bytes that are no protocol message are treated like silence.
        game.server.spoil(service, command, [](std::string& reply) { reply = "HTTP/1.1 404 Not Found"; });
        game.answerChannel(true);
        game.waitForText(NoReply);
        game.closeMessage();
        game.server.restore(service, command);
        // In the first round this opens the channel's dialog again, which the second round
        // answers. In the second round the sign-in is still valid, and Start leads straight into
        // the game.
        game.tapText("Start");
        if (command == 410) game.waitForScene(int(NextScene::Main));
    }
}

TEST_F(SignIn, ALoadThatHangsIsGivenUpAndLeavesNothingBusy) {
    game.server.hold(10, 1011);
    touchTitle();
    game.answerChannel(true);
    game.waitForText(NoReply);
    // A flag left standing would keep the service from starting again, and the next touch of Start
    // could not load the groups.
    EXPECT_FALSE(GroupService::bRun);
    game.closeMessage();
    // Still held, so the second try has to run into the same message instead of doing nothing.
    game.tapText("Start");  // finds the same server
    game.waitForText(NoReply);
    game.closeMessage();
    game.server.release(10, 1011);
    game.tapText("Start");
    game.waitForScene(int(NextScene::Main));
}

/// Some of what is loaded is asked for only after another answer.
TEST_F(SignIn, WhoHasASlowNetworkGetsInLater) {
    for (int command : {301, 302}) game.server.hold(3, command);
    touchTitle();
    game.answerChannel(true);
    for (int command : {301, 302}) {
        game.waitUntil("the next load", [&] { return game.countRequests(3, command) > 0; });
        // The two waits add up, yet neither request is given up, so the whole way in may take
        // longer than a single answer.
        game.wait(5);
        game.server.release(3, command);
    }
    game.waitForScene(int(NextScene::Main));
}

TEST_F(SignIn, NobodyLeavesAGameThatIsSlowToOpen) {
    // In the order in which they are asked for; each one blocks the way until it is released.
    const std::pair<int, int> loads[] = {{10, 1011}, {3, 301}, {3, 302}};
    for (const auto& [service, command] : loads) game.server.hold(service, command);
    game.server.visit([](World& world) { world.beginWithoutCharacter(); });
    touchTitle();
    game.answerChannel(true);
    game.tapText("Create");
    for (const auto& [service, command] : loads) {
        game.wait(5);
        // Once the character is created, Cancel must do nothing. Otherwise it would sign the
        // player out, which the last line would notice.
        game.tapText("Cancel");
        game.server.release(service, command);
    }
    game.waitForScene(int(NextScene::Story));
    EXPECT_TRUE(BaseSdk::tovinUser.getLoginState());
}

TEST_F(SignIn, AnotherServerIsChosenFromTheList) {
    game.server.visit([&](World& world) {
        // The copy keeps the real address and the id 1 and becomes Deepholm. The first entry is
        // turned into a server that the test does not run, so reaching the town proves that the
        // choice was followed.
        world.servers.push_back(world.servers.front());
        world.servers.front().set_address("127.0.0.2");
        world.servers.front().set_serverid("8");
        world.servers.back().set_name("Deepholm");
    });
    touchTitle();
    game.answerChannel(false);
    game.wait(1);
    game.tapText("Aldermoor");
    game.wait(1);
    game.tapText("Deepholm");
    game.wait(1);
    // The choice is stored as soon as the row is tapped, before Start.
    EXPECT_EQ(SetupBase().getSetup("service"), game.server.getAddress());
    EXPECT_FALSE(game.showsText("Aldermoor"));
    game.tapText("Start");
    game.answerChannel(true);
    game.waitForScene(int(NextScene::Main));
    EXPECT_NE(log.find("\"zoneId\":1,\"zoneName\":\"Deepholm\""), std::string::npos) << log;
}

TEST_F(SignIn, WhoIsChoosingAServerIsNotTakenToTheOldOne) {
    const std::string longName = "双线十二区 烽火连城天下";
    game.server.visit([&](World& world) {
        world.servers.emplace_back().set_name(longName);
        world.servers.back().set_address("127.0.0.2");
    });
    // Looked up anew at each call: first it finds the name in the open list, later on the button.
    const auto getNameWidth = [&] { return stage::findText(longName)->getStageBox().width; };
    touchTitle();
    game.waitUntil("the pictures", [] { return baseInfo.imagesLoaded != 0; });
    game.wait(0.1f);
    game.tapText("Aldermoor");
    // The channel answers while the list is open. The channel login may run, but the game login
    // has to wait for the choice.
    game.answerChannel(true);
    game.wait(2);
    EXPECT_EQ(game.countRequests(1, 99), 1);
    EXPECT_EQ(game.countRequests(9, 928), 0);
    EXPECT_LT(getNameWidth(), 240) << "the row's";
    game.tapText(longName);
    game.wait(1);
    EXPECT_EQ(baseInfo.gameServerHost, "127.0.0.2");
    EXPECT_LT(getNameWidth(), 240) << "the button's";
}

/// They share the account's id, and may have come equally far.
TEST_F(SignIn, CharactersOnTwoServersHaveTheirOwnStories) {
    GameServer other(GameServer::getOwnAddress(1));
    game.server.visit([&](World& world) {
        // The two characters have reached different places in the story, although the account's id
        // is the same.
        world.levelsBehind = 2;
        world.servers.emplace_back().set_name("Deepholm");
        world.servers.back().set_address(other.getAddress());
    });
    other.visit([](World& world) {
        world.levelsBehind = 0;
        world.levelStars = {{"15540010101", 3}};
    });
    // A set of level ids, so that the order of the rows makes no difference.
    const auto getReached = [&] {
        std::set<std::string> levels;
        for (const FieldMap& row : SqliteHelper::select("SELECT level_id FROM gs_user_story_level"))
            levels.insert(row.text("level_id"));
        return levels;
    };
    game.signIn();
    game.goTo(NextScene::Story);
    game.wait(2);
    const auto first = getReached();
    ASSERT_EQ(first.size(), 3u);

    moveToServer("Aldermoor", "Deepholm");
    game.goTo(NextScene::Story);
    game.wait(2);
    EXPECT_EQ(getReached().size(), first.size());
    // The numbers are equal by design. Only the ids can show that the levels of the first server
    // were not kept for the second.
    EXPECT_NE(getReached(), first);
}

/// The game was closed over a new name of the one, and does not take the other's letters for his.
TEST_F(SignIn, CharactersOnTwoServersHaveTheirOwnLetters) {
    GameServer other(GameServer::getOwnAddress(1));
    game.server.visit([&](World& world) {
        world.servers.emplace_back().set_name("Deepholm");
        world.servers.back().set_address(other.getAddress());
    });
    other.visit([](World& world) { world.player.set_username("Bran"); });
    // Stores a letter under the id that both characters share; the name alone tells them apart.
    const auto send = [](const char* name) {
        MailBase().InsertMsg({{"user_id", "1001"}, {"send_name", name}, {"title", name}});
    };
    const auto countSent = [](const char* name) { return MailBase().getMailContent(name).size(); };
    game.signIn();
    send("Velma");
    moveToServer("Aldermoor", "Deepholm");
    EXPECT_EQ(countSent("Bran"), 0u);
    send("Bran");
    // Renamed while the player is on the other server, so the phone learns of it at the next login
    // there.
    game.server.visit([](World& world) { world.player.set_username("Wren"); });
    moveToServer("Deepholm", "Aldermoor");
    // The letter sent as Velma has moved to the new name.
    EXPECT_EQ(countSent("Wren"), 1u);
    moveToServer("Aldermoor", "Deepholm");
    // Bran's letter was not renamed along with Velma's.
    EXPECT_EQ(countSent("Bran"), 1u);
}

TEST_F(SignIn, StartTakesThePlaceOfARenewal) {
    // Error 20 on the first load after the login starts a renewal while the title is still open.
    game.server.refuse(4, 410, 20);
    touchTitle();
    game.answerChannel(true);
    game.waitUntil("the renewal", stage::shows<SessionLayer>);
    game.server.restore(4, 410);
    game.tapText("Start");
    game.waitForScene(int(NextScene::Main));
    // The first login and one more: the renewal and Start together must not make it three.
    EXPECT_EQ(game.countRequests(9, 928), 2);
}

TEST_F(SignIn, ARefusedRenewalLeavesTheTitleOpen) {
    baseInfo.firstLogin = false;
    touchTitle();
    game.answerChannel(true);
    game.wait(1);
    // Refused only now, when the channel login has gone through. The 1302 therefore meets the
    // renewal, which needs that login again.
    game.server.refuse(4, 410, 20);
    game.server.refuse(1, 99, 1302);
    game.tapText("Start");
    game.waitForText("The demons of this land are beaten for now.");
    game.wait(2);
    EXPECT_TRUE(FactorManage::isAt(NextScene::Login)) << "nothing of the player has been loaded";
}

TEST_F(SignIn, ASessionThatRanOutIsRenewedForWhoHasNoCharacterYet) {
    game.server.visit([](World& world) { world.beginWithoutCharacter(); });
    touchTitle();
    game.answerChannel(true);
    game.server.refuse(9, 900, 20);
    game.tapText("Create");
    // The renewal of a player without a character is answered with 105. That is expected here and
    // must not appear as an error.
    game.waitUntil("the renewal", [this] { return game.countRequests(9, 928) == 2; });
    game.server.restore(9, 900);
    game.wait(1);
    EXPECT_EQ(game.getTexts().find("(105)"), std::string::npos);
    // The name and the form are still there, so a second tap is enough.
    game.tapText("Create");
    game.waitForScene(int(NextScene::Story));
}

TEST_F(SignIn, ACharacterWhoseCreationIsHeardOfLateGoesOn) {
    game.server.visit([](World& world) { world.player.Clear(); });
    game.server.hold(9, 900);
    touchTitle();
    game.answerChannel(true);
    game.waitForText("Create");
    game.tapText("Create");
    game.waitForText(NoReply);
    // The answer comes after the player was told that there was none. It still counts, and leads
    // on without another tap.
    game.server.release(9, 900);
    game.waitForScene(int(NextScene::Story));
    EXPECT_EQ(game.countRequests(9, 900), 1);
}

/// Whether the server has heard of it or not.
TEST_F(SignIn, ACharacterIsCreatedOnceThoughTheFirstAnswerIsLost) {
    // The server handles the request as usual, but its answer arrives empty.
    const auto loseAnswer = [this] { game.server.spoil(9, 900, [](std::string& reply) { reply.clear(); }); };
    game.server.visit([](World& world) { world.beginWithoutCharacter(); });
    // For the first try the server does nothing at all, so that no character exists after the lost
    // answer.
    game.server.answer(9, 900, [](World&, const Request&, Response&) {});
    loseAnswer();
    touchTitle();
    game.answerChannel(true);
    game.tapText("Create");
    game.closeMessage();
    // Takes away both the idle answer and the spoiling. The second try therefore does create the
    // character, and just its answer is lost again.
    game.server.restore(9, 900);
    loseAnswer();
    game.tapText("Create");
    game.closeMessage();
    // Any further creation would fail now. The third tap has to find the existing character
    // instead, and the count stays at 2.
    game.server.refuse(9, 900, 9999);
    game.tapText("Create");
    game.waitForScene(int(NextScene::Story));
    EXPECT_EQ(game.countRequests(9, 900), 2);
}

TEST_F(SignIn, AnotherAccountFindsNothingOfTheOneBefore) {
    game.signIn();
    // Leaves progress in the tutorial that belongs to the first player.
    ASSERT_TRUE(LoginService::getInstance()->setStep(3, 2));
    game.wait(1);
    EXPECT_EQ(baseInfo.guideSteps[3], 2);

    BaseSdk::logoutSDK();
    game.server.visit([](World& world) {
        world.account.set_userid("2002");
        world.createPlayer("Bruno", "0");
        world.cards.clear();
        world.groups.clear();
    });
    FactorManage::switchScene(NextScene::Login);
    game.waitForText("Tap to begin");
    game.wait(1);
    touchTitle();
    game.answerChannel(true);
    game.wait(1);
    // Needed because this is no longer the first sign-in of the run.
    game.tapText("Start");
    game.waitForScene(int(NextScene::Story));
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_name"), "Bruno");
    EXPECT_TRUE(baseInfo.userCards.empty());
    EXPECT_EQ(UserCardInfo::getInstance()->getSize(), 0);

    // A report repeats what was not delivered before, so this one would show whether anything of
    // the first player is still waiting to be sent.
    ASSERT_TRUE(LoginService::getInstance()->setStep(1, 1));
    game.wait(1);
    const Request report = game.lastRequest(9, 105);
    ASSERT_EQ(report.useduserguide_size(), 1) << "the tutorial of the other character is not his";
    EXPECT_EQ(report.useduserguide(0).wizardstep(), 1);
}

TEST_F(SignIn, ANewCharacterInheritsNothing) {
    game.signIn();
    // Without these two there would be nothing to inherit, and the checks at the end would pass
    // for no reason.
    ASSERT_GT(baseInfo.vipLevel, 0);
    ASSERT_FALSE(baseInfo.eventCards.empty());
    // Values that this sign-in may not have brought are put in by hand, so that each check below
    // has something to find if it is not cleared.
    baseInfo.consumeLimits["move_num"] = "11";
    baseInfo.tipCounts["task_tips"] = 3;
    baseInfo.specialDraws = {{{"card_id", "10722"}}};
    baseInfo.knightDrawTime = 900;
    FactorManage::switchScene(NextScene::Composite);
    game.waitForScene(int(NextScene::Composite));
    game.tapText("Log in again");
    game.server.visit([](World& world) {
        world.account.set_userid("2002");
        world.player.Clear();
    });
    // This answer holds a state and nothing else, so the lists of the former player have to be
    // emptied, not merely overwritten.
    game.server.answer(3, 301, [](World&, const Request&, Response& reply) { reply.set_state(0); });
    signInAgain();
    game.tapText("Create");
    game.waitForScene(int(NextScene::Story));

    EXPECT_EQ(baseInfo.vipLevel, 0);
    EXPECT_EQ(baseInfo.buyMoney, 0);
    EXPECT_EQ(baseInfo.knightDrawTime, 0);
    EXPECT_EQ(baseInfo.consumeLimits.number("move_num"), 0);
    EXPECT_EQ(baseInfo.tipCounts["task_tips"], 0);
    EXPECT_TRUE(baseInfo.specialDraws.empty());
    EXPECT_TRUE(baseInfo.eventCards.empty());
    EXPECT_TRUE(DemontowerService::towerList.empty());
    EXPECT_EQ(baseInfo.guideStep, GuideLayer::Prologue);
}

TEST_F(SignIn, WhoHasPlayedElsewhereMeanwhileFindsHisPresentSelf) {
    game.signIn();
    // Code 3 is not renewed quietly like code 20: the game returns to the title with a message.
    game.server.refuse(9, 922, 3);
    ASSERT_TRUE(RoutineService::getInstance()->getMove());
    game.waitForScene(int(NextScene::Login));
    game.server.restore(9, 922);
    // Changed while the game stands at the title, so the old name and level are still in its
    // records when the player signs in.
    game.server.visit([](World& world) {
        world.player.set_username("Otherone");
        world.player.set_level(30);
    });
    game.closeMessage();
    signInAgain();
    game.waitForScene(int(NextScene::Main));
    EXPECT_TRUE(game.showsText("Otherone"));
    EXPECT_TRUE(game.showsText("30"));
    // The former name must be gone from the town, not just joined by the new one.
    EXPECT_FALSE(game.showsText("Velma"));
}

}  // namespace
