#include "frame/network/UtilThread.h"

#include "support/ServerTest.h"

/// Does three rounds and then takes for ever over the fourth.
struct Rounds : BaseService {
    std::atomic<int> done = 0;

    void run() override {
        if (done == 3) std::this_thread::sleep_for(std::chrono::hours(1));
        ++done;
    }
};

using RoundThreads = ServerTest;

TEST_F(RoundThreads, OnlyWholeSecondsCountAsAPause) {
    auto* rounds = new Rounds;  // its thread never ends
    rounds->interval = 999;
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(UtilThread(rounds).threadStart(), 0);
    EXPECT_TRUE(waitFor([&] { return rounds->done == 3; }));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
}
