/*
 * Checks the channel SDK's sign-in, payment and exit questions from the game's side. Each call
 * opens a ChannelDialog; its answer comes back as a code on a foreign thread, and the callbacks
 * pass it to the UI thread, where it is stored and the Director resumed. Tests answer by tapping
 * or through the dialog itself and then wait with waitForResults, which keeps the stage running.
 * The codes gather over a test, so each check compares the whole list so far.
 */
#include <thread>

#include "engine/base/Log.h"
#include "platform/CQuovaGameSdk.h"
#include "platform/ChannelDialog.h"
#include "support/StageTest.h"

using quovagamesdk::CQuovaGameSdk;

namespace {

/// Hears the channel as the game does: on a foreign thread, handing everything over to the UI thread.
class ChannelTest : public StageTest {
protected:
    // The results are static, because the SDK takes plain functions that cannot carry an object,
    // and so they must be emptied for each test. The Director is paused, as a game waiting for the
    // channel would be; an arriving result resumes it.
    ChannelTest() {
        codes.clear();
        orderId.clear();
        Director::get().pause();
    }

    static void onResult(int code, const char*) {
        // Shows that handing over is needed: the lists are read on the UI thread without a lock,
        // so they may be changed there alone.
        EXPECT_NE(std::this_thread::get_id(), uiThread);
        Director::get().postToUiThread([code] {
            codes.push_back(code);
            Director::get().resume();
        });
    }

    static void onPaid(int code, const char* order, float amount, int, const char*) {
        // The order text is copied, because the pointer need not last beyond this call. Order and
        // amount are posted before the code, so they are there when waitForResults sees the code.
        Director::get().postToUiThread([order = std::string(order), amount] {
            orderId = order;
            paid = amount;
        });
        onResult(code, "");
    }

    // Each step lets posted work run, and the short sleep gives the foreign thread time to answer.
    // It gives up after 5000 rounds without an error of its own, so the comparison that follows
    // has to notice.
    static void waitForResults(size_t count) {
        for (int i = 0; i < 5000 && codes.size() < count; ++i) {
            step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    static inline const std::thread::id uiThread = std::this_thread::get_id();
    static inline std::vector<int> codes;
    static inline std::string orderId;
    static inline float paid = 0;
    const Point yes{448, 260};
    const Point no{688, 260};
};

TEST_F(ChannelTest, ReportsASignInAndItsEnd) {
    std::string log;
    setLogOutput([&](const std::string& line) { log += line; });
    CQuovaGameSdk::login(onResult);
    step(3);
    // Opening the question is no answer: nothing may arrive until the player has chosen.
    EXPECT_TRUE(codes.empty());
    tap(no);
    waitForResults(1);
    EXPECT_EQ(codes, (std::vector{-600}));
    EXPECT_EQ(CQuovaGameSdk::getSid(), "");
    EXPECT_FALSE(Director::get().isPaused());

    CQuovaGameSdk::login(onResult);
    tap(yes);
    EXPECT_EQ(ChannelDialog::getOpen(), nullptr);
    // Agreeing brings two results, first 0 for the sign-in and later -600 for its end, after the
    // -600 of the refusal above.
    waitForResults(3);
    EXPECT_EQ(codes, (std::vector{-600, 0, -600}));
    EXPECT_NE(CQuovaGameSdk::getSid(), "");
    // The session id must not show up in the log.
    EXPECT_EQ(log.find(CQuovaGameSdk::getSid()), std::string::npos);
    setLogOutput(nullptr);

    CQuovaGameSdk::logout();
    EXPECT_EQ(CQuovaGameSdk::getSid(), "");
}

TEST_F(ChannelTest, PaysOnceThePlayerAgrees) {
    const auto pay = [] { CQuovaGameSdk::pay(false, 6.5f, 0, "1001", "abc", "12", "", "", "10", onPaid); };
    pay();
    // The amount is shown with two decimals, so 6.5 reads 6.50.
    EXPECT_EQ(ChannelDialog::getOpen()->getQuestion(), "Pay 6.50?");
    ChannelDialog::getOpen()->answer(true);
    waitForResults(1);
    EXPECT_NE(orderId, "");
    EXPECT_EQ(paid, 6.5f);
    const std::string first = orderId;
    pay();
    ChannelDialog::getOpen()->answer(true);
    waitForResults(2);
    // Every payment needs an order number of its own, even when all its details are the same.
    EXPECT_NE(orderId, first);
    pay();
    tap(no);
    waitForResults(3);
    EXPECT_EQ(codes, (std::vector{0, 0, -500}));
}

TEST_F(ChannelTest, AnswersOnceWhateverHappensToTheDialog) {
    CQuovaGameSdk::exitSDK(onResult);
    // The displaced question is answered with -703 without a tap, and the tap on yes then belongs
    // to the second, which gives -702.
    CQuovaGameSdk::exitSDK(onResult);
    waitForResults(1);
    EXPECT_EQ(codes, (std::vector{-703})) << "a second question takes the place of the first";
    tap(yes);
    waitForResults(2);
    EXPECT_EQ(codes, (std::vector{-703, -702}));

    CQuovaGameSdk::login(onResult);
    // Paused again, so that the last check can show that the answer to a vanished dialog lets the
    // game go on.
    Director::get().pause();
    Director::get().replaceScene(Scene::create());
    waitForResults(3);
    // Time for a second answer to show up, if there were one.
    step(10);
    EXPECT_EQ(codes, (std::vector{-703, -702, -600})) << "the dialog went with its scene";
    EXPECT_FALSE(Director::get().isPaused());
}

}  // namespace
