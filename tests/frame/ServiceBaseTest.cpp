/*
 * Checks how a service runs one request at a time in a worker thread and hands over the outcome. A
 * test server answers the requests and can hold its replies back, which fixes the order of events
 * without guessing at times. EchoService keeps the returned token in a static result, so a test
 * can tell which reply got through. The tests cover the run and used flags, the error codes,
 * exceptions, abandoned requests and a thread that cannot be started.
 */
#include "frame/network/ServiceBase.h"

#include <pthread.h>

#include "support/ServerTest.h"

/// Sends a text and keeps what the server makes of it.
template <int Number>
class EchoService : public NetworkService<EchoService<Number>> {
public:
    // One for each Number, as are the flags of the base class, so EchoService<1>, <2> and <3>
    // share no state.
    inline static std::string result;

    bool echo(const std::string& text) {
        Request request = makeRequest(9, 922);
        request.set_token(text);
        // Runs only for a reply that is accepted: after a refusal or for an abandoned request,
        // result and the player's data stay as they were.
        return this->ask(request, [](const Response& reply) {
            result = reply.token();
            ServiceBase::getUserData(reply.userdata());
            ServiceBase::getTask(reply);
        });
    }
    // Throws either in the worker's own part or in the function it returns to publish the outcome,
    // the two places where foreign code runs.
    bool stumble(bool alreadyInWorker) {
        return this->startThread([=]() -> ServiceBase::Publish {
            if (alreadyInWorker) throw std::runtime_error("in the worker");
            return []() -> int { throw std::runtime_error("in the reply"); };
        });
    }
};

using Echo = EchoService<1>;

class ServiceThreads : public ServerTest {
protected:
    ServiceThreads() {
        server.answer(
            9, 922, [](World&, const Request& request, Response& reply) { reply.set_token("re: " + request.token()); });
    }

    static bool isDone(ServiceBase* service) {
        return waitFor([=] { return !service->getRun(); });
    }

    Echo* service = Echo::getInstance();
};

TEST_F(ServiceThreads, OneRequestAtATime) {
    // Before any request the service counts as idle and used, and the error code already says
    // failure.
    EXPECT_FALSE(Echo::bRun);
    EXPECT_TRUE(Echo::bUsed);
    EXPECT_EQ(Echo::errorCode, 10000);

    // Keeps the first reply at the server, so the first request is surely still running when the
    // second is tried.
    server.hold(9, 922);
    EXPECT_TRUE(service->echo("one"));
    EXPECT_FALSE(service->echo("two"));
    EXPECT_TRUE(service->getRun());
    server.release(9, 922);
    ASSERT_TRUE(isDone(service));
    EXPECT_TRUE(service->getUsed());
    EXPECT_EQ(Echo::errorCode, 0);
    EXPECT_EQ(Echo::result, "re: one");
    EXPECT_EQ(server.getRequests(9, 922).size(), 1u);
    EXPECT_EQ(ServiceBase::getWorkerCount(), 0);
}

TEST_F(ServiceThreads, FailuresLeaveTheOldResults) {
    service->echo("good");
    ASSERT_TRUE(isDone(service));

    // Pairs of the code sent and the code shown. A refusal carrying 0 or a negative number must
    // not look like success, so both become 10000.
    const std::pair<int, int> codes[] = {{1202, 1202}, {0, 10000}, {-5, 10000}};
    for (auto [sent, shown] : codes) {
        server.refuse(9, 922, sent);
        service->echo("refused");
        ASSERT_TRUE(isDone(service));
        EXPECT_EQ(Echo::errorCode, shown);
        EXPECT_EQ(Echo::result, "re: good");
    }
}

TEST_F(ServiceThreads, NothingLeavesAWorker) {
    for (bool inWorker : {true, false}) {
        // Cleared in each round, so the 10000 below has to come from this exception.
        Echo::errorCode = 0;
        EXPECT_TRUE(service->stumble(inWorker));
        ASSERT_TRUE(isDone(service));
        EXPECT_EQ(Echo::errorCode, 10000);
    }
}

TEST_F(ServiceThreads, ServicesDoNotWaitForEachOther) {
    auto* other = EchoService<2>::getInstance();
    auto* third = EchoService<3>::getInstance();
    server.hold(9, 922);
    EXPECT_TRUE(service->echo("one"));
    EXPECT_TRUE(other->echo("two"));
    EXPECT_TRUE(third->echo("three"));
    // Three replies held at once prove that each request reached the server before any other was
    // finished.
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 3; }));
    server.release(9, 922);
    ASSERT_TRUE(isDone(service) && isDone(other) && isDone(third));
    EXPECT_EQ(Echo::result, "re: one");
    EXPECT_EQ(EchoService<2>::result, "re: two");
    EXPECT_EQ(EchoService<3>::result, "re: three");
}

TEST_F(ServiceThreads, LateAnswersAreDropped) {
    server.answer(9, 922, [](World&, const Request& request, Response& reply) {
        reply.set_token("re: " + request.token());
        // The gold tells whose reply changed the player's data: 1 for the late request, 2 for
        // another.
        reply.mutable_userdata()->set_gold(request.token() == "late" ? 1 : 2);
    });
    Echo::result = "old";
    server.hold(9, 922);
    service->echo("late");
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));

    // The screen has waited long enough.
    service->setRun(false);
    service->setErrorCode(10000);
    EXPECT_TRUE(service->getUsed());
    server.release(9, 922);
    // getRun() is already false and says nothing about the old worker. Only the worker count tells
    // when its reply has been dealt with.
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    EXPECT_EQ(Echo::errorCode, 10000);
    EXPECT_EQ(Echo::result, "old");
    EXPECT_FALSE(baseInfo.gameUserInfo.has("game_gold"));

    // Nor may the answer to one request pass for that to the next.
    server.hold(9, 922);
    service->echo("late");
    service->setRun(false);
    // The new request starts while the old worker is still out, so bRun is true again when the
    // late reply comes. That flag alone cannot tell the two apart.
    EXPECT_TRUE(service->echo("new"));
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 2; }));
    server.release(9, 922);
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    EXPECT_FALSE(service->getRun());
    EXPECT_EQ(Echo::result, "re: new");
    EXPECT_EQ(baseInfo.gameUserInfo.text("game_gold"), "2");
}

TEST_F(ServiceThreads, NoThreadLeft) {
    pthread_attr_t usual, enormous;
    // Threads made without attributes of their own take the process defaults. A stack of 2^62
    // bytes makes their creation fail, and the usual defaults are put back before the next thread
    // is needed.
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&enormous);
    pthread_attr_setstacksize(&enormous, size_t(1) << 62);  // more than any processor reaches
    pthread_setattr_default_np(&enormous);
    const bool started = service->echo("one");
    pthread_setattr_default_np(&usual);

    // The request counts as accepted, but its run is over at once, with an error code and no
    // worker counted.
    EXPECT_TRUE(started);
    EXPECT_FALSE(service->getRun());
    EXPECT_TRUE(service->getUsed());
    EXPECT_EQ(service->getErrorCode(), 2);
    EXPECT_EQ(ServiceBase::getWorkerCount(), 0);

    service->echo("two");
    ASSERT_TRUE(isDone(service));
    EXPECT_EQ(Echo::result, "re: two");
}

TEST_F(ServiceThreads, RepliesUpdateThePlayer) {
    baseInfo.gameUserInfo["move"] = "10";
    baseInfo.vipLevel = 4;
    server.answer(9, 922, [](World&, const Request&, Response& reply) {
        reply.mutable_userdata()->set_gold(120);
        // A zero that is sent counts as a value: exp becomes "0" and the VIP level falls from 4 to
        // 0. The move points, which the reply does not mention, stay at 10.
        reply.mutable_userdata()->set_cardexp(0);
        reply.mutable_userdata()->set_viplevel(0);
        reply.add_usedtask()->set_taskid(7);
        reply.mutable_usedtask(0)->set_rewardtype(4);
        reply.add_usedgetucard()->set_cardid("15231");
        reply.mutable_usedgetucard(0)->set_ucardid("u1");
    });
    service->echo("");
    ASSERT_TRUE(isDone(service));
    EXPECT_EQ(baseInfo.gameUserInfo,
              (FieldMap{{"sid", "s-1"}, {"user_id", "1001"}, {"move", "10"}, {"game_gold", "120"}, {"exp", "0"}}));
    EXPECT_EQ(baseInfo.vipLevel, 0);
    EXPECT_EQ(ServiceBase::vmapTasklist, (FieldMapList{{{"task_id", "7"}, {"reward_type", "4"}}}));
    EXPECT_EQ(ServiceBase::vmapUCardlist, (FieldMapList{{{"cardid", "15231"}, {"ucardid", "u1"}}}));

    // A reply without tasks or cards empties both lists, so nothing from the reply before is shown
    // again.
    server.answer(9, 922, [](World&, const Request&, Response&) {});
    service->echo("");
    ASSERT_TRUE(isDone(service));
    EXPECT_TRUE(ServiceBase::vmapTasklist.empty());
    EXPECT_TRUE(ServiceBase::vmapUCardlist.empty());
}
