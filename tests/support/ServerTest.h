#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "frame/network/Transport.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "server/GameServer.h"

/// A game that has logged in to a server of its own.
class ServerTest : public testing::Test {
protected:
    ServerTest() {
        std::lock_guard lock(baseInfo.mutex);
        baseInfo.loginServerHost = baseInfo.gameServerHost = server.getAddress();
        baseInfo.gameUserInfo = {{"sid", "s-1"}, {"user_id", "1001"}};
    }

    /// Workers and the server take their own time.
    template <class Condition>
    static bool waitFor(Condition condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }

    /// Waits for the service's request and tells how it ended.
    template <class Service>
    static int finish(bool started) {
        EXPECT_TRUE(started);
        EXPECT_TRUE(waitFor([] { return !Service::bRun; }));
        std::lock_guard lock(baseInfo.mutex);
        return Service::errorCode;
    }

    GameServer server;
};
