#include "frame/network/Transport.h"

#include <sys/socket.h>

#include <Poco/Exception.h>
#include <Poco/Net/SocketAddress.h>
#include <Poco/Net/StreamSocket.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ReplyLimits.h"
#include "frame/screens/ErrorManage.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

TransportLimits transportLimits;

static constexpr int serverPort = 8090;
static constexpr size_t largestReply = 64 << 20;
static constexpr double LongestRenewal = 4;

static thread_local bool leftPhone = false;

static bool carriesSession(const Request& request) {
    return request.service() != protocol::SERVICE_1 && request.cmd() != protocol::CMD_928 &&
           request.cmd() != protocol::CMD_100;
}

/// Returns the session that the request belongs to. A login carries none, but may be there to renew one.
static std::string addSession(Request& request) {
    std::lock_guard lock(baseInfo.mutex);
    const std::string& sid = baseInfo.gameUserInfo.text("sid");
    if (!carriesSession(request)) return sid;
    request.set_sid(sid);
    request.set_loginuserid(baseInfo.gameUserInfo.text("user_id"));
    return sid;
}

static std::string getHost(bool useLoginServer) {
    std::lock_guard lock(baseInfo.mutex);
    return useLoginServer ? baseInfo.loginServerHost : baseInfo.gameServerHost;
}

static std::string exchange(const std::string& host, const Request& request) {
    char prefix[5];
    int length = 0;
    const std::string body = request.SerializeAsString();
    writeVarint32(static_cast<int>(body.size()), prefix, &length);
    const std::string frame = std::string(prefix, length) + body;

    auto timespan = [](double seconds) { return Poco::Timespan(static_cast<Poco::Timespan::TimeDiff>(seconds * 1e6)); };
    Poco::Net::StreamSocket socket;
    socket.connect(Poco::Net::SocketAddress(host, serverPort), timespan(transportLimits.connectSeconds));
    socket.setSendTimeout(timespan(transportLimits.silenceSeconds));
    socket.setReceiveTimeout(timespan(transportLimits.silenceSeconds));

    // A server that hangs up must not end the game with a signal.
    for (size_t sent = 0; sent < frame.size();)
        sent += socket.sendBytes(frame.data() + sent, static_cast<int>(frame.size() - sent), MSG_NOSIGNAL);
    leftPhone = true;
    socket.shutdownSend();

    std::string reply;
    char block[8192];
    while (int count = socket.receiveBytes(block, sizeof block)) {
        reply.append(block, count);
        if (reply.size() > largestReply) throw Poco::DataException("reply too long");
    }
    return reply;
}

static bool parseReply(const std::string& reply, Response& response) {
    int prefix = 0;
    const int size = static_cast<int>(reply.size());
    const int length = readVarint32(reply.data(), size, &prefix);
    // A reply that lost its end would otherwise be read from its own prefix on.
    if (length < 0 || length > size - prefix) return false;
    if (!response.ParseFromArray(reply.data() + size - length, length)) return false;
    boundReply(response);
    return true;
}

/// Many requests may learn at once that the session is over; the player is sent to the login screen once.
static void returnToLogin(const std::string& sid, bool wasCarried) {
    if (baseInfo.gameUserInfo.text("sid") != sid) return;
    baseInfo.gameUserInfo["sid"].clear();
    if (!wasCarried && FactorManage::isAtTitle()) return;
    FactorManage::switchScene(NextScene::Login);
    ErrorManage::showErrorMsg(errors::SessionOver);
}

static Response makeLostReply() {
    Response response;
    response.set_status(protocol::STATUS_4);
    response.set_errorcode(errors::NoReply);
    return response;
}

/// A server may know only one session a player. As the game signs in anew, it ends the one before itself, and what
/// still comes with that is not heard: as if it had never left the phone, it is to be asked again.
static void excuseOldSession(const std::string& sid, Response& response) {
    std::lock_guard lock(baseInfo.mutex);
    const std::string& now = baseInfo.gameUserInfo.text("sid");
    if (response.errorcode() != errors::SessionOver || sid.empty() || now.empty()) return;
    const bool isRenewing = baseInfo.renewalStart > 0;
    if (now == sid && !isRenewing) return;
    // Then the new session may be lost, too.
    if (isRenewing && clockTime() - baseInfo.renewalStart > LongestRenewal)
        return response.set_errorcode(errors::SessionLost);
    response = makeLostReply();
    leftPhone = false;
}

Response sendRequest(Request request, bool useLoginServer) {
    const std::string sid = addSession(request);
    Response response;
    bool usable = false;
    try {
        usable = parseReply(exchange(getHost(useLoginServer), request), response);
    } catch (const Poco::Exception& problem) {
        logLine("%s", problem.displayText().c_str());
    } catch (const std::exception& problem) {
        logLine("%s", problem.what());
    }
    if (!usable) response = makeLostReply();
    excuseOldSession(request.sid(), response);
    if (response.errorcode() == errors::SessionOver)
        Director::get().postToUiThread([sid, wasCarried = !request.sid().empty()] { returnToLogin(sid, wasCarried); });
    return response;
}

bool hasLeftPhone() {
    return leftPhone;
}

Request makeRequest(int service, int command) {
    Request request;
    request.set_service(static_cast<protocol::Service>(service));
    request.set_cmd(static_cast<protocol::Command>(command));
    return request;
}

int getResultCode(const Response& reply) {
    if (reply.status() == protocol::STATUS_1) return 0;
    return reply.errorcode() > 0 ? reply.errorcode() : errors::NoReply;
}

void writeVarint32(int value, char* buffer, int* length) {
    *length = 0;
    if (!buffer) return;
    unsigned rest = value;
    for (; rest > 0x7F; rest >>= 7) buffer[(*length)++] = static_cast<char>(rest | 0x80);
    buffer[(*length)++] = static_cast<char>(rest);
}

int readVarint32(const char* data, int size, int* consumed) {
    *consumed = 0;
    if (size <= 4) return -1;
    unsigned value = 0;
    for (int i = 0; i < 10 && i < size; ++i) {
        const unsigned byte = static_cast<unsigned char>(data[i]);
        if (i < 5) value |= (byte & 0x7F) << (7 * i);
        if (byte < 0x80) {
            *consumed = i + 1;
            return static_cast<int>(value);
        }
    }
    return -1;
}

long long nowSeconds() {
    return clockSeconds();
}
