#include "home/RoutineService.h"

#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

static constexpr int roundMilliseconds = 600000;

/// What is asked for one player must not be given to the next.
static void takeMove(const std::string& sid, const Response& reply) {
    if (reply.has_move() && baseInfo.gameUserInfo.text("sid") == sid)
        baseInfo.gameUserInfo["move"] = intToString(reply.move());
}

bool RoutineService::getMove() {
    const std::string sid = baseInfo.gameUserInfo.text("sid");
    if (sid.empty()) return false;
    return ask(makeRequest(9, 922), [sid](const Response& reply) { takeMove(sid, reply); });
}

int RoutineService::intervalMoveStart() {
    if (interval != 0) return 0;
    interval = roundMilliseconds;
    const int problem = UtilThread(this).threadStart();
    if (problem != 0) interval = 0;
    return problem;
}

void RoutineService::run() {
    std::unique_lock lock(baseInfo.mutex);
    const std::string sid = baseInfo.gameUserInfo.text("sid");
    lock.unlock();
    if (sid.empty()) return;

    const Response reply = sendRequest(makeRequest(9, 922), false);
    lock.lock();
    if (const int code = getResultCode(reply))
        errorCode = code;
    else
        takeMove(sid, reply);
}
