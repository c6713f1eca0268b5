/*
 * Plays the chat window as a player would, by taps, drags and typing, against a test server whose
 * answers can be held back, refused or replaced. Lines get into the server's world through hear or
 * through the window's own requests, and reach the window when it asks for them or with the answer
 * to a line just sent. The window and its service are shared and outlive a screen, so several
 * tests follow one line through changes of tab, screen and session. A request has to be held
 * before Send is pressed and released only after the disturbance under test.
 */
#include "home/ChatWith.h"

#include "engine/text/EditBox.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "frame/helpers/TextHelpers.h"
#include "home/ChatWithService.h"
#include "support/LostAnswer.h"
#include "support/Newcomer.h"
#include "support/ScreenTest.h"

namespace {

// Both commands go under 9. The answer to Send can bring lines of others as well, not only the
// answer to Receive.
constexpr int Send = 1208;
constexpr int Receive = 1209;

// Points on the stage that lie inside the boxes, used both to type into them and to find them
// again in textAt. If the window's layout moves, these have to move with it.
constexpr Point ContentBox{291, 113};
constexpr Point ReceiverBox{128, 113};
constexpr Point PrivateBox{453, 113};

}  // namespace

class ChatTest : public ScreenTest {
protected:
    ChatTest() {
        // Begins without any lines, so that a test sees only those it has put there itself.
        game.server.visit([](World& world) { world.chat.clear(); });
    }

    /// Waits for the first lines too.
    void openChat() {
        // The window is shared and has to be moved to the current screen before it is opened. This
        // is why openChat can be called again after every change of screen.
        ChatWith::getInstance()->moveTo(screen, 100);
        game.wait(0.2f);
        ChatWith::getInstance()->open();
        game.wait(0.2f);
    }
    // Types as the tabs show them: 2 is News, 3 World, 4 Guild and 5 Private. The line only lies
    // on the server at first; an open window gets it the next time it asks.
    void hear(int type, const std::string& name, const std::string& text) {
        game.server.visit([&](World& world) {
            protocol::Msg& line = world.chat.emplace_back();
            line.set_msgtype(type);
            line.set_sendname(name);
            line.set_content(text);
        });
    }
    void openTab(const std::string& name) {
        game.tapText(name);
        game.wait(0.1f);
    }
    // The mark is a child of the tab's label. A tab that is not on the stage counts as unmarked.
    static bool isMarked(const std::string& tab) {
        Node* label = stage::findText(tab);
        return label && label->getChildByTag(MarkTag);
    }
    void pressSend() {
        // The pause sets this press apart from the one before, since a second tap that follows at
        // once does not count as a new one.
        game.wait(0.6f);
        game.tapText("Send");
    }
    static std::string textAt(Point point) {
        Node* box = stage::find(
            [&](Node* node) { return dynamic_cast<EditBox*>(node) && node->getStageBox().contains(point); });
        // A missing box gives a text of its own, so a test that expects an empty box fails when
        // there is none at all.
        return box ? static_cast<EditBox*>(box)->getText() : "(no box)";
    }
};

TEST_F(ChatTest, EveryChannelHasItsTab) {
    hear(3, "Rowan", "hello world");
    hear(4, "Edda", "guild tonight");
    hear(4, "Edda", "at nine");
    hear(5, "Bran", "psst");
    hear(2, "", "Servers rest at noon");
    // No tab belongs to type 6, so this line must not turn up in any of them.
    hear(6, "Bran", "from nowhere");
    openChat();
    EXPECT_TRUE(game.showsText("hello world"));
    EXPECT_TRUE(game.showsText("Free (12)"));
    // World is the tab that opens first, so its lines count as seen, while the other three have
    // lines nobody has looked at.
    EXPECT_FALSE(isMarked("World"));
    for (const char* tab : {"Guild", "Private", "News"}) EXPECT_TRUE(isMarked(tab)) << tab;

    const struct {
        const char *tab, *line, *channel;
        bool writes;
    } tabs[] = {
        {"Guild", "guild tonight", "[Guild]", true},
        {"Private", "psst", "[Private]", true},
        {"News", "Servers rest at noon", "[News]", false},
        {"World", "hello world", "[World]", true},
    };
    // World comes last although it was open at first, so every step is a real change of tab and
    // World is also tried on the way back.
    for (const auto& [tab, line, channel, writes] : tabs) {
        openTab(tab);
        EXPECT_TRUE(game.showsText(line)) << tab;
        EXPECT_TRUE(game.showsText(channel)) << tab;
        EXPECT_EQ(game.showsText("Send"), writes) << tab;
        EXPECT_FALSE(isMarked(tab)) << tab;
        EXPECT_FALSE(game.showsText("from nowhere"));
    }

    hear(4, "Edda", "are you coming?");
    // Longer than the window waits between two questions for new lines, so at least one more
    // answer has come in.
    game.wait(11);
    EXPECT_TRUE(isMarked("Guild")) << "seen once, and new lines again";

    game.tapPicture("common/close.png");
    EXPECT_FALSE(game.showsText("hello world"));
    // Counted after closing, so a single question within the next 30 seconds would show.
    const int asked = game.countRequests(9, Receive);
    game.wait(30);
    EXPECT_EQ(game.countRequests(9, Receive), asked) << "a closed window asks for nothing by itself";
}

TEST_F(ChatTest, SaysWhatIsToBeSaidToWhomItConcerns) {
    const struct {
        const char *tab, *guild, *receiver, *text;
        int chatType;  // 0: nothing is sent
    } cases[] = {
        {"World", "7", "", "hello", 3},  {"World", "7", "", "", 0},         {"Guild", "7", "", "大家好 all", 4},
        {"Guild", "", "", "anyone?", 0}, {"Private", "7", "Bran", "hi", 5}, {"Private", "7", "Velma", "me", 0},
    };
    openChat();
    for (const auto& [tab, guild, receiver, text, chatType] : cases) {
        // Set anew for each row, because the window decides by the player's own guild_id whether a
        // guild line may go out at all.
        baseInfo.gameUserInfo["guild_id"] = guild;
        openTab(tab);
        const bool toOne = tab == std::string("Private");
        if (toOne) type(ReceiverBox, receiver);
        type(toOne ? PrivateBox : ContentBox, text);
        const int before = game.countRequests(9, Send);
        pressSend();
        // The second tap follows at once and must add nothing: the count below rises by one where
        // a line is sent and by none where it is not.
        game.tapText("Send");
        game.wait(0.2f);
        EXPECT_EQ(game.countRequests(9, Send) - before, chatType ? 1 : 0) << tab << text;
        const bool lacksGuild = tab == std::string("Guild") && !*guild;
        EXPECT_EQ(game.showsText("You are not in a guild."), lacksGuild);
        if (lacksGuild) game.closeMessage();
        if (!chatType) continue;
        const protocol::Msg line = game.lastRequest(9, Send).msg();
        EXPECT_EQ(line.msgtype(), chatType);
        EXPECT_EQ(line.content(), text);
        EXPECT_EQ(line.receivename(), receiver);
        EXPECT_TRUE(game.showsText(text));
        EXPECT_EQ(textAt(toOne ? PrivateBox : ContentBox), "") << tab;
    }
    EXPECT_EQ(textAt(ReceiverBox), "") << "nobody writes to himself";
    openTab("World");
    // Three of the six cases are sent, but only the one in World uses up a free line: 12 becomes
    // 11.
    EXPECT_TRUE(game.showsText("Free (11)"));
}

TEST_F(ChatTest, AnAnswerThatNamesNoFreeLinesLeavesNone) {
    openChat();
    EXPECT_TRUE(game.showsText("Free (12)"));
    // An answer without the number must count as 0 and not leave the earlier 12 standing.
    game.server.answer(9, Receive, [](World&, const Request&, Response&) {});
    game.wait(11);
    EXPECT_TRUE(game.showsText("Free (0)"));
}

TEST_F(ChatTest, TapOnALineBeginsAPrivateChat) {
    hear(3, "Velma", "my own line");
    hear(3, "Rowan", "who trades?");
    openChat();
    // Velma is the player. A tap on a line of one's own leads nowhere, so World with its other
    // lines stays open.
    game.tapText("my own line");
    EXPECT_TRUE(game.showsText("who trades?"));

    const Point line = stage::centerOf(stage::findText("who trades?"));
    stage::drag(line, line + Point(0, 40));
    EXPECT_TRUE(game.showsText("who trades?")) << "scrolling is no tap";
    game.tapText("who trades?");
    EXPECT_FALSE(game.showsText("who trades?"));
    EXPECT_EQ(textAt(ReceiverBox), "Rowan");

    type(PrivateBox, "I do");
    pressSend();
    game.waitForText("I will think about it.", 15);
    EXPECT_TRUE(game.showsText("Rowan : "));
}

TEST_F(ChatTest, ATapThatTremblesSpeaksToWhoseLineItHasLandedOn) {
    for (const char* name : {"Rowan", "Edda", "Bran"}) hear(3, name, std::string("I am ") + name);
    openChat();
    // The finger lands 5 from the middle of the line and is lifted 20 from it. A line is 30 high,
    // so it comes down on the named one and ends beyond its edge; the one touched first has to
    // count.
    for (const auto& [name, way] : {std::pair("Edda", 15.f), {"Rowan", -15.f}}) {
        const Point line = stage::findText(std::string("I am ") + name)->getParent()->getStageBox().center();
        stage::drag(line + Point(0, way / 3), line + Point(0, way * 4 / 3), 2);
        EXPECT_EQ(textAt(ReceiverBox), name);
        game.wait(0.5f);
        openTab("World");
    }
}

TEST_F(ChatTest, ItClosesWhileItsLinesStillRun) {
    for (int i = 0; i < 60; ++i) hear(3, "Rowan", "line " + std::to_string(i));
    openChat();
    // Three steps make a fast drag, and the tap on the button follows without a wait, so the list
    // is still moving when the window closes.
    stage::drag({300, 480}, {300, 250}, 3);
    stage::tap(stage::findPicture("common/close.png"));
    EXPECT_FALSE(game.showsText("Send"));
}

TEST_F(ChatTest, ADoubleTapOnALineSpeaksToWhoSaidIt) {
    hear(3, "Rowan", "who trades?");
    // The private tab is full of Bran's lines, so the second tap falls on one of them. Rowan must
    // stay the receiver all the same.
    for (int lines = 0; lines < 12; ++lines) hear(5, "Bran", "psst");  // wherever he taps
    openChat();
    const Point line = stage::centerOf(stage::findText("who trades?"));
    game.tap(line);
    game.wait(0.2f);
    game.tap(line);
    EXPECT_TRUE(game.showsText("psst"));
    EXPECT_EQ(textAt(ReceiverBox), "Rowan");
}

TEST_F(ChatTest, ALineThatComesUnderAFingerWaitsUntilItIsLifted) {
    for (int i = 0; i < 20; ++i) hear(3, "Rowan", "line " + std::to_string(i));
    hear(3, "Edda", "who trades?");
    openChat();
    TouchDispatcher& touches = Director::get().getTouches();
    // The finger goes straight to the dispatcher, so that eleven seconds can pass between touching
    // and lifting. Bran's line arrives meanwhile; shown at once, it could push another line under
    // the finger.
    const Ref<Touch> finger = Touch::create(1, stage::centerOf(stage::findText("who trades?")));
    touches.began(finger);
    hear(3, "Bran", "I am new here");
    game.wait(11);
    touches.ended(finger);
    EXPECT_EQ(textAt(ReceiverBox), "Edda");
    openTab("World");
    EXPECT_TRUE(game.showsText("I am new here"));
}

TEST_F(ChatTest, WhatWasNotSentCanBeSentAgain) {
    openChat();
    type(ContentBox, "first");
    // A refused line stays in its box, so that it can be sent again without typing it anew.
    game.server.refuse(9, Send, 601);
    pressSend();
    game.closeMessage();
    EXPECT_EQ(textAt(ContentBox), "first");

    game.server.restore(9, Send);
    game.server.hold(9, Send);
    pressSend();
    // After this time the player gets a message although the request is still open: bRun stays
    // true and the text stays in the box.
    game.wait(7);
    EXPECT_TRUE(ChatWithService::bRun);
    game.closeMessage();
    EXPECT_EQ(textAt(ContentBox), "first");
    game.server.release(9, Send);
    game.waitForText("Velma : ", 11);  // heard all the same, as the next new lines tell

    // An answer leaves alone what has been typed since.
    game.server.hold(9, Send);
    // The box still holds "first", which goes out once more. The answer may empty the box only if
    // that text is still in it, and by then it says "second".
    pressSend();
    game.wait(1);
    type(ContentBox, "second");
    game.server.release(9, Send);
    game.wait(0.5f);
    EXPECT_EQ(game.lastRequest(9, Send).msg().content(), "first");
    EXPECT_EQ(textAt(ContentBox), "second");
}

TEST_F(ChatTest, AHalfWrittenLineIsThereWhenHeComesBackToItsTab) {
    openChat();
    // World and Guild have their box at the same place, yet each tab keeps its own draft. The
    // tab's name serves as the text, so a draft that strays into another tab is recognised below.
    for (const auto& [tab, box] : {std::pair("World", ContentBox), {"Guild", ContentBox}, {"Private", PrivateBox}}) {
        openTab(tab);
        EXPECT_EQ(textAt(box), "") << "to be said to others";
        game.wait(0.5f);  // nobody writes as fast as he taps twice
        type(box, tab);
    }
    openTab("News");
    for (const auto& [tab, box] : {std::pair("World", ContentBox), {"Guild", ContentBox}, {"Private", PrivateBox}}) {
        openTab(tab);
        EXPECT_EQ(textAt(box), tab);
    }
}

TEST_F(ChatTest, ALineThatComesWithTheAnswerToHisOwnIsMarked) {
    openChat();
    // Opening Private takes away any mark it has, and World comes last because the lines below are
    // typed there.
    for (const char* seen : {"Private", "World"}) openTab(seen);
    // Needs World to be the open tab when it is called. It leaves for News while the answer is
    // held, so whatever the answer brings arrives unseen.
    const auto sayAndLookAway = [this] {
        type(ContentBox, "hello");
        game.server.hold(9, Send);
        pressSend();
        openTab("News");
        game.server.release(9, Send);
        game.wait(0.2f);
    };
    sayAndLookAway();
    EXPECT_FALSE(isMarked("World")) << "his own";
    openTab("World");
    // From here on the answer to Send brings only a private line of Bran's, so a mark on Private
    // has to come from this answer and not from a question for new lines.
    game.server.answer(9, Send, [](World&, const Request&, Response& reply) {
        protocol::Msg& line = *reply.add_usedmsg();
        line.set_msgtype(5);
        line.set_sendname("Bran");
        line.set_content("psst");
    });
    sayAndLookAway();
    EXPECT_TRUE(isMarked("Private"));
}

TEST_F(ChatTest, ALineWaitsForNewOnesThatAreOnTheirWay) {
    openChat();
    // The question for new lines hangs, and bRun shows that the service is busy. What is said now
    // has to wait for it, keep the channel it was said in though Guild is open by then, and go out
    // once for two presses.
    game.server.hold(9, Receive);
    game.wait(11);
    ASSERT_TRUE(ChatWithService::bRun);
    type(ContentBox, "hello");
    for (int press = 0; press < 2; ++press) pressSend();
    openTab("Guild");
    game.server.release(9, Receive);
    game.wait(0.5f);
    EXPECT_EQ(game.countRequests(9, Send), 1);
    EXPECT_EQ(game.lastRequest(9, Send).msg().msgtype(), 3) << "to whom it was said";
    openTab("World");
    EXPECT_TRUE(game.showsText("hello"));
}

TEST_F(ChatTest, WhoSpeaksFastIsHeardToTheEndAndEachLineOnce) {
    openChat();
    // The first line is still unanswered when the second is typed. Four presses have to make two
    // requests, one for each line, and the second request may go only after the first.
    game.server.hold(9, Send);
    for (const char* line : {"first", "second"}) {
        type(ContentBox, line);
        for (int press = 0; press < 2; ++press) pressSend();
    }
    game.server.release(9, Send);
    game.wait(0.5f);
    ASSERT_EQ(game.countRequests(9, Send), 2);
    EXPECT_EQ(game.lastRequest(9, Send).msg().content(), "second");
    EXPECT_TRUE(game.showsText("first"));
    EXPECT_EQ(textAt(ContentBox), "");
}

TEST_F(ChatTest, LinesKeepTheirOrderThoughThePhoneHasNoneForAMoment) {
    const std::vector<std::string> lines{"first", "second", "third"};
    openChat();
    disconnect();
    for (const std::string& line : lines) {
        type(ContentBox, line);
        game.wait(0.6f);
        // The connection comes back just before the last line is sent, so "third" could overtake
        // the two that are still waiting.
        if (line == lines.back()) reconnect(game);
        game.tapText("Send");
    }
    game.wait(2);
    std::vector<std::string> heard;
    for (const Request& request : game.server.getRequests(9, Send)) heard.push_back(request.msg().content());
    EXPECT_EQ(heard, lines);
}

TEST_F(ChatTest, GoesWithThePlayerFromScreenToScreen) {
    const struct {
        const char* text;
        bool throughAnother;
    } cases[] = {{"on my way", false}, {"the long way", true}};
    openChat();
    // The answer is held until the player stands on another screen. Each round ends with the
    // window open there, which is where the next one begins to type.
    for (const auto& [text, throughAnother] : cases) {
        game.wait(1);
        type(ContentBox, text);
        game.server.hold(9, Send);
        pressSend();
        // A screen without a chat takes the old one with it.
        if (throughAnother) {
            changeScreen(NextScene::Draw);
            game.wait(1);
        }
        changeScreen(NextScene::Arena);
        ChatWith::getInstance()->moveTo(screen, 100);
        game.wait(0.2f);
        // Moving the window to a new screen leaves it closed until open is called.
        EXPECT_FALSE(game.showsText("Send"));
        game.server.release(9, Send);
        game.wait(0.2f);
        ChatWith::getInstance()->open();
        EXPECT_EQ(textAt(ContentBox), "");
        EXPECT_TRUE(game.showsText(text));
    }

    // The button is alive again, even when the screen changed right after it was pressed.
    game.wait(1);
    type(ContentBox, "last");
    pressSend();
    changeScreen(NextScene::Guild);
    game.wait(1);
    openChat();
    type(ContentBox, "and again");
    // Tapped directly, because the waits since the last press have already been long enough.
    game.tapText("Send");
    game.wait(0.2f);
    EXPECT_EQ(game.lastRequest(9, Send).msg().content(), "and again");
    EXPECT_TRUE(game.showsText("last"));

    // Unlike a change of screen, end drops the lines and drafts, so nothing passes from one player
    // to the next.
    ChatWith::end();
    openChat();
    EXPECT_FALSE(game.showsText("last")) << "the next player finds an empty window";
}

TEST_F(ChatTest, WhatHeHasSaidGoesOutThoughHeHasGoneWhereNobodyChats) {
    const auto sayAndLeave = [this](std::initializer_list<const char*> lines) {
        // Held first, so that no line is answered before the window is closed and the screen has
        // changed.
        game.server.hold(9, Send);
        for (const char* line : lines) {
            type(ContentBox, line);
            pressSend();
        }
        game.tapPicture("common/close.png");
        changeScreen(NextScene::Draw);
    };
    openChat();
    sayAndLeave({"first", "second"});
    game.wait(1);
    game.server.release(9, Send);
    game.wait(0.5f);
    EXPECT_EQ(game.countRequests(9, Send), 2);
    EXPECT_EQ(game.lastRequest(9, Send).msg().content(), "second");

    // Of 12 free lines "first" and "second" have used two. Each round takes one more, so the
    // server must have 9 left and then 8; a line that was sent twice and counted twice would leave
    // fewer.
    int freeLines = 10;
    for (float seconds : {0.1f, 1.f}) {  // while the town fades, and when it has gone
        SCOPED_TRACE(seconds);
        changeScreen(NextScene::Arena);
        game.wait(1);
        openChat();
        // The server forgets the session before the line is sent, so the line has to survive a
        // renewed session too, with its window already gone.
        game.server.dropSession();
        sayAndLeave({"third"});
        game.wait(seconds);
        game.server.release(9, Send);
        game.wait(2);
        game.server.visit([&](const World& world) { EXPECT_EQ(world.freeLines, --freeLines) << "heard once"; });
        openChat();
        EXPECT_TRUE(game.showsText("third"));
        EXPECT_EQ(textAt(ContentBox), "");
    }
}

TEST_F(ChatTest, WhoLogsOutBeforeHisLineIsAnsweredHearsNoMoreOfIt) {
    for (int frame = 0; frame < 3; ++frame) {  // answers are not looked for in each
        openChat();
        type(ContentBox, "good night");
        game.server.hold(9, Send);
        pressSend();
        game.goTo(NextScene::Composite);
        // Shifts the logout by 0, 1 or 2 frames, so that it falls at different places between two
        // looks for answers.
        game.step(frame);
        game.tapText("Log in again");
        game.waitForScene(int(NextScene::Login));
        EXPECT_FALSE(stage::find<CustomMessageBox>());
        // The answer is let go only after the logout, and the next sign-in must not be disturbed
        // by it.
        game.server.release(9, Send);
        Newcomer(game).signInAgain();
        changeScreen(NextScene::Guild);
        game.wait(1);
    }
}

TEST_F(ChatTest, ClosedWindowLetsTouchesThrough) {
    // Lies on the same screen as the window and takes every touch that reaches it, as the counted
    // number is never zero.
    struct Ground : Layer {
        bool onTouchBegan(Touch*) override { return ++touches; }
        int touches = 0;
    };
    auto* ground = make<Ground>();
    screen->addChild(ground);
    ground->registerTouch(200, true);
    openChat();
    game.tap(Point(1000, 500));
    // The open window keeps even a tap far beside its boxes from the ground. Once closed, it lets
    // through a tap right where its box was, and no keyboard opens.
    EXPECT_EQ(ground->touches, 0);
    game.tapPicture("common/close.png");
    game.tap(ContentBox);
    EXPECT_EQ(ground->touches, 1);
    EXPECT_FALSE(keyboard::isOpen());
}

TEST_F(ChatTest, TheKeyboardGoesWithItsBox) {
    openChat();
    type(ContentBox, "hello");
    openTab("Private");
    // The keyboard is looked at one frame after its box has gone.
    game.step();
    EXPECT_FALSE(keyboard::isOpen());
    type(PrivateBox, "psst");
    game.tapPicture("common/close.png");
    game.step();
    EXPECT_FALSE(keyboard::isOpen());
}

TEST_F(ChatTest, WhoReadsBackIsLeftInPeace) {
    for (int i = 1; i <= 60; ++i) hear(3, "Rowan", "line " + std::to_string(i));
    openChat();
    // Three slow drags move the list, and the wait lets it come to rest so that places can be
    // compared. A negative distance leads back to older lines: three times 150 is 450, or fifteen
    // lines of 30.
    const auto scroll = [&](float distance) {
        for (int i = 0; i < 3; ++i) stage::drag({300, 300}, {300, 300 + distance}, 30);
        game.wait(2);
    };
    const auto placeOf = [](const std::string& line) { return stage::centerOf(stage::findText(line)).y; };
    scroll(-150);
    const float place = placeOf("line 35");
    hear(4, "Edda", "guild tonight");
    game.wait(11);
    EXPECT_TRUE(isMarked("Guild"));
    EXPECT_NEAR(placeOf("line 35"), place, 0.1);
    hear(3, "Bran", "I am new here");
    // With the name this makes 84 bytes, more than the 70 that fit on one line. The place can only
    // be kept if the real height of new lines is counted and not just their number.
    hear(3, "Bran", std::string(80, '.'));
    game.wait(11);
    EXPECT_NEAR(placeOf("line 35"), place, 0.1);

    scroll(300);
    EXPECT_TRUE(game.showsText("I am new here"));
    // Back at the newest line, the list follows again, and this one appears without any scrolling.
    hear(3, "Bran", "Hello?");
    game.waitForText("Hello?", 11);

    // What he says himself he sees, and who opens the chat begins with the newest line.
    scroll(-150);
    type(ContentBox, "welcome");
    pressSend();
    game.waitForText("welcome");
    scroll(-150);
    EXPECT_FALSE(game.showsText("welcome"));
    game.tapPicture("common/close.png");
    // The list was left scrolled back, so opening the window has to take it to the end again.
    ChatWith::getInstance()->open();
    EXPECT_TRUE(game.showsText("welcome"));
}

TEST_F(ChatTest, NoLineIsCutOff) {
    const std::string names[] = {"Edda", "Bernard_1234", "山林间的风与海上的明月"};
    const std::string texts[] = {std::string(25, 'W'), "世界首领什么时候出现我们公会想一起去打好不好大家说", "ok"};
    openChat();
    openTab("Private");
    auto* table = stage::find<TableView>();
    // Pairs short and long names, in Latin and Chinese letters, with wide texts, because the name
    // and the text share the width of a line.
    for (const std::string& name : names) {
        for (const std::string& text : texts) {
            hear(5, name, text);
            // Asks for new lines at once, where waiting for the timer would take seconds for each
            // of the nine pairs.
            ChatWith::getInstance()->chatwithtimer();
            game.wait(0.2f);
            // The newest line comes last in the table, and the last label in it is the text, not
            // the name.
            Node* line = stage::findAll<Label>(table).back();
            EXPECT_EQ(stage::textOf(line), text);
            EXPECT_LE(line->getStageBox().right(), line->getParent()->getStageBox().right()) << name << ": " << text;
        }
    }
}

TEST_F(ChatTest, LongListsKeepTheirNewestLines) {
    // 70 bytes with the name fit on one line.
    hear(4, "Edda", std::string(66, '.'));
    hear(4, "Edda", std::string(67, '.'));
    for (int i = 1; i <= 250; ++i) hear(3, "Rowan", "line " + std::to_string(i));
    openChat();
    EXPECT_TRUE(game.showsText("line 250"));
    // Goes on dragging long after the end is reached: the list must stop at its newest line, and
    // below in the same way at its oldest.
    for (int i = 0; i < 60; ++i) stage::drag({300, 250}, {300, 480}, 2);
    game.wait(1);
    EXPECT_TRUE(game.showsText("line 250"));
    for (int i = 0; i < 60; ++i) stage::drag({300, 480}, {300, 250}, 2);
    game.wait(1);
    // Of 250 lines the newest 200 are kept, so the oldest one left is 51.
    EXPECT_TRUE(game.showsText("line 51"));
    EXPECT_FALSE(game.showsText("line 50"));

    openTab("Guild");
    // Measures the whole row that holds the text; 0 means there is no such line.
    const auto heightOf = [&](int length) {
        Node* text = stage::findText(std::string(length, '.'));
        return text ? text->getParent()->getSize().height : 0;
    };
    // "Edda" takes 4 bytes: 4 + 66 = 70 still fits on one line of 30, while 4 + 67 = 71 needs a
    // second and makes 60.
    EXPECT_EQ(heightOf(66), 30);
    EXPECT_EQ(heightOf(67), 60);
}
