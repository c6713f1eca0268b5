/*
 * Plays the game's server for tests, on port 8090 of an address of its own. One thread accepts
 * connections, and each gets a thread that reads a single request, has it answered and closes the
 * line. The answer comes from the handler registered for the pair of service and command, unless a
 * test has wished for another. Tests can also hold, lose, delay or spoil replies; those wait in
 * `journeys` until a test lets them go or time that it passes by hand brings them in. One mutex
 * guards the world and all this state.
 */
#include "server/GameServer.h"

#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <condition_variable>
#include <cstdio>
#include <deque>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>

#include <Poco/Net/ServerSocket.h>
#include <Poco/Net/StreamSocket.h>
#include <google/protobuf/io/coded_stream.h>

using Key = std::pair<int, int>;

/// More than any test asks about; a server that is played on for days must not grow.
constexpr size_t RememberedRequests = 500;

/// As long as the game listens to a silent line.
constexpr float LongestSilence = 15;

/// What a test wants of a command.
struct Wish {
    // Empty leaves the request to the registered command.
    GameServer::Answer answer;
    // Gets the finished frame, with the length in front, so it can damage either part.
    std::function<void(std::string&)> spoil;
    int repliesToHold = 0;
    int repliesToLose = 0;
};

// A reply under way. Its thread sleeps in `travel` until somebody removes the entry, which is the
// only signal that it may go on.
struct Journey {
    Key key;
    /// By the time of the line; `Forever` for a reply that is held.
    double arrival;
};

// The map is created at its first use, because `Command` objects in other files fill it before
// `main`, and the order among files is not fixed.
static std::map<Key, GameServer::Answer>& getCommands() {
    static std::map<Key, GameServer::Answer> commands;
    return commands;
}

// A second handler for the same pair would replace the first.
Command::Command(int service, int command, GameServer::Answer answer) {
    getCommands()[{service, command}] = std::move(answer);
}

struct GameServer::State {
    std::string address;
    Poco::Net::ServerSocket socket;
    std::thread listener;

    // Guards what follows; the handlers and a test's functions run with it held.
    std::mutex mutex;
    // Signalled when a journey ends or a connection closes.
    std::condition_variable changed;
    World world;
    std::map<Key, Wish> wishes;
    std::deque<Request> requests;
    // Goes on counting when old requests drop out of `requests`.
    std::map<Key, int> requestCounts;
    /// The replies that wait or travel, by their number.
    std::map<int, Journey> journeys;
    int journeysSoFar = 0;
    std::function<float(const Request&)> travelSeconds = [](const Request&) { return 0; };
    // Anything but 0 refuses the request with that error code.
    std::function<int(Request&)> hear = [](Request&) { return 0; };
    std::function<void(Response&)> say = [](Response&) {};
    // Moves by `passTime` alone, never by the clock, so delays do not depend on the machine's
    // speed.
    double lineTime = 0;
    // The threads that serve are detached and cannot be joined; the destructor waits for this to
    // reach 0 instead.
    int connections = 0;
    bool sessionDropped = false;
    bool closing = false;

    explicit State(const std::string& address) : address(address), socket(Poco::Net::SocketAddress(address, 8090)) {
        world.address = address;
    }
    void listen();
    void serve(std::unique_ptr<Poco::Net::StreamSocket> client);
    bool travel(const Request& request, std::unique_lock<std::mutex>& lock);
    void release(const Key& key);
    std::string reply(Request request);
};

GameServer::GameServer(const std::string& address) : state(std::make_unique<State>(address)) {
    state->listener = std::thread(&State::listen, state.get());
}

GameServer::~GameServer() {
    {
        std::unique_lock lock(state->mutex);
        // Comes first, so that a reply which is ready only now no longer sets out on a journey.
        // Clearing the journeys then frees those that wait.
        state->closing = true;
        state->journeys.clear();
        state->changed.notify_all();
        // Makes the listener's blocked accept fail, which ends its loop.
        state->socket.impl()->shutdown();
        state->changed.wait(lock, [this] { return state->connections == 0; });
    }
    // Outside the lock, because the listener may need it once more to see that the server is
    // closing.
    state->listener.join();
}

std::string GameServer::getOwnAddress(int number) {
    const int process = getpid();  // below 2^22
    // Different processes get different addresses and can all use the same port. Process 70000
    // with number 0 gets 127.65.17.112. The number may be 0 to 2, or the second part would pass
    // 255.
    return "127." + std::to_string((process >> 16) + 64 * (number + 1)) + "." + std::to_string(process >> 8 & 0xFF) +
           "." + std::to_string(process & 0xFF);
}

const std::string& GameServer::getAddress() const {
    return state->address;
}

void refuse(Response& reply, int errorCode) {
    reply.set_status(protocol::STATUS_2);
    reply.set_errorcode(errorCode);
}

// The visitor must not call the server's own methods, which would wait for the lock held here.
void GameServer::visit(const std::function<void(World&)>& visitor) {
    std::lock_guard lock(state->mutex);
    visitor(state->world);
}

// From now on requests with a session id are refused with 20, until command 9/928 arrives.
void GameServer::dropSession() {
    std::lock_guard lock(state->mutex);
    state->sessionDropped = true;
}

void GameServer::answer(int service, int command, Answer answer) {
    std::lock_guard lock(state->mutex);
    state->wishes[{service, command}].answer = std::move(answer);
}

void GameServer::refuse(int service, int command, int errorCode) {
    answer(service, command, [errorCode](World&, const Request&, Response& reply) { ::refuse(reply, errorCode); });
}

void GameServer::spoil(int service, int command, std::function<void(std::string&)> change) {
    std::lock_guard lock(state->mutex);
    state->wishes[{service, command}].spoil = std::move(change);
}

void GameServer::hold(int service, int command, int replies) {
    std::lock_guard lock(state->mutex);
    state->wishes[{service, command}].repliesToHold = replies;
}

void GameServer::release(int service, int command) {
    std::lock_guard lock(state->mutex);
    // Stops the holding of later replies; the next line frees those that wait already. A lost
    // reply is not freed, as it has an arrival time.
    state->wishes[{service, command}].repliesToHold = 0;
    state->release({service, command});
}

void GameServer::lose(int service, int command, int replies) {
    std::lock_guard lock(state->mutex);
    state->wishes[{service, command}].repliesToLose = replies;
}

void GameServer::restore(int service, int command) {
    std::lock_guard lock(state->mutex);
    // Forgets all wishes for the command at once. Replies held by them must go too, or they would
    // wait on.
    state->wishes.erase({service, command});
    state->release({service, command});
}

void GameServer::slowDown(float seconds) {
    slowDown([=](const Request&) { return seconds; });
}

void GameServer::slowDown(std::function<float(const Request&)> seconds) {
    std::lock_guard lock(state->mutex);
    state->travelSeconds = std::move(seconds);
}

void GameServer::translate(std::function<int(Request&)> hear, std::function<void(Response&)> say) {
    std::lock_guard lock(state->mutex);
    state->hear = std::move(hear);
    state->say = std::move(say);
}

void GameServer::passTime(double seconds) {
    std::lock_guard lock(state->mutex);
    state->lineTime += seconds;
}

bool GameServer::handOver() {
    std::lock_guard lock(state->mutex);
    // Hands over one reply at most, the earliest, and of equal ones that with the lower service
    // and command. With replies due at 2 and 5 and the time at 3, the first call delivers one and
    // the second returns false.
    const auto next = std::ranges::min_element(
        state->journeys, {}, [](const auto& each) { return std::pair(each.second.arrival, each.second.key); });
    if (next == state->journeys.end() || next->second.arrival > state->lineTime) return false;
    state->journeys.erase(next);
    state->changed.notify_all();
    return true;
}

int GameServer::getHeldCount() const {
    std::lock_guard lock(state->mutex);
    // Counts every reply under way, delayed and lost ones included.
    return int(state->journeys.size());
}

std::map<Key, int> GameServer::getRequestCounts() const {
    std::lock_guard lock(state->mutex);
    return state->requestCounts;
}

std::vector<Request> GameServer::getRequests(int service, int command) const {
    std::lock_guard lock(state->mutex);
    std::vector<Request> found;
    for (const Request& request : state->requests)
        if (request.service() == service && request.cmd() == command) found.push_back(request);
    return found;
}

Request GameServer::getLastRequest(int service, int command) const {
    // Without a lock here, as `getRequests` takes it itself.
    const std::vector<Request> found = getRequests(service, command);
    if (found.empty())
        throw std::runtime_error("the game has not sent " + std::to_string(service) + "/" + std::to_string(command));
    return found.back();
}

void GameServer::State::listen() {
    while (true) {
        try {
            // Never copied: the thread sanitizer cannot see how the library counts a socket's owners.
            std::unique_ptr<Poco::Net::StreamSocket> client(new Poco::Net::StreamSocket(socket.acceptConnection()));
            // Checking and counting under one lock leaves no gap: the destructor either sees this
            // connection or has it turned away.
            std::lock_guard lock(mutex);
            if (closing) return;
            ++connections;
            std::thread(&State::serve, this, std::move(client)).detach();
        } catch (const Poco::Exception&) {
            return;  // shut down
        }
    }
}

void GameServer::State::serve(std::unique_ptr<Poco::Net::StreamSocket> client) {
    try {
        client->setReceiveTimeout(Poco::Timespan(5, 0));
        // The request ends when the game closes its sending side; a line that is silent for five
        // seconds ends in the handler below.
        std::string received;
        char block[8192];
        while (int count = client->receiveBytes(block, sizeof block)) received.append(block, count);

        google::protobuf::io::CodedInputStream input(reinterpret_cast<const uint8_t*>(received.data()),
                                                     static_cast<int>(received.size()));
        uint32_t length = 0;
        Request request;
        // The length must match the rest exactly, so a cut request fails as does one with bytes
        // left over.
        if (input.ReadVarint32(&length) && length == received.size() - input.CurrentPosition() &&
            request.ParseFromCodedStream(&input)) {
            const std::string frame = reply(request);
            // A lost reply is an empty frame: nothing is sent, and the line just closes. The flag
            // turns a hung-up game into an exception instead of a signal that would end the
            // process.
            for (size_t sent = 0; sent < frame.size();)
                sent += client->sendBytes(frame.data() + sent, static_cast<int>(frame.size() - sent), MSG_NOSIGNAL);
        } else {
            std::fprintf(stderr, "game server: a request of %zu bytes makes no sense\n", received.size());
        }
        client->close();
    } catch (const Poco::Exception& problem) {  // the game hung up
        std::fprintf(stderr, "game server: %s\n", problem.displayText().c_str());
    }
    // Notifying under the lock keeps the destructor from destroying the state before this is done
    // with it.
    std::lock_guard lock(mutex);
    --connections;
    changed.notify_all();
}

/// False when the reply is lost on its way.
bool GameServer::State::travel(const Request& request, std::unique_lock<std::mutex>& lock) {
    const Key key(request.service(), request.cmd());
    // Counts down to 0 and stays there, so 2 affects the next two replies.
    const auto takeOne = [](int& replies) { return replies > 0 && replies-- > 0; };
    const bool isHeld = takeOne(wishes[key].repliesToHold);
    const float seconds = takeOne(wishes[key].repliesToLose) ? Forever : travelSeconds(request);
    if (closing || (seconds <= 0 && !isHeld)) return true;
    const int number = ++journeysSoFar;
    // A lost reply is not gone at once: it keeps the game waiting for the full 15 seconds of line
    // time.
    journeys[number] = {key, isHeld ? Forever : lineTime + std::min(seconds, LongestSilence)};
    // Waiting gives up the lock, so other requests are answered meanwhile and may overtake this
    // one.
    changed.wait(lock, [&] { return !journeys.contains(number); });
    return seconds < LongestSilence;
}

// The caller must hold the mutex.
void GameServer::State::release(const Key& key) {
    std::erase_if(journeys,
                  [&](const auto& journey) { return journey.second.key == key && journey.second.arrival == Forever; });
    changed.notify_all();
}

std::string GameServer::State::reply(Request request) {
    const Key key(request.service(), request.cmd());
    std::unique_lock lock(mutex);
    // Kept as it arrived, before `hear` may change it.
    requests.push_back(request);
    ++requestCounts[key];
    if (requests.size() > RememberedRequests) requests.pop_front();

    Response response;
    response.set_status(protocol::STATUS_1);
    const Wish wish = wishes.contains(key) ? wishes[key] : Wish();
    try {
        world.goOn();
        // The order gives tests the last word: their refusal and their answer come before any
        // check of the session.
        if (const int refusal = hear(request)) {
            ::refuse(response, refusal);
        } else if (wish.answer) {
            wish.answer(world, request, response);
        } else if (sessionDropped && request.has_sid()) {
            ::refuse(response, 20);
        } else if (world.endsOldSessions && request.has_sid() && request.sid() != world.session) {
            ::refuse(response, 3);
        } else if (getCommands().contains(key)) {
            if (key == Key(9, 928)) sessionDropped = false;
            getCommands()[key](world, request, response);
            // Refused requests and those that a test answers do not advance the tasks.
            if (response.status() == protocol::STATUS_1) advanceTasks(world, request, response);
        } else {
            throw std::runtime_error("nobody answers it");
        }
    } catch (const std::exception& slip) {  // the player's world outlives it
        std::fprintf(stderr, "game server: service %d, command %d: %s\n", key.first, key.second, slip.what());
        // Drops what the handler had filled in before it failed; what it changed in the world
        // stays.
        response.Clear();
        ::refuse(response, 9999);
    }

    response.set_service(request.service());
    response.set_cmd(request.cmd());
    say(response);
    if (!travel(request, lock)) return "";
    const std::string body = response.SerializeAsString();
    uint8_t prefix[5];
    // A length takes one to five bytes: a body of 300 gets two in front, which makes a frame of
    // 302.
    std::string frame(prefix, google::protobuf::io::CodedOutputStream::WriteVarint32ToArray(body.size(), prefix));
    frame += body;
    // Looked up anew, because the wishes may have changed while the reply travelled.
    if (const auto held = wishes.find(key); held != wishes.end() && held->second.spoil) held->second.spoil(frame);
    return frame;
}
