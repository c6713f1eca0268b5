/*
 * Answers the channel's calls on a desktop: sign-in, payment and leaving each put a question
 * through `ChannelDialog`, whose answer becomes a result code for the caller. The session id ties
 * sign-in, getSid and logout together: a yes fills it, logout empties it, and a lock guards it
 * because it is written on the answer's thread and read from others. Start and sign-out ask
 * nothing and reply at once from a new thread.
 */
#include "platform/CQuovaGameSdk.h"

#include <cstdio>
#include <mutex>
#include <random>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "platform/ChannelDialog.h"

namespace quovagamesdk {

namespace {

std::mutex sessionMutex;
std::string session;
CQuovaGameSdk::Callback loggedOut = nullptr;

void setSession(const std::string& id) {
    std::lock_guard lock(sessionMutex);
    session = id;
}

std::string makeSessionId() {
    // Four 32-bit numbers of eight hex digits make 32 characters, and the 33rd place holds the
    // closing zero. `%08x` pads small numbers, so the length stays the same.
    std::random_device random;
    char id[33];
    std::snprintf(id, sizeof id, "%08x%08x%08x%08x", random(), random(), random(), random());
    return id;
}

/// Ends with the price: nothing else tells the small game server what was paid.
std::string makeOrderId(float amount) {
    // Keeps apart the ids that are made within the same second.
    static int orders = 0;
    // int() drops the fraction: the second order, for 6.50, ends in "n2-6".
    return "desktop" + std::to_string(clockSeconds()) + "n" + std::to_string(++orders) + "-" +
           std::to_string(int(amount));
}

void reply(CQuovaGameSdk::Callback callback, const char* message) {
    // The thread gets the bare pointer, so a message must outlive it; the callers here pass
    // literals.
    if (callback) std::thread(callback, CQuovaGameSdk::Success, message).detach();
}

}  // namespace

// A phone's matters: a desktop has one log, one window and one sign-in screen.
void CQuovaGameSdk::setLogLevel(int) {}
void CQuovaGameSdk::setOrientation(int) {}
void CQuovaGameSdk::setLoginUISwitch(int) {}

void CQuovaGameSdk::setLogoutCallback(Callback callback) {
    loggedOut = callback;
}

void CQuovaGameSdk::initSDK(bool, int, int developerId, int gameId, int, const char* serverName, bool, bool,
                            Callback callback) {
    logLine("channel: game %d of developer %d, %s", gameId, developerId, serverName);
    reply(callback, "ready");
}

void CQuovaGameSdk::login(Callback callback) {
    ChannelDialog::ask("Sign in to play?", "Sign in", "Not now", [callback](bool yes) {
        if (yes) {
            // Before the callback, so that getSid already gives the new id when Success arrives.
            setSession(makeSessionId());
            callback(Success, "signed in");
        }
        callback(LoginClosed, "closed");
    });
}

std::string CQuovaGameSdk::getSid() {
    std::lock_guard lock(sessionMutex);
    return session;
}

void CQuovaGameSdk::logout() {
    setSession("");
    reply(loggedOut, "signed out");
}

void CQuovaGameSdk::createFloatButton(Callback) {}
void CQuovaGameSdk::showFloatButton(float, float, bool) {}

void CQuovaGameSdk::notifyZone(const char* server, const char* zone, const char* player) {
    logLine("channel: %s enters %s of %s", player, zone, server);
}

void CQuovaGameSdk::submitExtendData(const char* kind, const char* record) {
    logLine("channel: %s %s", kind, record);
}

void CQuovaGameSdk::pay(bool, float amount, int, const char*, const char*, const char*, const char*, const char*,
                        const char*, PayCallback callback) {
    char question[64];
    std::snprintf(question, sizeof question, "Pay %.2f?", amount);
    // The id is made when the question opens, so a cancelled payment uses up a number too. The
    // closure owns the text: the `orderId` that the callback gets is valid only until it returns.
    ChannelDialog::ask(question, "Pay", "Cancel", [callback, amount, order = makeOrderId(amount)](bool yes) {
        if (yes)
            callback(Success, order.c_str(), amount, 1, "desktop");
        else
            callback(PayCancelled, "", 0, 0, "");
    });
}

void CQuovaGameSdk::exitSDK(Callback callback) {
    ChannelDialog::ask("Leave the game?", "Leave", "Stay",
                       [callback](bool yes) { callback(yes ? ExitConfirmed : ExitRefused, yes ? "leaves" : "stays"); });
}

}  // namespace quovagamesdk
