#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <set>
#include <string>

#include "frame/network/ErrorCodes.h"
#include "frame/network/Transport.h"
#include "frame/session/FieldMap.h"

enum class Belonging;

/// What a screen needs to know of a network service while it waits for one, and the worker that all services share.
/// A service itself derives from `NetworkService`, below.
class ServiceBase {
public:
    /// Seconds between two looks at a service that is waited for.
    static constexpr float PollInterval = 0.05f;
    /// Posted on the UI thread after a reply has named the VIP level.
    static constexpr char VipNotice[] = "onVipLevel";
    /// Posted on the UI thread after a reply was booked. The resource bar follows it, and so may any screen.
    static constexpr char BookedNotice[] = "onBooked";
    /// Posted when the game has learnt what has become of a request that nobody waited for any more. A screen whose
    /// lists only the server has observes it from its entry on, and loads them anew.
    static constexpr char LateNotice[] = "onLateAnswer";

    /// A request is on its way.
    virtual bool getRun() const = 0;
    /// The results of the last request are there to be read.
    virtual bool getUsed() const = 0;
    /// How the last request ended: 0 well, 2 it could not start, 10000 no reply, else the server's reason.
    virtual int getErrorCode() const = 0;
    /// `setRun(false)` drops a request: the service is free at once, and the late answer is only booked.
    virtual void setRun(bool run) = 0;
    virtual void setUsed(bool used) = 0;
    virtual void setErrorCode(int code) = 0;
    /// Drops a request that has not been answered in time. What the server may have done, the game asks for at once.
    void giveUp();
    /// Why the last request that has found its service free did not start: 10000 while the game has something to learn
    /// first, 10001 for a lost purchase that he has not seen the outcome of, else 2.
    int getRefusal() const { return refusal != 0 ? refusal : errors::NotStarted; }
    /// The last request has not left the phone: the server knows nothing of it.
    bool isUnsent() const { return unsent; }

    // What the last reply read by `getTask` said, for the notices of finished tasks and new cards. Under the lock of
    // the session record, like everything that workers publish.
    static FieldMapList vmapTasklist;   ///< "task_id", "reward_type"
    static FieldMapList vmapUCardlist;  ///< "cardid", "ucardid"

    // For the steps in which a worker books and publishes.
    static void getTask(const Response& response);
    /// Takes over the player's resources and VIP level, as far as the reply names them.
    static void getUserData(const protocol::UserData& data);
    static void setUserInfo(bool present, const std::string& key, const std::string& value);
    /// For a reply that names no new balance: what was spent is negative.
    static void addUserInfo(const std::string& key, int amount);
    /// The same for another of the player's records.
    static void add(FieldMap& record, const std::string& key, int amount);
    /// Whether to believe what the reply tells of a balance, a card or an elf. Not when it is overdue and the reply to
    /// a later request has told of it.
    static bool isNews(const std::string& subject);
    static FieldMap assembleTaskList(const protocol::Task& task);
    static FieldMap assembleCardList(const protocol::GetUcard& card);

    /// Nothing that was asked so far reaches the player who comes next, even if it is the same one again.
    static void forgetPlayer();

    /// Workers on their way in all services. A game that is stepped by hand waits for them.
    static int getWorkerCount();

    /// Something that changes what the player has is under way, or may still be done after it was given up.
    static bool isChanging();
    /// What the game does not know any more and asks for as soon as it can (login/LearningLayer.h).
    static void learnAnew(const std::set<Belonging>& belongings);

protected:
    /// Puts results where the screens read them and returns the error code. Runs under the session record's lock.
    using Publish = std::function<int()>;
    /// Does the waiting, without any lock, and hands back what there is to publish.
    using Worker = std::function<Publish()>;

    /// Gets a good reply, under the session record's lock.
    using Read = std::function<void(const Response& reply)>;
    /// Hears every reply, also a refusal, with the code that the request ends with.
    using Hear = std::function<void(const Response& reply, int code)>;

    /// What a request does to what the player has.
    enum class Effect {
        None,
        Learns,  ///< tells what he has: changes wait for a login, and a list makes way for the first of them
        Gives,   ///< or saves: costs nothing, and always gets to the server
        Buys,    ///< or spends: waits while the game does not know what has become of a lost request
    };

    bool ask(Request request, Read read = {}, bool useLoginServer = false);
    /// For a request that spends, gives or changes: `booking` comes first, and also when the request was given up.
    bool askAndBook(Request request, Read booking, Read read = {});
    /// The same for what costs nothing.
    bool askAndBookFree(Request request, Read booking, Read read = {});
    /// The same for what is given once. A refusal because the player has it already counts as taken, too: `booking`
    /// gets an empty reply, which gives nothing.
    bool askToTake(Request request, Read booking, Read read = {});
    /// The same for one that only asks how the player stands, or says again what it has said: nothing goes with a lost
    /// answer.
    bool askAndLearn(Request request, Read booking, Read read = {});
    bool exchange(Request request, bool useLoginServer, Hear hear, Read booking = {}, Effect effect = Effect::Buys);
    bool startThread(Worker worker, Effect effect = Effect::None, int command = 0);
    /// How a worker of the long form books, as soon as it has a reply.
    static void book(int code, const std::function<void()>& booking);

private:
    struct Errand;

    static int refuse(Effect effect, int command);
    void run(const Errand& errand, const Worker& worker);
    static void loseAnswer(const Errand& errand);

    static thread_local const Errand* currentErrand;
    static std::shared_ptr<const Errand> learning;

    std::shared_ptr<const Errand> last;
    int refusal = 0;
    bool unsent = false;
};

/// A part of the game's conversation with its servers: one object for each, with the results as static members.
///
/// A request operation builds its request, which is all that the worker gets to know, and says what a good reply means:
///
///     class RankService : public NetworkService<RankService> {
///     public:
///         static FieldMapList vresult;
///         static FieldMap playerInfo;
///         bool getTotalRankByType(int type);
///     };
///
///     bool RankService::getTotalRankByType(int type) {
///         Request request = makeRequest(9, 929);
///         request.set_ranktype(type);
///         return ask(request, [](const Response& reply) {
///             vresult.clear();
///             playerInfo = assembleRank(reply.gameusernum());
///             for (const auto& player : reply.usedgameusernum()) vresult.push_back(assembleRank(player));
///         });
///     }
///
/// It returns false, and has changed nothing, while another request of the service runs. After a refusal only the error
/// code is new and the old results stay; an operation that wants to see every reply uses `exchange`. One that has slow
/// work to do before it publishes takes the long form. Such a worker captures copies, never the service's own members:
///
///     return startThread([request] {
///         Response reply = sendRequest(request, false);
///         FieldMapList rows = readRows(reply);
///         return [reply, rows] {
///             vresult = rows;
///             return getResultCode(reply);
///         };
///     });
///
/// Screens ask with `BaseLayer::ask` and then read `errorCode` and the results. What a worker publishes appears in one
/// step. A request that was given up publishes nothing, nor does one whose player has left.
///
/// What a reply spends and gives is no result, and no business of the screen: the server has done it, whether anybody
/// still waits or not. The service books it, in the session record and the card lists (cards/CardBooking.h):
///
///     return askAndBook(request,
///         [](const Response& reply) { getUserData(reply.userdata()); bookNewCards(reply); },
///         [](const Response& reply) { iresult = assembleGift(reply.gift()); });
///
/// A booking runs exactly once for every good reply, however late, unless the player who asked has left. It runs on the
/// worker under the session record's lock, so it touches no node, writes no result (a later request may own them by
/// now) and captures copies. `BookedNotice` follows, before any poll calls back. The screen only shows what happened.
/// Where no answer comes, the server may have done it all the same: the game then learns anew how the player stands
/// (login/LearningLayer.h). Until it knows his values nothing is bought: the request says false, and the question
/// waits.
template <class Self>
class NetworkService : public ServiceBase {
public:
    static Self* getInstance() {
        static Self* service = new Self;  // workers may outlive the game's end
        return service;
    }

    inline static std::atomic<bool> bRun = false;
    inline static std::atomic<bool> bUsed = true;
    inline static int errorCode = errors::NoReply;

    bool getRun() const override { return bRun; }
    bool getUsed() const override { return bUsed; }
    int getErrorCode() const override { return errorCode; }
    void setRun(bool run) override {
        if (!run) bUsed = true;
        bRun = run;
    }
    void setUsed(bool used) override { bUsed = used; }
    void setErrorCode(int code) override { errorCode = code; }
};
