/*
 * Asks the server for the player's move and belongings and books the answers in baseInfo. The
 * one-off getMove and the timed run send the same request and share makeReader, which remembers
 * the session as it was before asking. For belongings, learn picks request and reader, and a
 * belonging leaves baseInfo.unknown only once its reply is booked.
 */
#include "home/RoutineService.h"

#include <utility>

#include "arena/ArenaService.h"
#include "cards/CardBooking.h"
#include "cards/CardService.h"
#include "cards/GroupService.h"
#include "events/EventService.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"
#include "shop/EquipmentService.h"
#include "story/DemontowerService.h"

static constexpr int roundMilliseconds = 600000;

/// For the reply to what is asked now. It must not be given to the next player, nor take away what this one has bought
/// meanwhile.
static auto makeReader() {
    // The whole record is copied when the request is made. If move was "50" then and "30" when the
    // reply comes, the texts differ and the reply is dropped.
    return [before = baseInfo.gameUserInfo](const Response& reply) {
        FieldMap& player = baseInfo.gameUserInfo;
        if (player.text("sid") == before.text("sid") && player.text("move") == before.text("move"))
            player["move"] = intToString(reply.move());
    };
}

bool RoutineService::getMove() {
    return !baseInfo.gameUserInfo.text("sid").empty() && ask(makeRequest(9, 922), makeReader());
}

bool RoutineService::learn(Belonging belonging) {
    const auto learn = [=, this](Request request, const Read& take) {
        request.mutable_gameuser()->set_userid(baseInfo.gameUserInfo.text("user_id"));
        // A failed reply changes nothing, so the belonging stays in baseInfo.unknown. A good one
        // is read first and struck off after.
        const Hear hear = [=](const Response& reply, int code) {
            if (code != 0) return;
            take(reply);
            baseInfo.unknown.erase(belonging);
        };
        return exchange(std::move(request), false, hear, {}, Effect::Learns);
    };
    switch (belonging) {
        case Belonging::Event:
            return learn(makeRequest(3, 301), [](const Response& reply) {
                EventService::readEvent(reply);
                // Asked from within the reader, because hasEventCard is looked at after the
                // event's reply has been read.
                if (baseInfo.hasEventCard) learnAnew({Belonging::EventCards});
            });
        case Belonging::EventCards:
            return learn(makeRequest(3, 302), EventService::readEventCards);
        case Belonging::Cards:
            return learn(makeRequest(4, 410),
                         [](const Response& reply) { bookAllCards(CardService::assembleUserCards(reply)); });
        case Belonging::Items:
            return learn(makeRequest(18, 1403), EquipmentService::readItems);
        case Belonging::Groups:
            return learn(makeRequest(10, 1011), GroupService::readGroups);
        case Belonging::Tower:
            return learn(makeRequest(24, 2000), DemontowerService::makeTowerReader());
        default:
            return learn(makeRequest(16, 1305), ArenaService::makeStandingBooking());
    }
}

void RoutineService::learnAll() {
    learnAnew({Belonging::Event, Belonging::Cards, Belonging::Items, Belonging::Groups});
    if (baseInfo.gameUserInfo.number("level") > 10) learnAnew({Belonging::Tower});
}

int RoutineService::intervalMoveStart() {
    // A nonzero interval marks the thread as started, so later logins return 0 at once. If the
    // start fails it goes back to 0, and the next call may try again.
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
    // The lock covers the reading and the booking of the session but not the request, or a slow
    // network would hold up everyone who needs baseInfo.mutex.
    lock.unlock();

    const Response reply = sendRequest(makeRequest(9, 922), false);
    lock.lock();
    if (getResultCode(reply) == 0) read(reply);
}
