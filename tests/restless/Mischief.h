#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "restless/Foreigner.h"
#include "restless/Liar.h"
#include "server/GameServer.h"

/// What the server is like.
enum class Mode {
    Honest,
    Foreign,  ///< it is honest, and another program than the small one; in half of the games it is slow, too
    Flaky,    ///< it refuses, answers late or not at all, or breaks off
    Lying,    ///< its replies are well-formed, but what they say is not to be trusted
    Slow,     ///< it is honest, but each reply takes its time, and some never come
};

/// Decides what becomes of each reply. The fate of a command's next request is settled beforehand and depends only on
/// the seed and on how often it was asked, so the order in which the workers come does not matter. Now and then the
/// phone has no line for a moment, whatever the server is like.
class Mischief {
public:
    Mischief(GameServer& server, unsigned seed, Mode mode);
    ~Mischief();

    /// While it rests there is a line, and the server is honest, though it may be slow.
    void setResting(bool rests);

    /// Once a reply was bent the game may believe anything.
    bool hasToldTruth() const { return toldTruth; }

    /// It refuses nothing without a reason, and ends no session that is still in use.
    bool isHonest() const { return mode != Mode::Flaky && mode != Mode::Lying; }

    /// All that leaves the phone, that is.
    bool answersAll() const { return isHonest() && !isSlow; }

    /// Without one nothing leaves the phone. Replies still arrive.
    bool hasLine() const { return line; }

    /// Before the workers get their turn.
    void beforeFrame();

    /// After it. Only a request that has waited uses its fate up.
    void afterWorkers();

private:
    /// Service and command.
    using Key = std::pair<int, int>;
    enum class Fate { Honest, Refused, Late, LateAndLost, CutOff, Bent };

    void changeLine();
    void switchHosts();
    void slowDown();
    void settleAll();
    void settle(const Key& key);

    /// With the code of a refusal.
    std::pair<Fate, int> drawFate(unsigned luck) const;

    /// On the server's thread. Tells what it has done.
    std::string spoil(std::string& frame, Fate fate, unsigned luck) const;

    GameServer& server;
    const unsigned seed;
    const Mode mode;
    Dice dice;
    std::optional<Liar> liar;
    std::optional<Foreigner> foreigner;
    bool isSlow = false;
    /// Of a hundred replies.
    int share = 0;
    /// The others are late too, and none is lost.
    bool allLate = false;
    std::atomic<bool> resting = false;
    std::atomic<bool> toldTruth = true;
    std::map<Key, unsigned> rounds;
    std::set<Key> held;
    bool line = false;
    int framesToChange = 0;
    /// Nobody listens there.
    std::string gameServerHost = GameServer::getOwnAddress(1), loginServerHost = gameServerHost;
    int framesToHold = 0;
    bool released = false;

    std::mutex mutex;
    std::vector<Key> answered;
};
