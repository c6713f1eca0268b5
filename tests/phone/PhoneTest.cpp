// The library as a phone runs it: under a Java machine that checks every call across the border.

#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <numeric>
#include <set>

#include "phone/Phone.h"
#include "protocol/message.pb.h"
#include "server/GameServer.h"

namespace {

// Java sees no nodes, so this story knows where things are.
constexpr Point Title{568, 560};
constexpr Point ChannelAgrees{448, 260};
constexpr Point ChatButton{60, 40};
constexpr Point ChatField{291, 113};
constexpr Point ChatSend{728, 113};
constexpr Point ChatClose{783, 504};
constexpr Point WorldGate{932, 485};
/// A part of the town that lies beyond the edge, under the phone's black bar.
constexpr Point BesideTheTown{1223, 223};
constexpr Point SystemButton{996, 44};
constexpr Point Quit{778, 210};

class PhoneTest : public testing::Test {
protected:
    size_t count(int service, int command) const { return server.getRequests(service, command).size(); }
    bool logSays(const std::string& text) const { return phone.countInLog(text) > 0; }

    void callTooEarly() {
        for (const char* call : {"frame", "back", "backspace", "background", "foreground"}) phone.tell({call});
        phone.tell({"type", "early"});
        phone.touch("down", 0, Title);
        EXPECT_EQ(phone.countInLog("ignored: the game does not run"), 7);
    }

    void signIn() {
        phone.runUntil(
            "the game login", [&] { return count(9, 928) > 0; },
            [&] {
                phone.tap(Title);
                phone.tap(ChannelAgrees);
            });
        EXPECT_EQ(server.getRequests(9, 928)[0].user().clientuuid(), "Lantern_firefly(萤火 7)");
        phone.runUntil("the town", [&] { return count(9, 933) > 0; });
        phone.runFrames(30);
    }

    void chat() {
        phone.tap(ChatButton);
        phone.runFrames(20);
        phone.tap(ChatField);
        EXPECT_EQ(phone.countInLog("keyboard shown"), 1);
        phone.tap(ChatField);
        EXPECT_EQ(phone.countInLog("keyboard shown"), 2) << "a phone may have hidden it by itself";
        phone.tell({"type", "你好，世界🙂呀"});
        phone.tell({"backspace"});

        // A finger that the system takes away presses nothing, and the one beside it goes on.
        phone.touch("down", 1, ChatSend);
        phone.tell({"cancel", "1"});
        phone.touch("up", 1, ChatSend);
        phone.runFrames(20);
        EXPECT_EQ(count(9, 1208), 0u);
        phone.touch("down", 0, {900, 300});
        phone.touch("down", 1, ChatSend);
        phone.touch("move", 0, {950, 300});
        phone.tell({"cancel", "0"});
        phone.touch("up", 1, ChatSend);
        phone.runUntil("the chat line", [&] { return count(9, 1208) > 0; });
        EXPECT_EQ(server.getRequests(9, 1208)[0].msg().content(), "你好，世界🙂");

        phone.runFrames(20);
        phone.tap(ChatClose);
        EXPECT_TRUE(logSays("keyboard hidden"));
    }

    void leaveAndReturn() {
        const std::string town = phone.look();
        EXPECT_GT(std::set(town.begin(), town.end()).size(), 50u) << "there is nothing to be seen";
        phone.tell({"background"});
        phone.runFrames(3);
        EXPECT_TRUE(logSays("analytics: away"));
        EXPECT_FALSE(logSays("analytics: back"));
        phone.giveSurface(1422, 640);
        phone.tell({"foreground"});
        phone.runFrames(3);
        EXPECT_TRUE(logSays("analytics: back"));
        EXPECT_LT(compare(town, phone.look()), 0.3) << "the new surface shows something else";
    }

    /// The share that differs. A little always does: the town moves, and a finer surface shows more of it.
    static double compare(const std::string& picture, const std::string& other) {
        if (picture.size() != other.size()) return 1;
        auto differ = [](uint8_t a, uint8_t b) { return std::abs(a - b) > 30; };
        return std::inner_product(picture.begin(), picture.end(), other.begin(), 0.0, std::plus(), differ) /
               double(picture.size());
    }

    /// Only a game that runs again, and knows the size of its new surface, gets there.
    void visitTheMap() {
        const size_t visits = count(9, 933);
        phone.tap(BesideTheTown);
        phone.runFrames(30);
        phone.tap(WorldGate);
        phone.runFrames(40);
        EXPECT_EQ(count(9, 933), visits);
        phone.tell({"back"});
        phone.runUntil("the town again", [&] { return count(9, 933) > visits; });
        phone.runFrames(30);
    }

    void quit() {
        phone.tap(SystemButton);
        phone.runFrames(30);
        phone.tap(Quit);
        phone.tap(ChannelAgrees);
        phone.runUntil("the end", [&] { return logSays("game ended"); });
    }

    GameServer server;
    Phone phone;
};

TEST_F(PhoneTest, PlaysFromTheTitleToTheEnd) {
    callTooEarly();
    phone.install(server.getAddress());
    phone.giveSurface(711, 320);
    phone.tell({"blunder"});
    EXPECT_EQ(phone.countInLog("ignored: an argument is missing"), 5);

    signIn();
    chat();
    leaveAndReturn();
    visitTheMap();
    quit();
    EXPECT_EQ(count(9, 928), 1u) << "a new surface is no new start";

    phone.tell({"frame"});
    EXPECT_EQ(phone.switchOff(), 0);
    EXPECT_EQ(phone.countInLog("game ended"), 1);
    for (const char* complaint : {"WARNING", "FATAL", "Exception", "missing or damaged", "has no"})
        EXPECT_FALSE(logSays(complaint)) << phone.getLog();
}

}  // namespace
