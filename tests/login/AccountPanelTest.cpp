/*
 * Takes the player's panel through scene changes, a new sign-in and changes of name, and compares
 * what it shows with baseInfo and with the requests the server has received. The panel is one
 * shared object that moves from scene to scene, so the tests fetch it with getInstance. A new name
 * takes two steps: typeName hands it in, and a further tap agrees to the price, which is what
 * sends request 9/937. Several tests then lose, delay or spoil the answer, and check that the name
 * is paid for once. Going to another scene also serves to close whatever is open.
 */
#include "AccountTest.h"
#include "cards/CardGoupInfo.h"
#include "data/MailBase.h"
#include "engine/draw/Shapes.h"
#include "engine/text/Keyboard.h"
#include "login/PlayerInfo.h"
#include "support/LostAnswer.h"

constexpr Point Head{60, 580};

class AccountPanel : public AccountTest {
protected:
    // Null means that no sheet is open; the tests use the result as a yes or no.
    static CardGoupInfo* findSheet() { return stage::find<CardGoupInfo>(); }
    /// Opens the pop-up for a new name over the sheet and types one.
    void typeName(const std::string& name) {
        tap(Head);
        tap({690, 527});
        tap(Middle + Point(40, -15));
        keyboard::type(name);
        // This only hands the name in. If it is accepted, the question about the price follows and
        // the caller must tap to agree; if not, the pop-up stays open with an error.
        tap(Middle + Point(113, -80));
    }
};

TEST_F(AccountPanel, TellsWhoPlays) {
    PlayerInfo* panel = PlayerInfo::getInstance();
    for (const char* text : {"Velma", "Squire", "12", "340 / 1.2K", "First group"})
        EXPECT_TRUE(stage::findText(text, panel)) << text;
    auto* bar = stage::find<ProgressBar>(panel);
    // 340 of 1200 is 340 / 1200 * 100, which is 340 / 12 or about 28.3 percent.
    EXPECT_FLOAT_EQ(bar->getPercentage(), 340.f / 12);
    // With nothing needed for the next level there is nothing to divide by, and the bar counts as
    // full. The call also writes the level to baseInfo.
    panel->updateExpProgressAndLevel("13", "0", "0");
    EXPECT_FLOAT_EQ(bar->getPercentage(), 100) << "nothing is left to gain";
    EXPECT_TRUE(stage::findText("13", panel));
    EXPECT_EQ(baseInfo.gameUserInfo["level"], "13");
}

TEST_F(AccountPanel, WritesThousandsShort) {
    // Digits are cut off, never rounded: 9999 gives 9.9K and 15678 gives 15K. A decimal appears
    // only below ten thousand, and not when it is zero, as with 1099.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},         {"999", "999"},   {"1000", "1K"},   {"1099", "1K"},
        {"1234", "1.2K"}, {"9999", "9.9K"}, {"10000", "10K"}, {"15678", "15K"},
    };
    for (const auto& [number, text] : cases) EXPECT_EQ(PlayerInfo::getKUnit(number), text);
}

TEST_F(AccountPanel, ShowsTheArenaGroupInTheArena) {
    PlayerInfo* panel = PlayerInfo::getInstance();
    baseInfo.gameUserInfo["arena_title"] = "Duellist";
    game.goTo(NextScene::Arena);
    EXPECT_EQ(panel->getParent(), FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag));
    EXPECT_TRUE(stage::findText("Duellist", panel));
    EXPECT_TRUE(stage::findText("Second group", panel));
    EXPECT_EQ(baseInfo.headCardId, "15132") << "its leader is the player's head";
    // The first place of a group is its leader, and row 0 is the group shown outside the arena.
    baseInfo.groupCards[0][0] = "";
    game.goTo(NextScene::Main);
    EXPECT_EQ(baseInfo.headCardId, "") << "nobody leads the group that fights elsewhere";
}

TEST_F(AccountPanel, ReplacesTheVipMark) {
    PlayerInfo* panel = PlayerInfo::getInstance();
    const size_t parts = panel->getChildren().size();
    baseInfo.vipLevel = 5;
    panel->addVip();
    panel->addVip();
    // Two calls in a row must not leave a second mark behind.
    EXPECT_EQ(panel->getChildren().size(), parts);
}

// It moves over as the fade begins; the old screen must not lose it before it is dark.
TEST_F(AccountPanel, StaysInSightWhileScenesFade) {
    // Keeps the old scene alive, because oldScreen is a bare pointer that is still read after the
    // switch.
    Ref<Scene> town = Director::get().getRunningScene();
    PlayerInfo* panel = PlayerInfo::getInstance();
    Node* oldScreen = panel->getParent();
    const size_t parts = oldScreen->getChildren().size();
    FactorManage::switchScene(NextScene::Main);
    game.step(2);
    ASSERT_TRUE(Director::get().isFading());
    EXPECT_NE(panel->getParent(), oldScreen);
    // Both the panel and the chat have left the old screen, yet it has only one child less:
    // something stands where the panel was.
    EXPECT_EQ(oldScreen->getChildren().size(), parts - 1) << "only the closed chat is gone";
    game.tap(Head);
    EXPECT_FALSE(findSheet()) << "nothing can be touched during a fade";
    game.waitForScene(int(NextScene::Main));
    game.wait(0.5f);
    tap(Head);
    EXPECT_TRUE(findSheet());
}

TEST_F(AccountPanel, TakesNoTouchWhileItHangsNowhere) {
    // The panel is not part of this scene, so a tap on its place must open nothing.
    game.goTo(NextScene::Composite);
    tap(Head);
    EXPECT_FALSE(findSheet());
    game.goTo(NextScene::Main);
    tap(Head);
    EXPECT_TRUE(findSheet());
    // The player is level 12, and 12 * 45 is 540.
    EXPECT_TRUE(game.showsText("540")) << "45 health a level";
    game.goTo(NextScene::Main);
    tap(Head);
    EXPECT_TRUE(findSheet()) << "the last one went with its scene";
}

TEST_F(AccountPanel, BelongsToOnePlayer) {
    game.goTo(NextScene::Composite);
    game.tapText("Log in again");
    // The server changes the player before the new sign-in, so a panel kept from the last one
    // would still say Velma.
    game.server.visit([](World& world) {
        world.player.set_userid("1002");
        world.player.set_username("Rowan");
    });
    game.waitForScene(int(NextScene::Login));
    baseInfo.firstLogin = true;  // goes on without Start
    game.signIn();
    EXPECT_TRUE(game.showsText("Rowan"));
    EXPECT_FALSE(game.showsText("Velma"));
}

TEST_F(AccountPanel, TakesAnotherName) {
    // Exactly the price, which is just enough; 199 is refused in RefusesNames.
    baseInfo.gameUserInfo["game_money"] = "200";
    typeName("Velma the Bold");
    EXPECT_TRUE(game.server.getRequests(9, 937).empty()) << "the price comes first";
    tap(Middle + Point(182, -115));
    ASSERT_EQ(game.countRequests(9, 937), 1);
    // Fourteen characters were typed; the last two are cut off before sending.
    EXPECT_EQ(game.server.getRequests(9, 937)[0].gameuser().username(), "Velma the Bo") << "twelve characters";
    EXPECT_EQ(baseInfo.gameUserInfo["user_name"], "Velma the Bo");
    // The server's sum wins over the 200 set above: 560 - 200 = 360.
    EXPECT_EQ(baseInfo.gameUserInfo["game_money"], "360") << "what the server has left of 560";
    EXPECT_TRUE(stage::findText("Velma the Bo", PlayerInfo::getInstance()));
    EXPECT_FALSE(game.showsText("New:"));
}

TEST_F(AccountPanel, KeepsTheNameThatWasPaidForAndItsMails) {
    MailBase().InsertMsg({{"send_name", "Velma"}, {"title", "Hello"}});
    game.server.hold(9, 937);
    typeName("Rowan");
    tap(Middle + Point(182, -115));
    // Typed after the request has left, and followed by a change of scene. The name that was sent
    // must count, not what the field holds when the answer comes.
    keyboard::type("xx");
    game.goTo(NextScene::Main);
    game.server.release(9, 937);
    game.wait(0.5f);
    EXPECT_EQ(baseInfo.gameUserInfo["user_name"], "Rowan");
    EXPECT_TRUE(stage::findText("Rowan", PlayerInfo::getInstance()));
    // Mails are looked up by the player's name, so they have to move along to the new one.
    EXPECT_EQ(MailBase().getMailContent("Rowan").size(), 1u);
}

TEST_F(AccountPanel, ANewNameWaitsForTheNumbersOfTheNewDay) {
    // A day has 86400 seconds, so this is five seconds past one.
    baseInfo.serverTimeAtLogin = 86405;
    game.server.hold(9, 928);
    game.goTo(NextScene::Main);
    typeName("Rowan");
    // Agreed to while 9/928 is still unanswered. The change must be neither lost nor sent twice.
    tap(Middle + Point(182, -115));
    game.server.release(9, 928);
    game.waitUntil("the new name", [] { return baseInfo.gameUserInfo.text("user_name") == "Rowan"; });
    EXPECT_EQ(game.countRequests(9, 937), 1);
}

TEST_F(AccountPanel, ANameWhoseAnswerIsLostIsPaidForOnce) {
    // What the player should own, counted along by the test: 2000, then 1800, 1600 and 1400 after
    // the three names.
    int gems = 2000;
    game.server.visit([=](World& world) { world.player.set_gamemoney(gems); });
    const auto agree = [this] { tap(Middle + Point(182, -115)); };
    const auto choose = [this](const char* name) {
        // If the pop-up is still open, the name is still in it and only needs handing in again;
        // typing would add to it.
        return [=, this] { game.showsText("New:") ? tap(Middle + Point(113, -80)) : typeName(name); };
    };
    // Compares the panel, the server's purse and the game's own number, so a double payment shows
    // even if the game has not noticed it. The change of scene clears the stage for the next name.
    const auto expectPaid = [&](const char* name) {
        EXPECT_TRUE(stage::findText(name, PlayerInfo::getInstance()));
        gems -= 200;
        game.server.visit([=](World& world) { EXPECT_EQ(world.player.gamemoney(), gems); });
        EXPECT_EQ(baseInfo.gameUserInfo.number("game_money"), gems);
        game.goTo(NextScene::Main);
    };
    askUnheard(game, 9, 937, [&] {
        typeName("Wren");
        agree();
    });
    expectPaid("Wren");
    for (const auto& [name, seconds] : {std::pair("Rowan", 0.f), {"Linden", 8.f}}) {
        SCOPED_TRACE(name);
        payAgainAfterSilence(game, 9, 937, choose(name), agree, seconds);
        expectPaid(name);
    }
}

TEST_F(AccountPanel, ANameThatIsChosenAgainWhileTheGameLooksForTheFirstIsPaidOnce) {
    const auto agree = [this] { tap(Middle + Point(182, -115)); };
    // Only 9/928 is slow, which leaves time to choose the name again before its answer is there.
    game.server.slowDown([](const Request& request) { return request.cmd() == 928 ? 4.f : 0.f; });
    askUnheard(game, 9, 937, [&] {
        typeName("Wren");
        agree();
    });
    tap(Middle + Point(113, -80));
    agree();
    game.waitForText(Settled);
    EXPECT_EQ(game.countRequests(9, 937), 1);
}

TEST_F(AccountPanel, RefusesNames) {
    // An empty name, the player's own, one gem too few, and a refusal by the server. The first
    // three are caught before anything is sent, hence the single request at the end.
    struct {
        const char* name;
        const char* money;
        const char* error;
    } const cases[] = {{"", "560", "1207"}, {"Velma", "560", "1208"}, {"Rowan", "199", "1209"}, {"Rowan", "560", "77"}};
    game.server.refuse(9, 937, 77);
    for (const auto& [name, money, error] : cases) {
        baseInfo.gameUserInfo["game_money"] = money;
        typeName(name);
        // Only this case gets as far as the question about the price.
        if (std::string(error) == "77") tap(Middle + Point(182, -115));
        std::string text = getPlistText("plist/error.plist", error);
        // A number without a text of its own is shown as the text of 9999 with the number in
        // brackets.
        if (text.empty()) text = getPlistText("plist/error.plist", "9999") + "(" + error + ")";
        EXPECT_TRUE(game.showsText(text)) << error << "\n" << game.getTexts();
        EXPECT_TRUE(game.showsText("New:")) << "the pop-up stays";
        EXPECT_EQ(baseInfo.gameUserInfo["user_name"], "Velma");
        game.goTo(NextScene::Main);
    }
    EXPECT_EQ(game.countRequests(9, 937), 1);
}

TEST_F(AccountPanel, EveryScreenHasTheTitleThatBelongsToIt) {
    for (NextScene screen : {NextScene::Story, NextScene::Demontower}) {
        // Passing through the arena first means the title has to change back, not merely stay.
        game.goTo(NextScene::Arena);
        EXPECT_TRUE(stage::findText("Duellist", PlayerInfo::getInstance()));
        game.goTo(screen);
        EXPECT_TRUE(stage::findText("Squire", PlayerInfo::getInstance())) << int(screen);
        EXPECT_TRUE(stage::findText("First group", PlayerInfo::getInstance()));
    }
}

TEST_F(AccountPanel, ANameThatIsNotHeardOfIsPaidForOnce) {
    MailBase().InsertMsg({{"send_name", "Velma"}, {"title", "Hello"}});
    // The server has changed the name, but its answer arrives empty. The game must find out by
    // itself, and must not take the silence for a refusal.
    game.server.spoil(9, 937, [](std::string& reply) { reply.clear(); });
    typeName("Rowan");
    tap(Middle + Point(182, -115));
    game.closeMessage();
    EXPECT_TRUE(game.showsText("Name: Rowan"));
    EXPECT_EQ(MailBase().getMailContent("Rowan").size(), 1u);
    tap(Middle + Point(113, -80));
    EXPECT_TRUE(game.showsText("That is your name already."));
    EXPECT_EQ(game.countRequests(9, 937), 1);
}

TEST_F(AccountPanel, ANameThatIsHeardOfLateShowsWhereItWasAskedFor) {
    game.server.hold(9, 937);
    game.server.refuse(9, 928, 9999);  // which would tell it before
    typeName("Rowan");
    tap(Middle + Point(182, -115));
    game.closeMessage();
    // Neither answer has come through yet, so the old name is still right.
    EXPECT_TRUE(game.showsText("Name: Velma"));
    game.server.release(9, 937);
    // The sheet is still open and must change in place when the late answer arrives.
    game.waitForText("Name: Rowan", 2);
}
