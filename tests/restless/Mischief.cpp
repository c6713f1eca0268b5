#include "restless/Mischief.h"

#include "frame/network/ErrorCodes.h"
#include "frame/network/Transport.h"
#include "frame/session/BaseInfo.h"
#include "restless/Diary.h"

using std::to_string;

Mischief::Mischief(GameServer& server, unsigned seed, Mode mode)
    : server(server), seed(seed), mode(mode), dice({seed, 1}) {
    if (mode == Mode::Lying) liar.emplace(dice);
    share = dice.oneOf({10, 20, 40});
    allLate = mode == Mode::Flaky && dice.percent(40);
    for (int service = protocol::Service_MIN; service <= protocol::Service_MAX; ++service)
        for (int command = protocol::Command_MIN; command <= protocol::Command_MAX; ++command)
            if (protocol::Service_IsValid(service) && protocol::Command_IsValid(command)) rounds[{service, command}];
    settleAll();
    if (mode == Mode::Foreign) foreigner.emplace(server, seed);
    isSlow = mode == Mode::Slow || (mode == Mode::Foreign && dice.percent(50));
    if (isSlow) slowDown();
    changeLine();
}

Mischief::~Mischief() {
    server.slowDown(0);
    for (const auto& [key, round] : rounds) server.restore(key.first, key.second);
}

void Mischief::setResting(bool rests) {
    if (resting.exchange(rests) == rests || mode == Mode::Honest) return;
    diary.noteMischief(rests ? "the server rests" : "the server is at it again");
    settleAll();
}

void Mischief::beforeFrame() {
    if (resting ? !line : --framesToChange == 0) changeLine();
    if (!line) switchHosts();
    std::vector<Key> done;
    {
        std::lock_guard lock(mutex);
        done.swap(answered);
    }
    for (const Key& key : done) {
        ++rounds[key];
        settle(key);
    }
    if (held.empty() || server.getHeldCount() == 0) return;
    if (framesToHold == 0) {
        framesToHold = dice.percent(allLate ? 90 : 50) ? dice.between(2, 60) : dice.between(200, 500);
        diary.noteMischief("a reply is held for " + to_string(framesToHold) + " frames");
    }
    if (--framesToHold > 0) return;
    for (const Key& key : held) server.release(key.first, key.second);
    released = true;
}

void Mischief::afterWorkers() {
    if (!line) switchHosts();
    if (!std::exchange(released, false)) return;
    for (const Key& key : held) server.hold(key.first, key.second);
}

/// From 5 to 25 seconds with one, and from 0.3 to 4 without.
void Mischief::changeLine() {
    line = !line;
    framesToChange = line ? dice.between(150, 750) : dice.between(9, 120);
    diary.noteMischief(line ? "the phone has a line" : "no line for " + to_string(framesToChange) + " frames");
}

/// For the workers only: the game stores what it knows of its server, and may choose another at the title.
void Mischief::switchHosts() {
    std::swap(baseInfo.gameServerHost, gameServerHost);
    std::swap(baseInfo.loginServerHost, loginServerHost);
}

/// Each reply travels for a time of its own, in half of the games always a long one, and one in twenty is lost.
void Mischief::slowDown() {
    const int least = dice.oneOf({300, 2000}), most = 3000;
    server.slowDown([=, this, asked = std::map<Key, unsigned>()](const Request& request) mutable {
        const Key key(request.service(), request.cmd());
        Dice dice({seed, unsigned(key.first), unsigned(key.second), ++asked[key]});
        const float seconds = float(dice.between(least, most)) / 1000;
        if (!dice.percent(5) || resting) return seconds;
        diary.noteMischief("reply " + to_string(key.first) + "/" + to_string(key.second) + " is lost");
        return GameServer::Forever;
    });
}

void Mischief::settleAll() {
    for (const auto& [key, round] : rounds) settle(key);
}

void Mischief::settle(const Key& key) {
    const auto [service, command] = key;
    const unsigned luck = (seed * 7919 + service) * 104729 + command * 611953 + rounds[key] * 15485863u;
    const auto [fate, code] = drawFate(luck);
    server.restore(service, command);
    held.erase(key);
    if (fate == Fate::Refused) server.refuse(service, command, code);
    if (fate == Fate::Late || fate == Fate::LateAndLost) {
        server.hold(service, command);
        held.insert(key);
    }
    server.spoil(service, command, [=, this](std::string& frame) {
        const std::string name = to_string(key.first) + "/" + to_string(key.second);
        if (fate == Fate::Bent) toldTruth = false;
        const std::string done = fate == Fate::Refused ? "refused with " + to_string(code) : spoil(frame, fate, luck);
        done.empty() ? diary.note("reply " + name) : diary.noteMischief("reply " + name + ": " + done);
        std::lock_guard lock(mutex);
        answered.push_back(key);
    });
}

std::pair<Mischief::Fate, int> Mischief::drawFate(unsigned luck) const {
    luck = (luck ^ luck >> 16) * 0x45d9f3b;
    luck = (luck ^ luck >> 16) * 0x45d9f3b;
    if (isHonest() || resting) return {Fate::Honest, 0};
    if (int(luck % 100) >= share) return {allLate ? Fate::Late : Fate::Honest, 0};
    Dice dice({luck});
    // The way in is played only when a session ends, so the liar ends one now and then as well.
    if (dice.percent(3)) return {Fate::Refused, errors::SessionOver};
    if (mode == Mode::Lying) return {Fate::Bent, 0};
    const Fate lost = allLate ? Fate::Late : dice.oneOf({Fate::LateAndLost, Fate::CutOff});
    return {dice.oneOf({Fate::Refused, Fate::Late, lost}),
            dice.oneOf({0, -1, 2, 7, 20, 20, 105, 202, 600, 602, 902, 1101, 1202, 1301, 1302, 1402, 4711, 9999})};
}

std::string Mischief::spoil(std::string& frame, Fate fate, unsigned luck) const {
    Dice dice({luck, 2});
    if (fate == Fate::CutOff || fate == Fate::LateAndLost) {
        frame.resize(dice.below(frame.size()));
        return fate == Fate::CutOff ? "cut off" : "late and cut off";
    }
    int prefix = 0;
    readVarint32(frame.data(), int(frame.size()), &prefix);
    Response reply;
    reply.ParseFromString(frame.substr(prefix));
    const std::string done = fate == Fate::Bent ? liar->bend(reply, dice) : fate == Fate::Late ? "late" : "";

    const std::string body = reply.SerializeAsString();
    char length[5];
    writeVarint32(int(body.size()), length, &prefix);
    frame = std::string(length, prefix) + body;
    return done;
}
