// Players in the guild hall.

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/text/Keyboard.h"
#include "engine/ui/Menu.h"
#include "frame/app/FactorManage.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/session/BaseInfo.h"
#include "frame/widgets/BarScrollView.h"
#include "guild/CreateGuildLayer.h"
#include "guild/GuildLayer.h"
#include "server/Guilds.h"
#include "support/LostAnswer.h"

// The constructor launches the game but does not sign in, so a test can arrange the server's world
// before enter(). What it changes there later is unknown to the game until some answer tells of
// it. Several tests use that gap on purpose.
class GuildTest : public testing::Test {
protected:
    GuildTest() { game.launch(); }

    /// After the test has arranged the world.
    void enter() {
        game.signIn();
        game.goTo(NextScene::Guild);
        game.wait(1);
    }
    // The gold is exactly the price of one guild, so a founding leaves 0.
    void enterWithoutGuild() {
        game.server.visit([](World& world) {
            world.player.clear_guildid();
            world.player.clear_guildname();
            world.player.set_gamegold(200'000);
        });
        enter();
    }
    // The wait gives the answer time to arrive and the screen time to change. Tests that must act
    // sooner call game.tap themselves.
    void press(int tag) {
        game.tap(stage::findTag(tag));
        game.wait(1);
    }
    /// The button beside a text, in its row.
    void pressInRow(const std::string& text, int tag) {
        Node* label = stage::findText(text);
        // A failed ASSERT leaves this helper alone, and the test that called it goes on.
        ASSERT_TRUE(label) << text;
        // Rows repeat the same tags, so the search starts from the parent of the label.
        Node* button = stage::findTag(tag, label->getParent());
        ASSERT_TRUE(button) << tag << " beside " << text;
        game.tap(button);
        game.wait(1);
    }
    void answer(const char* text) {
        game.tapText(text);
        game.wait(1);
    }
    void type(Point place, const std::string& text) {
        game.tap(place);
        keyboard::type(text);
    }
    /// The answer comes only after this, when the server releases it.
    void askInVain(int command, const std::function<void()>& ask) {
        // The hold has to stand before the request goes out, or the answer could arrive at once.
        // The message closed afterwards is the one that reports the missing answer.
        game.server.hold(2, command);
        ask();
        game.closeMessage();
    }
    void answerLate(int command, const std::function<void()>& ask) {
        askInVain(command, ask);
        game.server.release(2, command);
        game.wait(1);
    }
    void foundInVain() {
        enterWithoutGuild();
        // The game believes in more gold than the 200000 on the server. That is enough for two
        // guilds, so its own check of the gold would not stop a second founding.
        baseInfo.gameUserInfo["game_gold"] = "500000";
        askInVain(201, [this] { found("Dawn"); });
    }
    void found(const std::string& name) {
        press(GuildLayer::Create);
        sign(name);
    }
    void sign(const std::string& name) {
        type({400, 485}, name);
        // The offset from EmblemTag names the picture: 3 is sent as 3.png.
        press(CreateGuildLayer::EmblemTag + 3);
        game.tapPicture("guild/create.png");
    }
    // The text must be on show, because its node is used unchecked. Where that is in doubt, ask
    // showsText first.
    static bool offers(const std::string& text, int tag) {
        return stage::findTag(tag, stage::findText(text)->getParent()) != nullptr;
    }
    int count(int command) { return game.countRequests(2, command); }
    Request last(int command) { return game.lastRequest(2, command); }

    Game game;
};

TEST_F(GuildTest, ALeaderCommandsWhoStandsBelow) {
    // Also those who are listed before the leader.
    game.server.visit([](World&) {
        std::vector<protocol::GuildMember>& members = Guilds::get().members;
        members.resize(4);
        // The player's own entry, members[0], moves to index 3 behind the other three. Her role is
        // changed at that index further down.
        std::rotate(members.begin(), members.begin() + 1, members.end());
    });
    enter();
    EXPECT_EQ(count(206), 0) << "the guild is known from the login";
    EXPECT_TRUE(game.showsText("Silver Harbour"));
    EXPECT_TRUE(game.showsText("Members 4"));
    EXPECT_FALSE(stage::findTag(GuildLayer::Quit));

    press(GuildLayer::ManagerMode);
    EXPECT_TRUE(offers("Edda", GuildLayer::HandOver));
    EXPECT_TRUE(offers("Bran", GuildLayer::Demote));
    EXPECT_FALSE(offers("Velma", GuildLayer::Expel));
    pressInRow("林间风", GuildLayer::Promote);
    EXPECT_TRUE(game.showsText("Shall 林间风 help you lead the guild?"));
    answer("OK");
    EXPECT_EQ(last(216).guildmember().userid(), "1004");
    EXPECT_TRUE(offers("林间风", GuildLayer::Demote)) << "the list is read again";

    // 204 is the command behind Expel. The demotion before it goes through, so there is one
    // message to close.
    game.server.refuse(2, 204, 9999);
    pressInRow("林间风", GuildLayer::Demote);
    answer("OK");
    pressInRow("林间风", GuildLayer::Expel);
    answer("OK");
    game.closeMessage();
    EXPECT_TRUE(offers("林间风", GuildLayer::Expel)) << "still a member";

    // A vice-chairman rules over plain members only.
    game.server.visit([](World&) { Guilds::get().members[3].set_role(2); });
    press(GuildLayer::NormalMode);
    // The leader had no Quit when she entered, so the button shows that the new role has been
    // read.
    EXPECT_TRUE(stage::findTag(GuildLayer::Quit));
    press(GuildLayer::ManagerMode);
    EXPECT_FALSE(stage::findTag(GuildLayer::Quit));
    EXPECT_FALSE(offers("Edda", GuildLayer::Demote));
    EXPECT_TRUE(offers("林间风", GuildLayer::Expel));
}

TEST_F(GuildTest, TheMembersStayWhereSheHasScrolledThemAfterACommand) {
    enter();
    press(GuildLayer::ManagerMode);
    stage::drag({400, 200}, {400, 280}, 40);
    game.wait(1);
    // Looked up at each call, because the command may replace the view. A kept pointer could
    // outlive it.
    const auto getScrolled = [] { return stage::findAll<BarScrollView>().back()->getScrolled(); };
    const float scrolled = getScrolled();
    // Makes sure that the list has really moved. At the top, the comparison below would hold even
    // if the position were lost.
    ASSERT_GT(scrolled, 40);
    pressInRow("林间风", GuildLayer::Expel);
    answer("OK");
    // Seven members less one: the new list must be there before its position is compared.
    game.waitForText("Members 6");
    EXPECT_EQ(getScrolled(), scrolled);
}

TEST_F(GuildTest, AMemberLeavesAndAppliesElsewhere) {
    // The player is members[0], and role 3 makes her a plain member, who may quit but neither
    // manage nor see applications.
    game.server.visit([](World&) { Guilds::get().members[0].set_role(3); });
    enter();
    EXPECT_FALSE(stage::findTag(GuildLayer::ManagerMode));
    EXPECT_FALSE(stage::findTag(GuildLayer::Applications));
    press(GuildLayer::Quit);
    answer("OK");
    EXPECT_EQ(baseInfo.gameUserInfo.text("guild_id"), "");
    EXPECT_TRUE(stage::findTag(GuildLayer::Create));
    EXPECT_FALSE(stage::findTag(GuildLayer::MyGuild));

    pressInRow("Ravenwatch", GuildLayer::Join);
    EXPECT_EQ(last(211).guildapply().guildid(), "1");
    EXPECT_FALSE(offers("Ravenwatch", GuildLayer::Join));
    // A search without a name brings the list anew, and the mark of the application must survive
    // that.
    press(GuildLayer::Search);
    answer("OK");
    EXPECT_FALSE(offers("Ravenwatch", GuildLayer::Join)) << "applied before";
}

TEST_F(GuildTest, LeavesALargeGuildWhileItsListIsStillBuilt) {
    game.server.visit([](World&) {
        std::vector<protocol::GuildMember>& members = Guilds::get().members;
        members[0].set_role(3);
        // With 300 rows the list is still being built when the buttons are pressed. Quit must end
        // that work, so that no row of the old guild turns up among all guilds.
        members.resize(300, protocol::GuildMember(members[1]));
    });
    enter();
    press(GuildLayer::AllGuilds);
    EXPECT_FALSE(game.showsText("Ravenwatch")) << "a member waits for the list";
    press(GuildLayer::Quit);
    answer("OK");
    EXPECT_TRUE(game.showsText("Ravenwatch"));
    EXPECT_TRUE(stage::findTag(GuildLayer::Create));
    EXPECT_FALSE(stage::findTag(GuildLayer::Quit));
}

TEST_F(GuildTest, WhoAppliesIsTakenInByTheNextVisitOrSignIn) {
    enterWithoutGuild();
    pressInRow("Sunward", GuildLayer::Join);
    EXPECT_FALSE(offers("Sunward", GuildLayer::Join));
    // The server has taken her in already, but the game still believes that she is waiting.
    // Opening the hall again is one way to find out.
    game.goTo(NextScene::Guild);
    game.waitForText("Members 7");
    EXPECT_TRUE(game.showsText("Sunward"));

    press(GuildLayer::Quit);
    answer("OK");
    pressInRow("Ravenwatch", GuildLayer::Join);
    // The other way: after an hour away the game signs in again and learns of the guild from that.
    game.returnAfter(3600);
    game.waitForText("Members 7");
    EXPECT_TRUE(game.showsText("Ravenwatch"));
}

TEST_F(GuildTest, AnExpelledPlayerFindsTheListOfAll) {
    enter();
    // The game still holds the old guild_id. The request behind the manager mode reveals that it
    // is out of date, and the game must then drop it and show all guilds.
    game.server.visit([](World& world) { world.player.clear_guildid(); });
    press(GuildLayer::ManagerMode);
    game.waitForText("Ravenwatch");
    EXPECT_EQ(baseInfo.gameUserInfo.text("guild_id"), "");
}

TEST_F(GuildTest, AnExpelledPlayerMayJoinFromTheListThatHeSawAsAMember) {
    enter();
    // This list is drawn for a member. After the expulsion it has to be drawn again, or it would
    // lack the buttons to join and to create.
    press(GuildLayer::AllGuilds);
    game.server.visit([](World& world) { world.player.clear_guildid(); });
    press(GuildLayer::MyGuild);
    EXPECT_TRUE(offers("Ravenwatch", GuildLayer::Join));
    EXPECT_TRUE(stage::findTag(GuildLayer::Create));
}

TEST_F(GuildTest, AServerThatContradictsItselfIsAskedOnceMore) {
    game.server.refuse(2, 208, 202);
    enter();
    game.wait(3);
    // The refusal stays in force, so the second attempt fails too. Exactly two requests show that
    // the game then gives up instead of going round in circles.
    EXPECT_EQ(count(208), 2);
    game.closeMessage();
    press(GuildLayer::Return);
    game.waitForScene(int(NextScene::Main));
}

TEST_F(GuildTest, ASecondFingerDoesNotChangeWhatWasAsked) {
    enter();
    press(GuildLayer::ManagerMode);
    TouchDispatcher& touches = Director::get().getTouches();
    Ref<Touch> finger = Touch::create(1, stage::centerOf(stage::findTag(GuildLayer::HandOver)));
    // The first finger goes down on HandOver before the question about Promote opens and is lifted
    // while it is open. OK must still send the promotion, 216, and not the handing over, 213.
    touches.began(finger);
    pressInRow("林间风", GuildLayer::Promote);
    touches.ended(finger);
    game.wait(1);
    answer("OK");
    EXPECT_EQ(count(213), 0);
    EXPECT_EQ(count(216), 1);
}

TEST_F(GuildTest, FoundsAGuildWhileALongListIsStillBuilt) {
    game.server.answer(2, 207, [](World&, const Request&, Response& reply) {
        for (int i = 0; i < 300; ++i) reply.add_usedguild()->set_name("Guild");
    });
    enterWithoutGuild();
    baseInfo.gameUserInfo["game_gold"] = "200000";
    press(GuildLayer::Create);
    type({400, 485}, "Dawn");
    // A plain tap, since the wait in press would give the list more time to finish.
    game.tap(stage::findTag(CreateGuildLayer::EmblemTag + 3));
    game.tapPicture("guild/create.png");
    game.waitForText("Members 1");
}

TEST_F(GuildTest, TheListGrowsAsItIsRead) {
    enterWithoutGuild();
    // Four long drags reach the end of what is loaded, and the wait lets the next page arrive.
    auto readOn = [&] {
        for (int i = 0; i < 4; ++i) stage::drag({300, 60}, {300, 560});
        game.wait(2);
    };
    game.server.refuse(2, 207, 9999);
    readOn();
    // One request came with entering and one with the four drags, though the second was refused.
    EXPECT_EQ(count(207), 2) << "one finger asks once";
    game.closeMessage();
    EXPECT_FALSE(game.showsText("11"));
    game.server.restore(2, 207);
    readOn();
    readOn();
    readOn();
    EXPECT_EQ(last(207).guild().page(), 3);
    EXPECT_TRUE(game.showsText("24"));
    // Page 3 is the last, so the count must stay the same however far she drags.
    const int asked = count(207);
    readOn();
    EXPECT_EQ(count(207), asked) << "that was the last page";

    press(GuildLayer::Search);
    type({568, 350}, "I");
    answer("OK");
    EXPECT_EQ(last(207).guild().name(), "I");
    readOn();
    // The one more is the search itself. Dragging through its result asks for nothing.
    EXPECT_EQ(count(207), asked + 1) << "what was found stays as it is";
}

TEST_F(GuildTest, AFingerThatDragsTheListPressesNothing) {
    enterWithoutGuild();
    const Point button = stage::centerOf(stage::findTag(GuildLayer::Join));
    // The finger goes down on the button itself, but 40 points of movement make it a drag and no
    // tap.
    stage::drag(button, button + Point(0, 40));
    game.wait(1);
    EXPECT_EQ(count(211), 0);
}

TEST_F(GuildTest, FoundsAGuildWithGoldNameAndEmblem) {
    // The choice is kept in a static field, so it outlives the screen. Opening the screen must
    // forget it, or the missing picture would not be noticed below.
    GuildLayer::picFile = "5.png";  // of an earlier try
    game.server.visit([](World& world) {
        world.account.set_userid("2002");
        world.player.set_userid("2002");
        world.player.set_username("Robin");
    });
    enterWithoutGuild();
    press(GuildLayer::Create);
    // Returns the complaint on show after closing it, or an empty string when there is none and
    // the founding has gone out.
    auto refusal = [&] {
        game.tapPicture("guild/create.png");
        game.wait(1);
        for (const char* text :
             {"You do not have enough gold. (200,000)", "Please type something first.", "Please choose a picture."})
            if (game.showsText(text)) {
                game.closeMessage();
                return std::string(text);
            }
        return std::string();
    };
    // One below the price and then the price itself. Gold is checked before the name and the name
    // before the picture, so each complaint appears once the one before it is settled.
    baseInfo.gameUserInfo["game_gold"] = "199999";
    EXPECT_EQ(refusal(), "You do not have enough gold. (200,000)");
    baseInfo.gameUserInfo["game_gold"] = "200000";
    EXPECT_EQ(refusal(), "Please type something first.");
    type({400, 485}, "Dawn");
    EXPECT_EQ(refusal(), "Please choose a picture.");
    press(CreateGuildLayer::EmblemTag + 3);
    // The later choice replaces the earlier one, so 19.png is sent.
    press(CreateGuildLayer::EmblemTag + 19);
    EXPECT_EQ(refusal(), "");

    EXPECT_EQ(last(201).guild().name(), "Dawn");
    EXPECT_EQ(last(201).guild().picfile(), "19.png");
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "0");
    game.server.visit([](World& world) { EXPECT_EQ(world.player.gamegold(), 0); });
    game.waitForText("Members 1");
    EXPECT_TRUE(game.showsText("Dawn"));
    EXPECT_TRUE(game.showsText("Robin")) << "whose guild it is";
    EXPECT_TRUE(stage::findTag(GuildLayer::ManagerMode));
}

TEST_F(GuildTest, AnswersWhoWantsToJoin) {
    // A guild id of his own shows that the request takes it from the application.
    game.server.visit([](World&) { Guilds::get().applicants[0].set_guildid("12"); });
    enter();
    press(GuildLayer::Applications);
    pressInRow("Bernard_1234", GuildLayer::Accept);
    EXPECT_EQ(last(215).guildapply().guildid(), "12") << "which he has applied to";
    EXPECT_TRUE(stage::findPicture("guild/approvepic.png"));
    EXPECT_FALSE(offers("Bernard_1234", GuildLayer::Refuse));
    game.server.refuse(2, 215, 9999);
    pressInRow("Kestrel", GuildLayer::Refuse);
    game.closeMessage();
    EXPECT_TRUE(offers("Kestrel", GuildLayer::Refuse)) << "can be answered again";
    press(GuildLayer::MyGuild);
    // Seven members and the one just accepted. The refusal that failed changes nothing.
    EXPECT_TRUE(game.showsText("Members 8"));
    press(GuildLayer::Applications);
    EXPECT_FALSE(game.showsText("Bernard_1234"));
    EXPECT_FALSE(stage::findPicture("guild/approvepic.png"));
}

TEST_F(GuildTest, ApplicationsAreMarkedWhileSomebodyWaits) {
    game.server.visit([](World&) { Guilds::get().applicants.resize(2); });
    game.signIn();
    // The mark in the hall follows this count, which comes with the town's news, so the test waits
    // for it before going on.
    game.waitUntil("the town's news", [] { return baseInfo.tipCounts["guildapply_count"] == 2; });
    game.goTo(NextScene::Guild);
    game.wait(1);
    const auto isMarked = [] {
        return stage::findPicture("common/alert.png", stage::findTag(GuildLayer::Applications));
    };
    // The count goes from 2 to 1 to 0, and a refusal lowers it as much as an acceptance does. The
    // mark must last until the second answer.
    for (const char* name : {"Bernard_1234", "Kestrel"}) {
        EXPECT_TRUE(isMarked()) << name;
        press(GuildLayer::Applications);
        pressInRow(name, name == std::string("Kestrel") ? GuildLayer::Refuse : GuildLayer::Accept);
        press(GuildLayer::MyGuild);
    }
    EXPECT_FALSE(isMarked());
}

TEST_F(GuildTest, WritesTheNoticeAndKeepsWhatWasNotTouched) {
    enter();
    press(GuildLayer::Notice);
    const std::string motto = "A safe place for every ship. Please bring your own boat.";
    type({400, 340}, "Sleep");
    answer("Save");
    EXPECT_EQ(last(210).guild().notice(), "Sleep");
    // Notice and description travel in one request, so the one she did not touch must be sent as
    // it was.
    EXPECT_EQ(last(210).guild().description(), motto);
    EXPECT_FALSE(game.showsText("Save"));

    // The dialog first reads the guild with 206. Without that text Save is not offered, since it
    // would overwrite what she has not seen.
    game.server.refuse(2, 206, 9999);
    press(GuildLayer::Notice);
    game.closeMessage();
    EXPECT_FALSE(game.showsText("Save"));
    game.tapPicture("common/close.png");
    game.wait(1);
    press(GuildLayer::AllGuilds);
    EXPECT_TRUE(game.showsText("Ravenwatch")) << "the way out is open";
}

TEST_F(GuildTest, AllGuildsShowTheMottoThatTheChairmanHasJustWritten) {
    enter();
    // Loads the list with the old motto first. The second visit must not show that copy again.
    press(GuildLayer::AllGuilds);
    press(GuildLayer::MyGuild);
    press(GuildLayer::Notice);
    type({400, 470}, "Ahoy");
    answer("Save");
    press(GuildLayer::AllGuilds);
    EXPECT_TRUE(game.showsText("Ahoy"));
}

TEST_F(GuildTest, AGuildThatIsFoundedLateIsOpenedAllTheSame) {
    foundInVain();
    game.server.release(2, 201);
    game.wait(1);
    EXPECT_TRUE(game.showsText("Dawn"));
    EXPECT_TRUE(game.showsText("Members 1"));
    press(GuildLayer::AllGuilds);
    EXPECT_FALSE(stage::findTag(GuildLayer::Create));
}

TEST_F(GuildTest, AGuildIsFoundedAsHeHasDesignedItThoughTheLineIsMissingForAMoment) {
    enterWithoutGuild();
    press(GuildLayer::Create);
    // What goes out once the line is back must still carry both the name and the emblem.
    askWithoutLine(game, 1, [this] { sign("Dawn"); });
    game.waitForText("Members 1");
    EXPECT_TRUE(game.showsText("Dawn"));
    EXPECT_EQ(last(201).guild().picfile(), "3.png");
}

TEST_F(GuildTest, AGuildWhoseFoundingIsNotHeardOfIsOpened) {
    enterWithoutGuild();
    // The server founds the guild, but an empty reply counts as none. The game has to find out for
    // itself that the guild exists.
    game.server.spoil(2, 201, [](std::string& reply) { reply.clear(); });
    found("Dawn");
    game.closeMessage();
    game.waitForText("Members 1", 2);
    EXPECT_TRUE(game.showsText("Dawn"));
}

TEST_F(GuildTest, AGuildWhoseFoundingIsLostOnASlowLineIsOpened) {
    enterWithoutGuild();
    game.server.slowDown(2);
    // No answer comes at all and the others are slow, hence the much longer limit for the wait
    // below.
    game.server.lose(2, 201);
    found("Dawn");
    game.closeMessage();
    game.waitForText("Members 1", 40);
    EXPECT_TRUE(game.showsText("Dawn"));
}

TEST_F(GuildTest, AGuildWhoseFoundingIsLostInSilenceIsPaidForOnce) {
    game.server.visit([](World& world) {
        world.player.clear_guildid();
        // Enough for two guilds, so a second payment would be possible and would leave 100000. The
        // 300000 expected below prove that one was made.
        world.player.set_gamegold(500'000);
    });
    enter();
    const auto design = [this] {
        press(GuildLayer::Create);
        type({400, 485}, "Dawn");
        press(CreateGuildLayer::EmblemTag + 3);
    };
    payAgainAfterSilence(game, 2, 201, design, [this] { game.tapPicture("guild/create.png"); });
    game.waitForText("Members 1");
    EXPECT_TRUE(game.showsText("Dawn"));
    game.server.visit([](World& world) { EXPECT_EQ(world.player.gamegold(), 300'000); });
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "300000");
}

TEST_F(GuildTest, NobodyFoundsASecondGuild) {
    foundInVain();
    // The form is opened while the first founding is still unanswered. Once that answer has come,
    // signing the form must not send another 201.
    press(GuildLayer::Create);
    game.server.release(2, 201);
    game.wait(1);
    sign("Dusk");
    game.wait(1);
    EXPECT_EQ(count(201), 1);
    EXPECT_TRUE(game.showsText("Dawn"));
}

TEST_F(GuildTest, AGuildThatIsFoundedDuringASearchIsOpenedAfterIt) {
    foundInVain();
    game.server.hold(2, 207);
    press(GuildLayer::Search);
    answer("OK");
    // The founding is answered while the search is still waiting. The guild must not be forgotten
    // when the result of the search comes in.
    game.server.release(2, 201);
    game.wait(1);
    game.server.release(2, 207);
    game.waitForText("Members 1");
}

TEST_F(GuildTest, ListsFollowALateAnswerWhereTheyStand) {
    enter();
    press(GuildLayer::ManagerMode);
    answerLate(216, [this] {
        pressInRow("林间风", GuildLayer::Promote);
        answer("OK");
    });
    EXPECT_TRUE(offers("林间风", GuildLayer::Demote));
    press(GuildLayer::Applications);
    const auto findNext = [] { return stage::centerOf(stage::findText("Kestrel")); };
    // The answered row keeps its place and shows a picture instead of its buttons, so the rows
    // around it must not move.
    const Point next = findNext();
    answerLate(215, [this] { pressInRow("Bernard_1234", GuildLayer::Accept); });
    EXPECT_FALSE(offers("Bernard_1234", GuildLayer::Accept));
    EXPECT_TRUE(stage::findPicture("guild/approvepic.png"));
    EXPECT_TRUE(offers("Kestrel", GuildLayer::Accept));
    EXPECT_EQ(findNext(), next) << "he may be about to tap";
}

TEST_F(GuildTest, EveryApplicantIsShownWithWhatHeWasToldThoughTheAnswersWereLost) {
    enter();
    press(GuildLayer::Applications);
    // The first two answers are held and the third comes at once, which is why no message is
    // closed after it. Each result must find its own row, whatever the order of arrival.
    game.server.hold(2, 215, 2);
    pressInRow("Bernard_1234", GuildLayer::Accept);
    game.closeMessage();
    pressInRow("Kestrel", GuildLayer::Refuse);
    game.closeMessage();
    pressInRow("石头", GuildLayer::Accept);
    game.server.release(2, 215);
    game.wait(1);
    for (const char* name : {"Bernard_1234", "Kestrel", "石头"}) EXPECT_FALSE(offers(name, GuildLayer::Refuse)) << name;
    EXPECT_TRUE(offers("Maelis", GuildLayer::Refuse));
    EXPECT_EQ(stage::countPictures("guild/approvepic.png"), 2);
    EXPECT_EQ(stage::countPictures("guild/refusepic.png"), 1);
}

TEST_F(GuildTest, OnlyWhoWasNotAcceptedUnheardCanStillBeRefused) {
    enter();
    press(GuildLayer::Applications);
    // The server has carried out the acceptance and only its answer is missing. The refusal that
    // follows comes too late, and the row must show what really happened.
    askInVain(215, [this] { pressInRow("Bernard_1234", GuildLayer::Accept); });
    pressInRow("Bernard_1234", GuildLayer::Refuse);
    EXPECT_TRUE(stage::findPicture("guild/approvepic.png")) << "he is a member";
    EXPECT_FALSE(stage::findPicture("guild/refusepic.png"));

    // This handler does nothing, so Kestrel remains an applicant. With the real one restored, he
    // can still be refused.
    game.server.answer(2, 215, [](World&, const Request&, Response&) {});
    askInVain(215, [this] { pressInRow("Kestrel", GuildLayer::Accept); });
    game.server.restore(2, 215);
    pressInRow("Kestrel", GuildLayer::Refuse);
    EXPECT_TRUE(stage::findPicture("guild/refusepic.png"));
    EXPECT_EQ(last(215).guildapply().status(), 0);
}

TEST_F(GuildTest, MembersStayOnShowUntilTheyHaveComeAnew) {
    enter();
    press(GuildLayer::ManagerMode);
    game.server.slowDown(3);
    game.server.lose(2, 216);
    pressInRow("林间风", GuildLayer::Promote);
    answer("OK");
    game.closeMessage();
    int framesWithout = 0;
    // Counts the checks that find the list without Edda. A few are allowed for the rebuilding, but
    // the old rows must stay while the slow answer is on its way.
    const auto hasNewRole = [&] {
        framesWithout += !game.showsText("Edda");
        // The text is asked for first because offers needs it on show.
        return game.showsText("林间风") && offers("林间风", GuildLayer::Demote);
    };
    game.waitUntil("the new role", hasNewRole, 40);
    EXPECT_LT(framesWithout, 10);
}

TEST_F(GuildTest, AMemberGoesOnReadingAllGuildsWhenALateAnswerComes) {
    enter();
    press(GuildLayer::ManagerMode);
    askInVain(216, [this] {
        pressInRow("林间风", GuildLayer::Promote);
        answer("OK");
    });
    press(GuildLayer::AllGuilds);
    press(GuildLayer::Search);
    type({568, 350}, "Raven");
    answer("OK");
    // The late answer concerns the members, but she is looking at a search by now. Neither the
    // members nor the unfiltered list may take its place.
    game.server.release(2, 216);
    game.wait(1);
    EXPECT_TRUE(game.showsText("Ravenwatch"));
    EXPECT_FALSE(game.showsText("Sunward"));
}

TEST_F(GuildTest, WhoLeavesOrAppliesLateIsShownTheNewList) {
    game.server.visit([](World&) { Guilds::get().members[0].set_role(3); });
    enter();
    answerLate(218, [this] {
        press(GuildLayer::Quit);
        answer("OK");
    });
    EXPECT_EQ(baseInfo.gameUserInfo.text("guild_id"), "");
    EXPECT_TRUE(stage::findTag(GuildLayer::Create));
    // The same for an application: the button must go when the late answer comes, without a new
    // visit.
    answerLate(211, [this] { pressInRow("Ravenwatch", GuildLayer::Join); });
    EXPECT_FALSE(offers("Ravenwatch", GuildLayer::Join));
}

TEST_F(GuildTest, WhatSheHasFoundStaysWhenTheAnswerToHerApplicationIsLost) {
    enterWithoutGuild();
    press(GuildLayer::Search);
    type({568, 350}, "Raven");
    answer("OK");
    // The guild lets her wait.
    game.server.answer(2, 211, [](World&, const Request&, Response&) {});
    game.server.answer(2, 207, [](World&, const Request& request, Response& reply) {
        // Each guild is copied, so the state set here marks the reply and leaves the server's own
        // list as it was.
        for (protocol::Guild guild : Guilds::get().guilds) {
            if (guild.name().find(request.guild().name()) == std::string::npos) continue;
            guild.set_state(guild.name() == "Ravenwatch");
            *reply.add_usedguild() = guild;
        }
    });
    game.server.lose(2, 211);
    pressInRow("Ravenwatch", GuildLayer::Join);
    game.closeMessage();
    game.waitForText("Applied");
    game.wait(1);
    // Raven fits Ravenwatch and Ravenwatch II but not Sunward. Its absence shows that the list was
    // read again with the name she had searched for.
    ASSERT_FALSE(game.showsText("Sunward"));
    EXPECT_FALSE(offers("Ravenwatch", GuildLayer::Join));
    EXPECT_TRUE(offers("Ravenwatch II", GuildLayer::Join));
}

TEST_F(GuildTest, EveryGuildThatSheHasAppliedToIsMarkedThoughTheAnswersWereLost) {
    // The guilds let her wait.
    std::set<std::string> applied;
    game.server.answer(
        2, 211, [&](World&, const Request& request, Response&) { applied.insert(request.guildapply().guildid()); });
    game.server.answer(2, 207, [&](World&, const Request& request, Response& reply) {
        reply.mutable_guild()->set_pagesize(3);
        for (int i = 0; i < 10; ++i) {
            protocol::Guild& guild = *reply.add_usedguild();
            // The id is the page followed by the row: page 1 holds 10 to 19 and page 2 holds 20 to
            // 29.
            guild.set_guildid(std::to_string(request.guild().page()) + std::to_string(i));
            guild.set_name("Guild " + guild.guildid());
            guild.set_state(applied.contains(guild.guildid()));
        }
    });
    enterWithoutGuild();
    game.server.hold(2, 211, 3);
    const auto apply = [this](const char* guild) {
        pressInRow(guild, GuildLayer::Join);
        game.closeMessage();
    };
    apply("Guild 10");
    apply("Guild 11");
    // Brings the second page, so that applications are open on two pages. Reading one page again
    // would leave the guilds of the other unmarked.
    for (int i = 0; i < 4; ++i) stage::drag({300, 60}, {300, 560});
    game.waitForText("Guild 29");
    stage::drag({300, 60}, {300, 400});
    game.wait(2);
    apply("Guild 29");
    game.server.release(2, 211);
    game.wait(2);
    // Guild 12 lies right beside two of these and was not applied to, so it must keep its button.
    for (const char* guild : {"Guild 10", "Guild 11", "Guild 29"})
        EXPECT_FALSE(offers(guild, GuildLayer::Join)) << guild;
    EXPECT_TRUE(offers("Guild 12", GuildLayer::Join));
}

TEST_F(GuildTest, AChairmanMayWriteTheNoticeBeforeTheMembersHaveCome) {
    // The list of members never arrives, but her right to write the notice must not depend on it.
    game.server.lose(2, 208);
    enter();
    game.closeMessage();
    press(GuildLayer::Notice);
    EXPECT_TRUE(game.showsText("Save"));
}

TEST_F(GuildTest, WhoHasLeftFindsAllGuildsThoughTheirListWasRefusedAtFirst) {
    game.server.visit([](World&) { Guilds::get().members[0].set_role(3); });
    enter();
    game.server.refuse(2, 207, 9999);
    press(GuildLayer::Quit);
    answer("OK");
    game.closeMessage();
    game.server.restore(2, 207);
    // The list is empty after the refusal, and touching the place where it belongs asks for it
    // again.
    game.tap(Point(300, 300));
    game.waitForText("Ravenwatch");
}

TEST_F(GuildTest, AfterAFailedStartAMemberStillFindsAllGuilds) {
    game.server.refuse(2, 208, 9999);
    enter();
    game.closeMessage();
    // The start has failed and no list is on its way, so this button must not go on waiting for
    // one as it does while members are being built.
    press(GuildLayer::AllGuilds);
    EXPECT_TRUE(game.showsText("Ravenwatch"));
}

TEST_F(GuildTest, AfterAFailedStartAGuildCanStillBeFounded) {
    // The failed 206 belongs to the opening of the hall. It must not leave the way to the founding
    // closed.
    game.server.refuse(2, 206, 9999);
    enterWithoutGuild();
    game.closeMessage();
    baseInfo.gameUserInfo["game_gold"] = "200000";
    found("Dawn");
    game.waitForText("Members 1");
}

TEST_F(GuildTest, AListWhoseFirstAnswerIsLostComesAllTheSame) {
    const auto loseOnce = [this](int command) {
        // Keeps back one answer and never releases it, so a repeated request gets through.
        game.server.hold(2, command, 1);
        game.goTo(NextScene::Guild);
        game.closeMessage();
    };
    enter();
    loseOnce(208);
    game.waitForText("Members 7");

    game.server.visit([](World& world) { world.player.clear_guildid(); });
    game.goTo(NextScene::Guild);
    game.waitForText("Ravenwatch");
    // Without a guild the hall needs both answers before the list appears, so each is lost in
    // turn.
    for (int command : {206, 207}) {
        loseOnce(command);
        game.waitForText("Ravenwatch");
        EXPECT_TRUE(offers("Ravenwatch", GuildLayer::Join));
        EXPECT_FALSE(stage::find<CustomMessageBox>()) << "that it failed is said once";
    }
}
