/*
 * Plays through reading, writing, answering and deleting letters in the mail window, against a
 * simulated server that can refuse, hold, spoil or lose its answers. The fixture puts three
 * letters into the server's inbox, and the tests then act through taps and typing and judge by
 * three things: the rows on the screen, the requests the server has received, and the letters kept
 * on the device. Much depends on the order of steps, since an answer has to be held or refused
 * before the tap that asks for it. Several tests open the window twice, because the first look
 * leaves a copy of the inbox that the second one shows before the server answers.
 */
#include "home/Mail.h"

#include "data/MailBase.h"
#include "frame/dialogs/CustomMessageBox.h"
#include "frame/helpers/ImageHelpers.h"
#include "home/MailService.h"
#include "home/MainLayer.h"
#include "support/Newcomer.h"
#include "support/ScreenTest.h"

namespace {

// Commands are sent in the group 12, which stands in front of them in the calls below.
enum Command { Post = 1202, OpenInbox = 1204, Burn = 1205, BurnAll = 1206, Count = 1207 };

constexpr Point ReceiverField{230, 485};
constexpr Point TitleField{230, 411};
constexpr Point BackButton{1088, 592};
Point lineOfText(int fromTop) {
    return {230, 340 - 36.0f * float(fromTop)};
}

}  // namespace

class MailTest : public ScreenTest {
protected:
    MailTest() {
        game.server.visit([](World& world) {
            world.inbox.clear();
            for (const char* name : {"Rowan", "Edda", "Bran"}) {
                protocol::Msg& mail = world.inbox.emplace_back();
                // The letter is in the list already when its size is read, so the ids run from 1
                // to 3. Edda's is "2", which the deletion tests rely on.
                mail.set_msgid(std::to_string(world.inbox.size()));
                mail.set_sendname(name);
                mail.set_receivename("Velma");
                mail.set_title(std::string("From ") + name);
                mail.set_content("Dear Velma,\r\ncome to the harbour.");
            }
        });
    }

    Mail* openMail(const std::string& receiver = "") {
        // A receiver's name opens the window as a letter to that player, an empty one opens the
        // lists.
        auto* mail = new Mail(!receiver.empty(), receiver);
        screen->addChild(mail, 100);
        game.wait(0.3f);
        return mail;
    }
    /// The button stands right of the text, in its row.
    void tapInRow(const std::string& text, const std::string& button) {
        game.waitForText(text);
        const float y = stage::centerOf(stage::findText(text)).y;
        Node* found = stage::find(
            [&](Node* node) { return stage::textOf(node) == button && std::abs(stage::centerOf(node).y - y) < 40; });
        ASSERT_TRUE(found) << button << " beside " << text;
        game.tap(found);
        game.wait(0.3f);
    }
    void write(const std::string& receiver, const std::string& title) {
        // An empty receiver leaves the field as it is, for replies and for letters whose receiver
        // was given on opening.
        if (!receiver.empty()) type(ReceiverField, receiver);
        type(TitleField, title);
        game.wait(0.5f);  // nobody writes as fast as he taps twice
    }
    // Taps through the question as well; the answer is the label of the button to tap there.
    void deleteAll(const char* answer) {
        game.tapText("Clear all");
        game.wait(0.5f);
        game.tapText(answer);
        game.wait(0.5f);
    }
    int countRows() {
        int rows = 0;
        // The search is told "no" at each node, so it walks on through the whole tree while the
        // sum grows. A row counts by its "Read" button, which is why a stamped letter no longer
        // counts.
        stage::find([&](Node* node) {
            rows += stage::textOf(node) == "Read";
            return false;
        });
        return rows;
    }
};

TEST_F(MailTest, ReadsAndAnswers) {
    openMail();
    tapInRow("From Edda", "Read");
    EXPECT_TRUE(game.showsText("Dear Velma,\r\ncome to the harbour."));
    EXPECT_FALSE(game.showsText("Send"));
    game.tapText("Reply");
    EXPECT_TRUE(game.showsText("Edda"));
    // The receiver is already filled in by the reply, so only the title is written.
    write("", "I will");
    type(lineOfText(0), "See you there.");
    game.tapText("Send");
    game.wait(0.3f);
    const protocol::Msg sent = game.lastRequest(12, Post).msg();
    EXPECT_EQ(sent.receivename(), "Edda");
    EXPECT_EQ(sent.sendname(), "Velma");
    // The letter is sent as six lines, each with its own line end: the one written and five empty
    // ones.
    EXPECT_EQ(sent.content(), "See you there.\r\n\r\n\r\n\r\n\r\n\r\n");

    // The sent one, from the list that opens now.
    tapInRow("I will", "Read");
    EXPECT_FALSE(game.showsText("Send"));
    EXPECT_FALSE(game.showsText("Reply"));
    game.tap(BackButton);
    // The server answers a posted letter with one titled "Re: ". That one belongs in the inbox and
    // must not turn up among the sent ones.
    EXPECT_FALSE(game.showsText("Re: I will"));
    game.tapText("Inbox");
    game.waitForText("From Rowan");
}

TEST_F(MailTest, HerLettersFollowHerToANameThatTheGameWasClosedOver) {
    openMail("Edda");
    write("", "Soon");
    game.tapText("Send");
    game.wait(0.3f);
    // The name changes on the server alone, so the game learns of it only by signing in again. The
    // sent letters, kept on the device under the old name, have to be found under the new one.
    game.server.visit([](World& world) { world.player.set_username("Wren"); });
    game.goTo(NextScene::Login);
    Newcomer(game).signInAgain();
    changeScreen(NextScene::Guild);
    game.wait(1);
    openMail();
    game.tapText("Sent");
    game.waitForText("Soon", 1);
}

// Guards against taking the copy for current because the number of letters is unchanged.
TEST_F(MailTest, ALetterThatHasJustComeCanBeRead) {
    Mail* mail = openMail();
    tapInRow("From Edda", "Read");
    game.tapText("Reply");
    write("", "Soon");
    game.tapText("Send");
    game.wait(0.3f);
    game.tapText("Inbox");
    // Waiting for the answer makes sure that the copy holds four letters: the first three and this
    // one.
    game.waitForText("Re: Soon");

    // One goes and one comes: there are as many as before.
    mail->removeFromParent();
    game.server.visit([](World& world) {
        // Four less Edda's plus Sunniva's is four again, so only the contents tell the new list
        // from the old.
        std::erase_if(world.inbox, [](const protocol::Msg& letter) { return letter.title() == "From Edda"; });
        world.inbox.emplace_back().set_title("From Sunniva");
    });
    openMail();
    game.waitForText("From Sunniva");
    EXPECT_FALSE(game.showsText("From Edda"));
    EXPECT_EQ(countRows(), 4);
}

TEST_F(MailTest, WritesOverSeveralLines) {
    openMail();
    game.tapText("Write");
    // An empty letter brings a message and no request, which is why the count at the end is still
    // 1.
    game.tapText("Send");
    game.closeMessage();
    write("Bernard_1234", "我们 and you");
    game.tap(lineOfText(0));
    // Past the line's end, in two languages, with a correction at the start of a line.
    std::string text;
    // 60 characters of three bytes each make 180 bytes, more than one line takes.
    for (int i = 0; i < 30; ++i) text += "我们";
    keyboard::type(text + "\nLatin line\nx");
    keyboard::backspace();
    keyboard::type("!");
    type(lineOfText(5), "Velma");
    game.tapText("Send");
    game.wait(0.3f);

    const protocol::Msg sent = game.lastRequest(12, Post).msg();
    EXPECT_EQ(sent.receivename(), "Bernard_1234");
    EXPECT_EQ(sent.title(), "我们 and you");
    std::string content = sent.content();
    // The first line end is the one that the window put in where the long text was wrapped, so it
    // must come before the end of that text.
    const size_t lineEnd = content.find("\r\n");
    EXPECT_LT(lineEnd, text.size());
    // These characters take three bytes each in UTF-8, so a break between two of them falls on a
    // multiple of three.
    EXPECT_EQ(lineEnd % 3, 0u) << "no character is cut";
    content.erase(lineEnd, 2);
    EXPECT_EQ(content, text + "\r\nLatin line!\r\n\r\n\r\nVelma\r\n");
    EXPECT_FALSE(keyboard::isOpen());
    EXPECT_EQ(game.countRequests(12, Post), 1);
}

TEST_F(MailTest, RefusedLetterStaysOnTheTable) {
    // The reference keeps the window alive after it has closed itself, so that its parent can
    // still be asked for below.
    Ref<Mail> mail = openMail("Rowan");
    EXPECT_TRUE(game.showsText("Rowan"));
    write("", "Hello");
    game.server.refuse(12, Post, 1207);
    game.tapText("Send");
    game.closeMessage();
    EXPECT_TRUE(game.showsText("Hello"));
    // A letter is kept among the sent ones only once the server has taken it, or a refused one
    // would be listed and then listed twice after the second try.
    EXPECT_TRUE(MailBase().getMailContent("Velma").empty());

    game.server.restore(12, Post);
    game.tapText("Send");
    game.wait(0.3f);
    EXPECT_EQ(game.lastRequest(12, Post).msg().receivename(), "Rowan");
    EXPECT_FALSE(mail->getParent()) << "written for one player, closed when sent";
    EXPECT_EQ(MailBase().getMailContent("Velma").size(), 1u);
}

TEST_F(MailTest, DeletesWhatTheServerLetsGo) {
    Mail* mail = openMail();
    game.server.refuse(12, Burn, 9);
    tapInRow("From Edda", "Delete");
    game.closeMessage();
    // A refused deletion changes nothing: three rows, no stamp, and the town's count still at 3.
    EXPECT_EQ(countRows(), 3);
    EXPECT_FALSE(stage::findPicture("common/delete.png"));
    EXPECT_EQ(baseInfo.mailCount, 3);

    game.server.restore(12, Burn);
    tapInRow("From Edda", "Delete");
    EXPECT_TRUE(stage::findPicture("common/delete.png"));
    EXPECT_EQ(game.lastRequest(12, Burn).msg().msgid(), "2");
    // The stamped letter stays in view without its "Read" button, so two rows are left to count.
    EXPECT_EQ(countRows(), 2);

    // The copy knows it too, before the server has answered.
    mail->removeFromParent();
    // With the server's answer held back, what the reopened window shows can only come from the
    // copy.
    game.server.hold(12, OpenInbox);
    openMail();
    EXPECT_FALSE(game.showsText("From Edda"));
    EXPECT_EQ(countRows(), 2);
    game.server.release(12, OpenInbox);
    game.wait(0.2f);
    EXPECT_EQ(countRows(), 2);

    game.server.refuse(12, BurnAll, 9);
    deleteAll("OK");
    game.closeMessage();
    EXPECT_EQ(countRows(), 2);
    game.server.restore(12, BurnAll);
    deleteAll("OK");
    EXPECT_EQ(countRows(), 0);
    EXPECT_EQ(baseInfo.mailCount, 0);
    const int burnt = game.countRequests(12, BurnAll);
    deleteAll("OK");
    EXPECT_EQ(game.countRequests(12, BurnAll), burnt) << "there is nothing to delete";
}

TEST_F(MailTest, WhatHasComeSinceTheListOpenedIsShownBeforeAllIsDeleted) {
    openMail();
    game.waitForText("From Edda");
    game.server.visit([](World& world) {
        for (const char* title : {"Help!", "No hurry"}) {
            protocol::Msg& mail = world.inbox.emplace_back(world.inbox.front());
            // The new letters are copied from the first one and would share its id, so each gets
            // one of its own.
            mail.set_msgid(title);
            mail.set_title(title);
        }
    });
    deleteAll("OK");
    // The first "Clear all" finds letters on the server that the list has not shown, 3 + 2 = 5. It
    // shows them and deletes nothing; only the second one, with all five in view, sends the
    // request.
    EXPECT_EQ(game.countRequests(12, BurnAll), 0);
    EXPECT_EQ(countRows(), 5);
    tapInRow("Help!", "Read");
    game.tap(BackButton);
    deleteAll("OK");
    EXPECT_EQ(game.countRequests(12, BurnAll), 1);
    EXPECT_EQ(countRows(), 0);
}

TEST_F(MailTest, ALetterThatIsGoneAlreadyIsStamped) {
    openMail();
    game.waitForText("From Edda");
    // Removes the second letter, Edda's, behind the open list's back.
    game.server.visit([](World& world) { world.inbox.erase(world.inbox.begin() + 1); });
    tapInRow("From Edda", "Delete");
    game.waitForText("This mail is gone already.");
    game.closeMessage();
    // A letter the server no longer has counts as deleted: it is stamped and leaves the count,
    // although the player also gets a message.
    EXPECT_TRUE(stage::findPicture("common/delete.png"));
    EXPECT_EQ(countRows(), 2);
    EXPECT_EQ(baseInfo.mailCount, 2);
}

TEST_F(MailTest, SentMailsAreThisDevicesOwn) {
    for (int i = 1; i <= 6; ++i)
        MailBase().InsertMsg({{"title", "No " + std::to_string(i)}, {"send_name", "Velma"}, {"receive_name", "Bran"}});
    openMail();
    game.tapText("Sent");
    // A finger that scrolls deletes nothing.
    const Point button = stage::centerOf(stage::findText("Delete"));
    // The finger starts on the button and lifts 60 units away, so it must count as scrolling and
    // not as a tap.
    stage::drag(button, button + Point(0, 60));
    game.wait(1);
    EXPECT_EQ(MailBase().getMailContent("Velma").size(), 6u);
    tapInRow("No 4", "Delete");
    EXPECT_EQ(MailBase().getMailContent("Velma").size(), 5u);
    deleteAll("OK");
    EXPECT_EQ(countRows(), 0);
    EXPECT_TRUE(MailBase().getMailContent("Velma").empty());
    // Sent letters are deleted on the device alone. Neither kind of deletion may reach the server,
    // or the inbox below would lose its three rows.
    EXPECT_EQ(game.countRequests(12, Burn) + game.countRequests(12, BurnAll), 0);
    game.tapText("Inbox");
    game.wait(0.3f);
    EXPECT_EQ(countRows(), 3);
}

TEST_F(MailTest, ShowsTheCopyUntilTheServerHasAnswered) {
    // Opened and closed once, only so that a copy is left on the device.
    openMail()->removeFromParent();
    game.server.refuse(12, OpenInbox, 9);
    Mail* mail = openMail();
    game.closeMessage();
    EXPECT_EQ(countRows(), 3);

    // The town may be asking it for something else.
    mail->removeFromParent();
    // The count is asked for first and stays unanswered, so the window opens while the mail
    // service is still busy with it.
    game.server.hold(12, Count);
    MailService::getInstance()->getMsgCount("1001");
    openMail();
    EXPECT_EQ(countRows(), 3);

    tapInRow("From Edda", "Read");
    // Set before the count is released, so that the look at the inbox meets it. Code 105 is how
    // the server says that the inbox is empty: the rows go without a message, and the open letter
    // stays.
    game.server.refuse(12, OpenInbox, 105);
    game.server.release(12, Count);
    game.wait(0.2f);
    EXPECT_TRUE(game.showsText("Dear Velma,\r\ncome to the harbour.")) << "an open letter stays open";
    game.tap(BackButton);
    EXPECT_EQ(countRows(), 0) << "an empty inbox is no error";
}

TEST_F(MailTest, AFirstLookThatFailedIsTakenAgainAfterALetter) {
    // There is no copy yet, so after the refusal the list has nothing to show.
    game.server.refuse(12, OpenInbox, 9);
    openMail();
    game.closeMessage();
    game.tapText("Write");
    game.server.restore(12, OpenInbox);
    // Coming back from the writing page has to ask the server anew, as no rows were ever loaded.
    game.tap(BackButton);
    game.wait(0.3f);
    EXPECT_EQ(countRows(), 3);
}

TEST_F(MailTest, AnInboxWithoutRowsIsCoveredUntilTheyCome) {
    game.server.hold(12, OpenInbox);
    openMail();
    // Neither copy nor answer is there yet, so the window is covered, and the tap on the back
    // button must not close it.
    game.tap(BackButton);
    game.waitForPicture("common/loading.png", 1);
    ASSERT_TRUE(stage::find<Mail>());
    game.server.release(12, OpenInbox);
    game.wait(0.3f);
    EXPECT_EQ(countRows(), 3);
    EXPECT_FALSE(stage::findPicture("common/loading.png"));
}

TEST_F(MailTest, WhatHeDoesWhileTheTownStillCountsHisLettersIsDone) {
    // Comes into the town with its count request held and opens the window at once, so that the
    // player's own requests meet the service while it waits.
    const auto hurryToThePostOffice = [this] {
        game.server.hold(12, Count);
        game.goTo(NextScene::Main);
        // The change of scene brings a new screen; the fixture's pointer has to follow it before
        // the window is added to it.
        screen = FactorManage::getScene()->getChildByTag(BasicScene::ScreenTag);
        return openMail();
    };
    openMail();
    game.waitForText("From Edda");  // from now on this device has a copy
    hurryToThePostOffice();
    tapInRow("From Edda", "Delete");
    game.server.release(12, Count);
    game.wait(0.5f);
    // Exactly one: the request was neither dropped while the count was pending nor sent a second
    // time.
    EXPECT_EQ(game.countRequests(12, Burn), 1);
    EXPECT_EQ(countRows(), 2);

    hurryToThePostOffice();
    game.tapText("Write");
    write("Rowan", "I come");
    game.tapText("Send");
    game.server.release(12, Count);
    game.wait(0.5f);
    EXPECT_EQ(game.countRequests(12, Post), 1);
}

TEST_F(MailTest, TwoFingersOnWriteAndReadLeaveOneLetter) {
    openMail();
    TouchDispatcher& touches = Director::get().getTouches();
    Ref<Touch> read = Touch::create(1, stage::centerOf(stage::findText("Read")));
    // The first finger goes down on "Read" before the second taps "Write", and lifts only
    // afterwards, when the list may already have given way.
    touches.began(read);
    game.tapText("Write");
    touches.ended(read);
    game.tap(lineOfText(0));
    // Two truth values that differ mean that exactly one of the two pages is open.
    EXPECT_NE(stage::findPicture("mail/write.png") != nullptr, stage::findPicture("mail/see.png") != nullptr);
}

TEST_F(MailTest, WhatIsAnsweredLateHasHappenedAllTheSame) {
    // The message is closed while the answer is still held, so the game has already given up on
    // the request when the answer arrives.
    const auto answerLate = [this](int command, const std::function<void()>& ask) {
        game.server.hold(12, command);
        ask();
        game.closeMessage();
        game.server.release(12, command);
        game.wait(0.3f);
    };
    openMail();
    answerLate(Burn, [this] { tapInRow("From Edda", "Delete"); });
    EXPECT_TRUE(stage::findPicture("common/delete.png"));
    EXPECT_EQ(countRows(), 2);

    answerLate(Post, [this] {
        game.tapText("Write");
        write("Bran", "I come");
        game.tapText("Send");
    });
    // The player is still on the writing page, as the message came instead of an answer. The late
    // answer must nevertheless file the letter as sent.
    game.tap(BackButton);
    EXPECT_TRUE(game.showsText("Re: I come"));
    game.tapText("Sent");
    game.waitForText("I come");

    game.tapText("Inbox");
    game.wait(0.3f);
    answerLate(BurnAll, [this] { deleteAll("OK"); });
    EXPECT_EQ(countRows(), 0);
}

TEST_F(MailTest, LettersThatWereDeletedWithoutAnAnswerGoFromTheList) {
    openMail();
    // The server carries out the deletion, but its reply arrives empty. The game can't tell from
    // it what happened and has to look at the list again.
    for (int command : {Burn, BurnAll}) game.server.spoil(12, command, [](std::string& reply) { reply.clear(); });
    tapInRow("From Edda", "Delete");
    game.closeMessage();
    game.waitUntil("the shorter list", [this] { return countRows() == 2; });
    deleteAll("OK");
    game.closeMessage();
    game.waitUntil("the empty list", [this] { return countRows() == 0; });
}

TEST_F(MailTest, HeDeletesTheLetterThatHeMeantAfterOneWhoseAnswerWasLost) {
    openMail();
    game.server.lose(12, Burn);
    tapInRow("From Rowan", "Delete");
    game.closeMessage();
    // The place of Edda's button is noted before the list is looked at again. If Rowan's row
    // vanished and the others moved up, the same place would hold Bran's button, and his letter,
    // "3", would be deleted.
    const Point second = stage::centerOf(stage::collect(stage::isText("Delete"))[1]);
    const int looks = game.countRequests(12, OpenInbox);
    game.waitUntil("another look", [&] { return game.countRequests(12, OpenInbox) > looks; });
    game.wait(0.1f);
    game.tap(second);
    game.wait(0.5f);
    EXPECT_EQ(game.lastRequest(12, Burn).msg().msgid(), "2");
}

TEST_F(MailTest, WhatHeHasNotAskedForFailsWithoutAWord) {
    openMail();
    game.server.lose(12, Burn);
    // The look that the game takes by itself after the lost deletion is lost as well. The player
    // did not ask for it, so no second message may appear.
    game.server.lose(12, OpenInbox);
    tapInRow("From Edda", "Delete");
    game.closeMessage();
    // Waiting ends with either outcome, so that a wrong message is noticed at once and not after
    // 40 seconds.
    const auto isTold = [] { return stage::find<CustomMessageBox>() || stage::findPicture("common/delete.png"); };
    game.waitUntil("the deleted letter", isTold, 40);
    EXPECT_FALSE(stage::find<CustomMessageBox>());
}

TEST_F(MailTest, ADoubleTapOnReplySendsNoEmptyLetter) {
    openMail();
    tapInRow("From Edda", "Read");
    const Point reply = stage::centerOf(stage::findText("Reply"));
    game.tap(reply);
    game.wait(0.2f);
    // Tapped by place, since the button itself may have gone with the first tap. Whatever stands
    // there now must not send the unwritten letter, which would bring a message.
    game.tap(reply);
    game.wait(0.5f);
    EXPECT_TRUE(game.showsText("Send"));
    EXPECT_FALSE(stage::find<CustomMessageBox>());
}

TEST_F(MailTest, ADeletionThatTheServerHasCountedAlreadyIsNotCountedAgain) {
    openMail();
    game.server.hold(12, Burn);
    tapInRow("From Edda", "Delete");
    game.closeMessage();
    // The count already lacks the deleted letter. Taking one off without checking when the answer
    // comes would make it 1.
    baseInfo.mailCount = 2;  // as the town has heard meanwhile
    game.server.release(12, Burn);
    game.wait(0.3f);
    EXPECT_EQ(baseInfo.mailCount, 2);
}

TEST_F(MailTest, OldMailsStayHisUnderANewName) {
    // Only the name on the device changes. The rows come from the copy, as the inbox is held, so
    // the copy must not be lost with the old name.
    baseInfo.gameUserInfo["user_name"] = "Vesna";
    openMail()->removeFromParent();
    game.server.hold(12, OpenInbox);
    openMail();
    EXPECT_EQ(countRows(), 3);
}

TEST_F(MailTest, AnOpenInboxCanBeUsedAtOnce) {
    game.server.hold(12, OpenInbox, 1);
    openMail();
    game.server.release(12, OpenInbox);
    // Held again at once, so that a further look can't be what shortens the list after the
    // deletion.
    game.server.hold(12, OpenInbox);
    tapInRow("From Edda", "Delete");
    EXPECT_EQ(countRows(), 2);
}

TEST_F(MailTest, TheTownAnnouncesTheAnswerToALetter) {
    openMail();
    game.tapText("Write");
    write("Rowan", "Where are you?");
    game.tapText("Send");
    game.wait(0.3f);
    game.goTo(NextScene::Main);
    game.wait(1);
    // The server's "Re: " letter reaches the player only through the town's own count, which has
    // to put the mark on the post office.
    EXPECT_TRUE(stage::findTag(MainLayer::PostOffice - MainLayer::PlateOffset)->getChildByTag(MarkTag));
}
