#pragma once

#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "protocol/Protocol.h"
#include "server/World.h"

/// A small game server for tests and for playing at home: it speaks the real protocol and answers what the game asks
/// well enough to go on, from one small world in memory. Rules of play are the real server's business.
///
/// It serves as login server and as game server. What it can answer stands in one file for each subsystem, as a list of
/// `Command`s; a new file needs no mention anywhere else.
class GameServer {
public:
    /// Fills in the reply to a request. One at a time, so it may change the world as it likes.
    using Answer = std::function<void(World& world, const Request& request, Response& reply)>;

    /// Listens on port 8090 of a loopback address, unless told otherwise one that no other process uses.
    explicit GameServer(const std::string& address = getOwnAddress(0));
    ~GameServer();
    /// Three of them, for tests with more servers than one.
    static std::string getOwnAddress(int number);
    const std::string& getAddress() const;

    /// Looks at the world, or changes it, between two requests.
    void visit(const std::function<void(World& world)>& visitor);

    /// Whatever comes with a session is refused with 20, until the game signs in again.
    void dropSession();

    // For tests, until `restore`: a command answers otherwise,
    void answer(int service, int command, Answer answer);
    void refuse(int service, int command, int errorCode);
    /// or the bytes of its reply are changed on their way: cut off, added to, replaced;
    void spoil(int service, int command, std::function<void(std::string& reply)> change);
    /// or its replies, all or the next few, wait for `release`: the server has done what the game has not heard of yet.
    void hold(int service, int command, int replies = std::numeric_limits<int>::max());
    void release(int service, int command);
    /// or the next few are lost, all the same: the game hears nothing until it stops listening.
    void lose(int service, int command, int replies = 1);
    void restore(int service, int command);

    /// On a slow line every reply travels for so many seconds of the game's own time, or each for its own. It is lost
    /// if the game has stopped listening by then.
    void slowDown(float seconds);
    void slowDown(std::function<float(const Request& request)> seconds);
    static constexpr float Forever = std::numeric_limits<float>::infinity();

    /// Another hand may have written the server. `hear` turns each request into one that this server answers, or
    /// returns the code that refuses it; `say` puts each answer into that server's words.
    void translate(std::function<int(Request& request)> hear, std::function<void(Response& reply)> say);

    // That time passes only between the frames of a game that is stepped by hand (support/Game.h).
    void passTime(double seconds);
    /// Hands over the next reply that has come by now; false when there is none.
    bool handOver();

    /// Requests whose replies wait or travel at present. All others are answered in no time.
    int getHeldCount() const;
    /// How often the game has sent each service and command so far, also what is not remembered any more.
    std::map<std::pair<int, int>, int> getRequestCounts() const;
    /// What the game has sent so far, oldest first.
    std::vector<Request> getRequests(int service, int command) const;
    /// Ends a test that expects one in vain.
    Request getLastRequest(int service, int command) const;

private:
    struct State;
    std::unique_ptr<State> state;
};

/// Makes the reply say no, and why.
void refuse(Response& reply, int errorCode);

/// Something that the game server can answer:
///
///     static const Command commands[] = {
///         {9, 922, [](World& world, const Request&, Response& reply) { reply.set_move(world.player.move()); }},
///     };
struct Command {
    Command(int service, int command, GameServer::Answer answer);
};
