// What happens to an account besides the way in: a lost session, a registration, and the records that screens read.

#include <gtest/gtest.h>

#include "data/SetupBase.h"
#include "engine/text/EditBox.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/network/ServiceBase.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "login/LoginService.h"
#include "login/PlayerInfo.h"
#include "support/Game.h"
#include "support/Newcomer.h"

namespace {

// Plays the signed-in game against a test server and looks at what its account records hold
// afterwards. The session tests make a login stale, either by reporting error 20 themselves or by
// letting the server drop or replace the session, and then compare the logins counted at the
// server with baseInfo and the texts on the stage. The registration tests go from the form to a
// new character. The last test needs no game: it feeds bare protocol messages to LoginService and
// checks the records made of them. What the server will say is set in its World before the step
// that asks for it.
TEST(Session, ALostOneIsRenewedBehindThePlayersBack) {
    Game game;
    game.launch();
    game.signIn();
    game.server.visit([](World& world) {
        world.player.set_gamegold(777);
        world.player.set_level(13);
        world.player.set_currentexp(10);
        world.player.set_requiredexp(2000);
    });
    baseInfo.gameUserInfo["fight_times"] = "5";
    // Error 20 is reported by hand, as if a request had just been refused for its session. That
    // starts the renewal without a screen having to ask for anything.
    ErrorManage::showErrorMsg(20, nullptr, -231);
    game.wait(1);
    // One login comes from signIn and one from the renewal.
    EXPECT_EQ(game.countRequests(9, 928), 2);
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "777");
    EXPECT_EQ(baseInfo.gameUserInfo.text("fight_times"), "5") << "only the arena knows these";
    // Experience is shown as current over required, with thousands shortened: 10 and 2000 become
    // "10 / 2K".
    for (const char* text : {"13", "10 / 2K"}) EXPECT_TRUE(stage::findText(text, PlayerInfo::getInstance())) << text;
    EXPECT_FALSE(stage::find<CustomMessageBox>());
}

TEST(Session, ARenewalThatFailsIsNotRenewedAgain) {
    Game game;
    game.launch();
    game.signIn();
    // The renewal itself is now refused with the code that starts renewals. If that answer were
    // treated like others, it would set off one login after another.
    game.server.refuse(9, 928, 20);
    ErrorManage::showErrorMsg(20, nullptr, -231);
    game.waitForText("Your sign-in has expired. Please sign in again.");
    // The long wait gives a further login time to show up; the count must still be the sign-in and
    // one renewal.
    game.wait(10);
    EXPECT_EQ(game.countRequests(9, 928), 2);
    EXPECT_EQ(baseInfo.gameUserInfo.text("user_name"), "Velma") << "the records stay";
}

TEST(Session, ARenewalForAnotherAccountLeadsToTheTitle) {
    Game game;
    game.launch();
    game.signIn();
    // Both ids change, so the renewal is answered with a different player. His gold must not get
    // into the records of the player who is still on screen.
    game.server.visit([](World& world) {
        world.account.set_userid("2002");
        world.player.set_userid("2002");
        world.player.set_username("Rowan");
        world.player.set_gamegold(777);
    });
    ErrorManage::showErrorMsg(20, nullptr, -231);
    game.waitForText("Your sign-in has expired. Please sign in again.");
    // 25400 is the gold from the first sign-in. The 777 of the other account is taken over after a
    // full sign-in, further down.
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "25400");
    game.closeMessage();
    Newcomer(game).signInAgain();
    EXPECT_TRUE(game.showsText("Rowan"));
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "777");
}

TEST(Session, AnAccountMayHaveAnotherIdThanItsCharacter) {
    Game game;
    // The character keeps its own id. A renewal that held the account's id against the character's
    // would see two different players here and end in a message box.
    game.server.visit([](World& world) { world.account.set_userid("account 77"); });
    game.launch();
    game.signIn();
    game.server.dropSession();
    game.goTo(NextScene::Arena);
    game.waitForText("2000", 2);
    EXPECT_FALSE(stage::find<CustomMessageBox>());
}

/// The server knows one session a player, and the game signs in anew while she plays on.
TEST(Session, WhatIsAskedWithTheOldOneMeanwhileIsAskedAgain) {
    Game game;
    game.server.visit([](World& world) { world.endsOldSessions = true; });
    game.launch();
    game.signIn();
    for (const char* occasion : {"a lost answer", "midnight"})
        for (const bool isLost : {false, true}) {
            SCOPED_TRACE(std::string(occasion) + (isLost ? ", and the new session is lost, too" : ""));
            const bool isMidnight = occasion == std::string("midnight");
            if (isMidnight) game.playOverMidnight();
            // Counted anew in each of the four rounds, because the logins of the earlier rounds
            // stay in the server's list.
            const int before = game.countRequests(9, 928);
            isLost ? game.server.lose(9, 928) : game.server.hold(9, 928, 1);
            // After midnight, going to the main scene is enough to cause a login. In the other
            // case learnAnew asks for it directly.
            isMidnight ? game.goTo(NextScene::Main) : ServiceBase::learnAnew({Belonging::Values});
            game.waitUntil("the new session", [&] { return game.countRequests(9, 928) > before; });
            // Tapped while the login is unanswered, so this request still carries the session that
            // the server has already ended. It has to be repeated with the new one, without a
            // message to the player.
            game.tapPicture("mainscene/006.png");  // her daily tasks
            game.wait(1);
            game.server.release(9, 928);
            game.waitForText("Good Neighbour", 10);
            game.wait(10);
            EXPECT_FALSE(stage::find<CustomMessageBox>()) << Game::getTexts();
            // Closes the tasks so that the next round finds the main scene uncovered.
            game.tapPicture("common/close.png");
            game.wait(1);
        }
}

TEST(Session, WhatIsBoughtWithTheOldOneMeanwhileComesOnce) {
    Game game;
    game.server.visit([](World& world) { world.endsOldSessions = true; });
    game.launch();
    game.signIn();
    int gems = 560;
    for (const float seconds : {0.5f, 2.f, 3.5f}) {
        SCOPED_TRACE(seconds);
        // Lifts the delays of the round before, so that they do not stretch the way over midnight.
        game.server.slowDown(0);
        game.playOverMidnight();
        // The login takes 0.5, 2 or 3.5 seconds and other answers 0.1. This moves the arrival of
        // the new session against the purchase, which is confirmed after a wait of 0.6.
        game.server.slowDown([=](const Request& request) { return request.cmd() == 928 ? seconds : 0.1f; });
        const int before = game.countRequests(9, 928);
        game.goTo(NextScene::Main);
        game.tap(stage::findTag(-15));
        game.wait(0.6f);
        game.tapPicture("common/sure.png");
        game.wait(10);
        // The price is taken off inside the comparison, once a round: 560 becomes 540, 520 and
        // 500. The next line relies on the lowered number, so the two cannot change places.
        game.server.visit([&](World& world) { EXPECT_EQ(world.player.gamemoney(), gems -= 20); });
        EXPECT_TRUE(game.showsText(std::to_string(gems)));
        EXPECT_EQ(game.countRequests(9, 928), before + 1);
    }
}

TEST(Registration, ANewAccountGoesOnToItsCharacter) {
    Game game;
    game.launch();
    baseInfo.serverList = {{{"ip", "127.0.0.2"}, {"name", "Deepholm"}, {"server_id", "2"}},
                           {{"ip", game.server.getAddress()}, {"name", "Aldermoor"}, {"server_id", "1"}}};
    // This address belongs to neither entry, so the former server cannot be found. The fallback,
    // the last entry, is also the one that the test server answers for.
    baseInfo.gameServerHost = "127.0.0.9";
    FactorManage::switchScene(NextScene::Register);
    game.waitForScene(int(NextScene::Register));
    EXPECT_TRUE(game.showsText("Aldermoor")) << "the last one, when the former is gone";

    const std::vector<EditBox*> boxes = stage::findAll<EditBox>();
    // The boxes are used by index below, in the order account, password, repeated password.
    ASSERT_EQ(boxes.size(), 3u);
    // Each row gets one check further than the row before: no name, then a missing repetition,
    // then two passwords that differ.
    struct {
        const char *account, *password, *again, *message;
    } const mistakes[] = {
        {"", "", "", "Please choose a name for your account."},
        {"bruno", "geheim", "", "Please type your password, twice."},
        {"bruno", "geheim", "gehiem", "The two passwords are not the same. Please type them again."},
    };
    for (const auto& typed : mistakes) {
        boxes[0]->setText(typed.account);
        boxes[1]->setText(typed.password);
        boxes[2]->setText(typed.again);
        game.tapText("Register");
        game.waitForText(typed.message);
        game.tapPicture("common/close.png");
        game.wait(1);
    }
    // The mistakes are found on the phone; no registration has been sent for them.
    EXPECT_TRUE(game.server.getRequests(1, 100).empty());

    // The last row has left "bruno" and "geheim" in the other two boxes, so correcting the
    // repetition completes the form.
    boxes[2]->setText("geheim");
    game.tapText("Register");
    game.waitForText("Tap to begin");
    game.wait(1);
    EXPECT_EQ(SetupBase().getSetup("userid"), "bruno");
    // The password must not be kept in the settings under any key.
    for (const auto& [key, value] : SetupBase().getAllSetup()) EXPECT_NE(value, "geheim") << key;
    game.tap(Point(568, 320));
    game.wait(5);
    game.tapText("Create");
    game.waitForText("Please type a name.");
    game.tapPicture("common/close.png");
    game.wait(1);
    static_cast<EditBox*>(stage::findText("Your hero's name")->getParent())->setText("Bruno");
    game.tapText("Create");
    game.waitForScene(int(NextScene::Story));
    // The attempt without a name was sent, too, and is request 0. The second one must carry the
    // token of the account just registered.
    EXPECT_EQ(game.server.getRequests(9, 900).at(1).token(), "token-of-1002");
}

TEST(Registration, ANewAccountInheritsNothing) {
    Game game;
    game.launch();
    // Leaves a full set of another player's records behind, which the registration then has to
    // replace.
    game.signIn();
    FactorManage::switchScene(NextScene::Register);
    game.waitForScene(int(NextScene::Register));
    // The same word in all three boxes is enough: a name, and two passwords that match.
    for (EditBox* box : stage::findAll<EditBox>()) box->setText("bruno");
    game.tapText("Register");
    game.waitForText("Tap to begin");
    game.wait(1);
    game.tap(Point(568, 320));
    game.wait(5);
    static_cast<EditBox*>(stage::findText("Your hero's name")->getParent())->setText("Bruno");
    game.tapText("Create");
    game.waitForScene(int(NextScene::Story));
    EXPECT_TRUE(stage::findText("Bruno", PlayerInfo::getInstance()));
}

TEST(AccountRecords, EveryKeyIsThereWhateverTheServerSends) {
    // Set beforehand because assembleGameUser also writes to baseInfo. A message without a VIP
    // level must leave this 3 alone.
    baseInfo.vipLevel = 3;
    EXPECT_EQ(LoginService::assembleUser({}).text("wizard_complete"), "0");
    const FieldMap player = LoginService::assembleGameUser({});
    // The ids merely have to exist, whatever they hold, while the numbers below must read "0".
    for (const char* key : {"user_id", "user_name", "user_group_id", "arena_group_id", "guild_id", "card_id"})
        EXPECT_TRUE(player.has(key)) << key;
    for (const char* key : {"level", "move", "reel", "max_card", "game_gold", "game_money", "exp", "exploit_point"})
        EXPECT_EQ(player.text(key), "0") << key;
    for (const std::string kind : {"normal", "knight", "king", "special", "queen", "power"})
        EXPECT_EQ(player.text("recruit_card_" + kind), "0") << kind;
    EXPECT_EQ(baseInfo.vipLevel, 3);

    protocol::GameUser user;
    // A zero that was sent is not the same as a field left out: it overwrites the 3.
    user.set_viplevel(0);
    user.set_gamegold(-5);
    // The names cross over here: cardexp ends up under "exp", and currentexp under "cur_exp".
    user.set_cardexp(120);
    user.set_currentexp(30);
    user.set_queenfragment(8);
    user.set_yesterdayrank(61);
    const FieldMap filled = LoginService::assembleGameUser(user);
    EXPECT_EQ(baseInfo.vipLevel, 0);
    EXPECT_EQ(filled.text("game_gold"), "-5");
    EXPECT_EQ(filled.text("exp"), "120");
    EXPECT_EQ(filled.text("cur_exp"), "30");
    EXPECT_EQ(filled.text("recruit_card_queen"), "8");
    EXPECT_EQ(filled.text("postrank"), "61");

    protocol::ConsumptionNum counters;
    // One counter is filled in, to show that the others still get their "0".
    counters.set_tower_num(3);
    const FieldMap limits = LoginService::assembleConsumeNum(counters);
    EXPECT_EQ(limits.text("tower_num"), "3");
    for (const char* key : {"max_card_group_num", "max_card_num", "skill_num", "jjc_num", "jjc_time_num", "move_num"})
        EXPECT_EQ(limits.text(key), "0") << key;
}

}  // namespace
