#include "home/RoutineService.h"

#include "frame/BaseInfo.h"
#include "frame/TextHelpers.h"
#include "protocol/message.pb.h"

bool RoutineService::getMove() {
    return ask(makeRequest(9, 922),
               [](const Response& reply) { baseInfo.gameUserInfo["move"] = intToString(reply.move()); });
}
