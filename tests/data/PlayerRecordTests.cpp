/*
 * Checks what the game stores for a player on the device: settings, notes, mails and card groups.
 * The tests act as different players by changing the user id, the server or the name in baseInfo,
 * and then check that nobody sees or deletes what belongs to another. Many results are compared as
 * one text in which blanks separate the rows, so an empty place shows up as an additional blank.
 */
#include "data/CommonBase.h"
#include "data/GroupBase.h"
#include "data/LocalData.h"
#include "data/MailBase.h"
#include "data/SetupBase.h"
#include "data/SqliteSetup.h"

class PlayerNotes : public LocalData {};

TEST_F(PlayerNotes, SettingIsKeptOnce) {
    EXPECT_EQ(SetupBase().getSetup("speed"), "");
    SetupBase().setSetup("speed", "1");
    // Setting a name again replaces its value, so the full list below has one entry for "speed".
    SetupBase().setSetup("speed", "3");
    SetupBase().setSetup("music", "0");
    // The row has no value at all. It reads as empty text, the same as a setting that was never
    // stored.
    SqliteSetup::execCmd("INSERT INTO ts_setup (id) VALUES ('help')");
    EXPECT_EQ(SetupBase().getSetup("help"), "");
    EXPECT_EQ(SetupBase().getAllSetup(),
              (std::map<std::string, std::string>{{"help", ""}, {"music", "0"}, {"speed", "3"}}));
}

TEST_F(PlayerNotes, NotesBelongToThePlayer) {
    // Notes that were never written read as empty text and as day 0.
    EXPECT_EQ(CommonBase().getLook("notice"), "");
    EXPECT_EQ(CommonBase().getDay("zone_notice"), 0);
    CommonBase().setLook("notice", "12");
    CommonBase().setDay("zone_notice", 5);
    CommonBase().setDay("zone_notice", 6);
    CommonBase().setDay("other", 9);
    // User 7 starts with two rows. Setting the zone replaces them by a single one and leaves user
    // 8 alone, hence the total of 2 at the end.
    execute("INSERT INTO gs_user_info VALUES ('7', 'a'), ('7', 'b'), ('8', 'c')");
    CommonBase().setLastWorldZone("2");

    baseInfo.gameUserInfo["user_id"] = "8";
    EXPECT_EQ(CommonBase().getLook("notice"), "");
    EXPECT_EQ(CommonBase().getDay("zone_notice"), 0);
    EXPECT_EQ(CommonBase().getLastWorldZone(), "c");
    CommonBase().setDay("zone_notice", 1);

    baseInfo.gameUserInfo["user_id"] = "7";
    EXPECT_EQ(CommonBase().getLook("notice"), "12");
    EXPECT_EQ(CommonBase().getDay("zone_notice"), 6);
    EXPECT_EQ(CommonBase().getDay("other"), 9);
    EXPECT_EQ(CommonBase().getLastWorldZone(), "2");
    EXPECT_EQ(column(SqliteHelper::select("SELECT COUNT(*) AS n FROM gs_user_info"), "n"), "2");
    // Two notes of user 7 and one of user 8: the second value for "zone_notice" has overwritten
    // the first.
    EXPECT_EQ(column(SqliteHelper::select("SELECT COUNT(*) AS n FROM gs_day"), "n"), "3");
}

TEST_F(PlayerNotes, MailboxHoldsTheLastInboxAndWhatWasSent) {
    MailBase mail;
    mail.copyFromServer({{{"inbox_id", "a1"}, {"receive_name", "Ann"}, {"send_name", "Bob"}, {"title", "old"}}});
    mail.delAllInboxMsg("Ann");
    // Ann also writes to herself, both in a received mail and in a sent one. The names alone thus
    // cannot tell the inbox from the outbox, yet "two" must show up only in the first and "three"
    // only in the second.
    mail.copyFromServer({{{"inbox_id", "a2"}, {"receive_name", "Ann"}, {"send_name", "Bob"}, {"title", "one"}},
                         {{"inbox_id", "a3"}, {"receive_name", "Ann"}, {"send_name", "Ann"}, {"title", "two"}}});
    mail.InsertMsg({{"send_name", "Ann"}, {"receive_name", "Ann"}, {"title", "three"}});

    const FieldMapList inbox = mail.getInboxContent("Ann");
    EXPECT_EQ(column(inbox, "title"), "one two");
    ASSERT_FALSE(inbox.empty());
    EXPECT_EQ(inbox.front().size(), 12u);
    EXPECT_TRUE(inbox.front().has("guild_id"));
    EXPECT_EQ(mail.getMailCount("Ann"), 2);
    EXPECT_EQ(mail.getMailCount("Bob"), 0);

    const FieldMapList sent = mail.getMailContent("Ann");
    ASSERT_EQ(column(sent, "title"), "three");
    EXPECT_EQ(sent.front().size(), 11u);

    // The id is that of a received mail, and deleting it as a sent one must not touch the inbox.
    mail.delOutboxMsg(inbox.front().text("msg_id"), "2");
    EXPECT_EQ(mail.getMailCount("Ann"), 2);
    // Received mails are deleted by the id that the server gave them, not by the local msg_id.
    mail.delInboxMsg("a2");
    EXPECT_EQ(column(mail.getInboxContent("Ann"), "title"), "two");
    mail.delAllOutboxMsg("Ann");
    EXPECT_EQ(mail.getMailCount("Ann"), 0);

    // A mail that cannot be stored is left out alone.
    execute(
        "CREATE TRIGGER fails BEFORE INSERT ON gs_msg WHEN NEW.title = 'nothing' BEGIN SELECT RAISE(ABORT, ''); END");
    // The trigger aborts only the statement that fails. "four" is stored because each mail has its
    // own; a single insert for the whole list would lose both.
    mail.copyFromServer(
        {{{"receive_name", "Ann"}, {"title", "nothing"}}, {{"receive_name", "Ann"}, {"title", "four"}}});
    EXPECT_EQ(column(mail.getInboxContent("Ann"), "title"), "four");
}

/// An account has one id on all servers.
TEST_F(PlayerNotes, CharactersOnTwoServersHaveTheirOwnMailboxes) {
    baseInfo.serverList = {{{"ip", "a"}, {"server_id", "1"}}, {{"ip", "b"}, {"server_id", "2"}}};
    MailBase mail;
    // Signing in calls rename with the same name twice. This ties the mailbox to the character on
    // the current server, and it also brings over mails that are still stored under a former name.
    const auto signIn = [&](const std::string& server, const std::string& name) {
        baseInfo.gameServerHost = server;
        mail.rename(name, name);
    };
    // Stores one received and one sent mail. The received one has the inbox_id 1 on both servers,
    // so deleting it on one server must spare the other.
    const auto keep = [&](const std::string& name, const std::string& title) {
        mail.copyFromServer({{{"inbox_id", "1"}, {"receive_name", name}}});
        mail.InsertMsg({{"user_id", "7"}, {"send_name", name}, {"title", title}});
    };
    // Joins the titles of the sent mails with the mail count: "mine1" is one of each, and "0" is
    // an empty mailbox.
    const auto find = [&](const std::string& name) {
        return column(mail.getMailContent(name), "title") + std::to_string(mail.getMailCount(name));
    };
    // The name stays, changes while the player is signed in, or has changed by the time of the
    // next sign-in, without a call that gives both names.
    enum Renaming { None, InTheGame, Unseen };
    // The second character has the same name as the first, an unrelated one, or the very name that
    // the first one takes later. With three ways of renaming this makes nine cases.
    for (const std::string other : {"Ann", "Bea", "Cleo"}) {
        for (const Renaming renaming : {None, InTheGame, Unseen}) {
            SCOPED_TRACE(other + std::to_string(renaming));
            // The cases share one database, and mails of the previous case would be counted again.
            execute("DELETE FROM gs_msg");
            signIn("a", "Ann");
            keep("Ann", "mine");
            signIn("b", other);
            // The mailbox on the second server starts empty, even if the character there is called
            // Ann too.
            EXPECT_EQ(find(other), "0");
            keep(other, "other");

            const std::string name = renaming == None ? "Ann" : "Cleo";
            signIn("a", renaming == Unseen ? "Cleo" : "Ann");
            if (renaming == InTheGame) mail.rename("Ann", "Cleo");
            EXPECT_EQ(find(name), "mine1");
            mail.delInboxMsg("1");
            mail.delAllOutboxMsg(name);
            EXPECT_EQ(find(name), "0");
            // Emptying the first mailbox has left the second untouched, also when both characters
            // now have the same name.
            signIn("b", other);
            EXPECT_EQ(find(other), "other1");
        }
    }
}

/// They were found by the name alone, and still are, also while the game has no list of servers.
TEST_F(PlayerNotes, MailsOfAnOlderGameAreFoundByTheName) {
    MailBase mail;
    mail.InsertMsg({{"user_id", "7"}, {"send_name", "Ann"}, {"title", "old"}});
    baseInfo.serverList = {{{"ip", "a"}, {"server_id", "1"}}, {{"ip", "b"}, {"server_id", "2"}}};
    baseInfo.gameServerHost = "b";
    // Signing in as Bea on the other server must not claim the mail, since Ann sent it. Ann gets
    // it after her own sign-in.
    mail.rename("Bea", "Bea");
    EXPECT_EQ(column(mail.getMailContent("Bea"), "title"), "");
    baseInfo.gameServerHost = "a";
    mail.rename("Ann", "Ann");
    mail.InsertMsg({{"user_id", "7"}, {"send_name", "Ann"}, {"title", "new"}});
    // The rename has to take along both mails, the one from before the sign-in and the one written
    // after it.
    mail.rename("Ann", "Cleo");
    EXPECT_EQ(column(mail.getMailContent("Cleo"), "title"), "old new");
    baseInfo.serverList.clear();
    mail.rename("Cleo", "Cleo");
    EXPECT_EQ(column(mail.getMailContent("Cleo"), "title"), "old new");
}

TEST_F(PlayerNotes, CardGroupsHaveFixedPlaces) {
    // The quote in the name has to survive being stored.
    const auto group = [](const char* id, const char* num) {
        return FieldMap{{"group_id", id},
                        {"user_id", "7"},
                        {"name", "it's " + std::string(id)},
                        {"fighting_power", "100"},
                        {"num", num}};
    };
    const auto card = [](const char* user, const char* id, const char* position) {
        return FieldMap{{"user_id", user}, {"group_id", "g0"}, {"ucard_id", id}, {"position", position}};
    };
    GroupBase groups;
    // An empty list is nothing to store and must not lead to an SQL error.
    groups.InsertGroup({});
    EXPECT_TRUE(log.empty());
    groups.InsertGroup({group("g0", "0"), group("g2", "2"), group("g8", "8")});
    groups.InsertGroupCard("",
                           {card("7", "c3", "3"), card("7", "c0", "0"), card("8", "d1", "1"), card("7", "c9", "-1")});

    // There are eight places for groups, 0 to 7, and free ones come back as empty rows. The text
    // has g0, a free place, g2 and five more free ones. The group with num 8 has no place here but
    // can still be fetched by its id.
    EXPECT_EQ(column(groups.getGroups("7"), "name"), "it's g0  it's g2     ");
    // A group has seven places for cards. The card at -1 fits none of them, and the one of user 8
    // is not shown to user 7.
    EXPECT_EQ(column(groups.getGroupCards("7", "g0"), "ucard_id"), "c0   c3   ");
    EXPECT_EQ(groups.getGroup("7", "g8").text("num"), "8");
    EXPECT_TRUE(groups.getGroup("8", "g0").empty());

    // One bad number, and none of the list is stored.
    for (const char* num : {"", "x", "1)", "1.5.2", "-"}) {
        log.clear();
        // The valid group comes first, so it would be stored if the list were written row by row.
        // The log is cleared in every round and must hold exactly one error.
        groups.InsertGroup({group("g3", "3"), group("g4", num)});
        EXPECT_EQ(log, std::vector<std::string>{"------------DATABSE ERROR 1------------"}) << num;
    }
    EXPECT_TRUE(groups.getGroup("7", "g3").empty());

    // Deletes by user, and the eight free places leave seven blanks. The card of user 8 in a group
    // of the same id stays.
    groups.DeleteGroup("7");
    EXPECT_EQ(column(groups.getGroups("7"), "name"), std::string(7, ' '));
    EXPECT_EQ(column(groups.getGroupCards("8", "g0"), "ucard_id"), " d1     ");
    // Deletes by group id whoever the owner is, so the card of user 8 goes as well.
    groups.DeleteGroupCards("g0");
    EXPECT_EQ(column(groups.getGroupCards("8", "g0"), "ucard_id"), std::string(6, ' '));
}
