/*
 * Drives sendRequest against a local game server whose replies can be spoiled, held back or
 * refused, and checks what the game makes of them. A reply that cannot be had or read must come
 * back as an ordinary Response with an error code, so callers need no second way to learn of a
 * failure. The fixture's server and baseInfo are shared state: tests divert requests by changing
 * gameServerHost. A lost session is followed from the answer to the login screen, which opens in
 * the Director's next step. The varints that carry a length are tested without a server.
 */
#include <Poco/Net/ServerSocket.h>
#include <Poco/Net/StreamSocket.h>

#include "engine/stage/Director.h"
#include "engine/stage/Layer.h"
#include "frame/app/FactorManage.h"
#include "support/ServerTest.h"

using TransportThreads = ServerTest;

// The tests open listeners of their own at otherServer, on port 8090. None is opened at
// nobodyThere.
static const std::string otherServer = GameServer::getOwnAddress(1);
static const std::string nobodyThere = GameServer::getOwnAddress(2);

// The false sends the request to baseInfo.gameServerHost, so a test can divert it by changing that
// field.
static Response askForMove() {
    return sendRequest(makeRequest(9, 922), false);
}

static void expectNoReply(const Response& reply) {
    EXPECT_EQ(reply.status(), protocol::STATUS_4);
    EXPECT_EQ(reply.errorcode(), 10000);
    EXPECT_EQ(getResultCode(reply), 10000);
}

TEST_F(TransportThreads, ReplyIsTheEndOfWhatTheServerSends) {
    server.visit([](World& world) { world.player.set_move(33); });
    EXPECT_EQ(askForMove().move(), 33);

    // The 13 new bytes go between the length byte and the message. The length still counts the
    // message alone, so the game must take that many bytes from the end, not those right after the
    // length.
    server.spoil(9, 922, [](std::string& reply) { reply.insert(1, "something new"); });
    const Response reply = askForMove();
    EXPECT_EQ(reply.move(), 33);
    EXPECT_EQ(getResultCode(reply), 0);
}

TEST_F(TransportThreads, RepliesThatMakeNoSenseAreLost) {
    // Twenty bytes of FF never end a varint, and FF FF FF FF 0F sets all 32 bits, which is -1 as
    // an int. The H of HTTP reads as length 72, but only 27 bytes follow it.
    const std::pair<const char*, std::function<void(std::string&)>> cases[] = {
        {"nothing", [](std::string& reply) { reply.clear(); }},
        {"four bytes", [](std::string& reply) { reply.resize(4); }},
        {"cut off in the middle", [](std::string& reply) { reply.resize(reply.size() / 2 + 1); }},
        {"cut off by a byte", [](std::string& reply) { reply.pop_back(); }},
        {"length 0", [](std::string& reply) { reply[0] = 0; }},
        {"length without end", [](std::string& reply) { reply.assign(20, '\xFF'); }},
        {"negative length", [](std::string& reply) { reply.replace(0, 1, "\xFF\xFF\xFF\xFF\x0F"); }},
        {"another protocol", [](std::string& reply) { reply = "HTTP/1.1 400 Bad Request\r\n\r\n"; }},
        {"more than a phone can hold", [](std::string& reply) { reply.append(65 << 20, 'x'); }},
    };
    for (const auto& [name, spoil] : cases) {
        SCOPED_TRACE(name);
        server.spoil(9, 922, spoil);
        expectNoReply(askForMove());
    }
}

TEST_F(TransportThreads, ServersThatCannotBeReachedOrFallSilent) {
    const std::string address = server.getAddress();
    transportLimits = {0.3, 0.3};

    // The server takes the request and keeps its answer back, so the time limit has to end the
    // wait.
    server.hold(9, 922);
    expectNoReply(askForMove());
    server.release(9, 922);

    baseInfo.gameServerHost = nobodyThere;
    expectNoReply(askForMove());
    baseInfo.gameServerHost = "no such name";
    expectNoReply(askForMove());

    // A server too busy to take anybody: its queue is full, and further calls ring on.
    Poco::Net::ServerSocket busy(Poco::Net::SocketAddress(otherServer, 8090), 1);
    // Eight callers are more than the backlog of 1 takes. connectNB does not wait, or this loop
    // could hang itself. The vector must outlive the request, because its sockets close with it.
    std::vector<Poco::Net::StreamSocket> queue(8);
    for (auto& caller : queue) caller.connectNB(busy.address());
    baseInfo.gameServerHost = otherServer;
    expectNoReply(askForMove());

    baseInfo.gameServerHost = address;
    EXPECT_EQ(getResultCode(askForMove()), 0);
}

TEST_F(TransportThreads, ServerHangsUpWhileTheGameStillSends) {
    Poco::Net::ServerSocket rude(Poco::Net::SocketAddress(otherServer, 8090));
    std::thread hangUp([&] { rude.acceptConnection().close(); });
    baseInfo.gameServerHost = otherServer;
    Request request = makeRequest(9, 922);
    // 32 MiB do not fit into the socket buffers, so the game is still writing when the other end
    // closes.
    request.set_token(std::string(32 << 20, 'x'));
    expectNoReply(sendRequest(request, false));
    hangUp.join();
}

TEST_F(TransportThreads, SessionGoesWithEveryRequestButTheLogin) {
    struct {
        int service, command;
        bool session;
    } const cases[] = {{9, 922, true}, {23, 1900, true}, {1, 104, false},
                       {1, 99, false}, {9, 928, false},  {9, 100, false}};
    for (const auto& [service, command, session] : cases) {
        SCOPED_TRACE(std::to_string(service) + "/" + std::to_string(command));
        // A refusal will do as the answer, since the test looks at the request that the server
        // recorded.
        server.refuse(service, command, 1);
        sendRequest(makeRequest(service, command), false);
        const auto requests = server.getRequests(service, command);
        ASSERT_EQ(requests.size(), 1u);
        EXPECT_EQ(requests[0].has_sid(), session);
        EXPECT_EQ(requests[0].has_loginuserid(), session);
        EXPECT_EQ(requests[0].sid(), session ? "s-1" : "");
        EXPECT_EQ(requests[0].loginuserid(), session ? "1001" : "");
    }

    // Without user info the request still carries the sid field, and looking the values up must
    // not insert empty entries into the map.
    baseInfo.gameUserInfo.clear();
    askForMove();
    EXPECT_TRUE(server.getRequests(9, 922).back().has_sid());
    EXPECT_TRUE(baseInfo.gameUserInfo.empty());
}

TEST_F(TransportThreads, FlagChoosesTheServer) {
    baseInfo.gameServerHost = nobodyThere;
    EXPECT_EQ(getResultCode(sendRequest(makeRequest(9, 922), true)), 0);
    expectNoReply(askForMove());
}

TEST_F(TransportThreads, LostSessionLeadsToTheLoginOnce) {
    FactorManage::switchScene(NextScene::Main);
    Director::get().step(0);
    server.refuse(9, 922, 3);
    EXPECT_EQ(askForMove().errorcode(), 3);
    // Two refusals arrive before the next step and must lead to one login screen.
    EXPECT_EQ(askForMove().errorcode(), 3);
    EXPECT_EQ(FactorManage::getScene()->getTag(), int(NextScene::Main)) << "screens change on the UI thread only";
    Director::get().step(0);
    Scene* login = FactorManage::getScene();
    EXPECT_EQ(login->getTag(), int(NextScene::Login));
    EXPECT_EQ(baseInfo.gameUserInfo.text("sid"), "");

    // What still runs in the background has no session now, and must not start the login screen again.
    askForMove();
    Director::get().step(0);
    EXPECT_EQ(FactorManage::getScene(), login);

    // A late answer to the old session says nothing about the new one.
    baseInfo.gameUserInfo["sid"] = "s-1";
    // This request leaves with s-1 and is refused, but the step that handles the refusal finds s-2
    // and must leave it alone.
    askForMove();
    baseInfo.gameUserInfo["sid"] = "s-2";
    Director::get().step(0);
    EXPECT_EQ(baseInfo.gameUserInfo.text("sid"), "s-2");
    EXPECT_EQ(FactorManage::getScene(), login);
    Director::get().clear();
}

TEST(Varint, ReadsWhatItWrites) {
    // Seven bits go into each byte, lowest first, and the top bit says that more follow. 300 is 2
    // * 128 + 44, so it gives 0x2C with the top bit set, AC, and then 02.
    const std::pair<int, std::string> cases[] = {
        {0, std::string(1, '\0')},
        {127, "\x7F"},
        {300, "\xAC\x02"},
        {2097152, "\x80\x80\x80\x01"},
        {0x7FFFFFFF, "\xFF\xFF\xFF\xFF\x07"},
    };
    for (const auto& [value, bytes] : cases) {
        char buffer[5];
        int length = -1;
        writeVarint32(value, buffer, &length);
        EXPECT_EQ(std::string(buffer, length), bytes);
        int consumed = -1;
        EXPECT_EQ(readVarint32((bytes + "rest").data(), int(bytes.size()) + 4, &consumed), value);
        EXPECT_EQ(consumed, int(bytes.size()));
        // Fewer than five bytes are turned down even when they hold a whole varint, as in the
        // first four cases.
        EXPECT_EQ(readVarint32(bytes.data(), std::min<int>(bytes.size(), 4), &consumed), -1);
        EXPECT_EQ(consumed, 0);
        writeVarint32(value, nullptr, &length);
        EXPECT_EQ(length, 0);
    }
}

TEST(Varint, LongerOnesKeepTheirLowestBits) {
    int consumed = 0;
    // Here -1 is the value, the lowest 32 of 64 set bits. Only consumed tells it from a failure,
    // which leaves 0 in the test above.
    EXPECT_EQ(readVarint32("\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\x01", 10, &consumed), -1);
    EXPECT_EQ(consumed, 10);
    // The last byte adds 1 << 35, which is beyond 32 bits, so 1 remains.
    EXPECT_EQ(readVarint32("\x81\x80\x80\x80\x80\x01", 6, &consumed), 1);
    EXPECT_EQ(consumed, 6);
    EXPECT_EQ(readVarint32("\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\x01", 11, &consumed), -1);
}
