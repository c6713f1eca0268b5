#pragma once

#include <gtest/gtest.h>

#include <functional>

#include "frame/session/BaseInfo.h"
#include "support/Game.h"

// The player asks for something, and the server does it unheard.

using Taps = std::function<void()>;

constexpr const char* NoAnswer = "The server does not answer. Please check your connection and try again.";
constexpr const char* Settled =
    "Your last request has been settled meanwhile. Please have another look before you go on.";

/// Only the answer is lost. The game can ask at once what has become of his request.
inline void askUnheard(Game& game, int service, int command, const Taps& ask, Caller = {}) {
    game.server.spoil(service, command, [](std::string& reply) { reply.clear(); });
    ask();
    game.closeMessage();
    game.server.restore(service, command);
}

/// The phone has no line, until `reconnect`: whatever it asks of the game server fails at once.
inline void disconnect() {
    baseInfo.gameServerHost = GameServer::getOwnAddress(1);  // where nobody listens
}
inline void reconnect(Game& game) {
    baseInfo.gameServerHost = game.server.getAddress();
}

/// It has none as he asks, and for so many seconds after. His taps end with the one that the game waits for.
inline void askWithoutLine(Game& game, float seconds, const Taps& ask, Caller = {}) {
    disconnect();
    ask();
    game.wait(seconds);
    reconnect(game);
}

/// The line dies, until `reconnect`.
inline void askIntoSilence(Game& game, int service, int command, const Taps& ask, Caller = {}) {
    game.server.lose(service, command);
    ask();
    game.wait(0.6f);
    disconnect();
    game.waitForText(NoAnswer, 9);
    game.closeMessage();
}

/// Then he asks again. It costs nothing, so it may as well be done twice.
inline void repeatAfterSilence(Game& game, int service, int command, const Taps& ask, Caller = {}) {
    askIntoSilence(game, service, command, ask);
    reconnect(game);
    ask();
    game.waitUntil("the second try", [&] { return game.countRequests(service, command) == 2; });
    game.wait(1);
    EXPECT_FALSE(game.showsText(Settled));
}

/// Then he asks for the same before he can have seen what became of it. He reads so, and goes on with the next tap.
inline void payOnceTold(Game& game, const Taps& pay, Caller = {}) {
    pay();
    game.waitForText(Settled);
    game.closeMessage();
    pay();
}

/// Then he is about to pay again, and the line is back so many seconds before he agrees. What he agrees to is out of
/// date, and he is told so.
inline void payAgainAfterSilence(Game& game, int service, int command, const Taps& choose, const Taps& agree,
                                 float secondsBefore = 0, Caller = {}) {
    const int before = game.countRequests(service, command);
    const auto paysTwice = [&] { return game.countRequests(service, command) > before + 1; };
    const auto pay = [&] {
        choose();
        agree();
    };
    askIntoSilence(game, service, command, pay);
    choose();
    reconnect(game);
    game.wait(secondsBefore);
    agree();
    game.waitUntil("an answer", [&] { return game.showsText(Settled) || paysTwice(); });
    EXPECT_FALSE(paysTwice());
    game.waitForText(Settled, 1);
    EXPECT_TRUE(baseInfo.unknown.empty()) << "he is told to look at what the game has yet to learn";
    game.closeMessage();
}
