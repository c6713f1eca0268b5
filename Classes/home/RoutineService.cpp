#include "home/RoutineService.h"

#include <algorithm>

#include "arena/ArenaService.h"
#include "battle/FightService.h"
#include "cards/CardBooking.h"
#include "cards/CardService.h"
#include "cards/GroupService.h"
#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentService.h"
#include "story/DemontowerService.h"

static constexpr int roundMilliseconds = 600000;

/// For the reply to what is asked now. It must not be given to the next player, nor take away what this one has bought
/// meanwhile.
static auto makeReader() {
    return [before = baseInfo.gameUserInfo](const Response& reply) {
        FieldMap& player = baseInfo.gameUserInfo;
        if (reply.has_move() && player.text("sid") == before.text("sid") && player.text("move") == before.text("move"))
            player["move"] = intToString(reply.move());
    };
}

/// To ask anew for what only the server has.
static void askScreens() {
    Director::get().postToUiThread([] {
        notices::post(FightService::ArenaNotice);
        notices::post(ServiceBase::LateNotice);
    });
}

bool RoutineService::getMove() {
    return !baseInfo.gameUserInfo.text("sid").empty() && ask(makeRequest(9, 922), makeReader());
}

bool RoutineService::getBelongings() {
    if (getWorkerCount() > 0) return false;
    Request cardRequest = makeRequest(4, 410);
    Request groupRequest = makeRequest(10, 1011);
    for (Request* request : {&cardRequest, &groupRequest})
        request->mutable_gameuser()->set_userid(baseInfo.gameUserInfo.text("user_id"));
    const bool knowsArena = baseInfo.gameUserInfo.has("fight_times");
    return startThread([=]() -> Publish {
        const Response cards = sendRequest(cardRequest, false);
        const Response items = sendRequest(makeRequest(18, 1403), false);
        const Response groups = sendRequest(groupRequest, false);
        const Response arena = knowsArena ? sendRequest(makeRequest(16, 1305), false) : Response();
        const int code = std::max({getResultCode(cards), getResultCode(items), getResultCode(groups)});
        book(code, [&] {
            baseInfo.answerLost |= !isAlone();
            if (baseInfo.answerLost) return;
            bookAllCards(CardService::assembleUserCards(cards));
            EquipmentService::readItems(items);
            GroupService::readGroups(groups);
            if (knowsArena && getResultCode(arena) == 0) ArenaService::bookStanding(arena);
            DemontowerService::outdated = true;
            askScreens();
        });
        return [code] { return code; };
    });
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
    if (baseInfo.gameUserInfo.text("sid").empty()) return;
    const auto read = makeReader();
    lock.unlock();

    const Response reply = sendRequest(makeRequest(9, 922), false);
    lock.lock();
    if (getResultCode(reply) == 0) read(reply);
}
