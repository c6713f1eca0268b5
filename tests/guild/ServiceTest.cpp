// What the guild service sends, and what it makes of the answers.

#include "guild/GuildService.h"
#include "support/ServerTest.h"

// Shares the one GuildService of the program. What the service learns lies in its static members,
// such as vresult and nMaxPage, so they still hold the results of an earlier call until another
// one replaces them. finish yields the code of the answer, 0 where the call succeeded.
class GuildThreads : public ServerTest {
protected:
    // Sees just the latest request of that command, so it must be asked before the same command
    // goes out again, as 215 does for delApply and passApply.
    Request sent(int command) { return server.getLastRequest(2, command); }
    GuildService* service = GuildService::getInstance();
};

TEST_F(GuildThreads, CommandsNameWhoActsAndWhomTheyAreAbout) {
    ASSERT_EQ(finish<GuildService>(service->upRole("1001", "3", "1004")), 0);
    EXPECT_EQ(sent(216).guildmember().userid(), "1004");
    EXPECT_EQ(sent(216).guildmember().handlersid(), "1001");
    EXPECT_EQ(sent(216).guildmember().guildid(), "3");
    ASSERT_EQ(finish<GuildService>(service->downRole("1001", "1002")), 0);
    EXPECT_EQ(sent(217).guildmember().userid(), "1002");
    EXPECT_EQ(sent(217).guildmember().handlersid(), "1001");
    EXPECT_FALSE(sent(217).guildmember().has_guildid());
    ASSERT_EQ(finish<GuildService>(service->delMember("3", "1001", "1005")), 0);
    EXPECT_EQ(sent(204).guildmember().userid(), "1005");
    // Here the one who acts goes into uid, while role changes name him in handlersid.
    EXPECT_EQ(sent(204).guildmember().uid(), "1001");
    ASSERT_EQ(finish<GuildService>(service->transferGuild("3", "1001", "1002")), 0);
    EXPECT_EQ(sent(213).guildmember().userid(), "1002");
    EXPECT_EQ(sent(213).guildmember().predecessorid(), "1001");
    ASSERT_EQ(finish<GuildService>(service->delApply("a2001", "3", "1001")), 0);
    // An unset number reads as 0 too, so only has_status proves that the zero was really sent.
    EXPECT_TRUE(sent(215).guildapply().has_status());
    EXPECT_EQ(sent(215).guildapply().status(), 0);
    ASSERT_EQ(finish<GuildService>(service->passApply("a2002", "3", "1001")), 0);
    EXPECT_EQ(sent(215).guildapply().status(), 1);
}

TEST_F(GuildThreads, OnlyTheFirstPageTellsHowManyThereAre) {
    ASSERT_EQ(finish<GuildService>(service->getAllGuilds("1001", "")), 0);
    EXPECT_EQ(GuildService::nMaxPage, 3);
    EXPECT_EQ(GuildService::vresult.size(), 10u);
    ASSERT_EQ(finish<GuildService>(service->getLimitAllGuilds(3, "1001")), 0);
    // Ten guilds on the first page and four on the third: a shorter last page must replace the
    // list, not add to it.
    EXPECT_EQ(GuildService::vresult.size(), 4u);
    EXPECT_TRUE(sent(207).guild().has_guildid());
    // This answer for page 2 names 9 pages and no guilds. The 3 from the first page must stay, and
    // the four guilds of page 3 must go.
    server.answer(2, 207, [](World&, const Request&, Response& reply) { reply.mutable_guild()->set_pagesize(9); });
    ASSERT_EQ(finish<GuildService>(service->getLimitAllGuilds(2, "1001")), 0);
    EXPECT_EQ(GuildService::nMaxPage, 3);
    EXPECT_TRUE(GuildService::vresult.empty());
}

TEST_F(GuildThreads, ARefusalEmptiesListsAndKeepsTheNotice) {
    ASSERT_EQ(finish<GuildService>(service->getNotice("1001")), 0);
    ASSERT_EQ(finish<GuildService>(service->getMyGuild("1001")), 0);
    ASSERT_EQ(finish<GuildService>(service->getMembers("3", "1001")), 0);
    EXPECT_EQ(GuildService::result.text("name"), "Silver Harbour");
    EXPECT_EQ(GuildService::vresult.size(), 7u);
    const std::string notice = GuildService::notice;
    EXPECT_FALSE(notice.empty());

    for (int command : {201, 206, 208}) server.refuse(2, command, 202);
    // Filled beforehand, so that the empty name at the end can only come from the refused
    // createGuild.
    GuildService::name = "7";
    EXPECT_EQ(finish<GuildService>(service->getNotice("1001")), 202);
    EXPECT_EQ(GuildService::notice, notice);
    EXPECT_EQ(finish<GuildService>(service->getMyGuild("1001")), 202);
    EXPECT_TRUE(GuildService::result.empty());
    EXPECT_EQ(finish<GuildService>(service->getMembers("3", "1001")), 202);
    EXPECT_TRUE(GuildService::vresult.empty());
    EXPECT_EQ(finish<GuildService>(service->createGuild("1001", "Dawn", "2.png")), 202);
    EXPECT_EQ(GuildService::name, "");
}
