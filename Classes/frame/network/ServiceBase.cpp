/*
 * Sends requests on threads of their own and brings the replies into the session record. The ask
 * methods wrap their callbacks for exchange, which builds a worker; startThread refuses it or
 * starts run. The worker sends the request and books the reply into the record, even if its screen
 * has given up; run then publishes it to a screen that still waits. Counters, errands and the
 * record share baseInfo.mutex, which must be recursive, as startThread can reach giveUp,
 * loseAnswer and learnAnew with it held. A service must outlive its workers, for the detached
 * threads use it.
 */
#include "frame/network/ServiceBase.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <system_error>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/stage/Director.h"
#include "frame/app/FactorManage.h"
#include "frame/helpers/TextHelpers.h"
#include "frame/network/ErrorCodes.h"
#include "frame/network/ReplyLimits.h"
#include "frame/screens/BaseLayer.h"
#include "frame/session/BaseInfo.h"
#include "protocol/message.pb.h"

FieldMapList ServiceBase::vmapTasklist;
FieldMapList ServiceBase::vmapUCardlist;

// Atomic because getWorkerCount reads it without the lock. A request that was given up counts
// until its thread ends.
static std::atomic<int> workers = 0;

// Under the session record's lock.
static unsigned requestCount = 0;
// Tells a player who signs in again from the one before, even under the same user id.
static unsigned playerCount = 0;
static int changesUnderWay = 0;
// Set when a request for a list has yielded to a change. A second change is then refused with
// NoReply until such a request ends while still awaited.
static bool listMadeWay = false;

/// The newest requests whose replies have told of a balance, a card or an elf, and that have changed it in any way.
struct NewsSources {
    // Both are request numbers, 0 for none yet. `told` never exceeds `changed`, since telling a
    // value counts as changing it.
    unsigned told = 0;
    unsigned changed = 0;
};
// Kept when the player changes: request numbers go on rising, so the next player's requests are
// newer than anything in here.
static std::map<std::string, NewsSources> newsSources;

/// One request, and for whom it was made.
struct ServiceBase::Errand {
    // Must be created under the lock, as the initializers count the request up and read the
    // session record. The copy that make_shared takes keeps its number.
    ServiceBase* service;
    Effect effect;
    int command;
    unsigned number = ++requestCount;
    unsigned player = playerCount;
    std::string userId = baseInfo.gameUserInfo.text("user_id");
    bool signedIn = !baseInfo.gameUserInfo.text("sid").empty();

    bool changes() const { return effect >= Effect::Gives; }
    bool isLogin() const { return command == protocol::CMD_928; }
    // False once the service has given up or has a newer request, even though the thread may still
    // be running.
    bool isAwaited() const { return service->getRun() && service->last.get() == this; }
    bool isOvertakenBy(unsigned other) const { return other > number && !isAwaited(); }
    bool hasPlayerLeft() const { return player != playerCount || userId != baseInfo.gameUserInfo.text("user_id"); }
};

// Set by run for its own thread and null on the others, where add and isNews then skip the
// comparison of ages. book relies on it, so it must run inside a worker.
thread_local const ServiceBase::Errand* ServiceBase::currentErrand = nullptr;
std::shared_ptr<const ServiceBase::Errand> ServiceBase::learning;

// Raising the count makes every request under way belong to a former player, so that book drops
// its reply.
void ServiceBase::forgetPlayer() {
    std::lock_guard lock(baseInfo.mutex);
    ++playerCount;
    vmapTasklist.clear();
    vmapUCardlist.clear();
}

int ServiceBase::getWorkerCount() {
    return workers;
}

void ServiceBase::learnAnew(const std::set<Belonging>& belongings) {
    std::lock_guard lock(baseInfo.mutex);
    baseInfo.unknown.insert(belongings.begin(), belongings.end());
    Director::get().postToUiThread([] {
        if (BasicScene* scene = FactorManage::getScene()) scene->learn();
    });
}

bool ServiceBase::isChanging() {
    std::lock_guard lock(baseInfo.mutex);
    return changesUnderWay > 0;
}

// 0 lets the request go ahead. A purchase is held back while the outcome of an earlier one is in
// doubt; after that, the same command gets Settled, so that it isn't bought twice. Needs the lock.
int ServiceBase::refuse(Effect effect, int command) {
    if (effect == Effect::Buys && baseInfo.isInDoubt()) return errors::NoReply;
    if (effect == Effect::Buys && command == baseInfo.lostPurchase) return errors::Settled;
    const bool isLearning = !baseInfo.unknown.empty() && learning && learning->isAwaited();
    if (effect < Effect::Gives || !isLearning) return 0;
    // A list that is on its way would not tell of what comes meanwhile. It makes way once, and is asked for again; the
    // next one comes first, or it would never come to whoever goes on buying.
    if (learning->isLogin() || std::exchange(listMadeWay, true)) return errors::NoReply;
    learning->service->giveUp();
    return 0;
}

// False means that nothing was started: the service is busy, or `refusal` holds the reason. The
// lock is held throughout, so a quick worker can't finish before its errand is in place.
bool ServiceBase::startThread(Worker worker, Effect effect, int command) {
    std::lock_guard lock(baseInfo.mutex);
    if (getRun()) return false;
    refusal = refuse(effect, command);
    if (refusal != 0) return false;
    setUsed(false);
    setRun(true);
    ++workers;
    last = std::make_shared<const Errand>(Errand{this, effect, command});
    if (effect == Effect::Learns) learning = last;
    if (last->changes()) ++changesUnderWay;
    try {
        std::thread([this, errand = last, worker = std::move(worker)] { run(*errand, worker); }).detach();
    } catch (const std::system_error& problem) {
        // The counts are taken back, as run will not do it. The result is still true, because the
        // failure reaches the caller as an error code, like that of a reply.
        logLine("no thread for a request: %s", problem.what());
        if (last->changes()) --changesUnderWay;
        --workers;
        setErrorCode(errors::NotStarted);
        setRun(false);
    }
    return true;
}

// The thread isn't stopped, and a late reply is still booked. Until then a change counts as lost,
// which must be noted before setRun(false), while the request is still known as awaited.
void ServiceBase::giveUp() {
    if (getRun() && last && last->changes()) loseAnswer(*last);
    setRun(false);
    setErrorCode(errors::NoReply);
}

// The server may have carried out the request, so whatever it could have touched is marked unknown
// and asked for again. `lostPurchase` lets refuse recognise the same purchase later.
void ServiceBase::loseAnswer(const Errand& errand) {
    std::lock_guard lock(baseInfo.mutex);
    if (baseInfo.isInDoubt()) return;  // nothing has been learnt since
    if (errand.effect == Effect::Buys) baseInfo.lostPurchase = errand.command;
    learnAnew({Belonging::Values, Belonging::Cards, Belonging::Items, Belonging::Groups, Belonging::OnScreen});
    if (baseInfo.gameUserInfo.has("fight_times")) learnAnew({Belonging::Arena});
}

/// Nothing may leave a worker's thread, or it ends the game: whatever goes wrong counts as a lost reply.
void ServiceBase::run(const Errand& errand, const Worker& worker) {
    currentErrand = &errand;
    Publish publish = [] { return errors::NoReply; };
    try {
        publish = worker();
    } catch (const std::exception& problem) {
        logLine("request failed: %s", problem.what());
    }

    // Taken after the worker is done, so that waiting for the network doesn't block the others.
    std::lock_guard lock(baseInfo.mutex);
    if (errand.isAwaited()) {
        int code = errors::NoReply;
        try {
            // A request that was made before signing in is heard even if the user id has changed
            // since, for its own reply may have brought the new one.
            if (!(errand.signedIn && errand.hasPlayerLeft())) code = publish();
        } catch (const std::exception& problem) {
            logLine("reply not understood: %s", problem.what());
        }
        if (errand.effect == Effect::Learns) listMadeWay = false;
        unsent = !hasLeftPhone();
        // The code comes before the end of the run, so whoever sees getRun() turn false finds it
        // there.
        setErrorCode(code);
        setRun(false);
    }
    if (errand.changes()) --changesUnderWay;
    --workers;
}

template <class Read>
static auto onlyIfGood(Read read) {
    return [read = std::move(read)](const Response& reply, int code) {
        if (code == 0 && read) read(reply);
    };
}

bool ServiceBase::ask(Request request, Read read, bool useLoginServer) {
    return exchange(std::move(request), useLoginServer, onlyIfGood(std::move(read)));
}

bool ServiceBase::askAndBook(Request request, Read booking, Read read) {
    return exchange(std::move(request), false, onlyIfGood(std::move(read)), std::move(booking));
}

bool ServiceBase::askAndBookFree(Request request, Read booking, Read read) {
    return exchange(std::move(request), false, onlyIfGood(std::move(read)), std::move(booking), Effect::Gives);
}

// When the server says that it was taken already, `booking` runs with an empty reply and must cope
// with one. It can't run twice, as book calls it for code 0 alone.
bool ServiceBase::askToTake(Request request, Read booking, Read read) {
    const Hear hear = [booking, read = std::move(read)](const Response& reply, int code) {
        if (code == 0 && read) read(reply);
        if (errors::saysTaken(code)) booking({});
    };
    return exchange(std::move(request), false, hear, booking, Effect::Gives);
}

bool ServiceBase::askAndLearn(Request request, Read booking, Read read) {
    return exchange(std::move(request), false, onlyIfGood(std::move(read)), std::move(booking), Effect::None);
}

bool ServiceBase::exchange(Request request, bool useLoginServer, Hear hear, Read booking, Effect effect) {
    if (!booking && effect != Effect::Learns) effect = Effect::None;  // it only asks
    // Read before the request is moved into the worker.
    const int command = request.cmd();
    const Worker worker = [request = std::move(request), useLoginServer, hear, booking]() -> Publish {
        Response reply = sendRequest(request, useLoginServer);
        const int code = getResultCode(reply);
        // Booked before it is published, so `read` finds the record up to date.
        if (booking) book(code, [&] { booking(reply); });
        return [reply = std::move(reply), code, hear] {
            hear(reply, code);
            return code;
        };
    };
    return startThread(worker, effect, command);
}

void ServiceBase::book(int code, const std::function<void()>& booking) {
    std::lock_guard lock(baseInfo.mutex);
    const Errand& errand = *currentErrand;
    if (errand.hasPlayerLeft()) return;
    // A request that never left the phone can't have changed anything, so it leaves no doubt
    // behind.
    if (code == errors::NoReply && errand.changes() && hasLeftPhone()) loseAnswer(errand);
    if (code != 0) return;
    booking();
    Director::get().postToUiThread([] { BaseLayer::tellUnseen(BookedNotice); });
    // No screen hears this reply any more, so what is on show has to be learnt again.
    if (errand.changes() && !errand.isAwaited()) learnAnew({Belonging::OnScreen});
}

void ServiceBase::getTask(const Response& response) {
    vmapTasklist.clear();
    for (const auto& task : response.usedtask()) vmapTasklist.push_back(assembleTaskList(task));
    vmapUCardlist.clear();
    for (const auto& card : response.usedgetucard()) vmapUCardlist.push_back(assembleCardList(card));
}

// The keys must match those given to addUserInfo, since the ages of news are compared by key.
void ServiceBase::getUserData(const protocol::UserData& data) {
    setUserInfo(data.has_move(), "move", intToString(data.move()));
    setUserInfo(data.has_reel(), "reel", intToString(data.reel()));
    setUserInfo(data.has_maxcard(), "max_card", intToString(data.maxcard()));
    setUserInfo(data.has_maxcardgroup(), "max_card_group", intToString(data.maxcardgroup()));
    setUserInfo(data.has_gold(), "game_gold", intToString(data.gold()));
    setUserInfo(data.has_money(), "game_money", intToString(data.money()));
    setUserInfo(data.has_cardexp(), "exp", intToString(data.cardexp()));
    setUserInfo(data.has_exploitpoint(), "exploit_point", intToString(data.exploitpoint()));
    setUserInfo(data.has_arenapoint(), "arena_point", intToString(data.arenapoint()));
    setUserInfo(data.has_arenausablepoint(), "arena_usable_point", intToString(data.arenausablepoint()));
    setUserInfo(data.has_normal(), "recruit_card_normal", intToString(data.normal()));
    setUserInfo(data.has_knight(), "recruit_card_knight", intToString(data.knight()));
    setUserInfo(data.has_king(), "recruit_card_king", intToString(data.king()));
    setUserInfo(data.has_special(), "recruit_card_special", intToString(data.special()));
    setUserInfo(data.has_power(), "recruit_card_power", intToString(data.power()));
    setUserInfo(data.has_queen(), "recruit_card_queen", intToString(data.queen()));
    setUserInfo(data.has_assaultcount(), "assault_count", intToString(data.assaultcount()));
    if (data.has_viplevel() && isNews("viplevel")) {
        baseInfo.vipLevel = data.viplevel();
        Director::get().postToUiThread([] { notices::post(VipNotice); });
    }
}

void ServiceBase::setUserInfo(bool present, const std::string& key, const std::string& value) {
    // `present` has to be asked first: isNews notes the value as told, which would be wrong for an
    // absent field.
    if (present && isNews(key)) baseInfo.gameUserInfo[key] = value;
}

/// What nobody has told yet stays unknown, but an overdue reply that tells it comes too late.
void ServiceBase::addUserInfo(const std::string& key, int amount) {
    // Looked up before add, which creates the key.
    const bool isKnown = baseInfo.gameUserInfo.has(key);
    add(baseInfo.gameUserInfo, key, amount);
    if (!isKnown) baseInfo.gameUserInfo.erase(key);
}

/// A balance that was told later has an overdue amount in it already.
void ServiceBase::add(FieldMap& record, const std::string& key, int amount) {
    if (currentErrand) {
        NewsSources& sources = newsSources[key];
        // If request 9 has told the gold, an amount from request 7, given up meanwhile, is
        // skipped: the balance includes it.
        if (currentErrand->isOvertakenBy(sources.told)) return;
        sources.changed = std::max(sources.changed, currentErrand->number);
    }
    // Added in 64 bits and then held from 0 to the limit: 30 less 50 gives 0, and 999,999,990 plus
    // 50 gives 1,000,000,000.
    const int64_t sum = int64_t(record.number(key)) + amount;
    record[key] = intToString(int(std::clamp<int64_t>(sum, 0, limits::Total)));
}

/// An overdue reply tells of an older state than the reply to a request that was made after it.
bool ServiceBase::isNews(const std::string& subject) {
    if (!currentErrand) return true;
    NewsSources& sources = newsSources[subject];
    // Compared with `changed`, not `told`: a balance from request 6 would undo what request 8 has
    // added since.
    if (currentErrand->isOvertakenBy(sources.changed)) return false;
    sources.told = std::max(sources.told, currentErrand->number);
    sources.changed = std::max(sources.changed, sources.told);
    return true;
}

FieldMap ServiceBase::assembleTaskList(const protocol::Task& task) {
    return {{"task_id", intToString(task.taskid())}, {"reward_type", intToString(task.rewardtype())}};
}

FieldMap ServiceBase::assembleCardList(const protocol::GetUcard& card) {
    return {{"cardid", card.cardid()}, {"ucardid", card.ucardid()}};
}
