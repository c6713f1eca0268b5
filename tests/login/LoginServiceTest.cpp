// What the login service makes of the servers' answers.

#include <atomic>
#include <optional>

#include "engine/base/Clock.h"
#include "login/LoginService.h"
#include "recruit/DrawService.h"
#include "support/ServerTest.h"

// Calls LoginService directly, without a game around it, and checks what it makes of scripted
// answers. A call reports whether it could start, finish waits for it and gives its result code,
// and the test then reads baseInfo or the service's static records. Two kinds of login are
// compared: loginService replaces what was known, while renewLogin keeps what the answer leaves
// out. Tests about waiting times replace the clock, so that hours pass at once.
class LoginThreads : public ServerTest {
protected:
    LoginService* const service = LoginService::getInstance();

    // Takes the result of the call that was just started. The code it returns is 0 for success; a
    // refusal comes back as the server's number, and a missing character as 105.
    static int finish(bool started) { return ServerTest::finish<LoginService>(started); }
};

TEST_F(LoginThreads, GameLoginTakesOverTheClockAndTheTutorial) {
    setClock([] { return 2e9; });
    // Milliseconds become whole seconds, cut off towards zero: 1999 gives 1, and -1999 gives -1
    // rather than -2.
    struct {
        int64_t milliseconds;
        int seconds;
    } const waits[] = {{1999, 1}, {-1999, -1}, {0, 0}};
    for (const auto& wait : waits) {
        server.answer(9, 928, [&](World&, const Request&, Response& reply) {
            reply.set_knighttime(wait.milliseconds);
            reply.set_buymoney(300);
            // The same lesson is sent twice, first with 0 and then with 2. One entry with progress
            // 2 must remain.
            for (int state : {0, 2}) {
                reply.add_useduserguide()->set_wizardstep(4);
                reply.mutable_useduserguide()->rbegin()->set_wizardcomplete(state);
            }
        });
        ASSERT_EQ(finish(service->loginService()), 0);
        EXPECT_EQ(baseInfo.knightDrawTime, wait.seconds);
    }
    EXPECT_EQ(baseInfo.buyMoney, 300);
    EXPECT_EQ(baseInfo.guideSteps, (std::map<int, int>{{4, 2}}));

    baseInfo.knightDrawTime = 77;
    // An empty answer affects the three values differently: the knight's wait stays at 77, while
    // the price goes back to 0 and the lessons are cleared.
    server.answer(9, 928, [](World&, const Request&, Response&) {});
    ASSERT_EQ(finish(service->loginService()), 0);
    EXPECT_EQ(baseInfo.knightDrawTime, 77);
    EXPECT_EQ(baseInfo.buyMoney, 0);
    EXPECT_TRUE(baseInfo.guideSteps.empty());
}

TEST_F(LoginThreads, AFreeKnightIsNotPutOffByTheNextLogin) {
    // Of a wait of 900, 600 seconds later 300 are left, and after 3600 it is 0 rather than -2700.
    // If the server names a wait, that one counts, as with 290.
    const struct {
        int wait, passed;
        std::optional<int> told;
        int after;
    } cases[] = {{900, 3600, {}, 0}, {900, 3600, 0, 0}, {900, 600, {}, 300}, {900, 600, 290, 290}, {0, 600, {}, 0}};
    // Static, so that the clock function can read it without a capture, and atomic, because the
    // service's threads may ask for the time as well.
    static std::atomic<double> now = 2e9;
    setClock([] { return now.load(); });
    for (const auto& [wait, passed, told, after] : cases) {
        server.answer(9, 928, [&](World&, const Request&, Response& reply) {
            reply.mutable_gameuser()->set_userid("1001");
            // A told wait of 0 is sent as a 0; an empty one leaves the field out.
            if (told) reply.set_knighttime(1000 * *told);
        });
        // The wait counts from this moment, so it has to be noted before the clock is moved on.
        baseInfo.loginClockTime = nowSeconds();
        baseInfo.knightDrawTime = wait;
        now = now + passed;
        ASSERT_EQ(finish(service->renewLogin()), 0);
        EXPECT_EQ(DrawService::getKnightWait(), after) << wait << ", " << passed << (told ? ", told" : ", left out");
    }
}

TEST_F(LoginThreads, WithTheFirstLoginOfADayAllIsLearntAnew) {
    constexpr int Hour = 3600, Day = 24 * Hour;
    // The times are seconds of the server's day. From 86390, 12 seconds lead to 86402, which is 2
    // on the next day. In the last case 1 o'clock and 30 hours give 7 o'clock, a later hour than
    // before, so comparing the two hours alone would miss the new day.
    const struct {
        const char* when;
        int before, passed, told;
        bool isNewDay;
    } cases[] = {
        {"a moment later", Hour, 1, Hour + 1, false},
        {"in the evening", Hour, 20 * Hour, 21 * Hour, false},
        {"just after midnight", Day - 10, 12, 2, true},
        {"before the phone knows", Day - 10, 10, 1, true},
        {"at a later hour of the next day", Hour, 30 * Hour, 7 * Hour, true},
    };
    static std::atomic<double> now = 2e9;
    setClock([] { return now.load(); });
    for (const auto& [when, before, passed, told, isNewDay] : cases) {
        server.answer(9, 928, [&](World&, const Request&, Response& reply) {
            reply.mutable_gameuser()->set_userid("1001");
            reply.set_severtime(told);
        });
        baseInfo.loginClockTime = nowSeconds();
        baseInfo.serverTimeAtLogin = before;
        // What one round marks as unknown would otherwise still be there in the next.
        baseInfo.unknown.clear();
        now = now + passed;
        ASSERT_EQ(finish(service->renewLogin()), 0);
        EXPECT_EQ(baseInfo.unknown.contains(Belonging::Event), isNewDay) << when;
    }
}

TEST_F(LoginThreads, ARenewalThatTellsLessTakesNoLessonBack) {
    baseInfo.guideSteps = {{4, 2}, {5, 1}, {6, 1}};
    server.visit([](World& world) {
        world.guideSteps.clear();
        for (const auto& [lesson, progress] : {std::pair(5, 0), {6, 2}, {7, 1}}) {
            protocol::UserGuide& step = world.guideSteps.emplace_back();
            step.set_wizardstep(lesson);
            step.set_wizardcomplete(progress);
        }
    });
    ASSERT_EQ(finish(service->renewLogin()), 0);
    // The higher progress wins for each lesson: 5 keeps its 1 against the server's 0, and 6 rises
    // to 2. Lesson 4 stays although it was not mentioned, and 7 is added.
    EXPECT_EQ(baseInfo.guideSteps, (std::map<int, int>{{4, 2}, {5, 1}, {6, 2}, {7, 1}}));
}

TEST_F(LoginThreads, AccountWithoutACharacterIsKnownByItsIdAlone) {
    // Old values, to show that a login ending with 105 touches neither the limits nor the lessons.
    LoginService::m_consume = {{"move_num", "2"}};
    baseInfo.guideSteps = {{1, 2}};
    server.visit([](World& world) { world.player.Clear(); });
    EXPECT_EQ(finish(service->loginService()), 105);
    EXPECT_EQ(LoginService::m_gameuser, (FieldMap{{"user_id", "1001"}}));
    EXPECT_EQ(LoginService::m_user.text("user_id"), "1001");
    EXPECT_EQ(LoginService::m_consume.text("move_num"), "2");
    EXPECT_EQ(baseInfo.guideSteps.size(), 1u);
}

TEST_F(LoginThreads, EachReportOfTheTutorialRepeatsTheLostOnes) {
    server.visit([](World& world) { world.guideSteps.clear(); });
    ASSERT_EQ(finish(service->loginService()), 0);
    server.refuse(9, 105, 9999);
    EXPECT_EQ(finish(service->setStep(5, 1)), 9999);
    EXPECT_EQ(finish(service->setStep(3, 1)), 9999);
    // A refused report does not count as progress in baseInfo, yet the service remembers it for
    // the next report.
    EXPECT_FALSE(baseInfo.guideSteps.contains(3));
    server.restore(9, 105);

    server.hold(9, 105);
    ASSERT_TRUE(service->setStep(3, 2));
    EXPECT_FALSE(service->setStep(7, 1)) << "one at a time";
    server.release(9, 105);
    // The report was started above, so there is nothing left but to wait for its end.
    EXPECT_EQ(finish(true), 0);
    EXPECT_EQ(baseInfo.guideSteps[3], 2);
    EXPECT_FALSE(baseInfo.guideSteps.contains(7));

    const Request report = server.getRequests(9, 105).back();
    // Lesson 3 goes out with its newer progress 2 in place of the lost 1, and the lost lesson 5
    // goes with it. Lesson 7 was turned away and is not in the list.
    ASSERT_EQ(report.useduserguide_size(), 2);
    EXPECT_EQ(report.useduserguide(0).wizardstep(), 3);
    EXPECT_EQ(report.useduserguide(0).wizardcomplete(), 2);
    EXPECT_EQ(report.useduserguide(1).wizardstep(), 5);
}

TEST_F(LoginThreads, AReportThatIsHeardOfLateCounts) {
    server.hold(9, 105);
    ASSERT_TRUE(service->setStep(3, 1));
    // The report must have reached the server before the service gives up on it; otherwise there
    // would be no late answer to hear of.
    ASSERT_TRUE(waitFor([&] { return server.getHeldCount() == 1; }));
    service->setRun(false);
    server.release(9, 105);
    ASSERT_TRUE(waitFor([] { return ServiceBase::getWorkerCount() == 0; }));
    EXPECT_EQ(baseInfo.guideSteps[3], 1);
}

TEST_F(LoginThreads, ServersAreAddedAndTheLastUpdateCounts) {
    // getServices appends to this list, so the test has to begin with an empty one.
    baseInfo.serverList.clear();
    server.answer(1, 104, [](World&, const Request&, Response& reply) {
        reply.add_usedserver()->set_name("Aldermoor");
        reply.add_usedversionupdate()->set_updateoption("force");
        reply.add_usedversionupdate()->set_updateoption("app");
    });
    ASSERT_EQ(finish(service->getServices("1.0.0")), 0);
    // Of several updates in one answer the last one stays. An answer without any leaves the former
    // value, as the second call shows.
    EXPECT_EQ(LoginService::strSession, "app");
    server.answer(1, 104,
                  [](World&, const Request&, Response& reply) { reply.add_usedserver()->set_name("Deepholm"); });
    ASSERT_EQ(finish(service->getServices("1.0.0")), 0);
    EXPECT_EQ(LoginService::strSession, "app") << "no news";
    ASSERT_EQ(baseInfo.serverList.size(), 2u);
    EXPECT_EQ(baseInfo.serverList[1].text("name"), "Deepholm");
    EXPECT_EQ(server.getRequests(1, 104)[0].versionupdate().version(), "1.0.0");
}
