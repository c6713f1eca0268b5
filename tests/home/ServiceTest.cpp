// What the town's services make of the server's answers, good and bad.

#include "engine/base/Clock.h"
#include "home/ChatWithService.h"
#include "home/ConsumeService.h"
#include "home/MailService.h"
#include "home/MainService.h"
#include "home/RankService.h"
#include "home/RoutineService.h"
#include "support/ServerTest.h"

// The services leave their results in static members, so a test reads them there after finish()
// has returned the code: 0 for success, otherwise the code of the refusal.
class HomeThreads : public ServerTest {};

TEST_F(HomeThreads, BadgesThatTheServerLeavesOutAreMarked) {
    server.answer(9, 933, [](World&, const Request&, Response& reply) {
        reply.set_rewardcount(3);
        // Set to 0 on purpose: whether a field is present decides, not its value. This one must
        // come out as 0, those left out as -1.
        reply.set_taskgift(0);
    });
    ASSERT_EQ(finish<MainService>(MainService::getInstance()->getBaseData()), 0);
    const std::map<std::string, int> expected{
        {"guildapply_count", -1}, {"notice_count", -1}, {"reward_count", 3}, {"task_gift", 0}, {"task_tips", -1}};
    EXPECT_EQ(MainService::iresult, expected);
}

TEST_F(HomeThreads, RewardsAreListedAndReceived) {
    server.visit([](World& world) { world.player.set_gamegold(500); });
    MainService* service = MainService::getInstance();
    ASSERT_EQ(finish<MainService>(service->getRewards("1001")), 0);
    ASSERT_EQ(MainService::vresult.size(), 2u);
    EXPECT_EQ(MainService::vresult[0].size(), 22u);
    EXPECT_EQ(MainService::vresult[0].text("reward_gold"), "3000");
    EXPECT_EQ(MainService::vresult[0].text("queen"), "0");

    ASSERT_EQ(finish<MainService>(service->receiveReward("1001", "501", 0)), 0);
    EXPECT_FALSE(MainService::iresult.contains("gold"));
    // 500 from the server's player and 3000 from the reward, although iresult holds no gold this
    // time.
    EXPECT_EQ(baseInfo.gameUserInfo.number("game_gold"), 3500) << "the session record knows at once";

    server.answer(3, 312, [](World&, const Request& request, Response& reply) {
        EXPECT_EQ(request.eventuserreward().state(), 1);
        protocol::EventUserReward& reward = *reply.mutable_eventuserreward();
        reward.set_rewardgold(7);
        reward.set_cardcount(4);
        // Differs from the card count above, so that a mix-up of the two shows: the queens further
        // down must be 4, not 9.
        reward.set_cardcounts(9);
        // The type echoes the count id of the request, so one answer serves both calls below, as
        // type 5 and as type 10.
        reward.set_rewardcardtype(std::stoi(request.eventuserreward().countid()));
        reply.add_usedgetucard()->set_cardid("15132");
    });
    // Here a field that the answer leaves out counts as 0, unlike the badges, where it is -1.
    std::map<std::string, int> amounts{{"type", 0}, {"gold", 7}, {"money", 0}, {"move", 0}, {"reel", 0}};
    ASSERT_EQ(finish<MainService>(service->receiveReward("1001", "5", 1)), 0);
    EXPECT_EQ(MainService::iresult, amounts);
    // The cards have taken the place of the two rewards listed before. A card without a ucard_id
    // still gets that column.
    EXPECT_EQ(MainService::vresult, FieldMapList({{{"card_id", "15132"}, {"ucard_id", ""}}}));
    ASSERT_EQ(finish<MainService>(service->receiveReward("1001", "10", 1)), 0);
    amounts["queen"] = 4;
    EXPECT_EQ(MainService::iresult, amounts);
}

TEST_F(HomeThreads, ARefusalEmptiesSomeListsAndKeepsOthers) {
    // Something old goes into every result first; otherwise a list that was emptied could not be
    // told from one that was never filled.
    MailService::vmapResult = RankService::m_ranktitle = MainService::vresult = {{{"old", "row"}}};
    ChatWithService::m_chatresult = RankService::vresult = {{{"old", "row"}}};
    ConsumeService::userinfo = RankService::m_ranklist = {{"old", "row"}};
    MailService::nCount = 7;
    // The first element settles the type of the list; the bare braces after it are converted to
    // the same pair.
    for (auto [service, command] :
         {std::pair(12, 1204), {12, 1207}, {9, 936}, {9, 929}, {9, 1209}, {22, 1800}, {3, 314}})
        server.refuse(service, command, 105);

    EXPECT_EQ(finish<MailService>(MailService::getInstance()->getInbox("1001")), 105);
    EXPECT_EQ(finish<MailService>(MailService::getInstance()->getMsgCount("1001")), 105);
    EXPECT_EQ(finish<RankService>(RankService::getInstance()->getRankList()), 105);
    EXPECT_EQ(finish<RankService>(RankService::getInstance()->getTotalRankByType(1)), 105);
    EXPECT_EQ(finish<ChatWithService>(ChatWithService::getInstance()->getChatWithReceive()), 105);
    EXPECT_EQ(finish<ConsumeService>(ConsumeService::getInstance()->consumeMoney(6)), 105);
    EXPECT_EQ(finish<MainService>(MainService::getInstance()->getRewards("1001")), 105);

    EXPECT_TRUE(MailService::vmapResult.empty() && RankService::m_ranktitle.empty() && RankService::m_ranklist.empty());
    EXPECT_TRUE(MainService::vresult.empty());
    // The count, the chat lines, this ranking and the user record outlast a refusal, so callers
    // must go by the code and not by whether there is a result.
    EXPECT_EQ(MailService::nCount, 7);
    EXPECT_EQ(ChatWithService::m_chatresult.size(), 1u);
    EXPECT_EQ(RankService::vresult.size(), 1u);
    EXPECT_EQ(ConsumeService::userinfo.text("old"), "row");
}

TEST_F(HomeThreads, AnAbandonedChatAnswerIsKeptBesideALaterOne) {
    auto answer = [](const char* text) {
        // Only the pointer is captured, so the text has to outlive the server's answers, as string
        // literals do.
        return [text](World&, const Request&, Response& reply) {
            protocol::Msg& line = *reply.add_usedmsg();
            line.set_content(text);
            line.set_msgtype(5);
        };
    };
    server.answer(9, 1208, answer("late"));
    server.answer(9, 1209, answer("new"));
    server.hold(9, 1208);
    ChatWithService* service = ChatWithService::getInstance();
    ASSERT_TRUE(service->getChatWithSend(5, "hello", "Mira"));
    // A service takes one request at a time: while the held one runs, the next is turned down.
    EXPECT_FALSE(service->getChatWithReceive());
    // Gives up the running request. Its worker still waits for the server, but the service accepts
    // a new call.
    service->setRun(false);

    ASSERT_EQ(finish<ChatWithService>(service->getChatWithReceive()), 0);
    server.release(9, 1208);
    // The abandoned worker writes into the same list as the later one, so the list may be read
    // only when no worker is left.
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    ASSERT_EQ(ChatWithService::m_chatresult.size(), 2u);
    // The rows stand in the order in which the answers came, not in the order of the questions.
    EXPECT_EQ(ChatWithService::m_chatresult[0].text("chatcontent"), "new");
    EXPECT_EQ(ChatWithService::m_chatresult[1].text("chatcontent"), "late");
    EXPECT_EQ(ChatWithService::m_chatresult[1].text("chatype"), "5");
}

TEST_F(HomeThreads, MoveThatIsBoughtMeanwhileStays) {
    server.hold(9, 922);
    RoutineService* service = RoutineService::getInstance();
    ASSERT_TRUE(service->getMove());
    // The same question a second way: run() does not return before the server answers, so it needs
    // a thread of its own. Both requests are then held at once.
    std::thread round([=] { service->run(); });
    EXPECT_TRUE(waitFor([&] { return server.getHeldCount() == 2; }));
    {
        // The session record is shared with the workers, so it is changed only under its mutex.
        std::lock_guard lock(baseInfo.mutex);
        baseInfo.gameUserInfo["move"] = "999";
    }
    server.release(9, 922);
    round.join();
    // The request was started above; finish() only has to wait for its end.
    EXPECT_EQ(finish<RoutineService>(true), 0);
    // Both answers were asked for before the change, so neither may overwrite it.
    EXPECT_EQ(baseInfo.gameUserInfo.text("move"), "999");
}

TEST_F(HomeThreads, MoveIsAskedForOnceARoundAndOnlyForWhoIsSignedIn) {
    // The clock function captures nothing, so time and counter must be static; they are atomic
    // because the routine's thread reads the clock while the test moves it.
    static std::atomic<double> now = 1000;
    static std::atomic<int> looks = 0;
    setClock([] { return ++looks, now.load(); });
    // Between two rounds the thread looks at the clock again and again.
    auto rests = [] { return waitFor([end = looks + 5] { return looks > end; }); };
    server.visit([](World& world) { world.player.set_move(33); });
    auto move = [] {
        std::lock_guard lock(baseInfo.mutex);
        return baseInfo.gameUserInfo.text("move");
    };
    auto asked = [&] { return server.getRequests(9, 922).size(); };
    auto signIn = [](const char* sid) {
        std::lock_guard lock(baseInfo.mutex);
        // Replaces the whole record, so the move goes too. That is why it reads as empty after the
        // sign-out below.
        baseInfo.gameUserInfo = {{"sid", sid}};
    };

    RoutineService* service = RoutineService::getInstance();
    EXPECT_EQ(service->intervalMoveStart(), 0);
    EXPECT_EQ(service->intervalMoveStart(), 0) << "the second login";
    EXPECT_TRUE(rests());
    now = now + 599;
    EXPECT_TRUE(rests());
    EXPECT_EQ(asked(), 0u);
    // 599 seconds were too few; these two make 601 and pass the limit of ten minutes.
    now = now + 2;
    EXPECT_TRUE(waitFor([&] { return move() == "33"; }));

    server.hold(9, 922);
    EXPECT_TRUE(rests());
    now = now + 600;
    EXPECT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));
    signIn("");
    EXPECT_FALSE(service->getMove());
    // This answer belongs to the player who has just left and must not be written into the new
    // record.
    server.release(9, 922);
    EXPECT_TRUE(rests());
    now = now + 600;
    EXPECT_TRUE(rests());
    EXPECT_EQ(move(), "");
    // The rounds at 1601 and 2201 asked once each; the one at 2801 found nobody signed in.
    EXPECT_EQ(asked(), 2u);

    signIn("s-2");
    EXPECT_EQ(finish<RoutineService>(service->getMove()), 0);
    EXPECT_EQ(move(), "33");
    // The stopped clock would otherwise stay in place for the tests that follow.
    setClock(nullptr);
}
